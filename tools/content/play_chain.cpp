// Plays the whole chain of levels automatically, from a new save into the second cycle, and reports how long each level
// took: play_chain [--from "Level 40"] [--levels 12]. Fails if a level can't be finished or its pace is wrong. The save
// at the start of each level stays in build/chain, so that play_chain can continue from any level that it has reached.
// Reports of what it did on each level are there, too.
// play_chain --fit also sets the prices, soft upgrades and goals of each level, so that a player who has come that far
// needs as long as the level's plan in tools/content/levels.json says.
// play_chain --fit-goals changes only goals that are far too rich, or that newcomers find done or poor because they
// claim late; play_chain --claims-after 60 plays like such a newcomer.
// play_chain --at-a-stretch plays like somebody who earns nothing from absences and events, and checks the waits,
// but not the rest of the pace.
#include <fmt/ranges.h>

#include <cstdio>
#include <fstream>

#include "Arguments.h"
#include "app/GameWithoutWindow.h"
#include "content/workshop/GoalWorkshop.h"
#include "content/workshop/PriceWorkshop.h"
#include "content/workshop/UpgradeWorkshop.h"
#include "content/workshop/WriteText.h"
#include "debug/AutoPlayer.h"
#include "engine/base/Random.h"
#include "features/goals/GoalService.h"
#include "services/core/ids/ContentNames.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "world/levels/GoalInfoProvider.h"
#include "world/levels/MainLevelRepository.h"

using namespace mapwright;

namespace {

constexpr int levelsOfSecondCycle = 3;
constexpr double mostMinutes = 180, mostMinutesToPlay = 4000;
constexpr double mostTimesTheLast = 5.5, timesTheLastToAimAt = 1.74;
constexpr double longWaitAtFirst = 4, longWait = 8;  // minutes
constexpr double partToAimAt = 0.7;                  // of a wait that would be a complaint
constexpr std::size_t mostWeakGoals = 10;            // done when they appeared, poor or rich; a list that fits has none
constexpr double mostMinutesWithoutLand = 3;         // between the last hex and the launch
constexpr double mostMinutesOfCoins = 5;             // of income, left over at the launch
constexpr int hexesBeforeTheirLesson = 12;           // that a newcomer has when the goals are explained
constexpr double fewestMinutesForAHex = 0.05;        // of income, in the median
constexpr double mostOfALevelInOneRegion = 0.55;
constexpr double cheapestRegion = 3, dearestRegion = 5;  // in hexes of its own

// How somebody plays. Players who come three times a day earn more than those who play at a stretch: absences and
// events pay them, and their tools and advisors are better. They also have more to look at than the map. After the
// first islands, prices are meant for them.
struct Habits {
    float income = 1;              // of each sale
    double minutesPaidBeside = 0;  // of income, in each minute
    double timeForADeed = 1;
    int secondsBeforeClaim = 0;
};
constexpr Habits regular{.income = 1.7f, .minutesPaidBeside = 2.1, .timeForADeed = 1.8};
constexpr int islandsPricedForANewcomer = 9;
constexpr float moreIncomeWithEachIsland = 0.1f, mostIncome = 3.3f;  // their collection grows for a month

Habits HabitsAt(int place, int secondsBeforeClaim = 0) {
    auto habits = place < islandsPricedForANewcomer ? Habits() : regular;
    const int islandsSince = std::max(place - islandsPricedForANewcomer, 0);
    habits.income = std::min(habits.income + moreIncomeWithEachIsland * static_cast<float>(islandsSince), mostIncome);
    habits.secondsBeforeClaim = secondsBeforeClaim;
    return habits;
}

// What a level's plan says about its pace.
struct PacePlan {
    std::string name;
    double minutes = 60;
    std::vector<std::vector<float>> prices;  // a row for each sector, if the plan sets them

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
    double cheapestRegion = 1e9, dearestRegion = 0;  // when it was bought, in hexes of its own
    std::vector<int> goalsDoneAtOnce;
    std::vector<int> poorGoals;  // that paid less than half of the next hex
    std::vector<int> richGoals;  // that paid for many hexes
    double minutesForAHex = 0;   // of income, in the median
    double minutesForTheLastHex = 0;
    std::vector<double> hexesForAGoal;
    double minutesWithoutLand = 0;  // to buy, at the end
    double minutesOfCoins = 0;      // left at the launch, in minutes of income

    std::size_t WeakGoals() const { return goalsDoneAtOnce.size() + poorGoals.size() + richGoals.size(); }
};

double LongWaitAt(int place) { return place < islandsPricedForANewcomer ? longWaitAtFirst : longWait; }

std::filesystem::path SaveAt(int place) { return fmt::format("build/chain/{:03}", place); }

// Plays the level of the save at one place of the chain, and leaves a save for the next place.
class Play {
public:
    Play(int place, const GameSettings& settings, const KwoWrapperGameConfig& config)
        : Play(place, settings, config, HabitsAt(place)) {}
    Play(int place, const GameSettings& settings, const KwoWrapperGameConfig& config, const Habits& habits)
        : game_(Files(CopySaveOf(place)), settings, config),
          habits_(habits),
          hexesBeforeGoals_(place == 0 ? hexesBeforeTheirLesson : 0),
          goals_(game_, hexesBeforeGoals_) {
        Random::Seed(static_cast<std::uint64_t>(place) + 1);
        auto& collection = game_.Get<EconomyBonuses>().resourceItem;  // counts as income, unlike a booster
        collection = [others = collection, own = habits_.income](ResourceId goods) { return own * others(goods); };
    }

    GameWithoutWindow& Game() { return game_; }
    const std::string& Level() { return game_.Get<LevelData>().name; }
    const GoalWatch& Goals() const { return goals_; }
    int HexesBeforeGoals() const { return hexesBeforeGoals_; }

    Course ToTheEnd(const std::function<void()>& watch = [] {}) {
        AutoPlayer player(game_.Scene(), [&](double seconds) {
            game_.Play(seconds * habits_.timeForADeed);
            PayBeside(seconds * habits_.timeForADeed / 60);
            watch();
        });
        player.hexesBeforeGoals = hexesBeforeGoals_;
        player.secondsBeforeClaim = habits_.secondsBeforeClaim;
        Course course{.level = Level()};
        const auto listening = game_.Get<TryUnlockSectorCommand>().OnSectorUnlocked.Connect([&](int sector) {
            const auto region = game_.Get<LevelSectorInfoProvider>().GetSectorOpenPrice(sector);
            const auto hex = game_.Get<ITilePriceCalculationService>().CalculateCloseTilePrice(sector, 0);
            const double hexes = static_cast<double>(region.amount) / static_cast<double>(hex.amount);
            course.cheapestRegion = std::min(course.cheapestRegion, hexes);
            course.dearestRegion = std::max(course.dearestRegion, hexes);
        });
        course.isFinished = player.Play(60 * mostMinutesToPlay);
        std::ofstream(fmt::format("build/chain/{}.txt", Level())) << player.Report();
        course.minutesOfCoins =
            static_cast<double>(game_.Coins()) / std::max(static_cast<double>(game_.Get<GpmService>().Gpm()), 1.0);
        if (course.isFinished) std::ignore = game_.Get<GoalService>().TryFinishLevel();
        course.minutes = game_.Get<Buildings>().now / 60;
        course.longestWait = player.LongestWait() / 60;
        course.goals = game_.Get<GoalService>().CompletedGoalsCount();
        course.unused = fmt::format("{}", fmt::join(player.Unused(), ", "));
        for (auto& [id, goal] : goals_.Goals()) {
            if (goal.WasDoneAtOnce()) course.goalsDoneAtOnce.push_back(id);
            if (goal.WasPoor()) course.poorGoals.push_back(id);
            if (goal.WasRich()) course.richGoals.push_back(id);
            if (goal.paid > 0) course.hexesForAGoal.push_back(goal.paid);
        }
        course.minutesForAHex = MedianOf(goals_.MinutesForHexes());
        if (auto& hexes = goals_.MinutesForHexes(); !hexes.empty()) course.minutesForTheLastHex = hexes.back();
        course.minutesWithoutLand = goals_.SecondsSinceLastHex() / 60;
        return course;
    }

private:
    void PayBeside(double minutes) {
        const auto income = static_cast<double>(game_.Get<GpmService>().Gpm());
        const auto coins = Truncate(income * minutes * habits_.minutesPaidBeside);
        if (coins > 0) game_.Get<WalletService>().Coin().Add(coins);
    }

    static std::filesystem::path CopySaveOf(int place) {
        const auto save = SaveAt(place + 1);
        std::filesystem::remove_all(save);
        std::filesystem::create_directories(save);
        if (place > 0) std::filesystem::copy(SaveAt(place), save, std::filesystem::copy_options::recursive);
        return save;
    }

    GameWithoutWindow game_;
    const Habits habits_;
    const int hexesBeforeGoals_;
    const GoalWatch goals_;
};

// Writes upgrades, goals and prices of one level, each found by playing it from the save at its place.
class LevelFit {
public:
    LevelFit(int place, const PacePlan& plan, double minutes, const GameSettings& settings, KwoWrapperGameConfig config)
        : place_(place), plan_(plan), minutes_(minutes), settings_(settings), config_(std::move(config)) {}

    // Returns false if the level can't be finished.
    bool Fit() {
        BeginAnew();
        return FindUpgrades() && FindGoals() && FindPrices();
    }
    bool FitGoals() {
        goals_ = ReadJson<LevelGoalInfo>(Files().TryRead(Constants::Path::MainGoalsRelativePath(plan_.name)).value());
        return MendGoals();
    }

private:
    bool ArePricesGiven() const { return !plan_.prices.empty(); }
    // The starter pack makes newcomers several times as rich as the player here. So there is more to buy than this
    // player can afford, and no goal asks for all of it, since some leave the pack alone.
    bool IsPlayedWithStarterPack() const { return place_ < 2; }

    // Starts without upgrades, and with no goals except to open all land and to serve the rocket.
    void BeginAnew() {
        Play play(place_, settings_, config_);
        LevelGoalInfo goals{{{.id = 1000, .type = std::string(GoalStrategy::OPEN_ALL_HEXES)}}};
        for (auto goal : play.Game().Get<GoalInfoProvider>().CurrentLevelRocketGoals()) {
            goal.reward = {};
            goal.targetValueN = 20;
            goals.goalInfos.push_back(std::move(goal));
        }
        SetGoals(std::move(goals));
        SetUpgrades("[]");
        for (auto& row : plan_.prices)
            rows_.push_back({static_cast<std::int32_t>(row.at(0)), row.at(1), static_cast<std::int32_t>(row.at(2))});
        if (ArePricesGiven()) WritePrices(rows_);
    }

    bool FindUpgrades() {
        Play play(place_, settings_, config_);
        SectorIncomes incomes(play.Game());
        const auto course = Try(play, [&] { incomes.Watch(); });
        if (!course.isFinished) return false;
        incomes_ = incomes.PerMinute();
        SetUpgrades(PlanUpgrades(play));
        Improve(goals_, play.Goals(), play.Game().Get<PriceIncrementDataLayer>());
        SetGoals(goals_);
        return true;
    }

    std::string PlanUpgrades(Play& play) const {
        const bool hasLuxuries =
            IsPlayedWithStarterPack() || (place_ >= islandsPricedForANewcomer && !ArePricesGiven());
        return PlanSoftUpgrades(play.Game(), incomes_, hasLuxuries ? Luxuries::AtTheEnd : Luxuries::None, dearness_);
    }

    bool FindGoals() {
        Play play(place_, settings_, config_);
        GoalWorkshop goals(play.Game(), play.HexesBeforeGoals());
        const auto course = Try(play, [&] { goals.Watch(); });
        const bool areUpgradesAWish = ArePricesGiven() && !IsPlayedWithStarterPack();
        if (course.isFinished) SetGoals(goals.Plan(areUpgradesAWish ? LastWish::AllUpgrades : LastWish::Land));
        return course.isFinished;
    }

    // Plays the level several times, each time with what the last play has taught. The best prices and goals stay.
    bool FindPrices() {
        constexpr int mostTries = 7;
        constexpr double closeEnough = 0.12;
        double best = 1e9;
        auto bestGoals = goals_;
        auto bestUpgrades = upgrades_;
        for (int number = 0; number < mostTries && best > closeEnough; ++number) {
            Play play(place_, settings_, config_);
            const auto course = Try(play, [] {});
            if (!course.isFinished) return false;
            auto& increments = play.Game().Get<PriceIncrementDataLayer>();
            SetRewards(goals_, play.Goals(), increments);
            if (const double miss = MissOf(course); miss < best) {
                best = miss, bestGoals = goals_, bestUpgrades = upgrades_;
                if (!ArePricesGiven()) WritePrices(rows_);
            }
            // Since land never gets cheaper from sector to sector, a level may take longer than planned.
            const double longer = std::clamp(minutes_ / course.minutes, 0.7, 1.4);
            minutesToAimAt_ *= longer;
            // If the plan sets the prices of land, those of upgrades keep the player busy, and use up spare coins.
            const bool isRich = course.minutesOfCoins > mostMinutesOfCoins;
            dearness_ = std::clamp(dearness_ * (isRich ? 2 : longer * longer * longer), 1.0, 1000.0);
            if (ArePricesGiven()) SetUpgrades(PlanUpgrades(play));
            Improve(goals_, play.Goals(), increments);
            SetGoals(goals_);
        }
        SetGoals(bestGoals);
        SetUpgrades(bestUpgrades);
        return true;
    }

    // Mends the goals until they also suit newcomers, who don't claim them at once. Each round mends the list for the
    // delay that it suits least, and the best list stays.
    bool MendGoals() {
        constexpr int mostTries = 20;
        double best = 1e9;
        auto bestGoals = goals_;
        for (int number = 0; number < mostTries; ++number) {
            double miss = 0, worst = 0;
            std::optional<LevelGoalInfo> mended;
            for (const int secondsBeforeClaim : {0, 30, 60, 90}) {
                Play play(place_, settings_, config_, HabitsAt(place_, secondsBeforeClaim));
                GoalWorkshop goals(play.Game(), play.HexesBeforeGoals());
                const auto course = play.ToTheEnd([&] { goals.Watch(); });
                if (!course.isFinished) return false;
                const auto weak = static_cast<double>(course.WeakGoals());
                miss += weak + 10 * std::max(course.longestWait - partToAimAt * LongWaitAt(place_), 0.0);
                auto list = goals_;
                if (goals.Mend(list, play.Goals()) && weak > worst) worst = weak, mended = std::move(list);
            }
            if (miss < best) best = miss, bestGoals = goals_;
            if (!mended) break;
            SetGoals(*std::move(mended));
        }
        SetGoals(bestGoals);
        return true;
    }

    double MissOf(const Course& course) const {
        const auto beyond = [](double value, double most) { return std::max(value - most, 0.0); };
        return std::abs(std::log(course.minutes / minutes_)) +
               beyond(course.longestWait, partToAimAt * LongWaitAt(place_)) +
               0.1 * beyond(course.minutesWithoutLand, (ArePricesGiven() ? 2 : 1) * mostMinutesWithoutLand) +
               0.1 * static_cast<double>(course.goalsDoneAtOnce.size()) +
               (ArePricesGiven() ? 0.02 * beyond(course.minutesOfCoins, mostMinutesOfCoins) : 0) +
               beyond(PartOfLongestVisit(), mostOfALevelInOneRegion);
    }

    double PartOfLongestVisit() const {
        double longest = 0, all = 0;
        for (auto& visit : experience_.visits) {
            longest = std::max(longest, visit.Length());
            all += visit.Length();
        }
        return longest / std::max(all, 1.0);
    }

    Course Try(Play& play, const std::function<void()>& watch) {
        const auto paying = PayWorthOfGoals(play.Game());
        if (ArePricesGiven()) return play.ToTheEnd(watch);
        PriceWorkshop prices(play.Game(), 60 * minutesToAimAt_, experience_);
        auto course = play.ToTheEnd([&] { prices.Watch(), watch(); });
        if (course.isFinished) experience_ = prices.Learned(), rows_ = prices.Rows();
        return course;
    }

    void WritePrices(const std::vector<SectorInfo>& rows) const {
        WriteText(Constants::Path::MainSectorInfoRelativePath(plan_.name), WriteJson(rows));
    }
    void SetUpgrades(const std::string& text) {
        upgrades_ = text;
        WriteText(Constants::Path::MainSoftUpgradeRelativePath(plan_.name), text);
        config_.levelUpgradesJson = fmt::format("{{\"{}\": {}}}", plan_.name, text);
    }
    void SetGoals(LevelGoalInfo goals) {
        goals_ = std::move(goals);
        const auto text = WriteGoals(goals_);
        WriteText(Constants::Path::MainGoalsRelativePath(plan_.name), text);
        config_.levelGoalsJson = fmt::format("{{\"{}\": {}}}", plan_.name, text);
    }

    const int place_;
    const PacePlan& plan_;
    const double minutes_;
    double minutesToAimAt_ = minutes_;
    const GameSettings& settings_;
    KwoWrapperGameConfig config_;
    std::vector<SectorInfo> rows_;
    LevelGoalInfo goals_;
    std::string upgrades_;
    PriceExperience experience_;
    std::map<int, double> incomes_;  // per minute, by sector
    double dearness_ = 1;            // of upgrades
};

class Chain {
public:
    Chain()
        : settings_(GameSettings::Load(files_)),
          config_(KwoWrapperGameConfig::Load(files_)),
          levels_(ReadJson<LevelChain>(config_.levelChain).NamesAmong(settings_.levels.mainLevels)) {
        for (auto& plan : ReadJson<std::vector<PacePlan>>(ReadFile("tools/content/levels.json").value()))
            plans_.emplace(plan.name, plan);
    }

    int Length() const { return static_cast<int>(levels_.size()); }
    int PlaceOf(std::string_view level) const {
        return static_cast<int>(std::ranges::find(levels_, level) - levels_.begin());
    }
    bool ArePricesGiven(const std::string& level) const { return !plans_.at(level).prices.empty(); }

    static std::string ComplaintOfWaits(const Course& course, int place) {
        if (!course.isFinished) return "IT CAN'T BE FINISHED";
        return course.longestWait > LongWaitAt(place) ? "TOO LONG A WAIT" : "";
    }
    // What is wrong with the pace of a level; empty if nothing is. Prices from the plan may make it longer. The limits
    // leave room for chance, since each level begins with what the last one left.
    std::string Complaint(const Course& course, int place, double minutesOfLast) const {
        if (auto ofWaits = ComplaintOfWaits(course, place); !ofWaits.empty()) return ofWaits;
        if (place == 0 && (course.minutes < 15 || course.minutes > 30)) return "NOT 15 TO 30 MINUTES";
        if (place < Length() && course.WeakGoals() > mostWeakGoals) return "GOALS THAT AREN'T WORTH A TAP";
        if (course.minutesForAHex < fewestMinutesForAHex) return "LAND FOR NEXT TO NOTHING";
        if (ArePricesGiven(course.level)) return {};
        if (place > 0 && place < 5 && (course.minutes < 25 || course.minutes > 75)) return "NOT 25 TO 75 MINUTES";
        if (course.minutes > mostMinutes || course.minutes > mostTimesTheLast * minutesOfLast) return "TOO LONG";
        return {};
    }

    Course PlayAt(int place) const { return PlayAt(place, HabitsAt(place)); }
    Course PlayAt(int place, const Habits& habits) const { return Play(place, settings_, config_, habits).ToTheEnd(); }
    // Stricter than a complaint, because the next play at the same prices may have another income.
    bool IsAsMeant(const Course& course, int place) const {
        if (course.longestWait > partToAimAt * LongWaitAt(place)) return false;
        return ArePricesGiven(course.level) ||
               (course.cheapestRegion >= cheapestRegion && course.dearestRegion <= dearestRegion);
    }
    // If the result has a flaw, tries again with a little more or less time, which gives the level another course.
    // Makes the level shorter if somebody who plays at a stretch would wait too long.
    Course FitAt(int place, double minutesOfLast) const {
        auto& plan = plans_.at(levels_.at(static_cast<std::size_t>(place)));
        const double minutes = std::min({plan.minutes, 0.9 * mostMinutes, timesTheLastToAimAt * minutesOfLast});
        double shorter = 1;
        for (double part : {1.0, 1.03, 0.97, 1.06, 0.94}) {
            if (!LevelFit(place, plan, shorter * part * minutes, settings_, config_).Fit()) return {.level = plan.name};
            const auto course = PlayAt(place);
            const bool isBrisk = PlayAt(place, Habits()).longestWait <= partToAimAt * LongWaitAt(place);
            if (isBrisk && Complaint(course, place, minutesOfLast).empty() && IsAsMeant(course, place)) break;
            if (!isBrisk) shorter *= 0.88;
        }
        return FitGoalsAt(place);
    }

    Course FitGoalsAt(int place) const {
        auto& plan = plans_.at(levels_.at(static_cast<std::size_t>(place)));
        if (!LevelFit(place, plan, plan.minutes, settings_, config_).FitGoals()) return {.level = plan.name};
        return PlayAt(place);
    }

private:
    Files files_;
    GameSettings settings_;
    KwoWrapperGameConfig config_;
    std::vector<std::string> levels_;
    std::map<std::string, PacePlan> plans_;
};

}  // namespace

int main(int count, char** words) {
    const Chain chain;
    Arguments arguments(count, words);
    const bool isFitting = arguments.Take("--fit"), isFittingGoals = arguments.Take("--fit-goals");
    const bool isAtAStretch = arguments.Take("--at-a-stretch");
    const int secondsBeforeClaim = arguments.After<int>("--claims-after", 0).value_or(0);
    const auto first = arguments.After<std::string>("--from");
    int place = first ? chain.PlaceOf(*first) : 0;
    if (place == chain.Length()) arguments.Refuse(*first);
    const auto levels = arguments.After<int>("--levels");
    const int end = levels ? place + *levels : chain.Length() + levelsOfSecondCycle;
    arguments.End();
    if (place > 0 && !std::filesystem::exists(SaveAt(place))) {
        std::puts("No play has reached this level yet.");
        return 1;
    }
    int complaints = 0;
    for (double minutes = mostMinutes; place < end; ++place) {
        const bool isFirstCycle = place < chain.Length();
        const auto habits = isAtAStretch ? Habits() : HabitsAt(place, secondsBeforeClaim);
        const auto course = isFitting && isFirstCycle        ? chain.FitAt(place, minutes)
                            : isFittingGoals && isFirstCycle ? chain.FitGoalsAt(place)
                                                             : chain.PlayAt(place, habits);
        const auto complaint =
            isAtAStretch ? Chain::ComplaintOfWaits(course, place) : chain.Complaint(course, place, minutes);
        fmt::print(
            "{:3} {:<10} {:4.0f} minutes, longest wait {:4.1f}, without land {:4.1f}, coins left for {:4.1f}, "
            "a hex for {:.2f}, the last for {:.2f}; {:3} goals for {:.2f} hexes, done at once: {}, poor: {}, rich: {}; "
            "regions for {:.1f} to {:.1f} hexes  {}{}\n",
            place + 1, course.level, course.minutes, course.longestWait, course.minutesWithoutLand,
            course.minutesOfCoins, course.minutesForAHex, course.minutesForTheLastHex, course.goals,
            MedianOf(course.hexesForAGoal), fmt::join(course.goalsDoneAtOnce, " "), fmt::join(course.poorGoals, " "),
            fmt::join(course.richGoals, " "), course.cheapestRegion, course.dearestRegion, complaint,
            course.unused.empty() ? "" : " never used: " + course.unused);
        std::fflush(stdout);
        if (!course.isFinished) return 1;
        complaints += !complaint.empty();
        if (!chain.ArePricesGiven(course.level)) minutes = course.minutes;
    }
    return complaints > 0;
}
