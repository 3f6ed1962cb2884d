#include <gmock/gmock.h>

#include <thread>

#include "CaptureGame.h"
#include "Snapshot.h"
#include "debug/InstallDebug.h"
#include "debug/console/Authentication.h"
#include "debug/console/Cheats.h"
#include "debug/console/Crypto.h"
#include "debug/console/FpsOverlay.h"
#include "debug/console/LogsRepository.h"
#include "engine/base/Log.h"
#include "engine/data/Files.h"
#include "engine/data/Preferences.h"
#include "engine/nodes/Canvas.h"
#include "engine/run/Tester.h"
#include "engine/widgets/Visuals.h"
#include "services/core/session/TimeService.h"
#include "services/wrapper/IAdsManager.h"
#include "services/wrapper/RateUsManager.h"
#include "shell/ui/ISettingsWindow.h"
#include "shell/ui/Navigator.h"
#include "world/economy/AdsService.h"
#include "world/levels/SceneManagerService.h"

namespace mapwright {

constexpr const char *code = "Open, Sesame", *secret = "0A1B2C3D4E5F6", *salt = "F6E5D4C3B2A10";

// The real game with the testers' tools, and a deployment that has an access code.
class ConsoleTest : public testing::Test, public GameOnDisk {
protected:
    ConsoleTest() {
        const DebugConsoleSettings settings{Crypto(salt).EncryptStringAES(code, secret), secret, salt};
        content.Write("Settings/DebugConsole.json", WriteJson(settings));
    }
    void Play(DebugBuild build = DebugBuild::No) {
        auto modules = DebugModules(build);
        modules.gameplay.push_back(FEATURE(LeaveOutTimedEvents));
        modules.gameplay.push_back([this](Container& scene) {
            AddStep(scene, Phase::StartLogic, anywhere, [this](Cheats& cheats) { AddRows(cheats); });
        });
        Start(std::move(modules));
        ASSERT_TRUE(ReachMap(*application));
        tester.emplace(*application);
        tester->Run(1);
    }
    void AddRows(Cheats& cheats) {
        cheats.Add("Try", {{"Press", cheat::Button([this] { used.push_back("pressed"); })},
                           {"Write", cheat::Input([this](int number) { Use("wrote", number); })},
                           {"Switch", cheat::Toggle(true, [this](bool on) { Use("switched", on); })},
                           {"Slide", cheat::Slider(1, 5, 2, [this](int to) { Use("slid", to); })},
                           {"Step", cheat::Selector("start", [this](int way) { return Use("stepped", way); })},
                           {"Count", cheat::Currency([this] { return count; }, [this](int to) { count = to; },
                                                     [this](int way) { return count += 10 * way; })},
                           {"Choose",
                            cheat::Dropdown({"this", "that"}, [this](std::string option) { used.push_back(option); })},
                           {"Counted", cheat::Label([this] { return fmt::format("{} counted", count); })}});
    }
    std::string Use(std::string_view what, int value) { return used.emplace_back(fmt::format("{} {}", what, value)); }
    std::vector<std::string> Used() { return std::exchange(used, {}); }

    void OpenSettings() {
        tester->Tap("SettingsButton");
        tester->Run(1);
    }
    void TapCorner(int times) {
        for (int tap = 0; tap < times; ++tap) tester->Tap("EnableButton");
    }
    void Type(std::string_view text) {
        tester->Type(text);
        tester->Press("Return");
    }

    std::optional<Tester> tester;
    std::vector<std::string> used;
    int count = 5;
};

TEST_F(ConsoleTest, TenTapsInTheSettingsAndTheCodeOpenItForTheRestOfTheRun) {
    Play();
    EXPECT_FALSE(tester->CanSee("Open"));
    for (int opening = 0; opening < 2; ++opening) {
        OpenSettings();
        TapCorner(9);
        EXPECT_FALSE(tester->CanSee("Code"));
        tester->Tap("SettingsWindow/Close");
        tester->Run(1);
    }
    EXPECT_FALSE(tester->CanSee("EnableButton"));

    OpenSettings();
    TapCorner(10);
    Log::Capture log;
    for (auto* wrong : {"open, sesame", "Open, Sesame ", ""}) {
        Type(wrong);
        EXPECT_TRUE(tester->CanSee("Exception")) << wrong;
        EXPECT_FALSE(tester->CanSee("Main")) << wrong;
        tester->Tap("Code");
    }
    Type(code);
    EXPECT_TRUE(tester->CanSee("TryGroup"));
    EXPECT_FALSE(log.Contains("esame"));
    tester->Tap("CloseConsole");
    EXPECT_TRUE(tester->CanSee("Open"));
    EXPECT_FALSE(tester->CanSee("EnableButton")) << "what is open needs no further taps";

    Get<SceneManagerService>().RestartCurrentScene();
    tester->Run(5);
    tester->Tap("Open");
    EXPECT_TRUE(tester->CanSee("TryGroup"));
}

TEST_F(ConsoleTest, StaysShutWithoutACodeAndWithABrokenOne) {
    const auto stored = Crypto(salt).EncryptStringAES(code, secret);
    const auto broken = stored.substr(0, stored.size() / 2);
    for (auto& settings : {DebugConsoleSettings{}, DebugConsoleSettings{stored, secret, ""},
                           DebugConsoleSettings{broken, secret, salt}}) {
        content.Write("Settings/DebugConsole.json", WriteJson(settings));
        Play();
        OpenSettings();
        TapCorner(10);
        Log::Capture log;
        Type(code);
        Type("");
        EXPECT_FALSE(tester->CanSee("Main"));
        EXPECT_EQ(log.Contains("[Authentication]"), settings.accessCode == broken);
        tester->Tap("ClosePassword");
        EXPECT_FALSE(tester->CanSee("Code"));
        EXPECT_FALSE(tester->CanSee("Open"));
    }
}

TEST_F(ConsoleTest, IsThereAtOnceForADebugUser) {
    Play();
    Get<Preferences>().SetInt("IsDebugUser", 1);
    Play();
    EXPECT_TRUE(tester->CanSee("Open"));
}

TEST_F(ConsoleTest, TheBannerGivesWayToIt) {
    Play();
    for (auto* setting : {"IsDebugUser", RateUsManager::SHOW_RATE_US_DEV_BUILD}) Get<Preferences>().SetInt(setting, 1);
    Play();
    tester->Run(5);
    Get<IAdsManager>().SetBannerEnable(true);
    Get<Navigator>().CloseAll();
    Get<IAdsManager>().ShowBanner();
    tester->Run(0.1f);
    EXPECT_TRUE(tester->CanSee("AdBanner"));
    tester->Tap("Open");
    EXPECT_FALSE(tester->CanSee("AdBanner"));
    tester->Tap("CloseConsole");
    tester->Run(1);
    EXPECT_TRUE(tester->CanSee("AdBanner"));
}

TEST_F(ConsoleTest, EveryWidgetWorksOverWindowsAndLocks) {
    Play(DebugBuild::Yes);
    OpenSettings();
    const CanvasLock guide(application->stage);
    tester->Tap("Open");
    tester->Tap("TryGroup/Expand");
    tester->Run(0.1f);
    tester->Tap("Press");
    tester->Tap("Write/Value");
    Type("many");
    tester->Tap("Write/Value");
    Type("42");
    tester->Tap("Switch");
    tester->Tap("Step/Plus");
    tester->Tap("Step/Minus");
    tester->Tap("Slide/Slider");
    tester->Tap("Choose");
    tester->Tap("Choice[1]");
    EXPECT_THAT(Used(),
                testing::ElementsAre("pressed", "wrote 42", "switched 0", "stepped 1", "stepped -1", "slid 3", "that"));

    tester->Tap("Count/Plus");
    tester->Tap("Count/Plus");
    tester->Run(0.3f);
    EXPECT_THAT(tester->Tree(), testing::HasSubstr("25 counted"));
    tester->Tap("Count/Value");
    Type("26");
    EXPECT_EQ(count, 26);
    count = 40;
    tester->Tap("Count/Value");
    Type("26");
    EXPECT_EQ(count, 26) << "though the row showed that already";

    application->commands.Run("cheat Try/Switch 1");
    application->commands.Run("reset_cheats");
    EXPECT_THAT(Used(), testing::ElementsAre("switched 1", "slid 2"));
}

TEST_F(ConsoleTest, ADebugBuildHasNoAds) {
    Play(DebugBuild::Yes);
    tester->Run(5);
    EXPECT_FALSE(Get<IAdsManager>().IsRewardedEnable || Get<IAdsManager>().IsInterstitialEnable);
    std::optional<bool> isGranted;
    Scope scope;
    scope.Start([](AdsService& ads, std::optional<bool>& isGranted) -> Flow<> {
        isGranted = co_await ads.ShowRewarded("chest") && co_await ads.ShowInterstitial("tile");
    }(Get<AdsService>(), isGranted));
    EXPECT_EQ(isGranted, true);
}

TEST_F(ConsoleTest, TellsTheFramesPerSecondUntilThatIsSwitchedOff) {
    Play(DebugBuild::Yes);
    auto& overlay = tester->Find("FpsText").Get<FpsOverlay>();
    for (int frame = 0; frame < 13; ++frame) overlay.AddFrame(0.04f);
    EXPECT_THAT(overlay.node.Get<Text>().text, testing::MatchesRegex("FPS: 25.0 [0-9]+mb / [0-9]+mb"));
    application->commands.Run("cheat Game/Show FPS");
    EXPECT_FALSE(tester->CanSee("FpsText"));
}

TEST_F(ConsoleTest, TheLogIsKeptFromTheUnlockAndShared) {
    Play();
    Log::Capture log;
    Log::Warning("Test", "earlier");
    application->commands.Run("open_console");
    Log::Warning("Test", "after");
    tester->Tap("Log");
    tester->Run(0.1f);
    EXPECT_THAT(tester->Tree(),
                testing::AllOf(testing::HasSubstr("[Test] after"), testing::Not(testing::HasSubstr("earlier"))));
    tester->Tap("CloseLog");
    tester->Tap("Share");
    const auto folder = std::filesystem::directory_iterator(data.Path() / "Cache");
    const auto path = folder->path();
    EXPECT_THAT(tester->Tree(), testing::HasSubstr(path.string()));
    EXPECT_GT(Snapshot(*application).Count(Color::FromText("#16202A").value(), {540, 78}, {400, 40}), 30000)
        << "no row lies over it";
    const auto text = ReadFile(path).value();
    EXPECT_THAT(
        text, testing::MatchesRegex("\\[....-..-.. ..-..-..\\] Warning: \\[Test\\] after\n\n--------------------\n\n"));
    tester->Tap("Share");
    EXPECT_EQ(ReadFile(path).value(), text + text);
}

TEST_F(ConsoleTest, TheClockMovesByDaysHoursAndMinutes) {
    Play(DebugBuild::Yes);
    auto& time = Get<TimeService>();
    tester->Tap("Open");
    tester->Tap("TimeGroup/Expand");
    tester->Tap("Minutes offset/Minus");
    EXPECT_EQ(time.GetTimeOffset(), -60);
    auto run = [this](const char* line) { return application->commands.Run(line); };
    EXPECT_EQ(run("cheat Time/Minutes offset"), "-1");
    EXPECT_EQ(run("cheat Time/Minutes offset +"), "0");
    for (int hour = 1; hour < 24; ++hour) EXPECT_EQ(run("cheat Time/Hours offset +"), fmt::to_string(hour));
    EXPECT_EQ(run("cheat Time/Hours offset +"), "0");
    EXPECT_EQ(run("cheat Time/Day offset +"), "2");
    EXPECT_EQ(time.GetTimeOffset(), 2 * secondsPerDay);
}

class EventMapConsoleTest : public CaptureGame {
protected:
    EventMapConsoleTest() { modules = DebugModules(); }
};

TEST_F(EventMapConsoleTest, StaysUnlockedOnTheEventsMap) {
    Launch();
    Do("open_console");
    Enter();
    Tap("Open");
    Tap("TimeGroup/Expand");
    EXPECT_TRUE(Sees("Day offset"));
}

TEST(LogsRepositoryTest, KeepsTheNewestLinesOfAllThreads) {
    const Log::Capture quiet;
    const LogsRepository logs;
    Log::Info("Test", "the first line");
    std::vector<std::thread> threads;
    constexpr int count = 4;
    for (int i = 0; i < count; ++i)
        threads.emplace_back([] {
            for (std::size_t line = 0; line < LogsRepository::MAX_CAPACITY / count; ++line)
                Log::Info("Test", "{}", line);
        });
    for (auto& thread : threads) thread.join();
    EXPECT_EQ(logs.Latest(2 * LogsRepository::MAX_CAPACITY).size(), LogsRepository::MAX_CAPACITY);
    EXPECT_THAT(logs.GetLogs(), testing::Not(testing::HasSubstr("the first line")));
}

TEST(CryptoTest, ReadsWhatOthersEncipheredAndNothingElse) {
    const Crypto crypto(salt);
    EXPECT_EQ(crypto.DecryptStringAES("EAAAAAABAgMEBQYHCAkKCwwNDg81doLhmZ8vVMGTiA+Tn2xV", secret), "Schatzkarte 7");
    EXPECT_EQ(
        crypto.DecryptStringAES("EAAAAAABAgMEBQYHCAkKCwwNDg+LgZRq31drEH8x04yLYrhsFomcbNibLGFdepLmwb00OQ==", secret),
        "exactly 16 bytes");
    const auto once = crypto.EncryptStringAES(code, secret);
    EXPECT_NE(once, crypto.EncryptStringAES(code, secret));
    EXPECT_EQ(crypto.DecryptStringAES(once, secret), code);

    for (auto* broken :
         {"no Base64!", "EAAA", "EAAAAAABAgM=",
          // with lengths of -1, two billion and 8
          "/////wABAgMEBQYHCAkKCwwNDg81pt1jGFFOLUEhKE3YwmU8", "////fwABAgMEBQYHCAkKCwwNDg81pt1jGFFOLUEhKE3YwmU8",
          "CAAAAAABAgMEBQYHCAkKCwwNDg81pt1jGFFOLUEhKE3YwmU8"})
        EXPECT_THROW(crypto.DecryptStringAES(broken, secret), std::runtime_error) << broken;
    EXPECT_THROW(crypto.EncryptStringAES("", secret), std::invalid_argument);
    EXPECT_THROW(crypto.DecryptStringAES(once, ""), std::invalid_argument);
}

}  // namespace mapwright
