#include "features/level_features/map_chests/ui/MapChestView.h"

#include "features/level_features/map_chests/ui/MapChestLooks.h"
#include "services/core/ids/ResourceIds.h"
#include "shell/ui/FlyResourceController.h"
#include "shell/view/MapAnimations.h"
#include "shell/view/MapAttention.h"
#include "shell/view/MapEffects.h"
#include "world/connections/DragCamera.h"
#include "world/economy/Buildings.h"
#include "world/map/HexLayout.h"

namespace mapwright {
namespace {

constexpr float width = 1.15f, foot = 0.14f;  // the foot as a fraction of the picture's height
constexpr float hopHeight = 2, secondsUp = 0.2f, secondsToAppear = 0.3f;

float HopAt(float seconds) {
    return hopHeight * Eased(Ease::OutQuad, secondsUp - std::abs(seconds - secondsUp), secondsUp);
}

}  // namespace

MapChestView::MapChestView(const Services& services) : services_(services) {
    auto& chests = services.chests;
    for (auto& chest : chests.Chests()) Add(chest);
    listeners_.Add(chests.ChestPlaced.Connect([this](auto& chest) { Add(chest).createdAt = services_.buildings.now; }));
    listeners_.Add(chests.ChestProcessed.Connect([this](auto& chest, bool hasPaid) { OnProcessed(chest, hasPaid); }));
    listeners_.Add(services.map.Opened.Connect([this](Hex hex) {
        if (auto* chest = Find(hex)) chest->hopsAt = services_.buildings.now;
    }));
    listeners_.Add(
        services.buildings.Advanced.Connect([this](double seconds) { Advance(static_cast<float>(seconds)); }));
}

MapChestView::Chest& MapChestView::Add(const MapChestData& data) {
    const auto look = LookOf(data.chestType);
    auto& chest = chests_.emplace_back(data.hex, services_.pictures.Load(look.picture, "MapChestView"),
                                       AnimatedPicture(look.animation, services_.files, services_.pictures));
    chest.picture.SetFlag("CanCollect", true);
    return chest;
}

MapChestView::Chest* MapChestView::Find(Hex hex) {
    const auto found =
        std::ranges::find_if(chests_, [&](auto& chest) { return chest.hex == hex && chest.shrinksAt == never; });
    return found == chests_.end() ? nullptr : &*found;
}

Vec3 MapChestView::PlaceOf(Hex hex) const {
    return At(hexLayout.HexToPixel(hex) - Vec2{0, 0.25f}, services_.map.At(hex).open ? openRise : 0);
}

void MapChestView::OnProcessed(const MapChestData& data, bool hasPaid) {
    auto& chest = *Find(data.hex);
    chest.shrinksAt = services_.buildings.now + (hasPaid ? MapChestFeature::secondsToOpen : 0);
    if (!hasPaid) return;
    chest.picture.SetFlag("open", true);
    services_.effects.Play("CoinGlints", PlaceOf(data.hex), services_.buildings.now);
    const Vec2 point = services_.camera.MainCamera().WorldToScreen(PlaceOf(data.hex)).point;
    if (data.countCoins > 0) services_.flights.FlyFrom(point, Constants::UserResource::COIN);
    if (data.countCrystals > 0) services_.flights.FlyFrom(point, Constants::UserResource::CRYSTAL);
}

void MapChestView::Advance(float seconds) {
    const double now = services_.buildings.now;
    std::erase_if(chests_, [&](auto& chest) { return now >= chest.shrinksAt + MapChestFeature::secondsToShrink; });
    for (auto& chest : chests_)
        if (now >= chest.hopsAt + 2 * secondsUp) chest.picture.Advance(seconds);
}

void MapChestView::AddTo(const MapFrame& frame) {
    auto since = [&](double moment) { return static_cast<float>(frame.now - moment); };
    for (auto& chest : chests_) {
        const Vec3 place = PlaceOf(chest.hex) + Vec3{0, HopAt(since(chest.hopsAt)), 0};
        if (!frame.Shows(place)) continue;
        const float size = width * Eased(Ease::OutBack, since(chest.createdAt), secondsToAppear) *
                           (1 - Eased(Ease::OutCubic, since(chest.shrinksAt), MapChestFeature::secondsToShrink));
        if (services_.map.At(chest.hex).open || chest.picture.Clip() == "Open") {
            frame.batch.AddDrawing(MapDepth::Things, place, size * frame.camera.PointsPerUnit(),
                                   [&chest, alpha = services_.attention.Alpha()](Painter& painter) {
                                       painter.WithAlpha(alpha,
                                                         [&] { chest.picture.Draw(painter, {-0.5f, -foot, 1, 1}); });
                                   });
        } else {
            frame.batch.Add(MapDepth::Things, WorldSprite{.picture = chest.closedLook,
                                                          .place = place,
                                                          .size = {size, size},
                                                          .pivot = {0.5f, foot},
                                                          .tint = closedTint,
                                                          .grey = true});
        }
    }
}

}  // namespace mapwright
