#pragma once
#include "services/core/resources/Rarity.h"
#include "shell/ui/Navigator.h"
#include "shell/ui/ShopData.h"

namespace mapwright {

// Sends a player who lacks cards or crystals to where he gets them, also from a window that has just closed.
class ShopDoor {
public:
    explicit ShopDoor(Navigator& navigator) : navigator_(navigator) {}

    bool HasShop() const { return navigator_.Knows<IShopWindow>(); }
    // In a scene without a shop, the window of the cheapest chest that may hold the wanted cards stands for its shelf.
    void Open(ShopData where, Rarity wanted = Rarity::Common) { scope_.Start(Show(std::move(where), wanted)); }

private:
    Flow<> Show(ShopData where, Rarity wanted);

    Navigator& navigator_;
    Scope scope_;
};

}  // namespace mapwright
