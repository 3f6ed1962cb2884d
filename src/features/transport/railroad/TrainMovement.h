#pragma once
#include <deque>
#include <map>

#include "features/transport/railroad/RailroadSettings.h"
#include "features/transport/railroad/TrainCargoHandler.h"

namespace mapwright {

// Launches trains, drives them from stop to stop, keeps them apart and has them load and unload. Each train is one flow
// that only Tick advances, so that lines also run without a window.
class TrainMovement {
public:
    TrainMovement(const RailroadSettings& settings, const EconomyBonuses& bonuses, const TrainCargoHandler& cargo);

    void AddLine(const RailroadInfo& line) { lines_.push_back({&line}); }
    void Tick();

    // The trains of all lines, in the order in which they were launched.
    const std::deque<RailroadTrain>& Trains() const { return trains_; }

    // Makes the train that appeared longest ago on the station's line disappear and start again from the station. Does
    // nothing and returns nullptr if the line has no train.
    const RailroadTrain* RestartTrainFrom(const RailroadBuilding& outgoing);

    // Raised when a train leaves on a segment, and when it arrives at the end.
    Event<const RailroadSegment&, const RailroadTrain&> OnTrainStart, OnAnimationComplete;

private:
    struct Line {
        const RailroadInfo* info;
        std::vector<RailroadTrain*> trains;  // in the order in which they last appeared
    };

    Line& LineOf(const RailroadInfo& info);
    static bool CanStartTrainMovement(const Line& line);
    float GetWaitTimeBeforeStart(const RailroadTrain& train, const RailroadSegment& next);
    void Start(RailroadTrain& train, Flow<> flow);

    Flow<> StartTrainMovement(RailroadTrain& train, const RailroadSegment* first);
    Flow<> Restart(RailroadTrain& train, const RailroadSegment* first);
    Flow<> Appear(RailroadTrain& train, const RailroadSegment& segment);
    Flow<> ProcessTrainCargo(RailroadTrain& train, const RailroadBuilding& here, const RailroadBuilding& next);
    Flow<> Run(RailroadTrain& train, RailroadSegment segment);
    Flow<> ResetTrain(RailroadTrain& train);
    Flow<> ResetCarts(RailroadTrain& train);
    Flow<> InstantiateCarts(RailroadTrain& train);

    Flow<> Scale(float& scale, float to, Easing ease);
    Flow<> Wait(float seconds);

    const RailroadSettings& settings_;
    const EconomyBonuses& bonuses_;
    const TrainCargoHandler& cargo_;
    std::vector<Line> lines_;
    std::deque<RailroadTrain> trains_;
    Event<> ticked_;
    std::map<const RailroadTrain*, Scope> flows_;
};

}  // namespace mapwright
