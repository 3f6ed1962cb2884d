#pragma once
#include "shell/ui/FeedbackService.h"
#include "shell/ui/ILevelMapWindow.h"
#include "shell/ui/Window.h"

namespace mapwright {

class Haptics;
class IAudioService;
class LevelMapIconCache;
class LevelMapInfoProvider;
struct LevelMapLevelInfo;

// Shows the chain of levels as islands in one sea, with later levels farther up.
class LevelMapWindow : public Window, public ILevelMapWindow, public IDisableBuildingSound {
public:
    struct Data {
        bool isShowingAnimations = false;  // true when a level has just been finished: the player can't leave
    };

    LevelMapWindow(Node& view, const LevelMapInfoProvider& levels, LevelMapIconCache& icons, IAudioService& audio,
                   Haptics& haptics)
        : Window(view), levels_(levels), icons_(icons), audio_(audio), haptics_(haptics) {}

    void SetData(Data data) { data_ = data; }
    // Shows the rocket fly from the finished level to the next one, which then unlocks.
    Flow<> PlayNextLevelAnimation();

protected:
    void OnShow() override;

private:
    enum class Standing { Closed, Current, Finished };

    void ShowItem(Node& item, const LevelMapLevelInfo& level, Standing standing);
    Flow<> Fly(Node& flight);
    Flow<> PlayUnlockAnimation(Node& item);

    const LevelMapInfoProvider& levels_;
    LevelMapIconCache& icons_;
    IAudioService& audio_;
    Haptics& haptics_;
    Data data_;
};

}  // namespace mapwright
