#pragma once

namespace mapwright {

class Container;

// What testers and those who work on the game have beside it: commands, and layouts that follow their files.
void InstallDebug(Container& application);

}  // namespace mapwright
