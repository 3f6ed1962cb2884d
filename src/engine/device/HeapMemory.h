#pragma once
#include <cstddef>

namespace mapwright {

// What the program has taken from its own heap, and what that holds of the system's memory. In bytes.
struct HeapMemory {
    std::size_t allocated = 0, reserved = 0;
    static HeapMemory Now();
};

// Threads share what they free, and the system gets it back. Otherwise each keeps the most that it ever used.
void ShareFreedMemory();

}  // namespace mapwright
