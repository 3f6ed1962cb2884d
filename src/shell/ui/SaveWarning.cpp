#include "shell/ui/SaveWarning.h"

#include "engine/flow/Loop.h"
#include "engine/flow/Tween.h"
#include "engine/nodes/Stage.h"
#include "engine/widgets/Layouts.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "services/core/session/RuntimeVariables.h"
#include "services/persistence/DatabaseService.h"
#include "shell/ui/GenericMessageWindow.h"
#include "shell/ui/Navigator.h"
#include "shell/ui/UiHierarchyProvider.h"
#include "shell/ui/UiTexts.h"

namespace mapwright {
namespace {

// The note takes no touches and disappears by itself, so it doesn't get in the way.
Flow<> ShowNote(Node& canvas) {
    auto& note = canvas.GetStage().layouts.Build("SaveNote", canvas);
    co_await Sequence().Then(Animate(note, note.alpha, 0, 1, 0.3f)).Pause(8).Then(Animate(note, note.alpha, 0, 0.5f));
    note.Remove();
}

}  // namespace

namespace Texts = Constants::Localization::SaveWarning;

Flow<> WarnWhenSavesFail(const DatabaseService& database, Navigator& navigator, const GuideStatus& guides,
                         UiHierarchyProvider& interface, RuntimeVariables& thisRun) {
    if (thisRun.isSaveWarningShown) co_return;
    do { co_await Seconds(1); } while (!database.KeepsFailing());
    if (guides.IsAnyGuideStarted()) co_await ShowNote(interface.guideCanvas);
    while (!database.KeepsFailing() || navigator.IsAnyWindowOpened()) co_await Seconds(1);
    co_await navigator.ShowWindow<GenericMessageWindow>(
        GenericMessageWindow::Data{.headerKey = std::string(Texts::TITLE), .bodyKey = std::string(Texts::BODY)});
    thisRun.isSaveWarningShown = true;
}

Flow<> TellOfOtherSave(DatabaseService& database, Navigator& navigator) {
    do { co_await Seconds(1); } while (database.OtherSave().empty() || navigator.IsAnyWindowOpened());
    co_await navigator.ShowWindow<GenericMessageWindow>(
        GenericMessageWindow::Data{.headerKey = std::string(Texts::OTHER_TITLE),
                                   .bodyKey = std::string(Texts::OTHER_BODY),
                                   .bodyValues = {database.OtherSave()}});
    database.ForgetOtherSave();
}

}  // namespace mapwright
