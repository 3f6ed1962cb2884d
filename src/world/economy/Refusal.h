#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "services/core/resources/PriceAward.h"
#include "services/core/texts/HintTexts.h"

namespace mapwright {

// What an action returns: its price, and the reason if it was refused. A refused action has changed nothing. An action
// checks everything again when it is carried out, whatever was shown before. A reason is the key of the text that
// explains it to the player, so a feature's own keys are reasons too.
//
//     Refusal Shop::Check(const Ware& ware) const {
//         if (ware.left == 0) return Texts::SOLD_OUT;
//         if (level_ < ware.level) return {Texts::NEEDS_LEVEL, {}, {std::to_string(ware.level)}};
//         return wallet_.Check(ware.price);
//     }
//     Refusal Shop::TryBuy(Ware& ware) {
//         if (auto refusal = wallet_.Pay(Check(ware), Withdraw::SHOP); refusal.IsRefused()) return refusal;
//         --ware.left;
//         wallet_.Accrue(ware.gift, Income::SHOP);
//         saves_.Commit();
//         return Refusal::None;
//     }
struct [[nodiscard]] Refusal {
    // NOLINTBEGIN(readability-identifier-naming): they read like the values of an enum.
    static constexpr std::string_view None = "";  // it is done, or can be
    static constexpr std::string_view NotAvailable = Constants::Localization::Hint::NOT_AVAILABLE;
    static constexpr std::string_view NotEnoughCurrency = Constants::Localization::Hint::NOT_ENOUGH_CURRENCY;
    static constexpr std::string_view NotMeant = "not_meant";  // the player has been told already: see `PayingSignal`
    // NOLINTEND(readability-identifier-naming)

    Refusal(std::string_view reason = None, PriceAward price = {}, std::vector<std::string> values = {})
        : reason(reason), price(price), values(std::move(values)) {}

    std::string_view reason;  // always a constant, so that it outlives the refusal
    PriceAward price;
    std::vector<std::string> values;  // for the placeholders in the reason's text

    bool IsDone() const { return reason == None; }  // after a check: it can be done
    bool IsRefused() const { return !IsDone(); }
    bool operator==(std::string_view other) const { return reason == other; }
    bool operator==(const Refusal&) const = default;
};

}  // namespace mapwright
