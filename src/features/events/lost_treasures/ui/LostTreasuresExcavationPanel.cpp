#include "features/events/lost_treasures/ui/LostTreasuresExcavationPanel.h"

#include <numbers>

#include "engine/base/Random.h"
#include "engine/device/Haptics.h"
#include "engine/widgets/Particles.h"

#include "features/events/lost_treasures/LostTreasuresTexts.h"
#include "features/events/lost_treasures/LtRuntimeVariables.h"
#include "services/audio/IAudioService.h"
#include "services/core/catalogues/ColorSettings.h"
#include "services/core/ids/SoundIds.h"
#include "shell/ui/FlyResourceController.h"
#include "shell/ui/HudNames.h"
#include "shell/ui/UiExtensions.h"
#include "shell/ui/WindowKit.h"
#include "world/economy/WalletService.h"

namespace mapwright {
namespace {

constexpr std::string_view LT_DEBUG_TEMPLATE =
    "\u0421urrent pass index: <color=#0044FF>{}</color>\nCurrent pass stage index: <color=#00FF0F>{}</color>\nStones "
    "opened: <color=#FF1D00>{}</color>";
constexpr float secondsAfterTopReward = 1.5f;

// The shuffle as a function of time. The stones draw together, whirl on a board that tips over, vanish in its middle
// and fly back to their places.
constexpr float shuffleSeconds = 2.45f;

float PartOf(float seconds, float from, float to, Ease ease) {
    return Easing(ease)(std::clamp((seconds - from) / (to - from), 0.f, 1.f));
}

Vec2 ShufflePosition(Vec2 home, float seconds) {
    constexpr float gathered = 0.62f, tipped = 0.5f;  // the cosine of 60 degrees
    if (seconds >= 2.2f) return home * PartOf(seconds, 2.2f, shuffleSeconds, Ease::OutBack);
    const float turns = PartOf(seconds, 0, 0.5f, Ease::InSine) + 0.5f * PartOf(seconds, 0.5f, 1.5f, Ease::OutSine);
    const float reach = std::lerp(1.f, gathered, PartOf(seconds, 0, 0.5f, Ease::OutQuad)) *
                        (1 - PartOf(seconds, 1, 1.66f, Ease::OutQuad));
    const float angle = turns * 2 * std::numbers::pi_v<float>;
    const Vec2 turned{home.x * std::cos(angle) - home.y * std::sin(angle),
                      home.x * std::sin(angle) + home.y * std::cos(angle)};
    return Vec2{turned.x, turned.y * std::lerp(1.f, tipped, PartOf(seconds, 0, 0.5f, Ease::InSine))} * reach;
}

void ShowPrice(Text& label, Amount price, bool canPay, std::string_view sign = {}) {
    if (price > 0)
        label.Set(sign.empty() ? std::to_string(price) : fmt::format("{} {}", price, sign));
    else
        label.SetKey(Constants::Localization::LostTreasures::REWARD_FREE);
    label.style.color = canPay ? ColorSettings::enoughResourcesColor : ColorSettings::insufficientResourcesColor;
}

}  // namespace

LostTreasuresExcavationPanel::LostTreasuresExcavationPanel(Node& owner, const Services& services)
    : Component(owner),
      services_(services),
      pickaxes_(*services.wallet.TryGetStorage(Constants::UserResource::LostTreasures::PICKAXE)) {}

// --- The board

void LostTreasuresExcavationPanel::OnActivated() {
    if (stones_.empty()) FindStones();
    Enter(NeedToPlayShuffleAnimation() ? State::Preview : State::Ready);
    SetupStones();
    auto& scope = node.ActiveScope();
    scope.Add(pickaxes_.AddedOrRemoved.Connect([this] { ShowPrices(); }));
    scope.Add(services_.excavation.StageChanged.Connect([this] {
        if (!IsOpeningStone()) SetupStones();
    }));
    scope.Start(Play());
}

// Only a board that is ready takes touches.
void LostTreasuresExcavationPanel::Enter(State state) {
    state_ = state;
    node.Find("Controls").catchesTouches = state == State::Ready;
    node.Find("Costs").SetActive(state != State::Preview);
    node.Find("TapToShuffle").SetActive(state == State::Preview);
}

void LostTreasuresExcavationPanel::FindStones() {
    node.Find("Board").ForEach<ExcavationStone>([this](ExcavationStone& stone) {
        const int index = static_cast<int>(stones_.size());
        stones_.push_back({&stone, stone.node.place.position});
        stone.node.LifeScope().Add(stone.node.Get<Button>().Clicked.Connect([this, index] { OnStoneClicked(index); }));
    });
}

std::span<LostTreasuresExcavationPanel::PlacedStone> LostTreasuresExcavationPanel::Stones() {
    return std::span(stones_).first(std::min(stones_.size(), services_.excavation.RewardsData().size()));
}

void LostTreasuresExcavationPanel::SetupStones() {
    for (auto& stone : stones_) stone.view->node.SetActive(false);
    int index = 0;
    for (auto& [view, home] : Stones()) {
        Tween::StopAllOf(view->node);
        view->node.SetActive(true);
        view->node.place.position = home;
        const auto claimed = services_.excavation.ClaimedRewards().find(index++);
        if (claimed != services_.excavation.ClaimedRewards().end())
            view->ShowOpened(claimed->second);
        else
            view->ShowClosed();
    }
    ShowPrices();
    UpdateDebugPanel();
}

// While a stone is being opened, the numbers stay as they were.
void LostTreasuresExcavationPanel::ShowPrices() {
    if (IsOpeningStone()) return;
    const Amount price = services_.excavation.CurrentOpenPrice(), resetPrice = services_.excavation.CurrentResetPrice();
    ShowPrice(node.Find<Text>("Price/Amount"), price, pickaxes_.Count() >= price);
    ShowPrice(node.Find<Text>("Reset/Amount"), resetPrice, pickaxes_.Count() >= resetPrice,
              Constants::Icons::GetIconForResource(pickaxes_.Resource()));
    node.Find<Text>("Multiplier/Value").Set(fmt::format("x{}", services_.excavation.CurrentMultiplier()));
}

void LostTreasuresExcavationPanel::UpdateDebugPanel() {
    auto& label = node.Find<Text>("Debug");
    label.node.SetActive(services_.runtime.IsDebugEnabled);
    label.Set(fmt::format(LT_DEBUG_TEMPLATE, services_.excavation.CurrentPassIndex(),
                          services_.excavation.CurrentStageIndex(), services_.excavation.CurrentRewardIndex()));
}

// --- The preview of a stage

bool LostTreasuresExcavationPanel::NeedToPlayShuffleAnimation() const {
    return !services_.excavation.isStageShuffled && services_.excavation.SelectedTopReward() &&
           services_.excavation.CurrentRewardIndex() == 0;
}

Flow<> LostTreasuresExcavationPanel::Play() {
    if (state_ == State::Preview) {
        ShowAllRewards();
        co_await Until([this] { return node.VisibleAlpha() == 1; });
        co_await AwaitScreenTap(node.GetStage().input);
        co_await PlayShuffleAnimation();
        services_.excavation.isStageShuffled = true;
        Enter(State::Ready);
    }
    co_await NextFrame();
    services_.excavation.BoardReady.Raise();
    co_await AnimateRandomStones();
}

// Rewards are paid in the order of the list, whichever stone is broken. Here they are spread over the stones at random,
// so that the shuffle is convincing.
void LostTreasuresExcavationPanel::ShowAllRewards() {
    auto& rewards = services_.excavation.RewardsData();
    std::vector<PlacedStone> stones(Stones().begin(), Stones().end());
    std::ranges::shuffle(stones, Random::Generator());
    for (std::size_t index = 0; index < stones.size(); ++index)
        stones[index].view->ShowPromise(rewards[index] ? *rewards[index] : *services_.excavation.SelectedTopReward());
}

Flow<> LostTreasuresExcavationPanel::PlayShuffleAnimation() {
    node.Find("TapToShuffle").SetActive(false);
    services_.audio.Play(Constants::Sound::UI::LT_STONE_SHUFFLE);
    Sequence hiding;
    for (auto& stone : Stones()) hiding.With(stone.view->HidePromise());
    co_await hiding;

    node.Find<Particles>("ShuffleEffect").effect.Play();
    auto move = [this](float seconds) {
        for (auto& [view, home] : Stones()) view->node.place.position = ShufflePosition(home, seconds);
    };
    co_await Animate(*this, move, 0, shuffleSeconds, shuffleSeconds, {.ease = Ease::Linear});
}

Flow<> LostTreasuresExcavationPanel::AnimateRandomStones() {
    constexpr std::size_t stonesOfRound = 3;
    while (true) {
        std::vector<PlacedStone> stones(Stones().begin(), Stones().end());
        std::ranges::shuffle(stones, Random::Generator());
        stones.resize(std::min(stones.size(), stonesOfRound));
        for (auto& stone : stones) {
            auto& view = stone.view->node;
            co_await Shake(view, view.place.rotation, 5, 1, 10, {.hold = 0.5f});
        }
        co_await Seconds(2);
    }
}

// --- A tap on a stone

void LostTreasuresExcavationPanel::OnStoneClicked(int stoneIndex) {
    if (state_ != State::Ready) return;
    if (const auto refusal = services_.excavation.CheckNextReward(); refusal.IsRefused()) {
        services_.haptics.Play(HapticPreset::SoftImpact);
        return StoneRefused.Raise(refusal.reason);
    }
    Enter(State::OpeningStone);  // the board keeps this stage until the stone has been shown
    if (auto opened = services_.excavation.OpenNextReward(stoneIndex))
        node.ActiveScope().Start(OpenStone(stoneIndex, *std::move(opened)));
    else
        Enter(State::Ready);
}

Flow<> LostTreasuresExcavationPanel::OpenStone(int stoneIndex, OpenedStone opened) {
    services_.audio.Play(Constants::Sound::UI::LT_STONE_BREAK);
    services_.haptics.Play(HapticPreset::Success);
    auto& board = node.Find("Board");
    Punch(board, board.contentShift, {0, -14}, 0.3f, 12);

    auto& stone = *stones_.at(stoneIndex).view;
    co_await stone.OpenStone(opened);
    const auto payout = ShowPayout(opened, stone.node.StagePoint());
    if (!opened.isStageCompleted) co_await payout;
    if (opened.isTopReward && !opened.isStageCompleted) co_await Seconds(secondsAfterTopReward);

    Enter(State::Ready);
    ShowPrices();
    UpdateDebugPanel();
    StoneOpened.Raise();
    services_.excavation.BoardReady.Raise();
}

RunningFlow LostTreasuresExcavationPanel::ShowPayout(const OpenedStone& opened, Vec2 from) {
    if (!opened.IsMultiplier())
        return services_.rewards.ShowRewardScreen(opened.granted, LostTreasuresExcavationService::Showing(from));
    auto& token = node.GetStage().layouts.Build("MultiplierFlyResource", node);
    token.Find<Text>("Value").Set(fmt::format("x{}", opened.reward.Amount * opened.multiplier));
    return services_.flights.FlyFromWithCustomFlyResource(token, opened.reward.Guid, from);
}

}  // namespace mapwright
