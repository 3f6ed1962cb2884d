#include "services/persistence/DatabaseService.h"

#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/data/Json.h"
#include "services/persistence/KeptSave.h"

namespace mapwright {
namespace {

constexpr auto pauseAfterFailure = std::chrono::seconds(15);
constexpr std::string_view otherSaveRecord = "otherSave";

// Returns the end of a state text's first record: the first ';' that isn't part of a JSON string.
std::size_t EndOfRecord(std::string_view state) {
    bool isQuoted = false;
    for (std::size_t at = 0; at < state.size(); ++at) {
        if (state[at] == '"')
            isQuoted = !isQuoted;
        else if (isQuoted && state[at] == '\\')
            ++at;
        else if (!isQuoted && state[at] == ';')
            return at;
    }
    return state.size();
}

}  // namespace

DatabaseService::DatabaseService(const std::filesystem::path& folder)
    : file_(folder / "UserData.db"), texts_(file_.Load()), isOutOfReach_(file_.IsOutOfReach()) {
    waiting_.all = file_.NeedsAllTexts();
    writer_ = std::thread([this] { WriteChanges(); });
}

DatabaseService::~DatabaseService() {
    {
        std::lock_guard lock(mutex_);
        isEnding_ = true;
    }
    wake_.notify_all();
    writer_.join();
}

void DatabaseService::RequireSave() {
    std::lock_guard lock(mutex_);
    if (!isOutOfReach_) return;
    // Nothing has been waiting to be written so far, so the writer thread hasn't touched the file.
    texts_ = file_.Load();
    if (file_.IsOutOfReach()) throw std::runtime_error("The save can't be read");
    isOutOfReach_ = false;
    waiting_.all = file_.NeedsAllTexts();
    ++edition_;
}

std::optional<std::string> DatabaseService::TryReadRaw(std::string_view id) const {
    std::lock_guard lock(mutex_);
    auto found = texts_.find(id);
    return found == texts_.end() ? std::nullopt : std::optional(found->second);
}

SavedTexts DatabaseService::ReadAll() const {
    std::lock_guard lock(mutex_);
    return texts_;
}

bool DatabaseService::WriteRaw(SavedTexts texts) {
    for (auto& [id, text] : texts)
        if (!DatabaseFile::IsStrictJson(text)) {
            Log::Error("DatabaseService", "Failed to save {}: not a finished JSON document: {}", id, text);
            return false;
        }
    Write(std::move(texts));
    return true;
}

void DatabaseService::Write(SavedTexts texts) {
    std::lock_guard lock(mutex_);
    for (auto& [id, text] : texts) Change(id, std::move(text));
    isHeld_ = false;
    wake_.notify_all();
}

void DatabaseService::Hold(std::string id, std::string text) {
    std::lock_guard lock(mutex_);
    Change(std::move(id), std::move(text));
    isHeld_ = true;
}

void DatabaseService::Change(std::string id, std::string text) {
    if (isOutOfReach_) return;
    auto [kept, isNew] = texts_.try_emplace(id);
    if (!isNew && kept->second == text) return;
    kept->second = std::move(text);
    waiting_.ids.insert(std::move(id));
}

bool DatabaseService::Flush() {
    std::unique_lock lock(mutex_);
    auto isSafe = [&] { return !waiting_.Any() && !isWriting_; };
    if (isSafe()) return true;
    const auto attempt = wantedAttempt_ = startedAttempts_ + 1;
    isHeld_ = false;
    wake_.notify_all();
    attempted_.wait(lock, [&] { return isSafe() || lastFailedAttempt_ >= attempt; });
    return isSafe();
}

bool DatabaseService::KeepsFailing() const {
    std::lock_guard lock(mutex_);
    return failuresInARow_ >= 2;
}

std::string DatabaseService::OtherSave() const {
    const auto record = Json::Parse(TryReadRaw(otherSaveRecord).value_or("")).value_or(Json());
    return record["name"].AsText().value_or("");
}

void DatabaseService::ForgetOtherSave() { Write({{std::string(otherSaveRecord), "{}"}}); }

// Called after each write, since even the last write of a run may find somebody else's save.
void DatabaseService::NoteOtherSave() {
    if (file_.OtherSave().empty() || std::exchange(isOtherSaveNoted_, true)) return;
    Change(std::string(otherSaveRecord), Json::Object({{"name", file_.OtherSave()}}).Write());
}

SavedTexts DatabaseService::TextsOf(const Changes& changes) const {
    if (changes.all) return texts_;
    SavedTexts texts;
    for (auto& id : changes.ids) texts.emplace(id, texts_.find(id)->second);
    return texts;
}

void DatabaseService::WriteChanges() {
    std::unique_lock lock(mutex_);
    while (true) {
        wake_.wait(lock, [&] { return isEnding_ || (waiting_.Any() && !isHeld_); });
        if (!waiting_.Any()) return;

        auto changes = std::exchange(waiting_, {});
        auto texts = TextsOf(changes);
        const auto attempt = ++startedAttempts_;
        isWriting_ = true;
        lock.unlock();
        const bool isWritten =
            file_.Write(texts, changes.all ? DatabaseFile::WriteMode::All : DatabaseFile::WriteMode::Some);
        lock.lock();
        isWriting_ = false;
        NoteOtherSave();

        if (!isWritten) {
            waiting_.ids.merge(changes.ids);
            const bool isNewlyDamaged = !changes.all && file_.NeedsAllTexts();
            waiting_.all = waiting_.all || changes.all || isNewlyDamaged;
            if (isNewlyDamaged) continue;
            lastFailedAttempt_ = attempt;
        }
        failuresInARow_ = isWritten ? 0 : failuresInARow_ + 1;
        attempted_.notify_all();
        if (isWritten) continue;
        if (isEnding_) return;
        wake_.wait_for(lock, pauseAfterFailure, [&] { return isEnding_ || wantedAttempt_ > startedAttempts_; });
    }
}

std::string DatabaseService::GetState() const {
    std::lock_guard lock(mutex_);
    std::string state;
    for (auto& [id, text] : texts_) state += fmt::format("{}{}={};", state.empty() ? "" : ",", id, text);
    return state;
}

bool DatabaseService::OverwriteData(std::string_view state) {
    if (state.empty()) return true;
    SavedTexts texts;
    while (!state.empty()) {
        auto record = state.substr(0, EndOfRecord(state));
        state.remove_prefix(std::min(record.size() + 1, state.size()));
        if (record.starts_with(',')) record.remove_prefix(1);
        if (record.empty()) continue;
        auto equals = record.find('=');
        if (equals == record.npos || equals == 0 || equals + 1 == record.size()) {
            Log::Warning("DatabaseService", "Некорректный формат записи: {}", record);
            continue;
        }
        auto text = record.substr(equals + 1);
        if (!DatabaseFile::IsStrictJson(text)) {
            Log::Error("DatabaseService", "Не удалось записать в базу: id={}", record.substr(0, equals));
            return false;
        }
        texts.insert_or_assign(std::string(record.substr(0, equals)), std::string(text));
    }
    const auto present = ReadAll();
    auto isKnown = [&](auto& record) { return present.contains(record.first); };
    if (texts.empty() || (!present.empty() && std::ranges::none_of(texts, isKnown))) return false;
    // Keep the present save aside, and all saves that were kept before.
    if (!present.empty()) KeepSave(*this, "", "Another save was loaded");
    for (auto& [id, text] : ReadAll())
        if (IsKeptSave(id)) texts.insert_or_assign(id, text);
    ReplaceAll(std::move(texts));
    return true;
}

void DatabaseService::ClearDatabase() { ReplaceAll({}); }

void DatabaseService::ReplaceAll(SavedTexts texts) {
    std::lock_guard lock(mutex_);
    texts_ = std::move(texts);
    waiting_ = {.ids = {}, .all = true};
    isHeld_ = false;
    ++edition_;
    wake_.notify_all();
}

int DatabaseService::Edition() const {
    std::lock_guard lock(mutex_);
    return edition_;
}

void DatabaseService::BeginEdition() {
    std::lock_guard lock(mutex_);
    ++edition_;
}

}  // namespace mapwright
