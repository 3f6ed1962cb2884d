#pragma once

namespace mapwright {

class Files;
class Fonts;

// Gives colours the names that Assets/Settings/Palette.json has for them, in all files and texts that are read from
// now on. Without that file they have none.
void LoadPalette(const Files& files, Fonts& fonts);

}  // namespace mapwright
