#include "services/wrapper/ReadTunedOrShipped.h"

namespace mapwright {

std::string PlaceOfDocument(const Files& files, std::string_view name, std::string_view text) {
    const auto shipped = KwoWrapperGameConfig::ShippedDocument(files, name);
    return files.TryRead(shipped) == text ? shipped : fmt::format("{}, as the publisher tunes it", name);
}

}  // namespace mapwright
