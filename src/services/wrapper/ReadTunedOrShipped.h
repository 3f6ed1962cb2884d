#pragma once
#include <functional>
#include <stdexcept>

#include "engine/data/AuthoredFile.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "services/wrapper/Sieve.h"

namespace mapwright {

// A document as it is tuned now, the text in the field of its name in KwoWrapperGameConfig. Where that is missing,
// unreadable or of no use, the log says so and the one that the game was shipped with serves. Without that one the map
// doesn't start, or a moment in which it can't be read would cost the player what the document speaks of. Single
// entries that this version can't use are passed over (Sieve).
template <class T, class IsUsable>
T ReadTunedOrShipped(const KwoWrapperGameConfig& config, const Files& files, std::string_view name, IsUsable isUsable) {
    constexpr std::string_view reader = "ReadTunedOrShipped";
    const auto isOfUse = [&](std::optional<T>& record) {
        if constexpr (requires(T& read, const Sieve& sieve) { read.Sift(sieve); })
            if (record) record->Sift(Sieve(name));
        return record && std::invoke(isUsable, *record);
    };
    if (auto& tuned = config.Document(name); !tuned.empty())
        if (auto record = TryReadJson<T>(tuned); isOfUse(record)) return *std::move(record);
    Log::Warning(reader, "{}: the tuned document is of no use, the shipped one serves", name);
    auto shipped = TryReadAuthoredFile<T>(files, KwoWrapperGameConfig::ShippedDocument(files, name), reader);
    if (!isOfUse(shipped)) throw std::runtime_error(fmt::format("{}: the shipped document is of no use", name));
    return *std::move(shipped);
}

}  // namespace mapwright
