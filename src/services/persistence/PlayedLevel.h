#pragma once
#include <memory>
#include <set>

#include "services/persistence/PlayStateRecord.h"

namespace mapwright {

// The level that a scene plays, with the saved record of its map. Everything else that belongs to the level is in
// LevelSlots.
class PlayedLevel {
public:
    // `recordPrefix` goes before the ids of all records in LevelSlots.
    PlayedLevel(std::string name, std::unique_ptr<IPlayStateRecord> map, std::string recordPrefix);

    const std::string& Name() const { return name_; }
    IPlayStateRecord& Map() { return *map_; }

    // These two are for LevelSlot.
    std::string RecordId(std::string_view id) const { return recordPrefix_ + std::string(id); }
    // Whether a record that was saved on the level `levelName` continues on this level. Call this only when making the
    // record's slot.
    bool Continues(std::string_view id, std::string_view levelName);

private:
    std::string name_;
    std::unique_ptr<IPlayStateRecord> map_;
    std::string recordPrefix_;
    bool isNew_;                                // has just begun, even if the level before had the same name
    std::set<std::string, std::less<>> known_;  // records that had a slot in this scene
};

}  // namespace mapwright
