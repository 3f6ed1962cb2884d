#pragma once
#include "engine/nodes/Node.h"

namespace mapwright {

class LostTreasuresGoalsService;
struct LtRuntimeVariables;

// The page of the event's goals. At midnight, when all of them start afresh, it shows the new ones.
class LostTreasuresGoalsPage : public Component {
public:
    LostTreasuresGoalsPage(Node& owner, LostTreasuresGoalsService& goals, const LtRuntimeVariables& variables)
        : Component(owner), goals_(goals), variables_(variables) {}
    void Fields(RecordFields&) {}

    void OnActivated() override;

private:
    void Setup();
    Flow<> ScrollOnTop();

    LostTreasuresGoalsService& goals_;
    const LtRuntimeVariables& variables_;
    Scope following_;
};

}  // namespace mapwright
