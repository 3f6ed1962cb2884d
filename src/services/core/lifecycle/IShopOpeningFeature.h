#pragma once

namespace mapwright {

// A feature that opens the shop: until it is active, the player has no use for one.
class IShopOpeningFeature {
public:
    virtual ~IShopOpeningFeature() = default;
};

}  // namespace mapwright
