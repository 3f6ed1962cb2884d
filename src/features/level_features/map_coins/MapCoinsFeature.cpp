#include "features/level_features/map_coins/MapCoinsFeature.h"

#include "engine/base/Log.h"
#include "engine/flow/Loop.h"
#include "features/level_features/KeepOffLines.h"
#include "features/level_features/LevelFeaturesAnalyticsNames.h"
#include "services/persistence/SaveService.h"
#include "world/economy/GameplaySignals.h"
#include "world/economy/GpmService.h"
#include "world/economy/WalletService.h"

namespace mapwright {

MapCoinsFeature::MapCoinsFeature(const MapCoinsSettings& settings, IMapCoinRules& rules, Map& map,
                                 const ConnectionsService& connections, const GpmService& gpm, WalletService& wallet,
                                 SaveService& saves, Signals& signals)
    : settings_(settings),
      rules_(rules),
      map_(map),
      connections_(connections),
      gpm_(gpm),
      wallet_(wallet),
      saves_(saves),
      signals_(signals) {}

void MapCoinsFeature::Initialize() {
    if (rules_.AreOnTime()) secondsToNext_ = settings_.instantiationInterval;
    debugSignal_ = signals_.Get<DebugCreateMapCoinSignal>().Connect([this](auto&) { TryCreateCoin(); });
}

// While too few hexes are free it tries again in every frame, unless coins are on time.
void MapCoinsFeature::Tick() {
    if ((secondsToNext_ -= Loop::stepSeconds) > 0) return;
    if (gpm_.Gpm() == 0)
        secondsToNext_ = settings_.instantiationInterval;
    else
        TryCreateCoin();
}

void MapCoinsFeature::TryCreateCoin() {
    if (rules_.AreOnTime()) secondsToNext_ = settings_.instantiationInterval;
    LayCoins();
    Laid.Raise();
}

void MapCoinsFeature::LayCoins() {
    auto free = map_.GetEmptyOpenCells();
    if (free.empty() || std::ssize(free) < settings_.countAvailableHexToStart) return;
    secondsToNext_ = settings_.instantiationInterval;
    KeepOffLines(free, connections_);
    for (Hex hex : rules_.ChooseHexes(free)) {
        const Amount amount = RoundUp(rules_.CalculateAward(static_cast<float>(static_cast<double>(gpm_.Gpm()))));
        map_.OccupyCell(hex);
        mapCoins_.push_back({hex, {settings_.awardCurrency, MultiplySaturated(globalMultiplier_, amount)}});
        signals_.Get<CoinRegisterUISignal>().Raise({hex});
    }
}

bool MapCoinsFeature::ContainCoin(Hex hex) const { return std::ranges::count(mapCoins_, hex, &MapCoin::hex) > 0; }

void MapCoinsFeature::CollectCoin(Hex hex) {
    const auto found = std::ranges::find(mapCoins_, hex, &MapCoin::hex);
    if (found == mapCoins_.end()) return Log::Error("MapCoinsService", "Can't collect coin");
    const MapCoin coin = *found;
    if (coin.award.amount > 0) wallet_.Accrue(coin.award, Constants::Analytics::Income::MAP_COIN);
    RemoveCoinFromMap(coin);
    Collected.Raise(hex);
    saves_.Commit();
}

void MapCoinsFeature::LoseCoin(Hex hex, std::string_view thief) {
    if (const auto found = std::ranges::find(mapCoins_, hex, &MapCoin::hex); found != mapCoins_.end())
        RemoveCoinFromMap(*found, thief);
}

void MapCoinsFeature::RemoveCoinFromMap(MapCoin coin, std::string_view thief) {
    std::erase_if(mapCoins_, [&](auto& other) { return other.hex == coin.hex; });
    map_.ReturnCell(coin.hex);
    Removed.Raise(coin, thief);
}

}  // namespace mapwright
