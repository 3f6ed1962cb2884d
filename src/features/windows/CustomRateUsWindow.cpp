#include "features/windows/CustomRateUsWindow.h"

#include "features/windows/WindowsTexts.h"
#include "features/windows/level_map/LevelMapIconCache.h"
#include "services/core/catalogues/LevelsSettings.h"
#include "services/persistence/GameStateDataLayer.h"
#include "services/persistence/SaveService.h"
#include "services/wrapper/DeviceData.h"
#include "services/wrapper/RateUsManager.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {
namespace {

constexpr int mostStars = 5, fewestStarsForStore = 4, closingsThatAnswer = 2;

}  // namespace

CustomRateUsWindow::CustomRateUsWindow(Node& view, const Services& services) : Window(view), services_(services) {
    node.Find<IslandPicture>("Island").island = services.icons.GetOrLoadIcon(services.level.name);
}

void CustomRateUsWindow::OnFocus() {
    FillList(node.Find("Star"), std::views::iota(1, mostStars + 1), [this](Node& star, int stars) {
        star.LifeScope().Add(star.Get<Button>().Clicked.Connect([this, stars] { ShowRate(stars); }));
    });
    ShowRate(0);

    auto& rate = node.Find<Button>("Rate");
    focused.Add(rate.Clicked.Connect([this, &rate] {
        if (currentRate_ < fewestStarsForStore) return;
        if (!services_.rateUs.OpenAndroidMarket())
            services_.hints.Show(Constants::Localization::Hint::PAGE_NOT_AVAILABLE, rate.node);
        RateUsComplete(currentRate_);
    }));
    auto& apply = node.Find<Button>("ApplyConsent");
    focused.Add(apply.Clicked.Connect([this, &apply] {
        if (!services_.device.OpenSupportPage())
            services_.hints.Show(Constants::Localization::Hint::PAGE_NOT_AVAILABLE, apply.node);
        RateUsComplete(currentRate_);
    }));
    focused.Add(node.Find<Button>("DeclineConsent").Clicked.Connect([this] { RateUsComplete(currentRate_); }));
}

void CustomRateUsWindow::ShowRate(int stars) {
    currentRate_ = stars;
    node.Find("Rate").interactable = stars >= fewestStarsForStore;
    if (stars < mostStars) {
        node.Find("RateGroup").SetActive(stars <= 1);
        node.Find("ConsentGroup").SetActive(stars > 1);
    }
    auto& row = RowList::Of(node.Find("Star"));
    for (int index = 0; index < row.Count(); ++index) {
        auto& lit = row.At(index).Find("Enabled");
        if (index < stars && !lit.SwitchedOn())
            Animate(lit, lit.place.scale, {0.4f, 0.4f}, {1, 1}, 0.2f + 0.04f * static_cast<float>(index),
                    {.ease = Ease::OutBack});
        lit.SetActive(index < stars);
    }
}

void CustomRateUsWindow::RateUsComplete(int rating) {
    const bool hasAnswered = rating > 0 || ++services_.gameState.notes->closedRateUsCount >= closingsThatAnswer;
    if (hasAnswered) services_.gameState->isRateUsShown = true;
    services_.saves.Commit();
    services_.rateUs.ShowCustomRateUs(rating);
    Close();
}

}  // namespace mapwright
