#!/usr/bin/env python3
"""Writes what the chests hold, and what the player is told of that, from the short tables below.

Chests hold no chance: the n-th of a kind has the n-th pack. Each tool has a chest that brings it, with enough cards to be
owned at once; from then on it takes its turn in all of them. So new ones come for weeks, and none before its goods.

    tools/chests.py && git diff assets/Config
"""

import json
import random
from pathlib import Path

ASSETS = Path(__file__).resolve().parent.parent / "assets"
PACKS = 230

# The cards of the first chests, a line for each.
FIRST_COMMON = [
    "saw 36, sickle 15",
    "sickle 21, iron_hammer 15",
    "iron_hammer 21, saw 8, sheep 12",
    "sheep 24, sickle 8, chisel 5",
    "saw 8, iron_hammer 6, chisel 11",
]
FIRST_EPIC = ["saw 20, sickle 20, backpack 10"]

# Which chest brings which tool. An island gives some eight common chests, and an epic one comes every other day.
COMMON_ARRIVALS = {
    9: "fishing_rod", 10: "potters_wheel", 11: "burner", 13: "chefs_knife", 17: "milk_can", 19: "shears",
    23: "golden_hammer", 25: "corolla", 27: "confectionery_package", 32: "pizza_cutter", 38: "shaker", 44: "scissors",
    46: "flask", 48: "fountain_pen", 54: "gas_tank", 56: "racing_gloves", 62: "monocular", 64: "necklace_box",
}  # fmt: skip
EPIC_ARRIVALS = {
    2: "money_box", 3: "tv", 4: "academic_cap", 6: "investor_tool", 8: "coins_clock", 10: "investor_bag",
    12: "stars_clock", 15: "remote_controller", 36: "card_bag",
}  # fmt: skip
COMMONS_FOR_AN_EPIC = 12  # how many of them the player has opened meanwhile
ENOUGH = {"Common": 36, "Rare": 16, "Epic": 10, "Legendary": 5}  # cards to own a tool

# Each entry of a pack: its rarity, the least and the most cards, and in every how many chests it comes.
# Common stands for the uncommon tools too.
COMMON_ENTRIES = [("Common", 6, 13, 1), ("Common", 3, 9, 1), ("Epic", 1, 2, 6), ("Rare", 1, 3, 2)]
EPIC_ENTRIES = [("Common", 20, 34, 1), ("Common", 13, 23, 1), ("Legendary", 1, 1, 2), ("Rare", 5, 10, 1), ("Epic", 2, 5, 1)]

# Stars in the first chest, the most, and by which chest: tools grow dearer too.
COMMON_STARS, EPIC_STARS = (16, 62, 230), (90, 350, 50)

RARITIES = ["Common", "Rare", "Epic", "Legendary"]
ITEMS = json.loads((ASSETS / "Settings/Inventory.json").read_text())["items"]
TOLD_RARITY_OF = {item["guid"]: item["itemRarity"] for item in ITEMS}
RARITY_OF = {item.removeprefix("item_"): rarity.replace("Uncommon", "Common") for item, rarity in TOLD_RARITY_OF.items()}


class Turns:
    """The tools that have come so far, in rounds, each shuffled anew. None comes twice in a row."""

    def __init__(self, seed):
        self.chance = random.Random(seed)
        self.known = {rarity: [] for rarity in RARITIES}
        self.round = {rarity: [] for rarity in RARITIES}

    def meet(self, tool):
        if tool not in self.known[RARITY_OF[tool]]:
            self.known[RARITY_OF[tool]].append(tool)

    def next(self, rarity, taken):
        """None while all that are known are in the pack already."""
        if not set(self.known[rarity]) - taken:
            return None
        waiting = self.round[rarity]
        if not set(waiting) - taken:
            waiting += self.chance.sample(self.known[rarity], len(self.known[rarity]))
        return waiting.pop(next(index for index, tool in enumerate(waiting) if tool not in taken))


def make_packs(name, first, arrivals, entries, most, stars, meanwhile):
    """`meanwhile` tells which tools the other kind of chest has brought before the n-th of this one."""
    turns = Turns(name)
    packs = []
    for number in range(1, PACKS + 1):
        for tool in meanwhile(number):
            turns.meet(tool)
        pack = {}
        if number <= len(first):
            pack = {tool: int(count) for tool, count in map(str.split, first[number - 1].split(","))}
        elif number in arrivals:
            pack[arrivals[number]] = ENOUGH[RARITY_OF[arrivals[number]]]
        for tool in pack:
            turns.meet(tool)
        due = [entry for entry in entries if number % entry[3] == 0] if number > len(first) else []
        for rarity, least, top, _ in due:
            tool = turns.next(rarity, set(pack)) if len(pack) < most else None
            if tool:
                pack[tool] = turns.chance.randint(least, top)
        # The best card comes out last.
        cards = sorted(pack.items(), key=lambda card: RARITIES.index(RARITY_OF[card[0]]))
        mean = stars[0] + (stars[1] - stars[0]) * min(number / stars[2], 1)
        amount = round(mean * turns.chance.uniform(0.85, 1.15))
        packs.append([(f"item_{tool}", count) for tool, count in cards] + [("currency_stars", amount)])
    return packs


def span(packs, counts):
    sums = [sum(amount for item, amount in pack if counts(item)) for pack in packs]
    return f"{min(sums)}-{max(sums)}" if min(sums) < max(sums) else str(sums[0])


def brought(first, arrivals, last):
    tools = [card.split()[0] for line in first[:last] for card in line.split(",")]
    return tools + [tool for number, tool in arrivals.items() if number <= last]


def main():
    def by_epic_chests(number):
        return brought(FIRST_EPIC, EPIC_ARRIVALS, number // COMMONS_FOR_AN_EPIC)

    def by_common_chests(number):
        return brought(FIRST_COMMON, COMMON_ARRIVALS, number * COMMONS_FOR_AN_EPIC)

    chests = {
        "common": make_packs("common", FIRST_COMMON, COMMON_ARRIVALS, COMMON_ENTRIES, 3, COMMON_STARS, by_epic_chests),
        "epic": make_packs("epic", FIRST_EPIC, EPIC_ARRIVALS, EPIC_ENTRIES, 4, EPIC_STARS, by_common_chests),
    }
    for name, packs in chests.items():
        rows = ",\n".join(json.dumps({"loot": [{"id": i, "amount": n} for i, n in pack]}) for pack in packs)
        (ASSETS / f"Config/json{name.title()}Chest.json").write_text(f'{{"id": "{name}Chest", "packs": [\n{rows}\n]}}\n')
        told = {
            "cardContent": {
                rarity.lower(): span(packs, lambda item: TOLD_RARITY_OF.get(item) == rarity)
                for rarity in ["Common", "Uncommon", *RARITIES[1:]]
            },
            "starContent": span(packs, lambda item: item == "currency_stars"),
        }
        (ASSETS / f"Config/{name}ChestContentInfoJson.json").write_text(json.dumps(told) + "\n")


if __name__ == "__main__":
    main()
