#pragma once
#include <functional>
#include <string>
#include <string_view>

namespace mapwright {

class Json;
class SaveService;

// What the save service knows about a record: its id, and how to read and write it. To own a record, use SaveSlot.
class SavedRecord {
public:
    virtual bool Read(const Json& tree, std::string& error) = 0;  // false if some of it doesn't fit
    virtual std::string Write() = 0;

    const std::string id;
    std::function<void()> beforeSave;  // copies live state into the record
    std::function<void()> afterRestore;

protected:
    SavedRecord(SaveService& saves, std::string_view id, std::function<void()> beforeSave)
        : id(id), beforeSave(std::move(beforeSave)), saves_(saves) {}
    ~SavedRecord() = default;
    SavedRecord(const SavedRecord&) = delete;
    SavedRecord& operator=(const SavedRecord&) = delete;

    void Register();    // reads it
    void Unregister();  // writes it once more
    void SaveOnce();
    void BackUpSave(std::string_view reason);

private:
    friend class SaveService;
    SaveService& saves_;
    int edition_ = 0;  // of the store when the record was read from it
};

}  // namespace mapwright
