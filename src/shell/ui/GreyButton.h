#pragma once
#include <functional>
#include <string_view>

#include "engine/flow/Event.h"
#include "shell/ui/UiTexts.h"

namespace mapwright {

class Button;
class HintPopupService;

// Answers taps on the button with a hint while it is grey: by default, that the feature behind it comes later.
Connection AnswerWhileGrey(Button& button, HintPopupService& hints,
                           std::string_view reason = Constants::Localization::HUD_OPENS_LATER);
Connection AnswerWhileGrey(Button& button, HintPopupService& hints, std::function<std::string_view()> findReason);

}  // namespace mapwright
