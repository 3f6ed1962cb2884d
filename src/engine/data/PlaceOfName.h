#pragma once
#include <span>
#include <string>
#include <string_view>

namespace mapwright {

class Files;

// Many names are looked for long after their document was read: pictures, texts, sounds, offers. Who finds none ends
// his complaint with the place that says the name: ", see Assets/Settings/Shop.json (line 12)". Nothing where only code
// says it.
std::string SeePlaceOf(std::string_view name);

// For who goes on without it, like a text that shows its key: tells once of a name that a document says and nothing
// has.
void WarnOfUnknown(std::string_view asker, std::string_view sort, std::string_view name);

// Documents name what other documents have. The file or folder `home` has each value of a member `namedBy`, or else the
// names of all members. A family can have several homes, a row for each.
struct NameFamily {
    std::string_view
        mark;  // ends the names of members that speak of it, like "Key", or begins all names in it, like "city_"
    std::string_view home, namedBy;
};
constexpr std::string_view byFile = "/";  // for `namedBy`: files are called so

// Slips ask it of each text that they read: whether nothing has the name that the member speaks of. Pictures and other
// files are known by their addresses.
bool IsUnknownName(std::string_view member, std::string_view name);

// Where names are sought, until they are forgotten; before and after that, nothing is unknown.
void SetNamedContent(const Files& files, std::span<const NameFamily> families = {});
void ForgetNamedContent();
// Who tunes a document adds to the names that its file `home` has, like offers of his own.
void LearnNames(std::string_view home, std::string_view tunedText);

}  // namespace mapwright
