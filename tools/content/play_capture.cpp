// Plays the levels of the territory event for its three days, in short visits, and reports how much land the player and
// the rivals hold in the end: play_capture [levels finished before] [hours that the player comes late] [a single level,
// to report every deed]. The player has the tools and advisors that play_chain has earned by then, so run that first.
#include <cstdio>

#include "Arguments.h"
#include "app/CaptureWithoutWindow.h"
#include "debug/AutoPlayer.h"
#include "engine/base/Random.h"
#include "engine/data/TemporaryFolder.h"
#include "features/capture/economy/CtPriceIncrementDataLayer.h"
#include "features/capture/record/CtDataLayer.h"
#include "services/core/ids/ContentNames.h"
#include "services/core/ids/SaveIds.h"
#include "services/persistence/DatabaseService.h"

using namespace mapwright;

namespace {

constexpr double minute = 60, hour = 3600;
constexpr int days = 3;

struct Visit {
    double seconds, secondsAway;  // before it
};
// Half an hour at the beginning, then ten minutes at a time.
constexpr double firstVisit = 30 * minute;
constexpr Visit laterVisit{10 * minute, 6 * hour};

std::filesystem::path SaveAfter(int levelsFinished) { return fmt::format("build/chain/{:03}", levelsFinished); }

double LongestWait(const std::vector<AutoPlayer::Deed>& deeds, double end) {
    double longest = 0, last = 0;
    for (auto& deed : deeds) longest = std::max(longest, deed.second - last), last = deed.second;
    return std::max(longest, end - last);
}

void Play(const std::string& name, int levelsFinished, double hoursLate, bool isReported) {
    Random::Seed(1);
    TemporaryFolder folder;
    std::filesystem::copy(SaveAfter(levelsFinished), folder.Path());
    DatabaseService(folder.Path())
        .WriteRaw({{std::string(Constants::Database::CT_EVENT),
                    fmt::format(R"({{"completeLevelAtStartEvent":{0},"completedLevelsCountAfterHubVersion":{0}}})",
                                levelsFinished)}});
    std::optional<CaptureWithoutWindow> level;
    std::string land;
    double wait = -1;
    Amount earned = 0;
    auto visit = [&](Visit visit) {
        level.reset();
        level.emplace(name, Files(folder.Path()), static_cast<std::int64_t>(visit.secondsAway));
        auto counting = level->Get<Cities>().Sold.Connect([&](const City&, Amount coins) { earned += coins; });
        const int before = level->GetMap().OwnedCount(CtConstants::Global::PLAYER_ID);
        AutoPlayer player(*level);
        player.Compete(visit.seconds);
        if (isReported) std::puts(player.Report().c_str());
        if (wait < 0) wait = LongestWait(player.Deeds(), visit.seconds);
        land += fmt::format(" {}>{}", before, level->GetMap().OwnedCount(CtConstants::Global::PLAYER_ID));
    };
    visit({firstVisit, hoursLate * hour});
    for (double time = hoursLate * hour + firstVisit; time < days * 24 * hour;
         time += laterVisit.secondsAway + laterVisit.seconds)
        visit(laterVisit);
    auto& map = level->GetMap();
    std::printf("%s: %d hexes of %zu; rivals %d, %d, %d; longest wait %.0f s; %lld coins earned\n  %s\n", name.c_str(),
                map.OwnedCount(CtConstants::Global::PLAYER_ID), map.Tiles().size(), map.OwnedCount("bot_1"),
                map.OwnedCount("bot_2"), map.OwnedCount("bot_3"), wait, static_cast<long long>(earned), land.c_str());
}

}  // namespace

int main(int count, char** words) {
    Arguments arguments(count, words);
    const int levelsFinished = arguments.Next<int>().value_or(6);
    const double hoursLate = arguments.Next<double>(0).value_or(0);
    const auto levels = arguments.Choose(GameSettings::Load(Files()).levels.ctLevels, &LevelData::name);
    if (!std::filesystem::exists(SaveAfter(levelsFinished)))
        return std::puts("play_chain has not been there yet: it makes the save"), 1;
    for (auto& level : levels) Play(level.name, levelsFinished, hoursLate, levels.size() == 1);
}
