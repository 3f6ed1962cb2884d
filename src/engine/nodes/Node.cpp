#include "engine/nodes/Node.h"

#include <ranges>

#include "engine/base/Log.h"
#include "engine/nodes/PlaceInLayout.h"
#include "engine/nodes/Stage.h"

namespace mapwright {

Node::Node(Stage& stage, Node* parent, std::string_view nodeName)
    : name(nodeName), stage_(stage), parent_(parent), alive_(std::make_shared<bool>(true)) {}

Node::~Node() { *std::const_pointer_cast<bool>(alive_) = false; }

bool Node::IsBelow(const Node& ancestor) const {
    for (auto* node = this; node; node = node->parent_)
        if (node == &ancestor) return true;
    return false;
}

std::string Node::Path() const { return parent_ && parent_->parent_ ? parent_->Path() + "/" + name : name; }

Node& Node::AddChild(std::string_view childName) {
    auto& child = *children_.emplace_back(new Node(stage_, this, childName));
    child.UpdateActive();
    return child;
}

void Node::Remove() {
    if (removed_ || !parent_) return;
    auto& siblings = parent_->children_;
    auto place = std::ranges::find(siblings, this, &std::unique_ptr<Node>::get);
    auto self = std::move(*place);
    siblings.erase(place);
    Leave();
    stage_.removed_.push_back(std::move(self));
}

void Node::RemoveChildren() {
    while (!removed_ && !children_.empty()) children_.back()->Remove();
}

void Node::Leave() {
    removed_ = true;
    for (auto* child : ChildList()) child->Leave();
    SetActive(false);
    if (lifeScope_) lifeScope_->End();
    *std::const_pointer_cast<bool>(alive_) = false;
    for (auto& component : components_) component->OnRemoved();
}

int Node::Index() const {
    if (!parent_) return 0;
    return static_cast<int>(std::ranges::find(parent_->children_, this, &std::unique_ptr<Node>::get) -
                            parent_->children_.begin());
}

void Node::SetIndex(int index) {
    if (!parent_) return;
    auto& siblings = parent_->children_;
    auto from = siblings.begin() + Index();
    auto to = siblings.begin() + std::clamp(index, 0, static_cast<int>(siblings.size()) - 1);
    if (from < to)
        std::rotate(from, from + 1, to + 1);
    else
        std::rotate(to, from, from + 1);
}

void Node::MoveTo(Node& parent, Keep keep) {
    if (parent.IsBelow(*this)) throw std::logic_error(fmt::format("{} can't move below itself", Path()));
    const auto toStage = ToStage();
    const auto size = Size();
    auto& siblings = parent_->children_;
    auto self = std::move(siblings[Index()]);
    std::erase(siblings, nullptr);
    parent_ = &parent;
    parent.children_.push_back(std::move(self));
    if (keep == Keep::GlobalPlace) {
        const auto toParent = parent.ToStage().Inverse() * toStage;
        place.anchorMin = place.anchorMax = {0.5f, 0.5f};
        place.size = size;
        place.position = toParent.origin - parent.LocalRect().Center();
        place.rotation = std::atan2(toParent.x.y, toParent.x.x) / degree;
        place.scale = {toParent.x.Length(), std::copysign(toParent.y.Length(), toParent.Determinant())};
        place.tilt = {};
    }
    UpdateActive();
}

void Node::SetActive(bool on) {
    switchedOn_ = on;
    UpdateActive();
}

// Returns a copy of the list, for loops in which handlers may change the tree. Removed nodes keep their memory until
// the end of the step.
std::vector<Node*> Node::ChildList() const {
    std::vector<Node*> children;
    for (auto& child : children_) children.push_back(child.get());
    return children;
}

void Node::UpdateActive() {
    const bool active = switchedOn_ && !removed_ && (parent_ ? parent_->active_ : true);
    if (active == active_) return;
    active_ = active;
    const auto children = ChildList();
    if (active) {
        activeScope_.reset();  // a scope that was asked for while inactive has ended
        // Components that are added during this loop are activated by `Add`.
        for (std::size_t i = 0, count = components_.size(); i < count && active_; ++i) {
            if (!components_[i]->started_) stage_.newComponents_.push_back(*components_[i]);
            components_[i]->OnActivated();
        }
        for (auto* child : children) child->UpdateActive();
    } else {
        for (auto* child : children) child->UpdateActive();
        if (activeScope_) std::exchange(activeScope_, nullptr)->End();
        for (std::size_t i = 0; i < components_.size() && !active_; ++i) components_[i]->OnDeactivated();
    }
}

Scope& Node::LifeScope() {
    if (!lifeScope_) lifeScope_ = std::make_unique<Scope>();
    if (removed_) lifeScope_->End();
    return *lifeScope_;
}

Scope& Node::ActiveScope() {
    if (!activeScope_) activeScope_ = std::make_unique<Scope>();
    if (!active_) activeScope_->End();
    return *activeScope_;
}

bool Node::CanInteract() const {
    for (auto* node = this; node; node = node->parent_)
        if (!node->interactable) return false;
    return true;
}

float Node::VisibleAlpha() const { return alpha * (parent_ ? parent_->VisibleAlpha() : 1); }

Vec2 Node::Size() const {
    if (!parent_ || place.anchorMin == place.anchorMax) return place.size;
    return parent_->Size() * (place.anchorMax - place.anchorMin) + place.size;
}

void Node::SetSize(Vec2 size) { place.size += size - Size(); }

Rect Node::LocalRect() const {
    const auto size = Size();
    return {-place.pivot.x * size.x, -place.pivot.y * size.y, size.x, size.y};
}

Transform Node::ToParent() const {
    Vec2 origin = place.position;
    if (parent_) {
        const auto around = parent_->LocalRect();
        const auto anchor = place.anchorMin + (place.anchorMax - place.anchorMin) * place.pivot;
        origin += Vec2{around.x, around.y} + Vec2{around.width, around.height} * anchor;
    }
    Vec2 scale = place.scale;
    if (place.tilt != Vec2{}) scale = scale * Vec2{std::cos(place.tilt.y * degree), std::cos(place.tilt.x * degree)};
    if (place.rotation == 0) return {{scale.x, 0}, {0, scale.y}, origin};
    return Transform::Move(origin) * Transform::Turn(place.rotation) * Transform::Scale(scale);
}

Transform Node::ToStage() const { return parent_ ? parent_->ToStage() * ToParent() : ToParent(); }

void Node::SetStagePoint(Vec2 point) {
    if (parent_) place.position += parent_->LocalPoint(point) - ToParent().origin;
}

std::array<Vec2, 4> Node::StageCorners() const {
    const auto toStage = ToStage();
    const auto [x, y, width, height] = LocalRect();
    return {toStage.Apply({x, y}), toStage.Apply({x, y + height}), toStage.Apply({x + width, y + height}),
            toStage.Apply({x + width, y})};
}

Rect Node::StageBounds() const {
    const auto corners = StageCorners();
    const auto [left, right] = std::ranges::minmax(corners | std::views::transform(&Vec2::x));
    const auto [bottom, top] = std::ranges::minmax(corners | std::views::transform(&Vec2::y));
    return {left, bottom, right - left, top - bottom};
}

bool Node::Contains(Vec2 stagePoint) const { return LocalRect().Contains(LocalPoint(stagePoint)); }

void Node::SetOffsets(Vec2 min, Vec2 max) {
    place.size = max - min;
    place.position = min + place.size * place.pivot;
}

void Node::LayOut() {
    for (auto axis : {Axis::Horizontal, Axis::Vertical}) {
        Measure(axis);
        Arrange(axis);
    }
}

void Node::Measure(Axis axis) {
    for (auto& child : children_)
        if (child->switchedOn_) child->Measure(axis);
    const auto& wish = Wish(axis);
    float length = wish.grow > 0 ? 0 : Along(axis, place.size);
    if (wish.fitsContent)
        for (auto& component : components_)
            if (float content = component->ContentSize(axis); content >= 0) {
                length = content;
                break;
            }
    if (aspectRatio > 0 && axis == Axis::Vertical) length = Size().x / aspectRatio;
    Along(axis, wanted_) = std::clamp(length, wish.minimum, std::max(wish.minimum, wish.maximum));
}

// A node that fits its content grows away from its anchor.
void Node::Arrange(Axis axis) {
    const auto& wish = Wish(axis);
    const bool follows = wish.fitsContent || (aspectRatio > 0 && axis == Axis::Vertical);
    const float anchor = Along(axis, place.anchorMin);
    if (follows && anchor == Along(axis, place.anchorMax)) {
        const float change = Along(axis, wanted_) - Along(axis, place.size);
        Along(axis, place.size) += change;
        Along(axis, place.position) += change * (Along(axis, place.pivot) - anchor);
    }
    for (auto& component : components_) component->ArrangeChildren(axis);
    for (auto& child : children_)
        if (child->switchedOn_) child->Arrange(axis);
}

void Node::Settle(Axis axis, float start, float length) {
    Along(axis, place.anchorMin) = Along(axis, place.anchorMax) = 0;
    Along(axis, place.size) = Along(axis, wanted_) = length;
    Along(axis, place.position) = start + length * Along(axis, place.pivot);
}

Node* Node::TryFind(std::string_view path) {
    const auto slash = path.find('/');
    const auto first = path.substr(0, slash);
    for (auto& child : children_) {
        if (child->name == first) {
            if (slash == path.npos) return child.get();
            if (auto* found = child->TryFind(path.substr(slash + 1))) return found;
        }
        if (auto* found = child->TryFind(path)) return found;
    }
    return nullptr;
}

Node& Node::Find(std::string_view path, Caller caller) {
    auto* found = TryFind(path);
    return found ? *found : StandIn(path, caller);
}

Node& Node::StandIn(std::string_view path, const Caller& caller) {
    ReportMissing(fmt::format("node \"{}\"", path), caller);
    auto& child = AddChild(path);
    child.place.size = {200, 100};
    return child;
}

void Node::ReportMissing(std::string_view what, const Caller& caller) const {
    std::string_view file = caller.file_name();
    const auto* described = this;
    while (described && described->builtFrom.empty()) described = described->parent_;
    Log::Error("Layout", "{} has no {} (asked for in {}:{}){}", Path(), what, file.substr(file.rfind('/') + 1),
               caller.line(), described ? ", see " + PlaceInLayout(described->builtFrom.back()) : "");
}

Component& Node::Add(std::unique_ptr<Component> component) {
    auto& added = *components_.emplace_back(std::move(component));
    if (active_) {
        stage_.newComponents_.push_back(added);
        added.OnActivated();
    }
    return added;
}

Container* Node::GetContainer() const {
    for (auto* node = this; node; node = node->parent_)
        if (node->container_) return node->container_;
    return nullptr;
}

}  // namespace mapwright
