#include "features/hub/advisors/HubAdvisorSummonController.h"

#include "engine/base/WeightedBag.h"
#include "features/hub/HubAnalyticsNames.h"
#include "features/rewards/RewardService.h"
#include "features/rewards/inventory/InventoryRepository.h"
#include "world/economy/WalletService.h"

namespace mapwright {

namespace Hub = Constants::UserResource::Hub;

HubAdvisorSummonController::HubAdvisorSummonController(HubAdvisorFeature& advisors, const HubBuildingService& buildings,
                                                       RewardService& rewards, InventoryServices& services)
    : advisors_(advisors),
      shrine_(buildings.shrine),
      rewards_(rewards),
      services_(services),
      data_(services.saves, Constants::Database::Hub::ADVISOR_SUMMON) {}

HubAdvisorSummonController::Offer HubAdvisorSummonController::OfferOf(SummonButton button) const {
    const auto& shrine = shrine_.shrine;
    const Amount held = services_.wallet.GetAmount(Hub::SUMMONING_CRYSTAL);
    const bool isX10 = button == SummonButton::X10;
    const Amount price = isX10 ? shrine.x10SummonPrice : shrine.x1SummonPrice;
    const int count = isX10 ? 10 : 1;
    if (held < price)
        return {count, {Constants::UserResource::CRYSTAL, price * shrine.summonCrystalToCrystalExchangeRate}};
    const Amount affordable = held / price;
    if (isX10 || affordable >= 10) return {count, {Hub::SUMMONING_CRYSTAL, price}};
    return {static_cast<int>(affordable), {Hub::SUMMONING_CRYSTAL, price * affordable}};
}

Refusal HubAdvisorSummonController::Check(SummonButton button) const {
    if (shrine_.GetCurrentDropRate().uncommonDropRate == 0 || advisors_.Items().empty()) return Refusal::NotAvailable;
    return services_.wallet.Check(OfferOf(button).price);
}

Refusal HubAdvisorSummonController::TrySummon(SummonButton button, std::vector<RewardData>& drops) {
    const int count = OfferOf(button).count;
    constexpr auto source = Constants::Analytics::Hub::Placements::ADVISOR_SUMMON;
    if (auto refusal = services_.wallet.Pay(Check(button), source); refusal.IsRefused()) return refusal;
    for (int i = 0; i < count; ++i) drops.push_back(GetNextDrop());
    rewards_.Grant(drops, {.placement = std::string(source)});
    return Refusal::None;
}

RewardData HubAdvisorSummonController::GetNextDrop() {
    ++data_->totalDropIndex;
    if (SummonsToLegend() <= 0) {
        data_->nonLegendaryDropCount = 0;
        return Draw({Constants::RandomItem::ADVISOR_LEGENDARY, 1});
    }
    const auto& sequence = shrine_.shrine.hubAdvisorsDropSequence;
    const int index = TakeNext(DrawRarity());
    const auto drop = sequence[index];
    data_->currentDropIndex = (index + 1) % static_cast<int>(sequence.size());
    data_->nonLegendaryDropCount = IsLegend(drop.Guid) ? 0 : data_->nonLegendaryDropCount + 1;
    return Draw(drop);
}

Rarity HubAdvisorSummonController::DrawRarity() const {
    const auto rates = shrine_.GetCurrentDropRate();
    WeightedBag<Rarity> rarities;
    rarities.Add(Rarity::Uncommon, rates.uncommonDropRate);
    rarities.Add(Rarity::Rare, rates.rareDropRate);
    rarities.Add(Rarity::Epic, rates.epicDropRate);
    rarities.Add(Rarity::Legendary, rates.legendaryDropRate);
    return rarities.GetOrDefault();
}

// Returns the position of the next drop of this rarity in the sequence, or the player's last position if there is none.
// Rarities that don't have a position in the record yet start at the last position too.
int HubAdvisorSummonController::TakeNext(Rarity rarity) {
    const auto& sequence = shrine_.shrine.hubAdvisorsDropSequence;
    const int count = static_cast<int>(sequence.size());
    data_->nextIndexes.resize(NamesOf(Rarity()).size(), data_->currentDropIndex);
    int& next = data_->nextIndexes[static_cast<std::size_t>(rarity)];
    const int first = std::max(next, 0) % count;  // an older document may have been longer
    for (int i = 0; i < count; ++i) {
        const int index = (first + i) % count;
        if (services_.repository.GetRarity(sequence[index].Guid) != rarity) continue;
        next = (index + 1) % count;
        return index;
    }
    return data_->currentDropIndex % count;
}

bool HubAdvisorSummonController::IsLegend(ResourceId drop) const {
    auto* advisor = advisors_.TryGetItemByKey(drop);
    return drop == Constants::RandomItem::ADVISOR_LEGENDARY ||
           (advisor && advisor->settings.itemRarity == Rarity::Legendary);
}

// A random card becomes an advisor of its rarity, or of the nearest that there is.
RewardData HubAdvisorSummonController::Draw(RewardData drop) const {
    if (Constants::UserResource::IsStar(drop.Guid)) drop.Guid = Constants::UserResource::STAR;
    if (!Constants::RandomItem::IsRandomAdvisor(drop.Guid)) return drop;
    if (auto* advisor = services_.repository.TryGetRandomItem(drop.Guid)) drop.Guid = advisor->Key();
    return drop;
}

}  // namespace mapwright
