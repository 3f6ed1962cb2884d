#pragma once

namespace mapwright {

// Tells in the log whether this device keeps a good record, and refuses a broken one in its place. It has a store of
// its own, so the player's save isn't touched.
void RunQuickTest();

}  // namespace mapwright
