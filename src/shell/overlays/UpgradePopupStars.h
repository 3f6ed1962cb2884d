#pragma once
#include "engine/nodes/Node.h"
#include "shell/overlays/BuildingLabel.h"

namespace mapwright {

// Shows a building's stars in the pictures "Star1" to "Star3" below the row, or hides the row if there are none.
void ShowLevelStars(Node& row, LevelStars stars);

}  // namespace mapwright
