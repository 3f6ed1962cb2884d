#pragma once
#include <functional>
#include <span>
#include <string>

#include "engine/device/Input.h"
#include "engine/nodes/Node.h"

namespace mapwright {

class Fonts;
class Layouts;
class Pictures;

// The whole interface: it owns the tree of nodes, draws it and decides which node gets a touch.
class Stage : public Input::Receiver {
public:
    Stage(Input& input, Pictures& pictures, Fonts& fonts, Layouts& layouts);
    ~Stage() override;

    Input& input;
    Pictures& pictures;
    Fonts& fonts;
    Layouts& layouts;

    // The screen is at least this large, in interface points; one side may be longer. The game may set it for tablets.
    Vec2 referenceSize{1080, 1920};

    Node& Root() { return *root_; }
    Vec2 Size() const { return root_->place.size; }
    Rect SafeArea() const { return safeArea_; }
    void SetScreen(Vec2 size, Rect safeArea);
    Event<> ScreenChanged;

    // Returns the topmost node that catches touches at the point, whether or not anything takes them.
    Node* HitTest(Vec2 point, const Node* ignored = nullptr) const;
    // Raised once a press has been handled, with the topmost node under the finger.
    Event<Node&> Pressed;
    // Lets go of all fingers and of the keyboard, as when an app goes to the background.
    void ReleaseAll();
    Event<> Released;
    // Call this before a node is removed: fingers on it continue on the same part of its successor or, if there is no
    // such part, on the successor as a whole.
    void HandOverFingers(const Node& old, Node& successor);

    // The parts of a step, in the order in which the application calls them.
    void StartNewNodes();
    void LayOut();
    void FreeRemovedNodes();
    void Draw(Painter& painter);

    void FingerDown(Finger& finger) override;
    void FingerMoved(Finger& finger) override;
    void FingerUp(const Finger& finger) override;
    bool Scroll(Vec2 point, float notches) override;

private:
    friend class Canvas;
    friend class Node;
    // The nodes that one finger holds.
    struct Grip {
        int finger;
        Handle<Node> hit;               // the topmost node where it went down
        Handle<Node> pressed, dragged;  // the nodes that take its click and its drag
        bool inside = true;             // still over the pressed node
    };
    // The root and all active canvases with an order of their own, lowest first.
    std::vector<Node*> Layers() const;
    Node* HitTest(Node& node, const Transform& toStage, Vec2 point, const Node* ignored) const;
    void Draw(Painter& painter, Node& node, const Transform& toStage, float alpha);
    Grip* FindGrip(const Finger& finger);
    bool IsMeantForBelow(const Grip& grip, const Finger& finger) const;
    void LetGo(const Grip& grip, const Finger& finger, Node* under);

    std::unique_ptr<Node> root_;
    Rect safeArea_;
    std::vector<Grip> grips_;
    std::vector<Canvas*> canvases_;
    std::vector<Handle<Component>> newComponents_;
    std::vector<std::unique_ptr<Node>> removed_;
};

}  // namespace mapwright
