#pragma once
#include "engine/run/Application.h"

namespace mapwright {

// Plays the application as a person would, by the road of a real finger: covers, masks and locks count. What it does is
// also there as commands ("tap Buy"), and what can't be done is thrown as a Commands::Error. The clocks go by hand from
// now on, with the steps.
class Tester {
public:
    explicit Tester(Application& application);

    void Run(float seconds);
    void Tap(Vec2 point);
    // The topmost node of that name or path that is on the screen; "Offer[2]/Buy" is in the third row of a list. It is
    // scrolled to if need be. Throws if something else would get the touch.
    void Tap(std::string_view name);
    // Drags the lists around it until it is in sight, and lets them come to rest. The game goes on meanwhile.
    void ScrollTo(std::string_view name);
    // A finger that rests before it is lifted leaves nothing gliding.
    void Drag(Vec2 from, Vec2 to, float restSeconds = 0);
    // Two fingers around the point, whose distance grows by the factor.
    void Pinch(Vec2 point, float factor);
    void Press(const std::string& key);  // "back", or as the keyboard calls it
    void Type(std::string_view text);

    Node& Find(std::string_view name) const;
    bool CanSee(std::string_view name) const;
    // All that is on the screen, a node a line, with its texts.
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
