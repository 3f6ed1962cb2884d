#pragma once
#include <string_view>

namespace mapwright::Constants::Localization::Shop {
inline constexpr std::string_view SKIP_TICKET_DESCRIPTION = "shop_skip_tickets_description";
}  // namespace mapwright::Constants::Localization::Shop
