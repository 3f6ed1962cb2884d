#pragma once

namespace mapwright {

// Marks the feature that unlocks the shop: until it is active, the HUD opens the shop only if `show_all_offers` is on.
class IShopOpeningFeature {
public:
    virtual ~IShopOpeningFeature() = default;
};

}  // namespace mapwright
