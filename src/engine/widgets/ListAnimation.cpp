#include "engine/widgets/ListAnimation.h"

#include <algorithm>

#include "engine/data/Record.h"
#include "engine/flow/Loop.h"

namespace mapwright {
namespace {

bool IsNearly(float a, float b) {
    constexpr float least = 8 * std::numeric_limits<float>::denorm_min();
    return std::abs(a - b) < std::max(0.000001f * std::max(std::abs(a), std::abs(b)), least);
}

Flow<> Play(Tween tween) { co_await tween; }

}  // namespace

void AnimatedListItem::Fields(RecordFields& field) {
    field("showAnimationDuration", showAnimationDuration);
    field("hideAnimationDuration", hideAnimationDuration);
    field("moveAnimationDuration", moveAnimationDuration);
}

Tween AnimatedListItem::PlayShowAnimations() {
    node.place.scale = {};
    node.alpha = 0;
    return FadeTo(1, showAnimationDuration);
}

Tween AnimatedListItem::PlayHideAnimations() { return FadeTo(0, hideAnimationDuration); }

Tween AnimatedListItem::FadeTo(float share, float seconds) {
    return Sequence()
        .Then(Animate(node, node.place.scale, {share, share}, seconds))
        .With(Animate(node, node.alpha, share, seconds));
}

Tween AnimatedListItem::PlayMoveYAnimation(float targetPosition, float delay) {
    return moveAnimation_ = Animate(node, node.place.position.y, targetPosition, moveAnimationDuration,
                                    {.ease = Ease::InOutBack, .delay = delay});
}

ListAnimation::ListAnimation(std::function<bool()> areAllItemsHidden, TargetPosition getTargetPositionForItem,
                             std::function<void(IAnimatedList&)> onHide)
    : areAllItemsHidden_(std::move(areAllItemsHidden)),
      getTargetPositionForItem_(std::move(getTargetPositionForItem)),
      onHide_(std::move(onHide)) {}

Flow<bool> ListAnimation::StartListAnimation(IAnimatedList& animatedItem, const Items& collection) {
    const auto run = std::make_shared<Scope>();
    std::exchange(latest_, run)->End();
    for (auto* item : collection) item->StopMoveAnimations();
    co_await Hide(animatedItem);
    co_return co_await Within(*run, CloseGaps(collection));
}

Flow<> ListAnimation::Hide(Handle<IAnimatedList> item) {
    Connection hidingEnds;
    Scope hiding;
    hidingEnds = hiding.Ended().Connect([item, onHide = onHide_] {
        if (item && onHide) onHide(*item);
    });
    co_await item->PlayHideAnimations();
}

Flow<> ListAnimation::CloseGaps(const Items& collection) {
    co_await Until(areAllItemsHidden_);
    co_await All(CreateListAnimations(collection, getTargetPositionForItem_));
}

std::vector<Flow<>> ListAnimation::CreateListAnimations(Items collection,
                                                        const TargetPosition& getTargetPositionForItem) {
    constexpr float stagger = 0.1f;
    std::ranges::stable_sort(collection, std::greater(), [](auto* item) { return item->node.StagePoint().y; });
    std::vector<Flow<>> moves;
    for (int slot = 0; auto* item : collection) {
        const float target = getTargetPositionForItem(slot++);
        if (IsNearly(target, item->node.place.position.y)) continue;
        moves.push_back(Play(item->PlayMoveYAnimation(target, stagger * static_cast<float>(moves.size()))));
    }
    return moves;
}

}  // namespace mapwright
