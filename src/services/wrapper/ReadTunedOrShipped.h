#pragma once
#include <functional>
#include <stdexcept>

#include "engine/data/AuthoredFile.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "services/wrapper/Sieve.h"

namespace mapwright {

// Where people find that text of a document: its file, or with the publisher.
std::string PlaceOfDocument(const Files& files, std::string_view name, std::string_view text);

// A document as it is tuned now, the text in the field of its name in KwoWrapperGameConfig. Where that is missing,
// unreadable or of no use, the log says so and the one that the game was shipped with serves. Without that one the map
// doesn't start, or a moment in which it can't be read would cost the player what the document speaks of. Misspelt
// fields and single entries that this version can't use are passed over and named in the log (Slips, Sieve).
template <class T, class IsUsable>
T ReadTunedOrShipped(const KwoWrapperGameConfig& config, const Files& files, std::string_view name, IsUsable isUsable) {
    constexpr std::string_view reader = "ReadTunedOrShipped";
    std::string reason = "it is empty";
    const auto read = [&](const std::string& text) {
        reason.clear();
        const auto place = [&] { return PlaceOfDocument(files, name, text); };
        const auto tree = Json::Parse(text, &reason);
        const Slips slips;
        auto record = tree ? FromJson<T>(*tree, &reason) : std::nullopt;
        if constexpr (requires(T& read, const Sieve& sieve) { read.Sift(sieve); })
            if (record) record->Sift(Sieve(*tree, place));
        if (tree)
            for (auto& slip : slips.Find(*tree)) Log::Warning(reader, "{}: {}", place(), slip);
        if (record && !std::invoke(isUsable, *record)) {
            reason = "too little of it can be used";
            record.reset();
        }
        return record;
    };
    auto& tuned = config.Document(name);
    if (!tuned.empty())
        if (auto record = read(tuned)) return *std::move(record);
    Log::Warning(reader, "{}: the tuned document is of no use, the shipped one serves: {}: {}", name,
                 PlaceOfDocument(files, name, tuned), reason);
    const auto address = KwoWrapperGameConfig::ShippedDocument(files, name);
    auto shipped = read(files.Read(address, reader).value_or(""));
    if (!shipped) throw std::runtime_error(fmt::format("{}: the shipped document is of no use: {}", address, reason));
    return *std::move(shipped);
}

}  // namespace mapwright
