#pragma once

namespace mapwright {

struct OldSave;
struct PresentGame;

// Until 1.3.0 finished goals were only counted, and running ones were known by their places in the level's list. That
// list has changed since, so the same number of goals from the start of today's list counts as finished.
void NumberGoals(OldSave& save, const PresentGame& game);

// Until 1.9.0 a goal was saved as an object that held its progress. Since then it is a JSON text with a list: one
// object for the goal's kind, with that as its id, and another for its stages if it has any.
void MoveGoals(OldSave& save, const PresentGame& game);
void RewriteTreasureGoals(OldSave& save, const PresentGame& game);

// Since 1.10.0 all watched ads are counted, and a goal that asks for them saves the count at its start where it used to
// save its progress. Setting the count to twice that progress lets the goal continue where it was.
void CountWatchedAds(OldSave& save, const PresentGame& game);

}  // namespace mapwright
