#pragma once
#include "app/StartGame.h"

namespace mapwright {

enum class DebugBuild { No, Yes };

// What testers and those who work on the game have beside it: the console, commands, and layouts that follow their
// files. In a debug build the console is there at once, and ads are granted without being shown.
GuestRooms DebugRooms(DebugBuild build = DebugBuild::No);

}  // namespace mapwright
