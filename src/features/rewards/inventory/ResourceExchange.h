#pragma once
#include <map>

#include "engine/data/Record.h"
#include "services/core/ids/ResourceIds.h"
#include "services/core/resources/Rarity.h"
#include "services/core/resources/RewardData.h"

namespace mapwright {

// What one card is worth, by its rarity. A rarity that isn't listed is worth nothing.
struct CardRates {
    std::map<Rarity, float> rates;

    Amount WorthOf(Amount cards, Rarity rarity) const;   // rounded up
    Amount CardsFor(Amount worth, Rarity rarity) const;  // rounded up
    void CloseGaps();  // rarities that aren't listed get the rate of the nearest one that is

    void Fields(RecordFields& field);  // read from {"common": 0.1, "rare": 1}
};

// The price in crystals of the stars and cards that are missing for an upgrade.
struct ResourceExchange {
    float starToCrystal = 0;
    CardRates cardToCrystal;

    Amount ConvertCardToCrystal(Amount cards, Rarity rarity) const { return cardToCrystal.WorthOf(cards, rarity); }
    Amount ConvertStarToCrystal(Amount stars) const { return RoundUp(starToCrystal * static_cast<float>(stars)); }

    void Fields(RecordFields& field) {
        field("starToCrystal", starToCrystal);
        field("cardToCrystal", cardToCrystal);
    }
};

// What the cards of an item at its top level are converted to.
struct MaxItemCardConverter {
    CardRates converterMap;
    ResourceId currency = Constants::UserResource::CRYSTAL;
};

}  // namespace mapwright
