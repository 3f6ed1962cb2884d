#include "shell/overlays/GoalWorldSpaceUI.h"

#include "world/map/HexLayout.h"

namespace mapwright {
namespace {

constexpr Color future = LabelLook::groove, current = Color::FromHex(0xFF9F45), done = LabelLook::green;
constexpr Color alert = Color::FromHex(0xF2644F);
constexpr Vec2 taskPlace{0, LabelLook::foot}, statesPlace{0, -92};
constexpr float taskPulse = 1.25f, exclamationPulse = 0.7f;

// Scales around the place, from full size to `scale` and back, half a second each way.
Transform Pulse(Vec2 place, float scale, double seconds) {
    const float now = Lerp(scale, 1.f, static_cast<float>(std::abs(std::fmod(seconds, 1) * 2 - 1)));
    return {{now, 0}, {0, now}, place};
}

}  // namespace

GoalWorldSpaceUI::GoalWorldSpaceUI(LabelPainter& labels, Pictures& pictures, GoalBuilding* goal,
                                   const ILevelGoals* goals)
    : labels_(labels),
      goal_(goal),
      goals_(goals),
      exclamation_(pictures.Load("Assets/Pictures/Icons/exclamation.svg", "GoalWorldSpaceUI")) {
    if (goal) launched_ = goal->Launched.Connect([this] { hasLeft_ = true; });
}

bool GoalWorldSpaceUI::IsGoalNotificatorVisible() const {
    if (!goal_ || !goal_->Rocket()) return false;
    return goal_->IsWaitingForLine() || (goals_ && goals_->IsLevelDone());
}

void GoalWorldSpaceUI::AddLabels(LabelFrame& frame) {
    auto* rocket = goal_ ? goal_->Rocket() : nullptr;
    if (!rocket || !rocket->open || hasLeft_) return;
    if (rocket->connectable.isConnected)
        pulseStart_.reset();
    else if (!pulseStart_)
        pulseStart_ = frame.now;

    frame.At(hexLayout.HexToPixel3(rocket->hex), [&] {
        frame.Show(taskStates_, goal_->CurrentTaskIndex(), [&] { DrawGoalTaskStateUI(frame.painter); });
        if (!goal_->IsCompleted()) DrawTask(frame);
        if (IsGoalNotificatorVisible())
            frame.painter.Within(Pulse(exclamationPlace, exclamationPulse, frame.now),
                                 [&] { DrawGoalExclamationUI(frame.painter); });
    });
}

void GoalWorldSpaceUI::DrawTask(LabelFrame& frame) {
    const auto task = QuestTaskUI::Of(*goal_->Rocket()->storages.front());
    frame.painter.Within(Pulse(taskPlace, taskPulse, frame.now - pulseStart_.value_or(frame.now)), [&] {
        frame.Show(taskUI_, task, [&] { task.Draw(frame.painter, labels_, {}, frame.detail); });
    });
}

// Draws a marker for each task, below the task's bar, or in its place after the last task. Many markers are drawn
// smaller.
void GoalWorldSpaceUI::DrawGoalTaskStateUI(Painter& painter) {
    constexpr float step = 26, height = 30;
    const int count = static_cast<int>(goal_->Tasks().size());
    if (count == 0) return;
    const float width = static_cast<float>(count - 1) * step + height;
    const float scale = std::min(goal_->IsCompleted() ? 1.3f : 1, LabelLook::widest / width);
    painter.Within({{scale, 0}, {0, scale}, goal_->IsCompleted() ? taskPlace : statesPlace}, [&] {
        labels_.DrawPill(painter, {}, {width, height});
        for (int i = 0; i < count; ++i) {
            const Vec2 place{(height - width) / 2 + static_cast<float>(i) * step, 0};
            auto drawDot = [&](float size, Color color) {
                painter.DrawShape({place.x - size / 2, -size / 2, size, size}, {.fill = color, .radius = size / 2});
            };
            if (i > goal_->CurrentTaskIndex()) {
                drawDot(16, future);
            } else if (i == goal_->CurrentTaskIndex()) {
                drawDot(22, current);
                drawDot(9, {});
            } else {
                drawDot(22, done);
                labels_.DrawDoneMark(painter, place, 17);
            }
        }
    });
}

void GoalWorldSpaceUI::DrawGoalExclamationUI(Painter& painter) {
    constexpr float size = 62, face = 52;
    labels_.DrawPill(painter, {}, {size, size});
    painter.DrawShape({-face / 2, -face / 2, face, face}, {.fill = alert, .radius = face / 2});
    labels_.DrawIcon(painter, exclamation_, {}, 42);
}

}  // namespace mapwright
