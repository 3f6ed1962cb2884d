#include "debug/cheats/CardCheats.h"
#include "debug/cheats/MainCheats.h"
#include "debug/cheats/SharedCheats.h"
#include "features/hub/HubBuildingUpgradeService.h"
#include "features/hub/HubMarket.h"
#include "features/hub/advisors/HubAdvisorSummonController.h"
#include "features/rewards/inventory/InventoryFeature.h"

namespace mapwright {
namespace {

namespace Currency = Constants::UserResource::Hub;

// Upgrades the building at once, and for free if the player can't pay the price.
void Upgrade(HubBuilding& building, HubBuildingUpgradeService& upgrades) {
    if (building.IsMaxLevel()) throw Commands::Error("the building is at its last level");
    if (!building.data.isUpgrade && upgrades.TryStartUpgrade(building).IsRefused()) building.StartUpgrade(0);
    upgrades.CompleteUpgrade(building);
}

std::vector<Cheat> BuildingCheats(HubBuildingService& buildings, HubBuildingUpgradeService& upgrades) {
    std::vector<std::string> ids;
    for (auto* building : buildings.Buildings) ids.push_back(building->Id());
    const auto chosen = std::make_shared<HubBuilding*>(buildings.Buildings.front());
    return {{"Select building",
             cheat::Dropdown(std::move(ids),
                             [=, &buildings](const std::string& id) { *chosen = buildings.GetBuilding(id); })},
            {"Upgrade building", cheat::Button([=, &upgrades] { Upgrade(**chosen, upgrades); })}};
}

void AddVillageCheats(Cheats& cheats, Container& scene) {
    auto& wallet = scene.Get<WalletService>();
    auto& advisors = scene.Get<HubAdvisorFeature>();
    auto& cards = scene.Get<GlobalInventoryStorage>();
    auto& chosen = scene.Get<ChosenCards>();
    auto& summons = scene.Get<HubAdvisorSummonController>();
    auto& market = scene.Get<HubMarket>();
    cheats.Add("Hub",
               {CurrencyCheat({"Set Hammers", Currency::HAMMER, 3000}, wallet),
                CurrencyCheat({"Set Potions", Currency::POTION, 50}, wallet),
                CurrencyCheat({"Set Summoning Crystals", Currency::SUMMONING_CRYSTAL, 50}, wallet),
                SelectItemCheat(advisors, chosen),
                CardAmountCheat(cards, chosen),
                {.label = "Advisor summon sequence",
                 .widget = cheat::Label(
                     [&] { return fmt::format("Advisor summon sequence: {}", summons.CurrentDropIndex()); }),
                 .layout = CheatLayout::Grid},
                {.label = "Market sequence",
                 .widget = cheat::Label([&] { return fmt::format("Market sequence: {}", market.SequenceNumber()); }),
                 .layout = CheatLayout::Grid}});
    cheats.Add("Hub", BuildingCheats(scene.Get<HubBuildingService>(), scene.Get<HubBuildingUpgradeService>()));
    cheats.Add("Hub", {{"Add advisors", cheat::Button([&] { AddCardsToAll(advisors, cards, 100); })},
                       {"Max all advisors", cheat::Button([&] { RaiseAllToTop(advisors); })}});
}

}  // namespace

void AddHubCheats(Cheats& cheats, Container& scene) {
    auto& hub = scene.Get<HubFeature>();
    auto& features = scene.Get<RuntimeFeaturesComposer>();
    if (features.IsFeatureActive(hub)) return AddVillageCheats(cheats, scene);
    scene.Get<Scope>().Add(features.FeatureEnable.Connect([&](const IGameplayFeature& feature) {
        if (&feature == &hub) AddVillageCheats(cheats, scene);
    }));
}

void AddInventoryCheats(Cheats& cheats, Container& scene) {
    auto& inventory = scene.Get<InventoryFeature>();
    auto& chosen = scene.Get<ChosenCards>();
    cheats.Add("Inventory", {SelectItemCheat(inventory, chosen),
                             CardAmountCheat(scene.Get<GlobalInventoryStorage>(), chosen),
                             {"LayoutButton", cheat::Button([] {})},  // fills the row
                             {"Max all items", cheat::Button([&] { RaiseAllToTop(inventory); })}});
    cheats.Add("Inventory", OwnedItemCheats(inventory));
}

}  // namespace mapwright
