#pragma once
#include "engine/flow/Tween.h"
#include "shell/ui/UiHierarchyProvider.h"

namespace mapwright {

enum class HintTone { Refusal, Info };

// Shows a small bubble that says why something isn't possible now, with a sound, or what has happened. There is only
// one bubble. It fades by itself, and disappears at the next touch.
class HintPopupService {
public:
    explicit HintPopupService(UiHierarchyProvider& interface) : interface_(interface) {}

    static constexpr float secondsForSentence = 3;  // to read more than a word or two

    // Shows the bubble above a part of the interface, or at a point of the stage. Without a key, nothing happens.
    void Show(std::string_view descriptionKey, const Node& at, HintTone tone = HintTone::Refusal,
              float secondsToRead = 0.5f);
    void Show(std::string_view descriptionKey, Vec2 at, HintTone tone = HintTone::Refusal, float secondsToRead = 0.5f);

private:
    void KeepOnScreen(Node& bubble);

    UiHierarchyProvider& interface_;
    Node* popup_ = nullptr;
    Tween animation_;
    Connection nextTouch_;
};

}  // namespace mapwright
