#pragma once
#include "engine/nodes/Node.h"

namespace mapwright {

class CtBot;
class CtBotService;
class CtConfigProvider;

// While active, its text shows the name and the difficulty of each bot on the event's map, and when it acts next.
class CtDebugBotInfoView : public Component {
public:
    CtDebugBotInfoView(Node& owner, CtBotService& bots, const CtConfigProvider& config)
        : Component(owner), bots_(bots), config_(config) {}
    void Fields(RecordFields&) {}

    void OnActivated() override;

private:
    std::string Describe(const CtBot& bot) const;

    CtBotService& bots_;
    const CtConfigProvider& config_;
};

}  // namespace mapwright
