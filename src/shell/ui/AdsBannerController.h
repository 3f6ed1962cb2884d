#pragma once
#include "services/wrapper/IAdsManager.h"
#include "shell/ui/Navigator.h"

namespace mapwright {

class AdsService;
class FinishLevelCommand;

// The banner gives way to windows and to the console, and comes back a moment after the last of them. Once the level or
// the scene is over it stays away.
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
