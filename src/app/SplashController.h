#pragma once
#include "engine/flow/Tween.h"
#include "engine/nodes/Node.h"

namespace mapwright {

class AnalyticsManager;
class Common;
class DatabaseService;

// The screen that covers a load: a rocket pulls the bar along, and a player who is stuck there can reach the support.
class SplashController {
public:
    SplashController(Node& parent, const DatabaseService& database, const Common& common, AnalyticsManager& analytics);

    Node& View() const { return view_; }
    // The rocket covers what is left of its way ten times as fast.
    Tween ForceComplete();

private:
    Tween FlyRocket(float speed, Ease ease);

    Node& view_;
    Tween flight_;
    Scope shown_;
};

}  // namespace mapwright
