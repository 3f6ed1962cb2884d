#include "features/guides/GuideManager.h"

#include "engine/base/Log.h"
#include "features/guides/Lesson.h"
#include "services/core/ids/SaveIds.h"
#include "services/persistence/SaveService.h"
#include "shell/ui/FreeScreen.h"
#include "world/levels/LevelRepository.h"

namespace mapwright {
namespace {

// The deed that completes a guide is still under way, and half of it must not be saved.
Flow<> CommitSoon(SaveService& saves) {
    co_await EndOfFrame();
    saves.Commit();
}

}  // namespace

void AddGuide(Container& scene, GuideInvoker guide) { scene.Keep(std::move(guide)); }

GuideManager::GuideManager(std::vector<GuideInvoker*> table, const LevelGuideSettings& settings,
                           const LevelRepository& levels, GuideStatus& status, SaveService& saves, Late<Lesson> lesson,
                           Late<FreeScreen> screen, Container& services, Scope& scene)
    : settings_(settings),
      levels_(levels),
      status_(status),
      saves_(saves),
      lesson_(lesson),
      screen_(screen),
      scene_(scene),
      guidesDataLayer_(saves, Constants::Database::GUIDES_USER_DATA) {
    for (auto* row : table) {
        guides_.push_back({*row, row->triggers.Bind(services), row->isGuideAllowed.Bind(services),
                           row->isLearnt.Bind(services), row->isFoundMeanwhile.Bind(services),
                           row->isStillTaught.Bind(services), row->script.Bind(services), row->onStart.Bind(services),
                           row->onEnd.Bind(services)});
        if (std::ranges::count(guidesDataLayer_->completedGuides, row->name) == 0)
            status_.incomplete_.emplace(row->name);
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
            Log::Warning("GuideManager", "The settings name \"{}\", which is no guide's invoker", invoker);
    }
    return listed;
}

std::vector<GuideManager::Guide*> GuideManager::UnlearntOfCompleteLevels() {
    std::vector<Guide*> guides;
    for (auto& level : levels_.GetCompleteLevels())
        for (auto* guide : Listed(settings_.GetGuidesForLevel(level)))
            if (!status_.IsGuideComplete(guide->row.name)) guides.push_back(guide);
    return guides;
}

bool GuideManager::IsGuideAllowed(const Guide& guide) const {
    return !status_.IsGuideComplete(guide.row.name) && (!guide.isAllowed || guide.isAllowed());
}

bool GuideManager::IsGuideDue(const Guide& guide) {
    if (!IsGuideAllowed(guide)) return false;
    if (!guide.isLearnt || !guide.isLearnt()) return true;
    TrySkipGuide(guide.row.name);
    return false;
}

// --- Starting

void GuideManager::InstantiateLevelGuides() {
    auto guides = Listed(settings_.levelIndependentGuides);
    std::ranges::copy(UnlearntOfCompleteLevels(), std::back_inserter(guides));
    std::ranges::copy(Listed(settings_.GetGuidesForLevel(levels_.CurrentLevelName())), std::back_inserter(guides));
    for (auto* guide : guides) {
        const auto retry = [this, guide] {
            if (IsGuideDue(*guide)) TryStart(*guide);
        };
        if (guide->triggers) guide->triggers().Subscribe(scene_, retry);
        retry();
    }
}

bool GuideManager::TryStartGuide(std::string_view name) { return TryStart(Named(name)); }

bool GuideManager::TryStart(Guide& guide) {
    if (isLevelFinished_ || guide.isGuideStarted || status_.IsGuideComplete(guide.row.name)) return false;
    if (guide.row.turn == GuideTurn::AfterOwnPlay && screen_->IsBreathGiven()) {
        if (!std::exchange(guide.isWaiting, true)) scene_.Start(StartInTurn(guide));
        return false;
    }
    if (running_ || isSkipping_) {
        if (std::ranges::count(guidesInQueue_, &guide) == 0) guidesInQueue_.push_back(&guide);
        return false;
    }
    if (!IsGuideDue(guide)) return false;
    screen_->Tell(Interruption::Answer, std::string(guide.row.name));
    return Start(guide);
}

Flow<> GuideManager::StartInTurn(Guide& guide) {
    const auto isDue = [&] {
        if (guide.isFoundMeanwhile && guide.isFoundMeanwhile()) TrySkipGuide(guide.row.name);
        return !isLevelFinished_ && !isSkipping_ && !guide.isGuideStarted && IsGuideDue(guide);
    };
    const bool hasTurn = co_await screen_->AwaitTurn(Interruption::Lesson, isDue, std::string(guide.row.name));
    guide.isWaiting = false;
    if (hasTurn) Start(guide);
}

bool GuideManager::Start(Guide& guide) {
    guide.isGuideStarted = true;
    running_ = &guide;
    status_.running_ = guide.row.name;
    playing_ = Scope();
    playing_.EndWith(scene_);
    const auto script = playing_.Start(Play(guide));
    if (guide.onStart) guide.onStart();
    Announce(status_.OnGuideStarted, guide);
    if (running_ == &guide) playing_.Start(CompleteAfter(script));
    return true;
}

Flow<> GuideManager::Play(Guide& guide) {
    lesson_->Begin(guide.row.title);
    if (guide.row.opening == GuideOpening::WhenPlayerIsFree) {
        co_await lesson_->WaitForAllWindowsClosedStep();
        co_await lesson_->WaitForRewardsToLand();
        co_await lesson_->WaitForCameraAvailable();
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

// A script that fails is complete too: what waits for its guide must not wait for ever.
Flow<> GuideManager::CompleteAfter(RunningFlow script) {
    co_await script;
    if (lesson_->isInVain)
        TryCancelGuide(running_->row.name);
    else
        CompleteGuide();
}

// The next one starts first, so that nobody who waits for a free screen slips in between.
void GuideManager::CompleteGuide() {
    auto& guide = Stop();
    if (guide.onEnd) guide.onEnd();
    StartNext();
    Record(guide);
    Announce(status_.OnGuideCompleted, guide);
    scene_.Start(CommitSoon(saves_));
}

GuideManager::Guide& GuideManager::Stop() {
    playing_.End();
    status_.running_.clear();
    return *std::exchange(running_, nullptr);
}

bool GuideManager::TryCancelGuide(std::string_view name) {
    if (running_ != &Named(name)) return false;
    auto& guide = Stop();
    guide.isGuideStarted = false;
    StartNext();
    Announce(status_.OnGuideCanceled, guide);
    return true;
}

bool GuideManager::TrySkipGuide(std::string_view name) {
    auto& guide = Named(name);
    if (status_.IsGuideComplete(name)) return false;
    if (running_ == &guide) CompleteGuide();
    Record(guide);
    Announce(status_.OnGuideSkipped, guide);
    return true;
}

void GuideManager::SkipCurrentGuide() {
    if (running_) CompleteGuide();
}

void GuideManager::CompleteSkippedGuides() {
    auto guides = UnlearntOfCompleteLevels();
    std::erase_if(guides, [](auto* guide) { return guide->isStillTaught && guide->isStillTaught(); });
    Skip(guides);
}

void GuideManager::SkipCurrentLevelGuides() { Skip(Listed(settings_.GetGuidesForLevel(levels_.CurrentLevelName()))); }

void GuideManager::SkipGameGuide() {
    std::vector<std::string> invokers;
    for (auto& level : settings_.levelGuidesData)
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
    auto guides = Listed(settings_.GetGuidesForLevel(levels_.CurrentLevelName()));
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
    status_.incomplete_.erase(std::string(guide.row.name));
}

void GuideManager::Announce(Event<std::string_view>& event, const Guide& guide) {
    event.Raise(guide.row.name);
    status_.Changed.Raise();
}

}  // namespace mapwright
