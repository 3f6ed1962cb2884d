#include "features/events/leaderboard/Leaderboard.h"

#include <fmt/format.h>

#include <cmath>
#include <numeric>

#include "engine/base/Random.h"
#include "features/events/leaderboard/LeaderboardSettings.h"

namespace mapwright {
namespace {

constexpr int ID_LENGTH = 5, drawsInPass = 10;

float Between(float least, float most) { return Random::Range(least, most); }

}  // namespace

void Leaderboard::Construct(LeaderboardConfig config) {
    config_ = std::move(config);
    SortMembersCache();
}

// --- The members

void Leaderboard::Reset() {
    data_.members.clear();
    data_.beforeAbsence.reset();
    for (auto& [difficulty, count] : config_.enemyGroup)
        for (int created = 0; created < count; ++created) data_.members.push_back(CreateEnemy(difficulty));
    data_.members.push_back({.id = std::string(LeaderBoardMemberData::PLAYER_ID)});
    SortMembersCache();
}

LeaderboardMember Leaderboard::CreateEnemy(const std::string& difficulty) {
    const auto& ranges = config_.enemyConfig.at(difficulty);
    LeaderboardMember enemy{.id = GetUniqueId(), .difficultyType = difficulty};
    enemy.personalCoefficient = Between(ranges.minPersonalCoefficient, ranges.maxPersonalCoefficient);
    enemy.nextCompletedLevelTarget = enemy.completedLevels + Between(ranges.minCompleteLevel, ranges.maxCompleteLevel);
    enemy.collectedCoinsCache = Truncate(std::max(Between(ranges.startPointsMin, ranges.startPointsMax), 0.0f));
    enemy.name = settings_.GetRandomName();
    enemy.avatarId = settings_.GetRandomUniqueAvatarId();
    return enemy;
}

std::string Leaderboard::GetUniqueId() const {
    while (true) {
        auto id = fmt::format("{:0{}x}", Random::Range(0, 1 << (4 * ID_LENGTH)), ID_LENGTH);
        if (std::ranges::count(data_.members, id, &LeaderboardMember::id) == 0) return id;
    }
}

// Returns the player's entry, and adds it again if a damaged record has lost it.
LeaderboardMember& Leaderboard::Player() {
    auto& members = data_.members;
    if (const auto found = std::ranges::find(members, LeaderBoardMemberData::PLAYER_ID, &LeaderboardMember::id);
        found != members.end())
        return *found;
    return members.emplace_back(LeaderboardMember{.id = std::string(LeaderBoardMemberData::PLAYER_ID)});
}

void Leaderboard::SortMembersCache() {
    if (data_.members.empty()) return;
    const auto& player = Player();
    const auto place = static_cast<std::size_t>(&player - data_.members.data());
    ranked_.resize(data_.members.size());
    std::iota(ranked_.begin(), ranked_.end(), 0);
    std::ranges::stable_sort(ranked_, std::greater(), [this](auto at) { return data_.members[at].Points(); });
    myRank_ = static_cast<int>(std::ranges::find(ranked_, place) - ranked_.begin()) + 1;
}

// --- The player

void Leaderboard::AddPlayerCoins(Amount coins) {
    auto& player = Player();
    player.collectedCoins = AddSaturated(player.collectedCoins, coins);
    SortMembersCache();
}

void Leaderboard::AddPlayerCompleteLevels() { ++Player().completedLevels; }

void Leaderboard::SettlePlayerLevels() {
    Player().SettleCompletedLevels();
    SortMembersCache();
}

void Leaderboard::SetDebugCollectedCoins(Amount coins) {
    auto& player = Player();
    player.completedLevels = 1;
    player.collectedCoins = coins;
    player.collectedCoinsCache = 0;
    SortMembersCache();
}

// --- The contestants

float Leaderboard::MinimalCoefficient(const LeaderboardMember& member) const {
    const auto ranges = config_.enemyConfig.find(member.difficultyType);
    return ranges == config_.enemyConfig.end() ? 0 : ranges->second.minimalCoefficientValue;
}

float Leaderboard::EffectiveCoefficient(const LeaderboardMember& member) const {
    const float eased = std::max(member.personalCoefficient, 0.0f) * (1 - difficultyDecreasePercent_);
    return std::max(eased, MinimalCoefficient(member));
}

void Leaderboard::AddCollectedCoinsToEnemies(Amount gpm) {
    for (auto& enemy : data_.GetBotsData()) {
        if (enemy.difficultyType.empty()) continue;
        const auto earned = Truncate(EffectiveCoefficient(enemy) * static_cast<float>(gpm));
        enemy.collectedCoinsCache = AddSaturated(enemy.collectedCoinsCache, std::max<Amount>(earned, 0));
    }
}

// Each pass draws ten times from all members. `chance` is a member's chance of being drawn at least once.
void Leaderboard::UpdateRandomEnemyCoins(int passes) {
    const auto missed = 1 - 1 / static_cast<float>(data_.members.size());
    const float chance = 1 - std::pow(missed, static_cast<float>(drawsInPass));
    for (; passes > 0; --passes)
        for (auto& enemy : data_.GetBotsData())
            if (Between(0, 1) < chance)
                enemy.AddCollectedCoinsFromCache(Truncate(Between(0, static_cast<float>(enemy.collectedCoinsCache))));
    SortMembersCache();
}

void Leaderboard::UpdateEnemyCompletedLevel(float milestoneProgress) {
    for (auto& enemy : data_.GetBotsData()) {
        const float completed = std::floor(enemy.completedLevels);
        enemy.runtimeCompletedLevels =
            RoundDown<int>(completed + milestoneProgress * (enemy.nextCompletedLevelTarget - completed));
    }
    SortMembersCache();
}

void Leaderboard::CompleteMilestone() {
    for (auto& enemy : data_.GetBotsData()) {
        const auto found = config_.enemyConfig.find(enemy.difficultyType);
        if (found == config_.enemyConfig.end()) continue;
        auto& ranges = found->second;
        enemy.completedLevels = enemy.nextCompletedLevelTarget;
        enemy.SettleCompletedLevels();
        enemy.nextCompletedLevelTarget += std::max(Between(ranges.minCompleteLevel, ranges.maxCompleteLevel), 0.0f);
        if (config_.areCoefficientsUpdatedOnMilestone)
            enemy.personalCoefficient = Between(ranges.minPersonalCoefficient, ranges.maxPersonalCoefficient);
    }
    for (auto& member : data_.members) member.AddCollectedCoinsFromCache(member.collectedCoinsCache);
    SortMembersCache();
}

void Leaderboard::SettleAll() {
    for (auto& member : data_.members) {
        member.SettleCompletedLevels();
        member.AddCollectedCoinsFromCache(member.collectedCoinsCache);
    }
    SortMembersCache();
}

}  // namespace mapwright
