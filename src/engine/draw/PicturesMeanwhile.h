#pragma once

namespace mapwright {

// Whether no frame waits for pictures that take long to draw: other threads do it then, and they show when they are
// done, a frame or two later. A window wants that; scripts and tests see every picture at once.
void SetPicturesDrawnMeanwhile(bool on);

}  // namespace mapwright
