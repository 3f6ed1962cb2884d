#pragma once

namespace mapwright {

class Container;

// The save store and the records that last as long as the game runs.
void InstallPersistence(Container& application);
// A module of the first map: stops the start while there is a save that can't be read.
void RequireSave(Container& scene);

// Alarm clocks, and how long the player was away. The scene binds its own IOfflineTimeDataProvider.
void InstallOfflineTime(Container& scene);

}  // namespace mapwright
