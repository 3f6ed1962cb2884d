#pragma once
#include "engine/flow/Tween.h"
#include "engine/nodes/Node.h"
#include "services/core/ids/ResourceId.h"

namespace mapwright {

class IAudioService;
class InventoryRepository;

// Describes a card that was just turned over: its name, its rarity and its item's progress to the next level. The lines
// slide in one after the other. The layout is `RewardDescription`.
class RewardDescription : public Component {
public:
    RewardDescription(Node& owner, const InventoryRepository& inventory, IAudioService& audio)
        : Component(owner), inventory_(inventory), audio_(audio) {}
    void Fields(RecordFields&) {}

    void SetReward(ResourceId id);
    Tween SlideIn(float secondsForALine);
    Tween FadeOut(float seconds);

private:
    Tween SlideIn(Node& line, Vec2 offset, float seconds);

    const InventoryRepository& inventory_;
    IAudioService& audio_;
    bool hasProgress_ = false;
};

}  // namespace mapwright
