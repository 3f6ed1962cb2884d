#pragma once
#include <string_view>

// The rows of the HUD that other features point at or fly resources to. Each is the name of a layout and of an anchor.
namespace mapwright::HudRows {
inline constexpr std::string_view SHOP = "ShopButton";
inline constexpr std::string_view INVENTORY = "InventoryButton";
inline constexpr std::string_view ADVISORS = "AdvisorsButton";  // replaces the inventory on the event's map
inline constexpr std::string_view UPGRADES = "UpgradesButton";
inline constexpr std::string_view GOALS = "GoalsButton";
inline constexpr std::string_view GOALS_BAR = "GoalsBar";
inline constexpr std::string_view BOOSTERS = "BoostButtons";
inline constexpr std::string_view INVESTOR = "InvestorButton";
inline constexpr std::string_view HUB = "HubHudButton";
inline constexpr std::string_view DAILY_REWARDS = "DailyRewardsHudButton";
inline constexpr std::string_view BATTLE_PASS = "BattlePassHudButton";
inline constexpr std::string_view LEADERBOARD = "LeaderboardHudButton";
inline constexpr std::string_view SECRETS_OF_THE_SEA = "SecretsOfTheSeaHudButton";
inline constexpr std::string_view LOST_TREASURES = "LostTreasuresHudButton";
inline constexpr std::string_view CAPTURE_TERRITORIES = "CtHudButton";
inline constexpr std::string_view CT_BATTLE_PASS_BAR = "CtBattlePassBar";
inline constexpr std::string_view ROYAL_MACHINE = "RoyalMachineButton";
}  // namespace mapwright::HudRows

// Parts of rows that lessons and hints point at.
namespace mapwright::HudAnchors {
inline constexpr std::string_view SPEED_BOOST = "speed_boost_button";
}  // namespace mapwright::HudAnchors

// Counters in windows, to which their currency flies while they are visible: `"HintAnchor": "pickaxe_counter"`.
namespace mapwright::FlyTargets {
inline constexpr std::string_view SKIP_TICKETS = "skip_ticket_counter";
inline constexpr std::string_view PICKAXES = "pickaxe_counter";
inline constexpr std::string_view MULTIPLIER = "multiplier_counter";
inline constexpr std::string_view QUEST_POINTS = "quest_point_counter";
}  // namespace mapwright::FlyTargets
