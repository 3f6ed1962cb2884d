#pragma once

namespace mapwright {

// Lets other threads draw the pictures that take long, so that no frame waits for them; they appear a frame or two
// later. The game's window does this, while scripts and tests see every picture at once.
void SetPicturesDrawnOnWorkers(bool on);

}  // namespace mapwright
