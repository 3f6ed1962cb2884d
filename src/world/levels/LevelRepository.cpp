#include "world/levels/LevelRepository.h"

#include <algorithm>
#include <stdexcept>

namespace mapwright {
namespace {

auto FindLevel(const std::vector<std::string>& levels, std::string_view name) {
    return std::ranges::find_if(levels, [&](const std::string& level) { return IsSameLevel(level, name); });
}

}  // namespace

LevelRepository::LevelRepository(MainLevelData& data, const std::vector<LevelData>& settings,
                                 std::vector<std::string> chain, LevelOrder order, int cycleStart)
    : data_(data), settings_(settings), levels_(std::move(chain)), order_(order) {
    if (levels_.empty()) throw std::runtime_error("levels is not initialized.");
    cycleStart_ = static_cast<std::size_t>(std::clamp(cycleStart, 0, static_cast<int>(levels_.size()) - 1));
}

const LevelData* LevelRepository::GetCurrentLoadLevelData() const {
    return LevelsSettings::Find(settings_, CurrentLevelName());
}

std::vector<std::string> LevelRepository::LevelsBehind() const {
    auto behind = data_.levelCycleCount > 0 ? levels_ : GetCompleteLevels();
    std::erase(behind, CurrentLevelName());
    return behind;
}

std::vector<std::string> LevelRepository::NotCompletedLevels() const {
    auto first = levels_.begin() + (data_.levelCycleCount > 0 ? static_cast<std::ptrdiff_t>(cycleStart_) : 0);
    std::vector<std::string> cycle(first, levels_.end());
    if (auto current = FindLevel(cycle, CurrentLevelName());
        order_ == LevelOrder::OnFromCurrent && current != cycle.end())
        cycle.erase(cycle.begin(), current + 1);
    std::erase_if(cycle, [&](const std::string& level) {
        return FindLevel(data_.completeLevels, level) != data_.completeLevels.end();
    });
    return cycle;
}

void LevelRepository::SetNextLevel() {
    data_.completeLevels.Add(CurrentLevelName());
    auto left = NotCompletedLevels();
    ++data_.currentCycledIndex;
    ++data_.currentNotCycledIndex;
    data_.isNewLevel = true;
    if (left.empty()) {
        ++data_.levelCycleCount;
        data_.completeLevels.clear();
        data_.currentCycledIndex = static_cast<std::int32_t>(cycleStart_);
        left = {TakeNextLevels(1)[0].name};
    }
    SetCurrentLevel(left[0]);
}

std::vector<LevelRepository::Entry> LevelRepository::TakeNextLevels(int count) const {
    std::vector<Entry> next;
    for (auto& level : NotCompletedLevels())
        if (level != CurrentLevelName()) next.push_back({level, data_.levelCycleCount});
    for (int cycle = data_.levelCycleCount + 1; std::ssize(next) < count; ++cycle)
        for (auto i = cycleStart_; i < levels_.size(); ++i) next.push_back({levels_[i], cycle});
    next.resize(static_cast<std::size_t>(std::max(count, 0)));
    return next;
}

std::vector<LevelRepository::Entry> LevelRepository::TakePreviousLevels(int count) const {
    std::vector<Entry> previous{{CurrentLevelName(), data_.levelCycleCount}};
    for (auto level = data_.completeLevels.rbegin(); level != data_.completeLevels.rend(); ++level)
        previous.push_back({*level, data_.levelCycleCount});
    // Only the first cycle contains the whole chain.
    for (int cycle = data_.levelCycleCount - 1; cycle >= 0 && std::ssize(previous) < count; --cycle)
        for (auto i = levels_.size(); i > (cycle > 0 ? cycleStart_ : 0); --i)
            previous.push_back({levels_[i - 1], cycle});
    if (std::ssize(previous) > count) previous.resize(static_cast<std::size_t>(std::max(count, 0)));
    return previous;
}

}  // namespace mapwright
