#include "features/offers/shop/InstallShop.h"

#include "features/offers/ui/OfferCard.h"
#include "features/offers/ui/ShopPackCellElement.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {

void InstallShop(Container& scene) {
    auto& layouts = scene.Get<Layouts>();
    layouts.Know<OfferCard>();
    layouts.Know<ShopPackCellElement>();
}

}  // namespace mapwright
