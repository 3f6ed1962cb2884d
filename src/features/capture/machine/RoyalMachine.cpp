#include "features/capture/machine/RoyalMachine.h"

#include "engine/base/Log.h"
#include "features/capture/CaptureAnalyticsNames.h"
#include "features/capture/economy/CtPriceIncrementDataLayer.h"
#include "features/capture/record/CtConfigProvider.h"
#include "features/capture/record/CtDataLayer.h"
#include "features/rewards/inventory/InventoryRepository.h"
#include "services/core/ids/ResourceIds.h"
#include "services/core/resources/KnownResources.h"
#include "world/economy/EconomyAnalyticsNames.h"
#include "world/economy/GpmService.h"
#include "world/economy/WalletService.h"

namespace mapwright {
namespace {

constexpr std::string_view windowName = "CtRoyalMachineWindow";

}  // namespace

Amount RoyalMachineExtensions::GetCoin(Amount count, Amount gpm, float minValueIncreaser) {
    const float least = static_cast<float>(MultiplySaturated(count, MIN_COIN)) * minValueIncreaser;
    const float earned = static_cast<float>(MultiplySaturated(count, gpm));
    return Truncate(least > earned ? least : earned);
}

const RoyalMachineConfig& RoyalMachine::Config() const { return services_.config.Config().royalMachineConfig; }

void RoyalMachine::TakeIncome() { gpm_ = static_cast<Amount>(services_.income.Gpm()); }

Amount RoyalMachine::CoinsFor(int count) const {
    return RoyalMachineExtensions::GetCoin(count, gpm_,
                                           services_.increments.GetRoyalMachineMinValueStepPriceIncrement());
}

// --- The rewards of this run

// False for faulty entries of the document, which would take the player's tokens for nothing.
bool RoyalMachine::CanShowAndPay(const RoyalMachineRewardsConfig& entry) const {
    const bool isKnown = Constants::Chest::IsChest(entry.id) || Constants::UserResource::IsGlobalResource(entry.id) ||
                         services_.inventory.TryGetFeatureOfRandomCard(entry.id) ||
                         services_.inventory.TryGetItemByKey(entry.id);
    if (services_.settings.Find(entry.rollType) && isKnown && entry.amount > 0) return true;
    Log::Warning("RoyalMachine", "The machine can't pay or show {} {} for \"{}\", so it leaves them out", entry.amount,
                 IdToGuidConverter::GetId(entry.id), entry.rollType);
    return false;
}

const std::vector<RoyalMachine::Entry>& RoyalMachine::Rewards() {
    if (list_) return *list_;
    list_.emplace();
    auto& lists = Config().config;
    if (!lists.empty())
        for (auto& entry : lists[services_.event->run.royalMachineData.GetListRewardIndex() % std::ssize(lists)])
            if (CanShowAndPay(entry)) list_->push_back(&entry);
    if (list_->empty()) Log::Warning("RoyalMachine", "The machine has nothing to pay in this run");
    for (auto* entry : *list_) {
        int& most = possibleRewards_[entry->rollType];
        most = std::max(most, entry->amount);
    }
    return *list_;
}

const std::map<std::string, int, std::less<>>& RoyalMachine::PossibleRewards() {
    Rewards();
    return possibleRewards_;
}

CtRoyalMachineTopRewardData RoyalMachine::GetTopRewardData() {
    auto most = [this](RoyalMachineRollCombinationType type) {
        const auto found = PossibleRewards().find(services_.settings.GetTopCombinationName(type));
        return found == possibleRewards_.end() ? 0 : found->second;
    };
    using enum RoyalMachineRollCombinationType;
    return {most(Coin), most(Star), most(Crystal), most(Book), most(LegendaryCard)};
}

// --- A roll

Amount RoyalMachine::PriceOf(RoyalMachineRollMode mode) const {
    return mode == RoyalMachineRollMode::X3 ? Config().rollCountX3 : Config().rollCountX1;
}

Refusal RoyalMachine::Check(RoyalMachineRollMode mode) {
    if (Rewards().empty()) return Refusal::NotAvailable;
    return services_.wallet.Check({CtConstants::Resource::ROYAL_MACHINE_TOKEN, PriceOf(mode)});
}

Refusal RoyalMachine::TryRoll(RoyalMachineRollMode mode, RoyalMachineRoll& roll) {
    if (auto refusal = services_.wallet.Pay(Check(mode), windowName); refusal.IsRefused()) return refusal;
    auto& index = services_.event->run.royalMachineData.rewardIndex;
    const auto& entry = *Rewards()[index % Rewards().size()];
    ++index;
    const Amount amount = Constants::UserResource::IsCoin(entry.id) ? CoinsFor(entry.amount) : entry.amount;
    roll.symbols = services_.settings.Find(entry.rollType)->GetFinalCombination();
    roll.reward = {entry.id, MultiplySaturated(amount, TimesPaid(mode))};
    roll.granted = services_.rewards.Grant({roll.reward}, Showing());
    OnRoyalMachineRollSucceed.Raise({roll.reward});
    return Refusal::None;
}

RewardAccrueContext RoyalMachine::Showing(std::optional<Vec2> from) {
    return {.placement = CtConstants::AnalyticsPlacements::EventPlacement(windowName),
            .flyResourceStartPosition = from};
}

}  // namespace mapwright
