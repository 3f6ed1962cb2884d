#include "features/rewards/ui/ShopDoor.h"

namespace mapwright {

Flow<> ShopDoor::Show(ShopData where) {
    const auto shop = co_await navigator_.ShowWindowIfNotOpen<IShopWindow>(where);
    if (!shop.opened) shop.window->ScrollToPosition(where.position);
}

}  // namespace mapwright
