#include "features/offers/ui/MapChestOffers.h"

#include <fmt/ranges.h>

#include "engine/base/Log.h"
#include "features/level_features/LevelFeaturesAnalyticsNames.h"
#include "features/offers/ui/OfferWindowController.h"
#include "features/rewards/inventory/InventoryFeature.h"
#include "world/economy/Buildings.h"

namespace mapwright {

Flow<> MapChestOffers::ShowOffer() {
    const auto resources = GetUniqueResources();
    const bool isNew = std::ranges::any_of(resources, [this](ResourceId own) { return TryCreateOfferFor(own); });
    if (offers_.SavedOffersBetweenSession().empty()) {
        Log::Error("MapChestFeature", "couldn't create offer. Resource ids: {}", fmt::join(resources, ", "));
        co_return;
    }
    OneShot<> hidden;
    const auto hiding = windows_.PopupHidden.Connect([&hidden] { hidden.Complete(); });
    const std::string placement(Constants::Analytics::WindowsName::MAP_CHEST_POPUP);
    auto showing =
        isNew ? windows_.ShowLastCreatedOffer(placement, true) : windows_.ShowNextCreatedOffer(placement, true);
    if (co_await std::move(showing)) co_await hidden;
}

std::vector<ResourceId> MapChestOffers::GetUniqueResources() const {
    std::vector<ResourceId> resources;
    for (auto& building : buildings_.All()) {
        if (!IsProducer(building.Type())) continue;
        for (auto* storage : building.storages)
            if (std::ranges::count(resources, storage->Resource()) == 0) resources.push_back(storage->Resource());
    }
    return resources;
}

bool MapChestOffers::TryCreateOfferFor(ResourceId resource) {
    auto* item = inventory_.TryGetItemByResource(resource);
    auto* offer = item ? catalogue_.GetOfferByItemID(item->Key()) : nullptr;
    if (!offer || offers_.FindSavedOffer(offer->offerId)) return false;
    offers_.SetNextSavedOfferByItemId(item->Key());
    return offers_.TryCreateSavedOffer(OfferDelay::Ignore);
}

}  // namespace mapwright
