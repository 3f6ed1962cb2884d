#pragma once
#include <cstddef>

namespace mapwright {

// What the program has taken from its own heap, and what that holds of the system's memory. In bytes.
struct HeapMemory {
    std::size_t allocated = 0, reserved = 0;
    static HeapMemory Now();
};

}  // namespace mapwright
