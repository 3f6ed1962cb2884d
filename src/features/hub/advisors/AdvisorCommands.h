#pragma once
#include "engine/flow/Scope.h"

namespace mapwright {

class AdvisorRoster;
class Buildings;
class Commands;
class HubAdvisorFeature;
class HubAdvisorSummonController;

// Adds `summon 10`, `appoint advisor_monk Q R`, `appoint_ministry advisor_monk axe_ministry` and "advisors" in `state`.
void AddAdvisorCommands(Scope& scope, Commands& commands, HubAdvisorFeature& advisors,
                        HubAdvisorSummonController& summons, AdvisorRoster& roster, Buildings& buildings);

}  // namespace mapwright
