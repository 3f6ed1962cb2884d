#pragma once
#include "engine/nodes/Node.h"
#include "features/rewards/chests/ChestItems.h"

namespace mapwright {

struct GameSettings;

// A large chest with a lid. The layout is `ChestSprites`.
class ChestSprites : public Component {
public:
    ChestSprites(Node& owner, const GameSettings& settings) : Component(owner), settings_(settings) {}
    void Fields(RecordFields&) {}

    void SetSprites(ChestKind kind);  // closed
    void OpenLid();

private:
    const GameSettings& settings_;
};

}  // namespace mapwright
