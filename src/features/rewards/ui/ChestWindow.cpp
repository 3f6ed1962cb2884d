#include "features/rewards/ui/ChestWindow.h"

#include "engine/widgets/Particles.h"
#include "engine/widgets/Visuals.h"
#include "features/rewards/RewardHaptics.h"
#include "features/rewards/ui/ChestSprites.h"
#include "features/rewards/ui/RewardCardFactory.h"
#include "services/core/ids/SoundIds.h"
#include "services/core/resources/KnownResources.h"

namespace mapwright {
namespace {

namespace Sounds = Constants::Sound::UI;

constexpr float timeToFall = 0.3f, timeFlightCard = 0.5f, timeToWhirl = 2;
constexpr Vec2 closedScale{1.35f, 1.35f};

}  // namespace

ChestWindow::ChestWindow(Node& view, RewardCardFactory& cards, IAudioService& audio, Haptics& haptics,
                         RewardHaptics& feedback)
    : CardRevealWindow(view), cards_(cards), audio_(audio), haptics_(haptics), feedback_(feedback) {}

ChestViewData ChestWindow::Sample() {
    using IdToGuidConverter::GetGuid;
    return {.kind = ChestKind::Epic,
            .chestItems = {{{GetGuid("currency_stars"), 520},
                            {GetGuid("item_saw"), 45, 25},
                            {GetGuid("item_chisel"), 12},
                            {GetGuid("item_backpack"), 3},
                            {GetGuid("item_card_bag"), 1}}},
            .chestNumber = 2};
}

Flow<> ChestWindow::Present() {
    InitChestView();
    co_await AwaitFirstTap();
    audio_.Play(Sounds::CHEST_OPEN);
    haptics_.Play(HapticPreset::Success);

    const auto loot = chest_.chestItems.loot;
    for (auto left = loot.size(); auto& entry : loot) {
        node.Find<Text>("CountCardInChest").Set(std::to_string(--left));
        node.Find("CardsLeft").SetActive(left > 0 || loot.size() == 1);
        co_await ShowCard(entry);
    }
    EndOpenChestSequence();
}

void ChestWindow::InitChestView() {
    node.Find<ChestSprites>("Sprites").SetSprites(chest_.kind);
    node.Find<Text>("CountCardInChest").Set(std::to_string(chest_.chestItems.loot.size()));
    node.Find("CardsLeft").SetActive(true);
    node.Find<Text>("ChestCount").Set(fmt::format("x{}", chest_.chestNumber));
    node.Find("ChestCount").SetActive(chest_.chestNumber > 1);
    auto& burst = node.Find<Particles>("ChestBurst").effect;
    burst.Stop();
    burst.Clear();
    auto& chest = node.Find("Chest");
    chest.place.position = {};
    chest.place.scale = closedScale;
}

// The chest drops in, and rattles until it is opened.
Flow<> ChestWindow::AwaitFirstTap() {
    auto& sprites = node.Find("Sprites");
    node.Find("Closed").SetActive(true);
    audio_.Play(Sounds::CHEST_DROP);
    sprites.contentShift.y = 500;
    auto drop = Animate(sprites, sprites.contentShift.y, 0, 0.6f, {.ease = Ease::OutBounce});
    Tween rattle;
    while (co_await Any(Taps().Next(), Seconds(1.4f)) != 0) rattle = Shake(sprites, sprites.place.rotation, 6, 0.6f);
    drop.Complete();
    rattle.Stop();
    node.Find("Closed").SetActive(false);
}

Flow<> ChestWindow::ShowCard(ChestItem loot) {
    Cards().RemoveChildren();
    auto* face = cards_.CreateChestCard(loot.id, Cards());
    if (!face) co_return;
    auto& back = *cards_.CreateShiftCard(loot.id, Cards());
    back.node.place.position = node.Find("ChestRest").PointIn(Cards());
    audio_.Play(Sounds::CARD_FLY_FROM_CHEST);
    feedback_.PlayFeedbackForResource(loot.id);

    Sequence reveal;
    reveal.Then(ShakeAndBurst())
        .Then(back.Fly({}, 1, timeFlightCard))
        .Then(back.Whirl(timeToWhirl))
        .Call([this] { audio_.Play(Sounds::ITEM_CARD_OPEN); })
        .Then(face->CreateShowSequence(loot));
    co_await Play(reveal);
    co_await Rest();
}

Tween ChestWindow::ShakeAndBurst() {
    auto &chest = node.Find("Chest"), &sprites = node.Find("Sprites");
    return Sequence()
        .Then(Animate(chest, chest.place.position, node.Find("ChestRest").place.position, timeToFall,
                      {.ease = Ease::InQuad}))
        .With(Animate(chest, chest.place.scale, {1, 1}, timeToFall))
        .With(Shake(sprites, sprites.place.rotation, 9, timeToFall, 20))
        .With(Animate(sprites, sprites.place.scale, {1.15f, 0.8f}, timeToFall))
        .Call([this, &sprites] {
            sprites.Get<ChestSprites>().OpenLid();
            node.Find<Particles>("ChestBurst").effect.Play();
            Animate(sprites, sprites.place.scale, {0.85f, 1.25f}, {1, 1}, 0.7f, {.ease = Ease::OutElastic});
        });
}

void ChestWindow::OnSkip() {
    result = ChestEnding::Skipped;
    EndOpenChestSequence();
}

void ChestWindow::EndOpenChestSequence() {
    audio_.Stop(Sounds::CHEST_OPEN);
    audio_.Stop(Sounds::CARD_FLY_FROM_CHEST);
    audio_.Play(Sounds::CLICK_ACTION);
    haptics_.Play(HapticPreset::LightImpact);
    CompleteSequence();
    Close();
}

}  // namespace mapwright
