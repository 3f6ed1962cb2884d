#pragma once
#include <stdexcept>

namespace mapwright {

// This draft of a map has no room for the plan; another one may have.
struct BadLuck : std::runtime_error {
    using runtime_error::runtime_error;
};

}  // namespace mapwright
