// Plays scenes of the game, records them as a player would hear them, and reports their loudness, their peaks, how many
// voices they use and how many sales are heard in a minute: check_sounds [FOLDER for the recordings]. Fails if a scene
// is out of balance.
#include <fmt/ranges.h>
#include <sndfile.h>

#include <filesystem>

#include "Arguments.h"
#include "app/StartGame.h"
#include "content/sounds/Loudness.h"
#include "debug/InstallDebug.h"
#include "engine/base/Random.h"
#include "engine/base/Time.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/run/Tester.h"
#include "features/guides/OnlyGuides.h"
#include "services/audio/AudioService.h"
#include "shell/ui/ScreenStack.h"

namespace mapwright {

class Game {
public:
    enum class Events { None, ByCalendar };
    explicit Game(Events events)
        : application_({.screen = {.mode = ScreenMode::Headless}, .dataFolder = save_.Path()}) {
        auto modules = DebugModules();
        for (auto* scene : {&modules.gameplay, &modules.capture}) scene->push_back(OnlyGuides({}));
        if (events == Events::None) modules.gameplay.push_back(FEATURE(LeaveOutTimedEvents));
        StartGame(application_, modules);
        if (!ReachMap(application_)) throw std::runtime_error("the map doesn't start");
    }

    void Do(const std::string& command) {
        if (command == "settle")
            Settle();
        else if (command == "music off")
            SwitchMusicOff();
        else
            application_.commands.Run(command);
    }
    void Listen(const std::string& path) {
        if (!application_.sound.Record(path, 1e6f)) throw std::runtime_error("the sound can't be recorded");
        application_.sound.TakePlayed();
        counting_ = application_.loop.On(StepPhase::EndOfFrame, [this] {
            voices = std::max(voices, application_.sound.VoiceCount());
            for (auto& clip : application_.sound.TakePlayed()) sales += clip.find("coins_sold") != clip.npos;
        });
    }
    int voices = 0, sales = 0;

private:
    void SwitchMusicOff() {
        auto& audio = application_.scenes.Active()->container.Get<AudioService>();
        audio.SetMusicLevel(0, Keep::ForNow);
        audio.StopBackground();
    }
    void Settle() {
        for (int i = 0; i < 20; ++i) {
            tester_.Run(1);
            application_.scenes.Active()->container.Get<ScreenStack>().PopAll();
        }
    }

    TemporaryFolder save_;
    Application application_;
    Tester tester_{application_};
    Connection counting_;
};

namespace {

constexpr double quietestMap = -22, loudestMap = -18;  // LUFS
constexpr double highestPeak = -1.5;
constexpr int mostVoices = 12;
constexpr double mostSales = 110;  // that are heard in a minute

enum class Kind { Music, Map, Moment };
constexpr double overMusic = 8, overMusicAtClimax = 10;

struct Scene {
    std::string name;
    Kind kind;
    std::vector<std::string> before, heard;  // commands; "settle" closes windows, "music off" leaves nature
    double mayExceedMusicBy = overMusic;
    Game::Events events = Game::Events::None;
};

const std::vector<std::string> lateIsland = {"finish_levels 24", "run 5",       "total_sectors 200",
                                             "coins 100000000",  "autoplay 20", "settle"};

std::vector<std::string> operator+(std::vector<std::string> first, const std::vector<std::string>& second) {
    first.insert(first.end(), second.begin(), second.end());
    return first;
}

const std::vector<Scene> scenes = {
    {"music alone", Kind::Music, {"run 5"}, {"run 60"}},
    {"music off", Kind::Moment, {"run 5", "music off", "run 2"}, {"run 25"}, 0},
    {"a new game", Kind::Map, {"run 5"}, {"autoplay 1"}},
    {"a late island", Kind::Map, lateIsland, {"run 60"}},
    {"a late island, faster", Kind::Map, lateIsland + std::vector<std::string>{"boost speed"}, {"run 60"}},
    {"an island of trains",
     Kind::Map,
     {"finish_levels 3", "run 5", "total_sectors 200", "coins 1000000000", "autoplay 30", "settle", "look -2 -2"},
     {"run 60"}},
    {"too dear an upgrade",
     Kind::Moment,
     {"run 5", "mute_offers 1", "tap UpgradesButton", "run 2"},
     {"run 1", "tap Buy", "run 3"}},
    {"cards for the collection", Kind::Moment, {"run 5"}, {"fly item_saw", "run 3"}},
    {"a claim",
     Kind::Moment,
     lateIsland + std::vector<std::string>{"away 7200", "run 2"},
     {"run 1", "tap Close", "run 5"}},
    {"a chest",
     Kind::Moment,
     {"run 5", "reward epic_chest 1", "run 2"},
     {"tap 540 700", "run 6", "tap 540 700", "run 6", "tap Skip", "run 2", "tap Close", "run 6"}},
    {"a legendary card",
     Kind::Moment,
     {"run 5", "reward item_coins_clock 1"},
     {"run 8", "tap 540 700", "run 3"},
     overMusicAtClimax},
    {"the launch", Kind::Moment, {"run 5"}, {"launch", "run 20"}, overMusicAtClimax},
    {"the event",
     Kind::Map,
     {"finish_levels 24", "run 5", "total_sectors 200", "skip_time 259200", "settle", "scene CaptureTerritoriesEvent",
      "run 15", "settle"},
     {"work 1"},
     overMusic,
     Game::Events::ByCalendar},
};

struct Measures {
    double whole, shortTerm, moment, peak;
    int voices;
    double sales;  // per minute
};

Measures Measure(const std::string& path, const Game& game) {
    SF_INFO info{};
    auto* file = sf_open(path.c_str(), SFM_READ, &info);
    if (!file) throw std::runtime_error("the recording can't be read");
    std::vector<float> samples(static_cast<std::size_t>(info.frames * info.channels));
    sf_readf_float(file, samples.data(), info.frames);
    sf_close(file);
    const Loudness loudness(samples, info.channels, info.samplerate);
    const double minutes = static_cast<double>(info.frames) / info.samplerate / 60;
    return {loudness.Whole(), loudness.ShortTerm(), loudness.Moment(), TruePeak(samples, info.channels),
            game.voices,      game.sales / minutes};
}

Measures Play(const Scene& scene, const std::string& path) {
    SetClocksByHand(1767603600);
    Random::Seed(1);
    Game game(scene.events);
    for (auto& command : scene.before) game.Do(command);
    game.Listen(path);
    for (auto& command : scene.heard) game.Do(command);
    return Measure(path, game);
}

std::vector<std::string> Faults(const Scene& scene, const Measures& heard, double music) {
    std::vector<std::string> faults;
    if (scene.kind == Kind::Map && (heard.whole < quietestMap || heard.whole > loudestMap))
        faults.push_back(fmt::format("a map has {} to {} LUFS", quietestMap, loudestMap));
    if (heard.moment > music + scene.mayExceedMusicBy)
        faults.push_back(fmt::format("no more than {} LU over the music", scene.mayExceedMusicBy));
    if (heard.peak > highestPeak) faults.push_back(fmt::format("no peak above {} dBTP", highestPeak));
    if (heard.sales > mostSales) faults.push_back(fmt::format("no more than {} sales a minute", mostSales));
    if (heard.voices > mostVoices) faults.push_back(fmt::format("no more than {} voices", mostVoices));
    return faults;
}

}  // namespace
}  // namespace mapwright

using namespace mapwright;

int main(int count, char** words) {
    Arguments arguments(count, words);
    const auto chosenFolder = arguments.NextFolder();
    arguments.End();
    TemporaryFolder ownFolder;
    const std::filesystem::path folder = chosenFolder.value_or(ownFolder.Path());
    fmt::print("{:24} {:>7} {:>7} {:>7} {:>7} {:>7} {:>7} {:>7}\n", "", "LUFS", "3 s", "0.4 s", "over", "dBTP",
               "voices", "sales");
    double music = 0;
    bool isBalanced = true;
    for (auto& scene : scenes) {
        const auto heard = Play(scene, (folder / (scene.name + ".wav")).string());
        if (scene.kind == Kind::Music) music = heard.whole;
        const auto faults = Faults(scene, heard, music);
        isBalanced &= faults.empty();
        fmt::print("{:24} {:7.1f} {:7.1f} {:7.1f} {:7.1f} {:7.1f} {:7} {:7.0f}  {}\n", scene.name, heard.whole,
                   heard.shortTerm, heard.moment, heard.moment - music, heard.peak, heard.voices, heard.sales,
                   fmt::join(faults, "; "));
        std::fflush(stdout);
    }
    return isBalanced ? 0 : 1;
}
