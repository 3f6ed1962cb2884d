#include "features/events/lost_treasures/LostTreasuresExcavationService.h"

#include "features/events/lost_treasures/LostTreasuresAnalytics.h"
#include "features/events/lost_treasures/LostTreasuresAnalyticsNames.h"
#include "features/events/lost_treasures/LostTreasuresTexts.h"
#include "features/rewards/names/RewardsAnalyticsNames.h"
#include "services/persistence/SaveService.h"
#include "world/economy/WalletService.h"

namespace mapwright {
namespace {

namespace Names = Constants::Analytics::LostTreasures;
namespace Currencies = Constants::UserResource::LostTreasures;

// Far more than the multipliers of the shipped passes reach. It limits how many chests a single stone can hold.
constexpr Amount largestMultiplier = 1000;

}  // namespace

RewardAccrueContext LostTreasuresExcavationService::Showing(Vec2 flyFrom) {
    return {.placement = std::string(Constants::Analytics::Events::LOST_TREASURE),
            .price = "free",
            .flyResourceStartPosition = flyFrom};
}

LostTreasuresExcavationService::LostTreasuresExcavationService(LostTreasuresInfo& info,
                                                               LostTreasuresAnalytics& analytics, WalletService& wallet,
                                                               RewardService& rewards, SaveService& saves)
    : info_(info),
      analytics_(analytics),
      wallet_(wallet),
      rewards_(rewards),
      saves_(saves),
      multiplier_(*wallet.TryGetStorage(Currencies::MULTIPLIER)) {}

void LostTreasuresExcavationService::Begin(Scope& period) {
    period_ = period.Alive();
    Progress().stageNeededProgress = Stage().StoneCount();
}

int LostTreasuresExcavationService::NotificationsCount(LostTreasuresPage page) const {
    if (page != LostTreasuresPage::Discovery || !IsRunning()) return 0;
    return wallet_.CanWithdraw(InPickaxes(CurrentOpenPrice())) ? 1 : 0;
}

std::optional<RewardData> LostTreasuresExcavationService::SelectedTopReward() const {
    if (SelectedTopRewardIndex() < 0) return std::nullopt;
    return TopRewardsData().at(SelectedTopRewardIndex());
}

bool LostTreasuresExcavationService::WasTopRewardClaimedLast() const {
    return CurrentRewardIndex() > 0 && CurrentRewardIndex() == Stage().TopRewardIndex() + 1;
}

Amount LostTreasuresExcavationService::CurrentMultiplier() const {
    return std::clamp<Amount>(multiplier_.Count(), 1, largestMultiplier);
}

PriceAward LostTreasuresExcavationService::InPickaxes(Amount amount) const { return {Currencies::PICKAXE, amount}; }

Amount LostTreasuresExcavationService::CurrentResetPrice() const {
    return IsTopRewardClaimed() ? 0 : info_.config.prices.GetCurrentResetPrice(CurrentRewardIndex());
}

Refusal LostTreasuresExcavationService::CheckNextReward() const {
    if (!IsRunning()) return Refusal::NotAvailable;
    const bool isTopReward = !RewardsData().at(CurrentRewardIndex());
    if (isTopReward && !SelectedTopReward()) return Constants::Localization::Hint::CHOOSE_REWARD;
    return wallet_.Check(InPickaxes(CurrentOpenPrice()));
}

std::optional<OpenedStone> LostTreasuresExcavationService::OpenNextReward(int stoneIndex) {
    if (stoneIndex < 0 || stoneIndex >= Stage().StoneCount() || ClaimedRewards().contains(stoneIndex)) return {};
    if (wallet_.Pay(CheckNextReward(), Names::STONE).IsRefused()) return {};

    const auto& listed = RewardsData().at(CurrentRewardIndex());
    OpenedStone stone{
        .reward = listed ? *listed : *SelectedTopReward(), .multiplier = CurrentMultiplier(), .isTopReward = !listed};
    const RewardData reward{stone.reward.Guid, stone.reward.Amount * stone.multiplier};
    Progress().claimedRewardsDictionary.emplace(stoneIndex, reward);
    analytics_.OnStoneOpened();
    stone.isStageCompleted = ++Progress().stageProgress >= Stage().StoneCount();
    if (stone.isStageCompleted) CompleteStage();

    multiplier_.Set(stone.IsMultiplier() ? reward.Amount : 1);
    if (stone.IsMultiplier())
        saves_.Commit();
    else
        stone.granted = rewards_.Grant({reward}, Showing({}));
    return stone;
}

Refusal LostTreasuresExcavationService::CheckTopReward() const {
    if (!IsRunning()) return Refusal::NotAvailable;
    return wallet_.Check(InPickaxes(SelectedTopRewardIndex() < 0 ? 0 : CurrentResetPrice()));
}

Refusal LostTreasuresExcavationService::TrySetSelectedTopRewardIndex(int itemIndex) {
    if (itemIndex < 0 || itemIndex >= std::ssize(TopRewardsData())) return Refusal::NotAvailable;
    const bool isReset = SelectedTopRewardIndex() >= 0, wasClaimed = IsTopRewardClaimed();
    const bool isVeryFirst = !isReset && CurrentStageIndex() == 0 && CurrentRewardIndex() == 0;
    auto refusal = CheckTopReward();
    if (isReset) refusal = wallet_.Pay(refusal, Names::RESET);
    if (refusal.IsRefused()) return refusal;

    if (isReset) CompleteStage();
    Progress().selectedTopRewardDataIndex = itemIndex;
    if (!isVeryFirst)
        analytics_.TrackEventMilestone(!isReset     ? Names::COMPLETE
                                       : wasClaimed ? Names::COMPLETE_AND_RESET
                                                    : Names::RESET);
    saves_.Commit();
    return Refusal::None;
}

void LostTreasuresExcavationService::SkipCurrentStage() {
    CompleteStage();
    saves_.Commit();
}

void LostTreasuresExcavationService::CompleteStage() {
    auto& progress = Progress();
    const int next = progress.stageIndex + 1;
    progress = {.stageIndex = next < std::ssize(info_.CurrentPass().excavationStages) ? next : 0};
    progress.stageNeededProgress = Stage().StoneCount();
    info_.record->eventData.isPreTransitionWindowShowed = false;
    multiplier_.Set(1);
    isStageShuffled = false;
    StageChanged.Raise();
}

}  // namespace mapwright
