#include "features/tutorials/ui/DescriptionWindows.h"

#include "shell/ui/ExplanationButtons.h"
#include "shell/ui/WindowKit.h"
#include "world/economy/EconomyTexts.h"

namespace mapwright {

std::string SkipTicketDescriptionWindow::Sample() {
    return Localized(Constants::Localization::Shop::SKIP_TICKET_DESCRIPTION, {"", ""});
}

void SkipTicketDescriptionWindow::OnFocus() {
    focused.Add(node.Find<Button>("Ok").Clicked.Connect([this] { Close(); }));
    node.Find<Text>("DescriptionLabel").Set(description_);
}

void TwoResourcesBuildingDescriptionWindow::OnFocus() {
    focused.Add(node.Find<Button>("Ok").Clicked.Connect([this] { Close(); }));
    StartCloseButtonAnimations(node);
    const auto* factory = buildings_.TryGetBuilding(data_.hex);
    if (!factory || !factory->generator || factory->generator->in.size() != 2) return;

    const auto first = factory->generator->in.front().storage->Resource();
    const auto second = factory->generator->in.back().storage->Resource();
    FillInfo("First", kinds_.GetDataByResource(first), first);
    FillInfo("Second", kinds_.GetDataByResource(second), second);
    FillInfo("Main", factory->data, factory->generator->out->Resource());
}

void TwoResourcesBuildingDescriptionWindow::FillInfo(std::string_view place,
                                                     const BuildingsSettings::BuildingData* maker, ResourceId goods) {
    const auto show = [&](std::string_view what, std::string_view picture) {
        auto& image = node.Find<Image>(fmt::format("{}{}", place, what));
        image.node.SetActive(!picture.empty());
        if (!picture.empty()) image.Set(picture);
    };
    const auto* type = resources_.TryGetResourceType(goods);
    show("Building", maker ? maker->buildingImage : "");
    show("Resource", type ? type->icon : "");
}

}  // namespace mapwright
