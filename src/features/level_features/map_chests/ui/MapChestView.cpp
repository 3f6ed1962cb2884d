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

constexpr float width = 1.15f, foot = 0.14f;  // the foot as a part of the picture's height
constexpr float hopHeight = 2, secondsUp = 0.2f, secondsToAppear = 0.3f;

float HopAt(float seconds) {
    return hopHeight * Eased(Ease::OutQuad, secondsUp - std::abs(seconds - secondsUp), secondsUp);
}

}  // namespace

MapChestView::MapChestView(MapChestFeature& chests, Map& map, Buildings& buildings, const Files& files,
                           Pictures& pictures, MapEffects& effects, const MapAttention& attention,
                           const DragCamera& camera, FlyResourceController& flights)
    : map_(map),
      buildings_(buildings),
      files_(files),
      pictures_(pictures),
      effects_(effects),
      attention_(attention),
      camera_(camera),
      flights_(flights) {
    for (auto& chest : chests.Chests()) Add(chest);
    listeners_.Add(chests.ChestPlaced.Connect([this](auto& chest) { Add(chest).createdAt = buildings_.now; }));
    listeners_.Add(chests.ChestProcessed.Connect([this](auto& chest, bool hasPaid) { OnProcessed(chest, hasPaid); }));
    listeners_.Add(map.Opened.Connect([this](Hex hex) {
        if (auto* chest = Find(hex)) chest->hopsAt = buildings_.now;
    }));
    listeners_.Add(buildings.Advanced.Connect([this](double seconds) { Advance(static_cast<float>(seconds)); }));
}

MapChestView::Chest& MapChestView::Add(const MapChestData& data) {
    const auto look = LookOf(data.chestType);
    auto& chest = chests_.emplace_back(data.hex, pictures_.Load(look.picture, "MapChestView"),
                                       AnimatedPicture(look.animation, files_, pictures_));
    chest.picture.SetFlag("CanCollect", true);
    return chest;
}

MapChestView::Chest* MapChestView::Find(Hex hex) {
    const auto found =
        std::ranges::find_if(chests_, [&](auto& chest) { return chest.hex == hex && chest.shrinksAt == never; });
    return found == chests_.end() ? nullptr : &*found;
}

Vec3 MapChestView::PlaceOf(Hex hex) const {
    return At(hexLayout.HexToPixel(hex) - Vec2{0, 0.25f}, map_.At(hex).open ? openRise : 0);
}

void MapChestView::OnProcessed(const MapChestData& data, bool hasPaid) {
    auto& chest = *Find(data.hex);
    chest.shrinksAt = buildings_.now + (hasPaid ? MapChestFeature::secondsToOpen : 0);
    if (!hasPaid) return;
    chest.picture.SetFlag("open", true);
    effects_.Play("CoinGlints", PlaceOf(data.hex), buildings_.now);
    const Vec2 point = camera_.MainCamera().WorldToScreen(PlaceOf(data.hex)).point;
    if (data.countCoins > 0) flights_.FlyFrom(point, Constants::UserResource::COIN);
    if (data.countCrystals > 0) flights_.FlyFrom(point, Constants::UserResource::CRYSTAL);
}

void MapChestView::Advance(float seconds) {
    const double now = buildings_.now;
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
        if (map_.At(chest.hex).open || chest.picture.Clip() == "Open") {
            frame.batch.AddDrawing(MapDepth::Things, place, size * frame.camera.PointsPerUnit(),
                                   [&chest, alpha = attention_.Alpha()](Painter& painter) {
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
