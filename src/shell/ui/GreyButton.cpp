#include "shell/ui/GreyButton.h"

#include "engine/device/Input.h"
#include "engine/widgets/Buttons.h"
#include "shell/ui/HintPopupService.h"

namespace mapwright {

Connection AnswerWhileGrey(Button& button, HintPopupService& hints, std::string_view reason) {
    return AnswerWhileGrey(button, hints, [reason] { return reason; });
}

Connection AnswerWhileGrey(Button& button, HintPopupService& hints, std::function<std::string_view()> findReason) {
    return button.Touched.Connect([&button, &hints, findReason = std::move(findReason)](const TouchEvent& touch) {
        if (touch.kind == TouchKind::Click && !button.node.interactable)
            hints.Show(findReason(), button.node, HintTone::Refusal, HintPopupService::secondsForSentence);
    });
}

}  // namespace mapwright
