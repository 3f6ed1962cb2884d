#pragma once
#include <unordered_map>
#include <utility>
#include <vector>

#include "core/Id.h"

namespace mapwright {

// Authored records of one kind in the order of their file, found at once by their `guid`. Of two records with the same
// id the first one holds.
template <class Record>
class Catalogue {
public:
    Catalogue() = default;
    explicit Catalogue(std::vector<Record> records) : records_(std::move(records)) {
        for (std::size_t i = 0; i < records_.size(); ++i) index_.try_emplace(records_[i].guid, i);
    }

    const Record* Find(decltype(Record::guid) guid) const {  // nullptr when there is none
        auto found = index_.find(guid);
        return found == index_.end() ? nullptr : &records_[found->second];
    }
    const std::vector<Record>& All() const { return records_; }

private:
    std::vector<Record> records_;
    std::unordered_map<decltype(Record::guid), std::size_t> index_;
};

}  // namespace mapwright
