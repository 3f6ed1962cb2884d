#pragma once
#include "shell/ui/Window.h"

namespace mapwright {

// Shows a message, with the buttons OK and Cancel if there is something to agree to.
class GenericMessageWindow : public Window {
public:
    struct Data {
        std::string headerKey, bodyKey;
        std::string okLabelKey, cancelLabelKey;                 // by default "OK" and "Cancel"
        std::function<void()> okAction = {}, closeAction = {};  // without `okAction`, both buttons are hidden
        std::vector<std::string> bodyValues = {};
    };

    using Window::Window;
    void SetData(Data data) { data_ = std::move(data); }
    static Data Sample();

protected:
    void OnFocus() override;
    void OnCloseClick() override { CloseWith(data_.closeAction); }

private:
    void CloseWith(std::function<void()> action);

    Data data_;
};

}  // namespace mapwright
