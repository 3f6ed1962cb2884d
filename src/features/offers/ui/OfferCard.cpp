#include "features/offers/ui/OfferCard.h"

#include "engine/widgets/Groups.h"
#include "engine/widgets/Visuals.h"
#include "features/offers/controller/Offer.h"
#include "features/offers/ui/OfferPrice.h"
#include "features/offers/ui/ShopPackCellElement.h"
#include "shell/ui/Countdown.h"

namespace mapwright {
namespace {

void Arrange(Node& picture, Vec2 position, Vec2 size) {
    picture.place.position = position;
    picture.SetSize(size);
}

std::vector<std::string> MarksOf(const ShopOfferCellSettings& look, std::optional<Color> textColor) {
    if (textColor) return {fmt::format("<color={}>", textColor->Text()), "</color>"};
    return {fmt::format("<uppercase><color={}>", look.wordColor.Text()), "</color></uppercase>"};
}

}  // namespace

OfferCardData CardDataOf(const Offer& offer, const ShopOfferCellSettings* look) {
    return {.look = look,
            .rewards = offer.ShownRewards(),
            .price = offer.PriceData(),
            .profitPercent = offer.info.profitPercent,
            .endTime = offer.ShowsTimer() ? std::optional(offer.clock->UnixTargetSeconds()) : std::nullopt,
            .hasInfo = RulesOf(offer.info.offerType).hasInfo};
}

void OfferCard::Show(const OfferCardData& data) {
    Dress(data.look ? *data.look : ShopOfferCellSettings{}, data.textColor);
    SetRewards(data.rewards);
    node.Find("Glow").SetActive(data.hasGlow);
    node.Find("Info").SetActive(data.hasInfo);
    node.Find("Profit").SetActive(data.profitPercent > 0);
    node.Find<Text>("Profit/Percent").Set(fmt::format("{}%", data.profitPercent));
    node.Find("Sale").SetActive(!data.price.localizedSalePrice.empty());
    node.Find<Text>("Sale/Label").Set(data.price.localizedSalePrice);
    node.Find<OfferPrice>("Buy").Show(data.price);
    node.Find("Timer").SetActive(data.endTime.has_value());
    if (data.endTime) node.Find<Countdown>("Timer").SetEndTime(*data.endTime);
}

void OfferCard::SetRewards(std::span<const RewardData> rewards) {
    node.Find<Grid>("Rewards").columns = rewards.size() > 1 ? 2 : 1;
    FillRewards(node.Find("Rewards/Reward"), rewards);
}

void OfferCard::Dress(const ShopOfferCellSettings& look, std::optional<Color> textColor) {
    node.Find<Image>("Background").Set(look.background);
    node.Find<Image>("Picture").Set(look.mainImage);
    Arrange(node.Find("Picture"), look.mainImagePosition, look.mainImageRect);
    Arrange(node.Find("Glow"), look.mainImageBackPosition, look.mainBackImageRect);

    auto &name = node.Find<Text>("Name"), &description = node.Find<Text>("Description");
    name.Set({});
    name.SetKey(look.headerNameKey);
    description.node.SetActive(!look.descriptionKey.empty());
    description.SetKey(look.descriptionKey, MarksOf(look, textColor));
}

}  // namespace mapwright
