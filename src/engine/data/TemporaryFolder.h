#pragma once
#include <filesystem>
#include <string_view>

namespace mapwright {

// A folder for tests, tools and scripts that want their own. It is deleted with this object.
class TemporaryFolder {
public:
    TemporaryFolder();
    ~TemporaryFolder();
    TemporaryFolder(const TemporaryFolder&) = delete;
    TemporaryFolder& operator=(const TemporaryFolder&) = delete;

    const std::filesystem::path& Path() const { return path_; }
    // Writes a file, and creates the folders that it lies in.
    void Write(const std::filesystem::path& name, std::string_view text) const;

private:
    std::filesystem::path path_;
};

}  // namespace mapwright
