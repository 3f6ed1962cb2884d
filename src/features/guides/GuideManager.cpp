#include "features/guides/GuideManager.h"

#include "engine/base/Log.h"
#include "engine/data/PlaceOfName.h"
#include "features/guides/Lesson.h"
#include "services/core/ids/SaveIds.h"
#include "services/persistence/SaveService.h"
#include "shell/ui/FreeScreen.h"
#include "world/levels/LevelRepository.h"

namespace mapwright {
namespace {

// Commits once the action that completed the guide is over, at the end of the frame: half of it must not be saved.
Flow<> CommitSoon(SaveService& saves) {
    co_await EndOfFrame();
    saves.Commit();
}

Interruption AskerOf(GuideTurn turn) {
    if (turn == GuideTurn::AsAGreeting) return Interruption::Greeting;
    return turn == GuideTurn::AfterOwnPlay ? Interruption::Lesson : Interruption::Answer;
}

}  // namespace

void AddGuide(Container& scene, GuideInvoker guide) { scene.Keep(std::move(guide)); }

GuideManager::GuideManager(const Services& services)
    : services_(services), guidesDataLayer_(services.saves, Constants::Database::GUIDES_USER_DATA) {
    auto& container = services.container;
    for (auto* row : services.table) {
        guides_.push_back({*row, row->triggers.Bind(container), row->isGuideAllowed.Bind(container),
                           row->isLearnt.Bind(container), row->isFoundMeanwhile.Bind(container),
                           row->isStillTaught.Bind(container), row->script.Bind(container),
                           row->onStart.Bind(container), row->onEnd.Bind(container)});
        if (std::ranges::count(guidesDataLayer_->completedGuides, row->name) == 0)
            services_.status.incomplete_.emplace(row->name);
    }
}

// --- The table

GuideManager::Guide& GuideManager::Named(std::string_view name) {
    for (auto& guide : guides_)
        if (guide.row.name == name) return guide;
    throw std::logic_error(fmt::format("There is no guide \"{}\"", name));
}

std::vector<GuideManager::Guide*> GuideManager::Listed(std::span<const std::string> invokers) {
    std::vector<Guide*> listed;
    for (auto& invoker : invokers) {
        auto guide = std::ranges::find(guides_, invoker, [](auto& own) { return own.row.invoker; });
        if (guide != guides_.end())
            listed.push_back(&*guide);
        else
            Log::Warning("GuideManager", "The settings name \"{}\", which is no guide's invoker{}", invoker,
                         SeePlaceOf(invoker));
    }
    return listed;
}

// A tuned chain of levels may skip a level or begin after it. That level's guides count all the same, since much of the
// game opens only once they are complete.
std::vector<GuideManager::Guide*> GuideManager::UnlearntOfLevelsBehind() {
    auto levels = services_.levels.LevelsBehind();
    for (auto& [level, invokers] : services_.settings.levelGuidesData) {
        if (IsSameLevel(level, services_.levels.CurrentLevelName())) break;
        const auto isIt = [&](auto& behind) { return IsSameLevel(level, behind); };
        if (std::ranges::none_of(levels, isIt)) levels.push_back(level);
    }
    std::vector<Guide*> guides;
    for (auto& level : levels)
        for (auto* guide : Listed(services_.settings.GetGuidesForLevel(level)))
            if (!services_.status.IsGuideComplete(guide->row.name)) guides.push_back(guide);
    return guides;
}

bool GuideManager::IsGuideAllowed(const Guide& guide) const {
    return !services_.status.IsGuideComplete(guide.row.name) && (!guide.isAllowed || guide.isAllowed());
}

bool GuideManager::IsGuideDue(const Guide& guide) {
    if (!IsGuideAllowed(guide)) return false;
    if (!guide.isLearnt || !guide.isLearnt()) return true;
    TrySkipGuide(guide.row.name);
    return false;
}

// --- Starting

void GuideManager::InstantiateLevelGuides() {
    auto guides = Listed(services_.settings.levelIndependentGuides);
    std::ranges::copy(UnlearntOfLevelsBehind(), std::back_inserter(guides));
    std::ranges::copy(Listed(services_.settings.GetGuidesForLevel(services_.levels.CurrentLevelName())),
                      std::back_inserter(guides));
    for (auto* guide : guides) {
        const auto retry = [this, guide] {
            if (IsGuideDue(*guide)) TryStart(*guide);
        };
        if (guide->triggers) guide->triggers().Subscribe(services_.scene, retry);
        retry();
    }
}

bool GuideManager::TryStartGuide(std::string_view name) { return TryStart(Named(name)); }

bool GuideManager::TryStart(Guide& guide) {
    if (isLevelFinished_ || guide.isGuideStarted || services_.status.IsGuideComplete(guide.row.name)) return false;
    if (guide.row.turn == GuideTurn::OnFreeScreen ||
        (guide.row.turn != GuideTurn::AtOnce && services_.screen->AreInterruptionsSpaced())) {
        if (!std::exchange(guide.isWaiting, true)) {
            if (guide.isFoundMeanwhile) services_.scene.Start(SkipOnceFound(guide));
            services_.scene.Start(StartInTurn(guide));
        }
        return false;
    }
    if (running_ || isSkipping_) {
        if (std::ranges::count(guidesInQueue_, &guide) == 0) guidesInQueue_.push_back(&guide);
        return false;
    }
    if (!IsGuideDue(guide)) return false;
    services_.screen->Report(Interruption::Answer, std::string(guide.row.name));
    return Start(guide);
}

// Skips the guide as soon as the player has learnt it on their own. By the guide's turn, the sign of that may be gone:
// quests change at midnight, and events start afresh.
Flow<> GuideManager::SkipOnceFound(Guide& guide) {
    co_await Until([&] { return !guide.isWaiting || guide.isFoundMeanwhile(); });
    if (guide.isWaiting) TrySkipGuide(guide.row.name);
}

Flow<> GuideManager::StartInTurn(Guide& guide) {
    const auto isDue = [&] { return !isLevelFinished_ && !isSkipping_ && !guide.isGuideStarted && IsGuideDue(guide); };
    const auto asker = AskerOf(guide.row.turn);
    const bool hasTurn = co_await services_.screen->AwaitTurn(asker, isDue, std::string(guide.row.name));
    guide.isWaiting = false;
    if (hasTurn) Start(guide);
}

bool GuideManager::Start(Guide& guide) {
    guide.isGuideStarted = true;
    running_ = &guide;
    services_.status.running_ = guide.row.name;
    playing_ = Scope();
    playing_.EndWith(services_.scene);
    const auto script = playing_.Start(Play(guide));
    if (guide.onStart) guide.onStart();
    Announce(services_.status.OnGuideStarted, guide);
    if (running_ == &guide) playing_.Start(CompleteAfter(script));
    return true;
}

Flow<> GuideManager::Play(Guide& guide) {
    services_.lesson->Begin(guide.row.title);
    if (guide.row.opening == GuideOpening::WhenPlayerIsFree) {
        co_await services_.lesson->WaitForAllWindowsClosedStep();
        co_await services_.lesson->WaitForRewardsToLand();
        co_await services_.lesson->WaitForCameraAvailable();
    }
    co_await guide.script();
}

void GuideManager::StartNext() {
    while (!running_ && !isSkipping_ && !guidesInQueue_.empty()) {
        auto& next = *guidesInQueue_.front();
        guidesInQueue_.pop_front();
        TryStart(next);
    }
}

// --- Ending

// A script that fails counts as complete too, so that nothing waits for its guide for ever.
Flow<> GuideManager::CompleteAfter(RunningFlow script) {
    co_await script;
    if (services_.lesson->isInVain)
        TryCancelGuide(running_->row.name);
    else
        CompleteGuide();
}

// Starts the next guide before announcing this one as complete, so that nothing that waits for a free screen comes
// first.
void GuideManager::CompleteGuide() {
    auto& guide = Stop();
    if (guide.onEnd) guide.onEnd();
    StartNext();
    Record(guide);
    Announce(services_.status.OnGuideCompleted, guide);
    services_.scene.Start(CommitSoon(services_.saves));
}

GuideManager::Guide& GuideManager::Stop() {
    playing_.End();
    services_.status.running_.clear();
    return *std::exchange(running_, nullptr);
}

bool GuideManager::TryCancelGuide(std::string_view name) {
    if (running_ != &Named(name)) return false;
    auto& guide = Stop();
    guide.isGuideStarted = false;
    StartNext();
    Announce(services_.status.OnGuideCanceled, guide);
    return true;
}

bool GuideManager::TrySkipGuide(std::string_view name) {
    auto& guide = Named(name);
    if (services_.status.IsGuideComplete(name)) return false;
    if (running_ == &guide) CompleteGuide();
    Record(guide);
    Announce(services_.status.OnGuideSkipped, guide);
    return true;
}

void GuideManager::SkipCurrentGuide() {
    if (running_) CompleteGuide();
}

void GuideManager::CompleteSkippedGuides() {
    auto guides = UnlearntOfLevelsBehind();
    std::erase_if(guides, [](auto* guide) { return guide->isStillTaught && guide->isStillTaught(); });
    Skip(guides);
}

void GuideManager::SkipCurrentLevelGuides() {
    Skip(Listed(services_.settings.GetGuidesForLevel(services_.levels.CurrentLevelName())));
}

void GuideManager::SkipGameGuide() {
    std::vector<std::string> invokers;
    for (auto& level : services_.settings.levelGuidesData)
        std::ranges::copy(level.availableGuides, std::back_inserter(invokers));
    Skip(Listed(invokers));
}

void GuideManager::SkipAllGuides(const std::vector<std::string_view>& except) {
    std::vector<Guide*> all;
    for (auto& guide : guides_)
        if (std::ranges::count(except, guide.row.name) == 0) all.push_back(&guide);
    Skip(all);
}

void GuideManager::FinishLevel() {
    isLevelFinished_ = true;
    auto guides = Listed(services_.settings.GetGuidesForLevel(services_.levels.CurrentLevelName()));
    std::erase_if(guides, [](auto* guide) { return guide->isStillTaught != nullptr; });
    Skip(guides);
    if (running_) TryCancelGuide(running_->row.name);
}

void GuideManager::Skip(const std::vector<Guide*>& guides) {
    const bool wasSkipping = std::exchange(isSkipping_, true);
    for (auto* guide : guides) TrySkipGuide(guide->row.name);
    isSkipping_ = wasSkipping;
    StartNext();
}

void GuideManager::Record(const Guide& guide) {
    guidesDataLayer_->completedGuides.emplace_back(guide.row.name);
    services_.status.incomplete_.erase(std::string(guide.row.name));
}

void GuideManager::Announce(Event<std::string_view>& event, const Guide& guide) {
    event.Raise(guide.row.name);
    services_.status.Changed.Raise();
}

}  // namespace mapwright
