#pragma once
#include "engine/data/AuthoredFile.h"
#include "services/wrapper/KwoWrapperGameConfig.h"

namespace mapwright {

// Reads a feature's document, Assets/Config/NAME.json, as it is tuned now. A mistake, like a misspelt field, is named
// in the log; what can be read still counts.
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

}  // namespace mapwright
