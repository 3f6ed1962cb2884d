#pragma once
#include <vector>

#include "world/connections/IMapInputHandler.h"
#include "world/connections/MapUserInput.h"

namespace mapwright {

// Gives a finger that goes down on the map to the first handler that wants it. Two fingers always move the camera, even
// while a guide allows only one hex, and so does a finger that catches the moving map.
class MapInputHandlersLogic {
public:
    using Handlers = std::vector<IMapInputHandler*>;

    MapInputHandlersLogic(Input& input, MapUserInput& userInput, Handlers oneFinger, IMapInputHandler& camera);

private:
    void OnFingerDown(const Finger& finger);
    void OnFingerUpdate(const Finger& finger);
    void OnFingerUp(const Finger& finger);
    IMapInputHandler* FindHandler(const Finger& finger);
    IMapInputHandler* FindNextHandler(const Finger& finger);
    void Replace(IMapInputHandler* next);

    Input& input_;
    MapUserInput& userInput_;
    Handlers oneFinger_;
    IMapInputHandler& camera_;
    IMapInputHandler* current_ = nullptr;
    Finger finger_;  // as the current handler last saw it
    Connection down_, update_, up_;
};

}  // namespace mapwright
