#include "shell/ui/BuyButton.h"

#include "engine/data/Localization.h"
#include "engine/data/Record.h"
#include "engine/flow/Loop.h"
#include "engine/widgets/Visuals.h"
#include "services/core/ids/ResourceIds.h"
#include "services/core/texts/LocalizationKeys.h"
#include "services/core/texts/NumberText.h"
#include "shell/ui/HintPopupService.h"

namespace mapwright {

void ShowCheck(Node& button, const Refusal& check, std::string_view freeKey) {
    const auto [currency, amount] = check.price;
    auto& label = button.Find<Text>("Label");
    if (check.IsRefused() && check != Refusal::NotEnoughCurrency) {
        label.SetKey(check.reason, check.values);
    } else if (amount == 0) {
        label.SetKey(freeKey.empty() ? Constants::Localization::Global::FREE_KEY : freeKey);
    } else {
        label.SetKey({});  // otherwise a change of language would bring the old text back
        label.Set(fmt::format("{} {}", ToKFormat(amount), Constants::Icons::GetIconForResource(currency)));
    }

    auto& face = button.Get<Shape>();
    const bool isCrystals = currency == Constants::UserResource::CRYSTAL;
    face.style.fill = Color::FromText(isCrystals ? "purple" : "green").value();
    face.style.edge = Color::FromText(isCrystals ? "purple edge" : "green edge").value();
    label.style.pictureOutline = isCrystals ? Color() : Color{0, 0, 0, 0};
    face.muted = check != Refusal::None;
}

void BuyButton::Fields(RecordFields& field) { field("freeKey", freeKey); }

void BuyButton::Sell(std::function<Refusal()> check, std::function<void()> buy) {
    selling_ = Scope();
    selling_.EndWith(node.LifeScope());
    shown_.reset();  // the language may have changed
    Show(check());
    selling_.Add(Loop::Current().On(StepPhase::EndOfFrame, [this, check] {
        if (node.Active()) Show(check());
    }));
    selling_.Add(node.Get<Button>().Clicked.Connect([this, check, buy = std::move(buy)] {
        const auto refusal = check();
        if (refusal == Refusal::NotEnoughCurrency) hints_.Show(refusal.reason, node);
        if (refusal.IsDone()) buy();
    }));
}

void BuyButton::Show(const Refusal& check) {
    if (shown_ != check) ShowCheck(node, *(shown_ = check), freeKey);
}

}  // namespace mapwright
