#pragma once
#include "engine/flow/Tween.h"
#include "engine/nodes/Node.h"
#include "services/core/resources/Rarity.h"

namespace mapwright {

class IAudioService;

// The back of a card. It flies in, whirls ever faster in the light of its rarity and ends edge on, where the ChestCard
// takes over.
class ShiftCard : public Component {
public:
    ShiftCard(Node& owner, IAudioService& audio) : Component(owner), audio_(audio) {}
    void Fields(RecordFields& field);

    float animationDelay = 1.5f;  // how long it whirls in windows that set no other time

    void SetRarity(Rarity rarity, std::string_view back);
    // Flies to a position in its parent, and grows from nothing on the way.
    Tween Fly(Vec2 to, float scale, float seconds);
    // The card is hidden afterwards.
    Tween Whirl(float seconds);

    void OnDeactivated() override;

private:
    IAudioService& audio_;
    Rarity rarity_ = Rarity::Common;
};

}  // namespace mapwright
