#pragma once
#include <string>

#include "engine/data/Json.h"

namespace mapwright {

// Saves know by its number what the player has bought on an island, so an upgrade keeps it for good.
// tools/upgrade_numbers.json lists all upgrades that each island ever had, in the order of their numbers: one that
// comes back finds its own there, and a new one is appended.
class UpgradeNumbers {
public:
    explicit UpgradeNumbers(std::string_view level);

    // Of an upgrade as the level's file tells it: its type, goods and percent. 0 for a new one.
    int Find(const Json& upgrade) const;
    int FindOrAdd(const Json& upgrade);
    void Save() const;

private:
    std::string level_;
    Json all_;  // by the names of levels
};

}  // namespace mapwright
