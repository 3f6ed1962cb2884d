#pragma once
#include <string>

namespace mapwright {

struct LayoutSource;

// "Assets/Layouts/Offers/Shop.json (line 12)", for complaints about a node that lacks something.
std::string PlaceInLayout(const LayoutSource& source);

}  // namespace mapwright
