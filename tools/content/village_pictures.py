#!/usr/bin/env python3
"""Draws the hub village: its island, the hills behind its windows and its six buildings.

    tools/content/village_pictures.py && git diff --stat assets/Pictures/Hub
"""

import math
import random
from pathlib import Path

FOLDER = Path(__file__).resolve().parents[2] / "assets/Pictures/Hub"


def save(name, width, height, *parts):
    head = f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height}" viewBox="0 0 {width} {height}">\n'
    (FOLDER / f"{name}.svg").write_text(head + "\n".join(parts) + "\n</svg>\n")


def path(d, fill, **more):
    return f'<path d="{d}" fill="{fill}"{attributes(more)}/>'


def line(d, stroke, width, **more):
    more = {"linecap": "round", "linejoin": "round", **more}
    caps = "".join(f' stroke-{name}="{more.pop(name)}"' for name in ("linecap", "linejoin"))
    return f'<path d="{d}" fill="none" stroke="{stroke}" stroke-width="{width}"{caps}{attributes(more)}/>'


def rect(x, y, w, h, r, fill, **more):
    return f'<rect x="{x}" y="{y}" width="{w}" height="{h}" rx="{r}" fill="{fill}"{attributes(more)}/>'


def ellipse(x, y, rx, ry, fill, **more):
    return f'<ellipse cx="{x}" cy="{y}" rx="{rx}" ry="{ry}" fill="{fill}"{attributes(more)}/>'


def attributes(more):
    return "".join(f' {name}="{value}"' for name, value in more.items())


def at(x, y, scale, *parts):
    return f'<g transform="translate({x} {y}) scale({scale})">' + "".join(parts) + "</g>"


def shadow(x, y, rx, ry):
    return ellipse(x, y, rx, ry, "#12303F", opacity=0.18)


def shade(d, strength=0.12):
    return path(d, "#2B1A4D", opacity=strength)


def light(d, strength=0.28):
    return path(d, "#FFFFFF", opacity=strength)


def window(x, y, w, h, lit=True):
    glass = "#FFE9A8" if lit else "#BFE8F7"
    return (
        rect(x - 3, y - 3, w + 6, h + 6, 7, "#FFFFFF")
        + path(f"M{x} {y + h} V{y + w / 2} Q{x} {y} {x + w / 2} {y} Q{x + w} {y} {x + w} {y + w / 2} V{y + h}Z", glass)
        + line(f"M{x + w / 2} {y + 3} V{y + h - 2}", "#FFFFFF", 3)
    )


def door(x, y, w, h, color="#8A5A3B"):
    arch = f"M{x} {y + h} V{y + w / 2} Q{x} {y} {x + w / 2} {y} Q{x + w} {y} {x + w} {y + w / 2} V{y + h}Z"
    return (
        line(arch, "#FFF3DC", 8)
        + path(arch, color)
        + line(f"M{x + w / 2} {y + 6} V{y + h - 2}", "#6B4428", 3)
        + ellipse(x + w / 2 + 7, y + h * 0.6, 3, 3, "#FFC93C")
    )


def flag(x, y, color, height=44):
    return line(f"M{x} {y} V{y - height}", "#6B4428", 5) + path(
        f"M{x + 2} {y - height} Q{x + 20} {y - height - 6} {x + 42} {y - height + 2} L{x + 33} {y - height + 13} L{x + 42} {y - height + 25} Q{x + 20} {y - height + 18} {x + 2} {y - height + 24}Z",
        color,
    )


def gem(x, y, size, fill, bright, dark, turn=0):
    return (
        f'<g transform="translate({x} {y}) rotate({turn}) scale({size})">'
        + path("M0 -50 L16 -30 L12 8 H-12 L-16 -30Z", fill)
        + path("M0 -50 L16 -30 L2 -24Z", bright)
        + path("M0 -50 L-16 -30 L2 -24Z", "#FFFFFF", opacity=0.55)
        + path("M16 -30 L12 8 H2 V-24Z", dark)
        + "</g>"
    )


def purple_gem(x, y, size, turn=0):
    return gem(x, y, size, "#B66BF0", "#DDB0FB", "#8B41C6", turn)


def teal_gem(x, y, size, turn=0):
    return gem(x, y, size, "#5FE0E8", "#D3FBFC", "#2C97AB", turn)


def bush(x, y, scale, flowers="#F27BA5"):
    return at(
        x, y, scale,
        path("M-24 0 Q-30 -16 -14 -18 Q-8 -28 4 -22 Q20 -26 22 -12 Q30 -4 22 0Z", "#57A845"),
        ellipse(-12, -10, 3.4, 3.4, flowers), ellipse(2, -15, 3.4, 3.4, flowers), ellipse(13, -8, 3.4, 3.4, "#FFF3DC"),
    )  # fmt: skip


# --- Buildings: 360 by 360, on the ground at (180, 322)


def town_hall():
    roof = "#4A9BE8"
    return [
        shadow(180, 322, 160, 24),
        # Wings
        rect(34, 206, 104, 112, 8, "#FCE9C8"), rect(222, 206, 104, 112, 8, "#F3DDB4"),
        path("M22 214 L46 164 H134 L146 214Z", roof), path("M214 214 L226 164 H314 L338 214Z", "#3E86CC"),
        light("M46 164 H134 L137 176 H40Z"),
        window(54, 232, 24, 38), window(94, 232, 24, 38, False), window(242, 232, 24, 38, False), window(282, 232, 24, 38),
        # The middle, with its gable
        rect(112, 176, 136, 144, 8, "#FFF3DC"), shade("M206 176 H240 Q248 176 248 184 V312 Q248 320 240 320 H206Z", 0.08),
        path("M98 184 L180 120 L262 184 Q262 192 254 192 H106 Q98 192 98 184Z", roof),
        shade("M180 120 L262 184 Q262 192 254 192 H180Z", 0.1), line("M112 178 L178 126", "#FFFFFF", 6, opacity=0.35),
        # The clock tower
        rect(150, 62, 60, 78, 6, "#FFF3DC"), shade("M188 62 H204 Q210 62 210 68 V140 H188Z", 0.09),
        path("M140 68 Q146 22 180 14 Q214 22 220 68Z", "#F7B733"), light("M146 60 Q152 28 176 20 Q160 36 160 62Z", 0.5),
        ellipse(180, 94, 21, 21, "#4A9BE8"), ellipse(180, 94, 16, 16, "#FFFFFF"),
        line("M180 94 V84 M180 94 L188 98", "#3B2F2F", 4),
        line("M180 16 V2", "#6B4428", 5), path("M182 1 H210 L203 9 L210 17 H182Z", "#F2644F"),
        # Columns, door, steps
        *(rect(x, 204, 14, 96, 5, "#FFFFFF") + rect(x - 3, 198, 20, 9, 4, "#E6D3B1") for x in (122, 224)),
        door(156, 226, 48, 76),
        rect(132, 300, 96, 10, 4, "#E6D3B1"), rect(122, 309, 116, 12, 5, "#D2BC94"),
        # A small fountain
        ellipse(292, 322, 30, 10, "#B9C6D2"), ellipse(292, 318, 24, 7, "#7CCBF2"),
        line("M292 316 V300 M292 300 Q282 298 280 312 M292 300 Q302 298 304 312", "#E4F6FE", 4),
        bush(64, 326, 0.9), bush(104, 328, 0.7, "#FFC93C"),
    ]  # fmt: skip


def crystal_mine():
    return [
        shadow(180, 322, 158, 24),
        path("M24 318 Q38 236 84 206 Q94 132 150 112 L182 62 L216 104 Q270 130 280 200 Q326 236 338 318 Q180 336 24 318Z", "#8C86AE"),
        path("M182 62 L216 104 Q270 130 280 200 Q326 236 338 318 Q290 325 240 327 Q252 180 182 62Z", "#6F6894"),
        path("M182 62 L150 112 Q94 132 84 206 Q110 176 132 190 Q140 140 182 120 Q200 110 182 62Z", "#B3AED0"),
        path("M182 62 L216 104 L196 112 L184 98 L168 110 L158 100Z", "#FFFFFF"),
        # Crystals that grow from the rock
        purple_gem(84, 208, 0.95, -24), purple_gem(112, 188, 0.6, 10), purple_gem(276, 204, 1.05, 22),
        purple_gem(250, 176, 0.6, -8), purple_gem(44, 300, 0.55, -18),
        # The mouth, with its beams
        path("M122 322 V254 Q126 202 180 198 Q234 202 238 254 V322 Q180 328 122 322Z", "#3A3157"),
        path("M136 322 V262 Q142 226 180 224 Q218 226 224 262 V322Z", "#241D3D"),
        ellipse(180, 292, 36, 34, "#B66BF0", opacity=0.28),
        rect(118, 228, 18, 94, 5, "#A2683C"), rect(224, 228, 18, 94, 5, "#8A5632"), rect(108, 212, 144, 20, 8, "#B97B4A"),
        rect(108, 212, 144, 7, 4, "#FFFFFF", opacity=0.2),
        # Rails and a full cart
        line("M150 326 L166 286 M210 326 L194 286", "#C9D6E0", 5), line("M146 320 H214 M154 304 H206", "#8A5A3B", 6),
        purple_gem(164, 286, 0.55, -14), purple_gem(182, 280, 0.7), purple_gem(200, 286, 0.55, 16),
        path("M142 282 H220 L210 316 Q208 320 204 320 H158 Q154 320 152 316Z", "#7B8EA0"),
        path("M142 282 H220 L217 292 H145Z", "#C9D6E0"), ellipse(162, 322, 9, 9, "#3B2F2F"), ellipse(200, 322, 9, 9, "#3B2F2F"),
        # A lantern
        line("M268 322 V262 H282", "#6B4428", 6), rect(274, 264, 18, 24, 6, "#FFE9A8"), rect(272, 260, 22, 7, 3, "#6B4428"),
    ]  # fmt: skip


def elixir_mine():
    return [
        shadow(180, 322, 156, 24),
        path("M30 320 Q34 258 92 244 Q110 214 176 216 Q256 210 274 248 Q326 258 332 320 Q180 336 30 320Z", "#8AC64B"),
        path("M274 248 Q326 258 332 320 Q290 326 236 328 Q272 290 274 248Z", "#5E8F35", opacity=0.5),
        path("M30 320 Q34 258 92 244 Q70 284 84 326 Q54 324 30 320Z", "#FFFFFF", opacity=0.16),
        # The great flask on its stand
        rect(96, 286, 168, 16, 8, "#8A5632"), rect(112, 296, 14, 28, 5, "#A2683C"), rect(234, 296, 14, 28, 5, "#8A5632"),
        path("M152 66 H208 V136 Q266 158 266 218 Q266 292 180 292 Q94 292 94 218 Q94 158 152 136Z", "#D8ECF7"),
        path("M102 204 Q138 188 176 206 Q220 226 258 204 Q260 210 260 218 Q260 285 180 285 Q100 285 100 218 Q100 210 102 204Z", "#43C98A"),
        path("M258 204 Q260 210 260 218 Q260 285 180 285 Q236 268 234 212 Q248 210 258 204Z", "#23855A", opacity=0.6),
        *(ellipse(x, y, r, r, "#B9FBDB") for x, y, r in ((142, 244, 11), (176, 264, 8), (196, 236, 9), (222, 254, 6), (160, 222, 6))),
        path("M114 206 Q116 172 146 160 Q132 178 130 210Z", "#FFFFFF", opacity=0.75),
        rect(144, 60, 72, 16, 7, "#A9C8DA"), rect(156, 34, 48, 30, 8, "#C98F52"), rect(156, 34, 48, 9, 5, "#FFFFFF", opacity=0.25),
        # A pipe that leads to a barrel
        line("M210 96 H288 Q304 96 304 112 V236", "#B97B4A", 13), line("M210 92 H288", "#FFFFFF", 4, opacity=0.35),
        rect(276, 236, 56, 78, 12, "#A2683C"), rect(272, 250, 64, 9, 4, "#6C8093"), rect(272, 290, 64, 9, 4, "#6C8093"),
        path("M304 262 Q318 280 304 284 Q290 280 304 262Z", "#43C98A"),
        # Steam and herbs
        ellipse(178, 22, 15, 9, "#FFFFFF", opacity=0.8), ellipse(202, 10, 9, 6, "#FFFFFF", opacity=0.6),
        bush(52, 324, 0.9, "#B66BF0"), bush(86, 328, 0.7, "#FFFFFF"),
    ]  # fmt: skip


def academy():
    roof = "#D8604B"
    return [
        shadow(180, 322, 154, 24),
        rect(52, 196, 256, 124, 10, "#F1CF96"), shade("M236 196 H298 Q308 196 308 206 V310 Q308 320 298 320 H236Z", 0.08),
        path("M36 206 L66 150 H294 L324 206 Q324 214 316 214 H44 Q36 214 36 206Z", roof), light("M66 150 H294 L300 162 H60Z"),
        window(72, 236, 24, 44), window(110, 236, 24, 44, False), window(226, 236, 24, 44), window(264, 236, 24, 44, False),
        # The dome with a telescope
        rect(128, 106, 104, 60, 6, "#FFF3DC"), path("M120 112 Q122 46 180 40 Q238 46 240 112Z", "#6FC3A8"),
        shade("M180 40 Q238 46 240 112 H204 Q208 66 180 40Z", 0.14), light("M130 104 Q132 62 164 48 Q146 72 148 104Z", 0.45),
        path("M172 42 L190 42 L196 112 H166Z", "#2F5D73"),
        f'<g transform="rotate(-32 182 66)">{rect(172, 12, 20, 62, 6, "#C98F52")}{rect(169, 6, 26, 14, 5, "#FFC93C")}{rect(172, 12, 7, 62, 3, "#FFFFFF", opacity=0.3)}</g>',
        # An open book over the door
        path("M180 206 Q160 192 136 198 V232 Q160 226 180 238 Q200 226 224 232 V198 Q200 192 180 206Z", "#FFFFFF"),
        path("M180 206 Q200 192 224 198 V232 Q200 226 180 238Z", "#E6EDF2"), line("M146 208 Q160 206 172 212 M146 218 Q160 216 172 222 M188 212 Q200 206 214 208 M188 222 Q200 216 214 218", "#9DB3C4", 3),
        door(156, 246, 48, 74, "#5B7FB5"),
        rect(128, 314, 104, 10, 4, "#D2BC94"),
        bush(48, 326, 0.9, "#FFC93C"), bush(312, 326, 0.9, "#FFC93C"), flag(296, 152, "#4A9BE8", 46),
    ]  # fmt: skip


def stall(x, y, color, dark, goods):
    stripes = "".join(
        path(f"M{-66 + 22 * i} -92 H{-44 + 22 * i} V-58 Q{-55 + 22 * i} -46 {-66 + 22 * i} -58Z", color if i % 2 == 0 else "#FFFFFF") for i in range(6)
    )
    return at(
        x, y, 1,
        rect(-58, -60, 8, 62, 3, "#A2683C"), rect(50, -60, 8, 62, 3, "#8A5632"), rect(-50, -56, 100, 30, 0, "#5A3D2B", opacity=0.5),
        rect(-62, -28, 124, 30, 7, "#C98F52"), rect(-62, -28, 124, 9, 4, "#E6B57A"), line("M-22 -18 V0 M20 -18 V0", "#A2683C", 3),
        goods, path("M-60 -116 H60 L66 -90 H-66Z", dark), light("M-60 -116 H60 L62 -106 H-62Z"), stripes,
    )  # fmt: skip


def market():
    fruit = "".join(ellipse(x, -32 - (abs(x) % 3) * 2, 9, 9, c) for x, c in ((-44, "#F2644F"), (-28, "#F2644F"), (-10, "#FF9F45"), (8, "#FF9F45"), (26, "#7CC84A"), (42, "#7CC84A")))
    jars = "".join(rect(x, -52, 18, 26, 6, c) + rect(x + 2, -56, 14, 6, 2, "#FFF3DC") for x, c in ((-46, "#43C98A"), (-20, "#B66BF0"), (6, "#4A9BE8"), (30, "#FFC93C")))
    return [
        shadow(180, 322, 160, 24),
        # The house behind
        rect(110, 130, 140, 150, 8, "#FFF3DC"), path("M94 140 L180 62 L266 140 Q266 150 256 150 H104 Q94 150 94 140Z", "#E58A3C"),
        shade("M180 62 L266 140 Q266 150 256 150 H180Z", 0.1), line("M110 132 L178 70", "#FFFFFF", 6, opacity=0.35),
        ellipse(180, 118, 23, 23, "#D9930D"), ellipse(180, 116, 20, 20, "#FFC93C"), line("M172 124 V108 L180 118 L188 108 V124", "#D9930D", 5),
        window(126, 166, 26, 36), window(208, 166, 26, 36),
        # Two stalls before it
        stall(98, 312, "#F2644F", "#C4432F", fruit), stall(262, 312, "#4BC45F", "#2E9A48", jars),
        # Crates and sacks
        rect(158, 286, 44, 36, 6, "#B97B4A"), line("M162 298 H198 M162 310 H198", "#8A5632", 3), *(ellipse(x, 284, 8, 8, "#FFC93C") for x in (168, 180, 192)),
        path("M24 322 Q20 292 36 288 Q32 280 40 280 Q50 280 46 288 Q62 294 58 322Z", "#E9D3A6"),
        path("M316 322 Q312 296 326 292 Q322 284 330 284 Q340 284 336 292 Q350 298 346 322Z", "#D9C08E"),
    ]  # fmt: skip


def shrine():
    ring = "M180 38 Q282 44 288 158 Q288 262 180 274 Q72 262 72 158 Q78 44 180 38Z"
    return [
        shadow(180, 324, 150, 24),
        path("M44 320 Q48 292 84 290 H276 Q312 292 316 320 Q180 338 44 320Z", "#8F97B8"), path("M44 312 Q48 288 84 286 H276 Q312 288 316 312 Q180 328 44 312Z", "#B5BCD6"),
        path("M84 292 Q88 270 116 268 H244 Q272 270 276 292 Q180 306 84 292Z", "#9AA2C2"), path("M84 284 Q88 264 116 262 H244 Q272 264 276 284 Q180 296 84 284Z", "#C7CDE2"),
        path(ring, "#7E87AC"), light("M180 38 Q78 44 72 158 Q72 190 84 214 Q76 90 180 52Z", 0.4),
        path("M180 66 Q254 72 258 158 Q256 236 180 246 Q104 236 102 158 Q106 72 180 66Z", "#4B2C8F"),
        path("M180 74 Q246 80 250 158 Q248 230 180 238 Q112 230 110 158 Q114 80 180 74Z", "#6A44BC"),
        line("M180 156 Q180 138 198 142 Q220 152 208 178 Q188 204 156 188 Q126 166 142 130 Q166 96 206 108 Q240 124 236 164", "#5FE0E8", 9, opacity=0.85),
        line("M180 156 Q172 176 154 164 Q140 146 156 128 Q180 112 204 130", "#D3FBFC", 5, opacity=0.9),
        *(ellipse(x, y, r, r, "#FFFFFF", opacity=0.9) for x, y, r in ((134, 112, 3), (222, 196, 3.5), (150, 212, 2.6), (214, 100, 2.4))),
        # Signs in the stones
        *(rect(x - 9, y - 9, 18, 18, 6, "#5FE0E8", opacity=0.9) for x, y in ((180, 52), (88, 158), (272, 158), (116, 84), (244, 84))),
        teal_gem(180, 46, 0.8), teal_gem(54, 300, 0.85, -12), teal_gem(306, 300, 0.85, 12), teal_gem(82, 310, 0.5, 8), teal_gem(280, 310, 0.5, -10),
    ]  # fmt: skip


def scaffold():
    poles = "".join(rect(x, 150, 10, 172, 4, "#A2683C") for x in (40, 120, 230, 310))
    planks = "".join(rect(28, y, 304, 14, 5, "#C98F52") + rect(28, y, 304, 5, 3, "#E6B57A") for y in (196, 256))
    return [
        poles, line("M45 256 L125 202 M235 256 L315 202 M125 316 L45 262 M315 316 L235 262", "#B97B4A", 7), planks,
        rect(66, 238, 34, 18, 3, "#D8604B"), rect(72, 222, 24, 16, 3, "#C65B3C"), path("M250 196 L256 172 H282 L288 196Z", "#8FA2B3"),
        line("M150 322 V128 M176 322 V128", "#E58A3C", 7), line("M150 150 H176 M150 178 H176 M150 216 H176 M150 236 H176 M150 276 H176 M150 298 H176", "#E58A3C", 5),
    ]  # fmt: skip


# --- The land


def blob(points):
    """A soft closed line through the middles between the points."""
    middles = [((x + u) / 2, (y + v) / 2) for (x, y), (u, v) in zip(points, points[1:] + points[:1])]
    text = f"M{middles[-1][0]:.0f} {middles[-1][1]:.0f}"
    for (x, y), (u, v) in zip(points, middles):
        text += f" Q{x:.0f} {y:.0f} {u:.0f} {v:.0f}"
    return text + "Z"


COAST = [(300, 60), (560, 20), (860, 70), (1010, 260), (1060, 520), (1010, 800), (1050, 1060), (900, 1290), (640, 1380), (360, 1360), (130, 1230), (40, 980), (90, 720), (30, 460), (90, 210)]  # fmt: skip
CENTRE = (545, 700)
RIM = (55, 30)  # of sea around the island


def grown(points, by):
    x, y = (sum(values) / len(points) for values in zip(*points))
    return [(px + by * (px - x) / math.dist((px, py), (x, y)), py + by * (py - y) / math.dist((px, py), (x, y))) for px, py in points]


def coast(by=0, uneven=0.0):
    """The coast with its capes and bays, moved outwards; if `uneven`, further in some places than in others."""
    points = []
    for (a, b), (x, y), (u, v) in zip(COAST[-1:] + COAST[:-1], COAST, COAST[1:] + COAST[:1]):
        for part in (0, 0.33, 0.67):  # of the way between the middles, as a blob has it
            before, here, after = (1 - part) ** 2 / 2, 0.5 + part * (1 - part), part**2 / 2
            px, py = before * a + here * x + after * u, before * b + here * y + after * v
            angle, away = math.atan2(py - CENTRE[1], px - CENTRE[0]), math.dist((px, py), CENTRE)
            waves = 9 * math.sin(5 * angle + 1) + 7 * math.sin(9 * angle + 2.4) + 4 * math.sin(14 * angle)
            out = 1 + (waves - 6 + by * (1 + uneven * math.sin(3 * angle + 0.6))) / away
            points.append((CENTRE[0] + out * (px - CENTRE[0]), CENTRE[1] + out * (py - CENTRE[1])))
    return points


def is_inside(x, y, points):
    crossings = sum((v > y) != (q > y) and x < u + (p - u) * (y - v) / (q - v) for (u, v), (p, q) in zip(points, points[1:] + points[:1]))
    return crossings % 2 == 1


def moved(points, down):
    return [(x, y + down) for x, y in points]


def gradient(name, kind, stops, **place):
    """Stops are (part of the way, colour, opacity)."""
    inner = "".join(f'<stop offset="{at}" stop-color="{color}" stop-opacity="{opacity}"/>' for at, color, opacity in stops)
    return f'<{kind}Gradient id="{name}" gradientUnits="userSpaceOnUse"{attributes(place)}>{inner}</{kind}Gradient>'


def glow(x, y, rx, ry, name):
    """A soft patch, from a gradient of radius 100."""
    return f'<g transform="translate({x} {y}) scale({rx / 100:.2f} {ry / 100:.2f})"><circle r="100" fill="url(#{name})"/></g>'


def glow_on_land(x, y, rx, ry, name):
    """Like `glow`, but small enough to stay on the island."""
    size = next((size for size in (1, 0.85, 0.7, 0.55) if all(is_inside(x + a * size * rx, y + b * size * ry, coast()) for a, b in ((0.9, 0), (-0.9, 0), (0, 0.9), (0, -0.9), (0.7, 0.7), (0.7, -0.7), (-0.7, 0.7), (-0.7, -0.7)))), 0)
    return glow(x, y, size * rx, size * ry, name) if size else ""


def lantern(x, y):
    return (
        ellipse(x, y, 10, 3.5, "#12303F", opacity=0.2) + rect(x - 3, y - 36, 6, 37, 2, "#6B4428")
        + rect(x - 11, y - 60, 22, 27, 7, "#6B4428") + rect(x - 7, y - 55, 14, 18, 4, "#FFE08A") + rect(x - 7, y - 55, 6, 18, 3, "#FFF6D6")
    )  # fmt: skip


def tufts(places, color, opacity):
    blades = "".join(f"M{x - 5} {y} q0 -5 -4 -9 M{x} {y} v-13 M{x + 5} {y} q0 -5 4 -9 " for x, y in places)
    return line(blades, color, 3, opacity=opacity)


def flowers(chance, patches, across, down, land=None):
    """Dots in patches, each of one colour."""
    dots = {color: "" for color in ("#FFFFFF", "#FFD95C", "#F591B5", "#C9A4F2")}
    for _ in range(patches):
        x, y, color = chance.randint(*across), chance.randint(*down), chance.choice(list(dots))
        if not land or is_inside(x, y, land):
            dots[color] += "".join(f"M{x + chance.randint(-30, 30)} {y + chance.randint(-14, 14)}h.1" for _ in range(7))
    return [line(path, color, 7) for color, path in dots.items() if path]


WAYS = [
    "M545 740 C430 690 400 560 267 500", "M545 740 C660 690 700 560 831 490", "M545 760 C440 800 360 900 240 990",
    "M545 760 C650 800 740 900 860 1000", "M545 760 C520 900 570 1020 545 1250",
]  # fmt: skip

WOODS = [((420, 120), (240, 88)), ((720, 130), (210, 90)), ((140, 610), (95, 84)), ((950, 620), (100, 76)), ((180, 1150), (120, 84)), ((880, 1170), (115, 80)), ((267, 480), (230, 74)), ((831, 468), (230, 74)), ((227, 985), (230, 74)), ((867, 995), (230, 74)), ((545, 1250), (230, 74))]  # and buildings: the ground is darker there


def island():
    chance = random.Random("island")
    parts = [
        "<defs>" + gradient("sand", "linear", [(0, "#F7E8BC", 1), (1, "#EFD394", 1)], x1=0, y1=0, x2=0, y2=1400),
        gradient("cliff", "linear", [(0, "#7DB23F", 1), (1, "#5A8A35", 1)], x1=0, y1=900, x2=0, y2=1400),
        gradient("meadow", "linear", [(0, "#B3E26C", 1), (0.5, "#9DD65B", 1), (1, "#8BCB50", 1)], x1=200, y1=0, x2=800, y2=1400),
        gradient("bright", "radial", [(0, "#D3F48E", 0.75), (1, "#D3F48E", 0)], cx=0, cy=0, r=100),
        gradient("deep", "radial", [(0, "#5FA63A", 0.5), (1, "#5FA63A", 0)], cx=0, cy=0, r=100),
        gradient("lamp", "radial", [(0, "#FFF0B0", 0.8), (1, "#FFF0B0", 0)], cx=0, cy=0, r=100),
        gradient("sun", "radial", [(0, "#FFF6C4", 0.5), (1, "#FFF6C4", 0)], cx=300, cy=180, r=760) + "</defs>",
        path(blob(moved(coast(48, 0.2), 34)), "#82D2EE"), path(blob(moved(coast(33, 0.3), 34)), "#BFE8F7"),
        path(blob(moved(coast(20, 0.6), 36)), "#D9BE80"), path(blob(moved(coast(20, 0.6), 28)), "url(#sand)"),
        path(blob(moved(coast(), 26)), "url(#cliff)"), path(blob(coast()), "url(#meadow)"),
    ]  # fmt: skip
    for _ in range(22):
        x, y = chance.randint(170, 920), chance.randint(150, 1240)
        parts.append(glow_on_land(x, y, chance.randint(70, 170), chance.randint(34, 76), chance.choice(["bright", "bright", "deep"])))
    parts += [glow_on_land(*middle, *reach, "deep") for middle, reach in WOODS]
    parts += [path(blob(coast()), "url(#sun)"), line(blob(coast(-5)), "#FFFFFF", 5, opacity=0.28)]
    meadow = coast(-50)
    places = [(chance.randint(60, 1030), chance.randint(60, 1350)) for _ in range(150)]
    parts.append(tufts([place for place in places if is_inside(*place, meadow)], "#3F7A1E", 0.24))
    parts += flowers(chance, 30, (130, 950), (160, 1270), meadow)

    ways = " ".join(WAYS)
    parts += [line(ways, "#5FA63A", 78, opacity=0.22), line(ways, "#D2B378", 62), line(ways, "#F0DBA6", 52), line(ways, "#F9EBC4", 26, opacity=0.6)]
    # The square, paved in rings
    parts += [ellipse(545, 754, 268, 138, "#5FA63A", opacity=0.22), ellipse(545, 756, 256, 128, "#D2B378"), ellipse(545, 750, 252, 124, "#F0DBA6")]
    parts += [ellipse(545, 750, 214, 102, "#F9EBC4"), ellipse(545, 750, 176, 82, "#F0DBA6")]
    joints = ""
    for i in range(40):
        angle = math.radians(9 * i)
        inner, outer = [(545 + rx * math.cos(angle), 750 + ry * math.sin(angle)) for rx, ry in ((214, 102), (252, 124))]
        joints += f"M{inner[0]:.0f} {inner[1]:.0f} L{outer[0]:.0f} {outer[1]:.0f} "
    parts.append(line(joints, "#DCC08A", 3))

    # The pond behind the town hall
    pond = [(470, 318), (530, 288), (610, 292), (650, 330), (600, 366), (510, 368), (462, 350)]
    parts += [path(blob(grown(pond, 12)), "#D2B378"), path(blob(grown(pond, 8)), "#F0DBA6"), path(blob(pond), "#6CC9EC"), path(blob(grown(moved(pond, 3), -14)), "#4BAEDD", opacity=0.7)]
    parts += [ellipse(540, 336, 13, 6, "#57A845"), ellipse(566, 348, 10, 5, "#57A845"), ellipse(543, 332, 5, 4, "#F591B5"), line("M580 312 q8 -5 16 0 t16 0", "#E4F6FE", 3, opacity=0.8)]

    lanterns = ((352, 618), (738, 618), (356, 872), (734, 872), (488, 930), (604, 930))
    parts += [glow(x, y - 46, 50, 50, "lamp") + lantern(x, y) for x, y in lanterns]

    # A pier, and the boat with its light on the water
    parts += [ellipse(800, 1424, 84, 12, "#DDF3FB", opacity=0.6), rect(690, 1326, 150, 20, 6, "#A2683C"), rect(690, 1326, 150, 7, 4, "#C98F52"), *(rect(x, 1338, 9, 36, 4, "#8A5632") for x in (704, 764, 822))]
    parts += [path("M742 1392 H858 Q850 1424 830 1424 H766 Q748 1424 742 1392Z", "#D8604B"), path("M742 1392 H858 L855 1401 H745Z", "#F08A74"), line("M796 1392 V1322", "#6B4428", 6), path("M800 1326 Q842 1344 848 1382 H800Z", "#FFF3DC")]
    return [f'<g transform="translate({RIM[0]} {RIM[1]})">', *parts, "</g>"]


def hills():
    chance = random.Random("hills")
    ridges = [
        "M0 230 Q200 70 470 165 Q700 40 960 145 Q1240 20 1600 195 V800 H0Z", "M0 350 Q260 200 560 300 Q900 180 1180 290 Q1400 220 1600 320 V800 H0Z",
        "M0 500 Q340 370 700 460 Q1100 360 1600 480 V800 H0Z",
    ]  # fmt: skip
    parts = ["<defs>"]
    for i, (top, low) in enumerate((("#D6F0C0", "#BFE6A0"), ("#BFE88E", "#A2DA78"), ("#B3E26C", "#9BD35A"))):
        parts.append(gradient(f"ridge{i}", "linear", [(0, top, 1), (1, low, 1)], x1=0, y1=(60, 210, 390)[i], x2=0, y2=(300, 460, 640)[i]))
    parts.append(gradient("bright", "radial", [(0, "#D3F48E", 0.75), (1, "#D3F48E", 0)], cx=0, cy=0, r=100) + gradient("deep", "radial", [(0, "#5FA63A", 0.4), (1, "#5FA63A", 0)], cx=0, cy=0, r=100) + "</defs>")
    woods = [[(300, 190), (1260, 150), (760, 130)], [(180, 330), (1400, 320)], [(330, 488), (1290, 478)]]
    for i, (ridge, places) in enumerate(zip(ridges, woods)):
        parts.append(path(ridge, f"url(#ridge{i})"))
        parts += [glow(x, y + 20, 160, 32, "deep") for x, y in places]
    parts += [glow(chance.randint(100, 1500), chance.randint(540, 640), chance.randint(110, 220), chance.randint(20, 40), "bright") for _ in range(9)]
    parts.append(tufts([(chance.randint(40, 1560), chance.randint(540, 780)) for _ in range(60)], "#3F7A1E", 0.24))
    return parts + flowers(chance, 9, (60, 1540), (540, 760))


def cloud():
    outline = "M70 130 Q18 130 20 92 Q24 60 60 62 Q70 18 124 18 Q166 18 182 52 Q240 40 260 80 Q288 84 284 108 Q278 130 240 130Z"
    return [
        "<defs>" + gradient("soft", "linear", [(0, "#FFFFFF", 1), (0.5, "#FFFFFF", 0.95), (1, "#EAF7FD", 0.6)], x1=0, y1=20, x2=0, y2=130) + "</defs>",
        path(outline, "url(#soft)"),
    ]  # fmt: skip


def main():
    FOLDER.mkdir(exist_ok=True)
    for name, draw in {"Townhall": town_hall, "CrystalMine": crystal_mine, "ElixirMine": elixir_mine, "Academy": academy, "Market": market, "Shrine": shrine, "scaffold": scaffold}.items():
        save(name, 360, 360, *draw())
    save("island", 1090 + 2 * RIM[0], 1460 + 2 * RIM[1], *island())
    save("hills", 1600, 800, *hills())
    save("cloud", 300, 150, *cloud())


if __name__ == "__main__":
    main()
