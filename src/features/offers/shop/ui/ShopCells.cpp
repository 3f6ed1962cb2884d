#include "features/offers/shop/ui/ShopCells.h"

#include "engine/device/Haptics.h"
#include "features/offers/OffersTexts.h"
#include "features/offers/shop/ui/ChestsShopCell.h"
#include "features/offers/ui/OfferCard.h"
#include "features/offers/ui/OfferPrice.h"
#include "features/offers/ui/ShopPackCellElement.h"
#include "services/core/ids/ResourceIds.h"
#include "services/core/texts/LocalizationKeys.h"
#include "shell/ui/WindowKit.h"
#include "world/economy/SkipTicketFeature.h"
#include "world/economy/WalletService.h"

namespace mapwright {
namespace {

namespace Texts = Constants::Localization;

Node& BuildIn(Node& parent, std::string_view layout) { return parent.GetStage().layouts.Build(layout, parent); }

// Calls `show` now, and again whenever `changed` is raised. For an event of an offer, `show` must not hold a
// SharedOffer: the offer keeps its handlers, and would keep itself alive.
void Follow(Node& cell, auto& changed, auto show) {
    show();
    cell.LifeScope().Add(changed.Connect(show));
}

Vec2 TopOf(const Node& node) {
    const auto rect = node.LocalRect();
    return node.StagePoint({rect.Center().x, rect.y + rect.height});
}

void ShowDaily(Node& button, const DailyPackLabel& daily) {
    auto& label = button.Find<Text>("Label");
    button.interactable = !daily.freeAgain;
    if (!daily.freeAgain) return label.Set(daily.text);
    label.SetKey(Texts::Shop::COMMON_CHEST_TIMER);
    label.node.Get<Countdown>().SetEndTime(*daily.freeAgain);
}

void ShowPrice(Node& button, const CurrencyCellData& pack) {
    const bool isFree = pack.freeCount > 0, hasCurrency = !isFree && !pack.pictures.buttonSprite.empty();
    button.Find<Text>("Label").Set(isFree ? Localized(Texts::Global::FREE_KEY)
                                          : pack.offer->PriceData().localizedPrice);
    button.Find("ButtonImage").SetActive(hasCurrency);
    button.Find<Image>("ButtonImage").Set(pack.pictures.buttonSprite);
    button.Find<Badge>("RedMarker").SetActive(isFree);
    if (pack.daily) ShowDaily(button, *pack.daily);
    auto& face = button.Get<Shape>();
    const auto price = pack.offer->PriceData().price;
    if (hasCurrency)
        button.Get<OfferPrice>().GreyWhileUnpayable(price);
    else
        face.muted = !pack.canBuy;
    if (!hasCurrency || price.currency == Constants::UserResource::STAR) return;
    face.style.fill = Color::FromText("purple").value();
    face.style.edge = Color::FromText("purple edge").value();
}

}  // namespace

void ShopCells::Build(Node& parent, const ShopScrollData& record) {
    std::visit([&](auto& cell) { Show(parent, cell); }, record.cell);
}

void ShopCells::Show(Node& parent, const FooterCellData&) { BuildIn(parent, "ShopCellFooter"); }

void ShopCells::Show(Node& parent, const HeaderData& header) {
    auto& cell = BuildIn(parent, "ShopCellHeader");
    cell.Find<Text>("Category").SetKey(header.labelKey);
    cell.Find<Image>("Ribbon").Set(header.headerSprite);
}

void ShopCells::Show(Node& parent, const SkipTicketHeaderData& header) {
    auto& owned = BuildIn(parent, "ShopSkipTicketHeaderCell").Find<Text>("Owned");
    auto* tickets = header.tickets->SkipTicket();
    if (!tickets) return;
    Follow(owned.node, tickets->AddedOrRemoved, [&owned, tickets] {
        owned.Set(fmt::format("{} {}", Constants::Icons::SKIP_TICKET, ToKFormat(tickets->Count())));
    });
}

void ShopCells::Show(Node& parent, const DescriptionCellData& description) {
    auto& cell = BuildIn(parent, "ShopDescriptionCell");
    cell.Find<Text>("Description").Set(description.description);
    cell.Find<Image>("Picture").Set(description.mainSprite);
}

void ShopCells::Show(Node& parent, const CurrencyCellsData& row) {
    FillList(BuildIn(parent, "ShopCurrencyCell").Find("Pack"), row.datas,
             [this](Node& cell, const CurrencyCellData& pack) { ShowPack(cell, pack); });
}

void ShopCells::Show(Node& parent, const ChestCellData&) {
    BuildIn(parent, "ChestsShopCell").Get<ChestsShopCell>().Open();
}

void ShopCells::Show(Node& parent, const PackCellData& pack) {
    auto& cell = BuildIn(parent, "OfferCard");
    cell.name = pack.offer->Id();
    auto data = CardDataOf(*pack.offer, pack.offer->ShopLook());
    const auto type = pack.offer->info.offerType;
    data.hasGlow = type == OfferType::UniversalPack;
    data.hasInfo = data.hasInfo && type != OfferType::NoAds;
    auto& card = cell.Get<OfferCard>();
    card.Show(data);
    cell.LifeScope().Add(
        pack.offer->AmountsChanged.Connect([&card, &offer = *pack.offer] { card.SetRewards(offer.ShownRewards()); }));
    ListenToBuy(cell, pack.offer, cell.Find("Picture"));
    ListenToInfo(cell, pack.offer);
}

void ShopCells::Show(Node& parent, const ClockCellData& clocks) {
    FillList(BuildIn(parent, "ShopCellClocks").Find("Clock"), clocks.offers,
             [this](Node& cell, const SharedOffer& offer) { ShowClock(cell, offer); });
}

void ShopCells::ShowPack(Node& cell, const CurrencyCellData& pack) {
    cell.name = pack.offer->Id();
    cell.Find<Image>("HeaderImage").Set(pack.pictures.headerSprite);
    Follow(cell, pack.offer->AmountsChanged,
           [&count = cell.Find<Text>("HeaderCount"), &offer = *pack.offer, element = pack.element,
            extra = pack.extraCount] { count.Set(ToKFormat(offer.Rewards()[element].reward.awardCount - extra)); });
    cell.Find("Bonus").SetActive(pack.extraCount > 0);
    cell.Find<Text>("Bonus").Set(fmt::format("+{}", pack.extraCount));
    cell.Find<Image>("MainImage").Set(pack.pictures.mainSprite);
    cell.Find("LeftToUse").SetActive(pack.freeCount > 0);
    cell.Find<Text>("LeftToUse").SetKey(Texts::Shop::LEFT_TO_USE, {std::to_string(pack.freeCount)});
    ShowPrice(cell.Find("Buy"), pack);
    ListenToBuy(cell, pack.offer, cell.Find("MainImage"));
}

void ShopCells::ShowClock(Node& cell, const SharedOffer& offer) {
    cell.name = offer->Id();
    if (auto* look = offer->ShopLook()) {
        cell.Find<Image>("Background").Set(look->background);
        cell.Find<Text>("Name").Set(look->LocalisedHeader());
    }
    cell.Find<OfferPrice>("Buy").Show(offer->PriceData());
    Follow(cell, offer->AmountsChanged,
           [&row = cell.Find("Reward"), &shown = *offer] { FillRewards(row, shown.ShownRewards()); });
    for (auto* button : {"Buy", "Info"})
        cell.LifeScope().Add(
            cell.Find<Button>(button).Clicked.Connect([this] { haptics_.Play(HapticPreset::LightImpact); }));
    ListenToBuy(cell, offer, cell);
    ListenToInfo(cell, offer);
}

void ShopCells::ListenToBuy(Node& cell, const SharedOffer& offer, Node& flyOrigin) {
    auto& buy = cell.Find<Button>("Buy");
    cell.LifeScope().Add(buy.Clicked.Connect(
        [this, offer, &buy, &flyOrigin] { BuyClicked.Raise({offer, flyOrigin.StagePoint(), TopOf(buy.node)}); }));
}

void ShopCells::ListenToInfo(Node& cell, const SharedOffer& offer) {
    cell.LifeScope().Add(cell.Find<Button>("Info").Clicked.Connect([this, offer] { InfoClicked.Raise(offer); }));
}

}  // namespace mapwright
