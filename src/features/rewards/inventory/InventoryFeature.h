#pragma once
#include "features/rewards/inventory/Inventory.h"
#include "services/core/ids/SaveIds.h"
#include "services/core/lifecycle/Features.h"
#include "services/core/lifecycle/IShopOpeningFeature.h"
#include "services/persistence/SaveSlot.h"
#include "world/economy/IProductItems.h"

namespace mapwright {

class Files;
class ResourceSettingsProvider;
struct EconomyBonuses;
struct KwoWrapperGameConfig;

struct InventoryDataLayer {
    explicit InventoryDataLayer(SaveService& saves) : data(saves, Constants::Database::INVENTORY_USER_DATA) {}
    SaveSlot<InventorySerializationData> data;
};

// The player's tools and trinkets, and their bonuses on the map. The bonuses apply from the start of the scene; the
// feature becomes active, and is offered to the player, once its lesson is over.
class InventoryFeature : public Inventory, public IGameplayFeature, public IShopOpeningFeature, public IProductItems {
public:
    struct Services {
        InventoryDataLayer& saved;
        InventoryServices& base;
        const InventorySettings& settings;
        const KwoWrapperGameConfig& config;
        const Files& files;
        const ResourceSettingsProvider& resources;
        EconomyBonuses& bonuses;
        const CoreFeaturesComposer& features;
    };
    explicit InventoryFeature(const Services& services);

    void Initialize() override;
    void Dispose() override;

    // The tool of the resource's production chain, or nullptr.
    InventoryItem* TryGetItemByResource(ResourceId resource);
    std::optional<Item> FindItemOfProduct(ResourceId product) override;
    bool AreItemsOffered() const override { return services_.features.IsFeatureActive(*this); }

private:
    void ApplyBonuses();

    const Services services_;
    Scope running_;
};

// Raised by an item's window if the player has too few cards for the next level.
struct NotEnoughResourceOnUpgradeSignal {
    ResourceId itemId;
};

}  // namespace mapwright
