#pragma once
#include <bit>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <source_location>
#include <stdexcept>
#include <tuple>
#include <typeindex>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/base/TypeName.h"

namespace mapwright {

namespace injection {

// A class is looked up by the type of a pointer to it, so that a forward declaration is enough to ask for it.
template <class T>
const std::type_info& KeyOf() {
    return typeid(std::remove_const_t<T>*);
}

// Something that a constructor asks for. All needs are listed before `main` runs, so that they can be checked.
struct Need {
    enum Kind { One, OneIfAny, All, Later, Made, Services };
    Kind kind;
    const std::type_info& type;
    const std::vector<Need>* inner = nullptr;  // for Made and Services, which aren't bound: what making one needs
};

template <class Owner, class... Values>
class Argument;

}  // namespace injection

// Makes services when they are first needed, keeps one of each, and destroys them in reverse order.
//
//     class WalletService { public: WalletService(SaveService& saves, Signals& signals); };
//     container.Bind<WalletService>();
//     container.Bind<GoalService>().As<IGoalService>();
//
// A constructor's parameters are filled by their types. A class with several public constructors, or with default
// arguments, doesn't compile here: the container never guesses.
//
//     WalletService& wallet                               a service, by its own class or one that it is bound as
//     WalletService* wallet                               null where there is none
//     std::vector<IHubService*> services                  all that are bound as this, in order of binding
//     Late<AudioService> audio                            looked up on first use, for two services that need each other
//     Factory<ShopWindow, Node&> makeWindow               makes objects from given values and services
//     const Services& services                            the class's own `struct Services`, with these as its fields,
//                                                         for a class that needs more than six. It is gone when the
//                                                         constructor has returned, so copy it if you need it later.
//
// A container also finds what its parent has. If several services are bound as the same class, the latest counts. A
// service that asks for a class that it is itself bound as gets the one bound before it, and so can wrap that one.
class Container {
public:
    explicit Container(Container* parent = nullptr);
    ~Container();
    Container(const Container&) = delete;
    Container& operator=(const Container&) = delete;

    // Adds a container for the inner services of a feature. It lives as long as this one.
    Container& AddChild();
    // Makes one of this container's services available to its parent.
    template <class T>
    void Export() {
        parent_->offers_[injection::KeyOf<T>()].push_back(Find(injection::KeyOf<T>()).value());
    }

    template <class T>
    class Binding;
    // The given values are copied and passed to the constructor's parameters of the same types.
    template <class T, class... Values>
    Binding<T> Bind(Values... values);
    // Binds the object that the function returns. The function gets this container.
    template <class Function>
    auto BindResultOf(Function function);
    // Binds an existing object, which has to outlive the container.
    template <class T>
    Binding<T> Give(T& object);
    // Binds a value, which the container keeps.
    template <class T>
    Binding<T> Keep(T value);

    // Call this once everything is bound: it throws if anything is missing or needs itself. It makes no services.
    void Check();

    template <class T>
    T& Get() {
        return *static_cast<T*>(Expect(injection::KeyOf<T>()).Object());
    }
    template <class T>
    T* TryGet() {
        auto offer = Find(injection::KeyOf<T>(), making_);
        return offer ? static_cast<T*>(offer->Object()) : nullptr;
    }
    template <class T>
    std::vector<T*> GetAll() {
        std::vector<T*> all;
        for (auto& offer : FindAll(injection::KeyOf<T>(), making_)) all.push_back(static_cast<T*>(offer.Object()));
        return all;
    }
    // Makes an object that the container doesn't keep. The given values are passed to the parameters of the same types,
    // in order.
    template <class T, class... Values>
    std::unique_ptr<T> Make(Values&&... values);
    // Fills in a function's parameters, which are services. They are made no later than the first call. `Check` also
    // looks for these services; after `Check`, this function does so itself. The error for a missing service names
    // `asker`.
    template <class Result, class... Services>
    std::function<Result()> Inject(std::function<Result(Services&...)> function,
                                   std::source_location asker = std::source_location::current()) {
        (Require({injection::KeyOf<Services>(), asker}), ...);
        using Found = std::tuple<Services&...>;
        return [&, function, found = std::optional<Found>()]() mutable {
            if (!found) found.emplace(Found{this->Get<Services>()...});
            return std::apply(function, *found);
        };
    }

private:
    using Needs = std::vector<injection::Need>;
    struct Service {
        const std::type_info& type;
        Container& home;
        const Needs& needs;
        std::function<std::shared_ptr<void>()> make;
        void* object = nullptr;
        bool isBeingMade = false;
    };
    // A service, seen as one of the classes that it is bound as.
    struct Offer {
        Service* service;
        void* (*cast)(void*);
        void* Object() const { return cast(ObjectOf(*service)); }
    };
    class Checker;
    using Objects = std::vector<std::shared_ptr<void>>;

    Container(Container* parent, std::shared_ptr<Objects> made);

    template <class T>
    Binding<T> Add(const Needs& needs, std::function<std::shared_ptr<void>()> make);
    std::vector<Offer> FindAll(const std::type_info& type, const Service* asker) const;
    std::optional<Offer> Find(const std::type_info& type, const Service* asker = nullptr) const;
    Offer Expect(const std::type_info& type) const;
    struct Requirement {
        const std::type_info& type;
        std::source_location asker;
    };
    void Require(const Requirement& needed);
    void Meet(const Requirement& needed) const;
    static void* ObjectOf(Service& service);
    void ForEachService(const std::function<void(Service&)>& visit);

    static inline Service* making_ = nullptr;  // the innermost service whose constructor is running
    Container* parent_;
    std::vector<std::unique_ptr<Service>> services_;
    std::unordered_map<std::type_index, std::vector<Offer>> offers_;
    std::vector<std::unique_ptr<Container>> children_;
    std::vector<Requirement> required_;  // by injected functions
    bool isChecked_ = false;
    std::shared_ptr<Objects> made_;  // in order of creation, including those of the children
};

template <class T>
class Container::Binding {
public:
    Binding(Container& container, Service& service) : container_(container), service_(service) { As<T>(); }

    template <class... Classes>
    Binding& As() {
        (container_.offers_[injection::KeyOf<Classes>()].push_back({&service_, Cast<Classes>}), ...);
        return *this;
    }

private:
    template <class Class>
    static void* Cast(void* object) {
        return static_cast<Class*>(static_cast<T*>(object));
    }
    Container& container_;
    Service& service_;
};

template <class T>
class Late {
public:
    explicit Late(Container& container) : container_(&container) {}
    T& operator*() const { return service_ ? *service_ : *(service_ = &container_->Get<T>()); }
    T* operator->() const { return &**this; }

private:
    Container* container_;
    mutable T* service_ = nullptr;
};

template <class T, class... Values>
class Factory {
public:
    explicit Factory(Container& container) : container_(&container) {}
    std::unique_ptr<T> operator()(Values... values) const { return container_->Make<T>(values...); }

private:
    Container* container_;
};

namespace injection {

template <class Owner, class... Values>
std::vector<Need>& NeedsOf() {
    static std::vector<Need> needs;
    return needs;
}

// How a parameter that isn't just a service is filled.
template <class T>
struct Special;
template <class T>
struct Special<T*> {
    static Need AsNeed() { return {Need::OneIfAny, injection::KeyOf<T>()}; }
    static T* Get(Container& container) { return container.TryGet<T>(); }
};
template <class T>
struct Special<std::vector<T*>> {
    static Need AsNeed() { return {Need::All, injection::KeyOf<T>()}; }
    static std::vector<T*> Get(Container& container) { return container.GetAll<T>(); }
};
template <class T>
struct Special<Late<T>> {
    static Need AsNeed() { return {Need::Later, injection::KeyOf<T>()}; }
    static Late<T> Get(Container& container) { return Late<T>(container); }
};
template <class T, class... Values>
struct Special<Factory<T, Values...>> {
    static Need AsNeed() {
        return {Need::Made, injection::KeyOf<T>(), &NeedsOf<T, std::remove_reference_t<Values>...>()};
    }
    static Factory<T, Values...> Get(Container& container) { return Factory<T, Values...>(container); }
};
template <class T>
concept IsSpecial = requires { Special<T>::AsNeed(); };
template <class T, class Owner>
concept IsServicesOf = requires { requires std::is_same_v<T, typename Owner::Services>; };

// Stands in for any argument of a constructor and turns into what the parameter's type asks for.
template <class Owner, class... Values>
class Argument {
public:
    Argument(Container& container, std::tuple<Values*...>& values) : container_(container), values_(values) {}

    template <class T>
        requires(!std::is_same_v<std::remove_const_t<T>, Owner>)
    operator T&() const {
        using Plain = std::remove_const_t<T>;
        if constexpr ((std::is_convertible_v<const Values*, const T*> || ...)) {
            return TakeValue<T>();
        } else {
            (void)isListed<Plain>;
            if constexpr (IsSpecial<Plain>)
                return Hold<T>(Special<Plain>::Get(container_));
            else if constexpr (IsServicesOf<Plain, Owner>)
                return Hold<Plain>(ServicesOfOwner<Plain>());
            else
                return container_.Get<Plain>();
        }
    }

private:
    template <class T>
    static Need AsNeed() {
        if constexpr (IsSpecial<T>)
            return Special<T>::AsNeed();
        else if constexpr (IsServicesOf<T, Owner>)
            return {Need::Services, injection::KeyOf<T>(), &NeedsOf<T>()};
        else
            return {Need::One, injection::KeyOf<T>()};
    }
    template <class T>
    static inline const bool isListed = (NeedsOf<Owner, Values...>().push_back(AsNeed<T>()), true);

    template <class T>
    T& TakeValue() const {
        T* taken = nullptr;
        auto consider = [&]<class Value>(Value*& value) {
            if (taken || !value) return;
            if constexpr (std::is_convertible_v<Value*, T*>)
                taken = std::exchange(value, nullptr);
            else if constexpr (std::is_convertible_v<Value*, const T*>)
                taken = &Hold<T>(*std::exchange(value, nullptr));  // a copy for a parameter by value
        };
        std::apply([&](auto*&... value) { (consider(value), ...); }, values_);
        if (!taken) throw std::logic_error(TypeName<Owner>() + " asks for more values of one type than were given");
        return *taken;
    }
    template <class T>
    T ServicesOfOwner() const {
        static_assert(!std::is_default_constructible_v<T>, "`Services` that could do without any aren't filled.");
        return *container_.template Make<T>();
    }
    // Keeps a value until the constructor has returned.
    template <class T>
    T& Hold(T value) const {
        held_ = std::make_shared<T>(std::move(value));
        return *static_cast<T*>(held_.get());
    }

    Container& container_;
    std::tuple<Values*...>& values_;
    mutable std::shared_ptr<void> held_;
};

// Whether the class can be made from this many arguments. It uses braces, because they evaluate their arguments in
// order.
template <class T, class Argument, size_t... Index>
constexpr bool Takes(std::index_sequence<Index...>) {
    return requires(const Argument& argument) { T{((void)Index, argument)...}; };
}
// Bit n is set if the class can be made from n arguments.
template <class T, class Argument, size_t... Count>
constexpr uint64_t ParameterCounts(std::index_sequence<Count...>) {
    return ((uint64_t{Takes<T, Argument>(std::make_index_sequence<Count>())} << Count) | ...);
}
template <class T, class Argument>
constexpr uint64_t parameterCounts = ParameterCounts<T, Argument>(std::make_index_sequence<41>());

// A plain struct has no constructor to choose: all its fields are filled, or none if it is default-constructible.
template <class T, class... Values>
concept HasOneConstructor = std::is_aggregate_v<T> || std::has_single_bit(parameterCounts<T, Argument<T, Values...>>);

template <class T, class... Values>
std::unique_ptr<T> Make(Container& container, std::tuple<Values*...> values) {
    using Filler = Argument<T, Values...>;
    constexpr uint64_t counts = parameterCounts<T, Filler>;
    constexpr bool hasToBeFilled = std::is_aggregate_v<T> && !std::is_default_constructible_v<T>;
    constexpr int count = hasToBeFilled ? std::bit_width(counts) - 1 : std::countr_zero(counts);
    static_assert(counts != 0, "No public constructor of this class can be filled by the container.");
    static_assert(HasOneConstructor<T, Values...>,
                  "The container makes only classes with one public constructor and no default arguments.");
    static_assert(std::is_aggregate_v<T> || count <= 6 + sizeof...(Values),
                  "Who needs more than six services takes them as one `struct Services`.");
    return [&]<size_t... Index>(std::index_sequence<Index...>) {
        return std::unique_ptr<T>(new T{((void)Index, Filler(container, values))...});
    }(std::make_index_sequence<count>());
}

}  // namespace injection

template <class T, class... Values>
std::unique_ptr<T> Container::Make(Values&&... values) {
    return injection::Make<T>(*this, std::tuple<std::remove_reference_t<Values>*...>(&values...));
}

template <class T>
Container::Binding<T> Container::Add(const Needs& needs, std::function<std::shared_ptr<void>()> make) {
    services_.push_back(std::make_unique<Service>(Service{injection::KeyOf<T>(), *this, needs, std::move(make)}));
    return Binding<T>(*this, *services_.back());
}

template <class T, class... Values>
Container::Binding<T> Container::Bind(Values... values) {
    return Add<T>(injection::NeedsOf<T, Values...>(), [this, values = std::tuple(std::move(values)...)]() mutable {
        return std::apply([this](auto&... value) { return std::shared_ptr<T>(this->Make<T>(value...)); }, values);
    });
}

template <class Function>
auto Container::BindResultOf(Function function) {
    using T = std::invoke_result_t<Function, Container&>;
    return Add<T>(injection::NeedsOf<Function>(), [this, function] { return std::make_shared<T>(function(*this)); });
}

template <class T>
Container::Binding<T> Container::Give(T& object) {
    return Add<T>(injection::NeedsOf<T&>(), [&object] { return std::shared_ptr<T>(&object, [](T*) {}); });
}

template <class T>
Container::Binding<T> Container::Keep(T value) {
    return BindResultOf([value = std::move(value)](Container&) { return value; });
}

}  // namespace mapwright
