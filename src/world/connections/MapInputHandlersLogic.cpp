#include "world/connections/MapInputHandlersLogic.h"

namespace mapwright {

MapInputHandlersLogic::MapInputHandlersLogic(Input& input, MapUserInput& userInput, Handlers oneFinger,
                                             IMapInputHandler& camera)
    : input_(input),
      userInput_(userInput),
      oneFinger_(std::move(oneFinger)),
      camera_(camera),
      down_(input.FingerDown.Connect([this](const Finger& finger) { OnFingerDown(finger); })),
      update_(input.FingerUpdate.Connect([this](const Finger& finger) { OnFingerUpdate(finger); })),
      up_(input.FingerUp.Connect([this](const Finger& finger) { OnFingerUp(finger); })) {}

void MapInputHandlersLogic::OnFingerDown(const Finger& finger) {
    Replace(nullptr);
    userInput_.OnFingerDown(finger);
    current_ = FindHandler(finger);
    finger_ = finger;
    if (current_) current_->ProcessDown(finger);
}

void MapInputHandlersLogic::OnFingerUpdate(const Finger& finger) {
    userInput_.OnFingerUpdate(finger);
    if (!current_) return;
    if (!current_->ShouldContinueHandling(finger))
        if (auto* next = FindNextHandler(finger)) {
            Replace(next);
            next->ProcessDown(finger);
        }
    finger_ = finger;
    current_->ProcessUpdate(finger);
}

void MapInputHandlersLogic::OnFingerUp(const Finger& finger) {
    userInput_.OnFingerUp(finger);
    if (auto* handler = std::exchange(current_, nullptr)) handler->ProcessUp(finger);
    userInput_.closedPopup = nullptr;
}

IMapInputHandler* MapInputHandlersLogic::FindHandler(const Finger& finger) {
    if (finger.overInterface) return nullptr;
    if (input_.FingerCount() == 2) return &camera_;
    if (input_.FingerCount() > 2 || !userInput_.IsDownAllowed()) return nullptr;
    if (userInput_.CatchesMap()) return &camera_;
    for (auto* handler : oneFinger_)
        if (handler->CanHandle(finger)) return handler;
    return nullptr;
}

IMapInputHandler* MapInputHandlersLogic::FindNextHandler(const Finger& finger) {
    bool isLater = false;
    for (auto* handler : oneFinger_) {
        if (isLater && handler->CanHandle(finger)) return handler;
        isLater |= handler == current_;
    }
    return nullptr;
}

void MapInputHandlersLogic::Replace(IMapInputHandler* next) {
    if (auto* previous = std::exchange(current_, next)) previous->ProcessUp(finger_);
}

}  // namespace mapwright
