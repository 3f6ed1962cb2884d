#!/usr/bin/env python3
"""Draws the pictures for each ministry of the town hall: a sign, a banner, its pennant and a hall.

    tools/content/ministry_pictures.py && git status assets/Pictures/Ministries
"""

from pathlib import Path

PICTURES = Path(__file__).resolve().parents[2] / "assets" / "Pictures" / "Ministries"

# In the light, in the shade, and as the walls of the hall.
COLORS = {
    "axe": ("#58A84A", "#3E8433", "#DDF0C8"),
    "knife": ("#F08B38", "#C4662A", "#FFE6C4"),
    "hammer": ("#5B84B5", "#416592", "#D9E7F5"),
    "fire": ("#E2553C", "#B23A26", "#FFDCCB"),
    "chem": ("#9A5BD6", "#7440AC", "#EBDDFA"),
    "tech": ("#2FA99F", "#1F8079", "#D0F1EB"),
}

# White, 96 by 96, so that they take any colour.
SIGNS = {
    "axe": '<path d="M30 84 L58 36" stroke="#FFFFFF" stroke-width="9" stroke-linecap="round"/>'
           '<path d="M46 30 Q54 12 74 14 Q66 26 74 40 Q80 50 88 54 Q72 68 58 52Z" fill="#FFFFFF"/>',
    "knife": '<path d="M26 12 V34 Q26 42 33 44 V80 Q33 85 37 85 Q41 85 41 80 V44 Q48 42 48 34 V12 H43 V32 H39.5 V12 H34.5 V32 H31 V12Z" fill="#FFFFFF"/>'
             '<path d="M58 84 V12 Q76 18 74 44 Q73 54 66 56 V80 Q66 86 62 86 Q58 86 58 84Z" fill="#FFFFFF"/>',
    "hammer": '<path d="M48 44 V84" stroke="#FFFFFF" stroke-width="11" stroke-linecap="round"/>'
              '<path d="M20 16 H66 Q80 18 84 34 Q74 30 68 40 H20 Q14 40 14 34 V22 Q14 16 20 16Z" fill="#FFFFFF"/>',
    "fire": '<path d="M50 8 Q54 28 68 40 Q82 54 74 70 Q66 88 48 88 Q28 88 22 70 Q18 54 30 42 Q32 52 38 54 Q34 28 50 8Z M50 56 Q52 64 58 68 Q62 78 48 80 Q36 78 40 68 Q48 66 50 56Z" fill="#FFFFFF" fill-rule="evenodd"/>',
    "chem": '<path d="M36 12 H60 M41 14 V38 L22 72 Q18 84 30 86 H66 Q78 84 74 72 L55 38 V14" fill="none" stroke="#FFFFFF" stroke-width="8" stroke-linecap="round" stroke-linejoin="round"/>'
            '<path d="M34 62 H62 L69 76 Q69 80 64 80 H32 Q27 80 27 76Z" fill="#FFFFFF"/><circle cx="52" cy="50" r="4" fill="#FFFFFF"/>',
    "tech": '<path d="M42 10 H54 L57 22 L66 26 L77 20 L85 29 L78 40 L81 49 V55 L72 62 L66 72 H30 L24 62 L15 55 V49 L18 40 L11 29 L19 20 L30 26 L39 22Z M48 34 Q34 34 34 48 Q34 56 41 60 V64 H55 V60 Q62 56 62 48 Q62 34 48 34Z" fill="#FFFFFF" fill-rule="evenodd"/>'
            '<path d="M38 79 H58 M42 88 H54" stroke="#FFFFFF" stroke-width="6" stroke-linecap="round"/>',
}


def write(name, width, height, drawing):
    size = f'width="{width}" height="{height}" viewBox="0 0 {width} {height}"'
    (PICTURES / f"{name}.svg").write_text(f'<svg xmlns="http://www.w3.org/2000/svg" {size}>\n{drawing}\n</svg>\n')


def hall(light, shade, wall):
    """Three windows between pillars, and a floor that shines."""
    parts = [f'<rect width="844" height="300" rx="32" fill="{wall}"/><path d="M0 236 H844 V268 Q844 300 812 300 H32 Q0 300 0 268Z" fill="{light}" opacity=".35"/>']
    for x in (120, 422, 724):
        parts.append(f'<path d="M{x - 62} 210 V96 Q{x - 62} 36 {x} 36 Q{x + 62} 36 {x + 62} 96 V210Z" fill="#FFFFFF" opacity=".75"/>'
                     f'<path d="M{x} 38 V210 M{x - 60} 118 H{x + 60}" stroke="{wall}" stroke-width="7"/>')
    for x in (16, 246, 548, 780):
        parts.append(f'<rect x="{x}" y="20" width="48" height="216" fill="{light}" opacity=".45"/><rect x="{x + 30}" y="20" width="18" height="216" fill="{shade}" opacity=".3"/>'
                     f'<rect x="{x - 10}" y="12" width="68" height="18" rx="8" fill="{light}" opacity=".7"/><rect x="{x - 10}" y="226" width="68" height="18" rx="8" fill="{light}" opacity=".7"/>')
    return "\n".join(parts)


def main():
    PICTURES.mkdir(exist_ok=True)
    for name, (light, shade, wall) in COLORS.items():
        write(name, 96, 96, SIGNS[name])
        write(f"{name}_flag", 128, 160,
              f'<path d="M16 14 H112 V138 L64 118 L16 138Z" fill="{shade}"/><path d="M16 14 H104 V128 L64 112 L16 132Z" fill="{light}"/>'
              '<path d="M24 22 H104 V124 L64 107 L24 124Z" fill="none" stroke="#FFC93C" stroke-width="4"/>'
              '<rect x="4" y="6" width="120" height="14" rx="7" fill="#D9930D"/><rect x="4" y="6" width="120" height="9" rx="4.5" fill="#FFC93C"/>')
        write(f"{name}_pennant", 80, 96,
              f'<path d="M6 4 H74 V86 L40 70 L6 86Z" fill="{shade}"/><path d="M6 4 H68 V79 L40 66 L6 82Z" fill="{light}"/><path d="M6 4 H74 V14 H6Z" fill="#FFC93C"/>')
        write(f"{name}_hall", 844, 300, hall(light, shade, wall))


if __name__ == "__main__":
    main()
