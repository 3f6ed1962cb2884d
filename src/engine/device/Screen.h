#pragma once
#include <cstddef>
#include <memory>
#include <optional>
#include <string>

#include "engine/draw/DrawList.h"

struct SDL_Window;

namespace mapwright {

class Atlas;

enum class ScreenMode { Window, Headless };

struct ScreenSettings {
    ScreenMode mode = ScreenMode::Window;
    int width = 1080, height = 1920;
    std::string title = "Mapwright";
};

// Figures about the last frame; unknown ones are 0.
struct FrameFigures {
    int frame = 0;           // its number, from 1
    float frameSeconds = 0;  // from one frame's end to the next
    float updateSeconds = 0;
    float drawSeconds = 0;
    int drawCalls = 0;
    int triangles = 0, vertices = 0;
    std::size_t memoryBytes = 0;
};

// What the player sees: a window or, without a display, the same picture in memory.
class Screen {
public:
    Screen(Atlas& atlas, const ScreenSettings& settings);
    ~Screen();

    Vec2 Pixels() const;
    // The part of the screen inside the device's bars and rounded corners, in pixels from the lower left corner.
    Rect SafeArea() const;
    // Unknown for a window on a desktop, which may be large and still represent a phone.
    std::optional<float> DiagonalInches() const;
    int RefreshRate() const;  // 0 without a display
    SDL_Window* Window() const;
    void SetIcon(const std::string& drawing);  // the window's icon, an SVG

    // The largest scale at which the whole reference size fits on this screen.
    float PixelsPerPoint(Vec2 referenceSize = {1080, 1920}) const;

    void Show(const DrawList& list, Color background);
    // Saves the last frame as a PNG. The list that was shown must still exist, unchanged. If the file can't be written,
    // logs that and returns false.
    [[nodiscard]] bool Save(const std::string& path) const;
    const FrameFigures& Figures() const;
    int targetFrameRate = 60;  // the game itself always takes 60 steps per second
    float updateSeconds = 0;   // how long the game's steps took; set by the loop that runs them

private:
    struct Hidden;
    std::unique_ptr<Hidden> hidden_;
};

}  // namespace mapwright
