#include "features/level_features/boosters/ui/BoostButtonsController.h"

#include "engine/device/Haptics.h"
#include "features/level_features/LevelFeaturesAnalyticsNames.h"
#include "features/level_features/LevelFeaturesTexts.h"
#include "features/level_features/boosters/ui/X2EffectWorld.h"
#include "features/rewards/ui/WindowTaps.h"
#include "services/audio/IAudioService.h"
#include "services/core/ids/GuideNames.h"
#include "services/core/ids/ResourceIds.h"
#include "services/core/ids/SoundIds.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "services/wrapper/LocalizationManager.h"
#include "shell/ui/WindowKit.h"
#include "world/economy/GameplaySignals.h"

namespace mapwright {
namespace {

namespace Texts = Constants::Localization::Hud;

constexpr float lowTime = 5, loopTime = 0.5f;  // seconds
constexpr int loops = 10;

int ActivationsIn(const Booster& booster) {
    return RoundUp<int>(booster.LifeTime() / static_cast<float>(booster.Duration()));
}

}  // namespace

BoostButtonsController::BoostButtonsController(Node& owner, const Services& services)
    : Component(owner),
      services_(services),
      effect_(
          owner.GetStage().layouts.Build("X2Effect", services.interface.topHud, Birth::Inactive).Add<X2EffectWorld>()),
      speed_{services.boosters.SpeedBoost(),
             "Speed",
             Constants::AdsPlacements::DOUBLE_BOOSTER_REWARDED,
             Constants::Sound::UI::X2_SPEED,
             Texts::BOOST_SPEED,
             Texts::BOOST_SPEED_PARTICLE},
      income_{services.boosters.IncomeBoost(),
              "Extra",
              Constants::AdsPlacements::DOUBLE_EXTRA_BOOSTER_REWARDED,
              Constants::Sound::UI::X2_PROFIT,
              Texts::BOOST_INCOME,
              Texts::BOOST_INCOME_PARTICLE} {}

void BoostButtonsController::Initialize() {
    auto& scope = node.LifeScope();
    for (auto* side : {&speed_, &income_}) {
        side->activationCount = ActivationsIn(side->booster);
        side->color = BarOf(*side).Get<RoundedProgressBar>().filling.fill;
        StartOnClick(scope, {&ButtonOf(*side).Get<Button>()}, [this, side] { return Activate(*side); });
        UpdateBoosterVisual(*side);
    }
    scope.Add(services_.boosters.OnBoosterEnabled.Connect(
        [this](const Booster& booster) { StartBooster(booster.Kind() == BoosterKind::Speed ? speed_ : income_); }));
    scope.Add(services_.boosters.CountedDown.Connect(
        [this](const Booster& booster) { OnSecondPassed(booster.Kind() == BoosterKind::Speed ? speed_ : income_); }));
    scope.Add(services_.boosters.OnUpdateItems.Connect([this] { SetBoostText(); }));
    scope.Add(services_.ads.OnSignChanged([this] { SetBoostText(); }));
    scope.Add(services_.guides.Changed.Connect([this] { SetBoostText(); }));
    scope.Add(services_.localization.LanguageChanged.Connect([this] { SetBoostText(); }));
    OfferButton(speed_);
    SetBoostText();
}

Node& BoostButtonsController::ButtonOf(const Side& side) const { return node.Find(fmt::format("{}Button", side.name)); }

Node& BoostButtonsController::BarOf(const Side& side) const { return node.Find(fmt::format("{}Bar", side.name)); }

Flow<> BoostButtonsController::Activate(Side& side) {
    const bool isSpeed = &side == &speed_;
    if (!(isSpeed && IsFree()) && !co_await services_.ads.Show(side.placement, ButtonOf(side))) co_return;
    if (!isSpeed) co_return services_.boosters.ClickIncomeBoostButton();
    services_.boosters.ClickSpeedButton();
    services_.signals.Get<X2BoostActivateSignal>().Raise({});
}

void BoostButtonsController::StartBooster(Side& side) {
    if (side.activationCount < services_.boosters.BoosterMaxCount()) ++side.activationCount;
    services_.audio.Play(side.sound);
    services_.haptics.Play(HapticPreset::SoftImpact);
    effect_.PlayEffect(ToFixedText(side.booster.Multiplier(), 1), Localized(side.effectKey),
                       ButtonOf(side).Find<Image>("Icon").picture);
    OfferButtonAfter(side);
    EndPulse(side);
    UpdateBoosterVisual(side);
    Punch(BarOf(side), BarOf(side).drawnScale, 0.12f, 0.3f, 3);
}

void BoostButtonsController::OnSecondPassed(Side& side) {
    UpdateBoosterVisual(side);
    if (side.booster.LifeTime() < lowTime && !side.isLowTimeActive) StartPulse(side);
    if (!side.booster.IsBoostActive()) {
        EndPulse(side);
        &side == &speed_ ? OfferButton(speed_) : UpdateState();
    }
    if (!node.Find("AllOpen").SwitchedOn()) return;
    if (!income_.booster.IsMaxLifeTime())
        OfferButtonAfter(income_);
    else if (!speed_.booster.IsMaxLifeTime())
        OfferButtonAfter(speed_);
}

bool BoostButtonsController::IsFree() const { return !services_.guides.IsGuideComplete(X2_BOOST_GUIDE); }

void BoostButtonsController::SetBoostText() {
    const bool isOffered = IsFree() && !services_.boosters.IsActiveSpeedBoost();  // only a speed boost is ever free
    const auto sign = isOffered ? std::string(Constants::Icons::FREE_ADS) : services_.ads.Sign();
    for (auto* side : {&speed_, &income_}) {
        auto& button = ButtonOf(*side);
        button.Find<Text>("WorkingHours").Set(ToTimeWithWords(side->booster.Duration()));
        button.Find<Text>("Multiplier")
            .Set(fmt::format("<size=150%>{}</size> <voffset=0.2em>{}", sign,
                             Localized(side->labelKey, {ToFixedText(side->booster.Multiplier(), 1)})));
    }
}

void BoostButtonsController::OfferButton(const Side& side) {
    services_.ads.TrackOffer(side.placement);
    UpdateState();
    for (auto* each : {&speed_, &income_})
        ButtonOf(*each).SetActive(each == &side && !services_.boosters.IsAllBoostMaxTime());
    node.LifeScope().Start(IgnoreHastyTaps(node));  // this button may have replaced the other one under the finger
}

// Offers the other booster, unless that is full.
void BoostButtonsController::OfferButtonAfter(const Side& side) {
    SetBoostText();
    const auto& other = &side == &speed_ ? income_ : speed_;
    if (!other.booster.IsMaxLifeTime() || (&side == &speed_ && IsFree())) return OfferButton(other);
    side.booster.IsMaxLifeTime() ? UpdateState() : OfferButton(side);
}

void BoostButtonsController::UpdateState() {
    const bool isAllFull = services_.boosters.IsAllBoostMaxTime();
    node.Find("AllOpen").SetActive(isAllFull);
    for (auto* side : {&speed_, &income_}) {
        BarOf(*side).SetActive(side->booster.IsBoostActive());
        if (!side->booster.IsBoostActive()) side->activationCount = 0;
        if (isAllFull) ButtonOf(*side).SetActive(false);
    }
}

// A full bar stands for the time of all counted activations.
void BoostButtonsController::UpdateBoosterVisual(const Side& side) {
    const float bought = static_cast<float>(side.booster.Duration()) * static_cast<float>(side.activationCount);
    auto& bar = BarOf(side).Get<RoundedProgressBar>();
    bar.SetFillAmount(bought > 0 ? side.booster.LifeTime() / bought : 0, Fill::AtOnce);
    bar.SetText(ToTimeWithWords(Truncate(side.booster.LifeTime())));
}

void BoostButtonsController::StartPulse(Side& side) {
    auto& bar = BarOf(side).Get<RoundedProgressBar>();
    side.isLowTimeActive = true;
    side.pulse = Animate(bar, bar.filling.fill, Color{1, 0, 0, 1}, loopTime,
                         {.ease = Ease::InSine, .cycles = loops, .repeat = Repeat::BackAndForth});
}

void BoostButtonsController::EndPulse(Side& side) {
    side.isLowTimeActive = false;
    side.pulse.Stop();
    BarOf(side).Get<RoundedProgressBar>().filling.fill = side.color;
}

}  // namespace mapwright
