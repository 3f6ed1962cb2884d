#include "engine/flow/Container.h"

#include <gmock/gmock.h>

namespace mapwright {
namespace {

using testing::HasSubstr;
using Lines = std::vector<std::string>;

struct IShop {
    virtual ~IShop() = default;
    virtual std::string Name() const = 0;
};
struct IUpdated {
    virtual ~IUpdated() = default;
};

struct Purse : IUpdated {
    explicit Purse(Lines& lines) : lines(lines) { lines.push_back("purse opened"); }
    ~Purse() override { lines.push_back("purse closed"); }
    Lines& lines;
};
struct Baker : IUpdated, IShop {
    Baker(Purse& purse, Lines& lines) : purse(purse), lines(lines) { lines.push_back("baker came"); }
    ~Baker() override { lines.push_back("baker left"); }
    std::string Name() const override { return "baker"; }
    Purse& purse;
    Lines& lines;
};
struct Awning : IShop {
    explicit Awning(IShop& covered) : covered(covered) {}
    std::string Name() const override { return covered.Name() + " under an awning"; }
    IShop& covered;
};

struct Stall {
    Stall() = default;
    explicit Stall(Purse&) {}
};
struct Cart {
    explicit Cart(Purse&, int = 0) {}
};
static_assert(injection::HasOneConstructor<Baker>);
static_assert(!injection::HasOneConstructor<Stall> && !injection::HasOneConstructor<Cart>);

class ContainerTest : public testing::Test {
protected:
    Lines lines;
    Container container;
    void SetUp() override { container.Give(lines); }

    std::string Failure(const std::function<void()>& action) {
        try {
            action();
        } catch (const std::logic_error& error) { return error.what(); }
        return "";
    }
};

TEST_F(ContainerTest, MakesOneOfEachOnFirstUseAndEndsThemInReverseOrder) {
    {
        Container scene(&container);
        scene.Bind<Baker>().As<IShop, IUpdated>();
        scene.Bind<Purse>().As<IUpdated>();
        scene.Check();
        EXPECT_EQ(lines, Lines());
        EXPECT_EQ(&scene.Get<IShop>(), &scene.Get<Baker>());
        EXPECT_EQ(&scene.Get<Baker>().purse, &scene.Get<Purse>());
        EXPECT_EQ(scene.GetAll<IUpdated>(), (std::vector<IUpdated*>{&scene.Get<Baker>(), &scene.Get<Purse>()}));
        EXPECT_EQ(container.TryGet<Purse>(), nullptr);
    }
    EXPECT_EQ(lines, (Lines{"purse opened", "baker came", "baker left", "purse closed"}));
}

TEST_F(ContainerTest, AServiceWrapsTheOneBeforeIt) {
    container.Bind<Purse>();
    container.Bind<Baker>().As<IShop>();
    Container scene(&container);
    scene.Bind<Awning>().As<IShop>();
    scene.Check();
    EXPECT_EQ(scene.Get<IShop>().Name(), "baker under an awning");
    EXPECT_EQ(container.Get<IShop>().Name(), "baker");
    container.Bind<Awning>().As<IShop>();
    EXPECT_EQ(container.Get<IShop>().Name(), "baker under an awning");
}

struct Everything {
    Everything(const Purse& purse, Baker* nobody, std::vector<IShop*> shops, Late<Everything> later, int number,
               std::string text, const Lines& lines)
        : purse(purse), nobody(nobody), shops(shops), later(later), number(number), text(text), lines(lines) {}
    const Purse& purse;
    Baker* nobody;
    std::vector<IShop*> shops;
    Late<Everything> later;
    int number;
    std::string text;
    const Lines& lines;
};

TEST_F(ContainerTest, FillsParametersByTheirTypes) {
    container.Bind<Purse>();
    container.Bind<Everything>(7, std::string("seven"));
    container.Check();
    EXPECT_EQ(lines, Lines{}) << "a check makes nothing";
    auto& all = container.Get<Everything>();
    EXPECT_EQ(&all.purse, &container.Get<Purse>());
    EXPECT_EQ(all.nobody, nullptr);
    EXPECT_TRUE(all.shops.empty());
    EXPECT_EQ(&*all.later, &all);
    EXPECT_EQ(all.number, 7);
    EXPECT_EQ(all.text, "seven");
    EXPECT_EQ(&all.lines, &lines);
}

struct Loaf {
    Loaf(int grams, int slices, const std::string& grain, Purse& purse)
        : grams(grams), slices(slices), grain(grain), purse(purse) {}
    int grams, slices;
    const std::string& grain;
    Purse& purse;
};
struct Oven {
    explicit Oven(Factory<Loaf, int, int, std::string> bake) : bake(bake) {}
    Factory<Loaf, int, int, std::string> bake;
};

TEST_F(ContainerTest, MakesObjectsFromGivenValuesAndServices) {
    container.Bind<Oven>();
    EXPECT_THAT(Failure([&] { container.Check(); }), HasSubstr("Purse isn't bound: "));
    container.Bind<Purse>();
    container.Check();

    const std::string rye = "rye";
    auto loaf = container.Make<Loaf>(500, 12, rye);
    EXPECT_EQ(loaf->grams, 500);
    EXPECT_EQ(loaf->slices, 12);
    EXPECT_EQ(&loaf->grain, &rye);
    EXPECT_EQ(&loaf->purse, &container.Get<Purse>());
    EXPECT_EQ(container.Get<Oven>().bake(250, 6, rye)->slices, 6);
}

struct Market {
    struct Services {
        Purse& purse;
        Factory<Loaf, int, int, std::string> bake;
        Lines& lines;
        std::vector<IShop*> shops;
        Purse* till;
    };
    Market(int stalls, const Services& services) : stalls(stalls), services(services) {}
    int stalls;
    const Services services;
};
struct Arcade : IShop {
    struct Services {
        IShop& covered;
        std::vector<IShop*> shops;
        Lines& lines;
    };
    explicit Arcade(const Services& services) : services(services) {}
    ~Arcade() override { services.lines.push_back("arcade closed"); }
    std::string Name() const override { return services.covered.Name() + " in an arcade"; }
    const Services services;
};

TEST_F(ContainerTest, FillsTheServicesOfAClass) {
    container.Bind<Market>(3);
    EXPECT_THAT(Failure([&] { container.Check(); }), HasSubstr("Purse isn't bound: "));
    container.Bind<Purse>();
    container.Check();

    auto& market = container.Get<Market>();
    EXPECT_EQ(market.stalls, 3);
    EXPECT_EQ(&market.services.purse, &container.Get<Purse>());
    EXPECT_EQ(market.services.bake(250, 6, std::string("rye"))->slices, 6);
    EXPECT_EQ(market.services.till, &market.services.purse) << "also what may be missing, at the end";

    auto& village = container.AddChild();
    village.Bind<Purse>();
    EXPECT_EQ(&village.Make<Market>(1)->services.purse, &village.Get<Purse>()) << "by what is bound where it is made";
}

TEST_F(ContainerTest, GivesAClassTheSameServicesInAStructAsOneByOne) {
    std::unique_ptr<Arcade> kept;
    {
        Container street(&container);
        street.Bind<Purse>();
        street.Bind<Baker>().As<IShop>();
        kept = street.Make<Arcade>();
        street.Bind<Arcade>().As<IShop>();
        street.Check();
        EXPECT_EQ(street.Get<IShop>().Name(), "baker in an arcade");
        EXPECT_EQ(street.Get<Arcade>().services.shops, std::vector<IShop*>{&street.Get<Baker>()}) << "not itself";
    }
    kept.reset();
    EXPECT_EQ(std::ranges::count(lines, "arcade closed"), 2) << "its copy is good after the container's end";
}

TEST_F(ContainerTest, AFeatureShowsOnlyWhatItExports) {
    auto& feature = container.AddChild();
    feature.Bind<Purse>();
    feature.Bind<Baker>().As<IShop>();
    feature.Export<IShop>();
    container.Check();
    EXPECT_EQ(container.TryGet<Purse>(), nullptr);
    EXPECT_EQ(container.Get<IShop>().Name(), "baker");
}

struct Hen;
struct Egg {
    explicit Egg(Hen&) {}
};
struct Hen {
    explicit Hen(Egg&) {}
};
struct Farm {
    explicit Farm(std::vector<Hen*>) {}
};

TEST_F(ContainerTest, StopsAtStartWhenSomethingIsMissingOrNeedsItself) {
    container.Bind<Baker>();
    EXPECT_THAT(Failure([&] { container.Check(); }), HasSubstr("Purse isn't bound: "));
    EXPECT_THAT(Failure([&] { container.Get<Baker>(); }), HasSubstr("needed by"));
    container.Bind<Purse>();
    container.Check();

    Container farm;
    farm.Bind<Farm>();
    farm.Bind<Hen>();
    farm.Bind<Egg>();
    auto failure = Failure([&] { farm.Check(); });
    EXPECT_THAT(failure, HasSubstr("Hen needs itself: "));
    EXPECT_THAT(failure, testing::ContainsRegex("Farm > .*Hen > .*Egg > .*Hen$"));
    EXPECT_THAT(Failure([&] { farm.Get<Egg>(); }), HasSubstr("needs itself"));
}

}  // namespace
}  // namespace mapwright
