#include "features/level_features/map_chests/ui/MapChestWindow.h"

#include "features/level_features/LevelFeaturesAnalyticsNames.h"
#include "features/level_features/map_chests/ui/MapChestLooks.h"
#include "features/rewards/ui/WindowTaps.h"
#include "services/core/ids/ResourceIds.h"
#include "services/core/texts/LocalizationKeys.h"
#include "shell/ui/RewardedAds.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {

using Constants::AdsPlacements::CHEST_MAP_REWARDED;

void MapChestWindow::OnCreate() {
    OnBackgroundTap(*this, [this] { OnCloseClick(); });
}

// The second tap of a hasty finger must not spend a ticket, or throw the chest away.
void MapChestWindow::OnShow() {
    node.interactable = true;
    shown.Start(IgnoreHastyTaps(node.Find("Buttons")));
    shown.Start(IgnoreHastyTaps(node.Find("Close")));
    // The player may still be tapping the chest on the map, which closes the window: that takes a free chest, but
    // throws any other away.
    if (chest_.chestType != MapChestType::Free) shown.Start(IgnoreFurtherTaps(node.Find("Background")));
}

void MapChestWindow::OnFocus() {
    SetStartView();
    focused.Add(node.Find<Button>("ButtonFree").Clicked.Connect([this] { Decide(ChestChoice::Claimed); }));
    focused.Add(node.Find<Button>("ButtonReward").Clicked.Connect([this] { scene_.Start(ClaimForAd()); }));
    if (chest_.chestType == MapChestType::Reward) ads_.TrackOffer(CHEST_MAP_REWARDED);
}

void MapChestWindow::SetStartView() {
    std::string reward;
    if (chest_.countCoins > 0) reward = fmt::format("{} {}", ToKFormat(chest_.countCoins), Constants::Icons::COIN);
    if (chest_.countCoins > 0 && chest_.countCrystals > 0) reward += "<space=2em>";
    if (chest_.countCrystals > 0)
        reward += fmt::format("{} {}", ToKFormat(chest_.countCrystals), Constants::Icons::CRYSTAL);
    node.Find<Text>("RewardLabel").Set(reward);
    node.Find<Image>("Chest").Set(LookOf(chest_.chestType).picture);
    node.Find("ButtonFree").SetActive(chest_.chestType == MapChestType::Free);
    node.Find("ButtonReward").SetActive(chest_.chestType != MapChestType::Free);
    node.Find<Text>("ButtonReward/Label")
        .Set(fmt::format("{} {}", ads_.Sign(), Localized(Constants::Localization::Global::CLAIM_KEY)));
}

void MapChestWindow::Decide(ChestChoice choice) {
    std::ignore = chests_.ProcessMapChest(chest_, choice);
    Close();
}

// The player gets the chest for a watched ad even if the window has been closed in the meantime.
Flow<> MapChestWindow::ClaimForAd() {
    if (!chests_.Find(chest_.hex)) co_return Close();
    auto& chests = chests_;
    const MapChestData chest = chest_;
    const Handle<MapChestWindow> window = this;
    node.interactable = false;
    const bool isWatched = co_await ads_.Show(CHEST_MAP_REWARDED, node.Find("Buttons"));
    if (window && !isWatched && ads_.HasTicket()) {
        node.interactable = true;  // the player didn't mean to spend the ticket, and may decide again
        co_return;
    }
    std::ignore = chests.ProcessMapChest(chest, isWatched ? ChestChoice::Claimed : ChestChoice::Declined);
    if (window) window->Close();
}

}  // namespace mapwright
