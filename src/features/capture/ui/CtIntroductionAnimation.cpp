#include "features/capture/ui/CtIntroductionAnimation.h"

#include "engine/base/Log.h"
#include "engine/flow/Loop.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/Visuals.h"
#include "features/capture/CaptureTexts.h"
#include "features/capture/map/CtMapBuildingInfo.h"
#include "features/capture/ui/CtOwnerFaces.h"
#include "services/audio/IAudioService.h"
#include "services/core/ids/ContentNames.h"
#include "services/core/ids/SoundIds.h"
#include "services/query/Query.h"
#include "world/connections/DragCamera.h"

namespace mapwright {
namespace {

namespace Texts = Constants::Localization::CaptureTerritories;

constexpr float pauseSeconds = 1, zoomSeconds = 1, flightSeconds = 1;
constexpr float tourSize = 0.6f;  // as a part of the camera's largest size

// The clockwise angle from the first direction to the second, seen from above: from 0 up to 360 degrees.
float ClockwiseAngle(Vec2 from, Vec2 to) {
    const float angle = std::atan2(from.y * to.x - from.x * to.y, from.x * to.x + from.y * to.y) / degree;
    return angle < 0 ? angle + 360 : angle;
}

}  // namespace

// While this object exists, only the map and the current card of the tour are visible, the camera may go anywhere, and
// touches are ignored.
class CtIntroductionAnimation::Stage {
public:
    Stage(UiHierarchyProvider& interface, DragCamera& camera)
        : layers_{&interface.hud, &interface.backHud, &interface.topHud, &interface.currencyContainer},
          fade_(interface.fade),
          camera_(camera) {
        for (auto* layer : layers_) layer->alpha = 0;
        fade_.alpha = 0;
        fade_.SetActive(true);
        camera_.SetClampEnabled(false);
    }
    Stage(const Stage&) = delete;
    ~Stage() {
        for (auto* layer : layers_) layer->alpha = 1;
        fade_.SetActive(false);
        camera_.SetClampEnabled(true);
        Introduce(nullptr);
    }

    // Replaces the previous card.
    void Introduce(Node* card) {
        if (auto* last = card_.Get()) last->Remove();
        card_ = card;
        if (card) Animate(*card, card->place.scale, {0.7f, 0.7f}, {1, 1}, 0.25f, {.ease = Ease::OutBack});
    }

private:
    std::array<Node*, 4> layers_;
    Node& fade_;
    DragCamera& camera_;
    Handle<Node> card_;
};

Flow<> CtIntroductionAnimation::Play() {
    auto& camera = services_.camera;
    Stage stage(services_.interface, camera);
    const auto [center, size] = WholeMap();
    stage.Introduce(&services_.layouts.Build("IntroductionTitle", services_.interface.guideCanvas.Find("Safe")));
    camera.MoveCameraToHex(center);
    co_await Seconds(pauseSeconds);
    co_await camera.SetCameraSizeTween(size, zoomSeconds, center);
    co_await Seconds(pauseSeconds);

    camera.SetCameraSizeTween(tourSize * camera.CameraSizeSettings().max, zoomSeconds);
    Vec2 start = hexLayout.HexToPixel(center);
    for (auto* city : EnumerateCitiesInClockwiseDirection()) {
        const Vec2 end = hexLayout.HexToPixel(city->hex);
        auto flight = FlyTo(start, end);
        co_await Seconds(flightSeconds / 2);  // the card changes on the way, when neither city is in the middle
        stage.Introduce(MakeCard(*city));
        co_await flight;
        co_await Seconds(pauseSeconds);
        start = end;
    }
}

CtIntroductionAnimation::View CtIntroductionAnimation::WholeMap() const {
    Vec2 sum;
    std::array<Vec3, 4> corners;
    corners.fill(hexLayout.HexToPixel3(services_.map.Tiles().front().hex));
    auto& [lowLow, lowHigh, highHigh, highLow] = corners;
    for (auto& tile : services_.map.Tiles()) {
        const Vec3 place = hexLayout.HexToPixel3(tile.hex);
        sum += {place.x, place.z};
        if (place.x <= lowLow.x && place.z <= lowLow.z) lowLow = place;
        if (place.x <= lowHigh.x && place.z >= lowHigh.z) lowHigh = place;
        if (place.x >= highHigh.x && place.z >= highHigh.z) highHigh = place;
        if (place.x >= highLow.x && place.z <= highLow.z) highLow = place;
    }
    return {hexLayout.PixelToHex(sum / static_cast<float>(services_.map.Tiles().size())),
            services_.camera.CalculateSizeForBoundVisibility(corners, 0)};
}

Tween CtIntroductionAnimation::FlyTo(Vec2 start, Vec2 end) {
    auto& camera = services_.camera;
    auto apply = [&camera, start, end, size = tourSize * camera.CameraSizeSettings().max](float part) {
        camera.SetCameraSize(Lerp(camera.OrthographicSize(), size, part));
        camera.MoveCameraToHex(hexLayout.PixelToHex(Lerp(start, end, part)));
    };
    return Animate(services_.scene, apply, 0, 1, flightSeconds, {.ease = Ease::InOutSine});
}

Node* CtIntroductionAnimation::MakeCard(const Building& city) {
    auto& owner = services_.map.At(city.hex).owner;
    auto* face = services_.faces.Of(owner);
    if (!face) return nullptr;
    const bool isPlayer = owner == CtConstants::Global::PLAYER_ID;
    auto& card = services_.layouts.Build("IntroductionCard", services_.interface.guideCanvas.Find("Safe"));
    card.Find<Shape>("Ring").style.fill = face->color;
    card.Find<Image>("Avatar").Set(face->avatar);
    card.Find<Text>("Role").SetKey(isPlayer ? Texts::TOUR_HOME : Texts::TOUR_RIVAL);
    auto& name = card.Find<Text>("Name");
    name.style.hasTags = false;
    name.Set(face->name);
    services_.audio.Play(Constants::Sound::UI::SMALL_POPUP_OPEN);
    return &card;
}

std::vector<const Building*> CtIntroductionAnimation::EnumerateCitiesInClockwiseDirection() const {
    std::vector<const Building*> cities;
    for (auto& building : services_.buildings.All())
        if (building.Type() == BuildingTypes::City && building.open && services_.map.At(building.hex).isHome)
            cities.push_back(&building);
    auto& own = services_.owners.BuildingsOf(CtConstants::Global::PLAYER_ID);
    const auto home = std::ranges::find(own, BuildingTypes::City, [](auto* building) { return building->Type(); });
    if (home == own.end() || cities.empty()) {
        Log::Warning("CtIntroductionAnimation", "The player has no city to show");
        return cities;
    }

    auto placeOf = [](const Building* city) { return hexLayout.HexToPixel(city->hex); };
    Vec2 center;
    for (auto* city : cities) center += placeOf(city) / static_cast<float>(cities.size());
    const Vec2 reference = placeOf(*home) - center;
    std::ranges::stable_sort(cities, {}, [&](auto* city) { return ClockwiseAngle(reference, placeOf(city) - center); });
    cities.erase(cities.begin());
    cities.push_back(*home);
    return cities;
}

}  // namespace mapwright
