#pragma once

namespace mapwright {

class Container;

// The shop with its button, the window of an item's offer, and the card on which all offers are shown.
void InstallShop(Container& scene);

}  // namespace mapwright
