#pragma once
#include <map>
#include <memory>
#include <vector>

#include "engine/math/Spline.h"
#include "features/transport/goods/StorageAdapter.h"

namespace mapwright {

// A piece of track, a station or a tunnel, with what the level's file says about it.
struct RailroadBuilding {
    Building* building = nullptr;
    MapData::RailroadData data;
    std::unique_ptr<StorageAdapter> storageAdapter;  // stations only
    float progress = 0;                              // where its middle lies on the line's spline, from 0 to 1

    bool IsStation() const { return building->Type() == BuildingTypes::RailroadStation; }
    bool IsTunnel() const { return building->Type() == BuildingTypes::RailroadTunnel; }
    Vec3 Position() const { return hexLayout.HexToPixel3(building->hex); }
};

// All track, stations and tunnels of the level, by the index of their line.
std::map<int, std::vector<RailroadBuilding>> FindTrack(Buildings& buildings);

// A stretch from one station or tunnel to the next.
struct RailroadSegment {
    const RailroadBuilding* start = nullptr;
    const RailroadBuilding* end = nullptr;
    std::vector<const RailroadBuilding*> rails;  // between the two; none if either is a tunnel

    float StartProgress() const { return start->progress; }
    float EndProgress() const { return end->progress; }
    // Returns the length as a fraction of the line, measured forwards and past the line's end if necessary. From a
    // station to itself, it is the whole loop.
    float Lenght() const { return EndProgress() - StartProgress() + (Wraps() ? 1.f : 0.f); }
    bool Wraps() const { return EndProgress() < StartProgress() || start == end; }
    bool IsCompleted() const;  // all its buildings are open
};

// One railroad line, found by walking over neighbouring hexes from its first station. On a clockwise line, the walk
// tries straight ahead first and then turns right; on any other line, it turns left first. An open line that ends in a
// tunnel begins with its other tunnel, which stands beside the first station. A line without a first station has no
// order, segments or spline.
class RailroadInfo {
public:
    RailroadInfo(int index, std::vector<RailroadBuilding> placed);
    RailroadInfo(const RailroadInfo&) = delete;
    RailroadInfo& operator=(const RailroadInfo&) = delete;

    int Index() const { return index_; }
    const std::vector<RailroadBuilding>& Placed() const { return placed_; }
    // The buildings that the walk has reached, in the order in which trains pass them.
    const std::vector<RailroadBuilding*>& Railroad() const { return railroad_; }
    const std::vector<RailroadSegment>& Segments() const { return segments_; }
    const Spline& RailroadSpline() const { return spline_; }
    bool IsClosed() const { return isClosed_; }

    int MaxTrainCount() const;
    float DistanceToStartNextTrain() const { return 1.f / static_cast<float>(MaxTrainCount()); }
    bool CanStartTrain() const;   // some completed segment joins two stations
    float CurrentLength() const;  // of the completed segments, as a fraction of the line
    // These return nullptr if there is no such segment.
    const RailroadSegment* GetNextSegment(const RailroadBuilding& from) const;
    const RailroadSegment* FirstCompletedSegment() const;
    // Returns the whole run that starts with a completed segment. A train that enters a tunnel comes out of the tunnel
    // at the line's start, if that is open, and stops at the next station.
    RailroadSegment ThroughTunnels(const RailroadSegment& segment) const;
    // The station to which trains take this station's goods on the track that is open now; nullptr if there is none.
    const RailroadBuilding* DestinationOf(const RailroadBuilding& station) const;

private:
    RailroadBuilding* At(Hex hex);
    void TraverseRailroad(RailroadBuilding& firstStation);
    void PutOtherTunnelInFront();
    void InitializeSegments();
    void BuildSpline();

    int index_;
    std::vector<RailroadBuilding> placed_;
    std::vector<RailroadBuilding*> railroad_;
    std::vector<RailroadSegment> segments_;
    Spline spline_;
    bool isClosed_ = false;
};

// Returns nullptr if the building isn't track, a station or a tunnel.
const RailroadBuilding* FindPart(const std::map<int, RailroadInfo>& lines, const Building& building);

}  // namespace mapwright
