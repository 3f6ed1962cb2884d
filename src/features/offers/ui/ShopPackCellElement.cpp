#include "features/offers/ui/ShopPackCellElement.h"

#include "engine/data/Record.h"
#include "engine/widgets/List.h"
#include "engine/widgets/Visuals.h"
#include "features/rewards/RewardService.h"
#include "services/core/ids/ResourceIds.h"
#include "services/core/texts/NumberText.h"

namespace mapwright {

void ShopPackCellElement::Fields(RecordFields& field) { field("size", size); }

void ShopPackCellElement::SetData(const RewardData& reward) {
    const auto info = rewards_.GetInfo(reward);
    const bool isCard = info.category == RewardCategory::Card;
    const bool isAnyItem =
        RewardTypeExtensions::IsRandom(info.subtype) && !RewardTypeExtensions::IsAdvisor(info.subtype);
    const bool hasItem = isCard && !isAnyItem;

    auto& main = node.Find<Image>("MainImage");
    main.Set(isCard ? info.cardIcon : info.icon);
    main.node.SetSize(hasItem ? size : size * 0.85f);
    node.Find("ItemPlate").SetActive(hasItem);
    if (hasItem) node.Find<Image>("ItemImage").Set(info.icon);
    const bool isCounted = !Constants::UserResource::IsNoAds(reward.Guid);
    node.Find<Text>("Amount").Set(isCounted ? "x" + ToKFormat(reward.Amount) : "");
    main.node.place.position.y = isCounted ? 28 : 0;  // above the amount
}

void FillRewards(Node& row, std::span<const RewardData> rewards) {
    FillList(row, rewards, [](Node& element, auto& reward) { element.Get<ShopPackCellElement>().SetData(reward); });
}

}  // namespace mapwright
