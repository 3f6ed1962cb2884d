#pragma once

namespace mapwright {

// Logs whether this device keeps a good record, and refuses a broken one in its place. Uses a store of its own, so the
// player's save isn't touched.
void RunQuickTest();

}  // namespace mapwright
