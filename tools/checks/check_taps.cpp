// Taps everything that the map offers, with a finger that lands beside its target and mostly below it, like a real one:
// check_taps [taps on each kind of target in each game]. The games are on islands along the chain, at the start, midway
// and late, and on the territory event's map, with little money and with much, from random distances and from the
// farthest. Reports how often a tap did what it was meant for, how often it bought land by mistake, and how often it
// removed the wrong line, and fails if any of these is worse than players put up with. New signs with buttons and new
// things to pick up are included automatically. Newcomers come first: as many of them take the lessons of the first
// island with such fingers, and as many again with all settings switched.
#include <algorithm>
#include <cmath>
#include <cstdio>
#include <map>

#include "Arguments.h"
#include "app/StartGame.h"
#include "debug/AutoPlayer.h"
#include "debug/InstallDebug.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/base/Time.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/run/Tester.h"
#include "engine/widgets/Buttons.h"
#include "engine/widgets/Visuals.h"
#include "features/guides/GuideInvoker.h"
#include "features/guides/Lesson.h"
#include "features/guides/LevelGuideSettings.h"
#include "features/guides/OnlyGuides.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "services/wrapper/AnalyticsManager.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "shell/overlays/GoalWorldSpaceUI.h"
#include "shell/overlays/PopupsController.h"
#include "shell/overlays/TilesPricesUI.h"
#include "shell/overlays/WorldSpaceUI.h"
#include "shell/ui/ISettingsWindow.h"
#include "shell/ui/Navigator.h"
#include "shell/ui/ScreenStack.h"
#include "world/connections/ConnectionsService.h"
#include "world/connections/IMapInputHandler.h"
#include "world/connections/MapConnectionSettings.h"
#include "world/economy/GameplaySignals.h"
#include "world/economy/OpenHexCommand.h"

namespace mapwright {
namespace {

// A moment at which games are played, and the commands that lead to it.
struct Moment {
    const char* name;
    std::vector<int> finishedBefore;  // a game for each
    std::vector<const char*> road;
    std::vector<const char*> entrance = {};  // from the game's start to the map that is played
};
constexpr const char* fromAfar = ", from afar";
const std::vector<const char*> toTheEvent{"scene CaptureTerritoriesEvent", "run 15"};
const Moment moments[] = {
    {"on arriving", {0, 2, 5, 9, 16, 27, 41, 60}, {"open_hub", "run 2"}},
    {"midway", {2, 9, 27, 60}, {"open_hub", "coins 1000000000000", "autoplay 2", "run 5"}},
    {"late", {0, 2, 5, 9, 16, 27, 41, 60}, {"coins 1000000000000", "autoplay 10", "run 20"}},
    {"on arriving at the event's map",
     {9, 27},
     {"total_sectors 200", "run 2", "skip_time 691200", "run 1"},
     toTheEvent},
    {"later on the event's map",
     {9, 27},
     {"total_sectors 200", "run 2", "skip_time 691200", "run 1", "scene CaptureTerritoriesEvent", "run 15",
      "grant ct_currency_coins 1000000", "play 15", "run 5"},
     toTheEvent},
};

// In percent of the taps, at all moments together.
struct Limits {
    double right = 0, bought = 4, linesLost = 10;
};
const std::map<std::string, Limits, std::less<>> limits{{"OpenedAdvisorBuildingPointer", {85, 4, 6}},
                                                        {"OpenedAdvisorBuildingPointer, from afar", {84, 5, 6}},
                                                        {"arrow", {75, 3, 6.3}},
                                                        {"arrow clear of the edge's signs", {99, 0, 0}},
                                                        {"arrow clear of the edge's signs, from afar", {99, 0, 0}},
                                                        {"arrow, from afar", {75, 4, 6.3}},
                                                        {"beside a popup", {99, 0.5, 0.5}},
                                                        {"beside a popup, from afar", {99, 0.5, 0.5}},
                                                        {"building", {92, 2, 2.6}},
                                                        {"building, from afar", {90, 4, 3}},
                                                        {"city's bar", {85, 2.5, 8}},
                                                        {"closing a popup", {80, 2.5, 0}},
                                                        {"closing a popup, from afar", {78, 3, 0}},
                                                        {"drawing a line", {75, 0, 0.5}},
                                                        {"drawing a line, from afar", {75, 0, 0.5}},
                                                        {"factory's goods", {68, 2, 8}},
                                                        {"price", {75, 4, 3}},
                                                        {"price that is too dear", {70, 1, 3}},
                                                        {"price that is too dear, from afar", {62, 1, 3}},
                                                        {"price, from afar", {67, 6, 3}},
                                                        {"removing a line", {51, 2, 11.3}},
                                                        {"removing a line, from afar", {45, 2.5, 11.3}},
                                                        {"sign clear of the edge's signs", {99, 0, 0}},
                                                        {"sign clear of the edge's signs, from afar", {99, 0, 0}}};

struct Figures {
    int taps = 0, right = 0, bought = 0, linesLost = 0;
};
Figures operator+(const Figures& a, const Figures& b) {
    return {a.taps + b.taps, a.right + b.right, a.bought + b.bought, a.linesLost + b.linesLost};
}
using Table = std::map<std::string, Figures>;

// Fingers land 2.4 mm beside their target on average, and mostly below it.
Vec2 SomewhereNear(Vec2 point, const Stage& stage, std::mt19937_64& dice) {
    constexpr float pointsPerMillimetre = 16;  // on a phone that is 68 mm wide
    constexpr float low = 1.2f * pointsPerMillimetre, spread = 1.7f * pointsPerMillimetre;
    std::normal_distribution<float> error(0, spread);
    const auto [width, height] = stage.Size();
    const float x = point.x + error(dice), y = point.y + error(dice) - low;
    return {std::clamp(x, 1.f, width - 1), std::clamp(y, 1.f, height - 1)};
}

// A running game. Its listeners end before it does.
struct Run {
    Run(const std::filesystem::path& folder, const Module& guides, const Json& settings = Json::Object())
        : application({.screen = {.mode = ScreenMode::Headless}, .dataFolder = folder}) {
        if (settings != Json::Object()) application.preferences.ReplaceAll(settings);
        auto modules = DebugModules();
        if (guides)
            for (auto* scene : {&modules.gameplay, &modules.capture}) scene->push_back(guides);
        StartGame(application, modules);
        if (!ReachMap(application)) throw std::runtime_error("The map doesn't start");
        for (auto* command : {"run 2", "mute_offers 1", "skip_ads"}) Do(command);
    }

    void Do(std::string_view command) { application.commands.Run(command); }
    template <class Service>
    Service& Get() {
        return application.scenes.Active()->container.Get<Service>();
    }

    Application application;
    Tester tester{application};
    Scope listeners;
};

// Takes a newcomer through the lessons of the first island: does what their hands show, and plays automatically in
// between. If a tap beside the target fails, an exact one follows.
class Newcomer {
public:
    Newcomer(const Json& settings, Table& table, std::mt19937_64& dice)
        : table_(table), dice_(dice), run_(folder_.Path(), {}, settings) {
        auto& config = run_.Get<KwoWrapperGameConfig>();  // so that lessons come without a pause between them
        config.secondsBetweenInterruptions = config.touchesBetweenInterruptions = config.hexesBeforeInterruptions = 0;
        run_.listeners.Add(run_.Get<AnalyticsManager>().Sent.Connect(
            [this](const AnalyticsCall& call) { steps_ += call.operation == "trackTutorialStep"; }));
    }

    // Returns whether all lessons were completed.
    bool TakeLessons() {
        constexpr int patience = 1500;
        AutoPlayer player(run_.application.scenes.Active()->container, {});
        for (int move = 0; !HasLearntAll(); ++move) {
            if (move == patience) return false;
            if (run_.Get<GuideStatus>().IsAnyGuideStarted()) {
                TakeStep();
                continue;
            }
            run_.Get<Navigator>().CloseAll();
            if (!player.DoSomething()) run_.Get<WalletService>().Coin().Add(500);
            run_.tester.Run(0.2f);
        }
        return true;
    }

private:
    bool HasLearntAll() {
        const auto lessons = run_.Get<const LevelGuideSettings>().GetGuidesForLevel("Level 1");
        return std::ranges::none_of(run_.application.scenes.Active()->container.GetAll<GuideInvoker>(),
                                    [&](auto* guide) {
                                        return std::ranges::count(lessons, guide->invoker) > 0 &&
                                               !run_.Get<GuideStatus>().IsGuideComplete(guide->name);
                                    });
    }

    // Does what the hand shows. Since no hand shows which way to pinch, this tries both.
    void TakeStep() {
        run_.tester.Run(0.5f);
        const auto& guides = run_.Get<GuideStatus>();
        const std::string lesson(guides.Guide());
        const auto hand = run_.Get<Lesson>().ShownHand();
        if (!hand) return run_.Do("follow_hand 1");
        if (hand->gesture == Gesture::Pinch) {
            for (float factor : {0.5f, 2.f}) run_.tester.Pinch(hand->from, factor);
            return;
        }

        auto& figures = table_[fmt::format("{}, step {}", lesson, run_.Get<Lesson>().nextStep - 1)];
        const int before = steps_;
        const auto& stage = run_.application.stage;
        const Vec2 from = SomewhereNear(hand->from, stage, dice_);
        if (hand->gesture == Gesture::Drag)
            run_.tester.Drag(from, SomewhereNear(hand->to, stage, dice_));
        else
            run_.tester.Tap(from);
        run_.tester.Run(0.5f);
        const bool hasWorked = steps_ > before || guides.Guide() != lesson;
        ++figures.taps;
        figures.right += hasWorked;
        if (!hasWorked) run_.Do("follow_hand 1");
    }

    Table& table_;
    std::mt19937_64& dice_;
    TemporaryFolder folder_;
    Run run_;
    int steps_ = 0;  // that the lessons have reported
};

// The preferences after a tap on each switch in the settings.
Json SwitchAllSettings() {
    const TemporaryFolder folder;
    Run run(folder.Path(), OnlyGuides({}));
    run.tester.Tap("SettingsButton");
    run.tester.Run(1);
    run.Get<ScreenStack>().Current()->node.ForEach<Toggle>(
        [&](Toggle& toggle) { run.tester.Tap(toggle.node.StageBounds().Center()); });
    return run.application.preferences.All();
}

class Game {
public:
    Game(const Moment& moment, int finishedBefore, Table& table, std::mt19937_64& dice)
        : moment_(moment), table_(table), dice_(dice) {
        Launch(save_.Path());
        if (finishedBefore > 0) Do(fmt::format("finish_levels {}", finishedBefore));
        Do("run 5");
        for (auto* command : moment.road) Do(command);
        Do("background");
        time_ = DeviceSeconds();
        Begin();
    }

    void Play(int taps) {
        // Land is bought last, since that changes the island.
        for (const auto aim :
             {&Game::LookAtEdge, &Game::AimAtArrow, &Game::AimAtGoods, &Game::AimAtCity, &Game::AimAtBuilding,
              &Game::AimAtRocket, &Game::AimAtSign, &Game::AimBesidePopup, &Game::AimAtFreeLand, &Game::AimAtLine,
              &Game::AimAtNewLine, &Game::AimAtPickup, &Game::AimAtDearPrice, &Game::AimAtPrice})
            for (int i = 0; i < taps; ++i) {
                isFarthest_ = i % 2 == 1;
                isPoor_ = i % 4 < 2;
                TidyUp();
                if (auto target = (this->*aim)()) Touch(*target);
            }
    }

private:
    using Line = std::pair<Building*, Building*>;
    struct Target {
        std::string kind;
        Vec2 point;
        std::function<bool()> isMet;
        std::optional<Hex> land = {};  // that is meant to be bought
        std::optional<Vec2> dragTo = {};
        std::optional<Line> lineToRemove = {};
    };
    // What a tap has opened.
    using Opened = std::pair<const Building*, const Window*>;

    void Launch(const std::filesystem::path& folder) {
        run_.reset();
        run_.emplace(folder, OnlyGuides({}));
    }

    // Starts from the save again. After land was bought by mistake, or the map was left, the next taps would meet
    // another map.
    void Begin() {
        run_.reset();
        SetClocksByHand(time_);
        std::filesystem::remove_all(copy_.Path());
        std::filesystem::copy(save_.Path(), copy_.Path(), std::filesystem::copy_options::recursive);
        Launch(copy_.Path());
        for (auto* command : moment_.entrance) Do(command);
        scene_ = run_->application.scenes.Active();

        auto& signals = Get<Signals>();
        const auto listen = [&](auto& event, auto handler) { run_->listeners.Add(event.Connect(handler)); };
        listen(signals.Get<ClickOnBuildingSignal>(), [this](auto& tap) { tapped_ = tap.building.hex; });
        listen(signals.Get<ClickHexWithoutPurchaseSignal>(), [this](auto& tap) { refused_ = tap.hex; });
        listen(signals.Get<MapOpenTileSignal>(), [this](auto& opening) { bought_ = opening.hex; });
        lines_ = Lines();
    }

    void Do(std::string_view command) { run_->Do(command); }
    template <class Service>
    Service& Get() {
        return run_->Get<Service>();
    }
    Vec2 SomewhereNear(Vec2 point) { return mapwright::SomewhereNear(point, run_->application.stage, dice_); }

    void Touch(const Target& target) {
        for (auto* answer : {&tapped_, &refused_, &bought_}) answer->reset();
        const auto before = Lines();
        if (target.dragTo)
            run_->tester.Drag(SomewhereNear(target.point), SomewhereNear(*target.dragTo), 0.1f);
        else
            run_->tester.Tap(SomewhereNear(target.point));
        auto& figures = FiguresOf(target.kind);
        ++figures.taps;
        figures.right += target.isMet();
        const bool isMistaken = bought_ && bought_ != target.land;
        figures.bought += isMistaken;
        for (auto& line : before)
            figures.linesLost += line != target.lineToRemove && !IsThere(line) && !MayLetGo(*line.second);
        if (isMistaken) Begin();
    }

    Figures& FiguresOf(const std::string& kind) { return table_[isFarthest_ ? kind + fromAfar : kind]; }

    // Quests and the rocket drop their lines by themselves once they have all their goods.
    static bool MayLetGo(const Building& target) {
        return target.Type() == BuildingTypes::Quest || target.Type() == BuildingTypes::Goal;
    }
    bool IsOwnedByPlayer(const Building& building) {
        return Get<MapRules>().IsOwnedByPlayer(Get<Map>().At(building.hex));
    }
    std::vector<Line> Lines() {
        std::vector<Line> lines;
        for (auto& line : Get<ConnectionsService>().AllConnections())
            if (IsOwnedByPlayer(*line->from) && IsOwnedByPlayer(*line->to)) lines.emplace_back(line->from, line->to);
        return lines;
    }
    bool IsThere(const Line& line) { return Get<ConnectionsService>().HasConnection(*line.first, *line.second); }
    void Remove(const Line& gone) {
        auto& lines = Get<ConnectionsService>();
        for (auto& line : lines.AllConnections())
            if (gone == Line(line->from, line->to)) return lines.Break(line->id);
    }

    // Closes windows, and restores lines and money. Waits first, so that no tap counts as half of a double tap.
    void TidyUp() {
        constexpr float secondsBetweenTaps = 0.5f;
        run_->tester.Run(secondsBetweenTaps);
        if (run_->application.scenes.Active() != scene_) Begin();
        if (Get<ScreenStack>().Count() > 0) {
            Get<ScreenStack>().PopAll();
            run_->tester.Run(1);
        }
        Get<PopupsController>().Hide();
        // These lines are gone for good, with a collected quest or because of a rival.
        std::erase_if(lines_, [this](auto& line) {
            return !line.second->spawned || !IsOwnedByPlayer(*line.first) || !IsOwnedByPlayer(*line.second);
        });
        for (auto& line : Lines())
            if (!std::ranges::count(lines_, line)) Remove(line);
        for (auto& line : lines_) Get<ConnectionsService>().Create(*line.first, *line.second);
        FillPurse(isPoor_ ? 2.2 : 1e6);
    }

    // Sets the player's money to the price of so many hexes.
    void FillPurse(double hexes) {
        auto& wallet = Get<WalletService>();
        PriceAward price{wallet.Coin().Resource(), 0};
        for (Hex hex : Get<TilesPricesUI>().PricedHexes()) {
            const auto own = Get<ITilePriceCalculationService>().CalculateNextTilePrice(Get<Map>().At(hex));
            price.amount = std::max(price.amount, own.amount);
        }
        if (price.amount == 0) return;  // no land is for sale
        price.amount = static_cast<Amount>(static_cast<double>(price.amount) * hexes);
        const auto owned = wallet.GetAmount(price.currency);
        if (owned > price.amount) wallet.Withdraw({price.currency, owned - price.amount}, "tool");
        if (owned < price.amount) wallet.Accrue(PriceAward{price.currency, price.amount - owned}, "tool");
        run_->application.loop.Step();
    }

    // Looks from the farthest distance, or from any between that and the usual one.
    void LookAt(Hex hex) {
        auto& camera = Get<DragCamera>();
        const float farthest = camera.CameraSizeSettings().max;
        camera.SetCameraSize(isFarthest_ ? farthest : Random::Range(camera.BaseOrthographicSize(), farthest, dice_));
        camera.MoveCameraToHex(hex);
        run_->application.loop.Step();
    }
    Vec2 PointOf(Hex hex) { return Get<WorldSpaceUI>().CalculatePosition(hexLayout.HexToPixel3(hex)); }
    Vec2 PointOf(Hex hex, Vec2 placeOnLabel) {
        return PointOf(hex) + placeOnLabel * Get<WorldSpaceUI>().CalculateScale();
    }
    Vec2 PriceOf(Hex hex) { return PointOf(hex, {0, PriceHeight(Get<Map>().At(hex))}); }
    bool IsOnScreen(Vec2 point) {
        const auto [width, height] = run_->application.stage.Size();
        return Rect{0, 0, width, height}.Contains(point);
    }
    bool IsInSight(Vec2 point) { return IsOnScreen(point) && !run_->application.stage.HitTest(point); }
    // A sign that lies over the building may have opened its popup.
    std::function<bool()> IsTapped(Hex hex) {
        return [this, hex] {
            const auto* shown = Get<BuildingPopup>().Shown();
            return !bought_ && (tapped_ == hex || (shown && shown->hex == hex));
        };
    }
    Opened WhatIsOpen() { return {Get<BuildingPopup>().Shown(), Get<ScreenStack>().Current()}; }

    template <class Condition>
    Building* SomeBuilding(Condition isMeant) {
        std::vector<Building*> found;
        for (auto& building : Get<Buildings>().All())
            if (building.open && building.spawned && IsOwnedByPlayer(building) && IsInteractable(building.Type()) &&
                isMeant(building))
                found.push_back(&building);
        return found.empty() ? nullptr : Random::Pick(found, dice_);
    }
    Building* SomeBuilding() {
        return SomeBuilding([](auto&) { return true; });
    }

    std::optional<Target> AimAtArrow() {
        auto* building = SomeBuilding([&](auto& each) {
            const auto own = LabelOf(each, Get<MapEconomy>());
            return own && own->canUpgrade;
        });
        if (!building) return {};
        LookAt(building->hex);
        const auto place =
            LabelPainter::ArrowPlace(*LabelOf(*building, Get<MapEconomy>()), Get<WorldSpaceUI>().Detail());
        return Target{"arrow", PointOf(building->hex, place), IsTapped(building->hex)};
    }

    // Aims at the bar that shows the city's growth. It is hidden from far away.
    std::optional<Target> AimAtCity() {
        auto* city = SomeBuilding([](auto& each) { return each.Type() == BuildingTypes::City; });
        if (!city) return {};
        LookAt(city->hex);
        if (Get<WorldSpaceUI>().Detail() == LabelDetail::Far) return {};
        return Target{"city's bar", PointOf(city->hex, {0, LabelLook::foot}), IsTapped(city->hex)};
    }

    // Aims at the label with a factory's goods, which hangs over the land below it.
    std::optional<Target> AimAtGoods() {
        auto* factory = SomeBuilding([&](auto& each) {
            const auto own = LabelOf(each, Get<MapEconomy>());
            return own && own->goodsCount > 0 && !own->product.Empty();
        });
        if (!factory) return {};
        LookAt(factory->hex);
        if (Get<WorldSpaceUI>().Detail() == LabelDetail::Far) return {};
        return Target{"factory's goods", PointOf(factory->hex, {0, goodsFoot}), IsTapped(factory->hex)};
    }

    std::optional<Target> AimAtBuilding() {
        auto* building = SomeBuilding();
        LookAt(building->hex);
        return Target{"building", PointOf(building->hex), IsTapped(building->hex)};
    }

    std::optional<Target> AimAtRocket() {
        auto* rocket = SomeBuilding([](auto& each) { return each.Type() == BuildingTypes::Goal; });
        if (!rocket || !Get<GoalWorldSpaceUI>().IsGoalNotificatorVisible()) return {};
        LookAt(rocket->hex);
        return Target{"rocket's sign", PointOf(rocket->hex, GoalWorldSpaceUI::exclamationPlace), IsTapped(rocket->hex)};
    }

    std::optional<Target> AimAtPrice() {
        const auto hexes = Get<TilesPricesUI>().PricedHexes();
        if (hexes.empty()) return {};
        const auto hex = Random::Pick(hexes, dice_);
        LookAt(hex);
        if (!IsInSight(PriceOf(hex))) return {};
        return Target{"price", PriceOf(hex), [this, hex] { return bought_ == hex && WhatIsOpen() == Opened(); }, hex};
    }

    std::optional<Target> AimAtDearPrice() {
        FillPurse(0.5);
        auto target = AimAtPrice();
        if (!target) return {};
        target->kind = "price that is too dear";
        target->isMet = [this, hex = *target->land] { return refused_ == hex && WhatIsOpen() == Opened(); };
        return target;
    }

    // Aims beside a popup, where there is neither a button nor a visible price.
    std::optional<Target> AimBesidePopup() {
        if (!OpenSomePopup()) return {};
        const auto popup = Get<BuildingPopup>().View().StageBounds();
        const auto prices = Get<TilesPricesUI>().PricedHexes();
        const auto isOnPrice = [&](Vec2 point) {
            return std::ranges::any_of(prices, [&](Hex hex) {
                const Vec2 price = PriceOf(hex), way = point - price;
                return !popup.Contains(price) && std::abs(way.x) < 110 && std::abs(way.y) < 75;
            });
        };
        for (int attempt = 0; attempt < 20; ++attempt) {
            constexpr float farthest = 90;
            const Vec2 point{Random::Range(popup.x - farthest, popup.x + popup.width + farthest, dice_),
                             Random::Range(popup.y - farthest, popup.y + popup.height + farthest, dice_)};
            if (popup.Contains(point) || !IsInSight(point) || isOnPrice(point)) continue;
            return Target{"beside a popup", point, [this] { return !bought_; }};
        }
        return {};
    }

    std::optional<Target> AimAtFreeLand() {
        if (!OpenSomePopup()) return {};
        auto free = Get<Map>().GetEmptyOpenCells();
        std::erase_if(free, [&](Hex hex) {
            return !IsInSight(PointOf(hex)) || !Get<MapRules>().IsOwnedByPlayer(Get<Map>().At(hex));
        });
        if (free.empty()) return {};
        return Target{"closing a popup", PointOf(Random::Pick(free, dice_)),
                      [this] { return WhatIsOpen() == Opened(); }};
    }

    bool OpenSomePopup() {
        auto* building = SomeBuilding();
        LookAt(building->hex);
        Get<PopupsController>().ShowPopupForBuilding(*building);
        run_->tester.Run(0.3f);
        return Get<BuildingPopup>().Shown();
    }

    std::optional<Target> AimAtLine() {
        if (lines_.empty()) return {};
        const auto line = Random::Pick(lines_, dice_);
        const auto middle = FractionalHex(line.first->hex).HexLerp(line.second->hex, 0.5);
        LookAt(middle.HexRound());
        auto place = hexLayout.HexToPixel3(middle);
        place.y = mapConnectionSettings.height;
        return Target{.kind = "removing a line",
                      .point = Get<WorldSpaceUI>().CalculatePosition(place),
                      .isMet = [this, line] { return !IsThere(line); },
                      .lineToRemove = line};
    }

    std::optional<Target> AimAtNewLine() {
        if (lines_.empty()) return {};
        const auto line = Random::Pick(lines_, dice_);
        const auto from = line.first->hex, to = line.second->hex;
        LookAt(FractionalHex(from).HexLerp(to, 0.5).HexRound());
        if (!IsInSight(PointOf(from)) || !IsInSight(PointOf(to))) return {};
        Remove(line);
        return Target{.kind = "drawing a line",
                      .point = PointOf(from),
                      .isMet = [this, line] { return IsThere(line); },
                      .dragTo = PointOf(to),
                      .lineToRemove = line};
    }

    // Taps nothing, but checks that signs at the edge of the screen don't cover those of buildings.
    std::optional<Target> LookAtEdge() {
        LookAt(SomeBuilding()->hex);
        run_->tester.Run(0.5f);
        const auto count = [&](const char* kind, Vec2 point) {
            if (!IsOnScreen(point)) return;
            auto& figures = FiguresOf(kind);
            ++figures.taps;
            constexpr float size = 20;
            figures.right += std::ranges::none_of(
                std::initializer_list<Vec2>{{0, 0}, {size, 0}, {-size, 0}, {0, size}, {0, -size}},
                [&](Vec2 part) { return IsUnderEdgeSign(point + part * Get<WorldSpaceUI>().CalculateScale()); });
        };
        for (auto& building : Get<Buildings>().All())
            if (const auto label = LabelOf(building, Get<MapEconomy>()); label && label->canUpgrade)
                count("arrow clear of the edge's signs",
                      PointOf(building.hex, LabelPainter::ArrowPlace(*label, Get<WorldSpaceUI>().Detail())));
        Get<UiHierarchyProvider>().worldCanvas.ForEach<Button>(
            [&](Button& button) { count("sign clear of the edge's signs", button.node.StageBounds().Center()); });
        return {};
    }
    bool IsUnderEdgeSign(Vec2 point) {
        const auto* hit = run_->application.stage.HitTest(point);
        while (hit && !hit->name.ends_with("Pointer")) hit = hit->Parent();
        return hit && !hit->IsBelow(Get<UiHierarchyProvider>().worldCanvas);
    }

    std::optional<Target> AimAtPickup() {
        std::vector<std::pair<IMapPickups*, Hex>> found;
        for (auto* pickups : run_->application.scenes.Active()->container.GetAll<IMapPickups>())
            for (auto& tile : Get<Map>().Tiles())
                if (pickups->Contains(tile.hex)) found.emplace_back(pickups, tile.hex);
        std::erase_if(found, [&](auto& each) { return !Get<MapRules>().IsOwnedByPlayer(Get<Map>().At(each.second)); });
        if (found.empty()) return {};
        const auto [pickups, hex] = Random::Pick(found, dice_);
        LookAt(hex);
        return Target{TypeName(typeid(*pickups)), PointOf(hex),
                      [this, pickups, hex] { return !pickups->Contains(hex) || WhatIsOpen().second; }};
    }

    // Aims at a sign with a button of its own. The tap is right if it opens the same as one on the sign's middle.
    std::optional<Target> AimAtSign() {
        LookAt(SomeBuilding()->hex);
        std::vector<Node*> signs;
        Get<UiHierarchyProvider>().worldCanvas.ForEach<Button>([&](Button& button) {
            const auto point = button.node.StagePoint();
            const auto* hit = IsOnScreen(point) ? run_->application.stage.HitTest(point) : nullptr;
            if (hit && hit->IsBelow(button.node)) signs.push_back(&button.node);
        });
        if (signs.empty()) return {};
        const auto& sign = *Random::Pick(signs, dice_);
        const auto kind = sign.name;
        // A button may respond beyond what is drawn.
        const auto point =
            (sign.TryGet<Shape>() || sign.Children().empty() ? sign : *sign.Children().front()).StageBounds().Center();
        if (!IsOnScreen(point)) return {};
        run_->tester.Tap(point);
        const auto meant = WhatIsOpen();
        if (meant == Opened() || meant.second) return {};
        Get<PopupsController>().Hide();
        run_->tester.Run(0.5f);
        return Target{kind, point, [this, meant] { return WhatIsOpen() == meant; }};
    }

    const Moment& moment_;
    Table& table_;
    std::mt19937_64& dice_;
    TemporaryFolder save_, copy_;
    double time_ = 0;  // of the save
    std::optional<Run> run_;
    const Scene* scene_ = nullptr;                  // that is played
    bool isFarthest_ = false;                       // whether the camera is as far away as possible
    bool isPoor_ = false;                           // whether the player can pay for two hexes at most
    std::vector<Line> lines_;                       // as they were drawn
    std::optional<Hex> tapped_, refused_, bought_;  // the hex whose building or price has responded to the tap
};

double Percent(int count, const Figures& figures) { return 100.0 * count / figures.taps; }

void PrintHead(const char* title) {
    std::printf("\n%-42s %6s %8s %8s %8s\n", title, "taps", "right %", "bought %", "lines lost %");
}

void Print(const std::string& kind, const Figures& figures) {
    std::printf("%-42s %6d %8.1f %8.1f %8.1f", kind.c_str(), figures.taps, Percent(figures.right, figures),
                Percent(figures.bought, figures), Percent(figures.linesLost, figures));
}

// How far the result of so many taps may differ from a share by chance, in percent.
double Chance(double share, int taps) { return 2 * std::sqrt(share * (100 - share) / taps); }

// Prints the figures, and returns false if they are beyond the limits.
bool Tell(const std::string& kind, const Figures& figures, const Limits& limit) {
    const auto isAtMost = [&](int count, double most) {
        return Percent(count, figures) <= most + Chance(most, figures.taps);
    };
    const bool isWell = Percent(figures.right, figures) >= limit.right - Chance(limit.right, figures.taps) &&
                        isAtMost(figures.bought, limit.bought) && isAtMost(figures.linesLost, limit.linesLost);
    Print(kind, figures);
    if (!isWell) std::printf("  at least %g and at most %g, %g", limit.right, limit.bought, limit.linesLost);
    std::puts("");
    return isWell;
}

Limits LimitsOf(const std::string& kind) {
    const auto found = limits.find(kind);
    return found == limits.end() ? Limits() : found->second;
}

// Prints how often a first tap does what a lesson's hand shows, at each step. Returns false if that happens too rarely,
// or if a newcomer never finishes the lessons.
bool TeachNewcomers(int count, const char* who, const Json& settings, std::mt19937_64& dice) {
    Table table;
    int stuck = 0;
    for (int i = 0; i < count; ++i) stuck += !Newcomer(settings, table, dice).TakeLessons();
    PrintHead(who);
    if (stuck > 0) std::printf("%d of %d never came to their end\n", stuck, count);
    bool isWell = stuck == 0;
    for (auto& [step, figures] : table) isWell &= Tell(step, figures, {.right = 90});
    return isWell;
}

}  // namespace
}  // namespace mapwright

int main(int count, char** words) {
    using namespace mapwright;
    Arguments arguments(count, words);
    const int taps = arguments.Next<int>().value_or(40);
    arguments.End();
    Log::Capture silence;
    constexpr double mondayAtTen = 1'767'607'200;
    SetClocksByHand(mondayAtTen);
    Random::Seed(1);
    std::mt19937_64 dice(1);
    bool isWell = TeachNewcomers(taps, "lessons", Json::Object(), dice);
    isWell &= TeachNewcomers(taps, "lessons with all settings switched", SwitchAllSettings(), dice);
    Table all;
    for (auto& moment : moments) {
        Table table;
        for (int finished : moment.finishedBefore) Game(moment, finished, table, dice).Play(taps);
        PrintHead(moment.name);
        for (auto& [kind, figures] : table) {
            Print(kind, figures);
            std::puts("");
            all[kind] = all[kind] + figures;
        }
    }
    PrintHead("at all times");
    for (auto& [kind, figures] : all) isWell &= Tell(kind, figures, LimitsOf(kind));
    for (auto& [kind, limit] : limits)
        if (!all.contains(kind)) std::printf("%s was never tapped\n", kind.c_str()), isWell = false;
    return isWell ? 0 : 1;
}
