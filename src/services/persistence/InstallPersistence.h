#pragma once

namespace mapwright {

class Container;

// Binds the save store, and the records that last as long as the game runs.
void InstallPersistence(Container& application);
// A module of the main map. Throws if there is a save that can't be read, so that the map doesn't start.
void RequireSave(Container& scene);

// Binds the alarm clocks, and the service that knows how long the player was away. The scene has to bind an
// IOfflineTimeDataProvider.
void InstallOfflineTime(Container& scene);

}  // namespace mapwright
