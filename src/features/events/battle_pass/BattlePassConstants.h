#pragma once
#include <array>
#include <string>
#include <string_view>

#include "features/events/PassTable.h"

namespace mapwright {

namespace BattlePassConstants {
inline constexpr std::string_view EVENT_ID = "BP";
inline constexpr std::string_view COIN_PASS = "Coin";  // the only variant
}  // namespace BattlePassConstants

namespace BattlePassConstants::OfferIds {
inline constexpr std::string_view SILVER_LANE = "mapwright_offer_battle_pass_silver";
inline constexpr std::string_view GOLD_LANE = "mapwright_offer_battle_pass_gold";
}  // namespace BattlePassConstants::OfferIds

namespace BattlePassConstants::LineIds {
inline constexpr std::string_view FREE = "free";
inline constexpr std::string_view SILVER = "silver";
inline constexpr std::string_view GOLD = "gold";
}  // namespace BattlePassConstants::LineIds

enum class Lane { Free, Silver, Gold };

// A lane's id, the offer that buys it, and its columns in the table.
struct LaneInfo {
    Lane lane;
    std::string_view id, offerId;
    int firstColumn, columns;
};

inline constexpr int battlePassColumns = 4;
inline constexpr std::array<LaneInfo, 3> battlePassLanes{{
    {Lane::Free, BattlePassConstants::LineIds::FREE, "", 0, 1},
    {Lane::Silver, BattlePassConstants::LineIds::SILVER, BattlePassConstants::OfferIds::SILVER_LANE, 1, 1},
    {Lane::Gold, BattlePassConstants::LineIds::GOLD, BattlePassConstants::OfferIds::GOLD_LANE, 2, 2},
}};

constexpr const LaneInfo& InfoOf(Lane lane) { return battlePassLanes[static_cast<std::size_t>(lane)]; }

constexpr const LaneInfo& LaneOf(PassCell cell) {
    for (auto& lane : battlePassLanes)
        if (cell.column < lane.firstColumn + lane.columns) return lane;
    return battlePassLanes.back();
}

}  // namespace mapwright
