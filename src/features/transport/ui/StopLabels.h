#pragma once
#include "engine/flow/Tween.h"
#include "features/transport/Transport.h"
#include "shell/overlays/LabelPainter.h"

namespace mapwright {

// The label of each station and port. It turns red while goods lie there that no line takes away, and its bar fills
// while a train approaches, or while goods sail to the port's partner.
class StopLabels : public ILabelSource {
public:
    StopLabels(Transport& transport, const ConnectionsService& connections, Pictures& pictures);

    void StartLogic();  // once the lines are built
    void AddLabels(LabelFrame& frame) override;

    // Both return 0 to 1. The building must be a station or a port.
    float RednessOf(const Building& building) const { return Find(building)->redness; }
    float FillOf(const Building& building) const { return FillOf(*Find(building)); }

private:
    struct Stop {
        const Building& building;
        Vec3 place;
        const RailroadBuilding* station = nullptr;
        const Port* port = nullptr;
        bool isWarning = false;
        float redness = 0;
        Tween fading = {};
        KeptLabel<float> kept = {};
    };

    const Stop* Find(const Building& building) const;
    void WatchPort(Stop& stop, Port& port);
    Flow<> UpdateGeneratorBadge();
    void UpdateBackground(Stop& stop);
    bool AreAllResourcesUsed(const Building& building) const;
    float FillOf(const Stop& stop) const;
    void Draw(LabelFrame& frame, Stop& stop) const;

    Transport& transport_;
    const ConnectionsService& connections_;
    Picture train_, boat_;
    std::deque<Stop> stops_;
    Scope scope_;
};

}  // namespace mapwright
