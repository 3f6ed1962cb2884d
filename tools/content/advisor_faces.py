#!/usr/bin/env python3
"""Draws the advisors of the village and of the territory event: a head of common parts, and around it what makes each a
person of their own. The event's also have a crest for each rarity.

    tools/content/advisor_faces.py && git status assets/Pictures/Advisors
"""

from pathlib import Path

PICTURES = Path(__file__).resolve().parents[2] / "assets" / "Pictures" / "Advisors"

# In the light, and in the shade.
SKINS = {
    "rosy": ("#FAD0A8", "#E8AE84"),
    "pale": ("#FBE2D0", "#E6C0A8"),
    "tan": ("#EDB98A", "#D4966A"),
    "olive": ("#DDA877", "#BF865A"),
    "brown": ("#B97A50", "#985E3D"),
    "deep": ("#8F5B3C", "#734630"),
    "ice": ("#E4F1FC", "#BCD6EE"),
}
INK = "#3B2F2F"

HEADS = {
    "round": '<ellipse cx="64" cy="71" rx="29" ry="28" fill="{1}"/><ellipse cx="63" cy="68.5" rx="28" ry="27" fill="{0}"/>',
    "long": '<ellipse cx="64" cy="72" rx="26" ry="32" fill="{1}"/><ellipse cx="63" cy="69.5" rx="25" ry="31" fill="{0}"/>',
    "square": '<rect x="36" y="42" width="57" height="58" rx="23" fill="{1}"/><rect x="36" y="40" width="54" height="56" rx="22" fill="{0}"/>',
    "heart": '<path d="M36 62 Q36 41 64 41 Q92 41 92 62 Q92 84 64 101 Q36 84 36 62Z" fill="{1}"/>'
             '<path d="M36 61 Q36 40 63 40 Q90 40 90 61 Q90 82 63 98 Q36 82 36 61Z" fill="{0}"/>',
}

EYES = {
    "open": '<ellipse cx="53" cy="67" rx="3" ry="4" fill="{ink}"/><ellipse cx="75" cy="67" rx="3" ry="4" fill="{ink}"/>'
            '<circle cx="52" cy="65.4" r="1.1" fill="#FFFFFF"/><circle cx="74" cy="65.4" r="1.1" fill="#FFFFFF"/>',
    "happy": '<path d="M48 68 Q53 62 58 68 M70 68 Q75 62 80 68" fill="none" stroke="{ink}" stroke-width="3" stroke-linecap="round"/>',
    "dreaming": '<path d="M48 66 Q53 71 58 66 M70 66 Q75 71 80 66" fill="none" stroke="{ink}" stroke-width="2.8" stroke-linecap="round"/>',
    "lashes": '<ellipse cx="53" cy="67" rx="3.2" ry="4.2" fill="{ink}"/><ellipse cx="75" cy="67" rx="3.2" ry="4.2" fill="{ink}"/>'
              '<circle cx="52" cy="65.4" r="1.2" fill="#FFFFFF"/><circle cx="74" cy="65.4" r="1.2" fill="#FFFFFF"/>'
              '<path d="M50 64 L46 61.5 M78 64 L82 61.5" stroke="{ink}" stroke-width="2.2" stroke-linecap="round"/>',
    "wink": '<ellipse cx="53" cy="67" rx="3" ry="4" fill="{ink}"/><circle cx="52" cy="65.4" r="1.1" fill="#FFFFFF"/>'
            '<path d="M70 68 Q75 63 80 68" fill="none" stroke="{ink}" stroke-width="3" stroke-linecap="round"/>',
    "kohl": '<path d="M45 66 Q53 59 61 67 Q53 72 45 66Z M83 66 Q75 59 67 67 Q75 72 83 66Z" fill="#FFFFFF"/>'
            '<circle cx="53.5" cy="66.4" r="3.2" fill="{ink}"/><circle cx="74.5" cy="66.4" r="3.2" fill="{ink}"/>'
            '<path d="M61 67 Q53 58 45 66 L38 67 M67 67 Q75 58 83 66 L90 67" fill="none" stroke="{ink}" stroke-width="2.6" stroke-linecap="round"/>',
}

BROWS = {
    "soft": "M48 58.5 Q53 55 58 57.5 M70 57.5 Q75 55 80 58.5",
    "bold": "M46 60 L58 57 M82 60 L70 57",
    "stern": "M46 55.5 L59 59.5 M82 55.5 L69 59.5",
    "raised": "M47 58.5 Q52 55.5 58 58.5 M69 54.5 Q75 49.5 81 54",
    "kind": "M46 59.5 Q52 53.5 58 55.5 M70 55.5 Q76 53.5 82 59.5",
}

MOUTHS = {
    "smile": '<path d="M55 84 Q64 91 73 84" fill="none" stroke="#9C4A3C" stroke-width="3" stroke-linecap="round"/>',
    "laugh": '<path d="M54 82 H74 Q73 93 64 93 Q55 93 54 82Z" fill="#9C4A3C"/><path d="M56 82 H72 L71 85.5 H57Z" fill="#FFFFFF"/>',
    "smirk": '<path d="M56 86 Q66 88 73 82" fill="none" stroke="#9C4A3C" stroke-width="3" stroke-linecap="round"/>',
    "calm": '<path d="M58 85.5 Q64 88 70 85.5" fill="none" stroke="#9C4A3C" stroke-width="3" stroke-linecap="round"/>',
    "lips": '<path d="M56 84 Q60 81 64 83 Q68 81 72 84 Q64 91 56 84Z" fill="#C9473F"/>',
    "none": "",
}


def shoulders(color, shade):
    """A coat, lit from the left."""
    return (f'<path d="M14 128 Q15 102 45 96 H83 Q113 102 114 128Z" fill="{color}"/>'
            f'<path d="M83 96 Q113 102 114 128 H95 Q96 106 83 96Z" fill="{shade}"/>')


def person(skin, head, eyes, brows, brow_color, mouth, behind="", under_hat="", before="", nose="button", cheeks=.25, ears=True):
    light, shade = SKINS[skin]
    noses = {
        "button": f'<ellipse cx="64" cy="75.5" rx="4.6" ry="3.8" fill="{shade}"/>',
        "long": f'<path d="M63 64 Q59 76 61 79 Q65 81.5 69 78" fill="none" stroke="{shade}" stroke-width="3.6" stroke-linecap="round" stroke-linejoin="round"/>',
        "big": f'<ellipse cx="64" cy="75" rx="7.5" ry="6" fill="{shade}"/>',
    }
    parts = [behind]
    parts.append(f'<path d="M54 88 H74 V103 Q64 111 54 103Z" fill="{shade}"/>')
    if ears:
        parts.append(f'<circle cx="35.5" cy="70" r="6.5" fill="{shade}"/><circle cx="92" cy="70" r="6.5" fill="{shade}"/>')
    parts.append(HEADS[head].format(light, shade))
    parts.append(f'<circle cx="45" cy="77.5" r="5.5" fill="#F2644F" opacity="{cheeks}"/><circle cx="83" cy="77.5" r="5.5" fill="#F2644F" opacity="{cheeks}"/>')
    parts += [under_hat, EYES[eyes].format(ink=INK)]
    parts.append(f'<path d="{BROWS[brows]}" fill="none" stroke="{brow_color}" stroke-width="3.4" stroke-linecap="round"/>')
    parts += [MOUTHS[mouth], noses[nose], before]
    return "".join(parts)


ADVISORS = {
    # Brother Pim, who bakes for everybody and has eaten some of it.
    "monk": person(
        "rosy", "round", "happy", "soft", "#8A5A36", "laugh", cheeks=.4,
        behind=shoulders("#8A5F3F", "#6B4730") +
               '<path d="M20 112 Q18 84 42 88 H86 Q110 84 108 112 Q88 126 64 126 Q40 126 20 112Z" fill="#7A5236"/><path d="M34 108 Q34 94 46 94 H82 Q94 94 94 108 Q82 120 64 120 Q46 120 34 108Z" fill="#573A25"/>',
        under_hat='<path d="M34 72 Q26 50 40 44 Q38 52 43 56 Q41 64 34 72Z M93 72 Q101 50 88 44 Q90 52 85 56 Q87 64 93 72Z" fill="#8A5A36"/>'
                  '<path d="M40 44 Q36 56 46 55 Q64 49 82 55 Q92 56 88 44 Q64 38 40 44Z" fill="#A36E45"/>'
                  '<path d="M42 46 Q46 30 64 30 Q82 30 86 46 Q64 40 42 46Z" fill="#FAD0A8"/><path d="M50 38 Q55 34 62 34" fill="none" stroke="#FFFFFF" stroke-width="3.4" stroke-linecap="round" opacity=".7"/>',
        before='<path d="M50 97 Q64 106 78 97" fill="none" stroke="#E8AE84" stroke-width="3" stroke-linecap="round"/>'),
    # Fennick, older than the oaks that he talks to.
    "druid": person(
        "tan", "long", "open", "kind", "#E9EDDC", "none", nose="long",
        behind='<path d="M14 128 Q16 104 32 98 Q22 58 42 36 Q64 18 86 36 Q106 58 96 98 Q112 104 114 128Z" fill="#4E8F45"/>'
               '<path d="M96 98 Q112 104 114 128 H96 Q100 112 90 102 Q102 60 82 33 Q108 56 96 98Z" fill="#37702F"/>',
        under_hat='<path d="M38 60 Q38 42 64 40 Q90 42 90 60 Q80 50 64 50 Q48 50 38 60Z" fill="#E9EDDC"/>',
        before='<path d="M37 72 Q34 108 64 126 Q94 108 91 72 Q84 84 72 80 Q64 76 56 80 Q44 84 37 72Z" fill="#E9EDDC"/>'
               '<path d="M91 72 Q94 108 64 126 Q82 106 82 80 Q88 79 91 72Z" fill="#CDD6BC"/>'
               '<path d="M56 85.5 Q64 90 72 85.5" fill="none" stroke="#9C4A3C" stroke-width="3" stroke-linecap="round"/>'
               '<path d="M36 44 Q30 30 18 30 M28 33 Q28 24 22 20 M92 44 Q98 30 110 30 M100 33 Q100 24 106 20" fill="none" stroke="#8A5A36" stroke-width="4" stroke-linecap="round"/>'
               '<path d="M38 49 Q36 36 48 36 Q50 46 38 49Z M52 43 Q50 29 63 30 Q65 41 52 43Z M76 43 Q78 29 65 30 Q63 41 76 43Z M90 49 Q92 36 80 36 Q78 46 90 49Z" fill="#7CC24E"/>'
               '<circle cx="51" cy="45" r="3.4" fill="#F2644F"/><circle cx="77" cy="45" r="3.4" fill="#F2644F"/>'),
    # Tulla, who has never let anybody past without a greeting.
    "guard": person(
        "rosy", "square", "open", "bold", "#C9692F", "smirk",
        behind='<path d="M30 70 Q20 104 34 118 L44 110 Q36 92 42 70Z" fill="#D97C3A"/>' + shoulders("#3E7FC1", "#2C639C") +
               '<path d="M45 96 H83 L78 128 H50Z" fill="#FFC93C"/><path d="M64 102 L72 111 L64 121 L56 111Z" fill="#D9930D"/>',
        under_hat='<path d="M36 66 Q34 46 46 44 Q42 54 41 68Z M91 66 Q92 46 82 44 Q85 54 86 68Z" fill="#D97C3A"/>',
        before='<g fill="#C98A63"><circle cx="46" cy="73" r="1.3"/><circle cx="50" cy="76" r="1.3"/><circle cx="78" cy="76" r="1.3"/><circle cx="82" cy="73" r="1.3"/></g>'
               '<path d="M36 48 Q36 16 64 14 Q92 16 92 48Z" fill="#C3CCD6"/><path d="M80 20 Q92 28 92 48 H80 Q82 32 80 20Z" fill="#98A5B3"/>'
               '<path d="M61 14 H67 V48 H61Z" fill="#E3E9EF"/><rect x="24" y="43" width="80" height="11" rx="5.5" fill="#98A5B3"/>'
               '<rect x="24" y="43" width="80" height="7" rx="3.5" fill="#DCE3EA"/>'
               '<g fill="#98A5B3"><circle cx="36" cy="46.5" r="1.8"/><circle cx="50" cy="46.5" r="1.8"/><circle cx="78" cy="46.5" r="1.8"/><circle cx="92" cy="46.5" r="1.8"/></g>'),
    # Hroki, whose beard arrives first.
    "chieftain": person(
        "rosy", "square", "open", "stern", "#B5441E", "none", nose="big",
        behind=shoulders("#8A5A3C", "#6B432B") +
               '<path d="M14 116 Q18 92 44 92 Q64 110 84 92 Q110 92 114 116 Q104 108 98 116 Q90 106 82 115 Q72 108 64 118 Q56 108 46 115 Q38 106 30 116 Q24 108 14 116Z" fill="#D8CBB8"/>',
        under_hat='<path d="M33 72 Q26 36 50 32 Q64 24 80 32 Q102 36 94 72 Q88 62 86 52 Q64 44 42 52 Q40 62 33 72Z" fill="#D95B26"/>',
        before='<path d="M35 70 Q34 96 50 104 L46 122 L56 118 L64 124 L72 118 L82 122 L78 104 Q94 96 92 70 Q86 82 74 80 Q64 75 54 80 Q42 82 35 70Z" fill="#D95B26"/>'
               '<path d="M92 70 Q94 96 78 104 L82 122 L74 119 Q74 100 82 80 Q89 78 92 70Z" fill="#B5441E"/>'
               '<path d="M55 86 Q64 92 73 86" fill="none" stroke="#7C2F16" stroke-width="3.4" stroke-linecap="round"/>'
               '<rect x="45" y="107" width="11" height="5" rx="2.5" fill="#FFC93C"/><rect x="72" y="107" width="11" height="5" rx="2.5" fill="#FFC93C"/>'
               '<path d="M35 54 Q64 40 93 54 L92 47 Q64 33 36 47Z" fill="#6B432B"/><circle cx="64" cy="44" r="6.5" fill="#D9930D"/><circle cx="63" cy="43" r="5" fill="#FFC93C"/>'),
    # Quintus, who measures roads in poems.
    "roman": person(
        "olive", "long", "open", "raised", "#4A3226", "smirk", nose="long",
        behind=shoulders("#FFFFFF", "#DCD6E4") + '<path d="M30 100 Q62 104 92 128 H74 Q56 112 22 108Z" fill="#8E4BC0"/>',
        under_hat='<path d="M37 66 Q32 36 64 34 Q96 36 90 66 Q88 52 82 50 Q78 54 72 49 Q66 54 60 49 Q54 54 48 50 Q41 53 37 66Z" fill="#4A3226"/>',
        before='<g fill="#5FA33E"><path d="M31 62 Q26 50 34 46 Q40 54 31 62Z M33 50 Q32 38 42 37 Q45 47 33 50Z M43 41 Q45 29 56 31 Q55 42 43 41Z"/>'
               '<path d="M97 62 Q102 50 94 46 Q88 54 97 62Z M95 50 Q96 38 86 37 Q83 47 95 50Z M85 41 Q83 29 72 31 Q73 42 85 41Z"/></g>'
               '<path d="M32 58 Q36 36 60 34 M96 58 Q92 36 68 34" fill="none" stroke="#FFC93C" stroke-width="2.6" stroke-linecap="round"/>'),
    # Felix, who could sell you your own hat.
    "dealer": person(
        "pale", "heart", "wink", "raised", "#2E2A38", "smirk",
        behind=shoulders("#C4432F", "#9C3122") + '<path d="M46 96 H82 L64 124Z" fill="#FFF7E6"/>'
               '<path d="M64 106 L50 99 V114Z M64 106 L78 99 V114Z" fill="#2E2A38" stroke="#2E2A38" stroke-width="2" stroke-linejoin="round"/><circle cx="64" cy="106.5" r="3.8" fill="#FFC93C"/>',
        under_hat='<path d="M35 66 Q30 34 62 30 Q98 30 92 66 Q88 54 84 50 Q62 54 46 46 Q38 54 35 66Z" fill="#2E2A38"/>'
                  '<path d="M46 38 Q56 32 70 33" fill="none" stroke="#5A536C" stroke-width="3.4" stroke-linecap="round"/>',
        before='<path d="M33 52 Q64 38 95 52 L104 60 Q64 46 24 60Z" fill="#2E9A48" opacity=".85"/><path d="M33 52 Q64 38 95 52 L94 45 Q64 31 34 45Z" fill="#237A39"/>'
               '<path d="M63 80 Q55 77 50 81 M65 80 Q73 77 78 81" fill="none" stroke="#2E2A38" stroke-width="2.6" stroke-linecap="round"/>'),
    # Lysandra, who runs everywhere and waits for nobody.
    "spartan": person(
        "olive", "heart", "lashes", "stern", "#3A271D", "calm", ears=False,
        behind='<path d="M36 14 Q64 -8 96 16 Q118 40 112 92 Q104 60 92 44Z" fill="#E2452F"/><path d="M96 16 Q118 40 112 92 Q106 58 90 34Z" fill="#B7321F"/>' +
               shoulders("#C4432F", "#9C3122") + '<path d="M44 98 Q64 112 84 98 L80 112 Q64 124 48 112Z" fill="#E0A43A"/>',
        under_hat='<path d="M37 70 Q34 48 50 44 L46 60Z M91 70 Q94 48 78 44 L82 60Z" fill="#3A271D"/>',
        before='<path d="M31 84 Q26 24 64 18 Q102 24 97 84 L86 92 Q90 70 84 56 Q72 50 68 54 L67 66 H61 L60 54 Q56 50 44 56 Q38 70 42 92Z" fill="#E9B44C"/>'
               '<path d="M76 21 Q102 32 97 84 L86 92 Q90 70 84 56 L80 54 Q86 36 76 21Z" fill="#C08A2C"/>'
               '<path d="M42 34 Q50 25 62 24" fill="none" stroke="#FFE3A0" stroke-width="4" stroke-linecap="round"/>'),
    # Mirela, whose third eyebrow is growing back.
    "alchemist": person(
        "pale", "round", "open", "raised", "#6A3AA0", "laugh",
        behind='<path d="M28 76 Q12 52 28 44 Q18 24 40 26 Q44 6 62 16 Q80 2 88 22 Q110 20 102 42 Q118 54 100 76Z" fill="#9A5BD6"/>'
               '<path d="M88 22 Q110 20 102 42 Q118 54 100 76 H88 Q100 48 82 24Z" fill="#7A3FB5"/>' +
               shoulders("#FFF7E6", "#E5D8BE") + '<path d="M44 98 Q64 112 84 98 L88 128 H40Z" fill="#8A5A3C"/>',
        under_hat='<path d="M35 64 Q34 44 50 39 Q46 50 58 42 Q60 50 70 41 Q74 50 82 43 Q93 50 91 64 Q84 52 64 52 Q44 52 35 64Z" fill="#9A5BD6"/>',
        before='<path d="M34 47 Q64 36 94 47" fill="none" stroke="#6B432B" stroke-width="7"/>'
               '<circle cx="51" cy="40" r="12" fill="#D9930D"/><circle cx="77" cy="40" r="12" fill="#D9930D"/>'
               '<circle cx="51" cy="40" r="8.4" fill="#8FE0D2"/><circle cx="77" cy="40" r="8.4" fill="#8FE0D2"/>'
               '<path d="M46 39 Q48 34.5 53 34.5 M72 39 Q74 34.5 79 34.5" fill="none" stroke="#FFFFFF" stroke-width="2.6" stroke-linecap="round"/>'
               '<ellipse cx="84" cy="82" rx="5" ry="3" fill="#6B6470" opacity=".55" transform="rotate(-24 84 82)"/>'),
    # Odette, who remembers every promise, also the others'.
    "politician": person(
        "brown", "heart", "lashes", "soft", "#5C5560", "lips",
        behind='<path d="M30 88 Q18 40 48 28 Q64 20 82 28 Q110 40 98 88 Q84 96 64 96 Q44 96 30 88Z" fill="#C9C5CF"/><path d="M82 28 Q110 40 98 88 Q94 92 86 93 Q98 54 76 26Z" fill="#A39EAC"/>' +
               shoulders("#2F4C8C", "#22376A") + '<path d="M48 96 H80 L64 122Z" fill="#FFF7E6"/>',
        under_hat='<path d="M36 66 Q34 40 70 38 Q92 42 91 66 Q86 52 72 48 Q54 60 36 66Z" fill="#DAD6DF"/>',
        before='<g fill="#FFF7E6"><circle cx="50" cy="101" r="3.6"/><circle cx="57" cy="104.5" r="3.6"/><circle cx="64" cy="106" r="3.8"/><circle cx="71" cy="104.5" r="3.6"/><circle cx="78" cy="101" r="3.6"/></g>'
               '<circle cx="33" cy="80" r="3.4" fill="#FFF7E6"/><circle cx="94" cy="80" r="3.4" fill="#FFF7E6"/>'
               '<path d="M30 116 L27 128 L33 125 L38 128 L37 116Z" fill="#C4432F"/><circle cx="33.5" cy="111" r="8.5" fill="#F2644F"/><circle cx="33.5" cy="111" r="4.6" fill="#FFC93C"/>'),
    # Isvara, who is warmer than she looks.
    "snow_queen": person(
        "ice", "heart", "lashes", "soft", "#8FB4D8", "calm", cheeks=.16, ears=False,
        behind='<path d="M24 112 Q14 42 46 30 H82 Q114 42 104 112 Q84 100 64 100 Q44 100 24 112Z" fill="#F3FAFF"/><path d="M82 30 Q114 42 104 112 Q96 106 88 103 Q102 58 76 30Z" fill="#CBE2F5"/>' +
               shoulders("#6FB6E8", "#4A93CC") + '<path d="M40 96 L26 76 L52 92 H76 L102 76 L88 96 Q64 116 40 96Z" fill="#DDF0FC"/>',
        under_hat='<path d="M35 72 Q32 40 64 38 Q94 40 92 72 Q86 54 64 46 Q42 54 35 72Z" fill="#F3FAFF"/>',
        before='<path d="M38 46 L34 20 L48 34 L52 10 L64 28 L76 10 L80 34 L94 20 L90 46 Q64 34 38 46Z" fill="#A6DDF8"/>'
               '<path d="M76 10 L80 34 L94 20 L90 46 Q82 42 74 41Z" fill="#6FB6E8"/><path d="M64 24 L69 33 L64 42 L59 33Z" fill="#FFFFFF"/>'
               '<path d="M40 30 L42 38 M54 20 L55 30" stroke="#FFFFFF" stroke-width="2.6" stroke-linecap="round"/>'),
    # Captain Roval, late for every duel and forgiven each time.
    "musketeer": person(
        "rosy", "long", "open", "raised", "#6B3F22", "none", nose="long",
        behind='<path d="M32 98 Q24 60 40 52 H88 Q104 60 96 98 Q64 112 32 98Z" fill="#8A552E"/>' +
               shoulders("#3E7FC1", "#2C639C") + '<path d="M38 97 Q64 112 90 97 L98 114 L82 110 L76 122 L64 113 L52 122 L46 110 L30 114Z" fill="#FFFFFF"/>',
        before='<path d="M58 90 Q64 87 70 90 L64 108Z" fill="#6B3F22"/><path d="M64 81 Q54 80 46 73 Q48 86 58 85 Q62 85 64 82 Q66 85 70 85 Q80 86 82 73 Q74 80 64 81Z" fill="#6B3F22"/>'
               '<path d="M60 88 Q64 89.6 68 88" fill="none" stroke="#9C4A3C" stroke-width="2.6" stroke-linecap="round"/>'
               '<path d="M40 46 Q38 18 62 18 Q88 16 90 46Z" fill="#2F5FA0"/><path d="M78 22 Q90 28 90 46 H78 Q82 32 78 22Z" fill="#234A80"/>'
               '<path d="M8 40 Q30 62 64 54 Q98 62 122 34 Q96 50 64 44 Q34 50 8 40Z" fill="#2F5FA0"/><path d="M8 40 Q30 62 64 54 Q98 62 122 34 Q98 54 64 48 Q32 55 8 40Z" fill="#234A80"/>'
               '<path d="M82 42 Q74 20 92 10 Q110 2 122 16 Q110 14 112 22 Q104 20 104 28 Q96 26 96 34 Q88 34 82 42Z" fill="#FFFFFF"/><circle cx="82" cy="42" r="4.4" fill="#FFC93C"/>'),
    # Ada, who has lost her pencil. It is in her hair.
    "scientist": person(
        "deep", "round", "open", "soft", "#2B1D18", "smile",
        behind='<circle cx="64" cy="22" r="17" fill="#3A2620"/><path d="M70 6 Q82 12 81 24 Q78 36 68 38 Q78 24 70 6Z" fill="#2B1D18"/><path d="M28 32 L100 12" stroke="#FFC93C" stroke-width="6" stroke-linecap="round"/><path d="M98 12.6 L106 10.4" stroke="#3B2F2F" stroke-width="4" stroke-linecap="round"/>' +
               shoulders("#FFFFFF", "#D6E2EA") + '<path d="M48 96 H80 L64 120Z" fill="#35B8A6"/><path d="M46 96 L40 112 L62 128 L52 98Z M82 96 L88 112 L66 128 L76 98Z" fill="#EDF4F8"/>',
        under_hat='<path d="M35 66 Q32 36 64 34 Q96 36 92 66 Q90 50 78 46 Q64 56 50 46 Q38 50 35 66Z" fill="#3A2620"/>',
        before='<circle cx="52.5" cy="67" r="11" fill="#FFFFFF" fill-opacity=".22" stroke="#FFC93C" stroke-width="3"/><circle cx="75.5" cy="67" r="11" fill="#FFFFFF" fill-opacity=".22" stroke="#FFC93C" stroke-width="3"/>'
               '<path d="M63 65 Q64 63.5 65 65 M41.5 66 L35 64 M86.5 66 L93 64" fill="none" stroke="#FFC93C" stroke-width="3" stroke-linecap="round"/>'),
    # Maestro Lindow, who hears the sawmill in E flat.
    "composer": person(
        "pale", "long", "dreaming", "kind", "#D5D0DA", "smile", nose="long",
        behind='<path d="M28 92 Q8 84 20 66 Q6 50 24 40 Q22 20 44 24 Q60 8 78 22 Q102 16 104 40 Q122 50 108 66 Q120 84 100 92Z" fill="#F6F3F8"/>'
               '<path d="M78 22 Q102 16 104 40 Q122 50 108 66 Q120 84 100 92 H88 Q104 52 78 22Z" fill="#D5D0DA"/>' +
               shoulders("#7C2F4E", "#5C2038") + '<path d="M48 98 H80 L72 112 Q80 120 70 126 L64 116 L58 126 Q48 120 56 112Z" fill="#FFFFFF"/><path d="M64 102 L72 108 L64 114 L56 108Z" fill="#DCD6E4"/>',
        under_hat='<path d="M38 62 Q36 34 64 34 Q92 34 90 62 Q84 48 66 48 Q46 48 38 62Z" fill="#F6F3F8"/>',
        before='<path d="M104 96 V76 L118 72 V90" fill="none" stroke="#FFC93C" stroke-width="3.6" stroke-linecap="round" stroke-linejoin="round"/><ellipse cx="100" cy="97" rx="5" ry="4" fill="#FFC93C"/><ellipse cx="114" cy="91" rx="5" ry="4" fill="#FFC93C"/>'),
    # Tomas, who writes faster than people think.
    "scribe": person(
        "tan", "round", "open", "soft", "#7A4A22", "smile",
        behind=shoulders("#35A08F", "#267A6D") + '<path d="M44 96 Q64 112 84 96 L90 108 L64 120 L38 108Z" fill="#FFF7E6"/>',
        under_hat='<path d="M34 70 Q30 40 50 42 Q64 38 78 42 Q98 40 93 70 Q88 64 87 56 Q80 58 76 53 Q68 60 60 53 Q52 60 46 54 Q41 62 34 70Z" fill="#9C6230"/>',
        before='<path d="M26 44 Q24 18 62 16 Q104 14 102 42 Q104 52 64 46 Q28 52 26 44Z" fill="#2F6F8C"/><path d="M84 19 Q106 24 102 42 Q103 49 82 48 Q94 36 84 19Z" fill="#22546B"/>'
               '<path d="M38 28 Q46 21 58 21" fill="none" stroke="#5BA1BF" stroke-width="4" stroke-linecap="round"/>'
               '<path d="M90 76 L106 40 Q124 18 122 44 Q118 66 96 74Z" fill="#FFFFFF"/><path d="M90 78 L116 36" stroke="#C9C5CF" stroke-width="2.4" stroke-linecap="round"/>'
               '<path d="M42 82 Q47 79 51 83 Q52 88 46 87Z" fill="#3F5578"/><g fill="#BF865A"><circle cx="57" cy="78" r="1.2"/><circle cx="72" cy="78" r="1.2"/><circle cx="77" cy="75" r="1.2"/></g>'),
    # Empress Liora, who rules by raising one eyebrow, and rarely has to.
    "empress": person(
        "pale", "heart", "lashes", "raised", "#231B2A", "lips",
        behind='<ellipse cx="64" cy="24" rx="24" ry="19" fill="#2E2438"/><path d="M30 84 Q20 40 46 34 H82 Q108 40 98 84Z" fill="#2E2438"/><path d="M82 34 Q108 40 98 84 H90 Q98 54 82 34Z" fill="#1F1826"/>' +
               shoulders("#D23B3B", "#A32A2E") + '<path d="M42 96 L64 126 L86 96 L94 98 L70 128 H58 L34 98Z" fill="#FFC93C"/><path d="M50 96 H78 L64 116Z" fill="#FFF7E6"/>',
        under_hat='<path d="M35 66 Q34 38 64 38 Q94 38 92 66 Q86 50 64 42 Q42 50 35 66Z" fill="#2E2438"/>',
        before='<path d="M36 40 Q64 24 92 40 L88 28 L78 32 L74 14 L64 26 L54 14 L50 32 L40 28Z" fill="#FFC93C"/><path d="M74 14 L78 32 L88 28 L92 40 Q84 35 72 33Z" fill="#D9930D"/>'
               '<circle cx="64" cy="31" r="4.6" fill="#E2452F"/><circle cx="54" cy="14" r="3" fill="#FFE78F"/><circle cx="74" cy="14" r="3" fill="#FFE78F"/>'
               '<path d="M34 40 V62 M94 40 V62" stroke="#FFC93C" stroke-width="2.4"/><g fill="#E2452F"><circle cx="34" cy="50" r="3"/><circle cx="34" cy="63" r="4"/><circle cx="94" cy="50" r="3"/><circle cx="94" cy="63" r="4"/></g>'),
    # Rolf, who stands so still that birds discuss him.
    "halberdier": person(
        "tan", "square", "open", "bold", "#5B3A22", "none", nose="big",
        behind='<path d="M106 128 V20" stroke="#8A5A3C" stroke-width="6" stroke-linecap="round"/><path d="M106 4 L111 24 H101Z M100 26 Q84 28 84 46 Q94 46 100 42Z M112 28 L122 34 L112 40Z" fill="#C3CCD6"/>' +
               shoulders("#FFC93C", "#D9930D") + '<path d="M26 104 L34 128 H44 L40 98Z M56 98 L58 128 H70 L72 98Z M102 104 L94 128 H84 L88 98Z" fill="#3E6FC1"/>'
               '<path d="M36 98 Q40 90 48 94 Q56 90 64 95 Q72 90 80 94 Q88 90 92 98 Q88 106 80 102 Q72 107 64 103 Q56 107 48 102 Q40 106 36 98Z" fill="#FFFFFF"/>',
        before='<path d="M64 79 Q50 75 42 86 Q38 94 44 96 Q58 94 64 86 Q70 94 84 96 Q90 94 86 86 Q78 75 64 79Z" fill="#7A4E2E"/>'
               '<path d="M38 50 Q38 18 64 16 Q90 18 90 50Z" fill="#C3CCD6"/><path d="M78 21 Q90 28 90 50 H78 Q82 34 78 21Z" fill="#98A5B3"/>'
               '<path d="M56 50 Q58 20 64 6 Q70 20 72 50Z" fill="#E3E9EF"/><path d="M22 40 Q40 58 64 54 Q88 58 106 40 Q92 46 64 46 Q36 46 22 40Z" fill="#98A5B3"/><path d="M22 40 Q40 54 64 50 Q88 54 106 40 Q92 46 64 44 Q36 46 22 40Z" fill="#DCE3EA"/>'
               '<path d="M40 44 Q24 36 26 14 Q40 20 46 42Z" fill="#E2452F"/>'),
    # King Bramble, who waters his own roses.
    "king": person(
        "rosy", "round", "happy", "kind", "#A87B4F", "none", nose="big", cheeks=.42,
        behind=shoulders("#A3283A", "#7E1C2C") +
               '<path d="M18 122 Q22 96 46 94 Q64 110 82 94 Q106 96 110 122 Q98 104 64 112 Q30 104 18 122Z" fill="#FFFFFF"/><g fill="#3B2F2F"><path d="M34 102 l3 6 h-5Z M50 104 l3 6 h-5Z M78 104 l3 6 h-5Z M94 102 l3 6 h-5Z"/></g>',
        under_hat='<path d="M33 74 Q28 44 48 42 H80 Q100 44 94 74 Q88 66 86 52 H42 Q40 66 33 74Z" fill="#C79A68"/>',
        before='<path d="M34 72 Q30 96 42 98 Q42 110 54 106 Q58 118 66 109 Q76 116 78 105 Q90 106 87 96 Q98 92 92 72 Q84 84 74 80 Q64 76 54 80 Q42 84 34 72Z" fill="#C79A68"/>'
               '<path d="M92 72 Q98 92 87 96 Q90 106 78 105 Q77 112 71 112 Q80 96 82 81 Q89 79 92 72Z" fill="#A87B4F"/>'
               '<path d="M55 86 Q64 93 73 86" fill="none" stroke="#9C4A3C" stroke-width="3.4" stroke-linecap="round"/>'
               '<path d="M40 40 Q40 22 52 18 H76 Q88 22 88 40Z" fill="#C4384C"/>'
               '<path d="M34 50 L28 18 L46 34 L64 10 L82 34 L100 18 L94 50 Q64 40 34 50Z" fill="#FFC93C"/><path d="M82 34 L100 18 L94 50 Q86 47 78 46Z" fill="#D9930D"/>'
               '<circle cx="28" cy="17" r="4" fill="#FFE78F"/><circle cx="64" cy="9" r="4.6" fill="#FFE78F"/><circle cx="100" cy="17" r="4" fill="#FFE78F"/>'
               '<circle cx="64" cy="36" r="5" fill="#E2452F"/><circle cx="46" cy="41" r="3.6" fill="#58B9E3"/><circle cx="82" cy="41" r="3.6" fill="#58B9E3"/>'),
    # Sanuri, who planned the pyramids and still finds them a little pointed.
    "pharaoh": person(
        "brown", "heart", "kohl", "soft", "#3B2F2F", "calm", ears=False,
        behind='<path d="M22 108 Q16 40 40 28 H88 Q112 40 106 108 L86 114 H42Z" fill="#2F62B5"/>'
               '<path d="M25 60 L40 56 V64 L24 68Z M23 76 L42 72 V80 L22 84Z M22 92 L44 88 V96 L22 100Z M103 60 L88 56 V64 L104 68Z M105 76 L86 72 V80 L106 84Z M106 92 L84 88 V96 L106 100Z" fill="#FFC93C"/>' +
               shoulders("#B97A50", "#985E3D") + '<path d="M34 100 Q64 124 94 100 L104 112 Q64 142 24 112Z" fill="#FFC93C"/><path d="M36 108 Q64 128 92 108" fill="none" stroke="#35B8A6" stroke-width="5"/>',
        before='<path d="M32 62 Q28 24 64 20 Q100 24 96 62 Q88 46 64 44 Q40 46 32 62Z" fill="#2F62B5"/><path d="M52 22 Q50 32 48 46 L56 44.6 Q57 32 58 20.6Z M76 22 Q78 32 80 46 L72 44.6 Q71 32 70 20.6Z M37 36 Q35 44 35 56 L41 51 Q42 40 45 27Z M91 36 Q93 44 93 56 L87 51 Q86 40 83 27Z" fill="#FFC93C"/>'
               '<path d="M33 60 Q40 44 64 42 Q88 44 95 60 L95 52 Q86 37 64 35 Q42 37 33 52Z" fill="#FFC93C"/>'
               '<path d="M60 38 Q56 22 62 14 Q70 12 70 20 Q66 24 68 38Z" fill="#35B8A6"/><circle cx="65.5" cy="18" r="1.5" fill="#E2452F"/>'),
    # Those of the territory event.
    # Patrick, who draws maps.
    "patrick": person(
        "rosy", "round", "open", "soft", "#B5622B", "smile", cheeks=.35,
        behind=shoulders("#4F8F5A", "#376B41") +
               '<path d="M46 96 H82 L64 118Z" fill="#FFF7E6"/><path d="M22 128 L40 98 L48 104 L34 128Z" fill="#8A5A3C"/>',
        under_hat='<path d="M34 68 Q32 44 50 42 H78 Q96 44 93 68 Q90 58 84 54 H44 Q38 58 34 68Z" fill="#D97C3A"/>',
        before='<path d="M30 50 Q30 20 64 18 Q98 20 98 50 Q64 40 30 50Z" fill="#7FA65A"/><path d="M82 22 Q98 30 98 50 Q90 47 82 46 Q90 34 82 22Z" fill="#5F8442"/>'
               '<path d="M26 52 Q64 36 102 52 L100 45 Q64 30 28 45Z" fill="#5F8442"/><circle cx="64" cy="19" r="5" fill="#5F8442"/>'
               '<path d="M78 110 L112 96 L120 116 L86 130Z" fill="#FFF1C9"/><path d="M88 112 Q96 116 100 106 T112 108" fill="none" stroke="#E2452F" stroke-width="3" stroke-linecap="round" stroke-dasharray="1 6"/>'),
    # Finn, who knows the short cuts.
    "finn": person(
        "tan", "heart", "wink", "bold", "#5B3A22", "smirk",
        behind='<path d="M22 112 Q14 36 64 20 Q114 36 106 112Z" fill="#3F7A6E"/><path d="M78 24 Q114 42 106 112 H92 Q104 54 78 24Z" fill="#2B5A50"/>' + shoulders("#4D8F81", "#35695E"),
        under_hat='<path d="M37 64 Q36 40 64 38 Q92 40 91 64 Q80 44 64 52 Q48 44 37 64Z" fill="#7A4A22"/>',
        before='<path d="M31 78 Q26 34 64 30 Q102 34 97 78 Q96 48 64 42 Q32 48 31 78Z" fill="#4D8F81"/><path d="M76 32 Q102 40 97 78 Q96 54 78 45 Q86 38 76 32Z" fill="#35695E"/>'
               '<path d="M48 100 Q64 110 80 100" fill="none" stroke="#2B5A50" stroke-width="5" stroke-linecap="round"/><circle cx="64" cy="106" r="6.5" fill="#D9930D"/><circle cx="63" cy="105" r="5" fill="#FFC93C"/>'
               '<path d="M96 44 Q112 26 122 30 Q120 46 102 52Z" fill="#F2644F"/><path d="M98 50 L119 32" stroke="#C4432F" stroke-width="2.4" stroke-linecap="round"/>'),
    # Carol, who counts the stores.
    "carol": person(
        "deep", "round", "happy", "kind", "#2B1D18", "laugh",
        behind='<circle cx="92" cy="34" r="12" fill="#FF9F45"/><circle cx="104" cy="46" r="9" fill="#E0812A"/>' + shoulders("#F2B84B", "#CC8F28") +
               '<path d="M42 96 H86 L92 128 H36Z" fill="#FFF7E6"/><path d="M48 112 H80" stroke="#E5D8BE" stroke-width="4" stroke-linecap="round"/>',
        under_hat='<path d="M35 66 Q33 48 46 44 Q44 56 42 66Z M93 66 Q95 48 82 44 Q84 56 86 66Z" fill="#3A2620"/>',
        before='<path d="M32 58 Q28 22 64 20 Q100 22 96 58 Q82 42 64 42 Q46 42 32 58Z" fill="#FF9F45"/><path d="M80 24 Q100 32 96 58 Q90 50 82 46 Q90 34 80 24Z" fill="#E0812A"/>'
               '<g fill="#FFF7E6"><circle cx="46" cy="36" r="3.4"/><circle cx="60" cy="29" r="3.4"/><circle cx="74" cy="35" r="3.4"/><circle cx="88" cy="44" r="3"/></g>'
               '<circle cx="34" cy="84" r="4.6" fill="none" stroke="#FFC93C" stroke-width="3"/><circle cx="94" cy="84" r="4.6" fill="none" stroke="#FFC93C" stroke-width="3"/>'),
    # Diego, who rides ahead.
    "diego": person(
        "olive", "square", "open", "bold", "#2E2320", "none",
        behind=shoulders("#B23A48", "#872735") + '<path d="M46 96 H82 L64 122Z" fill="#FFF7E6"/><path d="M40 100 L60 112 L64 106 L68 112 L88 100 L80 120 L64 112 L48 120Z" fill="#FFC93C"/>',
        under_hat='<path d="M36 70 Q32 46 46 44 L44 66Z M91 70 Q95 46 82 44 L84 66Z" fill="#3A2A26"/>',
        before='<path d="M64 80 Q54 77 47 83 Q52 88 62 85 Q64 84 66 85 Q76 88 81 83 Q74 77 64 80Z" fill="#3A2A26"/><path d="M58 91 Q64 93.5 70 91" fill="none" stroke="#9C4A3C" stroke-width="3" stroke-linecap="round"/>'
               '<path d="M42 44 Q40 12 64 12 Q88 12 86 44Z" fill="#4A3A5E"/><path d="M76 15 Q88 22 86 44 H76 Q80 28 76 15Z" fill="#34284A"/>'
               '<path d="M4 48 Q22 36 64 38 Q106 36 124 48 Q104 58 64 55 Q24 58 4 48Z" fill="#4A3A5E"/><path d="M4 48 Q24 58 64 55 Q104 58 124 48 Q104 53 64 50 Q24 53 4 48Z" fill="#34284A"/>'
               '<path d="M42 40 Q64 33 86 40 V33 Q64 26 42 33Z" fill="#F2644F"/><g fill="#FFC93C"><circle cx="16" cy="55" r="3.4"/><circle cx="112" cy="55" r="3.4"/></g>'),
    # Minato, who thinks nine moves ahead.
    "minato": person(
        "pale", "long", "dreaming", "stern", "#23202B", "calm",
        behind='<path d="M60 8 H68 L72 30 H56Z" fill="#2E2A38"/><ellipse cx="64" cy="12" rx="13" ry="9" fill="#2E2A38"/><path d="M70 4 Q79 8 76 17 Q73 21 66 21 Q74 14 70 4Z" fill="#1F1C27"/><rect x="55" y="22" width="18" height="6" rx="3" fill="#E2452F"/>' +
               shoulders("#3E6FA8", "#2B4F7C") + '<path d="M42 97 L64 128 L86 97 L96 101 L70 134 H58 L32 101Z" fill="#FFF7E6"/><path d="M50 96 H78 L64 116Z" fill="#E6C0A8"/>',
        under_hat='<path d="M36 68 Q32 32 64 30 Q96 32 92 68 Q90 50 80 45 Q64 40 48 45 Q38 50 36 68Z" fill="#2E2A38"/><path d="M44 38 Q52 33 62 33" fill="none" stroke="#5A536C" stroke-width="3.4" stroke-linecap="round"/>',
        before='<path d="M60 96 Q64 112 68 96 Q64 99 60 96Z" fill="#2E2A38"/>'
               '<path d="M92 126 L84 96 Q104 84 122 96 L104 126Z" fill="#FFF1C9"/><path d="M98 126 L94 92 M100 126 L108 90 M94 126 L86 96 M103 126 L120 96" stroke="#D9930D" stroke-width="2.2"/><circle cx="103" cy="104" r="7" fill="#E2452F"/>'),
    # Sara, who knows it already.
    "sara": person(
        "brown", "heart", "lashes", "raised", "#3A1F2E", "lips",
        behind='<path d="M28 104 Q16 46 44 32 H84 Q112 46 100 104 Q82 94 64 94 Q46 94 28 104Z" fill="#6E2F55"/><path d="M84 32 Q112 46 100 104 Q94 100 88 98 Q100 56 78 30Z" fill="#521F3E"/>' +
               shoulders("#3B3357", "#282240") + '<path d="M44 97 Q64 114 84 97 L88 104 Q64 124 40 104Z" fill="#B66BF0"/>',
        under_hat='<path d="M35 68 Q32 38 68 36 Q94 38 92 68 Q88 52 76 46 Q56 60 35 68Z" fill="#6E2F55"/>',
        before='<circle cx="75.5" cy="67" r="10.5" fill="#FFFFFF" fill-opacity=".2" stroke="#FFC93C" stroke-width="3"/><path d="M85 72 Q92 88 86 104" fill="none" stroke="#FFC93C" stroke-width="2.2"/>'
               '<path d="M12 110 Q6 84 24 76 Q42 78 40 100 Q38 118 26 124 Q16 122 12 110Z" fill="#4FB66A"/><path d="M12 110 Q8 92 18 84 Q24 104 30 122 Q18 124 12 110Z" fill="#35904E"/><path d="M24 76 Q20 66 28 66 Q30 72 30 78Z" fill="#FFC93C"/>'
               '<path d="M38 86 Q48 87 45 98 Q40 97 37 93Z" fill="#FF9F45"/><circle cx="31" cy="87" r="4.4" fill="#FFFFFF"/><circle cx="32" cy="87" r="2.4" fill="#3B2F2F"/>'),
    # Niko, who won at sea.
    "niko": person(
        "rosy", "square", "open", "kind", "#F3F0F6", "none", nose="big", cheeks=.35,
        behind=shoulders("#24508F", "#183A6B") + '<path d="M54 97 H74 L78 128 H50Z" fill="#FFF7E6"/><g fill="#FFC93C"><circle cx="44" cy="112" r="3.4"/><circle cx="84" cy="112" r="3.4"/><circle cx="42" cy="123" r="3.4"/><circle cx="86" cy="123" r="3.4"/></g>'
               '<path d="M12 110 Q16 96 36 98 L32 110Z M116 110 Q112 96 92 98 L96 110Z" fill="#FFC93C"/><path d="M14 110 V118 M20 110 V119 M26 110 V118 M102 110 V118 M108 110 V119 M114 110 V118" stroke="#D9930D" stroke-width="3" stroke-linecap="round"/>',
        before='<path d="M34 70 Q30 100 48 102 Q64 112 80 102 Q98 100 93 70 Q88 84 76 81 Q64 76 52 81 Q40 84 34 70Z" fill="#F3F0F6"/><path d="M93 70 Q98 100 80 102 Q72 107 66 107 Q82 98 82 81 Q90 80 93 70Z" fill="#D5D0DA"/>'
               '<path d="M56 87 Q64 92 72 87" fill="none" stroke="#9C4A3C" stroke-width="3.2" stroke-linecap="round"/>'
               '<path d="M12 46 Q22 14 64 12 Q106 14 116 46 Q92 36 64 46 Q36 36 12 46Z" fill="#24508F"/><path d="M88 16 Q108 24 116 46 Q100 39 86 40 Q98 28 88 16Z" fill="#183A6B"/>'
               '<path d="M12 46 Q36 36 64 46 Q92 36 116 46 L114 52 Q92 43 64 53 Q36 43 14 52Z" fill="#FFC93C"/><circle cx="64" cy="29" r="8.5" fill="#FFFFFF"/><path d="M64 23 V35 M59 31 Q64 37 69 31 M61 26 H67" fill="none" stroke="#24508F" stroke-width="2.4" stroke-linecap="round"/>'),
}

# In the light, and in the shade. The rarer, the more stars.
CRESTS = {
    "common": ("#9AA7B5", "#76838F"),
    "uncommon": ("#5FB84F", "#41923A"),
    "rare": ("#3E93DB", "#2A70B0"),
    "epic": ("#A45BE0", "#7E3CB6"),
    "legendary": ("#FFB02E", "#D9840D"),
}


def crest(stars, color, shade):
    star = "M0 -9 L2.6 -3 L9 -2.6 L4 1.6 L5.7 8 L0 4.4 L-5.7 8 L-4 1.6 L-9 -2.6 L-2.6 -3Z"
    rows = {1: [(64, 62)], 2: [(52, 62), (76, 62)], 3: [(64, 48), (52, 70), (76, 70)], 4: [(52, 48), (76, 48), (52, 70), (76, 70)],
            5: [(44, 48), (64, 44), (84, 48), (53, 70), (75, 70)]}[stars]
    marks = "".join(f'<path d="{star}" transform="translate({x} {y})" fill="#FFFFFF"/>' for x, y in rows)
    return (f'<path d="M20 22 Q44 24 64 10 Q84 24 108 22 Q112 86 64 120 Q16 86 20 22Z" fill="#FFFFFF"/>'
            f'<path d="M27 29 Q46 30 64 19 Q82 30 101 29 Q103 82 64 111 Q25 82 27 29Z" fill="{color}"/>'
            f'<path d="M64 19 Q82 30 101 29 Q103 82 64 111Z" fill="{shade}"/>{marks}')


def main():
    PICTURES.mkdir(exist_ok=True)
    crests = {f"crest_{name}": crest(stars, *colors) for stars, (name, colors) in enumerate(CRESTS.items(), 1)}
    for name, drawing in (ADVISORS | crests).items():
        head = '<svg xmlns="http://www.w3.org/2000/svg" width="128" height="128" viewBox="0 0 128 128">'
        (PICTURES / f"{name}.svg").write_text(f"{head}\n{drawing.replace('/><', f'/>{chr(10)}<')}\n</svg>\n")


if __name__ == "__main__":
    main()
