#!/usr/bin/env python3
"""Draws the faces of players and contestants, 128 by 128, from the parts below. The order is that of
assets/Settings/Leaderboard.json; saves name an avatar by its place, so new ones are added at the end.

    tools/content/avatars.py && git status assets/Pictures/Avatars
"""

from pathlib import Path

FOLDER = Path(__file__).resolve().parents[2] / "assets" / "Pictures" / "Avatars"

SKINS = {"light": ("#FAD3B0", "#EDB48C"), "tan": ("#F0B98A", "#D99A68"), "brown": ("#B97A4E", "#98603A"),
         "dark": ("#8A5638", "#6D4029")}
GROUNDS = {"sky": "#8FD3F4", "grass": "#A9DB6B", "sand": "#F6D98B", "rose": "#F7B0B4", "lilac": "#C9ABF2",
           "mint": "#8FE0C6", "peach": "#FBC08B", "slate": "#A9B8CC"}

# Each may use {hair}, {cloth} and {accent}. What lies behind the head comes first.
BEHIND = {
    "long": '<path d="M36 58 Q34 24 64 24 Q94 24 92 58 L97 98 Q64 108 31 98Z" fill="{hair}"/>',
    "bob": '<path d="M37 58 Q34 25 64 25 Q94 25 91 58 L93 80 Q64 88 35 80Z" fill="{hair}"/>',
    "buns": '<circle cx="38" cy="32" r="13" fill="{hair}"/><circle cx="90" cy="32" r="13" fill="{hair}"/>',
    "curls": '<g fill="{hair}"><circle cx="64" cy="34" r="21"/><circle cx="43" cy="42" r="16"/>'
             '<circle cx="85" cy="42" r="16"/><circle cx="37" cy="60" r="13"/><circle cx="91" cy="60" r="13"/></g>',
    "tail": '<path d="M82 30 Q112 34 104 74 Q100 88 92 92 Q98 60 80 48Z" fill="{hair}"/>',
}
HAIR = {
    "fringe": '<path d="M40 60 Q36 29 64 29 Q92 29 88 60 Q84 46 76 43 Q58 52 45 46 Q41 50 40 60Z" fill="{hair}"/>',
    "parted": '<path d="M40 60 Q36 28 64 28 Q92 28 88 60 Q85 45 66 40 Q46 44 40 60Z" fill="{hair}"/>',
    "short": '<path d="M40 56 Q38 28 64 27 Q90 28 88 56 Q85 42 64 42 Q43 42 40 56Z" fill="{hair}"/>',
    "quiff": '<path d="M40 56 Q37 40 44 33 Q52 16 80 22 Q92 30 88 56 Q84 44 74 42 Q54 44 46 41 Q42 46 40 56Z" '
             'fill="{hair}"/>',
    "bald": "",
}
HATS = {
    "helmet": '<path d="M37 45 Q38 18 64 18 Q90 18 91 45Z" fill="{accent}"/><rect x="32" y="42" width="64" height="8" '
              'rx="4" fill="{accent}"/><rect x="32" y="46" width="64" height="4" rx="2" fill="#000000" opacity=".16"/>'
              '<circle cx="64" cy="31" r="8" fill="#FFFFFF"/><circle cx="64" cy="31" r="5" fill="#FFF2A8"/>',
    "captain": '<path d="M36 34 Q40 16 64 16 Q88 16 92 34 L88 42 L40 42Z" fill="#FFFFFF"/><path d="M40 38 H88 V46 H40Z" '
               'fill="{accent}"/><path d="M42 46 Q64 42 86 46 Q82 54 64 53 Q46 54 42 46Z" fill="#2C3A55"/>'
               '<circle cx="64" cy="37" r="6" fill="#FFC93C"/>',
    "chef": '<g fill="#FFFFFF"><circle cx="47" cy="25" r="13"/><circle cx="64" cy="19" r="14"/><circle cx="81" cy="25" '
            'r="13"/><rect x="42" y="26" width="44" height="18" rx="3"/></g><rect x="42" y="38" width="44" height="6" '
            'rx="3" fill="#DDE6EE"/>',
    "straw": '<ellipse cx="64" cy="42" rx="42" ry="9" fill="{accent}"/><path d="M42 40 Q42 17 64 17 Q86 17 86 40 Q64 46 '
             '42 40Z" fill="{accent}"/><path d="M42 34 Q64 40 86 34 L86 40 Q64 46 42 40Z" fill="#D8452F"/>',
    "beret": '<path d="M34 40 Q30 20 62 18 Q98 18 96 34 Q94 42 64 40 Q44 40 34 40Z" fill="{accent}"/>'
             '<rect x="62" y="11" width="5" height="9" rx="2.5" fill="{accent}"/>',
    "crown": '<path d="M42 42 L38 17 L52 28 L64 12 L76 28 L90 17 L86 42Z" fill="#FFC93C"/><rect x="42" y="36" width="44" '
             'height="7" rx="3.5" fill="#D9930D"/><circle cx="64" cy="28" r="4" fill="#B66BF0"/>',
    "band": '<path d="M40 48 Q64 36 88 48 L88 40 Q64 28 40 40Z" fill="{accent}"/>',
    "knit": '<path d="M38 46 Q38 18 64 18 Q90 18 90 46Z" fill="{accent}"/><rect x="36" y="39" width="56" height="11" '
            'rx="5.5" fill="#FFFFFF"/><circle cx="64" cy="15" r="7" fill="#FFFFFF"/>',
    "scarf": '<path d="M38 52 Q36 22 64 22 Q92 22 90 52 Q64 28 38 52Z" fill="{accent}"/><g fill="#FFFFFF" opacity=".8">'
             '<circle cx="52" cy="33" r="2.5"/><circle cx="64" cy="28" r="2.5"/><circle cx="76" cy="33" r="2.5"/></g>',
}
FACE = {
    "glasses": '<g fill="#FFFFFF" fill-opacity=".35" stroke="#3B2F2F" stroke-width="3"><circle cx="54" cy="60" r="8.5"/>'
               '<circle cx="75" cy="60" r="8.5"/></g><path d="M62.5 59 Q64.5 57 66.5 59" stroke="#3B2F2F" '
               'stroke-width="3" fill="none"/>',
    "beard": '<path d="M41 60 Q46 72 54 70 Q64 66 74 70 Q82 72 87 60 Q90 92 64 94 Q38 92 41 60Z" fill="{hair}"/>'
             '<path d="M57 76 Q64 82 71 76Z" fill="#FFFFFF"/>',
    "moustache": '<path d="M64 70 Q56 66 48 75 Q58 80 64 75 Q70 80 80 75 Q72 66 64 70Z" fill="{hair}"/>',
    "freckles": '<g fill="#B5683C" opacity=".6"><circle cx="49" cy="68" r="1.5"/><circle cx="54" cy="70" r="1.5"/>'
                '<circle cx="75" cy="70" r="1.5"/><circle cx="80" cy="68" r="1.5"/></g>',
    "patch": '<path d="M41 50 L88 60" stroke="#2C3A55" stroke-width="3"/><ellipse cx="75" cy="60" rx="8" ry="7" '
             'fill="#2C3A55"/>',
    "earrings": '<circle cx="40" cy="72" r="3.5" fill="#FFC93C"/><circle cx="88" cy="72" r="3.5" fill="#FFC93C"/>',
}

# Ground, skin, colours of hair and clothes, hairstyle, and then anything else, with the colour of hats.
AVATARS = {
    "surveyor": ("sky", "tan", "#6B3F22", "#F2644F", "quiff", ""),
    "miner": ("sand", "light", "#5A3520", "#4C9CE8", "bald", "helmet #FFC93C, beard"),
    "captain": ("mint", "tan", "#E8E2D8", "#2F4A7A", "bald", "captain #2F4A7A, beard"),
    "baker": ("peach", "brown", "#3B2A22", "#FFFFFF", "short", "chef, moustache"),
    "farmer": ("grass", "light", "#E08A2E", "#4C9CE8", "bald", "long, straw #F4C95D, freckles"),
    "painter": ("lilac", "dark", "#2B211E", "#FF9F45", "bald", "curls, beret #D8452F, earrings"),
    "queen": ("rose", "tan", "#4A2A1C", "#8743C4", "parted", "long, crown"),
    "engineer": ("slate", "brown", "#2B211E", "#F5B731", "short", "glasses"),
    "weaver": ("peach", "light", "#C4552D", "#1FA39E", "fringe", "buns, freckles"),
    "skater": ("mint", "dark", "#1F1A1A", "#F2644F", "short", "band #FFC93C"),
    "professor": ("sand", "light", "#D8D4CE", "#7A4A2A", "parted", "glasses, moustache"),
    "pilot": ("sky", "tan", "#2B211E", "#4BB85F", "fringe", "tail"),
    "fisher": ("grass", "brown", "#3B2A22", "#F5B731", "bald", "knit #3F82DE, beard"),
    "singer": ("lilac", "light", "#F2C14E", "#E0529C", "fringe", "bob"),
    "pirate": ("slate", "tan", "#3B2A22", "#7A2F2F", "bald", "scarf #D8452F, patch, moustache"),
    "gardener": ("rose", "dark", "#2B211E", "#4BB85F", "bald", "bob, straw #F7E3A1"),
    "doctor": ("mint", "light", "#7A4A2A", "#FFFFFF", "parted", "bob, glasses"),
    "blacksmith": ("peach", "dark", "#1F1A1A", "#5B6B80", "bald", "beard"),
    "jeweller": ("sky", "brown", "#2B211E", "#B66BF0", "parted", "long, earrings"),
    "postman": ("sand", "tan", "#8A5638", "#3F82DE", "short", "captain #D8452F"),
    "diver": ("grass", "light", "#3E2B6B", "#1FA39E", "quiff", "freckles"),
    "grandmother": ("lilac", "tan", "#E9E4DC", "#C4552D", "parted", "buns, glasses"),
    "climber": ("slate", "brown", "#5A3520", "#FF9F45", "fringe", "knit #4BB85F, tail"),
    "poet": ("rose", "dark", "#2B211E", "#2F4A7A", "short", "curls, glasses, moustache"),
}


def draw(ground, skin, hair, cloth, style, extras):
    light, shade = SKINS[skin]
    parts = [extra.split() for extra in extras.split(", ") if extra]
    colours = {"hair": hair, "cloth": cloth, "accent": next((part[1] for part in parts if len(part) > 1), cloth)}
    names = [part[0] for part in parts]
    lines = [f'<circle cx="64" cy="64" r="64" fill="{GROUNDS[ground]}"/>']
    lines += [BEHIND[name] for name in names if name in BEHIND]
    lines += [
        '<path d="M22 112.3 Q25 92 64 90 Q103 92 106 112.3 A64 64 0 0 1 22 112.3Z" fill="{cloth}"/>',
        f'<path d="M54 78 H74 V92 Q64 102 54 92Z" fill="{shade}"/>',
        f'<circle cx="40" cy="62" r="6" fill="{shade}"/><circle cx="88" cy="62" r="6" fill="{shade}"/>',
        f'<path d="M40 54 Q40 30 64 30 Q88 30 88 54 Q88 88 64 88 Q40 88 40 54Z" fill="{light}"/>',
        '<circle cx="54" cy="60" r="3.4" fill="#3B2F2F"/><circle cx="75" cy="60" r="3.4" fill="#3B2F2F"/>',
        '<path d="M56 75 Q64.5 82 73 75" fill="none" stroke="#3B2F2F" stroke-width="3.2" stroke-linecap="round"/>',
        '<g fill="#F2644F" opacity=".22"><circle cx="48" cy="70" r="5"/><circle cx="81" cy="70" r="5"/></g>',
    ]
    lines += [FACE[name] for name in names if name in FACE]
    lines += [HAIR[style]]
    lines += [HATS[name] for name in names if name in HATS]
    text = "\n".join(line for line in lines if line)
    for name, colour in colours.items():
        text = text.replace("{" + name + "}", colour)
    return f'<svg xmlns="http://www.w3.org/2000/svg" width="128" height="128" viewBox="0 0 128 128">\n{text}\n</svg>\n'


FOLDER.mkdir(exist_ok=True)
for name, parts in AVATARS.items():
    (FOLDER / f"{name}.svg").write_text(draw(*parts))
