#pragma once

namespace mapwright {

// Logs whether this device saves a good record, and refuses to replace it with a broken one. Uses a store of its own,
// so the player's save isn't touched.
void RunQuickTest();

}  // namespace mapwright
