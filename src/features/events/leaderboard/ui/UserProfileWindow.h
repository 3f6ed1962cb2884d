#pragma once
#include "shell/ui/Window.h"

namespace mapwright {

class Fonts;
class IAudioService;
class LeaderboardSettings;
class UserProfileService;

// The player's name and avatar, as leaderboards show them. An avatar applies at once, a name when it is confirmed or
// the window closes. An invalid name keeps the window from closing once, and is then dropped.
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
