#include "features/windows/LevelMapWindow.h"

#include "engine/device/Haptics.h"
#include "engine/flow/Together.h"
#include "engine/widgets/Particles.h"
#include "features/windows/WindowsSounds.h"
#include "features/windows/level_map/LevelMapIconCache.h"
#include "features/windows/level_map/LevelMapInfoProvider.h"
#include "features/windows/level_map/SeaRoute.h"
#include "services/audio/IAudioService.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {
namespace {

constexpr float zigzag = 130;
constexpr float flightSeconds = 3;

// Moves the node's content to and fro for as long as the node lives.
void Sway(Node& node, Vec2 reach, float seconds) {
    Animate(node, node.contentShift, reach * -1, reach, seconds,
            {.ease = Ease::InOutSine, .cycles = TweenSettings::endless, .repeat = Repeat::BackAndForth});
}

Tween Scale(Node& node, float to, float seconds, TweenSettings settings = {.ease = Ease::OutQuad}) {
    return Animate(node, node.place.scale, {to, to}, seconds, settings);
}

// Moves a long name towards the middle, just far enough for all of it to fit.
void KeepHeaderInSight(Node& item) {
    constexpr float rim = 24;
    auto& header = item.Find("Header");
    header.LayOut();
    const float room = std::max((item.Size().x - header.Size().x) / 2 - rim, 0.f);
    const float side = item.Find("Place").place.position.x;
    header.place.position.x = std::clamp(side, -room, room) - side;
}

}  // namespace

void LevelMapWindow::OnShow() {
    auto chain = levels_.ClosedLevels();
    const auto closed = std::ssize(chain), opened = std::ssize(levels_.OpenedLevels());
    chain.insert(chain.end(), levels_.OpenedLevels().begin(), levels_.OpenedLevels().end());
    auto& items = FillList(node.Find("Item"), chain, [&](Node& item, const LevelMapLevelInfo& level, int index) {
        const bool isCurrent = index == closed && !data_.isShowingAnimations;
        ShowItem(item, level, index < closed ? Standing::Closed : isCurrent ? Standing::Current : Standing::Finished);
    });

    auto& route = node.Find<SeaRoute>("Scroller/Content");
    route.stops.clear();
    for (int index = items.Count() - 1; index >= 0; --index) route.stops.emplace_back(items.At(index).Find("Place"));
    route.travelled = static_cast<float>(opened - 1);

    node.Find("TopBar").SetActive(!data_.isShowingAnimations);
    node.LayOut();
    auto& scroller = node.Find<ScrollView>("Scroller");
    scroller.SetOffset(scroller.LastOffset() - Vec2{0, std::max(route.travelled, 0.f) * node.Find("Item").Size().y});
}

void LevelMapWindow::ShowItem(Node& item, const LevelMapLevelInfo& level, Standing standing) {
    const bool isClosed = standing == Standing::Closed;
    const float side = level.number % 2 == 0 ? 1 : -1;
    item.Find("Place").place.position.x = side * zigzag;
    item.Find("Waves").place.scale.x = side;
    auto& picture = item.Find<IslandPicture>("Icon");
    picture.island = icons_.GetOrLoadIcon(level.levelName);
    picture.locked = isClosed ? 1 : 0;
    item.Find<Text>("HeaderText")
        .Set(fmt::format("{}. {}", level.number, Localized(levels_.GetLevelMapDataForCycle(level)->headerNameKey)));

    item.Find("Header").SetActive(!isClosed);
    item.Find("Lock").SetActive(isClosed);
    item.Find("Clouds").SetActive(isClosed);
    item.Find("Done").SetActive(standing == Standing::Finished);
    item.Find("Here").SetActive(standing == Standing::Current);
    KeepHeaderInSight(item);
    Sway(item.Find("Waves"), {16, 0}, 2.4f + 0.3f * side);
    Sway(item.Find("Clouds"), {22 * side, 0}, 4.5f);
    Sway(item.Find("Here"), {0, 10}, 0.7f);
}

Flow<> LevelMapWindow::PlayNextLevelAnimation() {
    if (levels_.OpenedLevels().empty() || levels_.ClosedLevels().empty()) co_return;
    auto& scroller = node.Find<ScrollView>("Scroller");
    auto& next = RowList::Of(node.Find("Item")).At(static_cast<int>(levels_.ClosedLevels().size()) - 1);
    scroller.on = false;

    auto& flight = node.GetStage().layouts.Build("LevelMapRocket", scroller.Content());
    auto& rocket = flight.Find("Rocket");
    flight.SetStagePoint(scroller.Content().Get<SeaRoute>().stops[levels_.OpenedLevels().size() - 1]->StagePoint());
    rocket.place.scale = {};
    co_await Seconds(0.5f);
    co_await Scale(rocket, 1, 0.35f);
    co_await All(Fly(flight), scroller.ScrollTo(next, flightSeconds, Ease::InOutSine));
    co_await Scale(rocket, 0, 0.35f);
    co_await PlayUnlockAnimation(next);
    scroller.on = true;
}

Flow<> LevelMapWindow::Fly(Node& flight) {
    auto& route = node.Find<SeaRoute>("Scroller/Content");
    auto &body = flight.Find("Body"), &shadow = flight.Find("Shadow"), &flame = flight.Find("Flame");
    auto& smoke = flight.Find<Particles>("Smoke").effect;
    const auto start = levels_.OpenedLevels().size() - 1;
    const Spline path = route.Leg(start);

    auto showAt = [&](float part) {
        const Vec3 point = path.PointAt(part), direction = path.DirectionAt(part);
        const Vec2 before = flight.place.position;
        flight.SetStagePoint(route.node.StagePoint({point.x, point.y}));
        smoke.Move(flight.place.position - before);
        route.travelled = static_cast<float>(start) + part;
        // The rocket stands upright at the start, and is nearest to the viewer halfway.
        const float heading = std::atan2(-direction.x, direction.y) / degree;
        const float height = std::sin(part * std::numbers::pi_v<float>);
        body.place.rotation = shadow.place.rotation = heading * std::min(part * 12, 1.f);
        body.place.scale = Vec2{1, 1} * (1 + 0.4f * height);
        shadow.place.position = Vec2{50, -90} * (0.1f + height);
    };
    audio_.Play(Constants::Sound::LevelEnd::ROCKET_FLIGHT);
    smoke.Play();
    flame.SetActive(true);
    Shake(flame, flame.place.scale, {0.1f, 0.3f}, flightSeconds, 14);
    co_await Animate(flight, showAt, 0, 1, flightSeconds, {.ease = Ease::InOutSine});
    smoke.Stop();
    flame.SetActive(false);
}

Flow<> LevelMapWindow::PlayUnlockAnimation(Node& item) {
    auto &header = item.Find("Header"), &icon = item.Find("Icon"), &clouds = item.Find("Clouds");
    audio_.Play(Constants::Sound::LevelEnd::LEVEL_UNLOCK);
    haptics_.Play(HapticPreset::Success);
    item.Find("Rays").SetActive(true);
    item.Find("OpenEffect").SetActive(true);
    Animate(clouds, clouds.alpha, 0, 0.8f, {.ease = Ease::InQuad});
    for (auto& cloud : clouds.Children())
        Animate(*cloud, cloud->place.position, cloud->place.position * 2.2f, 0.8f, {.ease = Ease::OutQuad});
    co_await Seconds(0.1f);
    co_await Scale(item.Find("Lock"), 0, 0.3f);
    header.SetActive(true);
    for (auto* pulsing : {&header, &icon})
        Scale(*pulsing, 1.1f, 0.2f, {.ease = Ease::Linear, .cycles = 2, .repeat = Repeat::BackAndForth});
    co_await Animate(icon, icon.Get<IslandPicture>().locked, 0, 0.4f, {.ease = Ease::OutQuad});
}

}  // namespace mapwright
