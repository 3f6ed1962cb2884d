#pragma once
#include <map>
#include <optional>

#include "features/transport/railroad/TrainMovement.h"
#include "services/core/lifecycle/Features.h"

namespace mapwright {

// The railroad lines of the level and their trains. They are built at StartLogic, so a class that is made earlier can't
// ask for them in its constructor. While the feature is off there are none, and the saved record is left alone.
class RailroadService : public IGameplayFeature {
public:
    struct Services {
        Buildings& buildings;
        const ConnectionsService& connections;
        SaveService& saves;
        PlayedLevel& level;
        const RailroadSettings& settings;
        const EconomyBonuses& bonuses;
        const TrainCargoHandler& cargo;
        const KwoWrapperGameConfig& config;
    };
    explicit RailroadService(const Services& services) : services_(services) {}

    bool IsFeatureActive() const;
    void StartLogic() override;
    void Tick() override { trainMovement_.Tick(); }

    const std::map<int, RailroadInfo>& Railroads() const { return railroads_; }  // by their index
    TrainMovement& GetTrainMovement() { return trainMovement_; }
    const std::deque<RailroadTrain>& Trains() const { return trainMovement_.Trains(); }
    const RailroadBuilding* Find(const Building& building) const { return FindPart(railroads_, building); }
    const RailroadInfo& LineOf(const RailroadBuilding& part) const { return railroads_.at(part.data.railroadIndex); }

private:
    void SetUp(RailroadBuilding& part);

    const Services services_;
    std::optional<TransportUserDataProvider> userData_;
    std::map<int, RailroadInfo> railroads_;
    TrainMovement trainMovement_{services_.settings, services_.bonuses, services_.cargo};
};

}  // namespace mapwright
