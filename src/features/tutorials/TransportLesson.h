#pragma once
#include "features/guides/Lesson.h"
#include "features/transport/Transport.h"

namespace mapwright {

class DragAndDropWindow;

// A station or a port, and the building that will bring it goods.
struct TransportSite {
    Building* stop;
    Building* closestProductionBuilding;
    const RailroadSegment* segment = nullptr;  // the stretch of railway that begins at the station
};

// Chooses where a lesson takes place. If raids have damaged the sending buildings of all sites, waits until one of
// them, picked at random, is repaired.
class LessonSite {
public:
    std::optional<TransportSite> chosen;  // the result of the latest successful search
    Event<> Repaired;

protected:
    bool Choose(const std::vector<TransportSite>& sites);

private:
    Flow<> WaitForValidConnectionState(const Building& sender);

    bool isWaiting_ = false;
    Scope scope_;
};

// Looks for an open stretch of railway between two stations and, within a screen's width of its start, a building that
// can send goods.
class RailroadLessonSite : public LessonSite {
public:
    RailroadLessonSite(const RailroadService& railroads, const Map& map, Buildings& buildings)
        : railroads_(railroads), map_(map), buildings_(buildings) {}

    void MeasureScreen(const DragCamera& camera);
    bool Find();

private:
    const RailroadService& railroads_;
    const Map& map_;
    Buildings& buildings_;
    float screenWorldSpaceWidth_ = 0;  // squared
};

// Looks for an open port whose boat sails, with a building in the same sector that can send goods.
class PortLessonSite : public LessonSite {
public:
    PortLessonSite(const MapPortService& ports, const Map& map, const MapSectors& sectors, Buildings& buildings)
        : ports_(ports), map_(map), sectors_(sectors), buildings_(buildings) {}

    bool Find();

private:
    const MapPortService& ports_;
    const Map& map_;
    const MapSectors& sectors_;
    Buildings& buildings_;
};

// The steps that the lessons about trains and boats share.
class TransportLesson {
public:
    TransportLesson(Lesson& lesson, DragCamera& camera, Navigator& navigator, Anchors& anchors, Transport& transport,
                    const EconomyBonuses& bonuses)
        : lesson_(lesson),
          camera_(camera),
          navigator_(navigator),
          anchors_(anchors),
          transport_(transport),
          bonuses_(bonuses) {}

    // Also zooms out if the two buildings wouldn't fit on the screen.
    Flow<> MoveCameraToFutureConnection(const Building& one, const Building& other);
    Flow<bool> ShowConnectHint(const Building& from, const Building& to);
    // Puts one unit of the goods into the stop, which then sends nothing along lines while the result lives.
    LambdaDisposable AddResource(Building& stop, const ResourceStorage* goods);
    // Shows a tap on the stop and a drag in its window, until the stop sends that many kinds of goods. If the window
    // closes before that, begins again with the tap.
    Flow<> ShowTapAndDrag(const Building& stop, KeptText emptyCellAnchor, std::size_t kinds);

private:
    Flow<std::shared_ptr<DragAndDropWindow>> ShowTapOnStop(const Building& stop);
    Flow<> ShowDragAndDropHint(DragAndDropWindow& window, KeptText emptyCellAnchor, std::function<bool()> isDone);

    Lesson& lesson_;
    DragCamera& camera_;
    Navigator& navigator_;
    Anchors& anchors_;
    Transport& transport_;
    const EconomyBonuses& bonuses_;
};

}  // namespace mapwright
