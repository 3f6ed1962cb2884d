#pragma once
#include <unordered_map>

#include "services/core/catalogues/ResourceSettingsProvider.h"
#include "shell/view/IMapLayer.h"
#include "world/connections/ConnectionsService.h"
#include "world/connections/MapConnectionInput.h"

namespace mapwright {

struct KwoWrapperGameConfig;

// Shows the lines between buildings, the one that is being drawn, and the goods on their way.
class ConnectionsView : public IMapLayer {
public:
    ConnectionsView(const ConnectionsService& connections, const MapConnectionInput& connectionInput,
                    const DragCamera& camera, const ResourceSettingsProvider& resources, Pictures& pictures,
                    const KwoWrapperGameConfig& config);

    void AddTo(const MapFrame& frame) override;

private:
    void AddLine(const MapFrame& frame, const MapConnection& connection) const;
    void AddArrow(const MapFrame& frame, const MapConnection& connection, Color inside) const;
    static void AddRefused(const MapFrame& frame, const MapConnectionInput::RefusedLine& line);
    void AddBroken(const MapFrame& frame, const MapConnectionInput::BrokenLine& line) const;
    void AddFlying(const MapFrame& frame, const FlyingResource& flying);

    const ConnectionsService& connections_;
    const MapConnectionInput& connectionInput_;
    const DragCamera& camera_;
    const ResourceSettingsProvider& resources_;
    Pictures& pictures_;
    const KwoWrapperGameConfig& config_;
    Picture disc_;
    std::unordered_map<ResourceId, Picture> icons_;
};

}  // namespace mapwright
