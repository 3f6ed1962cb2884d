#include "features/level_features/map_chests/ui/MapChestDialogs.h"

#include "features/level_features/map_chests/ui/MapChestWindow.h"
#include "shell/ui/Navigator.h"

namespace mapwright {

MapChestDialogs::MapChestDialogs(MapChestFeature& chests, Navigator& navigator, IMapChestOffers* offers, Scope& scene)
    : chests_(chests), navigator_(navigator), offers_(offers) {
    scene.Add(chests.ChestClicked.Connect([this, &scene](const MapChestData& chest) {
        if (running_.IsOver()) running_ = scene.Start(Open(chest));
    }));
}

Flow<> MapChestDialogs::Open(MapChestData chest) {
    if (chest.chestType != MapChestType::Offer) co_return co_await navigator_.Show<MapChestWindow>(chest);
    if (offers_) co_await offers_->ShowOffer();
    std::ignore = chests_.ProcessMapChest(chest, ChestChoice::Declined);
}

}  // namespace mapwright
