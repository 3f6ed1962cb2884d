#pragma once
#include <initializer_list>
#include <unordered_map>
#include <utility>
#include <vector>

#include "services/core/ids/Id.h"
#include "services/query/Query.h"

namespace mapwright {

// Authored records of one kind, in the order of their file, with a fast lookup by `guid`. If two records have the same
// id, the first one counts.
template <class Record>
class Catalogue {
public:
    using IdType = decltype(Record::guid);

    Catalogue() = default;
    explicit Catalogue(std::vector<Record> records) : records_(std::move(records)) { Index(); }

    const Record* Find(IdType guid) const {  // nullptr when there is none
        auto found = index_.find(guid);
        return found == index_.end() ? nullptr : &records_[found->second];
    }
    const std::vector<Record>& All() const { return records_; }

    void Fields(auto& field) {
        field(records_);
        if (field.Reading()) Index();
    }

private:
    void Index() {
        index_.clear();
        for (std::size_t i = 0; i < records_.size(); ++i) index_.try_emplace(records_[i].guid, i);
    }

    std::vector<Record> records_;
    std::unordered_map<IdType, std::size_t> index_;
};

// Catalogues in order of precedence: a record in an earlier one hides records with the same id in later ones.
template <class Record>
class Layers {
public:
    Layers(std::initializer_list<const Catalogue<Record>*> catalogues) : catalogues_(catalogues) {}

    const Record* Find(typename Catalogue<Record>::IdType guid) const {
        for (auto* catalogue : catalogues_)
            if (auto* record = catalogue->Find(guid)) return record;
        return nullptr;
    }

    // Returns the matches of the first catalogue that has any, and never mixes two catalogues.
    template <class Predicate>
    auto Where(Predicate predicate) const {
        auto hasAny = [&](auto* catalogue) { return From(catalogue->All()).Any(predicate); };
        auto* catalogue = From(catalogues_).FirstOrDefault(hasAny);
        return From((catalogue ? catalogue : catalogues_.back())->All()).Where(std::move(predicate));
    }

    const std::vector<const Catalogue<Record>*>& Catalogues() const { return catalogues_; }

private:
    std::vector<const Catalogue<Record>*> catalogues_;
};

}  // namespace mapwright
