#pragma once
#include <string_view>

namespace mapwright {

// The guides that other rooms wait for, as the saves name them.
inline constexpr std::string_view INVENTORY_GUIDE = "InventoryGuide";

}  // namespace mapwright
