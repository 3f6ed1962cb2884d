#pragma once
#include <fmt/format.h>

#include <array>
#include <concepts>
#include <functional>
#include <memory>
#include <optional>
#include <source_location>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/TypeName.h"
#include "engine/flow/Flow.h"
#include "engine/math/Geometry.h"
#include "engine/math/Transform.h"

namespace mapwright {

class Canvas;
class Component;
class Container;
class Json;
struct LayoutFile;
class Node;
class Painter;
class Stage;
struct TouchEvent;

enum class Axis { Horizontal, Vertical };
inline float Along(Axis axis, const Vec2& vector) { return axis == Axis::Horizontal ? vector.x : vector.y; }
inline float& Along(Axis axis, Vec2& vector) { return axis == Axis::Horizontal ? vector.x : vector.y; }

// Where a node lies in its parent, in interface points, y up. The anchors are points of the parent, 0 to 1 from its
// lower left corner: if they are equal, the node is attached to that point; if they differ, it stretches with its
// parent.
struct Place {
    Vec2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f};
    Vec2 pivot{0.5f, 0.5f};  // the node's own point that `position` places, and about which it turns and scales
    Vec2 position;           // of the pivot, from the anchors
    Vec2 size;               // added to the distance between the anchors
    Vec2 scale{1, 1};        // negative values mirror it
    float rotation = 0;      // degrees, counterclockwise
    Vec2 tilt;               // degrees about the x and y axes, drawn without perspective
    friend bool operator==(const Place&, const Place&) = default;
};

// The length that a node wants along one axis. By default, it keeps the size in its `Place`. In files, just "Fit" or
// "Grow" will do.
struct SizeWish {
    bool fitsContent = false;  // as long as its text, its picture or its laid out children
    float minimum = 0, maximum = 1e9f;
    float grow = 0;  // its share of the room that is left in its row or column
    void Fields(RecordFields& field);
    friend bool operator==(const SizeWish&, const SizeWish&) = default;
};

// Where a layout file describes a node.
struct LayoutSource {
    std::shared_ptr<const LayoutFile> file;
    const Json* description = nullptr;
    friend bool operator==(const LayoutSource&, const LayoutSource&) = default;
};

// A pointer to a node or a component, which reads as nullptr once the node is removed.
template <class T>
class Handle {
public:
    Handle() = default;
    Handle(std::nullptr_t) {}
    Handle(T& target) : alive_(target.Alive()), target_(&target) {}
    Handle(T* target) : Handle(target ? Handle(*target) : Handle()) {}
    T* Get() const { return alive_ && *alive_ ? target_ : nullptr; }
    explicit operator bool() const { return Get() != nullptr; }
    T* operator->() const { return Get(); }
    T& operator*() const { return *Get(); }
    friend bool operator==(const Handle& a, const Handle& b) { return a.Get() == b.Get(); }

private:
    std::shared_ptr<const bool> alive_;
    T* target_ = nullptr;
};

// A piece of the interface. It neither draws nor does anything itself: that is up to its components.
//
// A removed node is no longer laid out, found or touched, and its scopes end at once, those of its children first. Its
// memory is freed at the end of the step, so code that still works with it can finish.
class Node {
public:
    using Caller = std::source_location;

    std::string name;
    Place place;
    SizeWish width, height;
    float aspectRatio = 0;       // width to height; above 0 the height follows the width
    bool ignoresLayout = false;  // the row, column or grid around it leaves it where it is
    float alpha = 1;             // of this node and all below it, like the next two
    bool interactable = true;    // buttons and fields react
    bool catchesTouches = true;  // when false, touches pass through to what lies behind
    // These change only how the node is drawn: `contentShift` moves everything below it, `drawnScale` scales the whole
    // node.
    Vec2 contentShift;
    float drawnScale = 1;

    ~Node();
    Node(const Node&) = delete;
    Node& operator=(const Node&) = delete;

    Stage& GetStage() const { return stage_; }
    Node* Parent() const { return parent_; }
    const std::vector<std::unique_ptr<Node>>& Children() const { return children_; }
    bool IsBelow(const Node& ancestor) const;  // also true for the ancestor itself
    std::string Path() const;                  // "Shop/Offers/Buy"

    Node& AddChild(std::string_view childName = {});
    void Remove();
    void RemoveChildren();
    bool Removed() const { return removed_; }

    int Index() const;  // among its siblings; later ones lie on top
    void SetIndex(int index);
    void MoveToFront() { SetIndex(1 << 30); }
    enum class Keep { LocalPlace, GlobalPlace };
    void MoveTo(Node& parent, Keep keep = Keep::LocalPlace);

    // A node is active when it and all its parents are switched on.
    void SetActive(bool on);
    bool SwitchedOn() const { return switchedOn_; }
    bool Active() const { return active_; }

    // `LifeScope` is for work that ends with the node, `ActiveScope` for work that ends when the node is no longer
    // active.
    Scope& LifeScope();
    Scope& ActiveScope();

    bool CanInteract() const;    // true if this node and all above it are interactable
    float VisibleAlpha() const;  // multiplied by that of all nodes above it

    // Sizes and points. A node's own space has its pivot at the origin.
    Vec2 Size() const;
    void SetSize(Vec2 size);
    void SetHeight(float size) { SetSize({Size().x, size}); }
    Rect LocalRect() const;
    Transform ToParent() const;  // from the node's own space to its parent's
    Transform ToStage() const;
    Vec2 StagePoint(Vec2 local = {}) const { return ToStage().Apply(local); }
    Vec2 LocalPoint(Vec2 stagePoint) const { return ToStage().Inverse().Apply(stagePoint); }
    Vec2 PointIn(const Node& other, Vec2 local = {}) const { return other.LocalPoint(StagePoint(local)); }
    void SetStagePoint(Vec2 point);            // moves the pivot there
    std::array<Vec2, 4> StageCorners() const;  // from the lower left, clockwise
    Rect StageBounds() const;
    bool Contains(Vec2 stagePoint) const;

    // How far the node's lower left and upper right corner lie from its anchors.
    Vec2 OffsetMin() const { return place.position - place.size * place.pivot; }
    Vec2 OffsetMax() const { return OffsetMin() + place.size; }
    void SetOffsets(Vec2 min, Vec2 max);
    const SizeWish& Wish(Axis axis) const { return axis == Axis::Horizontal ? width : height; }

    // Lays out this node and all below it now. Otherwise that happens at the end of each step.
    void LayOut();
    // For components that arrange children: `WantedLength` is the length that a node wants, and `Settle` places it,
    // from the parent's lower left corner.
    float WantedLength(Axis axis) const { return Along(axis, wanted_); }
    void Settle(Axis axis, float start, float length);

    // These search all nodes below this one, including inactive ones, in tree order. In a path such as "Buy/Title",
    // each node may be anywhere below the one before it. `Find` logs a missing node as an error and returns a new one
    // in its place.
    Node& Find(std::string_view path, Caller caller = Caller::current());
    Node* TryFind(std::string_view path);
    template <class T>
    T& Find(std::string_view path, Caller caller = Caller::current()) {
        if (auto* found = TryFind(path)) return found->template Get<T>(caller);
        return StandIn(path, caller).template AddMissing<T>();
    }

    // These find a component by its class. If it is missing, `Get` logs an error and adds it.
    template <class T>
    T* TryGet() const {
        for (auto& component : components_)
            if (auto* found = dynamic_cast<T*>(component.get())) return found;
        return nullptr;
    }
    template <class T>
    T& Get(Caller caller = Caller::current());
    template <class T, class... Values>
    T& Add(Values&&... values) {
        return Add(std::make_unique<T>(*this, std::forward<Values>(values)...));
    }
    template <class T>
    T& Add(std::unique_ptr<T> component) {
        auto& added = *component;
        Add(std::unique_ptr<Component>(std::move(component)));
        return added;
    }
    Component& Add(std::unique_ptr<Component> component);
    // `FindBelow` returns the first such component on the node or below it, `FindAbove` the nearest one on the node or
    // above it; nullptr if there is none.
    template <class T>
    T* FindBelow() const {
        if (auto* own = TryGet<T>()) return own;
        for (auto& child : children_)
            if (auto* found = child->template FindBelow<T>()) return found;
        return nullptr;
    }
    template <class T>
    T* FindAbove() const {
        for (auto* node = this; node; node = node->parent_)
            if (auto* found = node->template TryGet<T>()) return found;
        return nullptr;
    }
    template <class T, class Function>
    void ForEach(Function&& visit) const {
        for (auto& component : components_)
            if (auto* found = dynamic_cast<T*>(component.get())) visit(*found);
        for (auto& child : children_) child->template ForEach<T>(visit);
    }
    const std::vector<std::unique_ptr<Component>>& Components() const { return components_; }

    // The descriptions that the node was built from, each adding to those before.
    std::vector<LayoutSource> builtFrom;

    // Sets the container that supplies services to the components below this node. A scene sets its own on its root.
    void SetContainer(Container& container) { container_ = &container; }
    Container* GetContainer() const;

    const std::shared_ptr<const bool>& Alive() const { return alive_; }

private:
    friend class Canvas;
    friend class Stage;
    Node(Stage& stage, Node* parent, std::string_view name);
    void UpdateActive();
    std::vector<Node*> ChildList() const;
    void Leave();
    void Measure(Axis axis);
    void Arrange(Axis axis);
    void ReportMissing(std::string_view what, const Caller& caller) const;
    Node& StandIn(std::string_view path, const Caller& caller);
    template <class T>
    T& AddMissing();

    Stage& stage_;
    Node* parent_;
    std::vector<std::unique_ptr<Node>> children_;
    std::vector<std::unique_ptr<Component>> components_;
    std::unique_ptr<Scope> lifeScope_, activeScope_;
    std::shared_ptr<const bool> alive_;
    Container* container_ = nullptr;
    Canvas* canvas_ = nullptr;
    Vec2 wanted_;
    bool switchedOn_ = true, active_ = false, removed_ = false;
};

// Something that a node shows or does. A game's own component derives from this, names its fields in `Fields` like any
// record, and is registered for layout files with one line (see Layouts.h).
class Component {
public:
    explicit Component(Node& owner) : node(owner) {}
    virtual ~Component() = default;
    Component(const Component&) = delete;
    Component& operator=(const Component&) = delete;

    Node& node;

    virtual void OnFirstFrame() {}  // before the first step in which the node is active
    virtual void OnActivated() {}
    virtual void OnDeactivated() {}
    virtual void OnRemoved() {}

    // These draw in the node's own space, before its children and after them.
    virtual void Draw(Painter&) {}
    virtual void DrawAbove(Painter&) {}

    // Returns the length that the content needs, or a negative number if there is none. All widths are final before the
    // first height is asked for.
    virtual float ContentSize(Axis) { return -1; }
    // Places the node's children along the axis. By then, the lengths that they want are known, and the node's own size
    // is final.
    virtual void ArrangeChildren(Axis) {}

    // Returns the rectangle, in the node's own space, to which its children and touches on them are clipped.
    virtual std::optional<Rect> Clip() const { return std::nullopt; }
    // True while the component moves by itself. If it takes drags, a finger that lands on it then only stops it, and
    // presses nothing in it.
    virtual bool IsMoving() const { return false; }

    // Whether the component catches touches at a point inside its node. The topmost node that catches a touch is hit.
    // The touch goes to that node, or to the nearest one above it that takes such touches.
    virtual bool Catches(Vec2) const { return TakesClicks() || TakesDrags({}); }
    virtual bool HasHoleAt(Vec2) const { return false; }  // where the node catches nothing, whatever its components say
    virtual bool TakesClicks() const { return false; }
    // `way` is how far the finger has moved since it went down, or zero to ask about any direction.
    virtual bool TakesDrags([[maybe_unused]] Vec2 way) const { return false; }
    virtual void OnTouch(const TouchEvent&) {}
    virtual bool OnWheel(float) { return false; }  // true if it scrolled

    const std::shared_ptr<const bool>& Alive() const { return node.Alive(); }

private:
    friend class Node;
    friend class Stage;
    bool started_ = false;
};

template <class T>
T& Node::Get(Caller caller) {
    if (auto* found = TryGet<T>()) return *found;
    ReportMissing(TypeName<T>(), caller);
    return AddMissing<T>();
}

template <class T>
T& Node::AddMissing() {
    if constexpr (std::constructible_from<T, Node&>)
        return Add<T>();
    else
        throw std::logic_error(fmt::format("{} lacks a {}, which only its layout can give it", Path(), TypeName<T>()));
}

}  // namespace mapwright
