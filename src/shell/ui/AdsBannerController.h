#pragma once
#include "services/wrapper/IAdsManager.h"
#include "shell/ui/Navigator.h"

namespace mapwright {

class AdsService;
class FinishLevelCommand;

// Hides the banner when a window or the console opens. A moment after one closes, shows it again unless a window is
// still open. Once the level or the scene is over, the banner stays hidden.
class AdsBannerController {
public:
    AdsBannerController(Navigator& navigator, IAdsManager& ads, AdsService& service, FinishLevelCommand* finishLevel,
                        Scope& scene);

    void OnConsoleOpened() { Hide(); }
    void OnConsoleClosed() { ShowSoon(); }

private:
    void Hide();
    void ShowSoon();
    Flow<> ShowBannerWithDelay();

    Navigator& navigator_;
    IAdsManager& ads_;
    Scope scope_, pending_;
    Connection ending_;
};

}  // namespace mapwright
