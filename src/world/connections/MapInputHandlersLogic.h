#pragma once
#include <memory>
#include <vector>

#include "world/connections/MapUserInput.h"

namespace mapwright {

// Something that a finger can do on the map.
class IMapInputHandler {
public:
    // How far a finger may go, squared, before what waits for a tap gives it up.
    static constexpr float swipeThresholdSquared = 128;

    virtual ~IMapInputHandler() = default;
    virtual bool CanHandle(const Finger& finger) = 0;
    virtual void ProcessDown(const Finger&) {}
    virtual void ProcessUpdate(const Finger&) {}
    // The finger was lifted, or something else has it now; then it is no tap.
    virtual void ProcessUp(const Finger&) {}
    // False gives the finger to the next handler that wants it. Without one it stays here.
    virtual bool ShouldContinueHandling(const Finger&) const { return true; }

protected:
    static bool IsStill(const Finger& finger) { return finger.Way().SquaredLength() <= swipeThresholdSquared; }
};

// Gives a finger that goes down on the map to the first handler that wants it. Two fingers have a handler of their own;
// a guide that allows only one hex doesn't concern them.
class MapInputHandlersLogic {
public:
    using Handlers = std::vector<std::unique_ptr<IMapInputHandler>>;

    MapInputHandlersLogic(Input& input, MapUserInput& userInput, Handlers oneFinger,
                          std::unique_ptr<IMapInputHandler> twoFingers);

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
    std::unique_ptr<IMapInputHandler> twoFingers_;
    IMapInputHandler* current_ = nullptr;
    Finger finger_;  // what the current handler saw last
    Connection down_, update_, up_;
};

}  // namespace mapwright
