#pragma once
#include "engine/flow/Flow.h"

namespace mapwright {

class DatabaseService;
class GuideStatus;
class Navigator;
struct RuntimeVariables;
struct UiHierarchyProvider;

// Warns the player that their progress isn't being saved: once per run of the game, and never over another window.
// Lessons hold windows back, so during a lesson a note says it first.
Flow<> WarnWhenSavesFail(const DatabaseService& database, Navigator& navigator, const GuideStatus& guides,
                         UiHierarchyProvider& interface, RuntimeVariables& thisRun);

// Tells the player once that another device had replaced this save with its own, and under which name its save is kept.
// An earlier run of the game may have found it.
Flow<> TellOfOtherSave(DatabaseService& database, Navigator& navigator);

}  // namespace mapwright
