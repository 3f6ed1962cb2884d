#pragma once
#include <stdexcept>

namespace mapwright {

// Thrown if a draft of a map has no room for its plan. Another draft may have.
struct BadLuck : std::runtime_error {
    using runtime_error::runtime_error;
};

}  // namespace mapwright
