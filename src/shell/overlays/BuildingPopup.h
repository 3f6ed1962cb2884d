#pragma once
#include "engine/flow/Tween.h"
#include "services/audio/IAudioService.h"
#include "services/core/catalogues/ResourceSettingsProvider.h"
#include "shell/overlays/BuildingPopupInfo.h"
#include "shell/overlays/IPopupSection.h"
#include "shell/ui/HintPopupService.h"
#include "shell/ui/Hud.h"
#include "shell/ui/RewardedAds.h"

namespace mapwright {

class WorldSpaceUI;
struct RuntimeVariables;

// The map's only popup: what a building makes, needs, holds and earns, and the button that upgrades it. Its sections
// depend on the kind of building. While it is open it follows its building on the screen, and is kept up to date.
// Features add sections of their own (IPopupSection.h).
class BuildingPopup {
public:
    struct Services {
        UiHierarchyProvider& interface;
        const WorldSpaceUI& worldSpace;
        const PopupEconomy& economy;
        const ResourceSettingsProvider& resources;
        UpgradeBuildingCommand& upgrades;
        IAudioService& audio;
        RewardedAds& ads;
        HintPopupService& hints;
        const Hud& hud;
        const RuntimeVariables& thisRun;
    };
    explicit BuildingPopup(const Services& services);
    void SetSections(const std::vector<IPopupSection*>& sections);

    // False if there is nothing to say about the building.
    bool Open(Building& building);
    void Hide();
    const Building* Shown() const { return building_; }  // nullptr while it is closed
    Node& View() const { return *view_; }
    void Tick();
    void Redraw() { shown_.reset(); }  // with the next tick

    // Calls `reward` once an ad was watched or a ticket spent: for the building that is shown now, even if the popup
    // shows another one by then.
    void DoForAd(std::string_view placement, Node& button, std::function<void(Building&)> reward);
    std::string WatchSign() const { return services_.ads.Sign(); }

    Event<Building&> BlockedUpgradeClicked;  // the button leads to the item card that limits the building's level

private:
    struct Section {
        IPopupSection* source;
        PopupSectionLayout layout;
        Node* view = nullptr;  // while it shows
    };

    std::optional<BuildingPopupInfo> InfoOf(const Building& building) const;
    Section* FindAlone();
    void UpdateSections(const Section* alone);
    void Show(Section& section, Node& parent, int index);
    static void Hide(Section& section);
    void Place();
    void Fill(const BuildingPopupInfo& info);
    void FillTitle(const BuildingPopupInfo& info);
    void FillInputs(const std::vector<BuildingPopupInfo::Goods>& inputs);
    void FillProduction(const BuildingPopupInfo::Production& production);
    void FillStorage(const std::vector<BuildingPopupInfo::Goods>& storage);
    void FillCity(const BuildingPopupInfo::City& city, int level);
    void FillUpgrade(const BuildingPopupInfo::Upgrade& upgrade);
    void SetIcon(Node& parent, std::string_view name, ResourceId resource);
    void Upgrade(Building& building, UpgradePayment payment);
    Flow<> WatchAd(KeptText placement, Node& button, std::function<void(Building&)> reward);

    const Services services_;
    Node* view_;
    std::vector<Section> sections_;  // in their order
    Building* building_ = nullptr;
    std::optional<BuildingPopupInfo> shown_;
    std::vector<ResourceId> inputIcons_;  // that the rows show now
};

}  // namespace mapwright
