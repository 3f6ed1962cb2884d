#include "engine/Record.h"

#include "engine/Log.h"
#include "engine/TypeName.h"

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

// A key that is written as a number or a truth becomes a name by its quotes.
void RecordFields::WriteName(std::string& out, std::string_view keyText) {
    const bool isText = keyText.starts_with('"');
    if (!isText) out += '"';
    out += keyText;
    out += isText ? ":" : "\":";
}

void RecordFields::Refuse(std::string_view expected, std::string_view found) {
    if (error_ && error_->empty()) *error_ = fmt::format("expected {}, found {:.60}", expected, found);
}

bool RecordFields::Mismatch(const Json& source, std::string_view expected, std::string& error) {
    error = fmt::format("expected {}, found {:.60}", expected, source.Write());
    return false;
}

bool RecordFields::Within(std::string_view place, std::string& error) {
    error = fmt::format("{}: {}", place, error);
    return false;
}

void RecordFields::WarnUnreadable(const std::type_info& type, std::string_view error) {
    Log::Warning("Record", "Unreadable {}, a new one is used: {}", TypeName(type), error);
}

}  // namespace mapwright
