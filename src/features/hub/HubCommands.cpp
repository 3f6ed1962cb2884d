#include "features/hub/HubCommands.h"

#include "engine/flow/Commands.h"
#include "services/query/Query.h"
#include "world/economy/ExpectDone.h"

namespace mapwright {
namespace {

Json Describe(const HubBuilding& building, const HubBuildingService& buildings) {
    return Json::Object({{"level", building.Level()},
                         {"locked", buildings.IsBuildingLocked(building)},
                         {"secondsLeft", buildings.GetRemainingUpgradeTime(building)}});
}

}  // namespace

void AddHubCommands(Commands& commands, Scope& scene, RuntimeFeaturesComposer& features, HubFeature& hub,
                    HubBuildingService& buildings, HubBuildingUpgradeService& upgrades, HubMineGeneratorService& mines,
                    HubMarket& market) {
    auto find = [&buildings](const std::string& id) -> HubBuilding& {
        if (auto* building = buildings.GetBuilding(id)) return *building;
        throw Commands::Error("the village has no such building");
    };
    scene.Add(commands.Add("open_hub", "", [&] { features.ActivateFeature(hub); }));
    scene.Add(commands.Add("hub_upgrade", "BUILDING",
                           [=, &upgrades](std::string id) { ExpectDone(upgrades.TryStartUpgrade(find(id))); }));
    scene.Add(
        commands.Add("hub_finish", "BUILDING", [=, &upgrades](std::string id) { upgrades.CompleteUpgrade(find(id)); }));
    scene.Add(commands.Add("hub_collect", "", [&] {
        for (auto* mine : buildings.Mines) mines.Collect(*mine);
    }));
    scene.Add(commands.Add("hub_buy", "OFFER", [=, &market](int number) {
        market.BeginDay();
        auto* offer = From(market.Offers()).FirstOrDefault([=](auto& offer) { return offer.id == number; });
        ExpectDone(offer ? market.TryBuy(*offer, {}) : Refusal::NotAvailable);
    }));
    scene.Add(commands.AddState("hub", [&] {
        Json::Members members{{"open", features.IsFeatureActive(hub)}};
        for (auto* building : buildings.Buildings) members.emplace_back(building->Id(), Describe(*building, buildings));
        for (auto* mine : buildings.Mines)
            members.emplace_back(mine->Id() + "Store", mines.GetPriceAward(*mine).amount);
        return Json::Object(std::move(members));
    }));
}

}  // namespace mapwright
