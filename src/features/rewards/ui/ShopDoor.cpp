#include "features/rewards/ui/ShopDoor.h"

#include "features/rewards/ui/ChestInfoWindow.h"

namespace mapwright {

Flow<> ShopDoor::Show(ShopData where, Rarity wanted) {
    if (HasShop()) {
        co_await navigator_.ShowWindowIfNotOpen<IShopWindow>(where);
    } else if (where.position == ShopPosition::Chest) {
        const ChestInfoWindow::Data chest{wanted == Rarity::Legendary ? ChestKind::Epic : ChestKind::Common, true};
        co_await navigator_.ShowWindowIfNotOpen<ChestInfoWindow>(chest);
    }
}

}  // namespace mapwright
