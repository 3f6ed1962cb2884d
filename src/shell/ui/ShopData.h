#pragma once
#include <optional>
#include <string>

namespace mapwright {

enum class ShopPosition { Top, Chest, Coin, SkipTicket, Crystal, Clocks };

struct ShopData {
    std::string placement;
    std::optional<ShopPosition> position = {};
};

// The shop as those know it who only send the player there.
class IShopWindow {
public:
    virtual ~IShopWindow() = default;
    virtual void SetData(const ShopData& data) = 0;
    virtual void ScrollToPosition(std::optional<ShopPosition> position) = 0;
};

// A feature with which the shop opens: before it, the player has no use for one.
class IShopOpeningFeature {
public:
    virtual ~IShopOpeningFeature() = default;
};

}  // namespace mapwright
