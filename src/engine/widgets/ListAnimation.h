#pragma once
#include "engine/flow/Tween.h"
#include "engine/nodes/Node.h"

namespace mapwright {

// A row that is animated when it joins or leaves its list. Such rows are made one by one, with `Layouts::Build`.
//
//     {"name": "Goal", "use": "Styles/Card", "AnimatedListItem": {"moveAnimationDuration": 0.5}}
class AnimatedListItem : public Component {
public:
    using Component::Component;
    void Fields(RecordFields& field);

    float showAnimationDuration = 0.3f, hideAnimationDuration = 0.15f, moveAnimationDuration = 0.4f;

    Tween PlayShowAnimations();  // grows and fades in from nothing
    Tween PlayHideAnimations();
    Tween PlayMoveYAnimation(float targetPosition, float delay);
    void StopMoveAnimations() { moveAnimation_.Stop(); }

private:
    Tween FadeTo(float share, float seconds);

    Tween moveAnimation_;
};
using IAnimatedList = AnimatedListItem;

// Animates a row that leaves a vertical list: it shrinks away, then the others slide to their places one after another.
// Keep this object until then. If a Column places the rows, hold it meanwhile. Places are measured from the column's
// lower end, which moves when the column shrinks, so measure them again each time the hold begins.
//
//     const auto hold = column.Hold();
//     std::erase(rows_, &done);
//     co_await animation_.StartListAnimation(done, rows_);
class ListAnimation {
public:
    using Items = std::vector<IAnimatedList*>;
    using TargetPosition = std::function<float(int slot)>;  // `place.position.y` of a row, the highest is slot 0

    ListAnimation(std::function<bool()> areAllItemsHidden, TargetPosition getTargetPositionForItem,
                  std::function<void(IAnimatedList&)> onHide = {});

    // Pass the collection without the leaving item; it may change while that item hides. Returns false if a later
    // animation has taken over the sliding. `onHide` is called even if the flow ends early.
    Flow<bool> StartListAnimation(IAnimatedList& animatedItem, const Items& collection);
    // Starts a slide for each item that isn't at its place.
    static std::vector<Flow<>> CreateListAnimations(Items collection, const TargetPosition& getTargetPositionForItem);

private:
    Flow<> Hide(Handle<IAnimatedList> item);
    Flow<> CloseGaps(const Items& collection);

    std::function<bool()> areAllItemsHidden_;
    TargetPosition getTargetPositionForItem_;
    std::function<void(IAnimatedList&)> onHide_;
    std::shared_ptr<Scope> latest_ = std::make_shared<Scope>();
};

}  // namespace mapwright
