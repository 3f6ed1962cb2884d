#pragma once
#include "services/core/catalogues/BuildingSettingProvider.h"
#include "services/core/catalogues/ResourceSettingsProvider.h"
#include "shell/ui/Window.h"
#include "world/economy/Buildings.h"

namespace mapwright {

// Explains what a skip ticket is good for.
class SkipTicketDescriptionWindow : public Window {
public:
    explicit SkipTicketDescriptionWindow(Node& view) : Window(view) {}

    void SetData(std::string description) { description_ = std::move(description); }
    static std::string Sample();

protected:
    void OnFocus() override;

private:
    std::string description_;
};

// Explains a factory with two inputs: which buildings make the inputs, and what the factory turns them into.
class TwoResourcesBuildingDescriptionWindow : public Window {
public:
    struct Data {
        Hex hex;  // of the factory
    };

    TwoResourcesBuildingDescriptionWindow(Node& view, const Buildings& buildings, const BuildingSettingProvider& kinds,
                                          const ResourceSettingsProvider& resources)
        : Window(view), buildings_(buildings), kinds_(kinds), resources_(resources) {}

    void SetData(Data data) { data_ = data; }
    static Data Sample() { return {}; }

protected:
    void OnFocus() override;

private:
    void FillInfo(std::string_view place, const BuildingsSettings::BuildingData* maker, ResourceId goods);

    const Buildings& buildings_;
    const BuildingSettingProvider& kinds_;
    const ResourceSettingsProvider& resources_;
    Data data_;
};

}  // namespace mapwright
