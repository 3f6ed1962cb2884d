#pragma once
#include <filesystem>

#include "engine/base/Time.h"
#include "engine/data/Files.h"
#include "engine/data/Preferences.h"
#include "engine/device/DeviceEvents.h"
#include "engine/device/Haptics.h"
#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "engine/device/Sound.h"
#include "engine/draw/Atlas.h"
#include "engine/draw/Fonts.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Picture.h"
#include "engine/flow/Commands.h"
#include "engine/flow/Container.h"
#include "engine/flow/Loop.h"
#include "engine/flow/Signals.h"
#include "engine/nodes/Stage.h"
#include "engine/run/Scenes.h"
#include "engine/widgets/Layouts.h"

union SDL_Event;

namespace mapwright {

struct ApplicationSettings {
    ScreenSettings screen;
    std::filesystem::path dataFolder;     // empty: the usual one, see Files
    std::filesystem::path contentFolder;  // empty: the game's own
};

// Everything that a game runs on. Each step reads the fingers, advances the game and lays out the interface; then the
// frame is drawn. Constructors can ask the container for every part but the painter.
class Application {
public:
    explicit Application(const ApplicationSettings& settings = {});
    ~Application();
    Application(const Application&) = delete;
    Application& operator=(const Application&) = delete;

    Loop loop;
    Files files;
    Preferences preferences{files};
    Sound sound;
    Haptics haptics;
    Signals signals;
    DeviceEvents device;
    Commands commands;

    Input input;
    Atlas atlas;
    Screen screen;
    Pictures pictures;
    Fonts fonts{atlas};
    Painter painter{pictures, fonts, atlas};
    Layouts layouts{files};
    Stage stage{input, pictures, fonts, layouts};

    Container container;
    Scenes scenes{loop, stage, container};

    // Runs the game in its window until the player quits.
    void Run();

    void FitStageToScreen();  // runs in each frame; call it after changing the stage's reference size
    void Draw();
    // Writes what a player would see now to a PNG file.
    [[nodiscard]] bool SavePicture(const std::string& path);

    // While the game is paused, it takes no steps, and it doesn't make up for them afterwards.
    void SetPaused(bool isPaused);
    bool IsPaused() const { return isPaused_; }
    // If the device has slept while the window was open, treats that time as time in the background. The main loop
    // calls this before it steps.
    void NoticeSleep();
    void Quit();
    bool HasQuit() const { return hasQuit_; }

private:
    void Handle(const SDL_Event& event);
    Vec2 StagePoint(float x, float y) const;  // from fractions of the window's size, y down

    Scope scope_;
    bool isPaused_ = false, hasQuit_ = false;
    double lastAwake_ = UptimeSeconds();
};

}  // namespace mapwright
