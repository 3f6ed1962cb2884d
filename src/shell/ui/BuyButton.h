#pragma once
#include "engine/widgets/Buttons.h"
#include "world/economy/Refusal.h"

namespace mapwright {

class HintPopupService;

// Makes a button of the usual style show the result of an action's check: the price, on purple for crystals and
// otherwise on green, or the text of `freeKey`, by default "Free", if it costs nothing. If the action is refused, the
// button is grey, and shows the reason in place of the price unless only the money is lacking.
void ShowCheck(Node& button, const Refusal& check, std::string_view freeKey = {});

// "Styles/BuyButton": a button that keeps showing the result of its check. A tap buys, or shows a hint if the money is
// lacking.
//
//     row.Find<BuyButton>("Buy").Sell([=, this] { return shop_.Check(id); }, [=, this] { return shop_.TryBuy(id); });
class BuyButton : public Component {
public:
    BuyButton(Node& owner, HintPopupService& hints) : Component(owner), hints_(hints) {}
    void Fields(RecordFields& field);

    std::string freeKey;  // key of the text for a price of 0; by default "Free"

    // Replaces what the button sold before. The check is called in every frame in which the button shows. If a purchase
    // has to wait for a question or an ad, let `buy` start a flow in a scope of the window.
    void Sell(std::function<Refusal()> check, std::function<void()> buy);

private:
    void Show(const Refusal& check);

    HintPopupService& hints_;
    std::optional<Refusal> shown_;
    Scope selling_;
};

}  // namespace mapwright
