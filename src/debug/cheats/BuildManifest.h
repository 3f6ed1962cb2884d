#pragma once
#include <string>

namespace mapwright {

class Files;

// Where this build comes from. A build for others should contain the file "Assets/BuildManifest.json":
// {"buildNumber": 1207, "scmCommitId": "6c5f8ea...", "scmBranch": "main"}. Without it, all fields are empty.
struct BuildManifest {
    std::string buildNumber, scmCommitId, scmBranch;

    static BuildManifest Load(const Files& files);
};

// Returns "Config: 1.12.0.4; Build: 1207; Commit: 6c5f8ea; Branch: main", and leaves out what isn't known.
std::string DescribeVersions(const std::string& configVersion, const BuildManifest& build);

}  // namespace mapwright
