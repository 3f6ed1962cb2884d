#pragma once
#include <filesystem>

namespace mapwright {

// Locks a folder for this process and its children. The system releases the lock when they end, even if they crash, and
// nothing is written for it, so a full or read-only folder can be locked too.
class FolderLock {
public:
    explicit FolderLock(const std::filesystem::path& folder);
    ~FolderLock();
    FolderLock(const FolderLock&) = delete;
    FolderLock& operator=(const FolderLock&) = delete;

    // Whether another process holds the lock. False where locks aren't supported, so that the player can still play.
    bool IsRefused() const { return isRefused_; }

private:
    int descriptor_;
    bool isRefused_;
};

}  // namespace mapwright
