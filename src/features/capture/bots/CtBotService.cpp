#include "features/capture/bots/CtBotService.h"

#include <algorithm>

#include "features/capture/record/CtConfigProvider.h"
#include "features/capture/record/CtDataLayer.h"
#include "features/events/leaderboard/UserProfileService.h"
#include "services/core/catalogues/LevelsSettings.h"
#include "services/core/ids/ContentNames.h"

namespace mapwright {

CtBotService::CtBotService(const CtBotView& view, const CtBotHands& hands, const CtConfigProvider& config,
                           CtDataLayer& event, const LevelData& level, const UserProfileService& player)
    : view_(view), hands_(hands), config_(config), event_(event), level_(level), player_(player) {
    beforeSave_ = event.PreSaveTask.Connect([this] { CopyToRecord(); });
}

void CtBotService::Initialize() {
    for (auto& tile : view_.map.Tiles())
        if (tile.isHome && tile.IsRivals()) botIds_.insert(tile.owner);
    auto& saved = event_->run.botData;
    hasProgress_ = saved.levelName == level_.name && !saved.botData.empty();
    if (!hasProgress_) saved = {.levelName = level_.name};

    auto& level = config_.Config().RivalsOf(level_.name);
    hasProgress_ ? RestoreBots(level) : CreateBots(level);
    CopyToRecord();
}

void CtBotService::RestoreBots(const CtBotLevelConfig& level) {
    for (auto& bot : std::vector(event_->run.botData.botData))
        if (botIds_.contains(bot.botId)) AddBot(level, bot);
}

// The contestants are sorted by difficulty, so the bots are taken from all over the list. Owners on the same map need
// different faces: a contestant whose face is already taken swaps it with another contestant.
void CtBotService::CreateBots(const CtBotLevelConfig& level) {
    std::vector<std::string> ids(botIds_.begin(), botIds_.end());
    std::ranges::shuffle(ids, view_.chance);
    std::vector<LeaderboardMember*> contestants;
    for (auto& member : event_->run.leaderBoardMemberData.GetBotsData()) contestants.push_back(&member);
    const auto count = std::min(ids.size(), contestants.size());
    std::set<int> faces{player_.AvatarId()};
    const auto hasOwnFace = [&](const LeaderboardMember* member) { return !faces.contains(member->avatarId); };
    for (std::size_t i = 0; i < count; ++i) {
        auto& contestant = *contestants[i * contestants.size() / count];
        const auto other = std::ranges::find_if(contestants, hasOwnFace);
        if (!hasOwnFace(&contestant) && other != contestants.end()) std::swap(contestant.avatarId, (*other)->avatarId);
        faces.insert(contestant.avatarId);
        AddBot(level, {.botId = ids[i], .botName = contestant.name, .difficulty = contestant.difficultyType});
    }
    for (auto& bot : bots_) bot.InitializeNewBot();
}

// The document may have changed in the middle of a run. If it lacks the bot's difficulty, any other will do.
void CtBotService::AddBot(const CtBotLevelConfig& level, CtBotSaveData data) {
    auto group = level.botGroups.find(data.difficulty);
    if (group == level.botGroups.end()) group = level.botGroups.begin();
    bots_.emplace_back(group->second, std::move(data), config_.Config().isOnlineBotCaptureLimitEnabled, view_, hands_);
}

void CtBotService::CopyToRecord() {
    auto& saved = event_->run.botData.botData;
    saved.clear();
    for (auto& bot : bots_) saved.push_back(bot.Data());
}

void CtBotService::ReturnAfter(std::int64_t secondsSincePlayerLeft, std::int64_t secondsSinceEventStart) {
    areReturning_ = true;
    PerformOfflineActions(hasProgress_ ? secondsSincePlayerLeft : secondsSinceEventStart);
    RebuildAllBotConnections();
    areReturning_ = false;
}

// All bots work out what they have to catch up on before any of them acts; then they take turns.
void CtBotService::PerformOfflineActions(std::int64_t seconds) {
    std::vector<CtBot::OfflineActionData> owed;
    for (auto& bot : bots_) owed.push_back(bot.GetOfflineActionData(seconds));
    while (std::ranges::any_of(owed, &CtBot::OfflineActionData::HasRemainingActions))
        for (std::size_t i = 0; i < bots_.size(); ++i) bots_[i].ReplayTurn(owed[i]);
}

void CtBotService::RebuildAllBotConnections() {
    for (auto& bot : botIds_) hands_.lines.RecalculateBotConnections(bot, BotLines::Laid);
}

void CtBotService::Tick(float seconds) {
    for (auto& bot : bots_) bot.Tick(seconds);
}

void CtBotService::Describe(Json& state) const {
    auto land = Json::Object();
    land.Set("Player", view_.map.OwnedCount(CtConstants::Global::PLAYER_ID));
    for (auto& bot : botIds_) land.Set(bot, view_.map.OwnedCount(bot));
    state.Set("land", land);
    state.Set("landLeft", std::ranges::count_if(view_.map.Tiles(), [](const HexTile& tile) {
                  return !tile.isHome && tile.owner != CtConstants::Global::PLAYER_ID;
              }));
    auto bots = Json::Array();
    for (auto& bot : bots_) {
        auto& data = bot.Data();
        bots.Append(Json::Object({{"id", data.botId},
                                  {"name", data.botName},
                                  {"difficulty", data.difficulty},
                                  {"turns", data.turnCount},
                                  {"nextTurn", data.currentTurnTime}}));
    }
    state.Set("bots", bots);
}

}  // namespace mapwright
