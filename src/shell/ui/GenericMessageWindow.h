#pragma once
#include "shell/ui/Window.h"

namespace mapwright {

// A message, with a question if there is something to agree to.
class GenericMessageWindow : public Window {
public:
    struct Data {
        std::string headerKey, bodyKey;
        std::string okLabelKey, cancelLabelKey;                 // without one the button says OK or Cancel
        std::function<void()> okAction = {}, closeAction = {};  // without the first there is nothing to agree to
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
