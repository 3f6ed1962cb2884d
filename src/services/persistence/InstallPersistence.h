#pragma once

namespace mapwright {

class Container;

// The save store and the records that last as long as the game runs.
void InstallPersistence(Container& application);

// Alarm clocks, and how long the player was away. The scene gives its IOfflineTimeDataProvider.
void InstallOfflineTime(Container& scene);

}  // namespace mapwright
