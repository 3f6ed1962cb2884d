#pragma once
#include <functional>
#include <stdexcept>

#include "engine/data/AuthoredFile.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "services/wrapper/Sieve.h"

namespace mapwright {

// Returns where a document's text comes from, for log lines: its file, or the publisher.
std::string PlaceOfDocument(const Files& files, std::string_view name, std::string_view text);

// Reads a document as it is tuned now: the text in the field of its name in KwoWrapperGameConfig. If that text is
// missing, unreadable or useless, the log says so and the shipped document is used. If the shipped one is useless too,
// this throws and the map doesn't start: otherwise a brief read error would cost the player what the document
// describes. Misspelt fields and single entries that this version can't use are skipped and logged (Slips, Sieve).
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
