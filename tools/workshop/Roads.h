#pragma once
#include <set>
#include <string>

#include "app/LevelWithoutWindow.h"
#include "engine/data/TemporaryFolder.h"
#include "world/levels/GoalInfo.h"

namespace mapwright {

// How goods get about when the whole island is open: along lines over land that nothing blocks, and by boats and
// trains.
class Roads {
public:
    enum class Trains { Run, StandStill };

    explicit Roads(const std::string& level, Trains trains = Trains::Run);

    const Buildings& GetBuildings() const { return buildings_; }
    // Whether somebody can make the goods and bring them there.
    bool CanSupply(ResourceId goods, const Building& to) const;
    bool IsUseful(const Building& producer) const;  // somebody takes what it makes
    bool CanReach(const GoalInfo& goal) const;      // as far as goods are asked for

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
