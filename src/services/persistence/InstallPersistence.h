#pragma once

namespace mapwright {

class Container;

// The save store and the records that last as long as the game runs.
void InstallPersistence(Container& application);
// A room of the first map: it doesn't start while there is a save that can't be read.
void RequireSave(Container& scene);

// Alarm clocks, and how long the player was away. The scene gives its IOfflineTimeDataProvider.
void InstallOfflineTime(Container& scene);

}  // namespace mapwright
