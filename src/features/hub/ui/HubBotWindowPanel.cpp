#include "features/hub/ui/HubBotWindowPanel.h"

#include "features/hub/HubTexts.h"
#include "features/hub/ui/HubDoors.h"
#include "features/rewards/ui/WindowTaps.h"
#include "services/core/ids/GuideNames.h"
#include "services/core/ids/ResourceIds.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "shell/ui/RewardedAds.h"
#include "shell/ui/ShopData.h"
#include "shell/ui/WindowKit.h"
#include "world/economy/WalletService.h"

namespace mapwright {

namespace Keys = Constants::Localization::Hub;
namespace Resources = Constants::UserResource;

// --- The notice

void LevelUpBlockedPanel::Show(std::string_view textKey, std::vector<std::string> values) {
    node.Find<Text>("Description").SetKey(textKey, std::move(values));
    Hide();
    node.SetActive(true);
    showSequence_ = Sequence();
    showSequence_.Then(Animate(node, node.alpha, 1, 0.3f))
        .Pause(2)
        .Then(Animate(node, node.alpha, 0, 0.3f))
        .Call([this] { node.SetActive(false); });
}

void LevelUpBlockedPanel::Hide() {
    showSequence_.Stop();
    node.alpha = 0;
    node.SetActive(false);
}

// --- The panel

Button& HubBotWindowPanel::ExpandButton() { return node.Find<Button>("Expand"); }

void HubBotWindowPanel::Follow(Scope& focused, HubBuilding& building, std::function<void()> buildingUpgradeBlocked) {
    building_ = &building;
    buildingUpgradeBlocked_ = std::move(buildingUpgradeBlocked);
    StartOnClick(focused, {&node.Find<Button>("Upgrade")}, [this] { return OnUpgradeClick(); });
    StartOnClick(focused, {&node.Find<Button>("SkipForCrystals")}, [this] { return OnSkipForCrystalsClick(); });

    auto& blocked = node.Find<LevelUpBlockedPanel>("Blocked");
    focused.Add(blocked.node.Find<Button>("Dismiss").Clicked.Connect([&blocked] { blocked.Hide(); }));
    StartOnClick(focused, {&blocked.node.Get<Button>()}, [this] {
        return services_.doors.Open(services_.buildings.townHall, HubDoors::Current::Closes, true);
    });

    // The button that has just started the upgrade would now skip it, and vice versa, so ignore hasty taps.
    auto update = [this, &focused](HubBuilding& changed) {
        if (changed != *building_) return;
        UpdateView();
        focused.Start(IgnoreHastyTaps(node.Find("Buttons")));
    };
    focused.Add(services_.upgrades.UpgradeStarted.Connect(update));
    focused.Add(services_.upgrades.UpgradeCompleted.Connect(update));
    focused.Add(services_.upgrades.UpgradeTick.Connect([this](HubBuilding& growing, std::int64_t secondsLeft) {
        if (growing == *building_) UpdateTimer(secondsLeft);
    }));
    for (auto currency : {Resources::Hub::HAMMER, Resources::CRYSTAL})
        if (auto* storage = services_.wallet.TryGetStorage(currency))
            focused.Add(storage->AddedOrRemoved.Connect([this] { UpdateView(); }));
    focused.Add(services_.ads.OnSignChanged([this] { UpdateView(); }));
}

void HubBotWindowPanel::UpdateView() {
    auto* upgrade = building_->NextUpgrade();
    const bool isUpgrading = upgrade && building_->data.isUpgrade;
    node.Find("Time").SetActive(upgrade && (isUpgrading || !services_.upgrades.TryGetBlockedBuilding(*building_)));
    node.Find("Progress").SetActive(isUpgrading);
    node.Find("Duration").SetActive(!isUpgrading);
    node.Find("SkipForCrystals").SetActive(isUpgrading);
    node.Find("Upgrade").SetActive(upgrade != nullptr);
    node.Find("Finished").SetActive(!upgrade);
    if (isUpgrading)
        ShowRunningUpgrade();
    else if (upgrade)
        ShowNextUpgrade(*upgrade);
}

void HubBotWindowPanel::ShowRunningUpgrade() {
    const auto sign = services_.guides.Guide() == HUB_TOWN_HALL_GUIDE ? std::string(Constants::Icons::FREE_ADS_ORANGE)
                                                                      : services_.ads.Sign();
    node.Find<Shape>("Upgrade").muted = false;
    auto& label = node.Find<Text>("Upgrade/Label");
    label.SetKey({});
    label.Set(fmt::format("-{} {}", ToTimeWithWords(services_.upgrades.RewardedSkipTime(), 1), sign));
    UpdateTimer(services_.buildings.GetRemainingUpgradeTime(*building_));
}

void HubBotWindowPanel::ShowNextUpgrade(const HubBuildngLevelSettings& upgrade) {
    const bool isTownHall = *building_ == services_.buildings.townHall;
    auto* requirement = services_.upgrades.TryGetBlockedBuilding(*building_);
    if (requirement && !isTownHall) TellWhatIsNeeded(*requirement);
    node.Find<Text>("Duration/Text").Set(ToTimeWithWords(services_.upgrades.GetUpgradeTime(*building_), 3));

    ShowPrice(node.Find("Upgrade"), "Label", upgrade.Price());
    if (requirement && !isTownHall) node.Find<Shape>("Upgrade").muted = true;
}

void HubBotWindowPanel::TellWhatIsNeeded(const HubBuildingBlockLevelSettings& requirement) {
    auto& notice = node.Find<LevelUpBlockedPanel>("Blocked");
    if (services_.buildings.IsBuildingLocked(*building_))
        return notice.Show(Keys::HUB_TOWN_HALL_MINISTRY_LOCK,
                           {std::to_string(building_->settings.requiredTownhallLevelToOpen)});
    auto* needed = services_.buildings.GetBuilding(requirement.buildingGuid);
    notice.Show(Keys::REQUIRED_BUILDING_LEVEL, {Localized(needed ? needed->NameKey() : requirement.buildingGuid),
                                                std::to_string(requirement.buildingLevel)});
}

void HubBotWindowPanel::UpdateTimer(std::int64_t secondsLeft) {
    auto* upgrade = building_->NextUpgrade();
    if (!upgrade || !building_->data.isUpgrade) return;
    auto& progress = node.Find<RoundedProgressBar>("Progress");
    progress.SetFillAmount(1 - static_cast<float>(secondsLeft) / static_cast<float>(upgrade->upgradeTimeInSeconds),
                           Fill::Animated);
    progress.SetText(ToTimeWithWords(secondsLeft, 3));
    UpdateCrystalSkipButton();
}

void HubBotWindowPanel::UpdateCrystalSkipButton() {
    ShowPrice(node.Find("SkipForCrystals"), "Price",
              {Resources::CRYSTAL, services_.upgrades.GetCrystalSkipCount(*building_)});
}

void HubBotWindowPanel::ShowPrice(Node& button, std::string_view label, const PriceAward& price) const {
    auto& text = button.Find<Text>(label);
    text.SetKey({});
    text.Set(fmt::format("{} {}", ToKFormat(price.amount), Constants::Icons::GetIconForResource(price.currency)));
    button.Get<Shape>().muted = !services_.wallet.CanWithdraw(price);
}

// --- Taps

Flow<> HubBotWindowPanel::OnUpgradeClick() {
    auto* upgrade = building_->NextUpgrade();
    if (!upgrade) co_return;
    if (building_->data.isUpgrade) {
        co_await services_.upgrades.SkipUpgrade(*building_, services_.ads.MakeUnavailableHint(node.Find("Upgrade")));
        co_return UpdateView();
    }
    if (auto* requirement = services_.upgrades.TryGetBlockedBuilding(*building_)) {
        if (buildingUpgradeBlocked_) co_return buildingUpgradeBlocked_();
        co_return TellWhatIsNeeded(*requirement);
    }
    if (services_.upgrades.TryStartUpgrade(*building_) == Refusal::NotEnoughCurrency) co_await LeadToHammers();
}

// The market sells hammers, but it only opens at a certain level of the town hall.
Flow<> HubBotWindowPanel::LeadToHammers() {
    if (services_.buildings.IsBuildingLocked(services_.buildings.market))
        node.Find<LevelUpBlockedPanel>("Blocked").Show(Keys::WHERE_HAMMERS_COME_FROM);
    else
        co_await services_.doors.OpenMarketAt(Resources::Hub::HAMMER);
}

Flow<> HubBotWindowPanel::OnSkipForCrystalsClick() {
    const auto refusal = services_.upgrades.TrySkipUpgradeForCrystals(*building_);
    if (refusal != Refusal::NotEnoughCurrency) co_return;
    co_await services_.navigator.ShowWindowIfNotOpenAndHideCurrent<IShopWindow>(
        ShopData{building_->Id(), ShopPosition::Crystal});
}

}  // namespace mapwright
