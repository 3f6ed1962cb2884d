#include "features/rewards/inventory/InventoryRepository.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "services/core/resources/KnownResources.h"

namespace mapwright {

void InventoryRepository::Register(Inventory& feature) {
    features_.push_back(&feature);
    auto& upgrades = feature.Upgrades();
    auto& relay = relays_[&feature];
    relay.Add(upgrades.OnItemUpgraded.Connect([this](InventoryItem& item) { OnItemUpgraded.Raise(item); }));
    relay.Add(upgrades.OnItemUpgradeFailed.Connect([this](InventoryItem& item) { OnItemUpgradeFailed.Raise(item); }));
    relay.Add(upgrades.OnItemUpgradeCapabilityChange.Connect([&] { OnItemUpgradeCapabilityChange.Raise(feature); }));
    FeatureRegistered.Raise(feature);
}

void InventoryRepository::Unregister(Inventory& feature) {
    std::erase(features_, &feature);
    relays_.erase(&feature);
    FeatureUnregistered.Raise(feature);
}

Inventory* InventoryRepository::TryGetFeature(ResourceId key) const {
    return From(features_).FirstOrDefault([=](Inventory* feature) { return feature->TryGetItemByKey(key) != nullptr; });
}

InventoryItem* InventoryRepository::TryGetItemByKey(ResourceId key) const {
    auto* feature = TryGetFeature(key);
    return feature ? feature->TryGetItemByKey(key) : nullptr;
}

InventoryItem* InventoryRepository::TryGetItemByType(std::string_view type) const {
    for (auto* feature : features_)
        if (auto* item = feature->TryGetItemByType(type)) return item;
    return nullptr;
}

Inventory* InventoryRepository::TryGetFeatureOfRandomCard(ResourceId randomCard) const {
    return From(features_).FirstOrDefault([=](Inventory* feature) {
        return !feature->Items().empty() && feature->Cards().GetIconByGuid(randomCard) != nullptr;
    });
}

InventoryItem* InventoryRepository::TryGetRandomItem(ResourceId randomCard) const {
    auto* feature = TryGetFeatureOfRandomCard(randomCard);
    if (!feature) return nullptr;
    const int wanted = ToWeight(ToRarity(randomCard).value_or(Rarity::Uncommon));
    const auto nearest = std::ranges::min_element(feature->Items(), {}, [=](const InventoryItem& item) {
        return std::abs(ToWeight(item.settings.itemRarity) - wanted);
    });
    return feature->GetRandomCard(nearest->settings.itemRarity);
}

bool InventoryRepository::CanItemBeUpgraded(ResourceId key) const {
    auto* feature = TryGetFeature(key);
    return feature && feature->Upgrades().IsItemCanBeUpgraded(*feature->TryGetItemByKey(key));
}

bool InventoryRepository::IsMaxLevelItem(ResourceId key) const {
    auto* item = TryGetItemByKey(key);
    return item && item->IsMaxLevel();
}

ItemProgress InventoryRepository::GetItemProgress(ResourceId key) const {
    auto* item = TryGetItemByKey(key);
    return item ? ItemProgress{item->cards.Count(), item->CardLevelUpPrice()} : ItemProgress{};
}

Rarity InventoryRepository::GetRarity(ResourceId id) const {
    auto* item = TryGetItemByKey(id);
    return item ? item->settings.itemRarity : ToRarity(id).value_or(Rarity::Common);
}

std::optional<RewardData> InventoryRepository::TryConvertCard(RewardData cards) const {
    auto* feature = TryGetFeature(cards.Guid);
    if (!feature) return {};
    if (!IsMaxLevelItem(cards.Guid)) return cards;
    auto& converter = feature->Rules().converter;
    return RewardData{converter.currency, converter.converterMap.WorthOf(cards.Amount, GetRarity(cards.Guid))};
}

Amount InventoryRepository::GetCardFromCrystalCount(ResourceId key, Amount amount) const {
    auto* feature = TryGetFeature(key);
    return feature ? feature->Rules().converter.converterMap.CardsFor(amount, GetRarity(key)) : 0;
}

const CardSettings* InventoryRepository::TryGetRewardCardSettings(ResourceId id) const {
    if (auto* feature = TryGetFeature(id)) return &feature->Cards();
    if (Constants::UserResource::IsGlobalResource(id) && !features_.empty()) return &features_.front()->Cards();
    Log::Error("RewardCardFactory", "Can't find target inventory feature, skipping reward with guid {}", id);
    return nullptr;
}

std::vector<RewardData> Sorters::ChestRewardSorter::Sort(std::span<const RewardData> rewards,
                                                         const InventoryRepository& inventory) {
    std::vector sorted(rewards.begin(), rewards.end());
    std::ranges::stable_sort(sorted, std::greater(), [&](const RewardData& reward) {
        auto* item = inventory.TryGetItemByKey(reward.Guid);
        return std::tuple(reward.Guid == Constants::UserResource::STAR, reward.Guid == Constants::UserResource::CRYSTAL,
                          item ? ToWeight(item->settings.itemRarity) : 0);
    });
    return sorted;
}

}  // namespace mapwright
