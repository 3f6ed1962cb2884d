#include "engine/nodes/Stage.h"

#include <ranges>

#include "engine/draw/Painter.h"
#include "engine/nodes/Canvas.h"

namespace mapwright {
namespace {

// How far a finger has to move before it drags instead of pressing.
constexpr float dragStart = 18;

Node* TakerOfClicks(Node* node) {
    for (; node; node = node->Parent())
        for (auto& component : node->Components())
            if (component->TakesClicks()) return node;
    return nullptr;
}

Node* TakerOfDrags(Node* node, Vec2 way) {
    for (; node; node = node->Parent())
        for (auto& component : node->Components())
            if (component->TakesDrags(way)) return node;
    return nullptr;
}

void Tell(const Handle<Node>& node, TouchKind kind, const Finger& finger, Node* under) {
    if (!node) return;
    auto* target = node.Get();
    for (std::size_t i = 0; i < target->Components().size(); ++i)
        target->Components()[i]->OnTouch({kind, finger, under});
}

std::optional<Rect> ClipOf(const Node& node) {
    for (auto& component : node.Components())
        if (auto clip = component->Clip()) return clip;
    return std::nullopt;
}

// Whether `a` comes before `b` in the tree, which decides between canvases of the same order.
bool StandsBefore(const Node& a, const Node& b) {
    auto road = [](const Node* node) {
        std::vector<int> indices;
        for (; node->Parent(); node = node->Parent()) indices.push_back(node->Index());
        std::ranges::reverse(indices);
        return indices;
    };
    return road(&a) < road(&b);
}

// Returns the node that has the same place and name below `successor` as `part` has below `old`; nullptr if there is
// none.
Node* Counterpart(const Node& part, const Node& old, Node& successor) {
    if (&part == &old) return successor.name == old.name ? &successor : nullptr;
    auto* parent = Counterpart(*part.Parent(), old, successor);
    if (!parent || part.Index() >= std::ssize(parent->Children())) return nullptr;
    auto* child = parent->Children()[part.Index()].get();
    return child->name == part.name ? child : nullptr;
}

}  // namespace

Stage::Stage(Input& inputSource, Pictures& pictureSource, Fonts& fontSource, Layouts& layoutSource)
    : input(inputSource),
      pictures(pictureSource),
      fonts(fontSource),
      layouts(layoutSource),
      root_(new Node(*this, nullptr, "Stage")) {
    root_->place.pivot = {0, 0};
    root_->UpdateActive();
    SetScreen({1080, 1920}, {0, 0, 1080, 1920});
}

Stage::~Stage() {
    root_->Leave();
    root_.reset();
    FreeRemovedNodes();
}

void Stage::SetScreen(Vec2 size, Rect safeArea) {
    if (size == Size() && safeArea == safeArea_) return;
    root_->place.size = size;
    safeArea_ = safeArea;
    ScreenChanged.Raise();
}

void Stage::StartNewNodes() {
    for (auto& component : std::exchange(newComponents_, {}))
        if (component && !component->started_ && component->node.Active()) {
            component->started_ = true;
            component->OnFirstFrame();
        }
}

void Stage::LayOut() { root_->LayOut(); }

void Stage::FreeRemovedNodes() {
    while (!removed_.empty()) std::exchange(removed_, {}).clear();
}

std::vector<Node*> Stage::Layers() const {
    auto order = [](const Node* node) { return node->canvas_ ? *node->canvas_->order : 0; };
    std::vector<Node*> layers{root_.get()};
    for (auto* canvas : canvases_)
        if (canvas->order && canvas->node.Active()) layers.push_back(&canvas->node);
    std::ranges::sort(layers, [&](const Node* a, const Node* b) {
        return order(a) != order(b) ? order(a) < order(b) : StandsBefore(*a, *b);
    });
    return layers;
}

// --- Drawing

void Stage::Draw(Painter& painter) {
    for (auto* layer : Layers()) {
        auto* parent = layer->Parent();
        Draw(painter, *layer, parent ? parent->ToStage() : Transform(), parent ? parent->VisibleAlpha() : 1);
    }
    painter.SetTransform({});
    painter.SetAlpha(1);
}

void Stage::Draw(Painter& painter, Node& node, const Transform& parentToStage, float parentAlpha) {
    const float alpha = parentAlpha * node.alpha;
    if (alpha <= 0 || (node.canvas_ && !node.canvas_->shown)) return;
    auto toStage = parentToStage * node.ToParent();
    if (node.drawnScale != 1) {
        const auto middle = node.LocalRect().Center();
        toStage = toStage * Transform::Move(middle) * Transform::Scale({node.drawnScale, node.drawnScale}) *
                  Transform::Move(middle * -1);
    }
    auto settle = [&] {
        painter.SetTransform(toStage);
        painter.SetAlpha(alpha);
    };
    settle();
    for (auto& component : node.components_) component->Draw(painter);
    const auto clip = ClipOf(node);
    if (clip) painter.PushClip(*clip);
    const auto contentToStage = node.contentShift == Vec2{} ? toStage : toStage * Transform::Move(node.contentShift);
    for (auto& child : node.children_)
        if (child->active_ && !(child->canvas_ && child->canvas_->order)) Draw(painter, *child, contentToStage, alpha);
    if (!node.children_.empty()) settle();
    if (clip) painter.PopClip();
    for (auto& component : node.components_) component->DrawAbove(painter);
}

// --- Touches

Node* Stage::HitTest(Vec2 point, const Node* ignored) const {
    const auto layers = Layers();
    for (auto* layer : layers | std::views::reverse) {
        bool reachable = true;
        for (auto* node = layer->Parent(); node; node = node->Parent())
            reachable = reachable && node->catchesTouches && (!node->canvas_ || node->canvas_->shown);
        if (!reachable) continue;
        auto* parent = layer->Parent();
        if (auto* hit = HitTest(*layer, parent ? parent->ToStage() : Transform(), point, ignored)) return hit;
    }
    return nullptr;
}

Node* Stage::HitTest(Node& node, const Transform& parentToStage, Vec2 point, const Node* ignored) const {
    if (!node.active_ || !node.catchesTouches || &node == ignored || (node.canvas_ && !node.canvas_->shown))
        return nullptr;
    const auto toStage = parentToStage * node.ToParent();
    if (toStage.Determinant() == 0) return nullptr;
    const auto local = toStage.Inverse().Apply(point);
    if (const auto clip = ClipOf(node); !clip || clip->Contains(local))
        for (auto& child : node.children_ | std::views::reverse)
            if (!(child->canvas_ && child->canvas_->order))
                if (auto* hit = HitTest(*child, toStage, point, ignored)) return hit;
    const bool catches =
        node.LocalRect().Contains(local) &&
        std::ranges::any_of(node.components_, [&](auto& component) { return component->Catches(local); }) &&
        std::ranges::none_of(node.components_, [&](auto& component) { return component->HasHoleAt(local); });
    return catches && Canvas::Receives(node) ? &node : nullptr;
}

void Stage::FingerDown(Finger& finger) {
    auto* hit = HitTest(finger.position);
    finger.overInterface = hit != nullptr;
    if (!hit) return;
    auto* drags = TakerOfDrags(hit, {});
    const bool catchesIt = drags && std::ranges::any_of(drags->Components(), &Component::IsMoving);
    auto* presses = catchesIt ? nullptr : TakerOfClicks(hit);
    const Handle<Node> handle(*hit);
    grips_.push_back({finger.id, *hit, presses, {}});
    Tell(presses, TouchKind::Press, finger, hit);
    if (drags != presses) Tell(drags, TouchKind::Press, finger, handle.Get());
    if (handle && !catchesIt) Pressed.Raise(*hit);
}

Stage::Grip* Stage::FindGrip(const Finger& finger) {
    auto found = std::ranges::find(grips_, finger.id, &Grip::finger);
    return found == grips_.end() ? nullptr : &*found;
}

// A drag on a sign, or a pinch with one finger on a button, is meant for what lies below the interface. Two thumbs that
// tap in turn aren't a pinch.
bool Stage::IsMeantForBelow(const Grip& grip, const Finger& finger) const {
    constexpr float secondsBetweenFingers = 0.3f;
    if (!grip.hit || grip.dragged) return false;
    const auto hasLeft = [this](const Finger& each) { return each.farthest > input.settings.tapDistance; };
    const auto* canvas = grip.hit->FindAbove<Canvas>();
    if (canvas && canvas->wantsTapsOnly && hasLeft(finger)) return true;
    return std::ranges::any_of(input.Fingers(), [&](const Finger& other) {
        const bool areTogether = other.seconds - finger.seconds < secondsBetweenFingers;
        return !other.overInterface && (hasLeft(finger) || (hasLeft(other) && areTogether));
    });
}

// Handlers may release all fingers, which destroys the grips. So change the grip before calling a handler, and
// afterwards use a copy or look the grip up again.
void Stage::FingerMoved(Finger& finger) {
    auto* grip = FindGrip(finger);
    if (grip && IsMeantForBelow(*grip, finger)) {
        const auto held = *grip;
        std::erase_if(grips_, [&](auto& other) { return other.finger == finger.id; });
        finger.overInterface = false;
        return LetGo(held, finger, nullptr);
    }
    if (!grip || finger.position == finger.previous) return;
    if (!grip->dragged && finger.Way().Length() > dragStart) {
        if (auto* taker = TakerOfDrags(grip->hit.Get(), finger.Way())) {
            const auto pressed = grip->pressed;
            grip->dragged = taker;
            if (pressed.Get() != taker) {
                grip->pressed = nullptr;
                Tell(pressed, TouchKind::Release, finger, nullptr);
            }
            Tell(taker, TouchKind::DragBegin, finger, nullptr);
            grip = FindGrip(finger);
        }
    }
    if (!grip) return;
    const auto held = *grip;
    auto* under = HitTest(finger.position, held.dragged.Get());
    const bool inside = held.pressed && TakerOfClicks(under) == held.pressed.Get();
    grip->inside = inside;
    if (held.pressed && inside != held.inside)
        Tell(held.pressed, inside ? TouchKind::Enter : TouchKind::Leave, finger, under);
    Tell(held.dragged, TouchKind::Drag, finger, under);
}

void Stage::FingerUp(const Finger& finger) {
    auto* found = FindGrip(finger);
    if (!found) return;
    const auto grip = *found;
    std::erase_if(grips_, [&](auto& other) { return other.finger == finger.id; });
    auto* under = HitTest(finger.position, grip.dragged.Get());
    const Handle<Node> target(under);
    LetGo(grip, finger, under);
    const bool clicked =
        !finger.cancelled && grip.pressed && !grip.dragged && TakerOfClicks(target.Get()) == grip.pressed.Get();
    if (clicked) Tell(grip.pressed, TouchKind::Click, finger, target.Get());
}

void Stage::LetGo(const Grip& grip, const Finger& finger, Node* under) {
    Tell(grip.pressed, TouchKind::Release, finger, under);
    Tell(grip.dragged, TouchKind::DragEnd, finger, under);
    if (!grip.dragged)
        if (auto* drags = TakerOfDrags(grip.hit.Get(), {}); drags != grip.pressed.Get())
            Tell(drags, TouchKind::Release, finger, under);
}

bool Stage::Scroll(Vec2 point, float notches) {
    for (auto* node = HitTest(point); node; node = node->Parent())
        for (auto& component : node->Components())
            if (component->OnWheel(notches)) return true;
    return false;
}

void Stage::HandOverFingers(const Node& old, Node& successor) {
    for (auto& grip : grips_) {
        if (!grip.hit || !grip.hit->IsBelow(old)) continue;
        for (auto* held : {&grip.hit, &grip.pressed})
            if (*held && (*held)->IsBelow(old)) *held = Counterpart(**held, old, successor);
        if (!grip.hit) grip.hit = successor;
    }
}

void Stage::ReleaseAll() {
    for (auto& grip : std::exchange(grips_, {})) {
        Finger finger{.id = grip.finger, .cancelled = true};
        LetGo(grip, finger, nullptr);
    }
    Released.Raise();
}

}  // namespace mapwright
