#pragma once
#include <string>

#include "engine/data/Json.h"

namespace mapwright {

// The numbers by which saves know the upgrades of an island, so they never change. tools/content/upgrade_numbers.json
// lists all upgrades that each island ever had, in the order of their numbers: an upgrade that comes back gets its old
// number, and a new one is appended.
class UpgradeNumbers {
public:
    explicit UpgradeNumbers(std::string_view level);

    // The number of an upgrade from the level's file, found by its type, goods and percent. 0 for a new one.
    int Find(const Json& upgrade) const;
    int FindOrAdd(const Json& upgrade);
    void Save() const;

private:
    std::string level_;
    Json all_;  // by level name
};

}  // namespace mapwright
