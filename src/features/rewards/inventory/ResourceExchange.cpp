#include "features/rewards/inventory/ResourceExchange.h"

#include <algorithm>

namespace mapwright {

Amount CardRates::WorthOf(Amount cards, Rarity rarity) const {
    const auto rate = rates.find(rarity);
    return rate == rates.end() ? 0 : RoundUp(rate->second * static_cast<float>(cards));
}

Amount CardRates::CardsFor(Amount worth, Rarity rarity) const {
    const auto rate = rates.find(rarity);
    return rate == rates.end() ? 0 : RoundUp(static_cast<float>(worth) / rate->second);
}

void CardRates::CloseGaps() {
    const auto listed = rates;
    if (listed.empty()) return;
    for (auto& [rarity, name] : NamesOf(Rarity())) {
        const auto nearest = std::ranges::min_element(
            listed, {}, [&](auto& rate) { return std::abs(ToWeight(rate.first) - ToWeight(rarity)); });
        rates.try_emplace(rarity, nearest->second);
    }
}

void CardRates::Fields(RecordFields& field) {
    Json object;
    field(object);
    if (std::string error; field.Reading() && !RecordFields::Read(object, rates, error, MapForm::Object))
        field.Refuse("rates by rarity", error);
    std::erase_if(rates, [](auto& rate) { return rate.second <= 0; });  // so that 0 counts as missing
}

}  // namespace mapwright
