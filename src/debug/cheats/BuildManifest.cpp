#include "debug/cheats/BuildManifest.h"

#include <fmt/format.h>

#include "engine/data/Files.h"
#include "engine/data/Json.h"

namespace mapwright {

BuildManifest BuildManifest::Load(const Files& files) {
    constexpr std::size_t shortCommitId = 7;
    const auto manifest = Json::Parse(files.TryRead("Assets/BuildManifest.json").value_or("")).value_or(Json());
    auto read = [&](std::string_view name) { return manifest[name].AsText().value_or(""); };
    return {read("buildNumber"), read("scmCommitId").substr(0, shortCommitId), read("scmBranch")};
}

std::string DescribeVersions(const std::string& configVersion, const BuildManifest& build) {
    auto text = "Config: " + configVersion;
    auto add = [&](std::string_view name, const std::string& value) {
        if (!value.empty()) text += fmt::format("; {}: {}", name, value);
    };
    add("Build", build.buildNumber);
    add("Commit", build.scmCommitId);
    add("Branch", build.scmBranch);
    return text;
}

}  // namespace mapwright
