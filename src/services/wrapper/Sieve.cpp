#include "services/wrapper/Sieve.h"

#include "services/core/resources/KnownResources.h"

namespace mapwright {

std::string Sieve::ForEyes(std::string entry) {
    constexpr std::size_t most = 120;
    for (auto& known : AllKnownResources())
        if (const auto place = entry.find(known.id); place != entry.npos && !known.readableId.empty())
            entry.replace(place, known.id.size(), known.readableId);
    return entry.size() <= most ? entry : entry.substr(0, most) + " ...";
}

}  // namespace mapwright
