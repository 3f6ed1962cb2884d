#pragma once

namespace mapwright {

// A feature with which the shop opens: before it, the player has no use for one.
class IShopOpeningFeature {
public:
    virtual ~IShopOpeningFeature() = default;
};

}  // namespace mapwright
