#include "engine/flow/Container.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <set>

namespace mapwright {

using injection::Need;

namespace {
std::string NameOf(const std::type_info& key) {
    auto name = TypeName(key);
    name.pop_back();  // removes the '*': the key is a pointer's type
    return name;
}
}  // namespace

// Follows what services ask for, without making any service.
class Container::Checker {
public:
    void Visit(const Service& service) {
        const bool needsItself = std::ranges::find(chain_, &service.type) != chain_.end();
        chain_.push_back(&service.type);
        if (needsItself) Stop("needs itself");
        if (visited_.insert(&service).second) VisitNeeds(service.needs, service.home, &service);
        chain_.pop_back();
    }

private:
    void VisitNeeds(const Needs& needs, const Container& home, const Service* asker) {
        for (auto& need : needs) {
            if (need.kind == Need::Made) {
                VisitNeedsOfMade(need, home);
            } else if (need.kind == Need::Services) {
                VisitNeeds(*need.inner, home, asker);
            } else if (need.kind == Need::All) {
                for (auto& offer : home.FindAll(need.type, asker)) Visit(*offer.service);
            } else if (auto offer = home.Find(need.type, need.kind == Need::Later ? nullptr : asker)) {
                if (need.kind != Need::Later) Visit(*offer->service);
            } else if (need.kind != Need::OneIfAny) {
                StopAtMissing(need.type);
            }
        }
    }
    // A factory makes its objects later, so they may need each other in a circle: it is enough that everything is
    // bound.
    void VisitNeedsOfMade(const Need& made, const Container& home) {
        if (!visited_.insert(made.inner).second) return;
        chain_.push_back(&made.type);
        for (auto& need : *made.inner) {
            if (need.inner) VisitNeedsOfMade(need, home);
            if ((need.kind == Need::One || need.kind == Need::Later) && !home.Find(need.type)) StopAtMissing(need.type);
        }
        chain_.pop_back();
    }

    void StopAtMissing(const std::type_info& type) {
        chain_.push_back(&type);
        Stop("isn't bound");
    }
    [[noreturn]] void Stop(std::string_view why) const {
        std::vector<std::string> names;
        for (auto* type : chain_) names.push_back(NameOf(*type));
        throw std::logic_error(fmt::format("{} {}: {}", names.back(), why, fmt::join(names, " > ")));
    }

    std::vector<const std::type_info*> chain_;
    std::set<const void*> visited_;
};

Container::Container(Container* parent) : Container(parent, std::make_shared<Objects>()) {}
Container::Container(Container* parent, std::shared_ptr<Objects> made) : parent_(parent), made_(std::move(made)) {
    Give(*this);
}

Container::~Container() {
    while (!made_->empty()) {
        auto last = std::move(made_->back());
        made_->pop_back();
    }
}

Container& Container::AddChild() {
    children_.push_back(std::unique_ptr<Container>(new Container(this, made_)));
    return *children_.back();
}

void Container::Check() {
    Checker checker;
    ForEachService([&](Service& service) { checker.Visit(service); });
    for (auto& needed : required_) Meet(needed);
    isChecked_ = true;
}

void Container::Require(const Requirement& needed) {
    if (isChecked_)
        Meet(needed);
    else
        required_.push_back(needed);
}

void Container::Meet(const Requirement& needed) const {
    if (Find(needed.type)) return;
    throw std::logic_error(fmt::format("{} isn't bound, but needed in {}, line {}", NameOf(needed.type),
                                       needed.asker.file_name(), needed.asker.line()));
}

void Container::ForEachService(const std::function<void(Service&)>& visit) {
    for (auto& service : services_) visit(*service);
    for (auto& child : children_) child->ForEachService(visit);
}

std::vector<Container::Offer> Container::FindAll(const std::type_info& type, const Service* asker) const {
    auto all = parent_ ? parent_->FindAll(type, asker) : std::vector<Offer>();
    if (auto own = offers_.find(type); own != offers_.end())
        std::ranges::copy_if(own->second, std::back_inserter(all),
                             [&](const Offer& offer) { return offer.service != asker; });
    return all;
}

std::optional<Container::Offer> Container::Find(const std::type_info& type, const Service* asker) const {
    auto own = offers_.find(type);
    if (own == offers_.end()) return parent_ ? parent_->Find(type, asker) : std::nullopt;
    auto& offers = own->second;
    auto end = std::ranges::find(offers, asker, &Offer::service);
    if (end == offers.begin()) return parent_ ? parent_->Find(type, asker) : std::nullopt;
    return *std::prev(end);
}

Container::Offer Container::Expect(const std::type_info& type) const {
    if (auto offer = Find(type, making_)) return *offer;
    throw std::logic_error(
        fmt::format("{} isn't bound{}", NameOf(type), making_ ? ", but needed by " + NameOf(making_->type) : ""));
}

void* Container::ObjectOf(Service& service) {
    if (service.object) return service.object;
    if (service.isBeingMade) throw std::logic_error(NameOf(service.type) + " needs itself to be made");

    struct Making {
        explicit Making(Service& service) : service(service), outer(std::exchange(making_, &service)) {
            service.isBeingMade = true;
        }
        ~Making() {
            service.isBeingMade = false;
            making_ = outer;
        }
        Service& service;
        Service* outer;
    } making(service);

    auto object = service.make();
    service.object = object.get();
    service.home.made_->push_back(std::move(object));
    return service.object;
}

}  // namespace mapwright
