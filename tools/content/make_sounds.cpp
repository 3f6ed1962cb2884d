// Makes every clip of assets/Sounds from the recipes below: make_sounds [FOLDER [NAME ...]]. Each run gives its files
// new serial numbers. So that git shows only what you have changed, name it: make_sounds assets/Sounds coins_spawn
#include <filesystem>

#include "Arguments.h"
#include "content/sounds/Music.h"

using namespace mapwright;

namespace {

struct Recipe {
    std::string name;
    double seconds;
    double loudness;  // of the loudest moment, in LUFS
    std::function<void(Clip&)> make;
    bool isLooping = false;
    int channels = 1;
    double room = 0.05;
    bool isMusic = false;
};

Recipe Music(std::string name, std::span<const Bar> bars, double beatsPerMinute, double loudness,
             std::function<void(Clip&)> make, int eighths = 8) {
    const double seconds = static_cast<double>(bars.size()) * eighths * 30 / beatsPerMinute + breath;
    return {std::move(name), seconds, loudness, std::move(make), false, 2, 0.08, true};
}

// Sounds that are heard often use notes that fit every chord of the music.
void Coin(Clip& clip, double start, std::string_view note, double volume = 1) {
    clip.Note(coin, start, 0.4, Pitch(note), Pitch(note), volume);
}
constexpr std::string_view coinNotes[] = {"G6", "A6", "C7", "E6"};

void Knock(Clip& clip, double start, double pitch, double volume = 1) {
    clip.Note(wood, start, 0.12, pitch, pitch * 0.9, volume);
    clip.Noise(start, 0.03, pitch * 4, pitch * 3, 1, volume * 0.4, 0.001);
}

// One stroke to and fro.
void Saw(Clip& clip, double start, double seconds, double volume = 1) {
    clip.Noise(start, seconds, 900, 1500, 0.6, 0.7 * volume, seconds * 0.3);
    clip.Noise(start + seconds, seconds, 1300, 800, 0.6, 0.5 * volume, seconds * 0.3);
}

void Whoosh(Clip& clip, double start, double seconds, double from, double to, double volume = 1) {
    clip.Noise(start, seconds, from, to, 0.5, volume, seconds * 0.4);
}

void Water(Clip& clip, int drops, double volume) {
    clip.Scatter(drops * 3, [&](double moment) { clip.Noise(moment, 0.5, 1400, 900, 0.8, volume * 0.4, 0.2); });
    clip.Scatter(drops, [&](double moment) {
        const double pitch = clip.Random(500, 1300);
        clip.Note(air, moment, 0.09, pitch, pitch * 1.5, volume * clip.Random(0.1, 0.35));
    });
}

void Wind(Clip& clip, int gusts, double pitch, double volume) {
    clip.Scatter(gusts, [&](double t) { clip.Noise(t, 1.8, pitch, pitch * 1.4, 0.9, volume, 0.9); });
}

void Bird(Clip& clip, double start, double pitch, double volume) {
    const int calls = static_cast<int>(clip.Random(2, 5));
    for (int i = 0; i < calls; ++i) clip.Note(air, start + 0.12 * i, 0.1, pitch, pitch * clip.Random(1.1, 1.3), volume);
}

// Work comes in bouts of some strokes at a person's pace, with rests between: no two alike, and never in time with the
// music.
void Work(Clip& clip, int bouts, int mostStrokes, double secondsOfStroke, const std::function<void(double)>& stroke) {
    clip.Scatter(bouts, [&](double t) {
        const double strokes = clip.Random(1, mostStrokes + 1);
        for (int i = 0; i + 1 <= strokes; ++i) stroke(t), t += secondsOfStroke * clip.Random(0.8, 1.25);
    });
}

const std::vector<Recipe> recipes = {
    // The interface
    {"click", 0.09, -27, [](Clip& c) { Knock(c, 0, 620); }},
    {"click_action", 0.16, -25, [](Clip& c) { Knock(c, 0, 520), c.Note(wood, 0.03, 0.12, 784, 784, 0.7); }},
    {"refused", 0.32, -24,
     [](Clip& c) { c.Tune(wood, "E5 C5", 0.11, 0.18, 1), c.Tune(string, "E4 C4", 0.11, 0.16, 0.5); }},
    {"submenu_open", 0.35, -25, [](Clip& c) { Whoosh(c, 0, 0.2, 500, 1600), c.Tune(wood, "G4 D5", 0.06, 0.2, 0.4); }},
    {"small_popup", 0.25, -25,
     [](Clip& c) { c.Note(air, 0, 0.09, 420, 840, 1), c.Tune(wood, "E5", 0.1, 0.18, 0.5, 0.06); }},
    {"buy_upgrade", 0.7, -21,
     [](Clip& c) { Coin(c, 0, "G6", 0.4), c.Tune(wood, "C5 E5 G5 C6", 0.07, 0.35, 0.9, 0.05); }},
    {"upgrade", 0.8, -21,
     [](Clip& c) { c.Tune(wood, "G4 C5 E5 G5", 0.08, 0.4, 0.9), c.Tune(bell, "C6", 0.1, 0.5, 0.3, 0.3); }},
    {"item_upgrade", 1.1, -20,
     [](Clip& c) { c.Tune(bell, "C5 E5 G5 C6+E6", 0.09, 0.7, 0.6), Whoosh(c, 0, 0.4, 600, 3000, 0.3); }},
    {"item_description", 0.3, -24, [](Clip& c) { c.Tune(wood, "A4 E5", 0.07, 0.2, 0.7); }},
    {"goal_reached", 0.9, -24,
     [](Clip& c) { c.Tune(bell, "G5 C6 G6", 0.08, 0.6, 0.6), c.Tune(wood, "C5+E5", 0.1, 0.4, 0.5); }},
    {"x2_speed", 0.9, -20,
     [](Clip& c) { c.Tune(string, "E5 G5 B5 E6", 0.06, 0.4, 0.9), Whoosh(c, 0, 0.5, 400, 3200, 0.5); }},
    {"x2_profit", 0.9, -20,
     [](Clip& c) {
         for (int i = 0; auto note : {"C6", "E6", "G6", "A6", "C7"}) Coin(c, 0.08 * i++, note, 0.7);
     }},

    // The map
    {"cell_open", 0.45, -24, [](Clip& c) { c.Tune(wood, "C5 G5", 0.06, 0.25, 1), c.Note(air, 0, 0.1, 262, 523, 0.5); }},
    {"cell_open_building", 0.9, -22.5,
     [](Clip& c) {
         for (int i = 0; i < 3; ++i) Knock(c, 0.09 * i, 300 + 60 * i);
         c.Tune(wood, "C5+E5+G5", 0.1, 0.5, 0.7, 0.3);
     }},
    {"cell_open_port", 1.2, -21,
     [](Clip& c) { Knock(c, 0, 420), c.Tune(horn, "C4+G4", 0.1, 0.6, 0.35, 0.04), Whoosh(c, 0, 0.9, 500, 1200, 0.6); }},
    {"hex_won", 0.9, -22.5,
     [](Clip& c) { c.Tune(horn, "G4 C5+E5", 0.11, 0.5, 0.5), c.Tune(wood, "G5 C6", 0.11, 0.3, 0.5); }},
    {"hex_lost", 0.9, -22, [](Clip& c) { Knock(c, 0, 210), c.Tune(horn, "E4 C4+A3", 0.14, 0.5, 0.55, 0.05); }},
    {"hex_taken", 0.4, -24, [](Clip& c) { Knock(c, 0, 480, 0.8), c.Tune(wood, "G5 D5", 0.07, 0.2, 0.6, 0.05); }},
    {"zone_unlock", 1.5, -20,
     [](Clip& c) { c.Tune(string, "C4 G4 C5 E5 G5", 0.09, 0.9, 0.7), c.Tune(bell, "C6+G6", 0.1, 0.9, 0.3, 0.45); }},
    {"rocket_launch", 3.2, -13.5,
     [](Clip& c) {
         c.Noise(0, 3.1, 140, 320, 1, 1, 0.4), c.Noise(0.3, 2.8, 300, 1500, 0.8, 0.6, 1.1);
         c.Scatter(50,
                   [&](double t) { c.Noise(t * 0.7, 0.03, c.Random(600, 2200), 600, 1, c.Random(0.1, 0.3), 0.002); });
         c.Press(0.4);
     }},
    {"rocket_flight", 3.2, -19,
     [](Clip& c) { Whoosh(c, 0, 3.1, 350, 900, 0.7), c.Tune(air, "G4 C5 D5 E5 G5 A5", 0.4, 0.7, 0.3, 0.3); }},
    {"level_unlock", 2.4, -14.5,
     [](Clip& c) {
         c.Tune(horn, "G4 C5 E5 C5+E5+G5 - - -", 0.13, 0.5, 0.5), c.Tune(string, "C3+G3+C4", 0.1, 1.6, 0.6, 0.39);
         c.Tune(bell, "C6 E6 G6 C7", 0.09, 1.2, 0.3, 0.5);
         c.Press(0.4);
     }},
    {"line_select", 0.15, -25, [](Clip& c) { c.Note(wood, 0, 0.13, 698, 784, 1); }},
    {"line_set", 0.3, -23, [](Clip& c) { c.Tune(wood, "E5 B5", 0.06, 0.2, 0.9), Knock(c, 0.06, 380, 0.5); }},
    {"line_remove", 0.35, -22,
     [](Clip& c) { c.Noise(0, 0.04, 3200, 1400, 1, 0.8, 0.001), c.Note(string, 0.01, 0.3, 523, 196, 1); }},
    {"railroad_station", 1.4, -18,
     [](Clip& c) {
         for (double start : {0.0, 0.35})
             c.Tune(horn, "F4+A4+D5", 0.1, start ? 0.8 : 0.25, 0.5, start), Whoosh(c, start, 0.3, 2500, 2000, 0.15);
     }},
    {"raid_horn", 1.7, -19,
     [](Clip& c) {
         c.Tune(horn, "D3+D4 A3+A4 - -", 0.28, 0.35, 0.6);
         for (double start : {0.0, 0.28, 0.7, 0.84, 0.98}) c.Note(wood, start, 0.3, 190, 120, 1);
     }},
    {"raid_spear", 0.35, -23,
     [](Clip& c) {
         c.Noise(0, 0.09, 3800, 1500, 0.4, 0.8, 0.02), Knock(c, 0.07, 640), c.Note(string, 0.08, 0.26, 392, 330, 0.6);
     }},
    {"raid_shot", 0.35, -23,
     [](Clip& c) { c.Noise(0, 0.22, 2600, 500, 1, 1, 0.001), c.Note(wood, 0, 0.15, 380, 160, 0.5); }},
    {"raid_fall", 0.5, -23, [](Clip& c) { c.Note(air, 0, 0.22, 622, 330, 0.5), Knock(c, 0.22, 300); }},
    {"building_repair", 1.2, -21,
     [](Clip& c) {
         c.Noise(0, 0.45, 4200, 2200, 1, 0.4, 0.02);
         for (double start : {0.1, 0.25, 0.4}) Knock(c, start, 300 + 200 * start);
         c.Tune(bell, "G5 C6", 0.1, 0.5, 0.4, 0.55);
     }},
    {"building_upgrade", 0.9, -20,
     [](Clip& c) { Knock(c, 0, 260), Knock(c, 0.13, 300), c.Tune(wood, "G4 C5 E5", 0.07, 0.4, 0.8, 0.25); }},
    {"building_upgrade_city", 1.3, -19,
     [](Clip& c) { c.Tune(wood, "C5 E5 G5 C6", 0.08, 0.5, 0.8), c.Tune(bell, "E6+G6", 0.1, 0.8, 0.3, 0.35); }},

    // Buildings at work, by what they work with
    {"building_sawmill_out", 0.35, -25, [](Clip& c) { Knock(c, 0, 560), Knock(c, 0.08, 490, 0.7); }},
    {"building_wood_factory_out", 0.45, -25, [](Clip& c) { Knock(c, 0, 430), c.Tune(bell, "A5", 0.1, 0.3, 0.3, 0.1); }},
    {"building_forest_loop", 11, -24,
     [](Clip& c) {
         Wind(c, 50, 500, 0.25), c.Scatter(5, [&](double t) { Bird(c, t, c.Random(2100, 2900), 0.3); });
         Work(c, 3, 3, 0.7, [&](double t) { Knock(c, t, c.Random(330, 370), 0.5); });
     },
     true},
    {"building_sawmill_loop", 10, -24,
     [](Clip& c) {
         Work(c, 4, 5, 0.46, [&](double t) { Saw(c, t, 0.2, c.Random(0.6, 1)); });
         Work(c, 2, 2, 0.3, [&](double t) { Knock(c, t, 310, 0.5); });
     },
     true},
    {"building_wood_factory_loop", 11, -24,
     [](Clip& c) {
         Work(c, 5, 4, 0.55, [&](double t) {
             Knock(c, t, c.Random(230, 280), 0.7), c.Noise(t + 0.2, 0.25, 1500, 900, 0.7, 0.4, 0.05);
         });
         c.Scatter(3, [&](double t) { c.Noise(t, 0.7, 4200, 3000, 1, 0.25, 0.03); });
     },
     true},
    {"building_stone_loop", 10, -24,
     [](Clip& c) {
         Work(c, 5, 4, 0.62, [&](double t) {
             c.Noise(t, 0.05, 3600, 2400, 0.5, 0.8, 0.001), c.Note(wood, t, 0.1, 1180, 1120, 0.35);
             c.Scatter(1, [&](double) { c.Noise(t + 0.12, 0.25, 900, 600, 1, 0.35, 0.02); });
         });
         c.Scatter(2, [&](double t) { c.Noise(t, 1.1, 700, 450, 1, 0.5, 0.15); });
     },
     true},
    {"building_field_loop", 11, -24,
     [](Clip& c) {
         Wind(c, 40, 900, 0.2), Work(c, 4, 3, 0.95, [&](double t) { c.Noise(t, 0.4, 2200, 4200, 0.7, 0.6, 0.18); });
         c.Scatter(2, [&](double t) { Bird(c, t, c.Random(3000, 3400), 0.12); });
     },
     true},
    {"building_animals_loop", 12, -24,
     [](Clip& c) {
         c.Scatter(9, [&](double t) { c.Noise(t, 0.35, 2600, 1800, 1, 0.25, 0.1); });
         Work(c, 5, 3, 0.5, [&](double t) { c.Note(bell, t, 0.35, 784, 784, c.Random(0.1, 0.25)); });
         for (double t : {2.6, 8.3}) c.Note(horn, t, 0.55, 196, 220, 0.3), c.Note(horn, t + 0.5, 0.7, 220, 175, 0.3);
     },
     true},
    {"building_water_loop", 10, -24,
     [](Clip& c) {
         Water(c, 14, 0.6), Work(c, 3, 2, 0.8, [&](double t) { c.Noise(t, 0.5, 900, 2400, 0.9, 0.7, 0.04); });
     },
     true},
    {"building_kitchen_loop", 11, -24,
     [](Clip& c) {
         c.Scatter(30, [&](double t) { c.Noise(t, 0.7, 5200, 4600, 1, c.Random(0.03, 0.11), 0.3); });
         Work(c, 3, 6, 0.21, [&](double t) { Knock(c, t, 480, c.Random(0.3, 0.5)); });
         c.Scatter(3, [&](double t) { c.Note(bell, t, 0.3, 1568, 1568, 0.12); });
     },
     true},
    {"building_cloth_loop", 10, -24,
     [](Clip& c) {
         Work(c, 4, 4, 0.7, [&](double t) {
             c.Noise(t, 0.3, 1800, 2800, 0.6, 0.4, 0.12), Knock(c, t + 0.3, 420, 0.45), Knock(c, t + 0.42, 360, 0.3);
         });
     },
     true},
    {"building_paper_loop", 11, -24,
     [](Clip& c) {
         Work(c, 5, 3, 0.5, [&](double t) { c.Noise(t, 0.2, 3000, 5200, 1, 0.6, 0.06); });
         Work(c, 3, 2, 0.9, [&](double t) { c.Noise(t, 0.12, 1400, 700, 1, 0.6, 0.01), Knock(c, t, 260, 0.5); });
     },
     true},
    {"building_energy_loop", 11, -24,
     [](Clip& c) {
         Work(c, 4, 3, 1.25, [&](double t) { c.Noise(t, 0.9, 320, 620, 0.8, 1, 0.35), Knock(c, t + 0.8, 290, 0.3); });
         c.Scatter(16, [&](double t) { c.Noise(t, 0.9, 1000, 800, 1, 0.2, 0.4); });
     },
     true},
    {"ship_loop", 9, -24,
     [](Clip& c) {
         c.Scatter(5, [&](double t) { c.Noise(t, 2.4, 450, 900, 0.8, 1, 1); });
         Water(c, 14, 0.4);
     },
     true},

    // Coins, crystals and rewards
    {"city_spawn_coins", 0.45, -22, [](Clip& c) { Coin(c, 0, "E6"); }},
    {"coins_sold_1", 0.45, -22, [](Clip& c) { Coin(c, 0, "G6"); }},
    {"coins_sold_2", 0.45, -22, [](Clip& c) { Coin(c, 0, "A6"); }},
    {"coins_sold_3", 0.45, -22, [](Clip& c) { Coin(c, 0, "C7"); }},
    {"coins_spawn", 0.7, -22,
     [](Clip& c) {
         for (int i = 0; i < 6; ++i) Coin(c, 0.06 * i + c.Random(0, 0.02), coinNotes[i % 4], 0.7);
     }},
    {"coins_collect_single", 0.4, -23, [](Clip& c) { Coin(c, 0, "C7"); }},
    {"coins_collect_loop", 1, -26,
     [](Clip& c) {
         for (int i = 0; i < 10; ++i) Coin(c, 0.1 * i, coinNotes[i % 4], 0.8);
     },
     true},
    {"gems_spawn", 0.9, -22, [](Clip& c) { c.Tune(bell, "E6 B6 G6 E7", 0.06, 0.5, 0.6); }},
    {"gems_collect_single", 0.6, -23, [](Clip& c) { c.Tune(bell, "G6+D7", 0.05, 0.45, 0.8); }},
    {"currency_fly", 0.4, -26, [](Clip& c) { Whoosh(c, 0, 0.35, 700, 2600); }},
    // The three bounces match those of the chest on the screen.
    {"chest_drop", 0.9, -21,
     [](Clip& c) {
         for (auto [start, volume] : {std::pair{0.2, 1.0}, {0.43, 0.5}, {0.54, 0.25}})
             Knock(c, start, 440, volume), c.Noise(start, 0.12, 1300, 700, 1, 0.6 * volume, 0.002);
     }},
    {"chest_open", 1.5, -20,
     [](Clip& c) {
         Knock(c, 0, 180), c.Note(string, 0.08, 0.3, 150, 230, 0.4),
             c.Tune(bell, "C5 G5 C6 E6 G6", 0.07, 0.8, 0.5, 0.3), Whoosh(c, 0.25, 0.7, 900, 4000, 0.25);
     }},
    {"card_fly_from_chest", 0.45, -23,
     [](Clip& c) { Whoosh(c, 0, 0.3, 500, 2400), c.Tune(wood, "G5", 0.1, 0.2, 0.4, 0.2); }},
    {"card_rotation", 0.3, -24, [](Clip& c) { Whoosh(c, 0, 0.14, 1200, 2400), Knock(c, 0.13, 700, 0.5); }},
    {"reward_card_show", 0.7, -22,
     [](Clip& c) { Whoosh(c, 0, 0.2, 800, 2000, 0.5), c.Tune(bell, "E5+B5", 0.1, 0.5, 0.6, 0.02); }},
    {"item_card_open", 0.8, -22, [](Clip& c) { c.Tune(bell, "G5 C6 E6", 0.07, 0.5, 0.6); }},
    {"card_charge", 1.5, -24,
     [](Clip& c) {
         c.Noise(0, 1.5, 500, 4200, 0.25, 0.6, 1.2);
         const char* scale[] = {"C5", "D5", "E5", "G5", "A5", "C6", "D6", "E6", "G6", "A6", "C7", "D7", "E7", "G7"};
         for (int i = 0; i < 14; ++i)
             c.Note(bell, 1.4 * std::sqrt(i / 14.0), 0.2, Pitch(scale[i]), Pitch(scale[i]), 0.08 + 0.015 * i);
     }},
    {"card_rare", 1.1, -21,
     [](Clip& c) { c.Tune(string, "C4+G4 E5+G5", 0.1, 0.8, 0.5), c.Tune(bell, "G6", 0.1, 0.7, 0.3, 0.24); }},
    {"card_epic", 1.6, -20,
     [](Clip& c) {
         Knock(c, 0, 110), c.Tune(horn, "G3+D4 C4+E4+G4 - - -", 0.14, 0.3, 0.3),
             c.Tune(bell, "G6 E6 G6 C7", 0.08, 0.8, 0.3, 0.26);
     }},
    {"card_legendary", 2.6, -16.5,
     [](Clip& c) {
         Knock(c, 0, 160), Whoosh(c, 0, 1.2, 4000, 1500, 0.3);
         c.Tune(horn, "C4+G4 C4+G4 C4+G4 F4+A4 - G4+B4 - C4+G4+C5+E5 - - - - - - -", 0.12, 0.16, 0.3);
         c.Tune(bell, "C6 E6 G6 C7 G6 C7 E7", 0.07, 1, 0.3, 0.84);
     }},
    {"advisor_card_open", 1.2, -21,
     [](Clip& c) { c.Tune(horn, "C4+E4+G4", 0.1, 0.7, 0.3), c.Tune(bell, "C6 E6 G6", 0.08, 0.7, 0.4, 0.15); }},

    // The village and the events
    {"fire", 9, -23,
     [](Clip& c) {
         c.Scatter(54, [&](double t) { c.Noise(t, 0.9, 420, 320, 1, 0.5, 0.4); }), c.Scatter(100, [&](double t) {
             c.Noise(t, 0.02, c.Random(1500, 4000), 1500, 1, c.Random(0.1, 0.7), 0.001);
         });
     },
     true},
    {"fountain", 8, -21, [](Clip& c) { Water(c, 96, 1); }, true},
    {"hub_crystal_mine", 9, -21,
     [](Clip& c) {
         c.Scatter(10, [&](double t) { Knock(c, t, 420, 0.5), c.Note(bell, t + 0.02, 0.9, 1568, 1568, 0.3); }),
             c.Scatter(20, [&](double t) { c.Noise(t, 1.5, 400, 400, 1, 0.2, 0.7); });
     },
     true},
    {"hub_elixir_mine", 8, -21,
     [](Clip& c) {
         c.Scatter(48, [&](double t) {
             double p = c.Random(280, 620);
             c.Note(air, t, 0.16, p, p * 1.9, 0.6);
         });
     },
     true},
    {"hub_portal", 8, -21,
     [](Clip& c) {
         for (int i = 0; i < 4; ++i) c.Tune(air, i % 2 ? "D4+A4+E5" : "C4+G4+D5", 0.1, 3.5, 0.4, 2.0 * i);
         c.Scatter(8, [&](double t) { c.Note(bell, t, 1, Pitch("A6"), Pitch("C7"), 0.06); });
     },
     true},
    {"hub_summon_start", 2, -21,
     [](Clip& c) {
         Whoosh(c, 0, 1.2, 300, 3500, 0.7), c.Tune(air, "C4+G4 D4+A4 E4+B4", 0.3, 0.9, 0.35),
             c.Tune(bell, "E6+B6", 0.1, 0.9, 0.5, 1.05);
     }},
    {"ct_roullete", 3, -21,
     [](Clip& c) {
         Whoosh(c, 0, 2.1, 180, 1400, 0.25);
         for (int reel = 0; auto note : {"E6", "G6", "C7"}) {
             const double pan = 0.5 * (reel - 1), start = 0.1 * reel, landing = start + 2.26;
             for (int symbol = 1; symbol <= 30; ++symbol)  // ever faster, as they pass
                 c.Note(wood, start + 2 * std::sqrt(symbol / 30.0), 0.05, 820 + 60 * reel, 800, 0.22, pan);
             Knock(c, landing, 170 + 30 * reel), c.Note(bell, landing, 0.4, Pitch(note), Pitch(note), 0.3, pan);
             ++reel;
         }
     }},
    {"lost_treasures_stone_shuffle", 0.6, -23,
     [](Clip& c) { c.Scatter(7, [&](double t) { Knock(c, t * 0.75, c.Random(420, 640), c.Random(0.4, 1)); }); }},
    {"lost_treasures_stone_break", 0.7, -21,
     [](Clip& c) {
         Knock(c, 0, 230), c.Noise(0, 0.35, 1800, 500, 1, 1, 0.002),
             c.Scatter(6, [&](double t) { Knock(c, 0.1 + t * 0.5, c.Random(350, 700), 0.25); });
     }},

    // In the background: music, or the sounds of nature
    Music("music_tune", tune, tunePace, -14.8, Tune),
    Music("music_flutes", flutes, flutePace, -15, Flutes),
    Music("music_evening", evening, eveningPace, -15.5, Evening),
    Music("music_stars", stars, starsPace, -16.5, Stars),
    Music("music_market", market, marketPace, -14.8, Market),
    Music("music_waltz", waltz, waltzPace, -15, Waltz, 6),
    {"background_ambient", 24, -20,
     [](Clip& c) {
         c.Scatter(75, [&](double t) { c.Noise(t, 2.5, 380, 520, 0.9, 0.3, 1.2, c.Random(-0.7, 0.7)); });
         c.Scatter(9, [&](double t) {
             const double pan = c.Random(-0.8, 0.8);
             for (int i = 0; i < 4; ++i) c.Note(air, t + 0.13 * i, 0.1, 2600 - 90 * i, 3100, 0.12, pan);
         });
     },
     true, 2},
};

}  // namespace

int main(int count, char** words) {
    Arguments arguments(count, words);
    const std::filesystem::path folder = arguments.NextFolder().value_or("assets/Sounds");
    const auto wanted = arguments.Choose(recipes, &Recipe::name);
    for (auto& recipe : wanted) {
        Clip clip(recipe.seconds, recipe.isLooping);
        recipe.make(clip);
        clip.Room(recipe.room);
        if (recipe.isMusic) clip.Press(0.5), clip.FadeOut(breath);
        const auto path = (folder / (recipe.name + ".ogg")).string();
        if (!clip.Write(path, recipe.loudness, recipe.channels))
            return fmt::print(stderr, "{} can't be written\n", path), 1;
        fmt::print("{}\n", path);
    }
}
