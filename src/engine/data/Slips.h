#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/data/Json.h"

namespace mapwright {

// The complaint with the place that it is about, if that was read from a text: "... (line 3)".
std::string WithLine(std::string complaint, int line);
// About a member that nobody reads.
std::string ComplaintOfUnread(const Json& object, std::string_view name);

// Finds what is misspelt in a document that people write. While one lives, it notes which members its thread asks of
// JSON trees. A member that nobody asked for, of an object that was asked for others, would change nothing, and a name
// that nothing has would be in force without a word:
//
//     const Slips slips;
//     auto shop = FromJson<Shop>(tree);
//     slips.Warn("Shop", address, tree);  // [Shop] Assets/Settings/Shop.json: groups: 2: nothing is called "ofers" ...
//
// What was read counts even so: the document may be a later version's.
class Slips {
public:
    enum Kind { Names, Fields, All };

    explicit Slips(Kind sought = All);
    ~Slips();
    Slips(const Slips&) = delete;
    Slips& operator=(const Slips&) = delete;

    // For readers of names, while one lives on their thread: nothing has that one.
    static bool AreSought();
    static void NoteUnknown(std::string_view name);
    // The log names that part of a document already, with whatever is unknown in it.
    static void TakeAsTold(std::string_view part);

    // Nobody asked for a member, and all names were known.
    bool AreRuledOut() const { return asked_.empty() && unknown_.empty(); }
    // Each with its place and line, and each misspelt name once.
    std::vector<std::string> Find(const Json& tree) const;
    // A log line for each but the one that is `told` already.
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
