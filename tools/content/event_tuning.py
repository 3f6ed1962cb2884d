#!/usr/bin/env python3
"""Writes the tuning of the shipped game's events and quests, from the short tables below. It goes to
assets/Settings/GameConfig, which overrides the built-in values in assets/Config. Values without a table here, such as
the rewards of the coin pass, are copied from assets/Config: change them there, and run this script.

    tools/content/event_tuning.py && git diff --stat assets

In a day with three visits of twelve minutes, automatic players finish an island, open 80 hexes, buy 20 upgrades of
buildings and 15 of goods, serve 10 requests and find 43 coins on the map. A day's quests ask for about two thirds.
"""

import copy
import json
import sys
from pathlib import Path

sys.dont_write_bytecode = True
from capture_config import CONTESTANTS as LAND_RUSH_CONTESTANTS
from capture_config import LEVELS as LAND_RUSH_LEVELS
from capture_config import PURCHASE_EASES_RIVALS, ranking_rivals

ASSETS = Path(__file__).resolve().parents[2] / "assets"

# --- The calendar

# How many regions, on all islands together, have to be open before an event appears: about every third island brings a
# new one. Land Rush follows the leaderboard, and Lost Treasures follows Secrets of the Sea, so each is open before the
# run of the other ends.
FIRST_REGION = {"BP": 12, "Leaderboard": 18, "CT": 24, "SecretsOfTheSea": 40, "LostTreasures": 46}
# While its partner isn't open yet, an event returns after a day.
DAYS_BETWEEN = 1

# --- The leaderboard

# The number of contestants, then from and to: levels per day, coins at the start, and the part of the player's income
# that they earn. A score is that part times the finished levels. By this measure a regular player has 7 in the first run,
# with two islands and little other income, and 16 to 24 later. The masters are spread so widely that this is the 18th
# place at first, and then about the 10th; twice as much wins.
CONTESTANTS = {
    "easy": (45, 0.2, 0.6, -5000, 10000, 0.1, 1),
    "medium": (30, 0.3, 0.9, 0, 20000, 0.5, 1.8),
    "hard": (8, 0.5, 1, 20000, 50000, 1, 2.6),
    "master": (16, 0.7, 1.1, 50000, 100000, 2, 12),
}
# The masters' factor in each set of contestants. The first two runs have the first set, then the others take turns.
MASTERS_STRENGTH = [0.7, 1.2, 1]

# --- Land Rush

# The first stages of the event's pass keep their built-in targets. From there on each target is higher by the same
# factor, up to this many coins for the last. All grow with the islands that the player has finished, faster than prices
# do, like the income there. So players reach the last stage on the third day, in the first run as in later ones.
FIRST_STAGES = 11
LAST_STAGE = 120000000
STAGES_GROWTH = 0.7
# Everything else that costs or pays coins there grows more slowly, so that the event can be won on any island.
GROWTH = 0.4

# A hex costs 100 coins at first. With these numbers a regular player can pay for half of the land by the last day, and
# what rivals take back at night is cheap enough to be won again.
LAND_PRICES = {"formulaX1": 1.6, "formulaX2": 1.8, "formulaX3": 0.7, "enemyTileCaptureCoeff": 2.5}
# How often rivals attack the player's land, each other's and free land.
ATTACKS = {"easy": (15, 35, 50), "medium": (25, 35, 40), "rival": (35, 35, 30), "hard": (35, 35, 30)}

# Two of the contestants can overtake the player, who is therefore third at worst. They earn only while the player plays,
# each day another part of the player's income. A regular player wins about every second run, but only every fourth of the
# first runs, which players join late.
LAND_RUSH_RIVALS = {"rival": (2, 0.3, 1.2, 3500000, 5500000, -2, 17), "hard": (31, *LAND_RUSH_CONTESTANTS["hard"][1:])}

# --- The coin pass

# Coins for each stage. 30 to 40 a day lead to the last one on the sixth or seventh day.
PASS_STAGES = [0, 2, 5, 10, 15, 21, 28, 35, 43, 51, 60, 69, 78, 88, 98, 109, 121, 133, 147, 162, 179, 198]
COINS_PER_CHEST = 15  # after the last stage

# --- Quests

# A line for each quest: what it asks for, how often, and its points. A day offers 150 points, and its last chest needs
# 100; a week offers 450 and needs 300. The first pack is played once, then the others take turns.
DAYS = ["""
OpenNHexes 40 20
UpgradeNBuildings 15 20
OpenNChests 2 20
CollectNMapCoins 8 10
LoginInGameNTimes 1 10
OpenNBuildings 8 10
BuySoftUpgradeNTimes 5 10
OpenNSectors 2 20
CompleteNQuests 3 10
ReceiveCityIncome 20000 10
UpgradeAnyInventoryItemNTimes 1 10
""", """
OpenNHexes 50 20
UpgradeNBuildings 15 20
CompleteNQuests 5 20
BuySoftUpgradeNTimes 10 20
OpenNChests 2 10
LoginInGameNTimes 1 10
CollectNMapCoins 20 10
OpenNSectors 2 10
EarnNStars 150 10
SpendNCrystals 25 10
OpenNBuildings 8 10
""", """
UpgradeNBuildings 15 20
OpenNBuildings 10 20
UpgradeCityNTimes 3 20
CompleteNLevels 1 20
OpenNHexes 50 10
LoginInGameNTimes 1 10
OpenNChests 1 10
SpendNStars 100 10
CollectNMapCoins 15 10
UpgradeAnyInventoryItemNTimes 1 10
CompleteNQuests 4 10
""", """
OpenNSectors 2 20
BuySoftUpgradeNTimes 8 20
CompleteNQuests 6 20
OpenNHexes 60 20
UpgradeNBuildings 12 10
LoginInGameNTimes 1 10
OpenNChests 3 10
EarnNStars 200 10
UpgradeCityNTimes 3 10
CollectNMapCoins 25 10
SpendNCrystals 50 10
"""]
WEEKS = ["""
OpenNHexes 300 40
UpgradeNBuildings 100 40
OpenNChests 10 40
CompleteNDailyQuests 15 50
LoginInGameNTimes 5 40
BuySoftUpgradeNTimes 50 30
OpenNSectors 12 30
CompleteNQuests 25 30
CompleteNLevels 4 30
CollectNMapCoins 100 20
UpgradeCityNTimes 25 20
EarnNStars 800 20
UpgradeAnyInventoryItemNTimes 5 20
OpenNBuildings 60 20
SpendNCrystals 100 20
""", """
CompleteNLevels 3 50
OpenNBuildings 70 40
CompleteNQuests 30 40
CompleteNDailyQuests 15 50
LoginInGameNTimes 6 40
UpgradeNBuildings 90 30
OpenNHexes 300 30
EarnNStars 1000 30
OpenNSectors 12 30
OpenNChests 12 30
SpendNStars 750 20
BuySoftUpgradeNTimes 40 20
CollectNMapCoins 120 20
SpendNCrystals 150 10
UpgradeAnyInventoryItemNTimes 4 10
""", """
OpenNSectors 14 50
BuySoftUpgradeNTimes 50 40
UpgradeCityNTimes 20 40
CompleteNDailyQuests 15 50
LoginInGameNTimes 6 40
OpenNHexes 350 30
CompleteNQuests 25 30
CollectNMapCoins 140 30
UpgradeNBuildings 80 30
SpendNStars 1000 30
OpenNChests 12 20
OpenNBuildings 60 20
EarnNCrystals 200 20
CompleteNLevels 3 10
UpgradeAnyInventoryItemNTimes 4 10
"""]

# --- Secrets of the Sea

# Each run has its own chart, of five rows of three. A new player's first run is the first one here.
CHARTS = ["""
LoginInGameNTimes 1, OpenNHexes 120, CollectNMapCoins 40
UpgradeNBuildings 45, BuySoftUpgradeNTimes 18, CompleteNDailyQuests 6
OpenNSectors 4, SpendNCrystals 75, CompleteNQuests 12
EarnNStars 500, UpgradeCityNTimes 9, OpenNChests 4
OpenNBuildings 35, UpgradeAnyInventoryItemNTimes 2, CompleteNLevels 1
""", """
OpenNChests 3, CompleteNQuests 6, LoginInGameNTimes 2
OpenNSectors 3, CollectNMapCoins 40, SpendNStars 300
CompleteNDailyQuests 6, OpenNBuildings 30, UpgradeNBuildings 40
BuySoftUpgradeNTimes 20, CompleteNLevels 1, OpenNHexes 120
UpgradeCityNTimes 10, EarnNStars 500, SpendNCrystals 100
""", """
CollectNMapCoins 20, UpgradeCityNTimes 4, OpenNHexes 80
SpendNCrystals 50, OpenNBuildings 35, CompleteNQuests 12
LoginInGameNTimes 2, EarnNCrystals 100, BuySoftUpgradeNTimes 18
CompleteNLevels 1, UpgradeNBuildings 40, OpenNChests 4
CompleteNDailyQuests 6, OpenNSectors 4, SpendNStars 400
"""]
MINUTES_PER_MISSION = 1  # of income
LEAST_INCOME, LEAST_HEXES = 1500, 2  # that a minute counts as; an island's last hexes cost many minutes each

# --- Lost Treasures

# Replacements for goals that asked for a purchase or ads: what each stage of a goal asks for, and its pickaxes.
TREASURE_GOALS = {1: ("CompleteNLevels", [1], [3]), 2: ("CompleteNQuests", [4, 8], [1, 2])}


def built_in(name):
    return json.loads((ASSETS / f"Config/{name}.json").read_text())


def built_in_land(level):
    return json.loads((ASSETS / f"Gamedesign/CtSectorInfo/{level}.json").read_text())


def lines_of(value, width=140, indent=""):
    """JSON in which everything that fits into one line has one."""
    line = json.dumps(value)
    if len(indent + line) <= width or not isinstance(value, (dict, list)) or not value:
        return line
    inner = indent + "    "
    if isinstance(value, dict):
        parts = [f"{inner}{json.dumps(key)}: {lines_of(part, width, inner)}" for key, part in value.items()]
        return "{\n" + ",\n".join(parts) + f"\n{indent}}}"
    return "[\n" + ",\n".join(inner + lines_of(part, width, inner) for part in value) + f"\n{indent}]"


def write(name, document):
    folder = ASSETS / "Settings/GameConfig"
    folder.mkdir(exist_ok=True)
    (folder / f"{name}.json").write_text(lines_of(document) + "\n")


def calendar():
    document = built_in("gameEventJson")
    for name, entry in document["settings"].items():
        entry["startSector"] = FIRST_REGION[name]
        entry["delay"] = DAYS_BETWEEN * 86400
    document["settings"]["CT"]["isAnnounced"] = False  # what can't be entered takes no room on the map
    return document


def leaderboard():
    """Rivals earn nothing while the player is away, since their income follows the player's."""
    document = built_in("leaderboardJson")
    for entry, strength in zip(document["settings"], MASTERS_STRENGTH, strict=True):
        entry |= ranking_rivals(CONTESTANTS, "master", strength)
        entry["spareEnemyGpm"] = entry["timeSpareEnemyGpm"] = 0  # after any absence
        entry["areCoefficientsUpdatedOnMilestone"] = False
        entry["iapCoefficientDecreasePercent"] = PURCHASE_EASES_RIVALS
    return document


def land_rush():
    document = built_in("captureTerritoriesConfigJson")
    for stages in document["battlePassConfig"]["levelStagesProgress"].values():
        begin, steps = stages[FIRST_STAGES - 1], len(stages) - FIRST_STAGES
        growth = (LAST_STAGE / begin) ** (1 / steps)
        stages[FIRST_STAGES:] = [int(float(f"{begin * growth ** step:.2g}")) for step in range(1, steps + 1)]
    for level_name, level in document["botConfig"].items():
        for name, weights in ATTACKS.items():
            level["botGroups"][name]["attackConfig"] = dict(zip(["player", "bot", "neutral"], weights))
        level |= ranking_rivals(LAND_RUSH_CONTESTANTS | LAND_RUSH_RIVALS, "rival", LAND_RUSH_LEVELS[level_name][-1])
    document["levelSectorInfoConfig"] = {name: built_in_land(name) | LAND_PRICES for name in document["botConfig"]}
    return document


def land_rush_growth(name):
    document = built_in(name)
    return document | {key: GROWTH for key in document if key.startswith("ct")} | {"ctBattlePassStageProgress": STAGES_GROWTH}


def coin_pass():
    document = built_in("battlePassConfigJson")
    table = document["rewards"]["Coin"]
    table["cycledReward"]["neededProgress"] = COINS_PER_CHEST
    table["stageRewards"] = dict(zip(map(str, PASS_STAGES), table["stageRewards"].values(), strict=True))
    return document


def quests():
    def packs(texts, currency):
        return [[{"id": number, "type": kind, "targetValueN": int(target), "reward": {"amount": int(points), "currency": currency}}
                 for number, (kind, target, points) in enumerate(map(str.split, text.strip().splitlines()), 1)]
                for text in texts]

    document = built_in("dailyRewardsConfigJson")
    document["DailyQuestsConfig"] |= {"cycleStartIndex": 1, "dailyQuestsData": packs(DAYS, "currency_daily_quest_coin")}
    document["WeeklyQuestsConfig"] |= {"cycleStartIndex": 1, "weeklyQuestsData": packs(WEEKS, "currency_weekly_quest_coin")}
    return document


def secrets():
    document = built_in("secretsOfTheSeaConfigJson")
    chart = document["settings"][0]
    charts = []
    for text in CHARTS:
        goals = [goal.split() for goal in text.strip().replace("\n", ", ").split(", ")]
        charts.append(copy.deepcopy(chart) | {"minCoinReward": LEAST_INCOME, "minHexReward": LEAST_HEXES, "missions": [
            {"goalInfo": {"id": number, "type": kind, "targetValueN": int(target)},
             "rewards": [{"Guid": "currency_coins", "Amount": MINUTES_PER_MISSION}]}
            for number, (kind, target) in enumerate(goals, 1)]})
    # Each run moves on by one chart before it begins, so the last one comes first here.
    return {"cycleStartNumber": 2, "settings": [charts[-1], *charts[:-1]]}


def treasure_goals():
    document = built_in("lostTreasuresGoalsInfo")
    for goal in document["goalInfos"]:
        if goal["id"] not in TREASURE_GOALS:
            continue
        goal["type"], targets, pickaxes = TREASURE_GOALS[goal["id"]]
        pay = [{"amount": amount, "currency": "currency_pickaxe"} for amount in pickaxes]
        goal["goalCustomInfo"] = {"rewards": pay, "targetValueN": targets}
    return document


def main():
    write("gameEventJson", calendar())
    write("leaderboardJson", leaderboard())
    write("captureTerritoriesConfigJson", land_rush())
    for name in ("ctPriceIncrementItemData", "ctPriceIncrementAdvisorData"):
        write(name, land_rush_growth(name))
    write("battlePassConfigJson", coin_pass())
    write("dailyRewardsConfigJson", quests())
    write("secretsOfTheSeaConfigJson", secrets())
    write("lostTreasuresGoalsInfo", treasure_goals())


if __name__ == "__main__":
    main()
