#include "features/rewards/InstallRewards.h"

#include "engine/data/AuthoredFile.h"
#include "engine/data/PlaceOfName.h"
#include "engine/flow/Commands.h"
#include "features/rewards/RewardCommands.h"
#include "features/rewards/RewardHaptics.h"
#include "features/rewards/RewardService.h"
#include "features/rewards/ShopChestInfoProvider.h"
#include "features/rewards/chests/ChestController.h"
#include "features/rewards/chests/ChestModel.h"
#include "features/rewards/inventory/GlobalInventoryStorage.h"
#include "features/rewards/inventory/InventoryFeature.h"
#include "features/rewards/inventory/InventoryNotificationService.h"
#include "features/rewards/inventory/InventoryProgress.h"
#include "features/rewards/ui/InstallRewardWindows.h"
#include "features/rewards/ui/PopupItemSections.h"
#include "services/core/ids/GuideNames.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "services/core/lifecycle/Lifecycle.h"
#include "shell/overlays/BuildingPopup.h"
#include "shell/ui/FlyResourceController.h"

namespace mapwright {

namespace {

class FlyingCards : public IFlyingCards {
public:
    explicit FlyingCards(Late<RewardService> rewards) : rewards_(std::move(rewards)) {}

    std::optional<RewardInfo> TryGetCard(ResourceId card) const override {
        auto info = rewards_->GetInfo({card, 1});
        if (info.cardIcon.empty() || RewardTypeExtensions::IsRandom(info.subtype)) return std::nullopt;
        return info;
    }

private:
    Late<RewardService> rewards_;  // late: its windows need the FlyResourceController, which needs this
};

// Returns whether any code looks for this item, by its type or, for the tool of a production chain, by the chain.
bool IsFound(const InventoryItemSettings& item) {
    using namespace InventoryItemTypes;
    constexpr std::array types{SPEED_BOOSTER_DURATION,
                               SPEED_BOOSTER_MULTIPLIER,
                               INVESTOR_CRYSTAL_CHANCE,
                               INVESTOR_MONEY_BONUS,
                               MAP_COIN_BONUS,
                               TRADE_BONUS,
                               BACKPACK,
                               COIN_WATCH,
                               STAR_WATCH,
                               BAG_WITH_CARDS};
    return item.BoostsBuildings() || std::ranges::count(types, item.itemType) > 0;
}

// Throws if the catalogue has no items, so that the map doesn't start: paid chests would be empty.
InventorySettings RequireItems(const Files& files) {
    auto settings = ReadAuthoredFile<InventorySettings>(files, "Assets/Settings/Inventory.json", "InstallRewards");
    if (settings.items.All().empty()) throw std::runtime_error("The catalogue of items can't be read");
    for (auto& item : settings.items.All())
        if (!IsFound(item)) WarnOfUnknown("InstallRewards", "kind of item", item.itemType);
    return settings;
}

}  // namespace

void InstallRewardRules(Container& scene) {
    scene.Keep(RequireItems(scene.Get<Files>()));
    scene.Keep(
        ReadAuthoredFile<BoosterSettings>(scene.Get<Files>(), "Assets/Settings/Boosters.json", "InstallRewards"));
    scene.Bind<InventoryRepository>();
    scene.Bind<GlobalInventoryStorage>();
    scene.Bind<InventoryServices>();
    scene.Bind<InventoryDataLayer>();
    scene.Bind<InventoryFeature>().As<IProductItems>();
    scene.Bind<InventoryProgress>().As<IProgressSource>();
    scene.Bind<ChestModel>();
    scene.Bind<ChestController>();
    scene.Bind<RewardService>();
    AddStep(scene, Phase::Initialize, "InventoryFeature",
            [](CoreFeaturesComposer& features, InventoryFeature& inventory, GuideStatus& guides) {
                features.InitializeFeature(inventory);
                features.ActivateFeature(
                    inventory, [&] { return guides.IsGuideComplete(INVENTORY_GUIDE); }, guides.Changed);
            });
    AddStep(scene, Phase::StartLogic, "InventoryFeature",
            [](CoreFeaturesComposer& features, InventoryFeature& inventory) { features.StartFeature(inventory); });
    AddStep(scene, Phase::StartLogic, anywhere, AddRewardCommands);
}

void InstallRewards(Container& scene) {
    InstallRewardRules(scene);
    scene.Bind<ChestContentInfoProvider>();
    scene.Bind<ShopChestInfoProvider>();
    scene.Bind<InventoryNotificationService>();
    scene.Bind<RewardHaptics>();
    scene.Bind<FlyingCards>().As<IFlyingCards>();
    InstallRewardWindows(scene);
    AddStep(scene, Phase::Initialize, "InventoryNotificationService", Make<InventoryNotificationService>);
    AddStep(scene, Phase::Initialize, anywhere, Make<RewardHaptics>);

    scene.Bind<PopupItemLinks>();
    scene.Bind<PopupItemCard>().As<IPopupSection>();
    scene.Bind<PopupItemButton>().As<IPopupSection>();
    AddStep(scene, Phase::StartLogic, anywhere, [](PopupItemLinks& links, BuildingPopup& popup, Scope& scope) {
        scope.Add(popup.BlockedUpgradeClicked.Connect([&](Building& building) { links.OpenWayPastBlock(building); }));
    });
}

}  // namespace mapwright
