#pragma once
#include "features/events/lost_treasures/LostTreasuresEvent.h"
#include "shell/ui/IDisableBuildingSound.h"
#include "shell/ui/Window.h"

namespace mapwright {

class GuideStatus;
class Navigator;

// The event's window: three pages side by side, of which one is in view, and a tab for each. A page is a node of the
// window's layout and is active while any of it can be seen, so its components need only `OnActivated` and the node's
// `ActiveScope`.
class LostTreasuresWindow : public Window, public IDisableBuildingSound {
public:
    LostTreasuresWindow(Node& view, LostTreasuresEvent& event, LostTreasuresInfo& info,
                        LostTreasuresAnalytics& analytics, const GuideStatus& guides, Navigator& navigator);

    // Slides to the page. A new slide stops a running one, whose page is then not reported as opened.
    void ShowPage(LostTreasuresPage page);

private:
    void OnShow() override;
    void OnFocus() override;
    LostTreasuresPage FirstPage() const;
    void Switch(LostTreasuresPage page, float seconds);
    Flow<> Slide(LostTreasuresPage page, float seconds);
    void Refresh();
    Flow<> ShowInfo();

    LostTreasuresEvent& event_;
    LostTreasuresInfo& info_;
    LostTreasuresAnalytics& analytics_;
    const GuideStatus& guides_;
    Navigator& navigator_;
    std::optional<LostTreasuresPage> page_;
    Scope slide_;
};

}  // namespace mapwright
