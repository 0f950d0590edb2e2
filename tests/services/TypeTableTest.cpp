// What types list by name: found, changed, called, and set back to how it was.

#include "core/Errors.h"
#include "services/Config.h"
#include "services/FieldInitializer.h"
#include "services/ReflectionUtil.h"

#include <gtest/gtest.h>

namespace lumistra::test {
namespace {

// The table's field entries and lambdas work on these two variables, so a test that changes them
// changes them for the next test too. The fixture's destructor sets both back.
int tax = 8;
std::string town = "harbour";

class TypeTableTest : public testing::Test {
protected:
    TypeTableTest() {
        TypeInfo prices{.module = "shop", .name = "data.Prices"};
        prices.fields = {Field("tax", tax), Field("town", town)};
        // Double has no storage of its own: it reads as tax * 2, so 16 for a tax of 8, and writing
        // 16 sets tax to 8.
        prices.properties = {
            {"Double", [] { return std::any(tax * 2); }, [](const std::any& value) { tax = std::any_cast<int>(value) / 2; }}};
        prices.methods = {{"Raise", {&typeid(int)}, [](const std::vector<std::any>& by) {
                               return std::any(tax += std::any_cast<int>(by[0]));
                           }}};
        // The fixture is built anew for each test, so the same type is added again under the same
        // name.
        TypeTable::Add(prices);
    }
    ~TypeTableTest() override { tax = 8, town = "harbour"; }
};

TEST_F(TypeTableTest, EverythingListedIsReachedByItsName) {
    EXPECT_EQ(ReflectionUtil::GetValue<int>("shop.data.Prices", "tax"), 8);
    EXPECT_EQ(ReflectionUtil::GetValue<int>("[shop] data.Prices", "Double"), 16);
    ReflectionUtil::SetValue("shop.data.Prices", "town", std::string("hill"));
    EXPECT_EQ(town, "hill");
    // Raise changes tax itself, 8 + 2 = 10, so it has to come after the checks that expect 8 and
    // 16.
    EXPECT_EQ(ReflectionUtil::Invoke<int>("shop.data.Prices", "Raise", {2}), 10);
    EXPECT_EQ(ReflectionUtil::GetValue<bool>("lumistra.services.Config", "MULTIPLE_PACKAGE"), Config::MULTIPLE_PACKAGE);
    EXPECT_THROW(ReflectionUtil::GetType("shop.data.Secrets"), Exception);
    EXPECT_THROW(ReflectionUtil::GetValue<int>("shop.data.Prices", "secret"), Exception);
    EXPECT_THROW(ReflectionUtil::Invoke("shop.data.Prices", "Raise", {std::string("much")}), Exception);
}

TEST_F(TypeTableTest, AModuleStartsAgainAsItDidAtFirst) {
    // This first call must come before the changes, while the variables still hold 8 and
    // "harbour"; the second one is expected to bring those values back.
    FieldInitializer::ExecuteAll("shop");
    tax = 20, town = "hill";
    FieldInitializer::ExecuteAll("shop");
    EXPECT_EQ(tax, 8);
    EXPECT_EQ(town, "harbour");
}

} // namespace
} // namespace lumistra::test
