#include "engine/widgets/InputField.h"

#include <SDL_keyboard.h>

#include "engine/data/Record.h"
#include "engine/nodes/Stage.h"
#include "engine/widgets/Visuals.h"

namespace mapwright {
namespace {

bool ContinuesCharacter(char byte) { return (byte & 0xC0) == 0x80; }

auto CharacterCount(std::string_view text) {
    return std::ranges::count_if(text, [](char byte) { return !ContinuesCharacter(byte); });
}

void DropLastCharacter(std::string& text) {
    while (!text.empty() && ContinuesCharacter(text.back())) text.pop_back();
    if (!text.empty()) text.pop_back();
}

// Pasted text may hold line breaks and tabs, but a field has one line.
bool IsControl(char byte) { return static_cast<unsigned char>(byte) < ' ' || byte == 0x7F; }

}  // namespace

void InputField::Fields(RecordFields& field) {
    field("text", written_);
    field("placeholder", placeholder);
    field("maximumLength", maximumLength);
    field("isSecret", isSecret);
}

void InputField::Write(std::string_view text) {
    std::string fitting(text);
    std::erase_if(fitting, IsControl);
    const auto excess = maximumLength > 0 ? CharacterCount(fitting) - maximumLength : 0;
    for (auto i = excess; i > 0; --i) DropLastCharacter(fitting);
    if (fitting == written_) return;
    written_ = std::move(fitting);
    Show();
    Changed.Raise(written_);
}

void InputField::Focus() {
    if (std::exchange(hasFocus_, true)) return;
    auto& input = node.GetStage().input;
    focus_ = Scope();
    focus_.Add(input.TextTyped.Connect([this](std::string_view letters) { Write(written_ + std::string(letters)); }));
    focus_.Add(input.KeyPressed.Connect([this](std::string_view key) { OnKey(key); }));
    focus_.Add(input.FingerDown.Connect([this](const Finger& finger) {
        if (!node.Contains(finger.position)) Leave();
    }));
    focus_.Add(node.GetStage().Released.Connect([this] { Leave(); }));
    SDL_StartTextInput();
    Show();
    FocusChanged.Raise(true);
}

void InputField::Leave() {
    if (!std::exchange(hasFocus_, false)) return;
    focus_.End();
    SDL_StopTextInput();
    Show();
    FocusChanged.Raise(false);
    Submitted.Raise(written_);
}

void InputField::OnKey(std::string_view key) {
    if (key == "Return") return Leave();
    if (key != "Backspace") return;
    auto shorter = written_;
    DropLastCharacter(shorter);
    Write(shorter);
}

void InputField::OnTouch(const TouchEvent& touch) {
    if (touch.kind == TouchKind::Click && node.CanInteract()) Focus();
}

void InputField::Show() {
    auto& text = node.Get<Text>();
    text.style.hasTags = false;
    if (written_.empty() && !hasFocus_) return text.Set(placeholder);
    if (!isSecret) return text.Set(written_);
    std::string dots;
    for (auto count = CharacterCount(written_); count > 0; --count) dots += "\u2022";
    text.Set(dots);
}

// Draws a cursor after the last letter.
void InputField::DrawAbove(Painter& painter) {
    if (!hasFocus_) return;
    const auto& text = node.Get<Text>();
    const auto rect = node.LocalRect();
    const float width = text.TextSize().x, height = text.DrawnSize();
    const float start = rect.x + (rect.width - width) * static_cast<float>(text.style.horizontal) / 2;
    painter.DrawShape({start + width + 4, rect.Center().y - height / 2, 4, height}, {.fill = text.style.color});
}

}  // namespace mapwright
