#include "debug/console/DebugConsole.h"

#include "debug/console/Authentication.h"
#include "engine/flow/Loop.h"
#include "engine/nodes/Stage.h"
#include "engine/widgets/Buttons.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/List.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Visuals.h"
#include "shell/ui/UiHierarchyProvider.h"

namespace mapwright {
namespace {

std::string NodeNameOf(const CheatGroup& group) { return group.name + "Group"; }

constexpr std::string_view lineColors[] = {"white", "yellow", "warning"};  // by level

Flow<> FollowLog(Node& window, const LogsRepository& logs) {
    constexpr std::size_t shown = 200;
    for (std::int64_t seen = -1;; co_await Seconds(0.5f)) {
        if (std::exchange(seen, logs.Count()) == logs.Count()) continue;
        FillList(window.Find("Line"), logs.Latest(shown), [](Node& row, const LogData& entry) {
            auto& text = row.Get<Text>();
            text.Set(fmt::format("{}  {}", ToLogTime(entry.time).substr(11), entry.line.text));
            text.style.color = Color::FromText(lineColors[static_cast<int>(entry.line.level)]).value();
        });
        window.Find("NoLines").SetActive(seen == 0);
        co_await EndOfFrame();
        window.Find<ScrollView>("Lines").SetNormalizedPosition({0, 0});
    }
}

}  // namespace

DebugConsole::DebugConsole(UiHierarchyProvider& interface, Cheats& cheats, const Authentication& gate,
                           Late<ShareLogsController> logs)
    : layer_(interface.debugObject), cheats_(cheats), gate_(gate), logs_(logs) {}

Node& DebugConsole::View() {
    if (!view_) {
        view_ = layer_.GetStage().layouts.Build("DebugConsole", layer_);
        widgets_ = layer_.GetStage().layouts.Build("DebugConsoleWidgets", *view_, Birth::Inactive);
        Connect();
    }
    return *view_;
}

void DebugConsole::OnClick(std::string_view button, std::function<void()> act) {
    view_->LifeScope().Add(view_->Find<Button>(button).Clicked.Connect(std::move(act)));
}

void DebugConsole::Connect() {
    auto setAll = [this](bool isExpanded) {
        for (auto& group : cheats_.Groups()) SetExpanded(group, isExpanded);
    };
    OnClick("Open", [this] { TryShow(); });
    OnClick("CloseConsole", [this] { Hide(); });
    OnClick("Log", [this] { ShowLog(); });
    OnClick("CloseLog", [this] { view_->Find("LogWindow").SetActive(false); });
    OnClick("Share", [this] { Share(); });
    OnClick("CollapseGroups", [setAll] { setAll(false); });
    OnClick("ExpandGroups", [setAll] { setAll(true); });
}

// --- The gate

Flow<bool> DebugConsole::TryAuthentication() {
    if (isUnlocked_) co_return true;
    auto& panel = View().Find("Password");
    auto& field = panel.Find<InputField>("Code");
    panel.SetActive(true);
    panel.Find("Exception").SetActive(false);
    field.Write("");
    field.Focus();
    while (co_await Any(field.Submitted.Next(), panel.Find<Button>("ClosePassword").Clicked.Next()) == 0) {
        if (IsRight(field.Written())) {
            Unlock();
            TryShow();
            break;
        }
        field.Write("");  // only dots are visible, so nobody could find the mistake
        field.Focus();
    }
    panel.SetActive(false);
    field.Write("");
    co_return isUnlocked_;
}

bool DebugConsole::IsRight(const std::string& password) {
    auto& exception = view_->Find<Text>("Exception");
    exception.node.SetActive(false);
    try {
        if (gate_.Try(password)) return true;
        exception.Set("* Wrong password");
        exception.node.SetActive(true);
    } catch (const std::exception&) { Log::Failure("Authentication", std::current_exception()); }
    return false;
}

void DebugConsole::Unlock() {
    if (std::exchange(isUnlocked_, true)) return;
    *logs_;  // create it now, so that it keeps the log from here on
    View().Find("OpenButton").SetActive(true);
    for (auto& group : cheats_.Groups()) AddGroup(group);
    view_->LifeScope().Add(cheats_.Added.Connect([this](CheatGroup& group, Cheat& cheat) {
        if (!view_->TryFind(NodeNameOf(group)))
            AddGroup(group);
        else
            AddRow(group, cheat);
    }));
}

// --- The panel

void DebugConsole::TryShow() {
    if (!isUnlocked_) return;
    View().Find("Main").SetActive(true);
    Opened.Raise();
}

void DebugConsole::Hide() {
    for (auto* part : {"Main", "LogWindow", "Said"}) view_->Find(part).SetActive(false);
    Closed.Raise();
}

void DebugConsole::AddGroup(CheatGroup& group) {
    auto& node = layer_.GetStage().layouts.Build("DebugConsoleGroup", view_->Find("Groups/Content"));
    node.name = NodeNameOf(group);
    node.Find<Text>("Name").Set(group.name);
    node.LifeScope().Add(
        node.Find<Button>("Expand").Clicked.Connect([this, &group] { SetExpanded(group, !group.isExpanded); }));
    SetExpanded(group, group.isExpanded);
}

void DebugConsole::SetExpanded(CheatGroup& group, bool isExpanded) {
    group.isExpanded = isExpanded;
    auto& node = view_->Find(NodeNameOf(group));
    node.Find<Text>("Sign").Set(isExpanded ? "X" : ">");
    for (auto* part : {"Line", "Grid"}) {
        node.Find(part).RemoveChildren();
        node.Find(part).SetActive(false);
    }
    for (auto& cheat : group.rows) AddRow(group, cheat);
}

// Rows exist only while their group is expanded.
void DebugConsole::AddRow(CheatGroup& group, Cheat& cheat) {
    if (group.isExpanded) CheatRow::Add(view_->Find(NodeNameOf(group)), *widgets_, cheats_, cheat, layer_);
}

// --- The log

void DebugConsole::ShowLog() {
    auto& window = view_->Find("LogWindow");
    if (window.Active()) return;
    window.SetActive(true);
    window.ActiveScope().Start(FollowLog(window, logs_->Logs()));
}

void DebugConsole::Share() {
    const auto path = logs_->Share();
    auto& said = view_->Find<Text>("Said");
    said.Set(path ? fmt::format("The log lies in {}", path->string()) : "The log can't be written");
    said.node.SetActive(true);
}

}  // namespace mapwright
