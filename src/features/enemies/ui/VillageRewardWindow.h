#pragma once
#include "features/enemies/MapEnemySettings.h"
#include "features/enemies/VillageRewardGivers.h"
#include "shell/ui/Window.h"

namespace mapwright {

class Anchors;
class FlyResourceController;
class FreeScreen;
class Navigator;

// Shows what a village has given. The player already has it; when they close the window, it flies to where it belongs.
class VillageRewardWindow : public Window {
public:
    VillageRewardWindow(Node& view, const MapEnemySettings& settings, FlyResourceController& flights, Anchors& anchors)
        : Window(view), settings_(settings), flights_(flights), anchors_(anchors) {}

    void SetData(const VillageGift& gift) { gift_ = gift; }
    static VillageGift Sample() { return {VillageRewardType::Defender, 3, 20}; }

private:
    void OnShow() override;
    void OnFocus() override;
    void OnCloseClick() override { Claim(); }
    void Fill(std::string_view nameKey, std::string_view descriptionKey, const std::string& icon,
              const std::string& amount);
    void Claim();

    const MapEnemySettings& settings_;
    FlyResourceController& flights_;
    Anchors& anchors_;
    VillageGift gift_;
};

// Opens the window for each gift, one after the other.
class VillageRewardInvoker {
public:
    VillageRewardInvoker(VillageRewardGivers& givers, Navigator& navigator, FreeScreen& screen, Scope& scene);

private:
    Flow<> Show(VillageGift gift, RunningFlow before);

    Navigator& navigator_;
    FreeScreen& screen_;
    RunningFlow last_;
};

}  // namespace mapwright
