#pragma once
#include "features/enemies/CityDefenderInfo.h"
#include "shell/overlays/IPopupSection.h"

namespace mapwright {

class RuntimeFeaturesComposer;

// Shows a city's defenders in its popup, and how many more its next level brings.
class CityDefenderSection : public IPopupSection {
public:
    CityDefenderSection(const CityDefenderInfo& defenders, const RuntimeFeaturesComposer& features)
        : defenders_(defenders), features_(features) {}

    PopupSectionLayout Layout() const override { return {"CityDefenders", PopupPlace::Facts, -1}; }
    bool IsShownFor(const Building& building) const override;
    void Show(Node&, Building&, Scope&) override {}
    void Update(Node& view, const Building& city) override;

private:
    const CityDefenderInfo& defenders_;
    const RuntimeFeaturesComposer& features_;
};

}  // namespace mapwright
