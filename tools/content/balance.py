#!/usr/bin/env python3
"""Writes the catalogues of goods, buildings and cities from the short tables below.

Prices and speeds follow few rules, so a change of balance is a change of one number here:

    tools/content/balance.py && git diff assets/Settings
"""

import json
from pathlib import Path

SETTINGS = Path(__file__).resolve().parents[2] / "assets/Settings"

# A chain of production: its type, and a row for each step with the building, what it makes, what one unit sells for
# and the colour of its token. The first step needs nothing, each further one a unit of the step before.
CHAINS = [
    ("Forest", [("forest", "tree", 2, "#6FA03A"), ("sawmill", "logs", 5, "#B9783F"), ("wood_plant", "boards", 12, "#E0A458")]),
    ("Iron", [("iron_mine", "iron_ore", 6, "#8A7F8D"), ("iron_crusher", "iron", 15, "#8DA1B4"), ("iron_machine", "iron_bullion", 36, "#B0C0CF")]),
    ("Wheat", [("wheat_field", "wheat", 4, "#F2C230"), ("mill", "flour", 10, "#E3C583"), ("flour_factory", "bread", 24, "#D98E3B")]),
    ("Wool", [("sheep_building", "basket_of_wool", 5, "#CDB993"), ("thread_building", "thread", 12, "#E58FB0"), ("fabric_building", "fabric", 30, "#C65B8C")]),
    ("Fish", [("ice_hole", "fish", 7, "#5AA7D8"), ("fish_factory", "fish_filet", 18, "#F29C86"), ("sushi_house", "sushi", 44, "#F26B5E")]),
    ("Clay", [("clay_excavator", "clay", 8, "#B5683C"), ("clay_molding_factory", "clay_cube", 20, "#CF7F4E"), ("clay_pot_house", "clay_pot", 50, "#E0956A")]),
    ("Sand", [("glass_sand_factory", "sand", 9, "#E9CF93"), ("glass_factory", "glass_breaker", 22, "#5FBAC6"), ("cocktail_glass_factory", "glass", 56, "#8AD3DD")]),
    ("Sugarcane", [("sugarcane_farm", "cane", 10, "#9CCB4B"), ("sugar_factory", "sugar", 25, "#A7C4E4"), ("syrup_factory", "syrup", 62, "#C4762B")]),
    ("Milk", [("cow_farm", "bucket_of_milk", 11, "#A9BFD8"), ("milk_factory", "bottle_of_milk", 27, "#86B4EA"), ("cheese_factory", "cheese", 68, "#FFC84A")]),
    ("Paper", [("oak_tree", "cellulose", 12, "#C9B58C"), ("paper_factory", "paper", 30, "#D9C28A"), ("notebook_factory", "notebook", 75, "#5C8DD6")]),
    ("Cocoa", [("cocoa_trees", "cocoa_small_tree", 14, "#7C9A3E"), ("sorting_machine", "cocoa_bean", 35, "#8A5331"), ("cocoa_factory", "chocolate", 88, "#5E3420")]),
    ("Ink", [("coal_mine", "coal", 16, "#4A4A52"), ("soot_silo", "soot", 40, "#6B6472"), ("ink_factory", "ink", 100, "#3C4A9E")]),
    ("Oil", [("oil_rig", "oil_barrel", 19, "#3F5B66"), ("rubber_factory", "rubber", 48, "#5A5A66"), ("tire_machine", "tire", 120, "#2F3138")]),
    ("Gold", [("gold_mine", "gold_ore", 26, "#C9A24A"), ("gold_crusher", "gold", 65, "#F4BE35"), ("gold_machine", "gold_bullion", 160, "#FFD75A")]),
    ("Emerald", [("emerald_mine", "emerald_ore", 34, "#5E9B7B"), ("emerald_conveyor", "emerald", 85, "#38B57A"), ("emerald_grinder", "treated_emerald", 212, "#2FE08F")]),
]

# Workshops, which need the goods of other chains: type, building, product, price, colour, ingredients.
WORKSHOPS = [
    ("Pizza", "dough_factory", "dough", 28, "#E0BC78", ["flour"]),
    ("Armchair", "chair_workshop", "armchair", 110, "#C8553D", ["boards", "fabric"]),
    ("Dish", "restaurant", "dish", 240, "#F08A4B", ["sushi", "clay_pot"]),
    ("Biscuit", "confectionery", "sponge_cake", 290, "#F5B5C8", ["bread", "chocolate"]),
    ("Pizza", "pizzeria", "pizza", 250, "#F2703A", ["dough", "cheese"]),
    ("Cocktail", "cocktail_bar", "beverage", 300, "#FF7FA5", ["syrup", "glass"]),
    ("Car", "car_factory", "car", 400, "#3E7CD8", ["iron_bullion", "tire"]),
    ("Book", "book_store", "book", 450, "#7A5BD0", ["notebook", "ink"]),
    ("Necklace", "jewelry_shop", "necklace", 950, "#B66BF0", ["gold_bullion", "treated_emerald"]),
]

TIERS = ["First", "Second", "Third", "Fourth"]
MAX_LEVEL = 9  # as many as there are stars and cards for
FASTER = 0.86  # factor for the time of a cycle, per level
DEARER = 1.9  # factor for the price, per level
MINE_SECONDS, FACTORY_SECONDS, WORKSHOP_SECONDS = 2.0, 1.8, 2.4
# The price of a building's second level, for each coin that the chain's first goods sell for. For workshops, it is
# for each coin of the product.
LEVEL_PRICE = [12, 15, 20]
WORKSHOP_LEVEL_PRICE = 4

# What the city must earn for its next level, and how many percent more it then pays.
CITY_LEVELS = [(0, 0), (150, 10), (600, 20), (2500, 30), (9000, 40), (30000, 55), (100000, 70), (350000, 85),
               (1200000, 100), (4000000, 120)]

# The territory event has prices of its own, because its land is dear. There all chains are worth about the same, and
# what counts is how far goods are refined and how large the city is.
EVENT_CHAINS = ["Forest", "Iron", "Wheat", "Wool", "Fish", "Clay", "Gold", "Milk"]
EVENT_FIRST_PRICE = 6  # of the first goods, on top of their price on the main map
EVENT_REFINEMENT = [1, 4, 12]  # what the goods of each step sell for, for each coin of the first ones
EVENT_WORKSHOPS = {"dough": 100, "armchair": 400, "dish": 400}
EVENT_LEVEL_PRICE = 12  # of the second level, for each coin of the building's product
EVENT_CITY_LEVELS = [(0, 0), (1000, 25), (5000, 50), (25000, 75), (100000, 100), (400000, 150), (1500000, 200),
                     (5000000, 250), (15000000, 300), (40000000, 400)]

COIN = "currency_coins"
CITY_EXPERIENCE = "aea4e2d6222484ea793f86d4b7a67ae3"


def round_price(price):
    """A price that is easy to read: a multiple of 5 with at most two digits that aren't 0."""
    step = 5 * 10 ** max(len(str(int(price))) - 2, 0) if price >= 100 else 5
    return max(int(price / step + 0.5) * step, 5)


def picture(folder, name):
    return f"Assets/Pictures/{folder}/{name}.svg"


def resource(name, price, color, chain):
    return {
        "title": name,
        "guid": f"resource_{name}",
        "isFontIconExists": True,
        "citySellAmount": price,
        "icon": picture("Resources", name),
        "color": color,
        "trailTime": 0.2,
        "productionType": chain,
        "localizationNameKey": f"resource_{name}",
    }


def levels(seconds, second_level_price):
    rows = [{"generatorInterval": seconds}]
    for level in range(1, MAX_LEVEL):
        price = round_price(second_level_price * DEARER ** (level - 1))
        rows.append({"price": [{"currency": COIN, "amount": price}],
                     "generatorInterval": round(seconds * FASTER**level, 2)})
    return rows


def building(name, kind, **more):
    return {
        "title": name,
        "localizationNameKey": f"building_{name}",
        "prefabReference": picture("Buildings", name),
        "guid": name,
        "buildingTypes": kind,
        **more,
        "buildingImage": picture("Buildings", name),
    }


def producer(name, tier, product, ingredients, seconds, level_price):
    return building(
        name,
        "Factory" if ingredients else "Mine",
        buildingChainTypes=TIERS.index(tier) + 1,
        producedResource=f"resource_{product}",
        consumedResources=[{"resource": f"resource_{ingredient}"} for ingredient in ingredients],
        levels=levels(seconds, level_price),
    )


def city_levels(targets):
    return [{"price": [{"currency": CITY_EXPERIENCE, "amount": target}], "tradeBonus": bonus,
             "cityStagePrefab": picture("Buildings", f"city_{min(level, 5)}")}
            for level, (target, bonus) in enumerate(targets, 1)]


def make_catalogues():
    resources, buildings = [], []
    for chain, steps in CHAINS:
        ingredients = []
        first_price = steps[0][2]
        for tier, level_price, (name, product, price, color) in zip(TIERS, LEVEL_PRICE, steps):
            resources.append(resource(product, price, color, chain))
            seconds = FACTORY_SECONDS if ingredients else MINE_SECONDS
            buildings.append(producer(name, tier, product, ingredients, seconds, first_price * level_price))
            ingredients = [product]
    for chain, name, product, price, color, ingredients in WORKSHOPS:
        resources.append(resource(product, price, color, chain))
        buildings.append(producer(name, "Fourth", product, ingredients, WORKSHOP_SECONDS, price * WORKSHOP_LEVEL_PRICE))
    resources.append({"title": "city_exp", "guid": CITY_EXPERIENCE})

    takes_only = {"maxOutTransfersCount": 0}
    buildings += [
        building("warehouse", "Warehouse", levels=[{"quantityInDelivery": 1, "limit": 200}]),
        building("city", "City", exchangeResource=CITY_EXPERIENCE, levels=city_levels(CITY_LEVELS), **takes_only),
        building("quest", "Quest", **takes_only),
        building("rocket", "Goal", **takes_only),
        building("mountains", "Mountains", maxInTransfersCount=0, **takes_only),
        building("ship_port", "Port"),
        building("railroad", "Railroad", maxInTransfersCount=0, **takes_only),
        building("railroad_station", "RailroadStation"),
        building("railroad_tunnel", "RailroadTunnel", maxInTransfersCount=0, **takes_only),
        building("village", "Village", maxInTransfersCount=0, **takes_only),
    ]
    cities = [{"title": title, "localizationNameKey": "house_name_city",
               "buildingImage": picture("Buildings", "city_3"), "levels": city_levels(targets)}
              for title, targets in [("MainCity", CITY_LEVELS), ("EventCity", EVENT_CITY_LEVELS)]]
    return {"MapResources": resources, "Buildings": buildings, "Cities": cities}


def make_event_catalogues():
    """Only what differs from the main map."""
    resources, buildings = [], []

    def add(name, tier, product, price, color, chain, ingredients, seconds):
        resources.append(resource(product, price, color, chain))
        buildings.append(producer(name, tier, product, ingredients, seconds, price * EVENT_LEVEL_PRICE))

    for chain, steps in CHAINS:
        if chain not in EVENT_CHAINS:
            continue
        ingredients = []
        first_price = EVENT_FIRST_PRICE + steps[0][2]
        for tier, refinement, (name, product, _, color) in zip(TIERS, EVENT_REFINEMENT, steps):
            seconds = FACTORY_SECONDS if ingredients else MINE_SECONDS
            add(name, tier, product, first_price * refinement, color, chain, ingredients, seconds)
            ingredients = [product]
    for chain, name, product, _, color, ingredients in WORKSHOPS:
        if product in EVENT_WORKSHOPS:
            add(name, "Fourth", product, EVENT_WORKSHOPS[product], color, chain, ingredients, WORKSHOP_SECONDS)
    return {"CtMapResources": resources, "CtBuildings": buildings}


def write(name, records):
    """One line for each record and one for each of its levels."""

    def text(value):
        return json.dumps(value, ensure_ascii=False)

    lines = []
    for record in records:
        record = {key: value for key, value in record.items() if value != []}
        rows = record.pop("levels", [])
        line = text(record)
        if rows:
            line = line[:-1] + ', "levels": [\n' + ",\n".join("  " + text(row) for row in rows) + "]}"
        lines.append(line)
    (SETTINGS / f"{name}.json").write_text("[\n" + ",\n".join(lines) + "\n]\n")


for name, records in {**make_catalogues(), **make_event_catalogues()}.items():
    write(name, records)
