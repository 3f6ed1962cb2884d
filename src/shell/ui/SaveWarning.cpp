#include "shell/ui/SaveWarning.h"

#include "engine/flow/Loop.h"
#include "services/core/session/RuntimeVariables.h"
#include "services/persistence/DatabaseService.h"
#include "shell/ui/GenericMessageWindow.h"
#include "shell/ui/Navigator.h"
#include "shell/ui/UiTexts.h"

namespace mapwright {

Flow<> WarnWhenSavesFail(const DatabaseService& database, Navigator& navigator, RuntimeVariables& thisRun) {
    namespace Texts = Constants::Localization::SaveWarning;
    if (thisRun.isSaveWarningShown) co_return;
    do { co_await Seconds(1); } while (!database.KeepsFailing() || navigator.IsAnyWindowOpened());
    co_await navigator.ShowWindow<GenericMessageWindow>(
        GenericMessageWindow::Data{.headerKey = std::string(Texts::TITLE), .bodyKey = std::string(Texts::BODY)});
    thisRun.isSaveWarningShown = true;
}

}  // namespace mapwright
