#pragma once
#include "engine/flow/Flow.h"

namespace mapwright {

class DatabaseService;
class Navigator;
struct RuntimeVariables;

// Tells the player that his progress isn't being saved, once in a run of the game and over no other window.
Flow<> WarnWhenSavesFail(const DatabaseService& database, Navigator& navigator, RuntimeVariables& thisRun);

}  // namespace mapwright
