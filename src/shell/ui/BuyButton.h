#pragma once
#include "engine/widgets/Buttons.h"
#include "world/economy/Refusal.h"

namespace mapwright {

class HintPopupService;

// Makes a button of the usual style say what an action's check says: its price, on purple if that is in crystals and
// else on green, or "Free", if no other text for what costs nothing is given. A refused one is grey, and tells any
// reason but a lack of money in place of the price.
void ShowCheck(Node& button, const Refusal& check, std::string_view freeKey = {});

// "Styles/BuyButton": a button that follows a check by itself. A tap buys, or shows a hint that the money is lacking.
//
//     row.Find<BuyButton>("Buy").Sell([=, this] { return shop_.Check(id); }, [=, this] { return shop_.TryBuy(id); });
class BuyButton : public Component {
public:
    BuyButton(Node& owner, HintPopupService& hints) : Component(owner), hints_(hints) {}
    void Fields(RecordFields& field);

    std::string freeKey;  // of the text for what costs nothing, in place of "Free"

    // In place of what it sold before. The check is asked in every frame in which the button shows. A purchase that
    // waits for a question or an ad starts a flow in a scope of the window.
    void Sell(std::function<Refusal()> check, std::function<void()> buy);

private:
    void Show(const Refusal& check);

    HintPopupService& hints_;
    std::optional<Refusal> shown_;
    Scope selling_;
};

}  // namespace mapwright
