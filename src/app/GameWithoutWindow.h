#pragma once
#include "app/LevelWithoutWindow.h"

namespace mapwright {

// The game without a display, but with everything that the player takes from level to level: cards, chests, the village
// and its advisors. It continues on the level that the save in the data folder has reached. Each level is played on a
// day of its own, and the clocks advance as it is played.
class GameWithoutWindow : public LevelWithoutWindow {
public:
    GameWithoutWindow(const Files& files, GameSettings settings, KwoWrapperGameConfig config);
};

}  // namespace mapwright
