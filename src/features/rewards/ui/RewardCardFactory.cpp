#include "features/rewards/ui/RewardCardFactory.h"

#include "engine/widgets/Layouts.h"
#include "engine/widgets/Visuals.h"
#include "features/rewards/inventory/InventoryRepository.h"

namespace mapwright {

ShiftCard* RewardCardFactory::CreateShiftCard(ResourceId id, Node& parent) {
    const auto* family = inventory_.TryGetRewardCardSettings(id);
    if (!family) return nullptr;
    const auto rarity = inventory_.GetRarity(id);
    const auto* look = family->GetIconByRarity(rarity);
    auto& card = layouts_.Build("ShiftCard", parent).Get<ShiftCard>();
    card.SetRarity(rarity, look ? look->shiftCard : "");
    return &card;
}

ChestCard* RewardCardFactory::CreateChestCard(ResourceId id, Node& parent) {
    const auto* family = inventory_.TryGetRewardCardSettings(id);
    if (!family) return nullptr;
    auto& card = layouts_.Build(family->chestCard, parent, Birth::Inactive);
    if (auto* look = family->GetIconByRarity(inventory_.GetRarity(id))) card.Find<Image>("Face").Set(look->frame);
    return &card.Get<ChestCard>();
}

}  // namespace mapwright
