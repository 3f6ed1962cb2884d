#pragma once

namespace mapwright {

class Json;

// Describes one part of the event for the command `state`, which shows all parts as "capture". Bind a class as this
// interface to add its part.
class ICaptureState {
public:
    virtual ~ICaptureState() = default;
    virtual void Describe(Json& state) const = 0;
};

}  // namespace mapwright
