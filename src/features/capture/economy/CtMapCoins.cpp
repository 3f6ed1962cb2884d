#include "features/capture/economy/CtMapCoins.h"

#include <map>

#include "engine/base/Random.h"
#include "engine/flow/Loop.h"
#include "features/capture/record/CtDataLayer.h"
#include "features/capture/record/CtRuntimeVariables.h"
#include "world/map/Map.h"

namespace mapwright {

std::vector<std::vector<Hex>> CtMapCoinRules::GroupHexes(const std::vector<Hex>& free) {
    std::map<std::string_view, std::vector<Hex>> ofOwners;
    for (Hex hex : free) ofOwners[map_.At(hex).owner].push_back(hex);
    std::vector<std::vector<Hex>> groups;
    for (auto& [owner, hexes] : ofOwners) groups.push_back(std::move(hexes));
    return groups;
}

float CtMapCoinRules::CalculateAward(float gpm) {
    return Random::Range(settings_.minCoefficient, settings_.maxCoefficient) * gpm;
}

CtMapCoinThieves::CtMapCoinThieves(const CtMapCoinSettings& settings, MapCoinsFeature& coins, CtDataLayer& event,
                                   const CtRuntimeVariables& runtime)
    : settings_(settings), coins_(coins), event_(event), runtime_(runtime) {
    creationAttempted_ = coins.CreationAttempted.Connect([this] { CalculateCoinStealAmount(); });
}

void CtMapCoinThieves::CalculateCoinStealAmount() {
    const auto bots = static_cast<int>(event_->run.botData.botData.size());
    coinsToStealCount_ = runtime_.IsMapCoinDebugEnabled ? runtime_.CountStealMapCoin : Random::Range(0, bots + 1);
    secondsToSteal_ = settings_.coinStealTime;
}

void CtMapCoinThieves::Tick() {
    if (coinsToStealCount_ > 0 && (secondsToSteal_ -= Loop::stepSeconds) <= 0) StealMapCoins();
}

void CtMapCoinThieves::StealMapCoins() {
    auto& members = event_->run.leaderBoardMemberData;
    for (int left = std::exchange(coinsToStealCount_, 0); left > 0 && !coins_.MapCoins().empty(); --left) {
        const MapCoin coin = Random::Pick(coins_.MapCoins());
        std::vector<LeaderboardMember*> bots;
        for (auto& bot : members.GetBotsData()) bots.push_back(&bot);
        if (bots.empty()) return;
        auto& thief = *Random::Pick(bots);
        thief.collectedCoinsCache = AddSaturated(thief.collectedCoinsCache, coin.award.amount);
        coins_.LoseCoin(coin.hex, runtime_.IsMapCoinDebugEnabled ? thief.name : std::string_view());
    }
}

}  // namespace mapwright
