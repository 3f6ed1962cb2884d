#pragma once
#include <string_view>

#include "services/core/resources/Amount.h"
#include "services/core/resources/PriceAward.h"
#include "world/map/Hex.h"

namespace mapwright {

struct Building;
class ResourceStorage;

// What the features of a map tell each other through Signals: signals.Get<UpgradeBuildingSignal>().Raise({...}).

struct AccrueCurrencySignal {
    std::string_view source;  // what brought it
    Amount amount;
    ResourceStorage& storage;  // already contains the amount
};
// Raised before an action pays a price that it has checked. A listener that knows the player didn't mean to pay clears
// `isMeant` and tells the player. Then nothing is paid, and the action returns `Refusal::NotMeant`, which needs no
// other hint.
struct PayingSignal {
    const PriceAward& price;
    std::string_view nameWithdraw;
    bool& isMeant;
};
struct WithdrawCurrencySignal {
    std::string_view nameWithdraw;  // what it was spent on
    Amount amount;
    ResourceStorage& storage;
};

struct SpawnBuildingSignal {
    Building& building;
};
struct DespawnBuildingSignal {
    Building& building;
};
struct ClickOnBuildingSignal {
    Building& building;
};
// The building already has its new level.
struct UpgradeBuildingSignal {
    Building& building;
    PriceAward price;
    bool isFree;
};

struct ClickHexWithoutPurchaseSignal {
    Hex hex;  // the player can't pay for it
};
struct ClickWithoutActionSignal {};
struct CoinRegisterUISignal {
    Hex hex;  // a coin has just appeared here
};
struct X2BoostActivateSignal {};
struct NotEnoughCurrencyChestBuySignal {};
struct CtAnyUpdateShopSignal {};

}  // namespace mapwright
