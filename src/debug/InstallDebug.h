#pragma once
#include "app/StartGame.h"

namespace mapwright {

enum class DebugBuild { No, Yes };

// The modules of the tools for testers and developers: the console, commands, and layouts that are reloaded when their
// files change. In a debug build, the console is unlocked from the start, and ads are granted without being shown.
ExtraModules DebugModules(DebugBuild build = DebugBuild::No);

}  // namespace mapwright
