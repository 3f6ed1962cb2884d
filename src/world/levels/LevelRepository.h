#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "services/persistence/SaveSlot.h"
#include "services/query/ThreadSafeList.h"
#include "world/levels/LevelChain.h"

namespace mapwright {

// The player's position in a chain of levels.
struct MainLevelData {
    ThreadSafeList<std::string> completeLevels;  // of the current cycle, in order
    std::string currentLevelName;
    std::int32_t currentCycledIndex = 0;
    std::int32_t currentNotCycledIndex = 0;
    std::int32_t levelCycleCount = 0;
    bool isNewLevel = true;  // its start hasn't been reported to analytics yet

    void Fields(auto& field) {
        field("completeLevels", completeLevels);
        field("currentLevelName", currentLevelName);
        field("currentCycledIndex", currentCycledIndex, countable);
        field("currentNotCycledIndex", currentNotCycledIndex, countable);
        field("levelCycleCount", levelCycleCount, countable);
        field("isNewLevel", isNewLevel);
    }
};

// Which levels of a cycle are still to come: those after the current one, or all that weren't completed.
enum class LevelOrder { OnFromCurrent, AnyNotCompleted };

// The levels of a map, one after the other. After the last one the chain starts over, perhaps without its first levels.
class LevelRepository {
public:
    struct Entry {
        std::string name;
        int cycle;
        friend bool operator==(const Entry&, const Entry&) = default;
    };

    LevelRepository(MainLevelData& data, const std::vector<LevelData>& settings, std::vector<std::string> chain,
                    LevelOrder order, int cycleStart = 0);

    const std::string& CurrentLevelName() const { return data_.currentLevelName; }
    int CycledIndex() const { return data_.currentCycledIndex; }
    int TotalIndex() const { return data_.currentNotCycledIndex; }  // levels finished since the game began
    const std::vector<std::string>& GetCompleteLevels() const { return data_.completeLevels; }  // of this cycle
    // All levels that the player has finished in any cycle, except one that is being played again.
    std::vector<std::string> LevelsBehind() const;
    const LevelData* GetCurrentLoadLevelData() const;  // nullptr for a level without settings
    MainLevelData& Data() { return data_; }

    void SetNextLevel();
    void SetCurrentLevel(std::string_view name) { data_.currentLevelName = name; }

    std::vector<Entry> TakeNextLevels(int count) const;
    std::vector<Entry> TakePreviousLevels(int count) const;  // the current one first

protected:
    std::vector<std::string> NotCompletedLevels() const;

private:
    MainLevelData& data_;
    const std::vector<LevelData>& settings_;
    std::vector<std::string> levels_;
    LevelOrder order_;
    std::size_t cycleStart_;
};

}  // namespace mapwright
