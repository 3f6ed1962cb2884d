#!/usr/bin/env python3
"""Writes what chests contain, and what the player is told about that, from the short tables below.

Nothing in chests is random: the n-th chest of a kind has the n-th pack. Each tool arrives in a certain chest, with enough
cards to be owned at once and to catch up with the others; from then on it takes turns with them. A tool for goods arrives
shortly before the first island that makes them, so run this again when the goods of islands change:

    tools/content/chests.py && git diff assets/Config
"""

import collections
import json
import random
from pathlib import Path

ROOT = Path(__file__).resolve().parents[2]
ASSETS = ROOT / "assets"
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

COMMONS_OF_AN_ISLAND = 8
COMMONS_FOR_AN_EPIC = 12  # that a player opens for each epic chest
# The epic chests in which tools without goods arrive. The pizza cutter is for players of older versions: some of them have
# already opened the common chest that brings it now.
EPIC_ARRIVALS = {
    2: "money_box", 3: "tv", 4: "academic_cap", 6: "investor_tool", 7: "pizza_cutter", 8: "coins_clock",
    10: "investor_bag", 12: "stars_clock", 15: "remote_controller", 36: "card_bag",
}  # fmt: skip
ENOUGH = {"Common": 36, "Rare": 16, "Epic": 10, "Legendary": 5}  # cards to own a tool
CATCHING_UP = 0.6  # of what the others have had since

# The entries of a pack: rarity, the least and the most cards, and n for an entry that only every n-th chest has.
# Common stands for the uncommon tools too.
COMMON_ENTRIES = [("Common", 6, 13, 1), ("Common", 3, 9, 1), ("Epic", 1, 2, 6), ("Rare", 1, 3, 2)]
EPIC_ENTRIES = [("Common", 20, 34, 1), ("Common", 13, 23, 1), ("Legendary", 1, 1, 2), ("Rare", 5, 10, 1), ("Epic", 2, 5, 1)]

# Stars in the first chest, the most stars, and the first chest with that many: tools get dearer too.
COMMON_STARS, EPIC_STARS = (16, 62, 230), (90, 350, 50)


def read(name):
    return json.loads((ASSETS / name).read_text())


RARITIES = ["Common", "Rare", "Epic", "Legendary"]
ITEMS = read("Settings/Inventory.json")["items"]
TOLD_RARITY_OF = {item["guid"]: item["itemRarity"] for item in ITEMS}
RARITY_OF = {item.removeprefix("item_"): rarity.replace("Uncommon", "Common") for item, rarity in TOLD_RARITY_OF.items()}


def goods_by_island():
    """The kinds of goods that each island of the chain makes."""
    kind_of = {resource["guid"]: resource.get("productionType") for resource in read("Settings/MapResources.json")}
    factories = {building["guid"]: building.get("producedResource") for building in read("Settings/Buildings.json")}
    plans = {plan["name"]: plan for plan in json.loads((ROOT / "tools/content/levels.json").read_text())}
    for level in read("Config/levelChain.json")["data"]:
        made = [goods for sector in plans[level["levelName"]].get("sectors", []) for goods in sector.get("production", [])]
        yield [kind_of[factories[goods]] if goods in factories else goods for goods in made]


def common_arrivals():
    tool_for = {item["resourceProductionTypeBlock"]: item["guid"].removeprefix("item_")
                for item in ITEMS if "resourceProductionTypeBlock" in item}
    arrivals, known = {}, {card.split()[0] for line in FIRST_COMMON for card in line.split(",")}
    for islands_before, made in enumerate(goods_by_island()):
        first = max(COMMONS_OF_AN_ISLAND * (islands_before - 1), len(FIRST_COMMON) + 1)
        new = sorted({tool_for[goods] for goods in made if goods in tool_for} - known)
        arrivals |= dict(enumerate(new, first))
        known.update(new)
    assert max(arrivals) <= PACKS, f"Chest {max(arrivals)} has to bring a tool, so there must be more PACKS."
    return arrivals


class Turns:
    """The tools that have arrived so far take turns in rounds, and each round is shuffled."""

    def __init__(self, seed):
        self.chance = random.Random(seed)
        self.known = {rarity: [] for rarity in RARITIES}
        self.round = {rarity: [] for rarity in RARITIES}
        self.cards = collections.Counter()

    def meet(self, tool):
        if tool not in self.known[RARITY_OF[tool]]:
            self.known[RARITY_OF[tool]].append(tool)

    def bring(self, tool):
        """How many cards of a new tool the first chest with it has."""
        rarity = RARITY_OF[tool]
        others = [max(self.cards[other] - ENOUGH[rarity], 0) for other in self.known[rarity]]
        return ENOUGH[rarity] + round(CATCHING_UP * sum(others) / max(len(others), 1))

    def next(self, rarity, taken):
        """The next tool of a rarity; None if all known ones are already in the pack."""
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
            pack[arrivals[number]] = turns.bring(arrivals[number])
        for tool in pack:
            turns.meet(tool)
        due = [entry for entry in entries if number % entry[3] == 0] if number > len(first) else []
        for rarity, least, top, _ in due:
            tool = turns.next(rarity, set(pack)) if len(pack) < most else None
            if tool:
                pack[tool] = turns.chance.randint(least, top)
        turns.cards.update(pack)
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

    common = common_arrivals()

    def by_common_chests(number):
        return brought(FIRST_COMMON, common, number * COMMONS_FOR_AN_EPIC)

    chests = {
        "common": make_packs("common", FIRST_COMMON, common, COMMON_ENTRIES, 3, COMMON_STARS, by_epic_chests),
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
