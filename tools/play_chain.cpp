// Plays the whole chain of levels by itself, from a new save on and into the second cycle, and tells of each level how
// long it took: play_chain [--from "Level 40"] [--levels 12]. It fails when a level can't be finished or keeps the
// player too long. Saves at the beginning of each level stay in build/chain, so that it can go on from any that it has
// reached; what it did on a level where it got stuck stands there, too.
// play_chain --fit also sets prices, soft upgrades and goals of each level, so that a player who comes there by playing
// needs as long as the level's plan in tools/levels.json says.
#include <cstdio>
#include <fstream>

#include "app/GameWithoutWindow.h"
#include "debug/AutoPlayer.h"
#include "engine/base/Random.h"
#include "features/goals/GoalService.h"
#include "services/core/ids/ContentNames.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "workshop/GoalWorkshop.h"
#include "workshop/PriceWorkshop.h"
#include "workshop/UpgradeWorkshop.h"
#include "world/levels/GoalInfoProvider.h"
#include "world/levels/MainLevelRepository.h"

using namespace mapwright;

namespace {

constexpr int levelsOfSecondCycle = 3;
constexpr double mostMinutes = 240, mostMinutesToPlay = 4000;
constexpr double mostTimesTheLast = 2;
constexpr int levelsWithoutLongWaits = 10;
constexpr double longWait = 5;  // minutes

// What a level's plan says of its pace.
struct PacePlan {
    std::string name;
    double minutes = 60;
    std::vector<std::vector<float>> prices;  // a row for each sector, where they are given

    void Fields(RecordFields& field) {
        field("name", name);
        field("minutes", minutes);
        field("prices", prices);
    }
};

// How a level went.
struct Course {
    std::string level;
    bool isFinished = false;
    double minutes = 0, longestWait = 0;
    int goals = 0;
    std::string unused;
};

std::filesystem::path SaveAt(int place) { return fmt::format("build/chain/{:03}", place); }

void WriteText(const std::string& address, const std::string& text) {
    std::ofstream("assets" + address.substr(std::string_view("Assets").size())) << text << "\n";
}

// One play of the level where the save stands. The next one goes on from there.
class Play {
public:
    Play(int place, const GameSettings& settings, const KwoWrapperGameConfig& config)
        : game_(Files(CopySaveOf(place)), settings, config) {
        Random::Seed(static_cast<std::uint64_t>(place) + 1);
    }

    GameWithoutWindow& Game() { return game_; }
    const std::string& Level() { return game_.Get<LevelData>().name; }

    // Who is done earlier than `leastMinutes` goes on improving what he has.
    Course ToTheEnd(
        const std::function<void()>& watch = [] {}, double leastMinutes = 0) {
        AutoPlayer player(game_.Scene(), [&](double seconds) {
            game_.Play(seconds);
            watch();
        });
        const bool isFinished = player.Play(60 * mostMinutesToPlay);
        const double& now = game_.Get<Buildings>().now;
        if (now < 60 * leastMinutes) player.GoOnImproving(60 * leastMinutes - now);
        if (isFinished)
            std::ignore = game_.Get<GoalService>().TryFinishLevel();
        else
            std::ofstream(fmt::format("build/chain/{}.txt", Level())) << player.Report();
        return {.level = Level(),
                .isFinished = isFinished,
                .minutes = game_.Get<Buildings>().now / 60,
                .longestWait = player.LongestWait() / 60,
                .goals = game_.Get<GoalService>().CompletedGoalsCount(),
                .unused = fmt::format("{}", fmt::join(player.Unused(), ", "))};
    }

private:
    static std::filesystem::path CopySaveOf(int place) {
        const auto save = SaveAt(place + 1);
        std::filesystem::remove_all(save);
        std::filesystem::create_directories(save);
        if (place > 0) std::filesystem::copy(SaveAt(place), save, std::filesystem::copy_options::recursive);
        return save;
    }

    GameWithoutWindow game_;
};

class Chain {
public:
    Chain() : settings_(GameSettings::Load(files_)), config_(KwoWrapperGameConfig::Load(files_)) {
        for (auto& plan : ReadJson<std::vector<PacePlan>>(ReadFile("tools/levels.json").value()))
            plans_.emplace(plan.name, plan);
    }

    int PlaceOf(std::string_view level) const { return PlaceInChain(level, settings_.levels, config_); }
    int Length() const {
        return static_cast<int>(
            ReadJson<LevelChain>(config_.levelChain).NamesAmong(settings_.levels.mainLevels).size());
    }
    bool HasGivenPrices(const std::string& level) const { return !plans_.at(level).prices.empty(); }

    Course PlayAt(int place) const { return Play(place, settings_, config_).ToTheEnd(); }

    // The level is played for its incomes, then for its goals, and then until it takes the time that it shall.
    Course FitAt(int place, double minutesOfLast) const {
        constexpr int mostRounds = 8;
        auto config = config_;
        const auto level = BeginAnew(place, config);
        const bool isPriceGiven = HasGivenPrices(level);
        const double minutes =
            std::min({plans_.at(level).minutes, 0.94 * mostMinutes, 0.9 * mostTimesTheLast * minutesOfLast});
        std::string prices;
        PriceExperience experience;
        double best = 1e9, minutesToFill = 0;
        for (int round = 1; round <= mostRounds; ++round) {
            Play play(place, settings_, config);
            std::optional<PriceWorkshop> pricing;
            std::optional<GoalWorkshop> goals;
            SectorIncomes incomes(play.Game());
            if (!isPriceGiven) pricing.emplace(play.Game(), 60 * minutes, experience);
            if (round == 2) goals.emplace(play.Game());
            const auto watch = [&] {
                incomes.Watch();
                if (pricing) pricing->Watch();
                if (goals) goals->Watch();
            };
            const auto course = play.ToTheEnd(watch, goals ? minutesToFill : 0);
            if (!course.isFinished) return course;
            if (pricing) experience = pricing->Learned();
            if (round == 1) SetUpgrades(config, level, PlanSoftUpgrades(play.Game(), incomes.PerMinute()));
            if (round == 2) SetGoals(config, level, goals->Plan());
            // Where given prices leave time, further goals fill it. Who is asked for them is faster.
            if (isPriceGiven && course.minutes < minutes) minutesToFill = 1.1 * minutes;
            if (round < 3) continue;
            if (isPriceGiven) break;
            const double wait = std::max(course.longestWait - 0.9 * longWait, 0.0);
            const double miss = std::abs(std::log(course.minutes / minutes)) + wait;
            if (miss < best) best = miss, prices = WriteJson(pricing->Rows());
            if (best < 0.1) break;
        }
        if (!isPriceGiven) WriteText(Constants::Path::MainSectorInfoRelativePath(level), prices);
        return PlayAt(place);
    }

private:
    // Without upgrades, and with no goals but to open all the land and to serve the rocket.
    std::string BeginAnew(int place, KwoWrapperGameConfig& config) const {
        Play play(place, settings_, config);
        LevelGoalInfo goals{{{.id = 1000, .type = std::string(GoalStrategy::OPEN_ALL_HEXES)}}};
        for (auto goal : play.Game().Get<GoalInfoProvider>().CurrentLevelRocketGoals()) {
            goal.reward = {};
            goals.goalInfos.push_back(std::move(goal));
        }
        SetUpgrades(config, play.Level(), "[]");
        config.levelGoalsJson = fmt::format("{{\"{}\": {}}}", play.Level(), WriteJson(goals));
        std::vector<SectorInfo> rows;
        for (auto& row : plans_.at(play.Level()).prices)
            rows.push_back({static_cast<std::int32_t>(row.at(0)), row.at(1), static_cast<std::int32_t>(row.at(2))});
        if (!rows.empty()) WriteText(Constants::Path::MainSectorInfoRelativePath(play.Level()), WriteJson(rows));
        return play.Level();
    }
    static void SetUpgrades(KwoWrapperGameConfig& config, const std::string& level, const std::string& text) {
        WriteText(Constants::Path::MainSoftUpgradeRelativePath(level), text);
        config.levelUpgradesJson = fmt::format("{{\"{}\": {}}}", level, text);
    }
    static void SetGoals(KwoWrapperGameConfig& config, const std::string& level, const std::string& text) {
        WriteText(Constants::Path::MainGoalsRelativePath(level), text);
        config.levelGoalsJson = fmt::format("{{\"{}\": {}}}", level, text);
    }

    Files files_;
    GameSettings settings_;
    KwoWrapperGameConfig config_;
    std::map<std::string, PacePlan> plans_;
};

// What is wrong with the pace of a level; nothing if all is well. Given prices may make it longer.
std::string Complaint(const Course& course, int place, double minutesOfLast, bool arePricesGiven) {
    if (!course.isFinished) return "IT CAN'T BE FINISHED";
    if (place < levelsWithoutLongWaits && course.longestWait > longWait) return "TOO LONG A WAIT";
    if (arePricesGiven) return {};
    if (place > 0 && place < 5 && (course.minutes < 30 || course.minutes > 60)) return "NOT 30 TO 60 MINUTES";
    if (course.minutes > mostMinutes || course.minutes > mostTimesTheLast * minutesOfLast) return "TOO LONG";
    return {};
}

}  // namespace

int main(int count, char** arguments) {
    const Chain chain;
    bool isFitting = false;
    int place = 0, levels = chain.Length() + levelsOfSecondCycle;
    for (int i = 1; i < count; ++i) {
        const std::string_view option = arguments[i];
        if (option == "--fit") isFitting = true;
        if (option == "--from") place = chain.PlaceOf(arguments[++i]);
        if (option == "--levels") levels = place + std::atoi(arguments[++i]);
    }
    int complaints = 0;
    for (double minutes = mostMinutes; place < levels; ++place) {
        const auto course = isFitting && place < chain.Length() ? chain.FitAt(place, minutes) : chain.PlayAt(place);
        const auto complaint = Complaint(course, place, minutes, chain.HasGivenPrices(course.level));
        fmt::print("{:3} {:<10} {:4.0f} minutes, longest wait {:4.1f}, {:3} goals  {}{}\n", place + 1, course.level,
                   course.minutes, course.longestWait, course.goals, complaint,
                   course.unused.empty() ? "" : " never used: " + course.unused);
        std::fflush(stdout);
        if (!course.isFinished) return 1;
        complaints += !complaint.empty();
        minutes = course.minutes;
    }
    return complaints > 0;
}
