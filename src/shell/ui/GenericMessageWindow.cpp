#include "shell/ui/GenericMessageWindow.h"

#include "engine/widgets/Buttons.h"
#include "engine/widgets/Visuals.h"
#include "shell/ui/UiTexts.h"

namespace mapwright {

namespace Texts = Constants::Localization::GenericMessage;

GenericMessageWindow::Data GenericMessageWindow::Sample() {
    return {"generic_message_confirmation", "battle_pass_need_silver_lane", "", "", [] {}};
}

void GenericMessageWindow::OnFocus() {
    node.Find<Text>("Title").SetKey(data_.headerKey);
    node.Find<Text>("Body").SetKey(data_.bodyKey, data_.bodyValues);
    node.Find("ButtonBlock").SetActive(data_.okAction != nullptr);
    node.Find<Text>("Ok/Label").SetKey(data_.okLabelKey.empty() ? Texts::OK : data_.okLabelKey);
    node.Find<Text>("Cancel/Label").SetKey(data_.cancelLabelKey.empty() ? Texts::CANCEL : data_.cancelLabelKey);

    focused.Add(node.Find<Button>("Ok").Clicked.Connect([this] { CloseWith(data_.okAction); }));
    focused.Add(node.Find<Button>("Cancel").Clicked.Connect([this] { OnCloseClick(); }));
}

void GenericMessageWindow::CloseWith(std::function<void()> action) {
    if (action) action();
    Close();
}

}  // namespace mapwright
