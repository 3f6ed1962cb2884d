#pragma once
#include <set>

#include "features/capture/CaptureState.h"
#include "features/capture/bots/CtBot.h"

namespace mapwright {

class CtConfigProvider;
class CtDataLayer;
class UserProfileService;
struct LevelData;

// All bots of the event's map. The bots of a level are saved with the event. A new level gets new bots: they take their
// names and difficulties from contestants in the event's ranking, and are assigned their lands at random.
class CtBotService : public ICaptureState {
public:
    CtBotService(const CtBotView& view, const CtBotHands& hands, const CtConfigProvider& config, CtDataLayer& event,
                 const LevelData& level, const UserProfileService& player);

    void Initialize();  // when the map is loaded
    // Call this before anything is drawn. The bots take the turns that they have missed since the player left or, if
    // they are new, since the event began. Then the lines of all bots are laid.
    void ReturnAfter(std::int64_t secondsSincePlayerLeft, std::int64_t secondsSinceEventStart);
    bool AreReturning() const { return areReturning_; }  // captures now count as made in the player's absence
    void Tick(float seconds);

    std::vector<CtBot>& Bots() { return bots_; }
    const std::set<std::string>& BotIds() const { return botIds_; }  // all owners of land but the player
    void Describe(Json& state) const override;

private:
    void RestoreBots(const CtBotLevelConfig& level);
    void CreateBots(const CtBotLevelConfig& level);
    void AddBot(const CtBotLevelConfig& level, CtBotSaveData data);
    void CopyToRecord();
    void PerformOfflineActions(std::int64_t seconds);
    void RebuildAllBotConnections();

    CtBotView view_;
    CtBotHands hands_;
    const CtConfigProvider& config_;
    CtDataLayer& event_;
    const LevelData& level_;
    const UserProfileService& player_;
    std::set<std::string> botIds_;
    std::vector<CtBot> bots_;
    bool hasProgress_ = false, areReturning_ = false;
    Connection beforeSave_;
};

}  // namespace mapwright
