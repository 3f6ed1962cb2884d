// Makes every clip of assets/Sounds from the recipes below: make_sounds [FOLDER]
#include <filesystem>

#include "sounds/Clip.h"

using namespace mapwright;

namespace {

struct Recipe {
    std::string name;
    double seconds;
    double peak;  // how loud the loudest moment is, from 0 to 1
    std::function<void(Clip&)> make;
    bool isLooping = false;
    int channels = 1;
    double room = 0.05;
};

void Coin(Clip& clip, double start, double pitch, double volume = 1) {
    clip.Note(coin, start, 0.05, pitch * 0.75, pitch * 0.75, volume * 0.6);
    clip.Note(coin, start + 0.045, 0.35, pitch, pitch, volume);
}

void Knock(Clip& clip, double start, double pitch, double volume = 1) {
    clip.Note(wood, start, 0.12, pitch, pitch * 0.9, volume);
    clip.Noise(start, 0.03, pitch * 4, pitch * 3, 1, volume * 0.4, 0.001);
}

void Saw(Clip& clip, double start, double seconds) {
    clip.Noise(start, seconds, 900, 1500, 0.6, 0.7, seconds * 0.3);
    clip.Noise(start + seconds, seconds, 1300, 800, 0.6, 0.5, seconds * 0.3);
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

// Sixteen bars of four beats, each a line of eighths, over a bass and held chords.
void Music(Clip& clip) {
    constexpr double eighth = 60.0 / 92 / 2;
    const char* chords[] = {"C4+E4+G4", "A3+C4+E4", "F3+A3+C4", "G3+B3+D4", "C4+E4+G4", "E3+G3+B3",
                            "F3+A3+C4", "G3+B3+D4", "A3+C4+E4", "F3+A3+C4", "C4+E4+G4", "G3+B3+D4",
                            "A3+C4+E4", "F3+A3+C4", "G3+B3+D4", "C4+E4+G4"};
    const char* basses[] = {"C3", "A2", "F2", "G2", "C3", "E2", "F2", "G2",
                            "A2", "F2", "C3", "G2", "A2", "F2", "G2", "C3"};
    const char* melody[] = {"G4 . C5 . E5 . D5 C5", "A4 - . C5 E5 - D5 .", "C5 . A4 . C5 . D5 E5", "D5 - - - . . . .",
                            "G4 . C5 . E5 . G5 E5", "G5 - E5 . B4 - . .",  "A4 . C5 . F5 . E5 C5", "D5 - - . B4 . G4 .",
                            "E5 . E5 D5 C5 . A4 .", "C5 - . A4 C5 D5 . .", "E5 . G5 . E5 . C5 .",  "D5 - - - G4 . . .",
                            "A4 . C5 E5 . D5 C5 .", "A5 - G5 . F5 - C5 .", "B4 . D5 . G5 . F5 D5", "C5 - - - . . . ."};
    for (int bar = 0; bar < 16; ++bar) {
        const double start = bar * 8 * eighth;
        clip.Tune(air, chords[bar], eighth, 8.6 * eighth, 0.11, start, 0.25);
        clip.Tune(string, fmt::format("{0} . . {0} . . {0} .", basses[bar]), eighth, 0.9, 0.4, start, -0.1);
        clip.Tune(wood, melody[bar], eighth, 0.7, 0.5, start, 0.1);
        clip.Tune(bell, bar % 4 == 3 ? ". . . . G6 . E6 D6" : ". . . . . . . .", eighth, 1.2, 0.07, start, -0.4);
        for (int beat = 0; beat < 8; ++beat)
            clip.Noise(start + beat * eighth, 0.05, 6000, 5000, 1, beat % 2 ? 0.1 : 0.04, 0.002, 0.3);
    }
}

const std::vector<Recipe> recipes = {
    // The interface
    {"click", 0.09, 0.5, [](Clip& c) { Knock(c, 0, 620); }},
    {"click_action", 0.16, 0.6, [](Clip& c) { Knock(c, 0, 520), c.Note(wood, 0.03, 0.12, 780, 780, 0.7); }},
    {"submenu_open", 0.35, 0.35,
     [](Clip& c) { Whoosh(c, 0, 0.2, 500, 1600), c.Tune(wood, "G4 D5", 0.06, 0.2, 0.4, 0.05); }},
    {"small_popup", 0.25, 0.4,
     [](Clip& c) { c.Note(air, 0, 0.09, 420, 840, 1), c.Tune(wood, "E5", 0.1, 0.18, 0.5, 0.06); }},
    {"buy_upgrade", 0.7, 0.6,
     [](Clip& c) { Coin(c, 0, 1500, 0.5), c.Tune(wood, "C5 E5 G5 C6", 0.07, 0.35, 0.9, 0.05); }},
    {"upgrade", 0.8, 0.6,
     [](Clip& c) { c.Tune(wood, "G4 C5 E5 G5", 0.08, 0.4, 0.9), c.Tune(bell, "C6", 0.1, 0.5, 0.3, 0.3); }},
    {"item_upgrade", 1.1, 0.6,
     [](Clip& c) { c.Tune(bell, "C5 E5 G5 C6+E6", 0.09, 0.7, 0.6), Whoosh(c, 0, 0.4, 600, 3000, 0.3); }},
    {"item_description", 0.3, 0.4, [](Clip& c) { c.Tune(wood, "A4 E5", 0.07, 0.2, 0.7); }},
    {"x2_speed", 0.9, 0.6,
     [](Clip& c) { Whoosh(c, 0, 0.5, 400, 3200, 0.7), c.Tune(string, "E5 G5 B5 E6", 0.06, 0.4, 0.7, 0.15); }},
    {"x2_profit", 0.9, 0.6,
     [](Clip& c) {
         for (int i = 0; i < 5; ++i) Coin(c, 0.08 * i, 1200 + 160 * i, 0.7);
     }},

    // The map
    {"cell_open", 0.45, 0.6,
     [](Clip& c) { c.Note(air, 0, 0.1, 260, 520, 1), c.Tune(wood, "C5 G5", 0.06, 0.25, 0.8, 0.07); }},
    {"cell_open_building", 0.9, 0.65,
     [](Clip& c) {
         for (int i = 0; i < 3; ++i) Knock(c, 0.09 * i, 300 + 60 * i);
         c.Tune(wood, "C5+E5+G5", 0.1, 0.5, 0.7, 0.3);
     }},
    {"cell_open_port", 1.2, 0.6,
     [](Clip& c) { Whoosh(c, 0, 0.7, 500, 1200, 0.8), c.Tune(horn, "C4+G4", 0.1, 0.6, 0.35, 0.25); }},
    {"hex_won", 0.9, 0.55,
     [](Clip& c) { Whoosh(c, 0, 0.25, 500, 2400, 0.4), c.Tune(horn, "G4 C5+E5", 0.11, 0.5, 0.5, 0.1); }},
    {"hex_lost", 0.9, 0.55, [](Clip& c) { Knock(c, 0, 210), c.Tune(horn, "E4 D#4+G3", 0.14, 0.5, 0.55, 0.08); }},
    {"hex_taken", 0.4, 0.35, [](Clip& c) { Knock(c, 0, 240, 0.8), c.Tune(wood, "G4 D4", 0.07, 0.2, 0.6, 0.05); }},
    {"zone_unlock", 1.5, 0.7,
     [](Clip& c) { c.Tune(string, "C4 G4 C5 E5 G5", 0.09, 0.9, 0.7), c.Tune(bell, "C6+G6", 0.1, 0.9, 0.3, 0.45); }},
    {"rocket_launch", 3.2, 0.8,
     [](Clip& c) {
         c.Noise(0, 3.1, 70, 190, 1, 1, 0.5), c.Noise(0.4, 2.7, 300, 1500, 0.8, 0.45, 1.1);
         c.Scatter(50,
                   [&](double t) { c.Noise(t * 0.7, 0.03, c.Random(600, 2200), 600, 1, c.Random(0.1, 0.3), 0.002); });
     }},
    {"rocket_flight", 3.2, 0.5,
     [](Clip& c) { Whoosh(c, 0, 3.1, 350, 900, 0.7), c.Tune(air, "G4 C5 D5 E5 G5 A5", 0.4, 0.7, 0.3, 0.3); }},
    {"level_unlock", 2.4, 0.75,
     [](Clip& c) {
         c.Tune(horn, "G4 C5 E5 C5+E5+G5 - - -", 0.13, 0.5, 0.5), c.Tune(string, "C3+G3+C4", 0.1, 1.6, 0.6, 0.39);
         c.Tune(bell, "C6 E6 G6 C7", 0.09, 1.2, 0.3, 0.5);
     }},
    {"line_select", 0.15, 0.4, [](Clip& c) { c.Note(wood, 0, 0.13, 700, 760, 1); }},
    {"line_set", 0.3, 0.5, [](Clip& c) { c.Tune(wood, "E5 B5", 0.06, 0.2, 0.9), Knock(c, 0.06, 380, 0.5); }},
    {"line_remove", 0.25, 0.45, [](Clip& c) { c.Note(string, 0, 0.22, 520, 240, 1); }},
    {"railroad_station", 1.4, 0.5,
     [](Clip& c) {
         for (double start : {0.0, 0.35})
             c.Tune(horn, "F4+A4+D5", 0.1, start ? 0.8 : 0.25, 0.5, start), Whoosh(c, start, 0.3, 2500, 2000, 0.15);
     }},
    {"raid_horn", 1.7, 0.55,
     [](Clip& c) {
         c.Tune(horn, "D3+D4 A3+A4 - -", 0.28, 0.35, 0.6);
         for (double start : {0.0, 0.28, 0.7, 0.84, 0.98}) c.Note(wood, start, 0.3, 95, 60, 1);
     }},
    {"raid_spear", 0.3, 0.45, [](Clip& c) { Knock(c, 0, 170), c.Note(string, 0.02, 0.25, 120, 105, 0.4); }},
    {"raid_shot", 0.35, 0.45,
     [](Clip& c) { c.Noise(0, 0.22, 2600, 250, 1, 1, 0.001), c.Note(wood, 0, 0.15, 190, 70, 0.5); }},
    {"raid_fall", 0.5, 0.4, [](Clip& c) { c.Note(air, 0, 0.22, 620, 240, 0.5), Knock(c, 0.22, 120); }},
    {"building_repair", 1.2, 0.6,
     [](Clip& c) {
         c.Noise(0, 0.45, 4200, 2200, 1, 0.4, 0.02);
         for (double start : {0.1, 0.25, 0.4}) Knock(c, start, 300 + 200 * start);
         c.Tune(bell, "G5 C6", 0.1, 0.5, 0.4, 0.55);
     }},
    {"building_upgrade", 0.9, 0.6,
     [](Clip& c) { Knock(c, 0, 260), Knock(c, 0.13, 300), c.Tune(wood, "G4 C5 E5", 0.07, 0.4, 0.8, 0.25); }},
    {"building_upgrade_city", 1.3, 0.65,
     [](Clip& c) { c.Tune(wood, "C5 E5 G5 C6", 0.08, 0.5, 0.8), c.Tune(bell, "E6+G6", 0.1, 0.8, 0.3, 0.35); }},
    {"building_sawmill_out", 0.35, 0.4, [](Clip& c) { Knock(c, 0, 330), Knock(c, 0.08, 290, 0.7); }},
    {"building_wood_factory_out", 0.45, 0.4, [](Clip& c) { Knock(c, 0, 240), c.Note(bell, 0.1, 0.3, 900, 900, 0.4); }},
    {"building_forest_loop", 8, 0.3,
     [](Clip& c) {
         c.Scatter(40, [&](double t) { c.Noise(t, 1.6, 500, 700, 0.9, 0.25, 0.8); });
         c.Scatter(9, [&](double t) {
             for (int i = 0; i < 3; ++i) c.Note(air, t + 0.11 * i, 0.1, 2300 + 150 * i, 2900, 0.35);
         });
     },
     true},
    {"building_sawmill_loop", 4, 0.35,
     [](Clip& c) {
         for (int i = 0; i < 8; ++i) Saw(c, 0.5 * i, 0.22);
     },
     true},
    {"building_wood_factory_loop", 4, 0.35,
     [](Clip& c) {
         for (int i = 0; i < 8; ++i)
             Knock(c, 0.5 * i, i % 4 ? 210 : 260), c.Noise(0.5 * i + 0.25, 0.2, 700, 500, 0.7, 0.25, 0.05);
     },
     true},
    {"ship_loop", 6, 0.35,
     [](Clip& c) {
         for (int i = 0; i < 3; ++i) c.Noise(2 * i, 2.4, 350, 800, 0.8, 1, 1);
         Water(c, 10, 0.4);
     },
     true},

    // Coins, crystals and rewards
    {"city_spawn_coins", 0.45, 0.4, [](Clip& c) { Coin(c, 0, 1250); }},
    {"city_spawn_coins_new", 0.5, 0.4, [](Clip& c) { Coin(c, 0, 1400), Coin(c, 0.06, 1750, 0.5); }},
    {"coins_spawn", 0.7, 0.45,
     [](Clip& c) { c.Scatter(6, [&](double t) { Coin(c, t * 0.5, c.Random(1100, 1900), 0.7); }); }},
    {"coins_collect_single", 0.4, 0.4, [](Clip& c) { Coin(c, 0, 1650); }},
    {"coins_collect_loop", 1, 0.35,
     [](Clip& c) {
         for (int i = 0; i < 10; ++i) Coin(c, 0.1 * i, c.Random(1400, 1800), 0.8);
     },
     true},
    {"gems_spawn", 0.9, 0.45, [](Clip& c) { c.Tune(bell, "E6 B6 G6 E7", 0.06, 0.5, 0.6); }},
    {"gems_collect_single", 0.6, 0.4, [](Clip& c) { c.Tune(bell, "G6 D7", 0.05, 0.45, 0.8); }},
    {"currency_fly", 0.4, 0.3, [](Clip& c) { Whoosh(c, 0, 0.35, 700, 2600); }},
    {"chest_open", 1.5, 0.65,
     [](Clip& c) {
         Knock(c, 0, 180), c.Note(string, 0.08, 0.3, 150, 230, 0.4),
             c.Tune(bell, "C5 G5 C6 E6 G6", 0.07, 0.8, 0.5, 0.3), Whoosh(c, 0.25, 0.7, 900, 4000, 0.25);
     }},
    {"card_fly_from_chest", 0.45, 0.45,
     [](Clip& c) { Whoosh(c, 0, 0.3, 500, 2400), c.Tune(wood, "G5", 0.1, 0.2, 0.4, 0.2); }},
    {"card_rotation", 0.3, 0.4, [](Clip& c) { Whoosh(c, 0, 0.14, 1200, 2400), Knock(c, 0.13, 700, 0.5); }},
    {"reward_card_show", 0.7, 0.5,
     [](Clip& c) { Whoosh(c, 0, 0.2, 800, 2000, 0.5), c.Tune(bell, "E5+B5", 0.1, 0.5, 0.6, 0.12); }},
    {"item_card_open", 0.8, 0.55, [](Clip& c) { c.Tune(bell, "G5 C6 E6", 0.07, 0.5, 0.6); }},
    {"card_charge", 1.5, 0.35,
     [](Clip& c) {
         c.Noise(0, 1.5, 500, 4200, 0.25, 0.6, 1.2);
         for (int i = 0; i < 14; ++i) {
             const double pitch = Pitch("C5") * std::pow(2, i / 7.0);
             c.Note(bell, 1.4 * std::sqrt(i / 14.0), 0.2, pitch, pitch, 0.08 + 0.015 * i);
         }
     }},
    {"card_rare", 1.1, 0.5,
     [](Clip& c) { c.Tune(string, "C4+G4 E5+G5", 0.1, 0.8, 0.5), c.Tune(bell, "G6", 0.1, 0.7, 0.3, 0.24); }},
    {"card_epic", 1.6, 0.6,
     [](Clip& c) {
         Knock(c, 0, 110), c.Tune(horn, "G3+D4 C4+E4+G4 - - -", 0.14, 0.3, 0.3),
             c.Tune(bell, "G6 E6 G6 C7", 0.08, 0.8, 0.3, 0.26);
     }},
    {"card_legendary", 2.6, 0.7,
     [](Clip& c) {
         Knock(c, 0, 80), Whoosh(c, 0, 1.2, 4000, 1500, 0.3);
         c.Tune(horn, "C4+G4 C4+G4 C4+G4 F4+A4 - G4+B4 - C4+G4+C5+E5 - - - - - - -", 0.12, 0.16, 0.3);
         c.Tune(bell, "C6 E6 G6 C7 G6 C7 E7", 0.07, 1, 0.3, 0.84);
     }},
    {"advisor_card_open", 1.2, 0.6,
     [](Clip& c) { c.Tune(horn, "C4+E4+G4", 0.1, 0.7, 0.3), c.Tune(bell, "C6 E6 G6", 0.08, 0.7, 0.4, 0.15); }},

    // The village and the events
    {"fire", 5, 0.3,
     [](Clip& c) {
         c.Scatter(30, [&](double t) { c.Noise(t, 0.9, 260, 200, 1, 0.5, 0.4); }), c.Scatter(60, [&](double t) {
             c.Noise(t, 0.02, c.Random(1500, 4000), 1500, 1, c.Random(0.1, 0.7), 0.001);
         });
     },
     true},
    {"fountain", 5, 0.3, [](Clip& c) { Water(c, 60, 1); }, true},
    {"hub_crystal_mine", 5, 0.3,
     [](Clip& c) {
         c.Scatter(7, [&](double t) { Knock(c, t, 420, 0.5), c.Note(bell, t + 0.02, 0.9, 1500, 1500, 0.3); }),
             c.Scatter(12, [&](double t) { c.Noise(t, 1.5, 250, 250, 1, 0.2, 0.7); });
     },
     true},
    {"hub_elixir_mine", 5, 0.3,
     [](Clip& c) {
         c.Scatter(30, [&](double t) {
             double p = c.Random(180, 420);
             c.Note(air, t, 0.16, p, p * 1.9, 0.6);
         });
     },
     true},
    {"hub_portal", 6, 0.3,
     [](Clip& c) {
         for (int i = 0; i < 3; ++i) c.Tune(air, i % 2 ? "D4+A4+E5" : "C4+G4+D5", 0.1, 3.5, 0.4, 2.0 * i);
         c.Scatter(10, [&](double t) { c.Note(bell, t, 1, c.Random(1800, 2600), 2200, 0.06); });
     },
     true},
    {"hub_summon_start", 2, 0.6,
     [](Clip& c) {
         Whoosh(c, 0, 1.2, 300, 3500, 0.7), c.Tune(air, "C4+G4 D4+A4 E4+B4", 0.3, 0.9, 0.35),
             c.Tune(bell, "E6+B6", 0.1, 0.9, 0.5, 1.05);
     }},
    {"ct_roullete", 3, 0.5,
     [](Clip& c) {
         Whoosh(c, 0, 2.1, 180, 1400, 0.25);
         for (int reel = 0; reel < 3; ++reel) {
             const double pan = 0.5 * (reel - 1), start = 0.1 * reel, landing = start + 2.26;
             for (int symbol = 1; symbol <= 30; ++symbol)  // ever faster, as they pass
                 c.Note(wood, start + 2 * std::sqrt(symbol / 30.0), 0.05, 820 + 60 * reel, 800, 0.22, pan);
             Knock(c, landing, 170 + 30 * reel),
                 c.Note(bell, landing, 0.4, 1320 + 330 * reel, 1320 + 330 * reel, 0.3, pan);
         }
     }},
    {"lost_treasures_stone_shuffle", 0.6, 0.45,
     [](Clip& c) { c.Scatter(7, [&](double t) { Knock(c, t * 0.75, c.Random(140, 260), c.Random(0.4, 1)); }); }},
    {"lost_treasures_stone_break", 0.7, 0.6,
     [](Clip& c) {
         Knock(c, 0, 130), c.Noise(0, 0.35, 1800, 300, 1, 1, 0.002),
             c.Scatter(6, [&](double t) { Knock(c, 0.1 + t * 0.5, c.Random(250, 600), 0.25); });
     }},

    // What plays all the time
    {"background_music", 16 * 4 * 60.0 / 92, 0.6, Music, true, 2, 0.07},
    {"background_ambient", 16, 0.25,
     [](Clip& c) {
         c.Scatter(50, [&](double t) { c.Noise(t, 2.5, 380, 520, 0.9, 0.3, 1.2, c.Random(-0.7, 0.7)); });
         c.Scatter(8, [&](double t) {
             const double pan = c.Random(-0.8, 0.8);
             for (int i = 0; i < 4; ++i) c.Note(air, t + 0.13 * i, 0.1, 2600 - 90 * i, 3100, 0.12, pan);
         });
     },
     true, 2},
};

}  // namespace

int main(int argc, char** argv) {
    const std::filesystem::path folder = argc > 1 ? argv[1] : "assets/Sounds";
    std::filesystem::create_directories(folder);
    for (auto& recipe : recipes) {
        Clip clip(recipe.seconds, recipe.isLooping);
        recipe.make(clip);
        clip.Room(recipe.room);
        const auto path = (folder / (recipe.name + ".ogg")).string();
        if (!clip.Write(path, recipe.peak, recipe.channels))
            return fmt::print(stderr, "{} can't be written\n", path), 1;
        fmt::print("{}\n", path);
    }
}
