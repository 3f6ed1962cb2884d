#include "shell/ui/GreyButton.h"

#include "engine/device/Input.h"
#include "engine/widgets/Buttons.h"
#include "shell/ui/HintPopupService.h"

namespace mapwright {

Connection AnswerWhileGrey(Button& button, HintPopupService& hints, std::string_view reason) {
    return button.Touched.Connect([&button, &hints, reason](const TouchEvent& touch) {
        if (touch.kind == TouchKind::Click && !button.node.interactable) hints.Show(reason, button.node);
    });
}

}  // namespace mapwright
