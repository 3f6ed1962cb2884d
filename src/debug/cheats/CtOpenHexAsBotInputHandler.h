#pragma once
#include <string>

#include "world/connections/IMapInputHandler.h"

namespace mapwright {

class CtBotBuildingConnectionService;
class DragCamera;
class Map;
class MapUserInput;
class OpenHexCommand;

// While a tester plays as a bot, a tap on the event's map only gives that bot the hex: for free, and however far away
// it is. Homes keep their owners.
class CtOpenHexAsBotInputHandler : public IMapInputHandler {
public:
    CtOpenHexAsBotInputHandler(const Map& map, OpenHexCommand& hexes, CtBotBuildingConnectionService& lines,
                               const MapUserInput& userInput, DragCamera& camera)
        : map_(map), hexes_(hexes), lines_(lines), userInput_(userInput), camera_(camera) {}

    std::string BotId;  // empty for none

    MapInputPlace InputPlace() const override { return MapInputPlace::First; }
    bool CanHandle(const Finger&) override;
    void ProcessDown(const Finger&) override;
    void ProcessUp(const Finger& finger) override;

private:
    const Map& map_;
    OpenHexCommand& hexes_;
    CtBotBuildingConnectionService& lines_;
    const MapUserInput& userInput_;
    DragCamera& camera_;
    Hex clickedHex_;
};

}  // namespace mapwright
