#include "features/goals/ui/LeaveLevel.h"

#include "features/goals/GoalService.h"
#include "features/goals/ui/GoalWindowsTexts.h"
#include "services/core/texts/LocalizationKeys.h"
#include "shell/ui/GenericMessageWindow.h"
#include "shell/ui/Navigator.h"

namespace mapwright {

Flow<bool> LeaveLevel(Navigator& navigator, GoalService& goals) {
    namespace Texts = Constants::Localization::LeaveLevel;
    const auto isAgreed = std::make_shared<bool>(false);  // the window may outlive this flow
    const GenericMessageWindow::Data question{
        .headerKey = std::string(Constants::Localization::Global::NEXT_LEVEL),
        .bodyKey = std::string(goals.IsChestOpened() ? Texts::COINS_STAY : Texts::COINS_AND_CHEST_STAY),
        .okLabelKey = std::string(Texts::LEAVE),
        .cancelLabelKey = std::string(Texts::STAY),
        .okAction = [isAgreed] { *isAgreed = true; }};
    co_await navigator.Show<GenericMessageWindow>(question);
    co_return *isAgreed&& goals.TryFinishLevel().IsDone();
}

}  // namespace mapwright
