#include "features/goals/ui/GoalList.h"

#include "features/goals/ui/GoalHintRunner.h"
#include "services/query/Query.h"
#include "shell/ui/FlyResourceController.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {
namespace {

GoalItemViewProvider& ViewOf(const AnimatedListItem* item) { return item->node.Get<GoalItemViewProvider>(); }

AnimatedListItem* TakeRowOf(const GoalItem& goal, ListAnimation::Items& rows) {
    auto* item = From(rows).FirstOrDefault([&](auto* row) { return &ViewOf(row).Goal() == &goal; });
    std::erase(rows, item);
    return item;
}

}  // namespace

GoalList::GoalList(Node& owner, Navigator& navigator, GoalHintRunner& hints, FlyResourceController& flights,
                   Anchors& anchors)
    : Component(owner),
      navigator_(navigator),
      hints_(hints),
      flights_(flights),
      anchors_(anchors),
      listAnimation_([this] { return hidingGoalViews_.empty(); },
                     [this](int slot) { return GetTargetYPositionForItem(slot); },
                     [this](AnimatedListItem& item) {
                         std::erase(hidingGoalViews_, &item);
                         item.node.Remove();
                     }) {}

void GoalList::Fields(RecordFields& field) {
    field("row", row);
    field("spacing", spacing);
}

void GoalList::Follow(GoalChain& chain, Scope& scope, Options options) {
    following_.End();
    following_ = Scope();
    following_.EndWith(scope);
    following_.EndWith(node.LifeScope());
    clearing_ = following_.Ended().Connect([this] { Clear(); });
    chain_ = &chain;
    options_ = std::move(options);

    ShowRows();
    following_.Add(chain.GoalStarted.Connect([this](GoalItem& goal) { OnGoalStarted(goal); }));
    following_.Add(chain.GoalFinished.Connect([this](GoalItem& goal) { following_.Start(OnGoalFinished(goal)); }));
    following_.Add(chain.GoalChanged.Connect([this] { UpdateAnchor(); }));
}

void GoalList::ShowRows() {
    auto goals = chain_->CurrentGoals();
    if (options_.claimableFirst) std::ranges::stable_partition(goals, [](auto& goal) { return goal->IsClaimable(); });
    for (auto& goal : goals) Append(InstantiateGoalItemView(*goal));
    for (auto& goal : chain_->FinishedGoals()) {
        auto& item = InstantiateGoalItemView(*goal);
        ViewOf(&item).SetCheckMarkActive(true);
        Append(item);
    }
}

GoalItemViewProvider* GoalList::FirstCompletedGoalItemView() const {
    auto* item = From(goalViews_).FirstOrDefault([this](auto* row) {
        auto& goal = ViewOf(row).Goal();
        return goal.IsClaimable() && chain_->IsRunning(goal);
    });
    return item ? &ViewOf(item) : nullptr;
}

GoalItemViewProvider* GoalList::FirstGoalItemView() const {
    return goalViews_.empty() ? nullptr : &ViewOf(goalViews_.front());
}

AnimatedListItem& GoalList::InstantiateGoalItemView(GoalItem& goal) {
    auto& built = node.GetStage().layouts.Build(row, node, Birth::Inactive);
    built.name = fmt::format("{} Goal Item", goal.Id());
    built.place.anchorMin = built.place.anchorMax = {0.5f, 1};
    rowHeight_ = built.place.size.y;

    auto& view = built.Get<GoalItemViewProvider>();
    view.Show(goal, options_.rows);
    auto& life = built.LifeScope();
    life.Add(view.FinishClicked.Connect([this, &view] { Claim(view); }));
    life.Add(view.SkipClicked.Connect([this, &view] {
        if (view.Goal().IsClaimable())
            Claim(view);
        else if (!IsClaimingOn())
            SkipClicked.Raise(view.Goal());
    }));
    life.Add(view.HintClicked.Connect([this, &navigator = navigator_, &hints = hints_, &goal] {
        if (IsClaimingOn() || !goal.IsHintAvailable()) return;
        if (!goal.Kind().hint.keepsWindows) navigator.CloseAll();
        hints.ShowHint(goal);
    }));
    return built.Get<AnimatedListItem>();
}

void GoalList::Append(AnimatedListItem& item) {
    item.node.place.position.y =
        GetTargetYPositionForItem(static_cast<int>(goalViews_.size() + hidingGoalViews_.size()));
    item.node.SetActive(true);
    goalViews_.push_back(&item);
    FitRows();
    UpdateAnchor();
}

void GoalList::FitRows() {
    node.SetHeight(std::max(0.f, (rowHeight_ + spacing) * static_cast<float>(goalViews_.size()) - spacing));
}

void GoalList::UpdateAnchor() {
    auto* first = FirstCompletedGoalItemView();
    anchor_ = first ? anchors_.Add("goal_finish_button", first->FinishButton()) : Connection();
}

void GoalList::Clear() {
    for (auto* rows : {&goalViews_, &goalViewsToShow_, &hidingGoalViews_}) rows->clear();
    areRowsMoving_ = false;
    node.RemoveChildren();
}

void GoalList::OnGoalStarted(GoalItem& goal) {
    goalViewsToShow_.push_back(&InstantiateGoalItemView(goal));
    if (options_.newRows == NewRows::ShowAtOnce)
        AddPendingGoalViews();
    else
        following_.Start(ShowPendingUnlessRowsMove());
}

// The successor of a finished goal starts before `GoalFinished` is raised, so this decides only at the end of the
// frame. Other new goals have no gap to wait for.
Flow<> GoalList::ShowPendingUnlessRowsMove() {
    co_await EndOfFrame();
    if (!areRowsMoving_) AddPendingGoalViews();
}

void GoalList::AddPendingGoalViews() {
    for (auto* item : std::exchange(goalViewsToShow_, {})) {
        Append(*item);
        item->PlayShowAnimations();
    }
}

Flow<> GoalList::OnGoalFinished(GoalItem& goal) {
    if (auto* unseen = TakeRowOf(goal, goalViewsToShow_)) unseen->node.Remove();
    auto* item = TakeRowOf(goal, goalViews_);
    if (!item) co_return;
    hidingGoalViews_.push_back(item);
    TrySendFlyResources(ViewOf(item), goal.GetGoalReward());
    ViewOf(item).SetCheckMarkActive(true);
    UpdateAnchor();

    areRowsMoving_ = true;
    if (!co_await listAnimation_.StartListAnimation(*item, goalViews_)) co_return;
    areRowsMoving_ = false;
    AddPendingGoalViews();
    FitRows();
}

void GoalList::ClaimFirst() {
    if (auto* view = FirstCompletedGoalItemView()) Claim(*view);
}

// A player who claims one row after another taps where the next row appears. If that goal isn't complete yet, its
// buttons must not lead the player away before they have seen it.
bool GoalList::IsClaimingOn() const {
    return Loop::Current().Seconds() < endOfClaiming_ &&
           IsOnePlaceForThumbs(node.GetStage().input.Pointer(), claimPoint_);
}

void GoalList::Claim(const GoalItemViewProvider& view) {
    constexpr double secondsToSeeNextRow = 1.3;  // which arrives after 0.7
    claimPoint_ = node.GetStage().input.Pointer();
    endOfClaiming_ = Loop::Current().Seconds() + secondsToSeeNextRow;
    const auto goal = view.Goal().shared_from_this();
    const auto reward = goal->GetGoalReward();
    const bool wasStage = chain_->TryClaim(*goal).IsDone() && chain_->IsRunning(*goal);
    if (wasStage) TrySendFlyResources(view, reward);
}

void GoalList::TrySendFlyResources(const GoalItemViewProvider& view, const GoalReward& reward) {
    if (!reward.isChest && (!options_.mayFly || options_.mayFly(reward)))
        flights_.FlyFrom(view.FlyOrigin(), reward.ResourceGuid());
}

}  // namespace mapwright
