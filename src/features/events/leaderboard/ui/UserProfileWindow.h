#pragma once
#include "shell/ui/Window.h"

namespace mapwright {

class Fonts;
class IAudioService;
class LeaderboardSettings;
class UserProfileService;

// How the leaderboards show the player: his name and his avatar. All that he changes counts at once, but a name that
// won't do never does: it holds the window back once, and is forgotten when that closes.
class UserProfileWindow : public Window {
public:
    UserProfileWindow(Node& view, UserProfileService& profile, const LeaderboardSettings& settings, const Fonts& fonts,
                      IAudioService& audio)
        : Window(view), profile_(profile), settings_(settings), fonts_(fonts), audio_(audio) {}

private:
    void OnFocus() override;
    void OnBlur() override;
    void OnCloseClick() override;

    bool IsNameValid(std::string_view name) const;
    void OnUserNameChange(std::string_view name);   // with each letter
    void OnUserNameChanged(std::string_view name);  // it is confirmed
    void RefuseName();
    void AcceptName();
    void OnAvatarVariantSelected(int avatarId);
    void RedrawUserAvatar();

    UserProfileService& profile_;
    const LeaderboardSettings& settings_;
    const Fonts& fonts_;
    IAudioService& audio_;
    int invalidConfirmCount_ = 0;  // since the last valid name
};

}  // namespace mapwright
