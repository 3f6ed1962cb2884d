#pragma once

namespace mapwright {

class Container;

// The player's money, which outlasts every scene.
void InstallWallet(Container& application);

// A map's buildings, their prices and what they earn.
void InstallEconomy(Container& scene);

// Where the main map keeps its income, and how its prices grow. The event's map has its own.
void InstallMainIncome(Container& scene);

// Ads that follow what the player does on a map, and the analytics of an upgrade, which come before its ad.
void InstallAds(Container& scene);

}  // namespace mapwright
