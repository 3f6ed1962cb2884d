#include "engine/data/Files.h"
#include "engine/flow/Commands.h"
#include "features/level_features/LevelFeaturesAnalyticsNames.h"
#include "features/level_features/investor/InvestorFeature.h"
#include "features/level_features/investor/InvestorOffers.h"
#include "features/rewards/inventory/InventoryFeature.h"
#include "services/core/lifecycle/Lifecycle.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "world/economy/GpmService.h"
#include "world/economy/PriceIncrementDataLayer.h"
#include "world/economy/WalletService.h"

namespace mapwright {
namespace {

InvestorRules MainMapInvestor(Container& scene) {
    auto& offers = scene.Get<InvestorOffers>();
    auto& inventory = scene.Get<InventoryFeature>();
    return {.info = offers.Info(),
            .source = Constants::Analytics::Income::INVESTOR,
            .mayCome = [&inventory] { return inventory.AreItemsOffered(); },
            .makeOffer = [&offers](const InvestorRewardInfo& entry) { return offers.ActivateRewards(entry); },
            .adPlacement = std::string(Constants::AdsPlacements::INVESTOR_REWARDED)};
}

struct InvestorState {
    bool isActive = false;
    float remainingLife = 0;
    std::map<std::string, Amount> offer;
    int crystalPrice = 0;

    void Fields(RecordFields& field) {
        field("isActive", isActive);
        field("remainingLife", remainingLife);
        field("offer", offer, MapForm::Object);
        field("crystalPrice", crystalPrice);
    }
};

InvestorState StateOf(const InvestorFeature& investor) {
    if (!investor.IsActive()) return {};
    auto& offer = *investor.CurrentInvestorRewardData();
    InvestorState state{true, investor.RemainingLife(), {}, offer.RewardInfo.crystalPrice};
    for (auto& [currency, amount] : offer.ActiveRewardsWithBonus)
        state.offer.emplace(IdToGuidConverter::GetId(currency), amount);
    return state;
}

void AddInvestorCommands(InvestorFeature& investor, Commands& commands, Scope& scope) {
    scope.Add(commands.Add("next_investor", "", [&] {
        investor.Deactivate();
        investor.ForceActivate();
    }));
    scope.Add(commands.AddState("investor", [&] { return StateOf(investor); }));
}

}  // namespace

// Installs the investor on either map. Bind that map's InvestorRules first.
void InstallInvestorFeature(Container& scene) {
    scene.Bind<InvestorFeature>();
    AddStep(scene, Phase::Initialize, "InvestorFeature",
            [](RuntimeFeaturesComposer& features, InvestorFeature& investor) { features.ActivateFeature(investor); });
    AddStep(scene, Phase::StartLogic, anywhere, AddInvestorCommands);
}

void InstallInvestorRules(Container& scene) {
    scene.Bind<InvestorOffers>();
    scene.BindResultOf(MainMapInvestor);
    InstallInvestorFeature(scene);
}

}  // namespace mapwright
