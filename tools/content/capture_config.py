#!/usr/bin/env python3
"""Writes the tuning of the territory event, from the short tables below: the document `captureTerritoriesConfigJson`,
and, for each level, files with its goals, upgrades and land prices, which apply until a document names the level. The
shipped game reads the document that event_tuning.py makes from this one, so run that script next:

    tools/content/capture_config.py && tools/content/event_tuning.py && git diff --stat assets
"""

import json
from pathlib import Path

ROOT = Path(__file__).resolve().parents[2]
TARGET = ROOT / "assets/Config/captureTerritoriesConfigJson.json"
FOLDER = ROOT / "assets/Gamedesign"

# The event plays these in turn.
CHAIN = ["CT Level 6", "CT Level 2", "CT Level 1"]

# The bots of each level: how many seconds their turns grow by, how far they raise their buildings, whom the hard ones
# attack (player, bots, free land), and a factor for the strength of the rival in CONTESTANTS.
LEVELS = {
    "CT Level 1": ((45, 35, 25), (5, 6, 8), (30, 40, 30), 1),
    "CT Level 2": ((40, 30, 20), (5, 6, 8), (30, 40, 30), 1),
    "CT Level 3": ((40, 28, 18), (5, 7, 8), (30, 40, 30), 1),
    "CT Level 4": ((38, 26, 16), (6, 7, 8), (25, 35, 40), 1),
    "CT Level 5": ((36, 24, 15), (6, 7, 9), (25, 35, 40), 1),
    "CT Level 6": ((45, 20, 13), (5, 6, 9), (30, 40, 30), 0.9),
}

# What each level makes: its chains of goods, the first beside the player's start, and a factory that uses their goods.
PLANS = json.loads((ROOT / "tools/content/capture_levels.json").read_text())
PRODUCTION = {plan["name"]: plan["production"] for plan in PLANS}

# For the older formula: by how much a hex is dearer than the one before, and the extra factor for every fifth one.
HEX_PRICES = dict(zip(LEVELS, [(0.05, 1.05), (0.05, 1.07), (0.05, 1.06), (0.04, 1.03), (0.05, 1.02), (0.03, 1.03)]))

# For each chain: its mine, both factories, and what they make.
GOODS = {
    "Forest": ("forest", "sawmill", "wood_plant", "tree", "logs", "boards"),
    "Wheat": ("wheat_field", "mill", "flour_factory", "wheat", "flour", "bread"),
    "Iron": ("iron_mine", "iron_crusher", "iron_machine", "iron_ore", "iron", "iron_bullion"),
    "Fish": ("ice_hole", "fish_factory", "sushi_house", "fish", "fish_filet", "sushi"),
    "Wool": ("sheep_building", "thread_building", "fabric_building", "basket_of_wool", "thread", "fabric"),
    "Clay": ("clay_excavator", "clay_molding_factory", "clay_pot_house", "clay", "clay_cube", "clay_pot"),
    "Gold": ("gold_mine", "gold_crusher", "gold_machine", "gold_ore", "gold", "gold_bullion"),
    "Milk": ("cow_farm", "milk_factory", "cheese_factory", "bucket_of_milk", "bottle_of_milk", "cheese"),
}

# What the last factory of a level makes.
FINEST_GOODS = {"dough_factory": "dough", "restaurant": "dish", "chair_workshop": "armchair"}

# The number of contestants in the ranking, then the least and the most of: levels per day, coins at the start, and their
# own factor for the income, which is drawn again each day. The map's three bots are the first of each third of the list, so
# one of them is the rival, who can also overtake the player in the ranking. Players get about six times the coins that
# their city earns during the run, since they also find and win coins. These count once more for each island that they
# finish on the main map meanwhile: three or four in the first month, later one or none. So the rival has idle and busy
# days, and a good player wins most of the first runs, and about every second one with a single finished island.
CONTESTANTS = {
    "easy": (33, 0.2, 0.6, -5000, 10000, -0.1, 0.15),
    "medium": (33, 0.3, 0.9, 0, 20000, 0.1, 0.35),
    "rival": (1, 0, 1.5, 3500000, 5500000, -3, 14),
    "hard": (32, 0.5, 1, 20000, 100000, 0.25, 0.6),
}
CONTESTANT_KEYS = ["minCompleteLevel", "maxCompleteLevel", "startPointsMin", "startPointsMax",
                   "minPersonalCoefficient", "maxPersonalCoefficient"]

# The part of their income that the contestants of a ranking lose with each purchase by the player. Free packs are
# purchases too, up to 20 in a run, so it is very little.
PURCHASE_EASES_RIVALS = 0.005

# Up to which place of the ranking, and what it pays.
RANKING = [
    (1, "summoning_crystal 5, currency_crystals 250, advisor_random_legendary 1, epic_chest 2"),
    (2, "summoning_crystal 3, currency_crystals 200, advisor_random_epic 3, epic_chest 1"),
    (3, "summoning_crystal 3, currency_crystals 150, item_random_epic 5, epic_chest 1"),
    (10, "summoning_crystal 2, currency_crystals 100, common_chest 2"),
    (20, "summoning_crystal 1, currency_crystals 50, common_chest 1"),
    (50, "currency_crystals 25, currency_stars 150"),
    (100, "currency_crystals 10, currency_stars 50"),
]

# A line for each stage of the pass: its coins, the free reward and the premium one.
PASS = """
0        currency_stars 50               currency_crystals 100
1000     ct_currency_roulette_token 10   ct_currency_roulette_token 50
10000    mapwright_coin_pack1 1          item_random_uncommon 20
50000    ct_currency_stars 50            ct_currency_stars 300
100000   common_chest 1                  epic_chest 1
150000   ct_currency_roulette_token 15   ct_currency_roulette_token 75
200000   currency_stars 75               currency_crystals 150
250000   item_random_uncommon 10         advisor_random_rare 3
300000   ct_currency_book 10             ct_currency_book 60
350000   mapwright_coin_pack2 1          item_random_rare 15
400000   common_chest 1                  epic_chest 1
500000   currency_crystals 15            currency_crystals 200
600000   ct_currency_stars 100           advisor_random_epic 2
700000   ct_currency_roulette_token 20   ct_currency_roulette_token 100
800000   item_random_rare 5              item_random_epic 5
900000   common_chest 2                  summoning_crystal 2
1000000  currency_stars 100              currency_stars 600
1100000  ct_currency_book 15             ct_currency_book 90
1200000  mapwright_coin_pack2 1          mapwright_coin_pack3 2
1400000  currency_crystals 20            currency_crystals 250
1600000  common_chest 2                  epic_chest 2
1800000  ct_currency_stars 150           advisor_random_legendary 1
2000000  ct_currency_roulette_token 25   ct_currency_roulette_token 125
2200000  item_random_rare 10             advisor_random_epic 3
2500000  currency_stars 150              item_random_epic 10
2800000  summoning_crystal 1             summoning_crystal 3
3100000  ct_currency_book 20             ct_currency_book 120
3500000  mapwright_coin_pack3 1          mapwright_coin_pack3 3
4000000  currency_crystals 30            currency_crystals 400
4500000  epic_chest 1                    epic_chest 3
5000000  item_random_epic 3              advisor_random_legendary 1
"""

# The royal machine: a line for each run of the event, paid roll by roll. A "coin_2 3" is three minutes of income.
ROLLS = [
    "coin_1 2, uncommon_card_2 4, star_2 20, rare_card_2 2, coin_2 4, book_2 5, coin_1 2, crystal_2 10, star_3 60, "
    "coin_3 10, coin_1 3, book_3 15, uncommon_card_3 5, coin_2 5, star_2 25, epic_card_2 1, coin_1 2, crystal_3 40, "
    "rare_card_3 3, coin_3 12, legendary_card_2 1, book_2 6, star_3 70, epic_card_3 2, coin_2 5, legendary_card_3 2",
    "star_2 20, uncommon_card_3 5, coin_1 3, rare_card_2 2, book_2 5, coin_2 4, crystal_2 10, coin_1 2, star_3 65, "
    "coin_3 10, book_3 15, coin_2 4, epic_card_2 1, coin_1 3, uncommon_card_2 2, star_2 30, crystal_3 45, coin_3 12, "
    "rare_card_3 3, legendary_card_2 1, coin_1 2, book_2 8, epic_card_3 2, star_3 70, coin_2 6, legendary_card_3 2",
    "book_2 5, uncommon_card_2 4, coin_2 4, rare_card_2 2, star_3 60, coin_1 2, coin_1 3, crystal_2 12, coin_3 10, "
    "star_2 25, epic_card_2 1, book_3 18, coin_2 5, uncommon_card_3 5, coin_1 2, rare_card_3 3, crystal_3 40, star_2 30, "
    "coin_3 14, legendary_card_2 1, book_2 8, coin_1 3, epic_card_3 2, coin_2 5, star_3 75, legendary_card_3 2",
]
SYMBOLS = {"coin": "ct_currency_coins", "star": "ct_currency_stars", "book": "ct_currency_book",
           "crystal": "currency_crystals"}

# The event's advisors that share a table; their bonus at the first and the last level; the stars for level 2 and for the
# last; the cards for the same two.
ADVISORS = [
    ("patrick", 1.5, 4.4, 10, 1100, 1, 9),
    ("finn carol", 3, 8.8, 20, 1200, 1, 7),
    ("diego minato", 4, 12.7, 30, 1350, 1, 5),
    ("sara niko", 5, 19.5, 50, 1450, 1, 4),
]
ADVISOR_LEVELS = 30


def rewards(line):
    return [(name, int(amount)) for name, amount in (entry.split() for entry in line.split(","))]


def ranking_rivals(table, strongest, strength):
    """The contestants as the document of a ranking lists them, with a factor for the strongest kind."""
    config = {name: dict(zip(CONTESTANT_KEYS, row)) for name, (_, *row) in table.items()}
    config[strongest] |= {key: round(strength * config[strongest][key], 2) for key in CONTESTANT_KEYS[-2:]}
    return {"enemyConfig": config, "enemyGroup": {name: row[0] for name, row in table.items()}}


def bot_config(steps, heights, hard, strength):
    attacks = [(10, 30, 60), (20, 30, 50), hard, hard]
    groups = {
        name: {
            "eventEnemyTurnStep": step, "maxBuildingLevel": height, "onlineEnemyTurnStep": 600, "onlineCaptureTileLimit": 10,
            "attackConfig": dict(zip(["player", "bot", "neutral"], attack)),
            "upgradeConfig": {"neededTurnsToUpgradeCity": 12, "buildingUpgradeCount": 1},
        }
        for name, step, height, attack in zip(CONTESTANTS, (*steps, steps[-1]), (*heights, heights[-1]), attacks)
    }
    return {"botGroups": groups} | ranking_rivals(CONTESTANTS, "rival", strength)


def leaderboard():
    places = []
    for last, line in RANKING:
        entry = [{"id": name, "amount": amount} for name, amount in rewards(line)]
        places += [entry] * (last - len(places))
    settings = {
        "enemyPointUpdateFrequency": 60, "enemyLevelUpdateFrequency": 900, "spareEnemyGpm": 900, "timeSpareEnemyGpm": 0,
        "areCoefficientsUpdatedOnMilestone": True, "iapCoefficientDecreasePercent": PURCHASE_EASES_RIVALS,
        "adsCoefficientDecreasePercent": 0.005, "rewards": places,
    }
    return {"cycleStartNumber": 1, "settings": [settings]}


def battle_pass():
    stages, targets = [], []
    for number, line in enumerate(PASS.strip().splitlines(), 1):
        target, free, free_amount, premium, premium_amount = line.split()
        targets.append(int(target))
        stages.append({"gpmMultiplier": number, "free": {"Guid": free, "Amount": int(free_amount)},
                       "premium": {"Guid": premium, "Amount": int(premium_amount)}})
    return {"premiumPlusStages": 5, "isNewProgressFormula": 0, "stages": stages,
            "levelStagesProgress": dict.fromkeys(LEVELS, targets)}


def royal_machine():
    def entry(roll, amount):
        symbol = roll.rsplit("_", 1)[0]
        return {"id": SYMBOLS.get(symbol, f"ct_advisor_random_{symbol.split('_')[0]}"), "amount": amount, "rollType": roll}

    return {"rollCountX1": 5, "rollCountX3": 15, "config": [[entry(*roll) for roll in rewards(line)] for line in ROLLS]}


def investor():
    coins = [{"rewardType": "ct_currency_coins", "value": value, "isForAds": True, "crystalPrice": 0} for value in (2, 2, 3)]
    return {"isInvestorDeactivatedOnClick": False, "investorInterval": 60, "investorLifetime": 30, "minCoinAmount": 1000,
            "rewardInfo": coins}


def items(entries):
    return "[\n" + ",\n".join(map(json.dumps, entries)) + "\n]"


def goals(production):
    """First what a newcomer has to do, then more of it. The later ones repeat."""
    first, second, third = (GOODS[chain] for chain in production[:3])
    result = []

    def goal(kind, target, reward, amount, **details):
        pay = {"isChest": True} if reward == "chest" else {"currency": reward, "amount": amount}
        result.append({"id": len(result) + 1, "type": kind, "reward": pay, "targetValueN": target, **details})

    coins, stars, books, tokens = ("ct_currency_" + name for name in ("coins", "stars", "book", "roulette_token"))
    goal("OpenNHexes", 3, books, 5)
    goal("ConnectBuildings", 1, tokens, 10, buildingNType=first[0], buildingMType="city")
    goal("SellResourceNTimesToCity", 10, stars, 20, resourceType="resource_" + first[3])
    goal("OpenBuilding", 1, books, 10, buildingNType=first[1])
    goal("ConnectBuildings", 1, tokens, 10, buildingNType=first[0], buildingMType=first[1])
    goal("LevelUpBuilding", 3, stars, 20, buildingNType=first[0])
    goal("SpendNRoyalMachineTokens", 10, stars, 30)
    goal("BuySoftUpgradeNTimes", 1, tokens, 10)
    goal("OpenNBuildings", 3, books, 10)
    goal("UpgradeAnyInventoryItemNTimes", 1, tokens, 10)
    goal("OpenBuilding", 1, "chest", 0, buildingNType=second[0])
    goal("UpgradeCityNTimes", 2, books, 10)
    goal("SellResourceNTimesToCity", 30, stars, 30, resourceType="resource_" + first[4])
    goal("OpenNHexes", 15, tokens, 15)
    goal("OpenBuilding", 1, books, 15, buildingNType=third[0])
    cycle = len(result) + 1
    goal("OpenNHexes", 20, tokens, 15)
    goal("SellResourceNTimesToCity", 100, stars, 40, resourceType="resource_" + first[3])
    goal("UpgradeNBuildings", 10, books, 10)
    goal("AccumulateNCoins", 100000, tokens, 15)
    goal("SpendNRoyalMachineTokens", 50, stars, 50)
    goal("CollectNMapCoins", 15, tokens, 20)
    goal("ReceiveCityIncome", 1000000, books, 15)
    goal("UpgradeAnyInventoryItemNTimes", 2, "chest", 0)
    goal("SellResourceNTimesToCity", 100, stars, 40, resourceType="resource_" + second[3])
    goal("UpgradeCityNTimes", 2, books, 15)
    return f'{{"cycleStartNumber": {cycle}, "goalInfos": {items(result)}}}\n'


def soft_upgrades(production):
    result = []

    def upgrade(kind, bonuses, price, resource):
        result.append({"id": len(result) + 1, "type": kind, "x": bonuses, "price": [price, 2 * price, 4 * price],
                       "resource": "resource_" + resource})

    goods = [(resource, 5 * step + 5 * grade)
             for step, chain in enumerate(production[:3], 1) for grade, resource in enumerate(GOODS[chain][3:])]
    for resource, price in goods + [(FINEST_GOODS[production[3]], 25)]:
        upgrade("GeneratorSpeed", [5, 12, 20], price, resource)
        upgrade("TradeBonusResource", [10, 25, 50], price, resource)
    return items(result) + "\n"


def hex_prices(increase, step):
    """The current formula reads the last three numbers: with these, players save up for land until a run's last day."""
    return json.dumps(
        {"tileBasePrice": 100, "tilePriceIncrease": increase, "enemyTileCaptureCoeff": 5, "tileIncreaseCount": 5,
         "tileIncreaseCoefficient": step, "formulaX1": 2.1, "formulaX2": 1.8, "formulaX3": 0.89}) + "\n"


def advisors():
    def levels(bonus, top_bonus, stars, top_stars, cards, top_cards):
        def at(level, least, most):
            return least + (most - least) * (level - 2) / (ADVISOR_LEVELS - 2)

        return [{"id": 1, "bonus": bonus, "starsCount": 0, "cardCount": 1}] + [
            {"id": level, "bonus": round(bonus + (top_bonus - bonus) * (level - 1) / (ADVISOR_LEVELS - 1), 2),
             "starsCount": round(at(level, stars, top_stars) / 5) * 5, "cardCount": round(at(level, cards, top_cards))}
            for level in range(2, ADVISOR_LEVELS + 1)
        ]

    rarities = ["common", "uncommon", "rare", "epic", "legendary"]
    return {
        "advisors": [{"id": f"advisor_{name}", "levels": levels(*row)} for names, *row in ADVISORS for name in names.split()],
        "advisorRarityToToken": dict(zip(rarities, [1, 1, 2, 5, 10])),
        "advisorExchangeInfo": {"starToCrystal": 2, "cardToCrystal": dict(zip(rarities, [125, 125, 625, 1875, 5000]))},
    }


def main():
    document = {
        "isOnlineBotCaptureLimitEnabled": False,
        "isBuildingAdvisorEnabled": 1,
        "botConfig": {name: bot_config(*row) for name, row in LEVELS.items()},
        "levelChain": {"data": [{"levelName": name} for name in CHAIN]},
        "leaderboardConfig": leaderboard(),
        "battlePassConfig": battle_pass(),
        "investorConfig": investor(),
        "royalMachineConfig": royal_machine(),
        "offlineIncomeConfig": {
            "offlineEarningPercentFromGpm": 1.25, "offlineRewardMultiplier": 1.5, "maxOfflineTimeSeconds": 43200,
            "minOfflineTimeSeconds": 60, "offlineStarsMultiplier": 0.0025, "minGpmValue": 300, "bonusTimeMultiplier": 8,
        },
        "shopConfig": {"freePackId": "mapwright_ct_roulette_token_free_pack", "dailyFreePackCount": 5, "freePackInterval": 3600},
        "advisorUpgradesInfo": advisors(),
    }
    rows = ",\n".join(f'"{name}": {json.dumps(section)}' for name, section in document.items())
    TARGET.write_text(f"{{\n{rows}\n}}\n")
    for name, production in PRODUCTION.items():
        for folder, text in {"CtGoals": goals(production), "CtSoftUpgrades": soft_upgrades(production),
                             "CtSectorInfo": hex_prices(*HEX_PRICES[name])}.items():
            (FOLDER / folder).mkdir(exist_ok=True)
            (FOLDER / folder / f"{name}.json").write_text(text)


if __name__ == "__main__":
    main()
