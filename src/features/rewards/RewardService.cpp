#include "features/rewards/RewardService.h"

#include "features/rewards/chests/ChestController.h"
#include "features/rewards/inventory/GlobalInventoryStorage.h"
#include "services/core/catalogues/GameSettings.h"
#include "services/core/catalogues/ResourceSettingsProvider.h"
#include "services/core/resources/KnownResources.h"
#include "services/core/texts/LocalizationKeys.h"
#include "services/persistence/SaveService.h"
#include "world/economy/WalletService.h"

namespace mapwright {
namespace {

ResourceId FromReadable(ResourceId id) { return IdToGuidConverter::GetGuid(id.Text()); }

std::string SourceOf(std::string_view placement) {
    using namespace Constants::Analytics::Events;
    return fmt::format("{}{}", placement, IsEventPlacement(placement) ? REWARDS_POSTFIX : "");
}

void Append(std::vector<RewardData>& rewards, const std::vector<RewardData>& more) {
    rewards.insert(rewards.end(), more.begin(), more.end());
}

}  // namespace

RunningFlow RewardService::AccrueReward(const std::vector<RewardData>& rewards, const RewardAccrueContext& context) {
    return ShowRewardScreen(Grant(rewards, context), context);
}

RunningFlow RewardService::AccrueBatch(std::span<const RewardAccrueData> batch, const RewardAccrueContext& showing) {
    GrantedRewards granted;
    for (auto& data : batch)
        for (auto& reward : data.rewards) AddRewardToUserData(reward, data.context, granted);
    services_.saves.Commit();
    return ShowRewardScreen(std::move(granted), showing);
}

GrantedRewards RewardService::Grant(const std::vector<RewardData>& rewards, const RewardAccrueContext& context) {
    GrantedRewards granted;
    for (auto& reward : rewards) AddRewardToUserData(reward, context, granted);
    services_.saves.Commit();
    return granted;
}

void RewardService::AddRewardToUserData(RewardData reward, const RewardAccrueContext& context,
                                        GrantedRewards& granted) {
    reward.Guid = FromReadable(reward.Guid);
    if (Constants::Chest::IsChest(reward.Guid)) {
        const auto kind = Constants::Chest::IsEpic(reward.Guid) ? ChestKind::Epic : ChestKind::Common;
        for (Amount opened = 0; opened < reward.Amount; ++opened) {
            auto loot = services_.chests.AddRewardToPlayer(kind, context.placement);
            granted.chests.push_back({context.placement, context.price, kind, std::move(loot)});
        }
        return;
    }
    const auto source = SourceOf(context.placement);
    if (services_.wallet.TryAccrue({reward.Guid, reward.Amount}, source))
        granted.currencies.push_back(reward);
    else if (auto cards = services_.cards.TryAccrue(reward, source))
        granted.cards.push_back(*cards);
}

RunningFlow RewardService::ShowRewardScreen(GrantedRewards granted, RewardAccrueContext context) {
    const bool needsWindows = !granted.chests.empty() || (!granted.cards.empty() && context.canShowSingleRewardWindow);
    auto showing = services_.scene.Start(
        Show(std::move(granted), std::move(context), needsWindows ? lastShowing_ : RunningFlow()));
    if (needsWindows) lastShowing_ = showing;
    return showing;
}

RunningFlow RewardService::ShowSum(RewardViewData sum) {
    const auto showing = services_.scene.Start(Show(std::move(sum), lastShowing_));
    lastShowing_ = showing;
    return showing;
}

Flow<> RewardService::Show(RewardViewData sum, RunningFlow before) {
    if (!windows_) co_return;
    co_await before;
    co_await windows_->ShowRewards(std::move(sum));
}

Flow<> RewardService::Show(GrantedRewards granted, RewardAccrueContext context, RunningFlow before) {
    if (!windows_) co_return;
    co_await before;

    const RewardViewData nothing{{}, context.placement, context.canShowAdditionalReward};
    auto all = nothing;
    int groups = 0;
    for (auto kind : {ChestKind::Epic, ChestKind::Common}) {
        auto chests = From(granted.chests).Where([=](auto& chest) { return chest.kind == kind; }).ToVector();
        if (chests.empty()) continue;
        ++groups;
        auto group = nothing;
        for (auto& chest : chests) Append(group.rewardData, chest.chestItems.ConvertToRewardData());
        Append(all.rewardData, group.rewardData);
        co_await services_.chests.OpenChests(std::move(chests), *windows_);
        co_await windows_->ShowRewards(std::move(group));
    }
    if (groups > 0) ChestOpened.Raise(all.rewardData);

    Append(all.rewardData, granted.cards);
    if (granted.cards.empty() && groups > 1) co_await windows_->ShowRewards(all);
    if (!granted.cards.empty() && context.canShowSingleRewardWindow) co_await windows_->RevealCards(granted.cards, all);
    for (auto& currency : granted.currencies) windows_->FlyFrom(context.flyResourceStartPosition, currency.Guid);
}

LambdaDisposable RewardService::HideWindows() {
    return LambdaDisposable([this, windows = std::exchange(windows_, nullptr)] { windows_ = windows; });
}

RewardInfo RewardService::GetInfo(const RewardData& reward) const {
    const auto id = FromReadable(reward.Guid);
    RewardInfo info{.category = RewardCategory::Card, .amount = reward.Amount};
    auto showAsCard = [&](const CardSettings& cards, CardSubtype subtype, const std::string& icon) {
        info.subtype = subtype;
        info.icon = icon;
        info.rarity = services_.inventory.GetRarity(id);
        if (auto* card = cards.GetIconByRarity(*info.rarity)) info.cardIcon = card->singleIcon;
    };
    if (auto* resource = services_.resources.TryGetResourceType(id)) {
        info.category = RewardCategory::Resource;
        info.icon = resource->icon;
    } else if (auto* chest = services_.settings.chests.Find(id)) {
        info.category = RewardCategory::Chest;
        info.icon = chest->icon;
        info.rarity = chest->rarity;
    } else if (auto* owner = services_.inventory.TryGetFeatureOfRandomCard(id)) {
        showAsCard(owner->Cards(), owner->Cards().randomCardSubtype, owner->Cards().randomCardIcon);
    } else if (auto* feature = services_.inventory.TryGetFeature(id)) {
        auto& item = feature->TryGetItemByKey(id)->settings;
        showAsCard(feature->Cards(), feature->Cards().cardSubtype, item.TryGetSmallIcon());
    }
    return info;
}

std::string RewardService::GetRewardNameKey(ResourceId id) const {
    id = FromReadable(id);
    if (auto* resource = services_.resources.TryGetGlobalResourceType(id)) return resource->localizationNameKey;
    if (auto* item = services_.inventory.TryGetItemByKey(id)) return item->settings.localizationTitleKey;
    // For anything but a random card, this returns the id itself, which is also the key of a chest's name.
    return std::string(Constants::Localization::RandomCard::GetKeyForRandomCard(id));
}

}  // namespace mapwright
