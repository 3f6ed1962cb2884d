#include "features/capture/machine/ui/CtRoyalMachineWindow.h"

#include "engine/device/Haptics.h"
#include "engine/widgets/Particles.h"
#include "features/capture/CaptureAnalyticsNames.h"
#include "features/capture/machine/ui/CtRoyalMachineLootWindow.h"
#include "features/capture/machine/ui/CtRoyalMachineScroll.h"
#include "features/capture/machine/ui/RoyalMachineLights.h"
#include "services/audio/IAudioService.h"
#include "services/core/catalogues/ResourceSettingsProvider.h"
#include "services/core/ids/ResourceIds.h"
#include "services/core/ids/SoundIds.h"
#include "shell/ui/ShopData.h"
#include "shell/ui/TouchShield.h"
#include "shell/ui/WindowKit.h"
#include "world/economy/WalletService.h"

namespace mapwright {
namespace {

using Mode = RoyalMachineRollMode;
using Lights = RoyalMachineLights;

constexpr HapticPreset SUCCESS_ROLL = HapticPreset::LightImpact, FAILED_ROLL = HapticPreset::SoftImpact,
                       ROLL_COMPLETED = HapticPreset::Success;
constexpr int slotsOfRoll = 30;
constexpr float secondsBetweenReels = 0.1f, secondsAfterReels = 0.3f, secondsOfReward = 0.7f, popSeconds = 0.3f;

bool IsTriple(const RoyalMachineSymbols& symbols) { return symbols[0] == symbols[1] && symbols[1] == symbols[2]; }

}  // namespace

void CtRoyalMachineWindow::OnShow() {
    selectedRollMode_ = Mode::X1;
    node.Find("Reward").SetActive(false);
    node.Find<Lights>("Lights").Play(Lights::Game::Glow);
    shown.Add(node.Find<Button>("X1").Clicked.Connect([this] { SelectMode(Mode::X1); }));
    shown.Add(node.Find<Button>("X3").Clicked.Connect([this] { SelectMode(Mode::X3); }));
    StartOnClick(shown, {&node.Find<Button>("Roll")}, [this] { return RollButtonClick(); });
    StartOnClick(shown, {&node.Find<Button>("Info")},
                 [this] { return services_.navigator.Show<CtRoyalMachineLootWindow>(selectedRollMode_); });
}

void CtRoyalMachineWindow::OnFocus() {
    services_.machine.TakeIncome();
    SelectMode(selectedRollMode_);
    auto* tokens = services_.wallet.TryGetStorage(CtConstants::Resource::ROYAL_MACHINE_TOKEN);
    focused.Add(tokens->AddedOrRemoved.Connect([this] { UpdateRollText(); }));
}

// --- Prices and top rewards

void CtRoyalMachineWindow::SelectMode(Mode mode) {
    selectedRollMode_ = mode;
    for (auto [button, own] : {std::pair("X1", Mode::X1), std::pair("X3", Mode::X3)})
        node.Find(button).Find("Arrows").SetActive(mode == own);
    SetTopRewardText();
    UpdateRollText();
}

void CtRoyalMachineWindow::UpdateRollText() {
    const Amount count = services_.wallet.GetAmount(CtConstants::Resource::ROYAL_MACHINE_TOKEN);
    const Amount price = services_.machine.PriceOf(selectedRollMode_);
    node.Find<Shape>("Roll").muted = count < price;
    node.Find<Text>("Roll/Price")
        .Set(count < price ? fmt::format("<color=#FF0000>{}</color>/{}", count, price)
                           : fmt::format("{}/{}", count, price));
}

void CtRoyalMachineWindow::SetTopRewardText() {
    const auto top = services_.machine.GetTopRewardData();
    for (auto [name, amount] : {std::pair<const char*, Amount>{"Coins", services_.machine.CoinsFor(top.Coins)},
                                {"Stars", top.Stars},
                                {"Crystals", top.Crystals},
                                {"Books", top.Books},
                                {"Cards", top.Cards}}) {
        node.Find(name).SetActive(amount > 0);
        node.Find(name).Find<Text>("Amount").Set(
            ToKFormat(MultiplySaturated(amount, RoyalMachine::TimesPaid(selectedRollMode_))));
    }
}

// --- A roll

Flow<> CtRoyalMachineWindow::RollButtonClick() {
    RoyalMachineRoll roll;
    if (const auto refusal = services_.machine.TryRoll(selectedRollMode_, roll); refusal.IsRefused()) {
        services_.haptics.Play(FAILED_ROLL);
        if (refusal == Refusal::NotEnoughCurrency)
            co_await services_.navigator.ShowWindow<IShopWindow>(
                ShopData{std::string(Constants::Analytics::WindowsName::ROYAL_MACHINE_WINDOW)});
        co_return;
    }
    co_await Roll(std::move(roll));
}

Flow<> CtRoyalMachineWindow::Roll(RoyalMachineRoll roll) {
    auto& lights = node.Find<Lights>("Lights");
    {
        const auto touches = CatchAllTouches(services_.interface);
        services_.haptics.Play(SUCCESS_ROLL);
        co_await PressRollButtonAnimation();
        services_.audio.Play(Constants::Sound::UI::CT_ROULETTE);
        lights.Play(Lights::Game::Run);
        co_await RollAnimation(roll.symbols);
        lights.Play(Lights::Game::Flash);
        if (IsTriple(roll.symbols)) node.Find<Particles>("Confetti").effect.Play();
        co_await Seconds(secondsAfterReels);
        if (Constants::UserResource::IsGlobalResource(roll.reward.Guid)) co_await RewardAnimation(roll.reward);
    }
    services_.haptics.Play(ROLL_COMPLETED);
    services_.rewards.ShowRewardScreen(std::move(roll.granted),
                                       RoyalMachine::Showing(node.Find("Reward").StagePoint()));
    lights.Play(Lights::Game::Glow);
}

Tween CtRoyalMachineWindow::PressRollButtonAnimation() {
    constexpr float half = 0.1f;
    auto& button = node.Find("Roll");
    auto& place = button.place;
    return Sequence()
        .Then(Animate(button, place.scale, {1, 0.95f}, half))
        .With(Animate(button, place.position, place.position - Vec2{0, 10}, half))
        .Then(Animate(button, place.scale, {1, 1}, half))
        .With(Animate(button, place.position, place.position, half));
}

Flow<> CtRoyalMachineWindow::RollAnimation(const RoyalMachineSymbols& symbols) {
    constexpr std::array reels{"Reel1/Symbols", "Reel2/Symbols", "Reel3/Symbols"};
    for (std::size_t i = 0; i < reels.size(); ++i) {
        shown.Start(node.Find<CtRoyalMachineScroll>(reels[i]).Roll(slotsOfRoll, symbols[i]));
        co_await Seconds(secondsBetweenReels);
    }
    co_await Seconds(CtRoyalMachineScroll::AnimationTime());
}

Flow<> CtRoyalMachineWindow::RewardAnimation(const RewardData& reward) {
    auto& badge = node.Find("Reward");
    badge.SetActive(true);
    badge.Find<Text>("Amount").Set(fmt::format("+{}", reward.Amount));
    badge.Find<Image>("Icon").Set(services_.resources.TryGetResourceType(reward.Guid)->icon);
    co_await Animate(badge, badge.place.scale, {}, {1, 1}, popSeconds);
    co_await Seconds(secondsOfReward);
    shown.Start(HideReward());
}

Flow<> CtRoyalMachineWindow::HideReward() {
    auto& badge = node.Find("Reward");
    co_await Animate(badge, badge.place.scale, {}, popSeconds);
    badge.SetActive(false);
}

}  // namespace mapwright
