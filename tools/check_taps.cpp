// Taps what the map offers as a real finger does, beside its aim and mostly below it, on eight islands along the chain:
// check_taps [taps on each kind of target on an island]. It tells how often a tap did what it was meant for, and how
// often a line went that was meant to stay, and fails where that is more than players put up with. New signs with
// buttons and new things to pick up join by themselves.
#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <map>

#include "app/StartGame.h"
#include "debug/InstallDebug.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/run/Tester.h"
#include "engine/widgets/Buttons.h"
#include "features/guides/OnlyGuides.h"
#include "shell/overlays/PopupsController.h"
#include "shell/overlays/TilesPricesUI.h"
#include "shell/overlays/WorldSpaceUI.h"
#include "shell/ui/ScreenStack.h"
#include "world/connections/ConnectionsService.h"
#include "world/connections/IMapInputHandler.h"
#include "world/connections/MapConnectionSettings.h"
#include "world/economy/GameplaySignals.h"

namespace mapwright {
namespace {

constexpr int finishedBefore[] = {0, 2, 5, 9, 16, 27, 41, 60};

// In parts of a hundred taps.
struct Limits {
    double linesLost = 10, right = 0;
};
const std::map<std::string, Limits, std::less<>> limits{{"arrow", {6.3, 70}},
                                                        {"building", {2.6, 90}},
                                                        {"closing a popup", {0, 0}},
                                                        {"removing a line", {11.3, 51}},
                                                        {"drawing a line", {0.5, 70}}};

struct Figures {
    int taps = 0, right = 0, linesLost = 0;
};
using Table = std::map<std::string, Figures>;

class Island {
public:
    Island(int finishedBefore, Table& table, std::mt19937_64& dice)
        : table_(table),
          dice_(dice),
          application_({.screen = {.mode = ScreenMode::Headless}, .dataFolder = folder_.Path()}) {
        auto rooms = DebugRooms();
        rooms.gameplay.push_back(OnlyGuides({}));
        StartGame(application_, rooms);
        if (!ReachMap(application_)) throw std::runtime_error("The map doesn't start");
        if (finishedBefore > 0) Do(fmt::format("finish_levels {}", finishedBefore));
        for (auto* command : {"run 5", "mute_offers 1", "skip_ads", "coins 1000000000000", "autoplay 10"}) Do(command);
        Do("run 20");

        auto& signals = Get<Signals>();
        listeners_.Add(signals.Get<ClickOnBuildingSignal>().Connect([this](auto& tap) { tapped_ = tap.building.hex; }));
        listeners_.Add(signals.Get<ClickHexWithoutPurchaseSignal>().Connect([this](auto& tap) { tapped_ = tap.hex; }));
        listeners_.Add(Get<Map>().Opened.Connect([this](Hex hex) { tapped_ = hex; }));
        lines_ = Lines();
    }

    void Play(int taps) {
        for (auto aim : {&Island::AimAtArrow, &Island::AimAtBuilding, &Island::AimAtPrice, &Island::AimBesidePopup,
                         &Island::AimAtLine, &Island::AimAtNewLine, &Island::AimAtPickup, &Island::AimAtSign})
            for (int i = 0; i < taps; ++i) {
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
        std::optional<Vec2> dragTo = {};
        std::optional<Line> lineToRemove = {};
    };
    // What a tap has opened.
    using Opened = std::pair<const Building*, const Window*>;

    void Do(std::string_view command) { application_.commands.Run(command); }
    template <class Service>
    Service& Get() {
        return application_.scenes.Active()->container.Get<Service>();
    }

    // Fingers land 2.4 mm beside what they are meant for on average, and low.
    Vec2 SomewhereNear(Vec2 point) {
        constexpr float pointsPerMillimetre = 16;  // on a phone that is 68 mm wide
        constexpr float low = 1.2f * pointsPerMillimetre, spread = 1.7f * pointsPerMillimetre;
        std::normal_distribution<float> error(0, spread);
        const auto [width, height] = application_.stage.Size();
        const float x = point.x + error(dice_), y = point.y + error(dice_) - low;
        return {std::clamp(x, 1.f, width - 1), std::clamp(y, 1.f, height - 1)};
    }

    void Touch(const Target& target) {
        tapped_.reset();
        const auto before = Lines();
        if (target.dragTo)
            tester_.Drag(SomewhereNear(target.point), SomewhereNear(*target.dragTo), 0.1f);
        else
            tester_.Tap(SomewhereNear(target.point));
        auto& figures = table_[target.kind];
        ++figures.taps;
        figures.right += target.isMet();
        for (auto& line : before)
            figures.linesLost += line != target.lineToRemove && !IsThere(line) && !MayLetGo(*line.second);
    }

    // Quests and the rocket let go of their lines by themselves once they have got all.
    static bool MayLetGo(const Building& target) {
        return target.Type() == BuildingTypes::Quest || target.Type() == BuildingTypes::Goal;
    }
    std::vector<Line> Lines() {
        std::vector<Line> lines;
        for (auto& line : Get<ConnectionsService>().AllConnections()) lines.emplace_back(line->from, line->to);
        return lines;
    }
    bool IsThere(const Line& line) { return Get<ConnectionsService>().HasConnection(*line.first, *line.second); }
    void Remove(const Line& gone) {
        auto& lines = Get<ConnectionsService>();
        for (auto& line : lines.AllConnections())
            if (gone == Line(line->from, line->to)) return lines.Break(line->id);
    }

    void TidyUp() {
        if (Get<ScreenStack>().Count() > 0) {
            Get<ScreenStack>().PopAll();
            tester_.Run(1);
        }
        Get<PopupsController>().Hide();
        std::erase_if(lines_, [](auto& line) { return !line.second->spawned; });  // with a quest that was collected
        for (auto& line : Lines())
            if (!std::ranges::count(lines_, line)) Remove(line);
        for (auto& line : lines_) Get<ConnectionsService>().Create(*line.first, *line.second);
    }

    // From any distance that players like.
    void LookAt(Hex hex) {
        auto& camera = Get<DragCamera>();
        camera.SetCameraSize(Random::Range(camera.BaseOrthographicSize(), camera.CameraSizeSettings().max, dice_));
        camera.MoveCameraToHex(hex);
        application_.loop.Step();
    }
    Vec2 PointOf(Hex hex) { return Get<WorldSpaceUI>().CalculatePosition(hexLayout.HexToPixel3(hex)); }
    bool IsOnScreen(Vec2 point) {
        const auto [width, height] = application_.stage.Size();
        return Rect{0, 0, width, height}.Contains(point);
    }
    bool IsInSight(Vec2 point) { return IsOnScreen(point) && !application_.stage.HitTest(point); }
    // A sign that lies over the building may have opened its popup.
    std::function<bool()> IsTapped(Hex hex) {
        return [this, hex] {
            const auto* shown = Get<BuildingPopup>().Shown();
            return tapped_ == hex || (shown && shown->hex == hex);
        };
    }
    Opened WhatIsOpen() { return {Get<BuildingPopup>().Shown(), Get<ScreenStack>().Current()}; }

    template <class Condition>
    Building* SomeBuilding(Condition isMeant) {
        std::vector<Building*> found;
        for (auto& building : Get<Buildings>().All())
            if (building.open && building.spawned && IsInteractable(building.Type()) && isMeant(building))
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
        auto& labels = Get<WorldSpaceUI>();
        const auto place = LabelPainter::ArrowPlace(*LabelOf(*building, Get<MapEconomy>()), labels.Detail());
        return Target{"arrow", PointOf(building->hex) + place * labels.CalculateScale(), IsTapped(building->hex)};
    }

    std::optional<Target> AimAtBuilding() {
        auto* building = SomeBuilding();
        LookAt(building->hex);
        return Target{"building", PointOf(building->hex), IsTapped(building->hex)};
    }

    std::optional<Target> AimAtPrice() {
        const auto hexes = Get<TilesPricesUI>().PricedHexes();
        if (hexes.empty()) return {};
        const auto hex = Random::Pick(hexes, dice_);
        LookAt(hex);
        return Target{"price", PointOf(hex), IsTapped(hex)};
    }

    std::optional<Target> AimBesidePopup() {
        auto* building = SomeBuilding();
        LookAt(building->hex);
        Get<PopupsController>().ShowPopupForBuilding(*building);
        tester_.Run(0.3f);
        auto free = Get<Map>().GetEmptyOpenCells();
        std::erase_if(free, [&](Hex hex) { return !IsInSight(PointOf(hex)); });
        if (free.empty() || !Get<BuildingPopup>().Shown()) return {};
        return Target{"closing a popup", PointOf(Random::Pick(free, dice_)),
                      [this] { return WhatIsOpen() == Opened(); }};
    }

    std::optional<Target> AimAtLine() {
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

    std::optional<Target> AimAtPickup() {
        std::vector<std::pair<IMapPickups*, Hex>> found;
        for (auto* pickups : application_.scenes.Active()->container.GetAll<IMapPickups>())
            for (auto& tile : Get<Map>().Tiles())
                if (pickups->Contains(tile.hex)) found.emplace_back(pickups, tile.hex);
        if (found.empty()) return {};
        const auto [pickups, hex] = Random::Pick(found, dice_);
        LookAt(hex);
        return Target{TypeName(typeid(*pickups)), PointOf(hex),
                      [this, pickups, hex] { return !pickups->Contains(hex) || WhatIsOpen().second; }};
    }

    // A sign with a button of its own is met if the same opens as by a tap on its middle.
    std::optional<Target> AimAtSign() {
        LookAt(SomeBuilding()->hex);
        std::vector<Node*> signs;
        Get<UiHierarchyProvider>().worldCanvas.ForEach<Button>([&](Button& button) {
            const auto point = button.node.StagePoint();
            const auto* hit = IsOnScreen(point) ? application_.stage.HitTest(point) : nullptr;
            if (hit && hit->IsBelow(button.node)) signs.push_back(&button.node);
        });
        if (signs.empty()) return {};
        const auto& sign = *Random::Pick(signs, dice_);
        const auto kind = sign.name;
        const auto point = sign.StagePoint();
        tester_.Tap(point);
        const auto meant = WhatIsOpen();
        if (meant == Opened() || meant.second) return {};
        Get<PopupsController>().Hide();
        return Target{kind, point, [this, meant] { return WhatIsOpen() == meant; }};
    }

    Table& table_;
    std::mt19937_64& dice_;
    TemporaryFolder folder_;
    Application application_;
    Tester tester_{application_};
    Scope listeners_;
    std::vector<Line> lines_;    // as they were drawn
    std::optional<Hex> tapped_;  // whose building, or price, has answered
};

// What so many taps may differ by chance from a share in percent.
double Chance(double share, int taps) { return 2 * std::sqrt(share * (100 - share) / taps); }

// False where it is beyond the limits.
bool Tell(const std::string& kind, const Figures& figures) {
    const auto found = limits.find(kind);
    const auto limit = found == limits.end() ? Limits() : found->second;
    const double right = 100.0 * figures.right / figures.taps, lost = 100.0 * figures.linesLost / figures.taps;
    const bool isWell = lost <= limit.linesLost + Chance(limit.linesLost, figures.taps) &&
                        right >= limit.right - Chance(limit.right, figures.taps);
    std::printf("%-32s %6d %8.1f %8.1f%s\n", kind.c_str(), figures.taps, right, lost,
                isWell ? "" : fmt::format("  at least {} and at most {}", limit.right, limit.linesLost).c_str());
    return isWell;
}

}  // namespace
}  // namespace mapwright

int main(int count, char** arguments) {
    using namespace mapwright;
    const int taps = count > 1 ? std::atoi(arguments[1]) : 300;
    Log::Capture silence;
    Random::Seed(1);
    std::mt19937_64 dice(1);
    Table table;
    for (int finished : finishedBefore) Island(finished, table, dice).Play(taps);
    std::printf("%-32s %6s %8s %8s\n", "", "taps", "right %", "lines lost %");
    bool isWell = true;
    for (auto& [kind, figures] : table) isWell &= Tell(kind, figures);
    return isWell ? 0 : 1;
}
