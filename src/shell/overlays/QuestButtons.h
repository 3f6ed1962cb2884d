#pragma once
#include "shell/overlays/BuildingPopup.h"
#include "shell/ui/FlyResourceController.h"

namespace mapwright {

// In the popup of a fulfilled quest: take its awards, or twice as much for an ad.
class QuestButtons : public IPopupSection {
public:
    QuestButtons(BuildingPopup& popup, WorldSpaceUI& worldSpace, IAudioService& audio, FlyResourceController& flights,
                 MapQuestsFeature* quests)
        : popup_(popup), worldSpace_(worldSpace), audio_(audio), flights_(flights), quests_(quests) {}

    PopupSectionLayout Layout() const override { return {"Overlays/QuestButtons", PopupPlace::Buttons}; }
    bool IsShownFor(const Building& building) const override;
    void Show(Node& view, Building& building, Scope& shown) override;

private:
    void Collect(const Building& quest, QuestAwards awards);

    BuildingPopup& popup_;
    WorldSpaceUI& worldSpace_;
    IAudioService& audio_;
    FlyResourceController& flights_;
    MapQuestsFeature* quests_;  // nullptr on a map without them
};

}  // namespace mapwright
