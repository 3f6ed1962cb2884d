#!/usr/bin/env python3
"""Writes what the chests hold, and what the player is told of that, from the short tables below.

Chests hold no chance: the n-th of a kind has the n-th pack. The first ones bring the tools of the first levels, enough to
own each at once; after them every item of a rarity takes its turn.

    tools/chests.py && git diff assets/Config
"""

import json
import random
from pathlib import Path

ASSETS = Path(__file__).resolve().parent.parent / "assets"
PACKS = 230

# A line for each chest, with the cards that it begins with. A common tool is owned for 35 cards, a rare one for 15.
FIRST_COMMON = [
    "saw 36, sickle 15",
    "sickle 21, iron_hammer 15",
    "iron_hammer 21, saw 8, sheep 12",
    "sheep 24, sickle 8, chisel 5",
    "fishing_rod 20, potters_wheel 16, chisel 5",
    "fishing_rod 16, saw 10, chisel 6",
    "potters_wheel 20, burner 18, chefs_knife 5",
    "burner 18, sickle 10, chefs_knife 5",
    "milk_can 20, shears 16, chefs_knife 6",
    "milk_can 16, shears 20, iron_hammer 8",
    "golden_hammer 20, corolla 16, confectionery_package 8",
    "golden_hammer 16, corolla 20, confectionery_package 8",
]
FIRST_EPIC = [
    "saw 45, sickle 45, chisel 15, backpack 10",
    "iron_hammer 45, sheep 45, money_box 15, tv 10",
    "fishing_rod 45, potters_wheel 45, chefs_knife 15, academic_cap 1",
    "burner 45, milk_can 45, investor_tool 15, investor_bag 10",
]

# Each entry of a pack: its rarity, the least and the most cards, and in every how many chests it comes.
# Common stands for the uncommon tools too.
COMMON_ENTRIES = [("Common", 12, 24, 1), ("Common", 6, 14, 1), ("Epic", 1, 2, 6), ("Rare", 2, 4, 2)]
EPIC_ENTRIES = [("Common", 40, 70, 1), ("Common", 25, 45, 1), ("Legendary", 1, 1, 2), ("Rare", 10, 18, 1), ("Epic", 3, 6, 1)]

# Name, first packs, entries, most card entries in one pack, stars.
CHESTS = [("common", FIRST_COMMON, COMMON_ENTRIES, 3, (15, 25)), ("epic", FIRST_EPIC, EPIC_ENTRIES, 4, (70, 120))]

RARITIES = ["Common", "Rare", "Epic", "Legendary"]
RARITY_OF = {
    item["guid"]: item["itemRarity"].replace("Uncommon", "Common")
    for item in json.loads((ASSETS / "Settings/Inventory.json").read_text())["items"]
}


def turns(rarity, chance):
    """The items of a rarity without end, shuffled anew for each round, never one twice in a row."""
    items = [item for item in RARITY_OF if RARITY_OF[item] == rarity]
    while True:
        last = items[-1]
        chance.shuffle(items)
        if items[0] == last:
            items.reverse()
        yield from items


def make_packs(name, first, entries, most, stars):
    chance = random.Random(name)
    next_item = {rarity: turns(rarity, chance) for rarity in RARITIES}
    packs = [[("item_" + item, int(count)) for item, count in map(str.split, line.split(","))] for line in first]
    for number in range(len(first) + 1, PACKS + 1):
        due = [entry for entry in entries if number % entry[3] == 0][:most]
        packs.append([(next(next_item[rarity]), chance.randint(least, top)) for rarity, least, top, _ in due])
    for pack in packs:
        pack.sort(key=lambda entry: RARITIES.index(RARITY_OF[entry[0]]))  # the best card comes out last
        pack.append(("currency_stars", chance.randint(*stars)))
    return packs


def span(packs, counts):
    sums = [sum(amount for item, amount in pack if counts(item)) for pack in packs]
    return f"{min(sums)}-{max(sums)}" if min(sums) < max(sums) else str(sums[0])


def main():
    for name, *tables in CHESTS:
        packs = make_packs(name, *tables)
        rows = ",\n".join(json.dumps({"loot": [{"id": i, "amount": n} for i, n in pack]}) for pack in packs)
        (ASSETS / f"Config/json{name.title()}Chest.json").write_text(f'{{"id": "{name}Chest", "packs": [\n{rows}\n]}}\n')
        told = {
            "cardContent": {r.lower(): span(packs, lambda item: RARITY_OF.get(item) == r) for r in RARITIES},
            "starContent": span(packs, lambda item: item == "currency_stars"),
        }
        (ASSETS / f"Config/{name}ChestContentInfoJson.json").write_text(json.dumps(told) + "\n")


if __name__ == "__main__":
    main()
