#include "engine/data/Record.h"

#include "engine/base/Log.h"
#include "engine/base/TypeName.h"
#include "engine/data/Slips.h"

namespace mapwright {

void RecordFields::StartMember(std::string_view name) {
    *out_ += started_ ? ',' : '{';
    started_ = true;
    json_text::Append(*out_, name);
    *out_ += ':';
}

void RecordFields::FinishRecord() {
    if (isPlainValue_) return;
    *out_ += started_ ? "}" : "{}";
}

// Member names are texts, so a key that is written as a number or a boolean gets quotes.
void RecordFields::WriteName(std::string& out, std::string_view keyText) {
    const bool isText = keyText.starts_with('"');
    if (!isText) out += '"';
    out += keyText;
    out += isText ? ":" : "\":";
}

namespace {
std::string Complaint(std::string_view expected, std::string_view found, int line) {
    return WithLine(fmt::format("expected {}, found {:.60}", expected, found), line);
}
}  // namespace

void RecordFields::Refuse(std::string_view expected, std::string_view found) {
    if (error_ && error_->empty()) *error_ = Complaint(expected, found, source_->Line());
}

bool RecordFields::Mismatch(const Json& source, std::string_view expected, std::string& error) {
    error = Complaint(expected, source.Write(), source.Line());
    return false;
}

bool RecordFields::Complain(std::string_view place, std::string_view complaint, std::string& error) {
    if (error.empty()) error = fmt::format("{}: {}", place, complaint);
    return false;
}

// If the number with that name is beyond one of its limits, reports the error and returns that limit. Otherwise, and
// when writing, returns nothing.
std::optional<std::int64_t> RecordFields::PassedLimit(std::string_view name, Limits limits) {
    auto* member = source_ ? source_->Find(name) : nullptr;
    const auto number = member ? member->AsFloat() : std::nullopt;
    if (!number) return std::nullopt;
    const bool isBelow = *number < static_cast<double>(limits.least);
    if (!isBelow && *number <= static_cast<double>(limits.most)) return std::nullopt;
    const auto limit = isBelow ? limits.least : limits.most;
    const auto expected = fmt::format("at {} {}", isBelow ? "least" : "most", limit);
    Complain(name, Complaint(expected, member->Write(), member->Line()), *error_);
    return limit;
}

bool RecordFields::KnowsAllMembers(IsOthers isOthers) const {
    for (auto& [name, member] : source_->GetMembers())
        if (!std::ranges::count(*known_, &member) && !(isOthers && isOthers(name))) {
            *error_ = WithLine(ComplaintOfUnread(*source_, name), member.Line());
            return false;
        }
    return true;
}

void RecordFields::WarnUnreadable(const std::type_info& type, std::string_view error) {
    Log::Warning("Record", "{} can't be read, so a new one is used: {}", TypeName(type), error);
}

void RecordFields::WarnForgotten(const std::type_info& type) {
    Log::Warning("Record", "{} has a member that its Fields don't name, so it is lost", TypeName(type));
}

}  // namespace mapwright
