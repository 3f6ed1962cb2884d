#include "features/events/secrets_of_the_sea/SecretsOfTheSeaEvent.h"

#include "features/events/secrets_of_the_sea/SecretsOfTheSeaAnalytics.h"
#include "features/events/secrets_of_the_sea/SecretsOfTheSeaAnalyticsNames.h"
#include "features/rewards/RewardService.h"
#include "features/rewards/names/RewardsAnalyticsNames.h"
#include "services/core/ids/ResourceIds.h"
#include "services/core/session/TimeService.h"
#include "world/economy/GpmService.h"
#include "world/economy/PriceIncrementDataLayer.h"
#include "world/economy/TilePriceCalculationService.h"

namespace mapwright {
namespace {

using namespace Constants::Analytics::SecretsOfTheSea;
using Constants::Analytics::Events::SECRETS_OF_THE_SEA;
using Grid = SecretsOfTheSeaGrid;

std::vector<RewardData> TransformRewards(const SecretsOfTheSeaRewards& rewards, Amount income) {
    std::vector<RewardData> transformed;
    for (auto& [id, amount] : rewards) {
        const bool isIncome = id == Constants::UserResource::COIN && income != 0;
        transformed.push_back({id, Truncate(isIncome ? amount * static_cast<float>(income) : amount)});
    }
    return transformed;
}

void Append(SecretsOfTheSeaRewards& all, const SecretsOfTheSeaRewards& more) {
    all.insert(all.end(), more.begin(), more.end());
}

// Returns the cheapest hex that can be opened now. If there is none until the next region is unlocked, returns a hex of
// that region; nullptr if the whole island is open.
const HexTile* FindNextHex(const Map& map, ITilePriceCalculationService& prices) {
    if (auto* hex = FindCheapestHex(map, prices)) return hex;
    const HexTile* next = nullptr;
    for (auto& tile : map.Tiles())
        if (!tile.open && (!next || tile.sector < next->sector)) next = &tile;
    return next;
}

}  // namespace

SecretsOfTheSeaEvent::SecretsOfTheSeaEvent(const Services& services) : services_(services), info_(services.info) {}

// --- Its life

void SecretsOfTheSeaEvent::Start() {
    auto& record = *info_.record;
    record.Reset();
    ++record.id;
    record.configIndex = info_.settings.IndexAfter(record.configIndex);
    Resume();
    services_.analytics.TrackEventIsAvailable(record.id);
}

void SecretsOfTheSeaEvent::Resume() {
    EndRun();
    chain_.emplace(Policy(), *info_.record, services_.forChain);
    chain_->Load(Missions());
    info_.record.BeforeSave([this] { chain_->SaveGoals(); });
    info_.record.Save();
}

GoalChainPolicy SecretsOfTheSeaEvent::Policy() {
    return {.owner = "Secrets of the Sea", .variant = MISSIONS, .backUpSave = [this](std::string_view reason) {
                info_.record.BackUpSave(reason);
            }};
}

std::vector<GoalInfo> SecretsOfTheSeaEvent::Missions() const {
    std::vector<GoalInfo> goals;
    for (auto& mission : info_.Config().missions) {
        auto& goal = goals.emplace_back(mission.goalInfo);
        AddPriceIncrement(goal, services_.increments.GetGoalCoinReward(),
                          services_.increments.GetEventCollectCoinTask());
        goal.reward = {};  // the event itself grants the rewards
    }
    return goals;
}

void SecretsOfTheSeaEvent::Tick() {
    if (chain_) chain_->Tick();
}

void SecretsOfTheSeaEvent::EndRun() {
    if (!chain_) return;
    chain_->SaveGoals();
    info_.record.BeforeSave({});
    chain_.reset();
}

// Counts everything that is ready as claimed, which may complete chests too, and keeps the rewards as forgotten ones.
// The record stays until the next run begins.
void SecretsOfTheSeaEvent::Finish() {
    auto& record = *info_.record;
    auto& config = info_.Config();
    auto grid = Grid();
    if (!grid.isFinalChestClaimed) ReportResult(CompletionType::TIMER);

    for (int id = 1; id <= Grid::MISSION_COUNT; ++id)
        if (grid.IsMissionReady(id)) {
            Append(record.forgottenRewards, config.missions[id - 1].rewards);
            record.completedIds.push_back(id);
        }
    grid.claimed |= std::exchange(grid.ready, 0);
    for (int chest = 0; chest < Grid::CHEST_COUNT; ++chest)
        if (grid.CanClaimChest(chest)) {
            Append(record.forgottenRewards, config.rewards[chest].rewards);
            record.takenChests.push_back(chest);
        }
    if (grid.CanClaimFinalChest()) {
        Append(record.forgottenRewards, config.finalRewards);
        record.isFinalChestClaimed = true;
    }
    EndRun();
}

// --- Its state

SecretsOfTheSeaGrid SecretsOfTheSeaEvent::Grid() const {
    SecretsOfTheSeaGrid grid;
    if (!chain_) return grid;
    auto& record = *info_.record;
    for (int id : record.completedIds) grid.claimed |= Grid::BitOf(id);
    for (auto& goal : chain_->CurrentGoals())
        if (goal->IsCompleted()) grid.ready |= Grid::BitOf(goal->Id());
    for (int chest : record.takenChests) grid.takenChests |= 1u << chest;
    grid.isFinalChestClaimed = record.isFinalChestClaimed;
    return grid;
}

GoalItem* SecretsOfTheSeaEvent::ActiveGoal(int missionId) const {
    return chain_ ? chain_->FindRunning(missionId) : nullptr;
}

Amount SecretsOfTheSeaEvent::Income() const {
    auto& config = info_.Config();
    auto* hex = FindNextHex(services_.map, services_.tilePrices);
    const Amount price = hex ? services_.tilePrices.CalculateNextTilePrice(*hex).amount : 0;
    return Truncate(std::max({static_cast<float>(services_.gpm.Gpm()), static_cast<float>(config.minCoinReward),
                              config.minHexReward * static_cast<float>(price)}));
}

std::vector<RewardData> SecretsOfTheSeaEvent::GetRewardForMission(int missionId, Amount income) const {
    return TransformRewards(info_.Config().missions.at(missionId - 1).rewards, income);
}

std::vector<RewardData> SecretsOfTheSeaEvent::GetRewardForChest(int chest, Amount income) const {
    return TransformRewards(info_.Config().rewards.at(chest).rewards, income);
}

std::vector<RewardData> SecretsOfTheSeaEvent::GetRewardForFinalChest(Amount income) const {
    return TransformRewards(info_.Config().finalRewards, income);
}

std::vector<RewardData> SecretsOfTheSeaEvent::ForgottenRewards(Amount income) const {
    return TransformRewards(info_.record->forgottenRewards, income);
}

// --- What the player does

Refusal SecretsOfTheSeaEvent::TryClaimGoal(int missionId, const Payment& payment, std::string_view placement) {
    auto* mission = ActiveGoal(missionId);
    if (!mission || !mission->IsCompleted()) return Refusal::NotAvailable;
    const auto milestone = fmt::format("{}{}_{}", MilestoneType::QUEST_COMPLETED, missionId, mission->Info().type);
    // The chain raises this after marking the mission as claimed in the record, and before it commits.
    const auto paying = chain_->GoalFinished.Connect(
        [&] { Grant(GetRewardForMission(missionId, payment.income), payment, placement); });
    if (auto refusal = chain_->TryClaim(*mission); refusal.IsRefused()) return refusal;
    OnAnyRewardClaimed.Raise();
    ReportMilestone(milestone);
    return Refusal::None;
}

Refusal SecretsOfTheSeaEvent::TryClaimChest(int chest, const Payment& payment) {
    if (!Grid().CanClaimChest(chest)) return Refusal::NotAvailable;
    info_.record->takenChests.push_back(chest);
    Grant(GetRewardForChest(chest, payment.income), payment, SECRETS_OF_THE_SEA);
    OnAnyRewardClaimed.Raise();
    ReportMilestone(fmt::format("{}{}", MilestoneType::CHEST_CLAIMED, chest + 1));
    return Refusal::None;
}

Refusal SecretsOfTheSeaEvent::TryClaimFinalChest(const Payment& payment) {
    if (!Grid().CanClaimFinalChest()) return Refusal::NotAvailable;
    info_.record->isFinalChestClaimed = true;
    Grant(GetRewardForFinalChest(payment.income), payment, SECRETS_OF_THE_SEA);
    OnAnyRewardClaimed.Raise();
    ReportMilestone(MilestoneType::FINAL_CHEST_CLAIMED);
    ReportResult(CompletionType::FULL_COMPLETE);
    return Refusal::None;
}

void SecretsOfTheSeaEvent::ClaimForgottenRewards(const Payment& payment) {
    if (!HasForgottenRewards()) return;
    const auto rewards = ForgottenRewards(payment.income);
    info_.record->forgottenRewards.clear();
    Grant(rewards, payment, SECRETS_OF_THE_SEA);
    OnForgottenRewardClaimed.Raise();
}

void SecretsOfTheSeaEvent::Grant(const std::vector<RewardData>& rewards, const Payment& payment,
                                 std::string_view placement) {
    services_.forChain.rewards.AccrueReward(
        rewards, {.placement = std::string(placement), .flyResourceStartPosition = payment.flyFrom});
}

// --- What it reports

void SecretsOfTheSeaEvent::TrackFirstLook() {
    if (!std::exchange(info_.record->isStartAnalyticsSent, true)) services_.analytics.TrackEventStarted(EventNumber());
}

void SecretsOfTheSeaEvent::TrackScreenOpen(std::string_view screen) {
    services_.analytics.TrackEventScreenOpen(EventNumber(), DayNumber(), screen);
}

void SecretsOfTheSeaEvent::ReportMilestone(std::string_view name) {
    services_.analytics.TrackEventMilestone(EventNumber(), DayNumber(), name);
}

void SecretsOfTheSeaEvent::ReportResult(std::string_view completionType) {
    services_.analytics.TrackEventResult(EventNumber(), completionType, DayNumber(),
                                         static_cast<int>(info_.record->completedIds.size()),
                                         Grid().ClaimedChestCount());
}

int SecretsOfTheSeaEvent::DayNumber() const { return GetDayNumberSinceStart(services_.time.GetCurrentTimeStamp()); }

}  // namespace mapwright
