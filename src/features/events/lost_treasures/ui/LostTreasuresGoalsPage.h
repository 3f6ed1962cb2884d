#pragma once
#include "engine/nodes/Node.h"

namespace mapwright {

class LostTreasuresGoalsService;

// The page of the event's goals. At midnight, when all of them begin anew, it shows the new ones.
class LostTreasuresGoalsPage : public Component {
public:
    LostTreasuresGoalsPage(Node& owner, LostTreasuresGoalsService& goals) : Component(owner), goals_(goals) {}
    void Fields(RecordFields&) {}

    void OnActivated() override;

private:
    void Setup();
    Flow<> ScrollOnTop();

    LostTreasuresGoalsService& goals_;
    Scope following_;
};

}  // namespace mapwright
