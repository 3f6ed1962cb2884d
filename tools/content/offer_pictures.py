#!/usr/bin/env python3
"""Composes the pictures of the offers from the game's own coins, cards, goods and items, so that each shows what it holds
and how much. They are 256 by 256 and stand on the line y = 232. assets/Settings/OfferVisuals.json says whose they are.

    tools/content/offer_pictures.py && git status assets/Pictures/Offers
"""

import re
from pathlib import Path

PICTURES = Path(__file__).resolve().parents[2] / "assets" / "Pictures"

# The top and the bottom of a card's background.
SKIES = {
    "green": ("#4BB85F", "#A5DE6C"),
    "blue": ("#3F82DE", "#7CCBF5"),
    "purple": ("#8743C4", "#D39BFA"),
    "gold": ("#EE8A1E", "#FFD866"),
    "red": ("#C4432F", "#FB9678"),
    "teal": ("#1FA39E", "#7FE0CE"),
}

COIN, CRYSTAL, STAR = "Resources/coin", "Resources/crystal", "Resources/star"
TICKET, TOKEN, PICKAXE = "Resources/skipTicket", "Resources/ct_sm_token", "Resources/pickaxe"

# The packs for a trade: the rarity and the item of each card, and two of the goods that they improve.
TRADES = {
    "shepherd": ("common sheep", "basket_of_wool fabric"),
    "smith": ("common iron_hammer", "iron_ore iron_bullion"),
    "prospector": ("common golden_hammer", "gold_ore gold_bullion"),
    "chocolatier": ("common corolla", "cocoa_bean chocolate"),
    "potter": ("common potters_wheel", "clay clay_pot"),
    "ink_maker": ("uncommon flask", "coal ink"),
    "planter": ("uncommon shears", "sugar syrup"),
    "carpenter": ("common saw, rare chisel", "logs armchair"),
    "racer": ("common gas_tank, rare racing_gloves", "tire car"),
    "jeweller": ("common monocular, rare necklace_box", "treated_emerald necklace"),
    "baker": ("common sickle, rare confectionery_package", "bread sponge_cake"),
    "angler": ("common fishing_rod, rare chefs_knife", "fish dish"),
    "writer": ("uncommon scissors, rare fountain_pen", "paper book"),
    "milk_bar": ("uncommon milk_can, rare shaker", "cheese beverage"),
    "hot_oven": ("uncommon burner, rare pizza_cutter", "glass pizza"),
}

# The packs of one precious item: its rarity, and what it brings.
TREASURES = {
    "traveller": ("epic", "backpack", STAR),
    "scholar": ("legendary", "academic_cap", COIN),
    "collector": ("legendary", "card_bag", STAR),
    "star_clock": ("legendary", "stars_clock", STAR),
    "coin_clock": ("legendary", "coins_clock", COIN),
    "investor_tool": ("rare", "investor_tool", COIN),
    "investor_bag": ("epic", "investor_bag", CRYSTAL),
}


def put(name, x, y, width, turn=0):
    """Places another picture by its middle."""
    head, body = (PICTURES / f"{name}.svg").read_text().split(">", 1)
    w, h = map(float, re.search(r'viewBox="0 0 (\S+) (\S+)"', head).groups())
    body = body.replace("</svg>", "").replace("\n", "")
    place = f"translate({x:g} {y:g}) rotate({turn:g}) scale({width / w:.3g}) translate({-w / 2:g} {-h / 2:g})"
    return f'<g transform="{place}">{body}</g>\n'


def shape(path, fill, opacity=1):
    return f'<path d="{path}" fill="{fill}" opacity="{opacity:g}"/>\n'


def box(x, y, width, height, radius, fill, opacity=1):
    return f'<rect x="{x}" y="{y}" width="{width}" height="{height}" rx="{radius}" fill="{fill}" opacity="{opacity:g}"/>\n'


def disc(x, y, radius, fill):
    return f'<circle cx="{x}" cy="{y}" r="{radius}" fill="{fill}"/>\n'


def shadow(width):
    return f'<ellipse cx="128" cy="230" rx="{width / 2:g}" ry="13" fill="#12303F" opacity=".2"/>\n'


def glints(*places):
    return "".join(shape(f"M{x} {y - r} Q{x} {y} {x + r} {y} Q{x} {y} {x} {y + r} Q{x} {y} {x - r} {y} Q{x} {y} {x} {y - r}Z",
                         "#FFFFFF") for x, y, r in places)


def heap(thing, rows, bottom, size, x=128, step=0.62):
    """So many things in each row, from the bottom up. They lean outwards, and the lower ones lie in front."""
    drawn = ""
    for level, count in reversed(list(enumerate(rows))):
        for side in sorted((n - (count - 1) / 2 for n in range(count)), key=abs, reverse=True):
            drawn += put(thing, round(x + side * size * step), round(bottom - size * (0.45 + level * 0.42)), size, side * 13)
    return drawn


def spilt(thing, size=54):
    return put(thing, 38, 212, size, -24) + put(thing, 220, 214, size, 28)


def sack(thing, cloth="#D9A566", dark="#B07C42"):
    return (shadow(210) + shape("M66 108 Q128 70 190 108 L176 128 H80Z", dark) + heap(thing, [3, 2], 132, 62) +
            shape("M80 122 H176 Q222 170 208 208 Q200 234 128 234 Q56 234 48 208 Q34 170 80 122Z", cloth) +
            shape("M160 122 H176 Q222 170 208 208 Q201 230 150 233 Q196 196 160 122Z", dark, 0.55) +
            box(62, 108, 132, 26, 13, dark) + box(62, 104, 132, 22, 11, cloth) + box(72, 108, 70, 6, 3, "#FFFFFF", 0.3) +
            disc(124, 184, 33, "#FFF7E6") + put(thing, 124, 184, 48) + spilt(thing))


def barrel(thing):
    staves = "".join(box(x, 112, 4, 118, 2, "#8A5630", 0.5) for x in (92, 126, 160))
    return (shadow(230) + heap(thing, [3, 2, 1], 128, 68) +
            shape("M62 106 H194 Q214 168 194 226 Q128 242 62 226 Q42 168 62 106Z", "#C98F52") + staves +
            shape("M170 106 H194 Q214 168 194 226 L170 231 Q186 168 170 106Z", "#000000", 0.1) +
            box(52, 132, 152, 14, 7, "#8194A5") + box(52, 194, 152, 14, 7, "#8194A5") + box(56, 100, 144, 14, 7, "#DDA767") +
            heap(thing, [2, 1], 240, 52, 44, 0.5) + heap(thing, [2], 240, 52, 212, 0.5))


def chest(thing, wood, dark, band):
    return (shadow(244) + shape("M34 126 V58 Q34 22 72 22 H184 Q222 22 222 58 V126Z", wood) +
            shape("M48 126 V62 Q48 36 76 36 H180 Q208 36 208 62 V126Z", dark) + heap(thing, [5, 4, 3], 156, 58, step=0.58) +
            box(32, 132, 192, 98, 14, wood) + box(32, 206, 192, 24, 12, dark, 0.45) + box(54, 132, 22, 98, 0, band) +
            box(180, 132, 22, 98, 0, band) + box(24, 128, 208, 16, 8, band) + box(107, 128, 42, 50, 11, "#D9930D") +
            box(107, 124, 42, 48, 11, "#FFC93C") + disc(128, 143, 7, "#3B2F2F") + box(124, 143, 8, 17, 4, "#3B2F2F") +
            heap(thing, [2, 1], 244, 50, 42, 0.5) + heap(thing, [2], 244, 50, 214, 0.5))


def cart(thing):
    wheels = "".join(disc(x, 214, 25, "#4A5568") + disc(x, 214, 15, "#AEBBC9") + disc(x, 214, 5, "#4A5568") for x in (78, 178))
    rivets = "".join(disc(x, 160, 4, "#DCE4EC") for x in (46, 87, 128, 169, 210))
    return (shadow(250) + heap(thing, [6, 5, 4, 2], 156, 64, step=0.56) +
            shape("M20 136 H236 L218 204 Q216 212 206 212 H50 Q40 212 38 204Z", "#8194A5") +
            shape("M33 186 H223 L218 204 Q216 212 206 212 H50 Q40 212 38 204Z", "#000000", 0.14) + rivets +
            box(10, 130, 236, 20, 10, "#D9930D") + box(10, 126, 236, 18, 9, "#FFC93C") + wheels +
            put(thing, 24, 218, 48, -30) + put(thing, 128, 222, 44, 70) + put(thing, 232, 218, 48, 30))


def fan(count, y, size, spread):
    """Tickets that are held at their lower ends."""
    return "".join(f'<g transform="rotate({(n - (count - 1) / 2) * spread:g} 128 {y + size * 0.55:g})">' +
                   box(128 - size * 0.3, y - size * 0.46, size * 0.6, size * 0.92, 8, "#FFF7E6") +
                   put(TICKET, 128, y, size, -78) + "</g>\n" for n in range(count))


def gift(color, dark, top=138):
    return (box(58, top, 140, 232 - top, 12, color) + box(166, top, 32, 232 - top, 12, dark, 0.45) +
            box(48, top - 6, 160, 30, 10, dark) + box(48, top - 10, 160, 26, 10, color) +
            box(114, top - 10, 28, 242 - top, 0, "#FFC93C") + box(58, top - 5, 46, 6, 3, "#FFFFFF", 0.35))


def card(rarity, item, x, y, width, turn):
    face = put(f"Cards/frame_{rarity}", 0, 0, width) + put(f"Items/{item}", 0, -width * 0.17, width * 0.8)
    return f'<g transform="translate({x} {y}) rotate({turn})">{face}</g>\n'


def trade(cards, goods):
    held = [one.split() for one in cards.split(", ")]
    if len(held) == 1:
        hand = put(f"Cards/frame_{held[0][0]}", 104, 126, 122, -14) + card(*held[0], 140, 120, 134, 6)
    else:
        hand = card(*held[0], 80, 124, 118, -11) + card(*held[1], 174, 120, 118, 10)
    first, second = goods.split()
    return (shadow(230) + hand + put(f"Resources/{first}", 56, 200, 78, -6) + put(f"Resources/{second}", 200, 198, 82, 6) +
            put(STAR, 128, 208, 58))


def treasure(rarity, item, gain):
    return (shadow(236) + put(f"Cards/{rarity}", 66, 112, 118, -20) + put(f"Cards/{rarity}", 190, 112, 118, 20) +
            put(f"Items/{item}", 128, 134, 196) + heap(STAR, [2], 242, 54, 48, 0.55) + heap(gain, [2, 1], 242, 50, 210, 0.55) +
            glints((128, 18, 13)))


def medal(metal, dark, ribbon, sign):
    return (shadow(150) + shape("M92 150 L64 232 L98 220 L118 244 L134 166Z M164 150 L192 232 L158 220 L138 244 L122 166Z", ribbon) +
            disc(128, 112, 88, dark) + disc(128, 104, 86, metal) + disc(128, 104, 66, dark) + put(sign, 128, 104, 96) +
            glints((52, 36, 16), (214, 60, 11)))


def pictures():
    sparkle = glints((34, 62, 13), (226, 44, 16))
    yield "crystals_1", shadow(120) + heap(CRYSTAL, [2], 236, 72, step=0.8) + put(CRYSTAL, 128, 186, 100)
    yield "crystals_2", shadow(170) + heap(CRYSTAL, [3, 2], 238, 96, step=0.52) + glints((206, 110, 13))
    yield "crystals_3", sack(CRYSTAL) + glints((206, 62, 13))
    yield "crystals_4", barrel(CRYSTAL) + sparkle
    yield "crystals_5", chest(CRYSTAL, "#FFC93C", "#B97708", "#F2644F") + glints((20, 40, 14), (238, 84, 12))
    yield "crystals_6", cart(CRYSTAL) + sparkle
    yield "coins_1", shadow(170) + put("Resources/coin_pouch", 128, 150, 170)
    yield "coins_2", sack(COIN)
    yield "coins_3", chest(COIN, "#C98F52", "#6B4A36", "#8194A5") + glints((20, 40, 14), (238, 84, 12))
    yield "tokens_1", shadow(170) + heap(TOKEN, [2, 1], 156, 72) + gift("#4A9BE8", "#2D75BD", 148)
    yield "tokens_2", shadow(210) + heap(TOKEN, [3, 2, 1], 236, 92)
    yield "tokens_3", sack(TOKEN, "#9A78E0", "#7050B8") + sparkle
    yield "tickets_1", shadow(130) + fan(2, 164, 128, 26)
    yield "tickets_2", shadow(170) + fan(5, 146, 136, 23) + box(92, 186, 72, 26, 10, "#FFC93C")
    yield "tickets_3", shadow(230) + fan(7, 92, 124, 20) + gift("#4A9BE8", "#2D75BD") + spilt(TICKET, 66) + sparkle
    yield "ticket_feast", shadow(230) + fan(7, 92, 124, 20) + gift("#4BC45F", "#2E9A48") + spilt(TICKET, 66) + sparkle
    yield "starter", (shadow(230) + put(TICKET, 70, 96, 96, -40) + put(COIN, 188, 98, 78, 14) + put(CRYSTAL, 128, 82, 128) +
                      gift("#F2644F", "#C4432F") + heap(COIN, [2, 1], 240, 50, 42, 0.5) + put(CRYSTAL, 214, 208, 62, 22) + sparkle)
    yield "no_ads", (shadow(220) + disc(128, 116, 92, "#FFF7E6") + put("Resources/no_ads", 128, 116, 208) +
                     heap(STAR, [2], 242, 64, 48, 0.45) + put(TICKET, 204, 208, 84, -8))
    yield "gold_miner", (shadow(230) + put("Resources/pickaxe", 128, 104, 190) + put("Resources/pickaxe", 128, 104, 190, -84) +
                         heap("Resources/gold_bullion", [3, 2], 246, 88) + sparkle)
    yield "summoning", chest("Resources/summoning_crystal", "#9A78E0", "#4B2C8F", "#5FE0E8") + glints((20, 40, 14), (238, 84, 12))
    yield "pickaxes_1", shadow(150) + put(PICKAXE, 128, 150, 176, -8) + heap(STAR, [2], 240, 58, 196, 0.5)
    yield "pickaxes_2", shadow(190) + put(PICKAXE, 96, 136, 170, -70) + put(PICKAXE, 158, 136, 170) + sparkle
    yield "pickaxes_3", sack(PICKAXE) + sparkle
    yield "pickaxes_4", cart(PICKAXE) + sparkle
    yield "pickaxes_5", barrel(PICKAXE) + sparkle
    yield "pickaxes_6", chest(PICKAXE, "#FFC93C", "#B97708", "#F2644F") + glints((20, 40, 14), (238, 84, 12))
    yield "silver_pass", medal("#E3EAF2", "#94A4B7", "#2F55C4", "Icons/star")
    yield "gold_pass", medal("#FFD866", "#D9930D", "#F2644F", "Icons/crown")
    yield "conqueror_pass", medal("#E3EAF2", "#2F78BD", "#FFC93C", "Icons/flag")
    yield "royal_pass", medal("#FFD866", "#8743C4", "#F2644F", "Icons/trophy")
    for name, (cards, goods) in TRADES.items():
        yield name, trade(cards, goods)
    for name, parts in TREASURES.items():
        yield name, treasure(*parts)


def sky(top, bottom):
    return (f'<defs><linearGradient id="sky" x1="0%" y1="0%" x2="0%" y2="100%"><stop offset="0" stop-color="{top}"/>'
            f'<stop offset="1" stop-color="{bottom}"/></linearGradient></defs>\n')


def ribbon(color):
    band = "M0 0 H940 L912 40 L940 80 H0 L28 40Z"
    return (f'<g transform="translate(0 8)">{shape(band, color)}{shape(band, "#000000", 0.22)}</g>\n' + shape(band, color) +
            box(48, 8, 844, 14, 7, "#FFFFFF", 0.18))


def awning():
    def flap(n, drop):
        return f"M{n * 100} 0 H{n * 100 + 100} V{44 + drop} A50 36 0 0 1 {n * 100} {44 + drop}Z"

    return "".join(shape(flap(n, 9), "#12303F", 0.14) + shape(flap(n, 0), "#FFFFFF" if n % 2 else "#F2644F") for n in range(10))


def write(name, body, width=256, height=256):
    head = f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height}" viewBox="0 0 {width} {height}">\n'
    (PICTURES / "Offers" / f"{name}.svg").write_text(head + body + "</svg>\n")


def main():
    for name, body in pictures():
        write(name, body)
    for name, colors in SKIES.items():
        write(f"back_{name}", sky(*colors) + shape("M0 40 Q0 0 40 0 H440 Q480 0 480 40 V400 H0Z", "url(#sky)") +
              shape("M0 320 Q110 270 250 312 T480 296 V400 H0Z", "#FFFFFF", 0.14) +
              shape("M0 352 Q140 384 280 348 T480 356 V400 H0Z", "#FFFFFF", 0.18), 480, 400)
    for name in ("blue", "gold", "green", "purple"):
        write(f"disc_{name}", sky(*SKIES[name]) + disc(68, 68, 60, "url(#sky)"), 136, 136)
    for name in ("blue", "gold", "purple", "teal"):
        write(f"ribbon_{name}", ribbon(SKIES[name][0]), 940, 88)
    write("awning", awning(), 1000, 90)
    write("ticket_for_ad", put(TICKET, 50, 50, 96) + shape("M106 38 H140 V46 H106Z M106 54 H140 V62 H106Z", "#6E5F55") +
          box(156, 16, 88, 68, 14, "#4A9BE8") + shape("M188 32 L218 50 L188 68Z", "#FFFFFF"), 250, 100)


if __name__ == "__main__":
    main()
