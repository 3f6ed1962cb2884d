#pragma once
#include "features/hub/advisors/HubMinistryService.h"
#include "shell/overlays/IPopupSection.h"

namespace mapwright {

class GuideStatus;
class HubDoors;
class Navigator;

// The button for the advisor in the popup of a city, or of a factory from the third step of its chain on. It shows who
// works there, and by how much the advisor multiplies the building's sales. A tap opens the map's window for choosing
// another advisor. Lessons find the button as the anchor "popup_advisor".
class PopupAdvisorButton : public IPopupSection {
public:
    PopupAdvisorButton(AdvisorRoster& roster, Navigator& navigator, Scope& scene)
        : roster_(roster), navigator_(navigator), scene_(scene) {}

    PopupSectionLayout Layout() const override { return {"PopupAdvisorButton", PopupPlace::Facts}; }
    bool IsShownFor(const Building& building) const override;
    void Show(Node& view, Building& building, Scope& shown) override;
    void Update(Node& view, const Building& building) override;

private:
    AdvisorRoster& roster_;
    Navigator& navigator_;
    Scope& scene_;
};

// The last of the popup's shortcuts: shows the ministry for this kind of building, and what its advisor adds. A tap
// leads to the town hall.
class PopupMinistryButton : public IPopupSection {
public:
    PopupMinistryButton(HubMinistryService& ministries, HubAdvisorFeature& advisors, const AdvisorRoster& roster,
                        const GuideStatus& guides, HubDoors& doors, Scope& scene)
        : ministries_(ministries),
          advisors_(advisors),
          roster_(roster),
          guides_(guides),
          doors_(doors),
          scene_(scene) {}

    PopupSectionLayout Layout() const override { return {"PopupMinistryButton", PopupPlace::Shortcuts, 2}; }
    bool IsShownFor(const Building& building) const override;
    void Show(Node& view, Building& building, Scope& shown) override;
    void Update(Node& view, const Building& building) override;

private:
    bool CanBeImproved(const HubMinistrySettingsData& ministry) const;

    HubMinistryService& ministries_;
    HubAdvisorFeature& advisors_;
    const AdvisorRoster& roster_;
    const GuideStatus& guides_;
    HubDoors& doors_;
    Scope& scene_;
};

}  // namespace mapwright
