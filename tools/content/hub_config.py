#!/usr/bin/env python3
"""Writes the configuration of the hub village from the short tables below: the built-in one, and the shipped one, which
overrides it and differs where `SHIPPED` says so.

    tools/content/hub_config.py && git diff --stat assets
"""

import json
import random
from pathlib import Path

ASSETS = Path(__file__).resolve().parents[2] / "assets"

# --- Buildings

# For each level of the town hall: hammers, seconds, and the buildings that it needs first.
TOWN_HALL = """
20 60
150 15 Shrine 2
200 60 ElixirMine 2, Market 2
250 120 Shrine 3, Academy 2, CrystalMine 2
300 300 ElixirMine 3, Market 3
350 900 Shrine 4, Academy 3, CrystalMine 3
500 1800 ElixirMine 4, Market 4
750 3600 Shrine 5, Academy 4, CrystalMine 4
900 7200 ElixirMine 5, Market 5
1000 10800 Shrine 6, Academy 5, CrystalMine 5
1250 14400 ElixirMine 6, Market 6
1500 21600 Shrine 7, Academy 6, CrystalMine 6
2000 28800 ElixirMine 7, Market 7
2500 43200 Shrine 8, Academy 7, CrystalMine 7
3000 86400 ElixirMine 8, Market 8
3500 172800 Shrine 9, CrystalMine 8
3750 259200 ElixirMine 9, Market 9
4000 345600 Academy 8, CrystalMine 9
4250 518400 ElixirMine 10, Market 10
4500 691200 Shrine 10, Academy 9
"""

# For each level of the others: hammers, seconds, and the level that the town hall must have.
OTHERS = {
    "CrystalMine": "20 5 2, 100 60 3, 200 300 5, 300 900 7, 400 1800 9, 600 7200 11, 800 14400 13, 1000 43200 15, "
    "1500 172800 17, 2500 345600 20",
    "ElixirMine": "20 5 1, 100 60 2, 200 300 4, 300 900 6, 400 1800 8, 600 7200 10, 800 14400 12, 1000 43200 14, "
    "1500 172800 16, 2500 345600 18",
    "Shrine": "50 15 0, 150 120 1, 250 900 3, 350 7200 5, 750 21600 7, 1000 43200 9, 1500 86400 11, 2500 259200 13, "
    "3500 432000 15, 4500 604800 19",
    "Market": "50 15 1, 150 60 2, 250 300 4, 350 1800 6, 500 7200 8, 700 14400 10, 1000 28800 12, 1500 86400 14, "
    "2500 259200 16, 3500 518400 18",
    "Academy": "50 15 0, 150 60 3, 250 300 5, 350 1800 7, 500 7200 9, 700 14400 11, 1000 28800 13, 1500 86400 17, "
    "2500 259200 19, 3500 518400 20",
}
OPENS_WITH = {"CrystalMine": 2, "ElixirMine": 1, "Shrine": 0, "Market": 1, "Academy": 0}


def upgrade(level, amount, seconds, blocks):
    blocks = [{"buildingGuid": guid, "buildingLevel": int(needed)} for guid, needed in blocks]
    return {
        "nextLevel": level,
        "currency": "currency_hammer",
        "amount": int(amount),
        "upgradeTimeInSeconds": int(seconds),
        "blockBuildings": blocks,
    }


def town_hall(table):
    upgrades = []
    for level, line in enumerate(table.strip().split("\n"), 1):
        amount, seconds, *blocks = line.split(" ", 2)
        blocks = [block.split() for block in blocks[0].split(", ")] if blocks else []
        upgrades.append(upgrade(level, amount, seconds, blocks))
    return {"guid": "Townhall", "startLevel": 0, "requiredTownhallLevelToOpen": 0, "upgrades": upgrades}


def building(guid, tables):
    upgrades = []
    for level, cell in enumerate(tables["others"][guid].split(", "), 1):
        amount, seconds, needed = cell.split()
        blocks = [("Townhall", needed)] if needed != "0" else []
        upgrades.append(upgrade(level, amount, seconds, blocks))
    return {"guid": guid, "startLevel": 1, "requiredTownhallLevelToOpen": tables["opens_with"][guid], "upgrades": upgrades}


MINES = {
    "CrystalMine": {
        "currency": "currency_crystals",
        "capacity": [5, 10, 15, 20, 25, 30, 40, 50, 60, 75],
        "productionSpeed": [0.00006, 0.00012, 0.00017, 0.00023, 0.00029, 0.00035, 0.00046, 0.00058, 0.00069, 0.00087],
    },
    "ElixirMine": {
        "currency": "currency_elixir",
        "capacity": [40, 80, 160, 300, 500, 700, 900, 1100, 1300, 1500],
        "productionSpeed": [0.001111, 0.002222, 0.004444, 0.008333, 0.013888, 0.019444, 0.025, 0.030555, 0.036111, 0.041666],
    },
}
ACADEMY = [3, 6, 10, 15, 20, 25, 30, 35, 40, 50]

# --- The market

# Five days, then again from the first. Each offer: what, how many, how often a day, its price in crystals.
MARKET_LEVELS = [1, 1, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10]
MARKET = [
    "mapwright_coin_pack1 1 3 50, currency_hammer 200 2 1000, advisor_monk 3 2 900, item_random_uncommon 10 2 50, "
    "mapwright_coin_pack2 1 3 100, advisor_spartan 3 2 2400, common_chest 1 3 70, currency_stars 250 3 95, "
    "advisor_composer 1 1 1500, item_random_epic 20 2 1500, epic_chest 2 2 700, advisor_king 1 1 5000",
    "currency_stars 100 3 40, currency_hammer 100 3 500, advisor_druid 3 2 900, common_chest 1 3 70, "
    "currency_elixir 60 2 120, advisor_dealer 3 2 2400, item_random_rare 10 2 250, mapwright_coin_pack2 1 3 100, "
    "advisor_scientist 1 1 1500, currency_hammer 500 2 2500, item_random_legendary 5 2 1500, advisor_pharaoh 1 1 5000",
    "mapwright_coin_pack1 1 3 50, summoning_crystal 1 2 300, advisor_guard 3 2 900, item_random_common 12 2 50, "
    "currency_hammer 200 2 1000, advisor_alchemist 3 2 2400, currency_elixir 150 2 300, mapwright_coin_pack3 1 2 200, "
    "advisor_scribe 1 1 1500, epic_chest 1 2 350, currency_stars 500 2 190, advisor_empress 1 1 5000",
    "currency_elixir 30 3 60, currency_hammer 100 3 500, advisor_chieftain 3 2 900, currency_stars 150 3 60, "
    "common_chest 2 2 140, advisor_politician 3 2 2400, item_random_uncommon 30 2 150, currency_hammer 300 2 1500, "
    "advisor_musketeer 1 1 1500, summoning_crystal 5 1 1500, item_random_epic 20 2 1500, advisor_halberdier 1 1 5000",
    "common_chest 1 3 70, currency_hammer 200 2 1000, advisor_roman 3 2 900, summoning_crystal 1 2 300, "
    "mapwright_coin_pack2 1 3 100, advisor_snow_queen 3 2 2400, currency_stars 250 3 95, item_random_rare 20 2 500, "
    "advisor_random_epic 1 1 1500, mapwright_coin_pack3 1 3 200, currency_elixir 400 2 800, advisor_random_legendary 1 1 5000",
]


def market_set(line, price_of_one):
    offers = []
    for index, (cell, level) in enumerate(zip(line.split(", "), MARKET_LEVELS, strict=True), 1):
        guid, amount, limit, price = cell.split()
        if guid in price_of_one:
            price = 5 * round(price_of_one[guid] * int(amount) / 5)
        offers.append(
            {
                "id": index,
                "guid": guid,
                "amount": int(amount),
                "dailyPurchaseLimit": int(limit),
                "marketLevel": level,
                "salePercent": 0.1 if level < 3 else 0.2 if level < 7 else 0.3,
                "price": {"currency": "currency_crystals", "amount": int(price)},
            }
        )
    return offers


# --- Advisors

# In the order in which they are shown: the table of their levels, and the ministry that is their own.
ADVISORS = {
    "monk": "A", "druid": "A", "guard": "A", "chieftain": "A", "roman": "A",
    "dealer": "B", "spartan": "B", "alchemist": "B", "politician": "B", "snow_queen": "B",
    "musketeer": "C chem_ministry", "scientist": "C tech_ministry", "composer": "C fire_ministry",
    "scribe": "C hammer_ministry", "empress": "D tech_ministry", "halberdier": "D knife_ministry",
    "king": "D axe_ministry", "pharaoh": "D chem_ministry",
}  # fmt: skip
TOP_LEVEL = 50

# The bonus of level 1, and by how much it grows up to which level.
BONUSES = {
    "A": (1.3, [(25, 0.2), (38, 0.3), (50, 0.5)]),
    "B": (1.5, [(26, 0.3), (50, 0.5)]),
    "C": (1.5, [(26, 0.3), (50, 0.5)]),
    "D": (2, [(49, 0.5), (50, 1)]),
}
# Elixir for levels 2, 3 and the last. Cards for the first levels, then from and to for the others, which grow evenly.
ELIXIR = {"A": (1, 2, 100), "B": (2, 3, 150), "C": (3, 4, 250), "D": (4, 8, 450)}
CARDS = {"A": ([2, 1, 1, 1, 1], 3, 12), "B": ([2, 1, 1, 1], 2, 11), "C": ([], 1, 7), "D": ([], 1, 7)}


def bonuses(table):
    bonus, steps = BONUSES[table]
    result = [bonus]
    for last, step in steps:
        while len(result) < last:
            result.append(round(result[-1] + step, 2))
    return result


def elixir(row, level):
    second, third, last = row
    if level == 1:
        return 0
    curve = second + (last - second) * ((level - 2) / (TOP_LEVEL - 2)) ** 1.6
    return max(round(curve), second + (third - second) * (level - 2))


def cards(row, level):
    first, least, most = row
    if level <= len(first):
        return first[level - 1]
    return round(least + (most - least) * (level - len(first) - 1) / (TOP_LEVEL - len(first) - 1))


def advisor(name, tables):
    table, *ministry = ADVISORS[name].split()
    potions, stacks = tables["elixir"][table], tables["cards"][table]
    levels = [
        {"id": level, "bonus": bonus, "elixirCount": elixir(potions, level), "cardCount": cards(stacks, level)}
        for level, bonus in enumerate(bonuses(table), 1)
    ]
    result = {"id": f"advisor_{name}", "levels": levels}
    if ministry:
        result["ministryId"] = ministry[0]
        result["ministryBonusLevels"] = [{"id": entry["id"], "bonus": entry["bonus"]} for entry in levels]
    return result


# For each summons, the shrine's rates draw a rarity, and the next of these that has it comes. The first ones are fixed,
# the others follow at even intervals.
FIRST_DROPS = (
    "guard 3, scientist 1, guard 1, monk 1, dealer 1, guard 3, guard 1, guard 3, monk 1, spartan 1, politician 3, guard 1"
)
DROPS_BY_TABLE = {"A": 24, "B": 9, "C": 6, "D": 2}


def drops(first, cards_for_one, first_at):
    chance = random.Random("drops")
    sequence = [(name, int(amount)) for name, amount in map(str.split, first.split(","))]
    taken = [name for name, _ in sequence]
    rest = []
    for name, row in ADVISORS.items():
        count = DROPS_BY_TABLE[row[0]] - taken.count(name)
        begin, start = first_at.get(name, 0), chance.random()
        if name in first_at:
            start = 0
        for number in range(count):
            place = begin + (1 - begin) * (number + start) / count
            rest.append((place, name, 3 if row[0] in "AB" and number % 3 == 0 else 1))
    sequence += [(name, amount) for _, name, amount in sorted(rest)]
    return [{"Guid": f"advisor_{name}", "Amount": amount * cards_for_one[ADVISORS[name][0]]} for name, amount in sequence]


SHRINE = {
    "x1SummonPrice": 1,
    "x10SummonPrice": 10,
    "summonCrystalToCrystalExchangeRate": 300,
    "guaranteedLegendaryAdvisorOpenCount": 35,
    "uncommonDropRate": [93, 89.7, 86.4, 83, 79.7, 76.4, 73, 69.7, 65.9, 60.9],
    "rareDropRate": [4, 6, 8, 10, 12, 14, 16, 18, 20, 22.9],
    "epicDropRate": [2, 3, 4, 5, 6, 7, 8, 9, 10.5, 12.2],
    "legendaryDropRate": [1, 1.3, 1.6, 2, 2.3, 2.6, 3, 3.3, 3.6, 4],
}

# --- Offers

# By rarity: hours, profit, how many times higher the old price was, and the advisors.
OFFERS = {
    "uncommon": (3, 200, 2, "monk druid guard cheftain roman"),
    "rare": (3, 300, 2, "dealer spartan alchemist politician snow_queen"),
    "epic": (6, 400, 2, "musketeer scientist composer scribe"),
    "legendary": (12, 700, 3, "empress halberdier king pharaoh"),
}


def offer(name, hours, profit, sale, resources, cards, tables):
    resources = [{"resourcesId": guid, "count": count, "extraCount": 0} for guid, count in resources]
    return {
        "offerInfo": {
            "productOfferId": f"mapwright_offer_hub_{name}",
            "offerId": f"mapwright_offer_hub_{name}",
            "isEnabled": True,
            "saleMultiplierCoef": sale,
            "profitPercent": profit,
            "offerBuyType": tables["offers_are_paid"],
            "offerType": "None",
            "offerDurationSeconds": hours * 3600,
        },
        "offerRewards": {"Cards": [{"cardId": card, "count": 5} for card in cards], "Resources": resources}
        | tables["offers_grow"],
    }


def offers(tables):
    crystals = [("summoning_crystal", 5)] * 3
    result = [offer("legendary_summoning_crystal", 48, tables["profit"].get("crystals", 600), 3, crystals, [], tables)]
    for rarity, (hours, profit, sale, names) in OFFERS.items():
        potion, profit = tables["elixir_with"][rarity], tables["profit"].get(rarity, profit)
        for name in names.split():
            card = "advisor_" + name.replace("cheftain", "chieftain")  # the shops know the offer by the other spelling
            result.append(offer(f"{rarity}_advisor_{name}", hours, profit, sale, [("currency_elixir", potion)], [card], tables))
    return result


# --- The documents

RULES = {
    "sectors_before": 7,
    "town_hall": TOWN_HALL,
    "others": OTHERS,
    "opens_with": OPENS_WITH,
    "mines": MINES,
    "academy": ACADEMY,
    "shrine": SHRINE,
    "price_of_one": {},  # in crystals, for things that the market doesn't sell at the price in MARKET
    "elixir": ELIXIR,
    "cards": CARDS,
    "first_drops": FIRST_DROPS,
    "cards_for_one": {"A": 1, "B": 1, "C": 1, "D": 1},  # in a summons
    "first_at": {},  # the part of all summons that comes before an advisor's first
    "elixir_with": {"uncommon": 15, "rare": 20, "epic": 25, "legendary": 50},  # in an offer
    "offers_are_paid": "InStore",
    "offers_grow": {},
    "profit": {},  # of an offer, where it isn't the one above
    "crystals_for_card": {"common": 30, "uncommon": 30, "rare": 80, "epic": 150, "legendary": 500},  # at the top level
}

# A player who comes three times a day gets something new in the village every third day: a ministry with each odd level
# of the town hall up to 11, a higher academy with each even one, and the mines and the market in between.
SHIPPED = {
    "sectors_before": 13,
    "town_hall": """
20 60
40 15 Shrine 2
60 60 Academy 2
70 120 ElixirMine 2, CrystalMine 2
90 300 Academy 3, Market 2
110 900 ElixirMine 3, Shrine 3
120 1800 Academy 4, CrystalMine 3
130 3600 ElixirMine 4, Market 3
140 7200 Academy 5, Shrine 4
150 10800 ElixirMine 5, CrystalMine 4
170 14400 Academy 6, Market 4
250 21600 ElixirMine 6, Shrine 5
350 28800 Academy 7, CrystalMine 5
400 43200 ElixirMine 7, Market 5
450 86400 Academy 8, Shrine 6
500 86400 ElixirMine 8, CrystalMine 6
600 86400 Academy 9, Market 6
700 129600 ElixirMine 9, Shrine 7
800 129600 Academy 10, CrystalMine 7
900 172800 ElixirMine 10, Market 7
""",
    "others": {
        "CrystalMine": "20 5 2, 40 60 3, 60 300 5, 90 900 7, 120 1800 9, 160 7200 11, 250 14400 13, 350 28800 15, "
        "450 43200 17, 600 86400 19",
        "ElixirMine": "20 5 1, 40 60 2, 60 300 4, 70 900 6, 90 1800 8, 150 7200 10, 250 14400 12, 350 28800 14, "
        "450 43200 16, 600 86400 18",
        "Shrine": "50 15 0, 30 60 1, 50 900 4, 80 3600 7, 120 7200 10, 200 14400 12, 300 28800 14, 400 43200 16, "
        "500 86400 18, 700 86400 20",
        "Market": "50 15 4, 40 60 4, 50 300 6, 90 1800 8, 140 7200 10, 200 14400 12, 300 28800 14, 400 43200 16, "
        "500 86400 18, 700 86400 20",
        "Academy": "50 15 0, 40 60 2, 70 300 4, 90 1800 6, 110 7200 8, 130 14400 10, 250 28800 12, 400 43200 14, "
        "500 86400 16, 700 86400 18",
    },
    "opens_with": {"CrystalMine": 2, "ElixirMine": 1, "Shrine": 0, "Market": 4, "Academy": 0},
    "mines": {
        "CrystalMine": MINES["CrystalMine"] | {  # a summons a week, and soon two
            "capacity": [20, 25, 30, 36, 42, 50, 60, 70, 85, 100],
            "productionSpeed": [0.00024, 0.0003, 0.00036, 0.00042, 0.0005, 0.0006, 0.0007, 0.00085, 0.001, 0.0012],
        },
        "ElixirMine": MINES["ElixirMine"] | {
            "capacity": [40, 70, 110, 160, 210, 260, 320, 400, 500, 650],
            "productionSpeed": [0.0012, 0.002, 0.0031, 0.0045, 0.0059, 0.0073, 0.009, 0.0112, 0.014, 0.0182],
        },
    },
    "academy": [3, 5, 7, 9, 12, 15, 20, 27, 37, 50],
    "shrine": SHRINE | {"summonCrystalToCrystalExchangeRate": 150},
    "price_of_one": {
        "mapwright_coin_pack1": 25, "mapwright_coin_pack2": 50, "mapwright_coin_pack3": 100,
        "currency_hammer": 2.5, "currency_elixir": 0.5, "summoning_crystal": 150,
        **{f"advisor_{name}": {"A": 33, "B": 85, "C": 170, "D": 550}[row[0]] for name, row in ADVISORS.items()},
        "advisor_random_epic": 150, "advisor_random_legendary": 500,
    },
    "elixir": {"A": (20, 40, 5000), "B": (30, 50, 6000), "C": (40, 60, 8000), "D": (50, 80, 10000)},
    "cards": {"A": ([2, 1, 2, 2, 3], 3, 30), "B": ([2, 1, 1, 2], 2, 25), "C": ([], 1, 10), "D": ([], 1, 7)},
    "first_drops": "guard 1, scientist 1, monk 1, guard 1, dealer 1, monk 1, guard 3, spartan 1, monk 3, politician 1",
    "cards_for_one": {"A": 3, "B": 3, "C": 2, "D": 1},
    "first_at": {
        "druid": 0.07, "musketeer": 0.09, "chieftain": 0.11, "alchemist": 0.13, "composer": 0.16, "roman": 0.18,
        "snow_queen": 0.21, "scribe": 0.24, "halberdier": 0.26, "king": 0.35, "pharaoh": 0.45, "empress": 0.6,
    },
    "elixir_with": {"uncommon": 300, "rare": 400, "epic": 500, "legendary": 1000},
    "offers_are_paid": "InGame",  # as inGameInAppInfoJson says
    "offers_grow": {"Multiplier": 0},  # what has a fixed price has fixed contents
    "profit": {"crystals": 250, "uncommon": 250, "rare": 275, "epic": 300, "legendary": 350},
    # So that neither summons nor passes pay for themselves, even if no advisor is left to raise.
    "crystals_for_card": {"common": 1, "uncommon": 1, "rare": 3, "epic": 8, "legendary": 25},
}


def document(tables):
    def mine(guid):
        return {"buildingSettingsData": building(guid, tables), "mineData": tables["mines"][guid]}

    summons = drops(tables["first_drops"], tables["cards_for_one"], tables["first_at"])
    market = [market_set(line, tables["price_of_one"]) for line in MARKET]
    return {
        "IsFeatureActive": True,
        "CountSectorToActivate": tables["sectors_before"],
        "RewardedSkipTime": 1800,
        "CrystalsToSecondsExchangeRate": 36,
        "TownHallBuildingData": town_hall(tables["town_hall"]),
        "CrystalMineBuildingData": mine("CrystalMine"),
        "ElixirMineBuildingData": mine("ElixirMine"),
        "ShrineBuildingData": {
            "buildingSettingsData": building("Shrine", tables),
            "shrineData": {**tables["shrine"], "hubAdvisorsDropSequence": summons},
        },
        "MarketBuildingData": {
            "buildingSettingsData": building("Market", tables),
            "marketData": {"hubMarketOffers": market},
        },
        "AcademyBuildingData": {
            "buildingSettingsData": building("Academy", tables),
            "academyData": {"maxAdvisorsLevel": tables["academy"]},
        },
        "HubOfferConfig": {"MaxHubOffersCount": 3, "Offers": offers(tables)},
        "HubAdvisorConfig": {
            "advisors": [advisor(name, tables) for name in ADVISORS],
            "advisorsExchangeInfo": {"cardToCrystal": tables["crystals_for_card"]},
        },
    }


def main():
    for folder, tables in {"Config": RULES, "Settings/GameConfig": RULES | SHIPPED}.items():
        (ASSETS / folder).mkdir(exist_ok=True)
        (ASSETS / folder / "hubConfigJson.json").write_text(json.dumps(document(tables)) + "\n")


if __name__ == "__main__":
    main()
