#pragma once
#include <deque>

#include "features/guides/GuideInvoker.h"
#include "features/guides/LevelGuideSettings.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "services/persistence/SaveSlot.h"

namespace mapwright {

class FreeScreen;
class Lesson;
class LevelRepository;

struct GuidesData {
    std::vector<std::string> completedGuides;  // in order; a name may occur twice

    void Fields(auto& field) { field("CompletedGuides", completedGuides); }
};

// Runs one guide at a time. Others that are due meanwhile wait in line, or for their turn on the free screen. Only a
// guide's end is saved: an interrupted guide begins again with the next scene. Code that only asks about guides uses
// `GuideStatus`.
class GuideManager {
public:
    struct Services {
        std::vector<GuideInvoker*> table;
        const LevelGuideSettings& settings;
        const LevelRepository& levels;
        GuideStatus& status;
        SaveService& saves;
        Late<Lesson> lesson;
        Late<FreeScreen> screen;
        Container& container;
        Scope& scene;
    };
    explicit GuideManager(const Services& services);

    // Completes the guides of levels that the player has left behind, except those that are still taught.
    void CompleteSkippedGuides();
    // The step "GuideComposer": connects guides to their triggers, and starts those that are due. These are the guides
    // that belong to no level, those of this level, and those left over from earlier levels.
    void InstantiateLevelGuides();

    // Returns false if the guide is complete, not allowed, running, or has to wait for its turn.
    bool TryStartGuide(std::string_view name);
    // Completes the guide without playing it any further, even if it never started.
    bool TrySkipGuide(std::string_view name);
    // Ends the running guide without completing it: it may start again.
    bool TryCancelGuide(std::string_view name);

    void SkipCurrentGuide();
    void SkipCurrentLevelGuides();
    void SkipGameGuide();  // the guides of all levels
    void SkipAllGuides(const std::vector<std::string_view>& except = {});
    // Skips the guides of this level, except those that later levels may still teach, and lets no guide run or start
    // for the rest of the scene.
    void FinishLevel();

private:
    struct Guide {
        const GuideInvoker& row;
        std::function<Triggers()> triggers;
        std::function<bool()> isAllowed, isLearnt, isFoundMeanwhile, isStillTaught;
        std::function<Flow<>()> script;
        std::function<void()> onStart, onEnd;
        bool isGuideStarted = false;  // stays true after the guide's end, unless it was cancelled
        bool isWaiting = false;       // for its turn among everything that interrupts the player
    };

    Guide& Named(std::string_view name);
    std::vector<Guide*> Listed(std::span<const std::string> invokers);
    std::vector<Guide*> UnlearntOfLevelsBehind();
    bool IsGuideAllowed(const Guide& guide) const;
    bool IsGuideDue(const Guide& guide);  // also skips the guide if the player has already learnt it
    bool TryStart(Guide& guide);
    Flow<> SkipOnceFound(Guide& guide);
    Flow<> StartInTurn(Guide& guide);
    bool Start(Guide& guide);
    Flow<> Play(Guide& guide);
    Flow<> CompleteAfter(RunningFlow script);
    void CompleteGuide();
    Guide& Stop();
    void StartNext();
    void Record(const Guide& guide);
    void Skip(const std::vector<Guide*>& guides);
    void Announce(Event<std::string_view>& event, const Guide& guide);

    const Services services_;
    SaveSlot<GuidesData> guidesDataLayer_;
    std::vector<Guide> guides_;
    std::deque<Guide*> guidesInQueue_;
    Guide* running_ = nullptr;
    Scope playing_;
    bool isSkipping_ = false;  // so that no guide starts, and pays its gift, only to be skipped next
    bool isLevelFinished_ = false;
};

}  // namespace mapwright
