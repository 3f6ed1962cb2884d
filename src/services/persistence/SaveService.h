#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Time.h"
#include "engine/data/Json.h"

namespace mapwright {

class DatabaseService;
class SavedRecord;

// Saves every record that has an owner. This happens by itself: all records are written together every 10 seconds,
// before a scene change, when the game goes to the background and when it quits.
class SaveService {
public:
    explicit SaveService(DatabaseService& database);

    // Saves all records together, as they are now, without waiting for the file. Use this for things that the player
    // must never lose or get twice: change everything that the claim or purchase touches, then commit once.
    void Commit();
    // Does the same and waits until the records are in the file, before a pause, the end or a change of scene. Returns
    // false if they can't be written now; they are kept and tried again.
    bool CommitAndWait();

    // Makes the periodic save when it is due.
    void Tick(double now = UptimeSeconds());

    // Call this after the whole store was replaced: records whose owners have outlived the scene are read again, and
    // saved from then on.
    void ReadRestoredRecords();

    // Returns the stored text of any record, or "{}" if there is none.
    std::string Read(std::string_view id) const;

    // These are for SavedRecord.
    void BackUpSave(std::string_view id, std::string_view reason);
    void Register(SavedRecord& record);
    void Unregister(SavedRecord& record);
    void SaveOnce(SavedRecord& record);

private:
    void Load(SavedRecord& record);
    void FindUnknownMembers(SavedRecord& record, const Json& tree);
    std::string TextOf(SavedRecord& record) const;
    bool IsCurrent(const SavedRecord& record) const;

    DatabaseService& database_;
    std::vector<SavedRecord*> records_;
    std::map<std::string, Json> unknown_;  // by record: members that only a newer version reads, kept for it
    double nextPeriodicSave_;
};

}  // namespace mapwright
