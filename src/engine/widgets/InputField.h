#pragma once
#include "engine/nodes/Node.h"

namespace mapwright {

// Lets the player edit the text of its node. A tap starts editing, and Return or a tap elsewhere ends it.
class InputField : public Component {
public:
    using Component::Component;
    void Fields(RecordFields& field);

    std::string placeholder;
    int maximumLength = 0;  // in characters; 0: any
    bool isSecret = false;  // shows a dot for each character

    const std::string& Written() const { return written_; }
    void Write(std::string_view text);
    void Focus();
    void Leave();
    bool HasFocus() const { return hasFocus_; }

    Event<const std::string&> Changed, Submitted;  // at each change; at the end
    Event<bool> FocusChanged;

    bool TakesClicks() const override { return true; }
    void OnTouch(const TouchEvent& touch) override;
    void OnActivated() override { Show(); }
    void OnDeactivated() override { Leave(); }
    void DrawAbove(Painter& painter) override;

private:
    void Show();
    void OnKey(std::string_view key);

    std::string written_;
    bool hasFocus_ = false;
    Scope focus_;
};

}  // namespace mapwright
