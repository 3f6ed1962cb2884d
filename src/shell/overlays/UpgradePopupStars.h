#pragma once
#include "engine/nodes/Node.h"
#include "shell/overlays/BuildingLabel.h"

namespace mapwright {

// Shows a building's level in the pictures "Star1" to "Star3" below the node, and hides that where it has no stars.
void ShowLevelStars(Node& row, LevelStars stars);

}  // namespace mapwright
