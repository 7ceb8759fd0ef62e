#include <gmock/gmock.h>

#include "client/ui/framework/Rows.h"
#include "features/recipes/Book.h"
#include "features/recipes/Recipes.h"
#include "model/config/text/TextManager.h"
#include "model/world/Seeds.h"
#include "tests/client/Played.h"

using Book::TabsWith;
using testing::EndsWith;
using testing::StartsWith;

// The row has pages if not all tiers fit; 0 stands for all tiers.
TEST(RecipeBook, TurnsItsTabs) {
    const struct {
        int tier, tiers, room;
        std::vector<int> tabs;  // -1 turns back, -2 on
    } cases[] = {{1, 5, 6, {0, 1, 2, 3, 4, 5}},
                 {0, 11, 7, {0, 1, 2, 3, 4, 5, -2}},
                 {5, 11, 7, {0, 1, 2, 3, 4, 5, -2}},
                 {6, 11, 7, {-1, 6, 7, 8, 9, 10, -2}},
                 {11, 11, 7, {-1, 11}},
                 {99, 11, 7, {-1, 11}}};
    for (const auto& [tier, tiers, room, tabs] : cases) {
        SCOPED_TRACE(testing::Message() << tier << " of " << tiers);
        const Book::Tabs row = TabsWith(tier, tiers, room);
        std::vector<int> seen;
        for (const auto& tab : row.tabs) seen.push_back(tab.tier >= 0 ? tab.tier : tab.turnsTo < row.first ? -1 : -2);
        EXPECT_EQ(seen, tabs);
        for (const auto& tab : row.tabs)  // each turn leads to a row that has that tier
            if (tab.tier < 0) {
                const Book::Tabs other = TabsWith(tab.turnsTo, tiers, room);
                EXPECT_TRUE(other.first <= tab.turnsTo && tab.turnsTo < other.next);
            }
    }
}

TEST(RecipeBook, MarksTabsWithSomethingNew) {
    const Book::Tabs row = TabsWith(1, 5, 6);
    for (const int tier : {1, 3})
        for (const auto& tab : row.tabs) {
            const auto found = Book::ListOf(tier);
            EXPECT_EQ(row.IsNew(tab, {found.front()}), tab.tier == tier) << tier << " on " << tab.tier;
        }
}

TEST(RecipeBook, HidesItemsOfShelvesThatAreOff) {
    using enum BlockType;
    Book::Shelves shelves{true, true, true, true, true};
    shelves[std::size_t(Book::Shelf::Wearables)] = false;
    for (const BlockType worn : {ShirtHeart, WeaponPickAxe}) EXPECT_FALSE(Book::IsOn(shelves, worn)) << NameOf(worn);
    EXPECT_TRUE(Book::IsOn(shelves, SoilBlock));
    EXPECT_TRUE(Book::IsOn(shelves, FamiliarCrow1A)) << "it is on no shelf";
}

// Crossing the named parents must result in the item.
TEST(RecipeBook, NamesTheRightParents) {
    int recipes = 0;
    for (const BlockType type : Book::ListOf(Book::allTiers)) {
        const auto parents = Seeds::GetBlockTuple(type);
        if (!parents) continue;
        recipes++;
        EXPECT_EQ(Seeds::GetCrossBreedingResult(*parents), type) << NameOf(type);
    }
    EXPECT_GT(recipes, 50);
}

TEST_F(HudStage, ARecipeIsNewUntilItWasLookedAt) {
    Enter();
    RecipeBookUI::selectedItem = BlockType::None;  // otherwise it opens where it was left
    const BlockType found = Book::ListOf(2).front();
    EXPECT_FALSE(Book::IsKnown(found));
    me->TryUnlockRecipe(found);
    EXPECT_TRUE(Book::IsKnown(found));
    for (const BlockType each : {Book::ListOf(1)[2], found}) RecipeBookUI::AddUnseenItem(each);
    ControllerHelper::rootUI->Open(Screen::RecipeBookUI);
    Run(1);
    const Node* cell =
        ControllerHelper::rootUI->GetMenufromCache(Screen::RecipeBookUI)->RowsOf("Body/Grid/Items/Cell")[2];
    EXPECT_TRUE(cell->Find("New")->IsActive());
    Tap(cell->Find("Item"));
    EXPECT_FALSE(cell->Find("New")->IsActive());
    EXPECT_EQ(RecipeBookUI::GetUnseenItemsCount(), 1) << "the other one is still to be read";
}

TEST_F(Played, TheRecipeBookCanBePagedThrough) {
    RecipeBookUI::selectedItem = BlockType::None;
    const BlockType known = Book::ListOf(2).front();
    me->TryUnlockRecipe(known);
    Show(Screen::RecipeBookUI);
    const auto isThere = [] { return Says("Body/Grid/Page") + ", " + Says("Body/Grid/Found"); };
    const std::size_t ofTier1 = Book::ListOf(1).size(), all = Book::ListOf(Book::allTiers).size();
    const std::string found = fmt::format("Found: {}/{}", ofTier1 + 1, all);
    const auto page = [&](int number) { return fmt::format("{}/{}, {}", number, (all + 49) / 50, found); };
    EXPECT_EQ(isThere(), fmt::format("-, Found in tier 1: {0}/{0}", ofTier1));
    EXPECT_THAT(Shows("Body/Item"),
                StartsWith("Water | Swim in it, but don't forget to breathe. | It can be bred into | "));
    Press("Tiers/Tier 3");
    Press("Body/Grid/Items/Cell 1/Item");
    EXPECT_THAT(Shows("Body/Item"), StartsWith(TextManager::GetBlockTypeName(known) + " | "));
    Press("Body/Grid/Items/Cell 2/Item");
    EXPECT_THAT(Shows("Body/Item"), StartsWith("What could this be? | ? | Recipe not discovered yet"));
    Press("Tiers/Tier 1");
    EXPECT_EQ(isThere(), page(1));
    Press("Body/Grid/Next");
    EXPECT_EQ(isThere(), page(2));
    Press("Body/Grid/Previous");
    EXPECT_EQ(isThere(), page(1));
    // At least one shelf stays on.
    for (int shelf = 1; shelf < 5; shelf++) EXPECT_EQ(Press(fmt::format("Shelves/{}/Switch", shelf)), "");
    EXPECT_THAT(isThere(), EndsWith(found));
    EXPECT_EQ(Press("Shelves/5/Switch"), "notes: Choose something first");
    Press("Shelves/1/Switch");
    EXPECT_EQ(Press("Shelves/5/Switch"), "");
    EXPECT_THAT(isThere(), EndsWith(found));
}
