#pragma once
#include "engine/flow/Event.h"

namespace mapwright {

class Button;
class HintPopupService;

// While the button is grey, a tap on it is told that what it does comes later.
Connection AnswerWhileGrey(Button& button, HintPopupService& hints);

}  // namespace mapwright
