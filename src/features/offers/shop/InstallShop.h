#pragma once

namespace mapwright {

class Container;

// Installs what the shops of both maps have in common. The scene has to bind its own ShopRules.
void InstallShopPage(Container& scene);
// Installs the main map's shop with its button, and the window of an item's offer.
void InstallShop(Container& scene);

}  // namespace mapwright
