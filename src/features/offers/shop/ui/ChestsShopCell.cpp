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

// The shop may be drawn anew while the ad plays, so this knows no cell.
Flow<> WatchAdForChest(ShopChestInfoProvider& chests, Haptics& haptics) {
    if ((co_await chests.TryOpenForAd()).IsDone()) haptics.Play(HapticPreset::Selection);
}

}  // namespace

ChestsShopCell::ChestsShopCell(Node& owner, ShopChestInfoProvider& chests, const AlarmOfflineClockManager& clocks,
                               AdsService& ads, RewardedAds& rewardedAds, Navigator& navigator, Haptics& haptics,
                               Scope& scene)
    : Component(owner),
      chests_(chests),
      clocks_(clocks),
      ads_(ads),
      rewardedAds_(rewardedAds),
      navigator_(navigator),
      haptics_(haptics),
      scene_(scene) {}

void ChestsShopCell::Open() {
    const auto onClick = [this](Node& button, auto action) {
        node.LifeScope().Add(button.Get<Button>().Clicked.Connect(action));
    };
    for (auto [name, kind] : {std::pair{"CommonChest", ChestKind::Common}, {"EpicChest", ChestKind::Epic}}) {
        auto& chest = node.Find(name);
        chest.Find<ChestSprites>("Chest").SetSprites(kind);
        onClick(chest.Find("Background"), [this, kind] { OpenDescription(kind); });
        onClick(chest.Find("BuyChest"), [this, kind] { Feel(haptics_, chests_.TryOpenForCrystals(kind)); });
    }
    onClick(node.Find("BuyFree"), [this] { Feel(haptics_, chests_.TryOpenFree()); });
    onClick(node.Find("BuyForAd"), [this] { OpenForAd(); });
    node.LifeScope().Add(chests_.ChestTaken.Connect([this] { UpdateVisuals(); }));
    node.LifeScope().Start(FollowOffers());
}

Flow<> ChestsShopCell::FollowOffers() {
    for (; node.Active(); co_await Seconds(0.25f)) UpdateVisuals();
}

void ChestsShopCell::UpdateVisuals() {
    auto& common = node.Find("CommonChest");
    const auto payment = chests_.OfferedPayment(ChestKind::Common);
    common.Find("BuyFree").SetActive(payment == ChestPayment::Free);
    common.Find("BuyForAd").SetActive(payment == ChestPayment::Ad);
    common.Find("BuyChest").SetActive(payment == ChestPayment::Crystals);
    common.Find<Badge>("ShopCommonChestMarker").SetActive(payment != ChestPayment::Crystals);
    common.Find<Text>("BuyForAd/Label")
        .Set(fmt::format("{} <voffset=-0.1em><size=120%>{}", Localized(Texts::Global::FREE_KEY), rewardedAds_.Sign()));
    ShowCheck(common.Find("BuyChest"), chests_.Check(ChestKind::Common, ChestPayment::Crystals));
    ShowCheck(node.Find("EpicChest/BuyChest"), chests_.Check(ChestKind::Epic, ChestPayment::Crystals));

    const auto clock = clocks_.TryGetAlarmClock(payment == ChestPayment::Crystals ? ShopChestInfoProvider::ADS_CHEST
                                                                                  : ShopChestInfoProvider::FREE_CHEST);
    auto& timer = common.Find<Countdown>("Timer");
    timer.node.SetActive(payment != ChestPayment::Free && clock);
    if (clock) timer.SetEndTime(clock->UnixTargetSeconds());
}

void ChestsShopCell::OpenForAd() {
    if (ads_.IsRewardedAvailable(Constants::AdsPlacements::CHEST_OPEN_REWARDED)) {
        scene_.Start(WatchAdForChest(chests_, haptics_));
    } else {
        const auto tellUnavailable = rewardedAds_.TellUnavailableAt(node.Find("BuyForAd"));
        tellUnavailable();
        haptics_.Play(HapticPreset::SoftImpact);
    }
}

void ChestsShopCell::OpenDescription(ChestKind kind) {
    scene_.Start(navigator_.Show<ChestInfoWindow>(ChestInfoWindow::Data{kind, true}));
}

}  // namespace mapwright
