#pragma once
#include "world/map/Hex.h"

namespace mapwright {

// Chests that lie on the map.
class IMapChestsService {
public:
    virtual ~IMapChestsService() = default;
    virtual bool Contains(Hex hex) const = 0;
    virtual void OnChestClicked(Hex hex) = 0;
};

// Coins that lie on the map.
class IMapCoinsFeature {
public:
    virtual ~IMapCoinsFeature() = default;
    virtual bool ContainCoin(Hex hex) const = 0;
    virtual void CollectCoin(Hex hex) = 0;
};

}  // namespace mapwright
