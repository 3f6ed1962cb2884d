#include "features/transport/ui/RailroadStationGuideWindow.h"

#include "services/query/Query.h"
#include "shell/ui/ExplanationButtons.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {

void RailroadStationGuideWindow::OnFocus() {
    focused.Add(node.Find<Button>("Ok").Clicked.Connect([this] { Close(); }));
    StartCloseButtonAnimations(node);
    if (auto* producer = FindProducer()) FillInfo(producer->generator->out->Resource());
}

const Building* RailroadStationGuideWindow::FindProducer() const {
    auto* station = buildings_.TryGetBuilding(data_.hex);
    if (!station || station->Type() != BuildingTypes::RailroadStation) return nullptr;
    const int sector = map_.At(data_.hex).sector;
    return From(buildings_.All()).FirstOrDefault([&](const Building& building) {
        return IsProducer(building.Type()) && map_.At(building.hex).sector == sector;
    });
}

void RailroadStationGuideWindow::FillInfo(ResourceId goods) {
    auto* maker = kinds_.GetDataByResource(goods);
    auto* type = resources_.TryGetResourceType(goods);
    if (!maker || !type) return;
    node.Find<Image>("BuildingImage").Set(maker->buildingImage);
    for (auto* name : {"OutResourceImage", "InResourceImage"}) node.Find<Image>(name).Set(type->icon);
}

}  // namespace mapwright
