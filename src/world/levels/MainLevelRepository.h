#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "services/persistence/SaveSlot.h"
#include "services/query/ThreadSafeList.h"
#include "world/levels/LevelChain.h"

namespace mapwright {

struct KwoWrapperGameConfig;

// Where the player stands in the chain of levels.
struct MainLevelData {
    ThreadSafeList<std::string> completeLevels;  // of the current cycle, in order
    std::string currentLevelName;
    std::int32_t currentCycledIndex = 0;
    std::int32_t currentNotCycledIndex = 0;
    std::int32_t levelCycleCount = 0;
    bool isNewLevel = true;  // analytics has yet to hear of its start

    void Fields(auto& field) {
        field("completeLevels", completeLevels);
        field("currentLevelName", currentLevelName);
        field("currentCycledIndex", currentCycledIndex, countable);
        field("currentNotCycledIndex", currentNotCycledIndex, countable);
        field("levelCycleCount", levelCycleCount, countable);
        field("isNewLevel", isNewLevel);
    }
};

// How many levels a player has finished when he first comes to this one; 0 for one that the chain lacks.
int PlaceInChain(std::string_view levelName, const LevelsSettings& settings, const KwoWrapperGameConfig& config);

// The levels of the main map, one after the other. After the last one the chain goes round again, without its
// beginning.
class MainLevelRepository {
public:
    struct Entry {
        std::string name;
        int cycle;
        friend bool operator==(const Entry&, const Entry&) = default;
    };

    MainLevelRepository(SaveService& saves, const LevelsSettings& settings, const KwoWrapperGameConfig& config);

    const std::string& CurrentLevelName() const { return data_->currentLevelName; }
    int CycledIndex() const { return data_->currentCycledIndex; }
    int TotalIndex() const { return data_->currentNotCycledIndex; }  // levels finished since the game began
    const std::vector<std::string>& GetCompleteLevels() const { return data_->completeLevels; }
    const LevelData* GetCurrentLoadLevelData() const;  // nullptr for a level without settings
    MainLevelData& Data() { return *data_; }

    void SetNextLevel();
    void SetCurrentLevel(std::string_view name) { data_->currentLevelName = name; }

    std::vector<Entry> TakeNextLevels(int count) const;
    std::vector<Entry> TakePreviousLevels(int count) const;  // the current one first

private:
    void FindPlaceInChain(const SaveService& saves);
    std::size_t CycleStart() const;
    std::vector<std::string> NotCompletedLevels() const;

    const LevelsSettings& settings_;
    const KwoWrapperGameConfig& config_;
    std::vector<std::string> levels_;
    SaveSlot<MainLevelData> data_;
};

}  // namespace mapwright
