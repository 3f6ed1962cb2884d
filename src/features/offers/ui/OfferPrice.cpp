#include "features/offers/ui/OfferPrice.h"

#include "engine/flow/Loop.h"
#include "engine/widgets/Visuals.h"
#include "shell/ui/BuyButton.h"
#include "world/economy/WalletService.h"

namespace mapwright {

void OfferPrice::Show(const OfferPriceData& price) {
    if (price.price.amount > 0)
        ShowCheck(node, {Refusal::None, price.price});
    else
        node.Find<Text>("Label").Set(price.localizedPrice);
    GreyWhileUnpayable(price.price);
}

void OfferPrice::GreyWhileUnpayable(const PriceAward& price) {
    auto follow = [this, price, &face = node.Get<Shape>()] { face.muted = !wallet_.CanWithdraw(price); };
    follow();
    following_ = Scope();
    following_.EndWith(node.LifeScope());
    following_.Add(Loop::Current().On(StepPhase::EndOfFrame, follow));
}

}  // namespace mapwright
