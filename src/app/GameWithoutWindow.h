#pragma once
#include "app/LevelWithoutWindow.h"

namespace mapwright {

// The game as the player carries it from level to level: cards, chests, the village and its advisors come along. It
// goes on with the level that the save in the data folder has reached, each on a day of its own; the clocks move with
// it.
class GameWithoutWindow : public LevelWithoutWindow {
public:
    GameWithoutWindow(const Files& files, GameSettings settings, KwoWrapperGameConfig config);
};

}  // namespace mapwright
