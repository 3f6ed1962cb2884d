#include "shell/ui/AdsBannerController.h"

#include "world/economy/AdsService.h"
#include "world/levels/FinishLevelCommand.h"

namespace mapwright {

AdsBannerController::AdsBannerController(Navigator& navigator, IAdsManager& ads, AdsService& service,
                                         FinishLevelCommand* finishLevel, Scope& scene)
    : navigator_(navigator), ads_(ads), ending_(scope_.Ended().Connect([this] { Hide(); })) {
    scope_.EndWith(scene);
    scope_.Add(navigator.WindowOpen.Connect([this] { Hide(); }));
    scope_.Add(navigator.WindowClose.Connect([this] { ShowSoon(); }));
    scope_.Add(service.AdsSwitched.Connect([this] {
        if (navigator_.IsAnyWindowOpened()) Hide();
    }));
    if (finishLevel) scope_.Add(finishLevel->LevelFinished.Connect([this] { scope_.End(); }));
}

void AdsBannerController::Hide() {
    pending_ = Scope();
    ads_.HideBanner();
}

void AdsBannerController::ShowSoon() {
    if (scope_.HasEnded() || navigator_.IsAnyWindowOpened()) return;
    pending_ = Scope();
    pending_.Start(ShowBannerWithDelay());
}

Flow<> AdsBannerController::ShowBannerWithDelay() {
    co_await Seconds(0.5f);
    ads_.ShowBanner();
}

}  // namespace mapwright
