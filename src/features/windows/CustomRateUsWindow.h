#pragma once
#include "shell/ui/Window.h"

namespace mapwright {

class Common;
class GameStateDataLayer;
class HintPopupService;
class LevelMapIconCache;
class RateUsManager;
class SaveService;
struct LevelData;

// Asks for one to five stars. Five lead to the store. Two to four offer the support page instead, even if the player
// then taps five. A player who leaves without a rating may be asked once more after the next start.
class CustomRateUsWindow : public Window {
public:
    struct Services {
        GameStateDataLayer& gameState;
        SaveService& saves;
        RateUsManager& rateUs;
        const Common& device;
        HintPopupService& hints;
        LevelMapIconCache& icons;
        const LevelData& level;
    };
    CustomRateUsWindow(Node& view, const Services& services);

protected:
    void OnFocus() override;
    void OnCloseClick() override { RateUsComplete(0); }

private:
    void ShowRate(int stars);
    void RateUsComplete(int rating);

    const Services services_;
    int currentRate_ = 0;
};

}  // namespace mapwright
