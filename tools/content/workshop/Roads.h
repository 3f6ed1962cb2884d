#pragma once
#include <set>
#include <string>

#include "app/LevelWithoutWindow.h"
#include "engine/data/TemporaryFolder.h"
#include "world/levels/GoalInfo.h"

namespace mapwright {

// The ways that goods can take when the whole island is open: lines over land that nothing blocks, boats and trains.
class Roads {
public:
    enum class Trains { Run, StandStill };

    explicit Roads(const std::string& level, Trains trains = Trains::Run);

    const Buildings& GetBuildings() const { return buildings_; }
    // Whether any producer can make the goods and send them there.
    bool CanSupply(ResourceId goods, const Building& to) const;
    bool IsUseful(const Building& producer) const;  // whether any building takes what it makes
    bool CanReach(const GoalInfo& goal) const;      // checks only goals that need goods

private:
    using IsMeant = std::function<bool(const Building&)>;

    bool CanSend(const Building& maker, const IsMeant& isMeant) const;
    bool IsLine(const Building& from, const Building& to) const;
    bool IsRide(const Building& from, const Building& to) const;
    int CountQuests() const;  // that can be served

    TemporaryFolder save_;
    mutable LevelWithoutWindow level_;
    Buildings& buildings_;
    const Trains trains_;
    std::set<const Building*> working_;  // producers that get all they need
};

}  // namespace mapwright
