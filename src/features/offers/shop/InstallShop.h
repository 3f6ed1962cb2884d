#pragma once

namespace mapwright {

class Container;

// What the shops of both maps have in common, for a scene that binds its own ShopRules.
void InstallShopPage(Container& scene);
// The shop with its button, the window of an item's offer, and the card on which all offers are shown.
void InstallShop(Container& scene);

}  // namespace mapwright
