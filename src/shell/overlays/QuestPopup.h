#pragma once
#include "engine/device/Haptics.h"
#include "shell/overlays/BuildingPopup.h"
#include "shell/ui/FlyResourceController.h"

namespace mapwright {

// The part of a quest's popup below the goods that it asks for: the reward and, once all goods have arrived, the
// buttons to collect it, or to collect it twice for an ad.
class QuestPopup : public IPopupSection {
public:
    struct Services {
        BuildingPopup& popup;
        WorldSpaceUI& worldSpace;
        FlyResourceController& flights;
        IAudioService& audio;
        Haptics& haptics;
        RewardedAds& ads;
        const ResourceSettingsProvider& resources;
        MapQuestsFeature* quests;  // nullptr on a map without quests
    };
    explicit QuestPopup(const Services& services) : services_(services) {}

    PopupSectionLayout Layout() const override { return {"Overlays/QuestPopup", PopupPlace::Buttons}; }
    bool IsShownFor(const Building& building) const override;
    void Show(Node& view, Building& building, Scope& shown) override;
    void Update(Node& view, const Building& building) override;

private:
    enum class State { InProgress, Completed };

    std::string RewardButtonText() const;
    void OnUpgradeClick(const Quest& quest, QuestAwards awards, Node& button);
    void Collect(const Quest& quest, QuestAwards awards);

    const Services services_;
    State state_ = State::InProgress;
};

}  // namespace mapwright
