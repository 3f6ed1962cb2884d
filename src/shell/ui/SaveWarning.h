#pragma once
#include "engine/flow/Flow.h"

namespace mapwright {

class DatabaseService;
class GuideStatus;
class Navigator;
struct RuntimeVariables;
struct UiHierarchyProvider;

// Tells the player that his progress isn't being saved, once in a run of the game and over no other window. Lessons
// hold windows back, so during one a note says it first.
Flow<> WarnWhenSavesFail(const DatabaseService& database, Navigator& navigator, const GuideStatus& guides,
                         UiHierarchyProvider& interface, RuntimeVariables& thisRun);

// Tells him, once too, where the save of another device is that this game, or the one before, has found in place of its
// own.
Flow<> TellOfOtherSave(DatabaseService& database, Navigator& navigator);

}  // namespace mapwright
