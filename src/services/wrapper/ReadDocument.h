#pragma once
#include "engine/base/Log.h"
#include "engine/data/Record.h"
#include "services/wrapper/KwoWrapperGameConfig.h"

namespace mapwright {

// Reads a feature's document, Assets/Config/NAME.json, as it is tuned now. A mistake, like a misspelt field, is named
// in the log; what can be read still counts.
template <class T>
T ReadDocument(const KwoWrapperGameConfig& config, const std::string& name) {
    const auto found = config.otherDocuments.find(name);
    const bool isThere = found != config.otherDocuments.end();
    std::string error = "there is no such document";
    T record;
    if (auto tree = isThere ? Json::Parse(found->second, &error) : std::nullopt;
        tree && RecordFields::ReadStrictly(*tree, record, error))
        return record;
    Log::Warning("ReadDocument", "{}: {}", name, error);
    return isThere ? TryReadJson<T>(found->second).value_or(T{}) : T{};
}

}  // namespace mapwright
