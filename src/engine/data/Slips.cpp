#include "engine/data/Slips.h"

#include <algorithm>
#include <set>

#include "engine/base/Log.h"
#include "engine/data/PlaceOfName.h"

namespace mapwright {
namespace {

constinit thread_local Slips* living = nullptr;

// Walks through a tree and collects what is wrong with it.
struct Search {
    std::vector<const Json*> asked, found;
    const std::vector<std::string>& unknown;
    std::vector<std::string> places, complaints;
    std::set<std::string, std::less<>> told;

    void Look(const Json& value, std::string_view asName = {}) {
        const bool wasAsked = std::ranges::binary_search(asked, &value);
        for (auto& [name, member] : value.GetMembers()) {
            const bool isRead = !wasAsked || std::ranges::binary_search(found, &member);
            if (!isRead || value.Find(name) != &member) {
                Complain(ComplaintOfUnread(value, name), name, member.Line());
                continue;
            }
            CheckName(name, member.Line());
            LookInto(name, member, name);
        }
        for (std::size_t index = 0; auto& item : value.GetItems()) LookInto(std::to_string(index++), item, asName);
        if (value.IsArray() || value.IsObject() || value.AsFloat()) return;
        CheckName(value.AsText().value_or(""), value.Line(), asName);
    }
    // `asName` is the name of the member that holds the value, directly or in a list. It tells what kind of name the
    // value is.
    void LookInto(std::string place, const Json& value, std::string_view asName) {
        places.push_back(std::move(place));
        Look(value, asName);
        places.pop_back();
    }
    void CheckName(std::string_view name, int line, std::string_view asName = {}) {
        if (std::ranges::count(unknown, name) > 0 || IsUnknownName(asName, name))
            Complain(fmt::format("there is no \"{}\"", name), name, line);
    }
    void Complain(std::string_view complaint, std::string_view name, int line) {
        if (!told.emplace(name).second) return;
        std::string whole;
        for (auto& place : places) whole += place + ": ";
        whole += complaint;
        complaints.push_back(WithLine(std::move(whole), line));
    }
};

}  // namespace

std::string WithLine(std::string complaint, int line) {
    return line > 0 ? fmt::format("{} (line {})", complaint, line) : complaint;
}

std::string ComplaintOfUnread(const Json& object, std::string_view name) {
    const bool isRepeated = std::ranges::count(object.GetMembers(), name, &Json::Members::value_type::first) > 1;
    return isRepeated ? fmt::format("\"{}\" stands here twice", name)
                      : fmt::format("nothing is called \"{}\" here", name);
}

Slips::Slips(Kind sought) : sought_(sought), outer_(std::exchange(living, this)) {}
Slips::~Slips() { living = outer_; }

bool Slips::AreSought() { return living && living->sought_ != Fields; }

void Slips::NoteUnknown(std::string_view name) {
    if (AreSought() && !name.empty()) living->unknown_.emplace_back(name);
}

void Slips::MarkAsReported(std::string_view part) {
    if (living) std::erase_if(living->unknown_, [&](auto& name) { return part.find(name) != part.npos; });
}

void Slips::Note(const Json& object, const Json* member) {
    if (!living || living->sought_ == Names) return;
    if (living->asked_.empty() || living->asked_.back() != &object) living->asked_.push_back(&object);
    if (member) living->found_.push_back(member);
}

std::vector<std::string> Slips::Find(const Json& tree) const {
    const Slips aside(Names);  // so that the search's own look-ups aren't noted
    Search search{.asked = asked_, .found = found_, .unknown = unknown_};
    std::ranges::sort(search.asked);
    std::ranges::sort(search.found);
    search.Look(tree);
    return std::move(search.complaints);
}

void Slips::Warn(std::string_view asker, std::string_view document, const Json& tree, std::string_view told) const {
    for (auto& slip : Find(tree))
        if (slip != told) Log::Warning(asker, "{}: {}", document, slip);
}

}  // namespace mapwright
