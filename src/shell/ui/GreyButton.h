#pragma once
#include <functional>
#include <string_view>

#include "engine/flow/Event.h"
#include "shell/ui/UiTexts.h"

namespace mapwright {

class Button;
class HintPopupService;

// While the button is grey, a tap on it is told why: without a reason of its own, what it opens comes later.
Connection AnswerWhileGrey(Button& button, HintPopupService& hints,
                           std::string_view reason = Constants::Localization::HUD_OPENS_LATER);
Connection AnswerWhileGrey(Button& button, HintPopupService& hints, std::function<std::string_view()> findReason);

}  // namespace mapwright
