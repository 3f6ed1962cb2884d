#pragma once

namespace mapwright {

class Files;
class Fonts;

// Reads the names of colours from Assets/Settings/Palette.json, for all files and texts that are read from now on.
// Without that file, colours have no names.
void LoadPalette(const Files& files, Fonts& fonts);

}  // namespace mapwright
