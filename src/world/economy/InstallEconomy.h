#pragma once

namespace mapwright {

class Container;

// The player's money, which outlasts every scene.
void InstallWallet(Container& application);

// A map's buildings, their prices and what they earn.
void InstallEconomy(Container& scene);

// Where the main map keeps its income, and how its prices grow. The event's map has its own.
void InstallMainIncome(Container& scene);

// Ads that follow the player's actions on a map, and the analytics event for an upgrade, which is sent before its ad.
void InstallAds(Container& scene);

}  // namespace mapwright
