#pragma once
#include "engine/flow/Scope.h"

namespace mapwright {

// The pages of the event's window, from left to right.
enum class LostTreasuresPage { Goals, Discovery, Shop };

// A part of the event, such as its goals, its milestones or its offers. A class that is bound as `ILostTreasuresPart`
// works while the event runs, and its notifications are counted in the badges on the map's button and the window's
// tabs.
class ILostTreasuresPart {
public:
    virtual ~ILostTreasuresPart() = default;

    // Called when the event starts, or continues in another scene. Everything added to the scope ends with the event,
    // or with the scene.
    virtual void Begin(Scope& period) = 0;
    // Called when the event has ended: the last chance to use the record before it is reset.
    virtual void Finish() {}

    // How many things wait for the player on that page.
    virtual int NotificationsCount([[maybe_unused]] LostTreasuresPage page) const { return 0; }
};

}  // namespace mapwright
