#include "features/rewards/ui/ChestInfoWindow.h"

#include "engine/device/Haptics.h"
#include "features/rewards/chests/ChestModel.h"
#include "features/rewards/names/RewardsTexts.h"
#include "features/rewards/ui/ChestSprites.h"
#include "features/rewards/ui/RarityHeader.h"
#include "features/rewards/ui/WindowTaps.h"
#include "services/core/texts/LocalizationKeys.h"
#include "shell/ui/RewardedAds.h"
#include "shell/ui/ShopData.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {

namespace Texts = Constants::Localization;

ChestInfoWindow::ChestInfoWindow(Node& view, ShopChestInfoProvider& shop, const ChestContentInfoProvider& contents,
                                 const RewardedAds& ads, Navigator& navigator, HintPopupService& hints,
                                 Haptics& haptics)
    : Window(view),
      shop_(shop),
      contents_(contents),
      ads_(ads),
      navigator_(navigator),
      hints_(hints),
      haptics_(haptics) {}

void ChestInfoWindow::OnCreate() { CloseOnBackground(*this); }

void ChestInfoWindow::OnShow() {
    ShowChest();
    node.interactable = true;
    node.Find("Buttons").SetActive(data_.showBuyButton);
    if (!data_.showBuyButton) return;

    shown.Start(FollowOffer());
    shown.Start(IgnoreHastyTaps(node.Find("Buttons")));
    shown.Add(node.Find<Button>("BuyChest").Clicked.Connect([this] { OpenChestForPrice(); }));
    shown.Add(node.Find<Button>("BuyFree").Clicked.Connect([this] { Tell(shop_.TryOpenFree()); }));
    StartOnClick(shown, {&node.Find<Button>("BuyForAd")}, [this] { return OpenCommonChestForAds(); });
    shown.Add(shop_.ChestTaken.Connect([this] {
        haptics_.Play(HapticPreset::Selection);
        Close();
    }));
}

void ChestInfoWindow::ShowChest() {
    const bool isEpic = data_.kind == ChestKind::Epic;
    node.Find<Text>("Title").SetKey(isEpic ? Texts::Shop::EPIC_CHEST : Texts::Shop::COMMON_CHEST);
    ColorHeader(node.Find("Header"), isEpic ? Rarity::Epic : Rarity::Rare);
    node.Find<ChestSprites>("Sprites").SetSprites(data_.kind);
    for (auto [rarity, row] : {std::pair{Rarity::Common, "Common"},
                               {Rarity::Uncommon, "Uncommon"},
                               {Rarity::Rare, "Rare"},
                               {Rarity::Epic, "Epic"},
                               {Rarity::Legendary, "Legendary"}}) {
        const auto count = contents_.GetChestContentForRarity(data_.kind, rarity);
        node.Find(row).SetActive(!count.empty());  // a tuned document may leave out a rarity
        node.Find(row).Find<Text>("Count").Set(count);
    }
    if (!isEpic) node.Find("Legendary").SetActive(false);
    node.Find<Text>("Stars/Count").Set(contents_.GetStarChestContent(data_.kind));
}

// Keeps the buttons up to date, since a clock may run out while the window is open.
Flow<> ChestInfoWindow::FollowOffer() {
    const auto claim = Localized(Texts::Global::FREE_KEY);
    for (;; co_await Seconds(0.25f)) {
        const auto payment = shop_.OfferedPayment(data_.kind);
        node.Find("BuyFree").SetActive(payment == ChestPayment::Free);
        node.Find("BuyForAd").SetActive(payment == ChestPayment::Ad);
        node.Find("BuyChest").SetActive(payment == ChestPayment::Crystals);
        node.Find<Text>("BuyForAd/Label").Set(fmt::format("{} <size=130%><voffset=-0.1em>{}", claim, ads_.Sign()));
        ShowCheck(node.Find("BuyChest"), shop_.Check(data_.kind, ChestPayment::Crystals));
    }
}

void ChestInfoWindow::OpenChestForPrice() {
    const auto refusal = shop_.TryOpenForCrystals(data_.kind);
    if (refusal.IsDone()) return;
    haptics_.Play(HapticPreset::SoftImpact);
    const auto shop = navigator_.TryGetControllerInHistory<IShopWindow>();
    if (!shop || refusal != Refusal::NotEnoughCurrency) return Tell(refusal);
    Close();
    shop->ScrollToPosition(ShopPosition::Crystal);
}

Flow<> ChestInfoWindow::OpenCommonChestForAds() {
    node.interactable = false;
    Tell(co_await shop_.TryOpenForAd());
    node.interactable = true;
}

void ChestInfoWindow::Tell(const Refusal& refusal) { hints_.Show(refusal.reason, node.Find("Buttons")); }

}  // namespace mapwright
