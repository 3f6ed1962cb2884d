#pragma once
#include "engine/flow/Tween.h"
#include "engine/nodes/Node.h"
#include "services/audio/IAudioService.h"
#include "services/core/catalogues/ResourceSettingsProvider.h"
#include "shell/overlays/BuildingPopupInfo.h"
#include "shell/ui/HintPopupService.h"
#include "world/economy/AdsService.h"

namespace mapwright {

class WorldSpaceUI;

// The one popup of a map: what a building makes, needs, holds and earns, and the button that upgrades it. Its sections
// come and go with the kind of building. While it is open it follows its building, and says what is true now.
class BuildingPopup : public Component {
public:
    BuildingPopup(Node& node, WorldSpaceUI& worldSpace, const PopupEconomy& economy,
                  const ResourceSettingsProvider& resources, UpgradeBuildingCommand& upgrades, IAudioService& audio,
                  const WalletService& wallet, MapQuestsFeature* quests, AdsService* ads, HintPopupService* hints);

    // False for a building that has nothing to say.
    bool Open(Building& building);
    void Hide();
    const Building* Shown() const { return building_; }  // nullptr while it is closed
    Node& View() const { return *view_; }

private:
    void Update();
    void Place();
    void Fill(const BuildingPopupInfo& info);
    void FillTitle(const BuildingPopupInfo& info);
    void FillInputs(const std::vector<BuildingPopupInfo::Goods>& inputs);
    void FillProduction(const BuildingPopupInfo::Production& production);
    void FillStorage(const std::vector<BuildingPopupInfo::Goods>& storage);
    void FillCity(const BuildingPopupInfo::City& city, int level);
    void FillUpgrade(const BuildingPopupInfo::Upgrade& upgrade);
    void FillQuest(const BuildingPopupInfo::Quest& quest);
    void SetIcon(Node& parent, std::string_view name, ResourceId resource);
    void Upgrade(Building& building, UpgradePayment payment);
    void Collect(const Building& quest, QuestAwards awards);
    Flow<> DoForAd(std::string_view placement, std::string_view button, std::function<void(Building&)> reward);
    void ShowHint(std::string_view key, std::string_view button) const;
    std::string WatchSign() const;  // of an ad, or of the ticket that spares it

    WorldSpaceUI& worldSpace_;
    const PopupEconomy& economy_;
    const ResourceSettingsProvider& resources_;
    UpgradeBuildingCommand& upgrades_;
    IAudioService& audio_;
    const WalletService& wallet_;
    MapQuestsFeature* quests_;
    AdsService* ads_;
    HintPopupService* hints_;
    Node* view_;
    Building* building_ = nullptr;
    std::optional<BuildingPopupInfo> shown_;
};

}  // namespace mapwright
