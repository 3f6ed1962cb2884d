#pragma once
#include "engine/run/Application.h"

namespace mapwright {

// Plays the application as a person would. Its touches take the same path as those of a real finger, so covers, masks
// and locks affect them. Its actions are also available as commands ("tap Buy"); an action that can't be done throws a
// Commands::Error. Once there is a tester, the clocks no longer run by themselves: they advance with the steps.
class Tester {
public:
    explicit Tester(Application& application);

    void Run(float seconds);
    void Tap(Vec2 point);
    // Taps the topmost node on the screen with that name or path; "Offer[2]/Buy" is in the third row of a list. Scrolls
    // to it if necessary. Throws if something else would get the touch.
    void Tap(std::string_view name);
    // Drags the lists around the node until it is in view, and lets them come to rest. The game continues meanwhile.
    void ScrollTo(std::string_view name);
    // If the finger rests before it is lifted, a list doesn't keep gliding.
    void Drag(Vec2 from, Vec2 to, float restSeconds = 0);
    // Puts two fingers around the point and multiplies their distance by `factor`.
    void Pinch(Vec2 point, float factor);
    void Press(const std::string& key);  // "back", or the key's name, like "Return"
    void Type(std::string_view text);

    Node& Find(std::string_view name) const;
    bool CanSee(std::string_view name) const;
    // All nodes on the screen, one per line, with their texts.
    std::string Tree() const;

private:
    bool DragTowards(Node& node);
    Vec2 PointOn(Node& node) const;
    Vec2 OnScreen(Vec2 point) const;  // returns the same point, or throws
    std::vector<Vec2> FindPoints(const std::string& words, std::size_t count) const;
    void AddCommands();

    Application& application_;
    Scope scope_;
};

}  // namespace mapwright
