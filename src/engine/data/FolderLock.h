#pragma once
#include <filesystem>

namespace mapwright {

// Claims a folder for this process and its children. The system lets go of it however they end, and nothing is written
// for it, so a full or read-only folder can be claimed too.
class FolderLock {
public:
    explicit FolderLock(const std::filesystem::path& folder);
    ~FolderLock();
    FolderLock(const FolderLock&) = delete;
    FolderLock& operator=(const FolderLock&) = delete;

    // Somebody else has it. Not so where the system knows no locks: the player can still play there.
    bool IsRefused() const { return isRefused_; }

private:
    int descriptor_;
    bool isRefused_;
};

}  // namespace mapwright
