#pragma once
#include <memory>
#include <set>

#include "services/persistence/PlayStateRecord.h"

namespace mapwright {

// The level that a scene plays, and what is saved of its map. Whatever else belongs to the level lies in a LevelSlot.
class PlayedLevel {
public:
    // What is saved of a level's features has the prefix before its id.
    PlayedLevel(std::string name, std::unique_ptr<IPlayStateRecord> map, std::string recordPrefix);

    const std::string& Name() const { return name_; }
    IPlayStateRecord& Map() { return *map_; }

    // For LevelSlot.
    std::string RecordId(std::string_view id) const { return recordPrefix_ + std::string(id); }
    // Whether a record goes on that was saved on a level of this name. It is asked as its slot is made.
    bool GoesOn(std::string_view id, std::string_view levelName);

private:
    std::string name_;
    std::unique_ptr<IPlayStateRecord> map_;
    std::string recordPrefix_;
    bool isNew_;                                // it has just begun, though the one before may have had the same name
    std::set<std::string, std::less<>> known_;  // records that had a slot in this scene
};

}  // namespace mapwright
