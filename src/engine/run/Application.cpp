#include "engine/run/Application.h"

#include <SDL.h>

#include <chrono>
#include <csignal>

#include "engine/data/PlaceOfName.h"
#include "engine/device/Clipboard.h"
#include "engine/device/HeapMemory.h"
#include "engine/draw/Palette.h"
#include "engine/draw/PicturesOnWorkers.h"

namespace mapwright {
namespace {

volatile std::sig_atomic_t isHungUp = 0;

// If its terminal is closed, the game quits as if its window had been closed, unless it was started to survive that.
void ListenForHangUp() {
    isHungUp = 0;
    if (std::signal(SIGHUP, [](int) { isHungUp = 1; }) == SIG_IGN) std::signal(SIGHUP, SIG_IGN);
}

// Behind other windows, a quarter of the frames is enough.
int FramesPerSecond(const Screen& screen) {
    constexpr int behindOthers = 15;
    const bool isInFront = SDL_GetWindowFlags(screen.Window()) & SDL_WINDOW_INPUT_FOCUS;
    return isInFront ? screen.targetFrameRate : behindOthers;
}

// A frame may come up to half a step early; otherwise, after one that came a little late, the next would be skipped.
bool IsFrameDue(double secondsSinceLast, int framesPerSecond) {
    return framesPerSecond < 1 || secondsSinceLast >= 1.0 / framesPerSecond - Loop::stepSeconds / 2;
}

// Whether these modifier keys turn a letter into a command. The right Alt key, which is also used to type letters, may
// be reported as Ctrl and Alt together.
bool IsCommand(int modifiers) { return (modifiers & (KMOD_CTRL | KMOD_GUI)) && !(modifiers & KMOD_ALT); }

// Keyboards for other scripts have another letter in the place of V.
bool IsPaste(const SDL_Keysym& key) {
    const bool isV = key.sym == SDLK_v || (key.sym > 0x7F && key.scancode == SDL_SCANCODE_V);
    return isV && IsCommand(key.mod);
}

void PressKey(const SDL_Keysym& key, Input& input) {
    if (key.sym == SDLK_AC_BACK || key.sym == SDLK_ESCAPE) return input.PressBack();
    if (IsPaste(key)) return input.Type(ClipboardText());
    input.PressKey(SDL_GetKeyName(key.sym == SDLK_KP_ENTER ? SDLK_RETURN : key.sym));
}

}  // namespace

Application::Application(const ApplicationSettings& settings)
    : files(settings.dataFolder, settings.contentFolder),
      sound(files, settings.screen.mode == ScreenMode::Headless ? Sound::Output::None : Sound::Output::Device),
      screen(atlas, settings.screen),
      pictures(atlas, [this](std::string_view address) { return files.TryRead(address); }) {
    ShareFreedMemory();
    LoadPalette(files, fonts);
    if (screen.Window())
        if (auto icon = files.TryRead("Assets/Interface/Icon.svg")) screen.SetIcon(*icon);
    container.Give(loop);
    container.Give(files);
    container.Give(preferences);
    container.Give(sound);
    container.Give(haptics);
    container.Give(signals);
    container.Give(device);
    container.Give(commands);
    container.Give(input);
    container.Give(screen);
    container.Give(pictures);
    container.Give(atlas);
    container.Give(fonts);
    container.Give(layouts);
    container.Give(stage);
    container.Give(scenes);

    FitStageToScreen();
    auto each = [this](StepPhase phase, std::function<void(float)> work) {
        scope_.Add(loop.On(phase, std::move(work)));
    };
    each(StepPhase::Input, [this](float seconds) {
        stage.StartNewNodes();
        input.Step(seconds, stage, loop.StepsLeft());
    });
    each(StepPhase::LateTick, [this](float seconds) { sound.Step(seconds); });
    each(StepPhase::Layout, [this](float) { stage.LayOut(); });
    each(StepPhase::Free, [this](float) { stage.FreeRemovedNodes(); });
}

Application::~Application() {
    Quit();
    ForgetNamedContent();
}

void Application::FitStageToScreen() {
    const float scale = screen.PixelsPerPoint(stage.referenceSize);
    const auto safe = screen.SafeArea();
    stage.SetScreen(screen.Pixels() / scale, {safe.x / scale, safe.y / scale, safe.width / scale, safe.height / scale});
}

void Application::Draw() {
    FitStageToScreen();
    painter.Begin(screen.Pixels(), screen.PixelsPerPoint(stage.referenceSize));
    stage.Draw(painter);
    screen.Show(painter.List(), Color::FromHex(0));
}

bool Application::SavePicture(const std::string& path) {
    stage.LayOut();
    Draw();
    return screen.Save(path);
}

void Application::SetPaused(bool isPaused) {
    if (isPaused == isPaused_) return;
    isPaused_ = isPaused;
    lastAwake_ = UptimeSeconds();  // otherwise the time in the background would count as sleep too
    if (isPaused) {
        input.CancelAll();
        stage.ReleaseAll();
    }
    sound.SetPaused(isPaused);
    device.Paused.Raise(isPaused);
    if (isPaused) device.LastChanceToSave.Raise();
}

void Application::NoticeSleep() {
    constexpr double longestFrame = 10;
    const double now = UptimeSeconds();
    if (now - std::exchange(lastAwake_, now) < longestFrame || isPaused_) return;
    SetPaused(true);
    SetPaused(false);
}

void Application::Quit() {
    if (std::exchange(hasQuit_, true)) return;
    device.WantsToQuit.Raise();
    device.Quits.Raise();
    device.LastChanceToSave.Raise();
}

void Application::Run() {
    using Clock = std::chrono::steady_clock;
    ListenForHangUp();
    SetPicturesDrawnOnWorkers(true);
    Draw();
    auto lastDrawn = Clock::now();
    for (auto last = lastDrawn; !hasQuit_;) {
        SDL_Event event;
        while (SDL_PollEvent(&event)) Handle(event);
        if (isHungUp) return Quit();
        FitStageToScreen();  // so that the steps already lay out the interface for this size
        NoticeSleep();
        const auto now = Clock::now();
        const double seconds = std::chrono::duration<double>(now - last).count();
        last = now;
        const int steps = isPaused_ ? 0 : loop.Advance(seconds);
        screen.updateSeconds = std::chrono::duration<float>(Clock::now() - now).count();
        const std::chrono::duration<double> sinceDrawn = now - lastDrawn;
        if (steps > 0 && IsFrameDue(sinceDrawn.count(), FramesPerSecond(screen))) {
            lastDrawn = now;
            Draw();
        } else {
            SDL_Delay(isPaused_ ? 50 : 1);
        }
    }
}

Vec2 Application::StagePoint(float x, float y) const { return Vec2{x, 1 - y} * stage.Size(); }

void Application::Handle(const SDL_Event& event) {
    constexpr int mouseFinger = -1;
    auto mousePoint = [&](int x, int y) {
        int width = 1, height = 1;
        SDL_GetWindowSize(screen.Window(), &width, &height);
        return StagePoint(static_cast<float>(x) / static_cast<float>(width),
                          static_cast<float>(y) / static_cast<float>(height));
    };
    const auto& touch = event.tfinger;
    const auto& button = event.button;
    const auto finger = static_cast<int>(touch.fingerId);
    switch (event.type) {
        case SDL_QUIT:
            return Quit();
        case SDL_FINGERDOWN:
            return input.Press(finger, StagePoint(touch.x, touch.y));
        case SDL_FINGERMOTION:
            return input.Move(finger, StagePoint(touch.x, touch.y));
        case SDL_FINGERUP:
            return input.Release(finger);
        case SDL_MOUSEBUTTONDOWN:
            if (button.which != SDL_TOUCH_MOUSEID && button.button == SDL_BUTTON_LEFT)
                input.Press(mouseFinger, mousePoint(button.x, button.y));
            return;
        case SDL_MOUSEMOTION:
            if (event.motion.which != SDL_TOUCH_MOUSEID)
                input.Move(mouseFinger, mousePoint(event.motion.x, event.motion.y));
            return;
        case SDL_MOUSEBUTTONUP:
            if (button.which != SDL_TOUCH_MOUSEID && button.button == SDL_BUTTON_LEFT) input.Release(mouseFinger);
            return;
        case SDL_MOUSEWHEEL:
            return input.Wheel(mousePoint(event.wheel.mouseX, event.wheel.mouseY), event.wheel.preciseY);
        case SDL_KEYDOWN:
            return PressKey(event.key.keysym, input);
        case SDL_TEXTINPUT:
            if (!IsCommand(SDL_GetModState())) input.Type(event.text.text);
            return;
        case SDL_APP_WILLENTERBACKGROUND:
            return SetPaused(true);
        case SDL_APP_DIDENTERFOREGROUND:
            return SetPaused(false);
        case SDL_WINDOWEVENT:
            if (const auto change = event.window.event;
                change == SDL_WINDOWEVENT_MINIMIZED || change == SDL_WINDOWEVENT_HIDDEN)
                SetPaused(true);
            else if (change == SDL_WINDOWEVENT_RESTORED || change == SDL_WINDOWEVENT_SHOWN)
                SetPaused(false);
            return;
        default:
            return;
    }
}

}  // namespace mapwright
