#include "debug/cheats/CtOpenHexAsBotInputHandler.h"

#include "features/capture/bots/CtBotBuildingConnectionService.h"
#include "world/connections/DragCamera.h"
#include "world/connections/MapUserInput.h"
#include "world/economy/OpenHexCommand.h"

namespace mapwright {

bool CtOpenHexAsBotInputHandler::CanHandle(const Finger&) {
    clickedHex_ = *userInput_.DownHex();
    return !BotId.empty();
}

void CtOpenHexAsBotInputHandler::ProcessDown(const Finger&) { camera_.StartDrag(); }

void CtOpenHexAsBotInputHandler::ProcessUp(const Finger& finger) {
    camera_.StopDrag();
    const auto* tile = map_.Find(clickedHex_);
    if (!finger.tap || BotId.empty() || !tile || tile->isHome) return;
    hexes_.Capture(clickedHex_, BotId);
    lines_.RecalculateBotConnections(BotId, BotLines::Laid);
}

}  // namespace mapwright
