#pragma once
#include "services/core/catalogues/BuildingSettingProvider.h"
#include "services/core/catalogues/ResourceSettingsProvider.h"
#include "shell/ui/Window.h"
#include "world/economy/Buildings.h"

namespace mapwright {

// Explains the first station that the player finds, with the goods of a producer in its sector as an example.
class RailroadStationGuideWindow : public Window {
public:
    struct Data {
        Hex hex;  // of the station
    };

    RailroadStationGuideWindow(Node& view, const Map& map, const Buildings& buildings,
                               const BuildingSettingProvider& kinds, const ResourceSettingsProvider& resources)
        : Window(view), map_(map), buildings_(buildings), kinds_(kinds), resources_(resources) {}

    void SetData(Data data) { data_ = data; }
    static Data Sample() { return {}; }

protected:
    void OnFocus() override;

private:
    const Building* FindProducer() const;
    void FillInfo(ResourceId goods);

    const Map& map_;
    const Buildings& buildings_;
    const BuildingSettingProvider& kinds_;
    const ResourceSettingsProvider& resources_;
    Data data_;
};

}  // namespace mapwright
