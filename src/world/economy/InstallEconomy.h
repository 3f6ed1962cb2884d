#pragma once

namespace mapwright {

class Container;

// The player's money, which outlasts every scene.
void InstallWallet(Container& application);

// The prices of a map's hexes, its buildings and what they earn. The event map prices its hexes by a service of its
// own.
void InstallEconomy(Container& scene);

// Ads that follow what the player does on a map, and the report of an upgrade that comes before its ad.
void InstallAds(Container& scene);

}  // namespace mapwright
