#include "features/events/leaderboard/ui/UserProfileWindow.h"

#include "engine/draw/Fonts.h"
#include "engine/widgets/InputField.h"
#include "features/events/leaderboard/LeaderboardSettings.h"
#include "features/events/leaderboard/UserProfileService.h"
#include "services/audio/IAudioService.h"
#include "services/core/ids/SoundIds.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {
namespace {

constexpr int shortestName = 3, longestName = 14;

// Names are measured in 16-bit units. Rarer characters, which have four bytes in UTF-8, take two of them.
int UnitsOf(char byte) {
    const auto bits = static_cast<unsigned char>(byte);
    if ((bits & 0xC0) == 0x80) return 0;
    return bits >= 0xF0 ? 2 : 1;
}

int LengthOf(std::string_view name) {
    int length = 0;
    for (char byte : name) length += UnitsOf(byte);
    return length;
}

std::string_view CutToFit(std::string_view name) {
    int length = 0;
    for (std::size_t at = 0; at < name.size(); ++at)
        if ((length += UnitsOf(name[at])) > longestName) return name.substr(0, at);
    return name;
}

}  // namespace

void UserProfileWindow::OnFocus() {
    auto& input = node.Find<InputField>("UserName");
    input.Write(profile_.Name());
    focused.Add(input.Changed.Connect([this](const std::string& name) { OnUserNameChange(name); }));
    focused.Add(node.GetStage().input.KeyPressed.Connect([this, &input](std::string_view key) {
        if (key == "Return") OnUserNameChanged(input.Written());
    }));
    focused.Add(node.Find<Button>("EditName").Clicked.Connect([&input] { input.Focus(); }));
    FillList(node.Find("Variant"), settings_.AllAvatars(), [this](Node& variant, const std::string& avatar, int id) {
        variant.Find<Image>("Avatar").Set(avatar);
        variant.LifeScope().Add(variant.Get<Button>().Clicked.Connect([this, id] { OnAvatarVariantSelected(id); }));
    });
    AcceptName();
    RedrawUserAvatar();
}

void UserProfileWindow::OnBlur() { OnUserNameChanged(node.Find<InputField>("UserName").Written()); }

void UserProfileWindow::OnCloseClick() {
    const bool isValid = IsNameValid(node.Find<InputField>("UserName").Written());
    const bool wasWarned = invalidConfirmCount_ > 0;
    if (!isValid) RefuseName();
    if (isValid || wasWarned) Close();
}

// --- The name

bool UserProfileWindow::IsNameValid(std::string_view name) const {
    const int length = LengthOf(name);
    return length >= shortestName && length <= longestName && fonts_.Hold(name);
}

void UserProfileWindow::OnUserNameChange(std::string_view name) {
    const auto fitting = CutToFit(name);
    node.Find("InvalidName").SetActive(false);
    if (fitting == name) return;
    node.Find<InputField>("UserName").Write(fitting);
    RefuseName();
}

void UserProfileWindow::OnUserNameChanged(std::string_view name) {
    if (!IsNameValid(name)) return RefuseName();
    profile_.SetProfileName(std::string(name));
    AcceptName();
}

void UserProfileWindow::RefuseName() {
    ++invalidConfirmCount_;
    node.Find("InvalidName").SetActive(true);
}

void UserProfileWindow::AcceptName() {
    invalidConfirmCount_ = 0;
    node.Find("InvalidName").SetActive(false);
}

// --- The avatar

void UserProfileWindow::OnAvatarVariantSelected(int avatarId) {
    audio_.Play(Constants::Sound::UI::CLICK_ACTION);
    profile_.SetProfileAvatarId(avatarId);
    RedrawUserAvatar();
}

void UserProfileWindow::RedrawUserAvatar() {
    node.Find<Image>("UserAvatar").Set(settings_.GetAvatar(profile_.AvatarId()));
    auto& variants = RowList::Of(node.Find("Variant"));
    for (int id = 0; id < variants.Count(); ++id) variants.At(id).Find("Used").SetActive(id == profile_.AvatarId());
}

}  // namespace mapwright
