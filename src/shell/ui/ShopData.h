#pragma once
#include <optional>
#include <string>

#include "services/core/ids/ResourceId.h"
#include "services/core/lifecycle/IShopOpeningFeature.h"

namespace mapwright {

enum class ShopPosition { Top, Chest, Coin, SkipTicket, Crystal, Clocks };

struct ShopData {
    std::string placement;
    std::optional<ShopPosition> position = {};
};

// The shop, for features that only send the player there.
class IShopWindow {
public:
    virtual ~IShopWindow() = default;
    virtual void SetData(const ShopData& data) = 0;
    virtual void ScrollToPosition(std::optional<ShopPosition> position) = 0;
};

struct OfferPackData {
    std::string offerId, placement;
    bool isOpenedByUser = false;
};

// The windows that the HUD's offers lead to.
class IOfferPackWindow {
public:
    virtual ~IOfferPackWindow() = default;
    virtual void SetData(const OfferPackData& data) = 0;
};
class INoAdsWindow {
public:
    virtual ~INoAdsWindow() = default;
};

// The window that offers cards of one item, and shows what the item would become with them:
// `navigator.Show<IItemOfferWindow>(item.Key())`.
class IItemOfferWindow {
public:
    virtual ~IItemOfferWindow() = default;
    virtual void SetData(ResourceId item) = 0;
};

}  // namespace mapwright
