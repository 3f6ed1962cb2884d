#pragma once
#include <functional>
#include <stdexcept>

#include "engine/data/AuthoredFile.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "services/wrapper/Sieve.h"

namespace mapwright {

// For a document that only tunes a feature, whose record has sound defaults: Assets/Config/NAME.json, as it is tuned
// now. A mistake, like a misspelt field, is named in the log; what can be read still counts. What a feature can't do
// without, like its list of prizes, is read with ReadTunedOrShipped.
template <class T>
T ReadDocument(const KwoWrapperGameConfig& config, const std::string& name) {
    const auto found = config.otherDocuments.find(name);
    if (found == config.otherDocuments.end()) {
        Log::Warning("ReadDocument", "{}: there is no such document", name);
        return {};
    }
    if (auto record = TryReadAuthored<T>(found->second, name, "ReadDocument")) return *std::move(record);
    return TryReadJson<T>(found->second).value_or(T{});
}

// For a document that a feature can't do without, and that has a field in KwoWrapperGameConfig: where it is missing,
// unreadable or of no use, the log says so and the one that the game was shipped with serves. Without that one the map
// doesn't start, or a moment in which it can't be read would cost the player what the document speaks of. Single
// entries that this version can't use are passed over (Sieve).
template <class T, class IsUsable>
T ReadTunedOrShipped(std::string_view tuned, const Files& files, std::string_view name, IsUsable isUsable) {
    const auto isOfUse = [&](std::optional<T>& record) {
        if constexpr (requires(T& read, const Sieve& sieve) { read.Sift(sieve); })
            if (record) record->Sift(Sieve(name));
        return record && std::invoke(isUsable, *record);
    };
    if (!tuned.empty())
        if (auto record = TryReadJson<T>(tuned); isOfUse(record)) return *std::move(record);
    Log::Warning("ReadDocument", "{}: the tuned document is of no use, the shipped one serves", name);
    auto shipped = TryReadAuthoredFile<T>(files, KwoWrapperGameConfig::ShippedDocument(files, name), "ReadDocument");
    if (!isOfUse(shipped)) throw std::runtime_error(fmt::format("{}: the shipped document is of no use", name));
    return *std::move(shipped);
}

}  // namespace mapwright
