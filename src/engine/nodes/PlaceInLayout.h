#pragma once
#include <string>

namespace mapwright {

struct LayoutSource;

// Returns "Assets/Layouts/Offers/ShopWindow.json (line 12)", for messages about a node that lacks something.
std::string PlaceInLayout(const LayoutSource& source);

}  // namespace mapwright
