#pragma once

namespace mapwright {

// Why something that the player decided wasn't done. Nothing has changed then. An action checks everything again when
// it is carried out, whatever was shown before.
enum class [[nodiscard]] Refusal{
    None,  // it is done
    NotAvailable,
    NotEnoughCurrency,
};

}  // namespace mapwright
