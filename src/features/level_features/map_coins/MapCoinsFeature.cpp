#include "features/level_features/map_coins/MapCoinsFeature.h"

#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/flow/Loop.h"
#include "features/level_features/KeepOffLines.h"
#include "features/level_features/LevelFeaturesAnalyticsNames.h"
#include "services/persistence/SaveService.h"
#include "world/economy/GameplaySignals.h"
#include "world/economy/GpmService.h"
#include "world/economy/WalletService.h"

namespace mapwright {

void MapCoinsFeature::Initialize() {
    const double interval = services_.settings.instantiationInterval;
    if (data_->secondsToNext <= 0 || data_->secondsToNext > interval) data_->secondsToNext = interval;
    debugSignal_ = services_.signals.Get<DebugCreateMapCoinSignal>().Connect([this](auto&) { TryCreateCoin(); });
}

// Tries again in every step while too few hexes are free, unless coins only come at full intervals.
void MapCoinsFeature::Tick() {
    if ((data_->secondsToNext -= Loop::stepSeconds) > 0) return;
    if (services_.gpm.Gpm() == 0)
        data_->secondsToNext = services_.settings.instantiationInterval;
    else
        TryCreateCoin();
}

void MapCoinsFeature::TryCreateCoin() {
    if (services_.rules.AreOnTime()) data_->secondsToNext = services_.settings.instantiationInterval;
    LayCoins();
    CreationAttempted.Raise();
}

void MapCoinsFeature::LayCoins() {
    const auto free = services_.map.GetEmptyOpenCells();
    if (free.empty() || std::ssize(free) < services_.settings.countAvailableHexToStart) return;
    data_->secondsToNext = services_.settings.instantiationInterval;
    for (auto& hexes : services_.rules.GroupHexes(free)) {
        KeepOffLines(hexes, services_.connections);
        const Hex hex = Random::Pick(hexes);
        const auto gpm = static_cast<float>(static_cast<double>(services_.gpm.Gpm()));
        const Amount amount = RoundUp(services_.rules.CalculateAward(gpm));
        services_.map.OccupyCell(hex);
        mapCoins_.push_back({hex, {services_.settings.awardCurrency, MultiplySaturated(globalMultiplier_, amount)}});
        services_.signals.Get<CoinRegisterUISignal>().Raise({hex});
    }
}

bool MapCoinsFeature::ContainCoin(Hex hex) const { return std::ranges::count(mapCoins_, hex, &MapCoin::hex) > 0; }

void MapCoinsFeature::CollectCoin(Hex hex) {
    const auto found = std::ranges::find(mapCoins_, hex, &MapCoin::hex);
    if (found == mapCoins_.end()) return Log::Error("MapCoinsService", "Can't collect coin");
    const MapCoin coin = *found;
    if (coin.award.amount > 0) services_.wallet.Accrue(coin.award, Constants::Analytics::Income::MAP_COIN);
    RemoveCoinFromMap(coin);
    Collected.Raise(hex);
    services_.saves.Commit();
}

void MapCoinsFeature::LoseCoin(Hex hex, std::string_view thief) {
    if (const auto found = std::ranges::find(mapCoins_, hex, &MapCoin::hex); found != mapCoins_.end())
        RemoveCoinFromMap(*found, thief);
}

void MapCoinsFeature::RemoveCoinFromMap(MapCoin coin, std::string_view thief) {
    std::erase_if(mapCoins_, [&](auto& other) { return other.hex == coin.hex; });
    services_.map.ReturnCell(coin.hex);
    Removed.Raise(coin, thief);
}

}  // namespace mapwright
