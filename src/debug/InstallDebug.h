#pragma once
#include "app/StartGame.h"

namespace mapwright {

// What testers and those who work on the game have beside it: commands, and layouts that follow their files.
GuestRooms DebugRooms();

}  // namespace mapwright
