#!/usr/bin/env python3
"""Writes what the stones of Lost Treasures pay, from one short line for each stage.

A stage pays its rewards in this order, whichever stones the player taps; later stones cost more, so they are worth more.
TOP is the reward that the player has chosen, x2 multiplies the next one.

    tools/content/excavation.py && git diff --stat assets
"""

import json
import sys
from pathlib import Path

ASSETS = Path(__file__).resolve().parents[2] / "assets"

REWARDS = {
    "c": "currency_crystals",
    "s": "currency_stars",
    "t": "currency_skip_ticket",
    "u": "item_random_uncommon",
    "r": "item_random_rare",
    "e": "item_random_epic",
    "chest": "common_chest",
    "epic": "epic_chest",
    "pack1": "mapwright_coin_pack1",
    "pack2": "mapwright_coin_pack2",
    "pack3": "mapwright_coin_pack3",
}
TOP_REWARDS = [("summoning_crystal", 3), ("currency_crystals", 400), ("currency_stars", 750), ("item_random_legendary", 1)]

# As shipped, no pass takes longer than the first: the others lose their stage in the middle.
LEFT_OUT = 12

# Each event plays the next pass.
PASSES = [
    """
    c15 u10 x2 c25 s100 TOP chest u20 e1 r20
    s35 pack1 x2 c15 r1 chest e1 u35 r10 TOP
    s35 pack1 r1 s100 c25 TOP pack3 x2 u20 r10
    u1 s35 t1 u10 x2 chest u35 pack3 TOP r10
    pack1 u10 c15 t1 s100 x2 c25 pack3 TOP chest
    s35 s100 pack1 c25 TOP x2 t1 c15 u20 chest
    u1 s35 c15 x3 c25 TOP pack3 chest r10 e1
    r1 x2 s35 s100 c15 TOP c25 chest pack3 r20
    s35 pack1 u10 c15 c25 s100 TOP chest x2 r20
    s35 c15 u10 u20 c25 x2 pack3 e1 TOP r10
    u1 pack1 r1 t1 c25 TOP s100 x2 u20 e1
    u1 s35 t1 c15 s100 TOP chest x3 u20 r10
    pack1 x2 u10 c15 c25 pack2 s100 r10 chest TOP
    u1 s35 x2 c15 r1 u10 c25 r10 TOP chest
    s35 r1 pack1 x3 t1 c15 s100 u20 TOP chest
    u1 s35 pack1 x2 u10 pack2 s100 c25 TOP r10
    u1 c15 r1 t1 x2 pack2 s100 c25 r10 TOP
    pack1 t1 c15 x2 u10 u35 c25 TOP pack3 u20
    u1 pack1 c15 c25 s100 pack2 x2 u20 TOP u35
    pack1 s35 u10 c15 TOP s100 t1 c25 x3 u35
    u1 s35 pack1 u10 s100 TOP x2 u20 c25 r10
    pack1 c15 x3 c25 r1 pack2 u10 TOP r10 chest
    s35 pack1 c15 x4 pack2 TOP t1 x3 c25 chest
    s35 pack1 c15 u10 TOP x3 c25 x3 chest u35
    pack1 s35 s100 c15 c25 x3 TOP x3 u20 chest
    """,
    """
    u1 c15 x2 r1 c25 TOP t1 e1 chest r10
    u1 x2 s35 u10 r1 t1 c25 e1 TOP chest
    u1 s35 c15 u10 pack3 TOP x2 pack2 u20 epic
    s35 c15 x2 c25 u10 pack3 TOP r10 u20 chest
    s35 c15 pack1 pack2 pack3 x2 c25 TOP chest r10
    u1 c15 s100 u10 x2 TOP chest u35 e1 r20
    pack1 c15 x2 r1 u10 u20 c25 r10 epic TOP
    pack1 c15 u10 x3 t1 c25 u35 TOP chest e1
    s35 u10 c15 s100 TOP pack2 x4 c25 chest r20
    u1 s35 x2 c15 c25 TOP chest u35 pack3 r20
    u1 pack1 u10 c25 TOP x4 u20 r10 chest epic
    c15 u10 s100 r1 TOP u20 x2 chest e1 c25
    u1 x4 s35 c25 t1 c15 u10 r10 u35 TOP
    u1 c15 t1 x5 r1 c25 u10 TOP r10 chest
    pack1 s35 c15 pack2 t1 c25 TOP x5 chest epic
    s35 c15 x2 c25 x3 u10 u20 chest TOP r10
    u1 s35 u10 x3 TOP x2 pack2 c25 e1 u20
    u1 pack1 s100 u10 TOP pack2 e1 x3 pack3 chest
    u1 s35 r1 s100 TOP x2 c25 u35 chest epic
    u1 x4 pack1 x2 c15 TOP t1 s100 pack2 c25
    pack1 s35 x3 c15 s100 x2 TOP c25 u20 r10
    s35 pack1 x2 c15 TOP u10 pack2 chest c25 u20
    s35 x2 pack1 u10 s100 pack2 TOP e1 c25 epic
    s35 x3 pack1 u10 x2 s100 TOP u20 pack3 chest
    pack1 s35 x2 u10 u20 c25 pack2 s100 e1 TOP
    u1 s35 c15 t1 x2 TOP u20 x2 chest e1
    """,
    """
    s35 pack1 x2 c25 c15 TOP r1 chest r10 u35
    c15 r1 c25 u10 pack3 x2 r20 r10 chest TOP
    s35 c15 c25 x2 s100 u10 TOP u20 pack2 pack3
    s35 pack1 c15 s100 x4 c25 u20 pack3 chest TOP
    r1 x2 pack1 c25 u20 c15 TOP pack2 e1 pack3
    u1 pack1 r1 c25 chest TOP x2 u20 u35 r20
    s35 pack1 x2 u10 c15 c25 chest TOP pack3 e1
    u1 c15 r1 s100 x4 TOP u10 u20 r10 pack3
    s35 pack1 u10 s100 c25 x5 r10 TOP chest r20
    u1 s35 c15 pack3 s100 e1 x3 u20 TOP u35
    s35 x2 r1 u10 c25 TOP u20 r10 pack3 u35
    u1 x3 s35 pack1 u10 c25 pack3 TOP chest r10
    s35 pack1 r1 c15 x3 t1 chest u35 TOP r10
    s35 pack1 s100 x2 u10 TOP chest pack2 c25 u35
    u1 t1 x2 u10 c15 x3 TOP u20 c25 e1
    pack1 s35 c15 x4 t1 TOP u20 chest x2 e1
    s35 x2 r1 c15 t1 TOP u20 pack3 chest r10
    u1 c15 s100 x4 TOP u10 x3 r1 c25 pack2
    pack1 x3 s35 c15 x2 t1 chest u20 TOP pack3
    s35 pack1 s100 r1 c25 x2 TOP t1 u35 r10
    pack1 s35 x2 c15 u10 c25 u20 TOP chest u35
    pack1 c15 u10 x3 x2 pack2 TOP c25 chest e1
    s35 x2 c15 pack1 r1 u10 pack2 x2 TOP chest
    s35 x2 pack1 c15 s100 u10 u20 TOP chest e1
    u1 pack1 x2 r1 TOP c25 t1 u10 pack3 u35
    u1 x2 s35 t1 u10 chest TOP c25 x2 e1
    """,
]


def reward(guid, amount):
    return {"Guid": guid, "Amount": amount}


def stone(word):
    if word == "TOP":
        return {"type": "TopReward", "parameter": [{}]}
    if word[0] == "x":
        return {"type": "MultiplierReward", "parameter": [{"Multiplier": word[1:]}]}
    letter, amount = (word, 1) if word in REWARDS else (word[0], int(word[1:]))
    return {"type": "SingleReward", "parameter": [reward(REWARDS[letter], amount)]}


def excavation(stages):
    top = {"type": "TopReward", "parameter": [{"ItemsReward": [reward(*item) for item in TOP_REWARDS]}]}
    rows = [{"stageIndex": min(index, 24), "rewardsInfo": [stone(word) for word in line.split()]} for index, line in enumerate(stages)]
    return {"excavationStages": rows, "excavationPassTopRewardInfo": top}


def write(folder, passes):
    text = json.dumps({"excavationPasses": [excavation(stages) for stages in passes]})
    document = ASSETS / folder / "lostTreasuresExcavationConfigJson.json"
    document.write_text(text.replace(' {"stageIndex"', '\n{"stageIndex"') + "\n")


def main():
    passes = [stages.split("\n")[1:-1] for stages in PASSES]
    if poor := [line.strip() for stages in passes for line in stages if "TOP" not in line.split()]:
        sys.exit(f"The player would never get the chosen reward, since TOP is missing: {poor[0]}")
    write("Config", passes)
    shortest = min(map(len, passes))
    write("Settings/GameConfig", [
        stages if len(stages) == shortest else stages[:LEFT_OUT] + stages[LEFT_OUT + 1:] for stages in passes])


if __name__ == "__main__":
    main()
