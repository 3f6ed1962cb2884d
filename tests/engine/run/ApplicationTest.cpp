#include <SDL.h>
#include <dlfcn.h>
#include <unistd.h>

#include <csignal>
#include <fstream>
#include <sstream>

#include "HeadlessApplication.h"
#include "engine/base/Time.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/device/Clipboard.h"
#include "engine/run/Driver.h"
#include "engine/run/Tester.h"

// Replaces the system's function, so that a test can make it fail as if there were too many processes.
static bool isFull = false;
pid_t fork() noexcept {
    static const auto system = reinterpret_cast<pid_t (*)()>(dlsym(RTLD_NEXT, "fork"));
    return isFull ? -1 : system();
}

using namespace mapwright;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

struct ApplicationTest : testing::Test {
    HeadlessApplication application;
};

// Notes its end in the diary.
struct Witness {
    explicit Witness(std::vector<std::string>& diary) : diary(diary) {}
    ~Witness() { diary.push_back("map's services end"); }
    std::vector<std::string>& diary;
};

TEST_F(ApplicationTest, ClosingTheTerminalEndsTheGameProperly) {
    std::signal(SIGHUP, SIG_DFL);  // whatever started the tests may ignore it
    bool hasLeft = false;
    auto saving = application.device.LastChanceToSave.Connect([&] { hasLeft = true; });
    auto hangUp = application.loop.On(StepPhase::Tick, [] { std::raise(SIGHUP); });
    application.Run();
    EXPECT_TRUE(hasLeft);
}

TEST(Keyboard, WhatWasCopiedIsPastedWhateverLetterIsInThePlaceOfV) {
    SDL_InitSubSystem(SDL_INIT_EVENTS);
    SetClipboardText("copied");
    for (auto [letter, text] : {std::pair<SDL_Keycode, const char*>(SDLK_v, "v"), {0x43C, "м"}})
        for (auto [held, expected] : {std::pair(KMOD_NONE, text), {KMOD_LCTRL, "copied"}}) {
            HeadlessApplication application;
            std::string typed;
            const auto typing = application.input.TextTyped.Connect([&](std::string_view more) { typed += more; });
            const auto leaving = application.loop.On(StepPhase::LateTick, [&] { application.Quit(); });
            SDL_SetModState(held);
            SDL_Event key{.key = {.type = SDL_KEYDOWN, .keysym = {SDL_SCANCODE_V, letter, Uint16(held), 0}}};
            SDL_Event input{.text = {.type = SDL_TEXTINPUT}};
            SDL_strlcpy(input.text.text, text, sizeof input.text.text);
            SDL_PushEvent(&key);
            SDL_PushEvent(&input);
            application.Run();
            EXPECT_EQ(typed, expected);
        }
    SDL_SetModState(KMOD_NONE);
    SDL_QuitSubSystem(SDL_INIT_EVENTS);
}

TEST_F(ApplicationTest, ASceneLoadsAheadAndBeginsWhenThoseBeforeHaveEnded) {
    std::vector<std::string> diary;
    auto& scenes = application.scenes;
    scenes.Register("Map", {.prepare =
                                [&](Scene& scene) {
                                    scene.container.Give(diary);
                                    scene.container.Bind<Witness>();
                                    return []() -> Flow<> { co_return; }();
                                },
                            .begin =
                                [&](Scene& scene) {
                                    scene.container.Get<Witness>();
                                    diary.push_back("map begins");
                                }});
    scenes.Register("Event", {.prepare =
                                  [&](Scene&) {
                                      return [](auto& lines) -> Flow<> {
                                          co_await Frames(3);
                                          lines.push_back("event is ready");
                                      }(diary);
                                  },
                              .begin = [&](Scene&) { diary.push_back("event begins"); }});
    scenes.Show("Map");
    application.loop.Run(0.1f);
    EXPECT_EQ(scenes.Active()->name, "Map");

    auto load = scenes.Load("Event", SceneMode::Replacing);
    EXPECT_FALSE(load->IsReady());
    application.loop.Run(1);
    EXPECT_TRUE(load->IsReady());
    EXPECT_EQ(scenes.Active()->name, "Map");
    load->Allow();
    application.loop.Step();
    EXPECT_EQ(scenes.Find("Map"), nullptr);
    EXPECT_THAT(diary, ElementsAre("map begins", "event is ready", "map's services end", "event begins"));

    Scope scope;
    auto unloading = scope.Start(scenes.Unload("Event"));
    application.loop.Step();
    application.loop.Step();
    EXPECT_TRUE(unloading.IsOver());
    EXPECT_EQ(application.stage.Root().Children().size(), 0u);
}

TEST_F(ApplicationTest, TheBackgroundTakesFingersAwayAndNoSteps) {
    Tester tester(application);
    std::vector<std::string> diary;
    Scope scope;
    scope.Add(application.device.Paused.Connect([&](bool paused) { diary.push_back(paused ? "away" : "back"); }));
    scope.Add(application.device.WantsToQuit.Connect([&] { diary.push_back("may it quit"); }));
    scope.Add(application.device.Quits.Connect([&] { diary.push_back("it quits"); }));
    application.input.Press(1, {5, 5});
    application.loop.Step();
    application.SetPaused(true);
    const auto steps = application.loop.StepCount();
    const double before = DeviceSeconds();
    tester.Run(100);
    EXPECT_EQ(application.loop.StepCount(), steps);
    EXPECT_EQ(DeviceSeconds(), before + 100);
    application.SetPaused(false);
    tester.Run(1);
    EXPECT_EQ(application.input.FingerCount(), 0);
    application.Quit();
    EXPECT_THAT(diary, ElementsAre("away", "back", "may it quit", "it quits"));
}

TEST(Commands, TakeTypedArgumentsAndEndWithTheirConnection) {
    Commands commands;
    Scope scope;
    scope.Add(commands.Add("open", "Q R NOTE", [](int q, float r, std::string note) {
        if (q > 9) throw Commands::Error("there is no such hex");
        return fmt::format("{} {} {}", q, r, note);
    }));
    scope.Add(commands.AddState("coins", [] { return 5; }));
    scope.Add(commands.AddState("place", [] { return Vec2{1, 2}; }));
    EXPECT_EQ(commands.Run("open 3  -1.5 for the road"), "3 -1.5 for the road");
    EXPECT_EQ(commands.State(), R"({"coins":5,"place":{"x":1.0,"y":2.0}})");
    struct Case {
        const char *line, *error;
    };
    for (auto [line, error] :
         {Case{"open x 1 a", "open Q R NOTE: expects a number, not \"x\""},
          Case{"open 1", "open Q R NOTE: expects a number, not \"\""},
          Case{"open 10 1 a", "open 10 1 a: there is no such hex"}, Case{"close", "There is no command \"close\""}})
        try {
            commands.Run(line);
            ADD_FAILURE() << line;
        } catch (const Commands::Error& found) { EXPECT_STREQ(found.what(), error); }
    scope.End();
    EXPECT_THROW(commands.Run("open 1 1 a"), Commands::Error);
    EXPECT_EQ(commands.State(), "{}");
}

// A game whose text grows with each start and with each word it is told to say. It saves the text when it quits.
void StartCounter(Application& application) {
    struct Counter {
        Counter(Application& application) : files(application.files) {
            text = files.ReadData("count").value_or("") + "s";
            scope.Add(application.device.Quits.Connect([this] { files.WriteData("count", text); }));
            scope.Add(application.commands.AddState("text", [this] { return text; }));
            scope.Add(
                application.commands.AddState("clock", [] { return static_cast<std::int64_t>(DeviceSeconds()); }));
            scope.Add(application.commands.Add("say", "WORD", [this](std::string word) { text += word; }));
            scope.Add(application.commands.Add(
                "repeat", "TIMES", [](int times) { return std::string(static_cast<std::size_t>(times), 's'); }));
            scope.Add(application.commands.Add("break", "", [] { std::abort(); }));
            scope.Add(application.commands.Add("break_later", "", [this, &device = application.device] {
                scope.Add(device.Quits.Connect([] { std::abort(); }));
            }));
        }
        const Files& files;
        std::string text;
        Scope scope;
    };
    application.container.Give(application);
    application.container.Bind<Counter>();
    application.container.Get<Counter>();
}

TEST(Drive, PlaysScriptsThroughKillsRestartsAndDays) {
    TemporaryFolder folder;
    auto drive = [&](const std::string& text) {
        std::istringstream script(text);
        std::ostringstream output;
        testing::internal::CaptureStderr();
        const int code = Drive(script, output, {.dataFolder = folder.Path()}, StartCounter);
        return fmt::format("{}{}{}", output.str(), testing::internal::GetCapturedStderr(), code);
    };
    EXPECT_EQ(drive("# a comment\nclock 100\nsay a\nrun 3600\nquit\nclock 86400\nrestart\nsay b\nkill\nrestart\nstate"),
              "{\"text\":\"sas\",\"clock\":1767693700}\n0")
        << "what was said before the kill is lost";
    EXPECT_EQ(drive("clock 60x"), "line 1: clock SECONDS expects a number\n1");
    EXPECT_EQ(drive("state"), "{\"text\":\"sass\",\"clock\":1767693700}\n0") << "the next script goes on";
    EXPECT_THAT(drive("try tap Buy\nstate"), testing::MatchesRegex("refused: tap Buy: .*clock.*\n0"));
    EXPECT_EQ(drive("\ntap Buy\nstate"), "line 2: tap Buy: there is no \"Buy\" on the screen\n1");
    EXPECT_EQ(drive("fly"), "line 1: There is no command \"fly\"\n1");
    EXPECT_EQ(drive("run 1\nclock 5"), "line 2: the game is open; quit or kill it first\n1");
    EXPECT_EQ(drive("quit\nrun 1\nquit\nrun 1"), "line 4: the game is closed; restart opens it\n1");
    EXPECT_EQ(drive("repeat 5000000"), "line 1: the answer is too long\n1");
    EXPECT_EQ(drive("say " + std::string(5'000'000, 'a')), "line 1: the line is too long\n1");
    isFull = true;
    EXPECT_THAT(drive("run 1"), HasSubstr("line 1: the game can't be started"));
    isFull = false;
    EXPECT_THAT(drive("break"), HasSubstr("the game broke down\n1"));
    for (std::string end : {"", "quit", "restart"})
        EXPECT_THAT(drive("break_later\n" + end), HasSubstr("line 2: the game broke down while it quit\n1")) << end;
    EXPECT_EQ(drive("break_later\nkill"), "0");
    EXPECT_THAT(drive("help"), testing::AllOf(HasSubstr("\nkill\n"), HasSubstr("\nsay WORD\n")));
}

}  // namespace
