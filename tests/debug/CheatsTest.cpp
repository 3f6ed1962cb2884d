#include "debug/console/Cheats.h"

#include <gtest/gtest.h>

#include "engine/flow/Loop.h"

using namespace mapwright;

namespace {

struct ConsoleScript : testing::Test {
    ConsoleScript() {
        cheats.Add("Game",
                   {{"Set", cheat::Input([this](int value) { number = value; }), "set"},
                    {"Set Coins", cheat::Currency([this] { return number; }, [this](int value) { number = value; },
                                                  [this](int way) { return number += way * 50; })},
                    {"Is on", cheat::Toggle(false, [this](bool on) { number = on; })},
                    {"Boost", cheat::Slider(1, 100, 1, [this](int value) { number = value; })},
                    {"Language", cheat::Dropdown({"English", "Ukrainian"}, [this](std::string name) { text = name; })},
                    {"Look up", cheat::Selector("none", [this](int way) { return LookUp(way); })},
                    {"Refuse", cheat::Button([] { throw Commands::Error("there is nothing to refuse"); })}});
    }
    Flow<std::string> LookUp(int way) {
        if (way < 0) co_await looked.Next();
        text = "looked up";
        co_return text;
    }

    int number = 30;
    std::string text;
    Event<> looked;
    Commands commands;
    Scope scene;
    Cheats cheats{commands, scene};
};

TEST_F(ConsoleScript, UsesEveryKindOfRowByItsPath) {
    const std::pair<const char*, const char*> lines[] = {
        {"cheat Game/Set 7", ""},
        {"cheat Game/Set Coins", "7"},
        {"cheat Game/Set Coins +", "57"},
        {"set 12", ""},
        {"cheat Game/Set Coins -", "-38"},
        {"cheat Game/Look up +", "looked up"},
        {"cheat Game/Is on 1", ""},
        {"cheat Game/Set Coins", "1"},
        {"cheat Game/Language Ukrainian", ""},
    };
    for (auto& [line, answer] : lines) EXPECT_EQ(commands.Run(line), answer) << line;
    EXPECT_EQ(text, "Ukrainian");
    EXPECT_EQ(commands.Run("cheat Game/Look up -"), "Load");
    looked.Raise();
    EXPECT_EQ(commands.Run("cheat Game/Look up"), "looked up");
}

TEST_F(ConsoleScript, SaysWhatIsWrongAndChangesNothing) {
    const std::pair<const char*, const char*> lines[] = {
        {"cheat Game/Set many", "a number that fits"},
        {"set 99999999999", "a number that fits"},
        {"cheat Game/Boost 101", "from 1 to 100"},
        {"cheat Game/Language Latin", "English, Ukrainian"},
        {"cheat Game/Is on maybe", "0 or 1"},
        {"cheat Game/Refuse", "nothing to refuse"},
        {"cheat Game/Look up here", "takes no \"here\""},
        {"cheat Game/Nobody", "no such cheat"},
    };
    for (auto& [line, reason] : lines) try {
            commands.Run(line);
            ADD_FAILURE() << line;
        } catch (const Commands::Error& error) {
            EXPECT_NE(std::string(error.what()).find(reason), std::string::npos) << error.what();
        }
    EXPECT_EQ(number, 30);
    EXPECT_EQ(text, "");
}

}  // namespace
