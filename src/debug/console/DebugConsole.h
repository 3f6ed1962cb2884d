#pragma once
#include "debug/console/CheatRow.h"
#include "debug/console/ShareLogsController.h"
#include "engine/flow/Container.h"

namespace mapwright {

class Authentication;
struct UiHierarchyProvider;

// The panel with a scene's cheats, above all windows and locks. Until it is unlocked, it shows only the question for
// the access code.
class DebugConsole {
public:
    DebugConsole(UiHierarchyProvider& interface, Cheats& cheats, const Authentication& gate,
                 Late<ShareLogsController> logs);

    // Asks for the access code, and returns whether the console is unlocked afterwards.
    Flow<bool> TryAuthentication();
    void Unlock();  // without the code; from now on the log is kept
    bool IsUnlocked() const { return isUnlocked_; }

    void TryShow();  // does nothing while the console is locked
    void Hide();
    Event<> Opened, Closed;

private:
    Node& View();
    void Connect();
    bool IsRight(const std::string& password);
    void AddGroup(CheatGroup& group);
    void AddRow(CheatGroup& group, Cheat& cheat);
    void SetExpanded(CheatGroup& group, bool isExpanded);
    void ShowLog();
    void Share();
    void OnClick(std::string_view button, std::function<void()> act);

    Node& layer_;
    Cheats& cheats_;
    const Authentication& gate_;
    Late<ShareLogsController> logs_;
    Handle<Node> view_, widgets_;
    bool isUnlocked_ = false;
};

}  // namespace mapwright
