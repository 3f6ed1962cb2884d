#include "shell/ui/GreyButton.h"

#include "engine/device/Input.h"
#include "engine/widgets/Buttons.h"
#include "shell/ui/HintPopupService.h"
#include "shell/ui/UiTexts.h"

namespace mapwright {

Connection AnswerWhileGrey(Button& button, HintPopupService& hints) {
    return button.Touched.Connect([&button, &hints](const TouchEvent& touch) {
        if (touch.kind == TouchKind::Click && !button.node.interactable)
            hints.Show(Constants::Localization::HUD_OPENS_LATER, button.node);
    });
}

}  // namespace mapwright
