#pragma once

namespace mapwright {

struct OldSave;
struct PresentGame;

// Until 1.3.0 finished goals were only counted, and running ones went by their places in the list of the level. That
// list has changed since: as many of today's first goals are finished.
void NumberGoals(OldSave& save, const PresentGame& game);

// Until 1.9.0 a goal was saved as an object that held its progress. Since then it is the text of a list with one object
// for its kind, named after that, and another for its stages.
void MoveGoals(OldSave& save, const PresentGame& game);
void RewriteTreasureGoals(OldSave& save, const PresentGame& game);

// Since 1.10.0 watched ads are counted from the first one on. Goals that ask for them tell how many there were at
// least.
void CountWatchedAds(OldSave& save, const PresentGame& game);

}  // namespace mapwright
