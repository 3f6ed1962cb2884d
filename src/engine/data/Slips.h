#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/data/Json.h"

namespace mapwright {

// The complaint with its line number, if there is one: "... (line 3)".
std::string WithLine(std::string complaint, int line);
// The complaint about a member that no code reads.
std::string ComplaintOfUnread(const Json& object, std::string_view name);

// Finds misspellings in a document that people write. While a Slips object lives, it notes which members of JSON trees
// its thread looks up. If an object was read but one of its members never looked up, that member has no effect and is
// reported. So is each name that doesn't exist:
//
//     const Slips slips;
//     auto shop = FromJson<ShopShelves>(tree);
//     slips.Warn("Shop", address, tree);  // Assets/Settings/Shop.json: clocksData: 1: nothing is called "idd" here ...
//
// The record is still used: the document may come from a later version.
class Slips {
public:
    enum Kind { Names, Fields, All };

    explicit Slips(Kind sought = All);
    ~Slips();
    Slips(const Slips&) = delete;
    Slips& operator=(const Slips&) = delete;

    // For code that reads names: `AreSought` tells whether unknown names are being looked for on this thread, and
    // `NoteUnknown` reports one.
    static bool AreSought();
    static void NoteUnknown(std::string_view name);
    // Call this when logging a part of a document, so that unknown names in it aren't reported again.
    static void MarkAsReported(std::string_view part);

    // Whether there is nothing to find: no member was looked up, and all names were known.
    bool AreRuledOut() const { return asked_.empty() && unknown_.empty(); }
    // The complaints, each with its place and line; each misspelt name only once.
    std::vector<std::string> Find(const Json& tree) const;
    // Logs each complaint except `told`, which the caller logs itself.
    void Warn(std::string_view asker, std::string_view document, const Json& tree, std::string_view told = {}) const;

private:
    friend class Json;
    static void Note(const Json& object, const Json* member);

    std::vector<const Json*> asked_, found_;
    std::vector<std::string> unknown_;
    const Kind sought_;
    Slips* const outer_;
};

}  // namespace mapwright
