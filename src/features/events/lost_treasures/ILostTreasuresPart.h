#pragma once
#include "engine/flow/Scope.h"

namespace mapwright {

// The pages of the event's window, from left to right.
enum class LostTreasuresPage { Goals, Discovery, Shop };

// A part of the event: its goals, its milestones, its offers. Bound as this, it works while the event runs, and its
// numbers are added to the badges of the map's button and of the window's tabs.
class ILostTreasuresPart {
public:
    virtual ~ILostTreasuresPart() = default;

    // The event starts, or goes on in another scene. All that joins the scope ends with the event, or with the scene.
    virtual void Begin(Scope& period) = 0;
    // The event's end has come: the last look at the record before it is reset.
    virtual void Finish() {}

    // What waits for the player on that page.
    virtual int NotificationsCount([[maybe_unused]] LostTreasuresPage page) const { return 0; }
};

}  // namespace mapwright
