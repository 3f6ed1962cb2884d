#pragma once
#include "engine/run/Application.h"

namespace mapwright {

// Plays the application as a person would. Its touches take the path of a real finger's, so covers, masks and locks
// count. Its actions are also available as commands ("tap Buy"); one that can't be done throws a Commands::Error. Once
// there is a tester, the clocks no longer run by themselves: they advance with the steps.
class Tester {
public:
    explicit Tester(Application& application);

    void Run(float seconds);
    void Tap(Vec2 point);
    // Taps the topmost node on the screen with that name or path; "Offer[2]/Buy" is in the third row of a list. Scrolls
    // to it if necessary. Throws if something else would get the touch.
    void Tap(std::string_view name);
    // Drags the lists around the node until it is in view, and lets them come to rest. The game runs on meanwhile.
    void ScrollTo(std::string_view name);
    // If the finger rests before it is lifted, nothing keeps gliding.
    void Drag(Vec2 from, Vec2 to, float restSeconds = 0);
    // Two fingers around the point, whose distance grows by the factor.
    void Pinch(Vec2 point, float factor);
    void Press(const std::string& key);  // "back", or as the keyboard calls it
    void Type(std::string_view text);

    Node& Find(std::string_view name) const;
    bool CanSee(std::string_view name) const;
    // All nodes on the screen, one per line, with their texts.
    std::string Tree() const;

private:
    bool DragTowards(Node& node);
    Vec2 PointOn(Node& node) const;
    Vec2 OnScreen(Vec2 point) const;  // the same point, or an error
    std::vector<Vec2> FindPoints(const std::string& words, std::size_t count) const;
    void AddCommands();

    Application& application_;
    Scope scope_;
};

}  // namespace mapwright
