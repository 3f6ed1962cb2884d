#pragma once
#include <span>
#include <string>
#include <string_view>

namespace mapwright {

class Files;

// Returns where a document mentions a name, for the end of a log line: ", see Assets/Settings/Shop.json (line 12)".
// Many names (pictures, texts, sounds, offers) are looked up long after their document was read, so the code that
// doesn't find one can't tell where it came from. Empty if only code mentions the name.
std::string SeePlaceOf(std::string_view name);

// Warns, once for each name, that a document mentions something that doesn't exist. This is for code that can continue
// without it, like a text that shows its key instead.
void WarnOfUnknown(std::string_view asker, std::string_view sort, std::string_view name);

// Names that some documents define and others refer to. The file or folder `home` defines them: they are the values of
// its members called `namedBy`, or the names of all its members if that is empty. A family with several homes has a row
// for each.
struct NameFamily {
    std::string_view
        mark;  // ends the names of members that refer to the family, like "Key", or begins all its names, like "city_"
    std::string_view home, namedBy;
};
constexpr std::string_view byFile = "/";  // as `namedBy`: the names are the files' own names

// Whether the member refers to a name that doesn't exist. `Slips` asks this about each text in a document. Pictures are
// known by their addresses.
bool IsUnknownName(std::string_view member, std::string_view name);

// Sets the content in which names are looked up, until ForgetNamedContent. Without it, no name counts as unknown.
void SetNamedContent(const Files& files, std::span<const NameFamily> families = {});
void ForgetNamedContent();
// Adds the names in a tuned document to those in its file `home`: a publisher may add offers, for example.
void LearnNames(std::string_view home, std::string_view tunedText);

}  // namespace mapwright
