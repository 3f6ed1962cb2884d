#pragma once
#include <cstddef>

namespace mapwright {

// How much of its heap the program uses, and how much memory the heap has taken from the system, in bytes.
struct HeapMemory {
    std::size_t allocated = 0, reserved = 0;
    static HeapMemory Now();
};

// From now on, threads share the memory that they free, and the system gets it back. By default, each thread keeps the
// most that it ever used.
void ShareFreedMemory();

}  // namespace mapwright
