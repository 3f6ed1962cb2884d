#include "features/offers/shop/ui/ChestsShopCell.h"

#include "engine/device/Haptics.h"
#include "features/rewards/names/RewardsAnalyticsNames.h"
#include "features/rewards/ui/ChestInfoWindow.h"
#include "features/rewards/ui/ChestSprites.h"
#include "services/core/texts/LocalizationKeys.h"
#include "services/persistence/AlarmOfflineClockManager.h"
#include "shell/ui/RewardedAds.h"
#include "shell/ui/WindowKit.h"
#include "world/economy/AdsService.h"

namespace mapwright {
namespace {

namespace Texts = Constants::Localization;

void Feel(Haptics& haptics, const Refusal& refusal) {
    haptics.Play(refusal.IsRefused() ? HapticPreset::SoftImpact : HapticPreset::Selection);
}

// The shop may be redrawn while the ad plays, so this doesn't refer to any cell.
Flow<> WatchAdForChest(ShopChestInfoProvider& chests, Haptics& haptics) {
    if ((co_await chests.TryOpenForAd()).IsDone()) haptics.Play(HapticPreset::Selection);
}

}  // namespace

void ChestsShopCell::Open() {
    const auto onClick = [this](Node& button, auto action) {
        node.LifeScope().Add(button.Get<Button>().Clicked.Connect(action));
    };
    for (auto [name, kind] : {std::pair{"CommonChest", ChestKind::Common}, {"EpicChest", ChestKind::Epic}}) {
        auto& chest = node.Find(name);
        chest.Find<ChestSprites>("Chest").SetSprites(kind);
        onClick(chest.Find("Background"), [this, kind] { OpenDescription(kind); });
        onClick(chest.Find("BuyChest"),
                [this, kind] { Feel(services_.haptics, services_.chests.TryOpenForCrystals(kind)); });
    }
    onClick(node.Find("BuyFree"), [this] { Feel(services_.haptics, services_.chests.TryOpenFree()); });
    onClick(node.Find("BuyForAd"), [this] { OpenForAd(); });
    node.LifeScope().Add(services_.chests.ChestTaken.Connect([this] { UpdateVisuals(); }));
    node.LifeScope().Start(FollowOffers());
}

Flow<> ChestsShopCell::FollowOffers() {
    for (; node.Active(); co_await Seconds(0.25f)) UpdateVisuals();
}

void ChestsShopCell::UpdateVisuals() {
    auto& common = node.Find("CommonChest");
    const auto payment = services_.chests.OfferedPayment(ChestKind::Common);
    common.Find("BuyFree").SetActive(payment == ChestPayment::Free);
    common.Find("BuyForAd").SetActive(payment == ChestPayment::Ad);
    common.Find("BuyChest").SetActive(payment == ChestPayment::Crystals);
    common.Find<Badge>("ShopCommonChestMarker").SetActive(payment != ChestPayment::Crystals);
    common.Find<Text>("BuyForAd/Label")
        .Set(fmt::format("{} <voffset=-0.1em><size=120%>{}", Localized(Texts::Global::FREE_KEY),
                         services_.rewardedAds.Sign()));
    ShowCheck(common.Find("BuyChest"), services_.chests.Check(ChestKind::Common, ChestPayment::Crystals));
    ShowCheck(node.Find("EpicChest/BuyChest"), services_.chests.Check(ChestKind::Epic, ChestPayment::Crystals));

    const auto clock = services_.clocks.TryGetAlarmClock(
        payment == ChestPayment::Crystals ? ShopChestInfoProvider::ADS_CHEST : ShopChestInfoProvider::FREE_CHEST);
    auto& timer = common.Find<Countdown>("Timer");
    timer.node.SetActive(payment != ChestPayment::Free && clock);
    if (clock) timer.SetEndTime(clock->UnixTargetSeconds());
}

void ChestsShopCell::OpenForAd() {
    if (services_.ads.IsRewardedAvailable(Constants::AdsPlacements::CHEST_OPEN_REWARDED)) {
        services_.scene.Start(WatchAdForChest(services_.chests, services_.haptics));
    } else {
        const auto showHint = services_.rewardedAds.MakeUnavailableHint(node.Find("BuyForAd"));
        showHint();
        services_.haptics.Play(HapticPreset::SoftImpact);
    }
}

void ChestsShopCell::OpenDescription(ChestKind kind) {
    services_.scene.Start(services_.navigator.Show<ChestInfoWindow>(ChestInfoWindow::Data{kind, true}));
}

}  // namespace mapwright
