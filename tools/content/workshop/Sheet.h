#pragma once
#include <set>
#include <string>

namespace mapwright {

// Draws the islands of these levels, or of all, side by side, in the order of the chain and as the level map shows
// them.
void DrawSheet(const std::string& path, const std::set<std::string>& levels = {});

}  // namespace mapwright
