#include "features/auctions/GoodsFinder.h"

#include "client/session/ControllerHelper.h"
#include "client/ui/framework/BaseMenuUI.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/items/ItemInfoUI.h"
#include "client/ui/widgets/DropDown.h"
#include "engine/ui/InputField.h"
#include "model/config/rules/Categories.h"
#include "model/config/text/ItemTexts.h"
#include "model/config/text/TextManager.h"
#include "model/config/text/ValueNames.h"

namespace {
using Main = InventoryMainCategoryType;
using Sub = InventorySubCategoryType;
using Rarity = ItemRollValuation;
}  // namespace

void GoodsFinder::Start() {
    auto* field = BaseMenuUI::FindComponent<InputField>(node, "Field");
    field->submitted.Add(this, [this](const std::string& text) { searched.Call(text); });
    Rows::OnPress(*node, "Search", [this, field] { searched.Call(field->Text()); });
    ShowChoices();
}

void GoodsFinder::Show(const AuctionGoods::Category& newCategory, const std::string& text) {
    category = newCategory;
    BaseMenuUI::FindComponent<InputField>(node, "Field")->SetText(text, false);
    ShowChoices();
}

void GoodsFinder::Choose(const AuctionGoods::Category& newCategory) {
    Show(newCategory);
    if (category.main != Main::END_OF_THE_ENUM) chosen.Call(category);
}

// The second list depends on the first; it is disabled until a category is chosen.
void GoodsFinder::ShowChoices() {
    const auto show = [&](const char* path, const std::vector<std::string>& names, int current, bool isAwake,
                          std::function<void(int)> choose) {
        auto* list = BaseMenuUI::FindComponent<DropDown>(node, path);
        list->Show(names, current);
        list->interactable = isAwake;
        list->chosen.Clear();
        list->chosen.Add(this, std::move(choose));
    };
    const bool hasMain = category.main != Main::END_OF_THE_ENUM;
    std::vector<std::string> mains{Text("SELECT")}, subs, rarities{Text("ALL")};
    for (int i = 0; i < int(Main::END_OF_THE_ENUM); i++)
        mains.push_back(TextManager::GetInventoryMainCategoryTypeName(Main(i)));
    show("Category", mains, hasMain ? int(category.main) + 1 : 0, true, [this](int index) {
        Choose(index == 0 ? AuctionGoods::Category()
                          : AuctionGoods::Category{.main = Main(index - 1), .rarity = category.rarity});
    });

    const std::vector<Sub> offered =
        hasMain ? ConfigData::GetInventorySubCategoriesForMainCategory(category.main) : std::vector{Sub::All};
    for (const Sub each : offered) subs.push_back(TextManager::GetInventorySubCategoryTypeName(each));
    show("SubCategory", subs, int(std::ranges::find(offered, category.sub) - offered.begin()), offered.size() > 1,
         [this, offered](int index) {
             Choose({category.main, offered[std::size_t(index)], category.rarity});
         });

    for (int i = 0; i < int(Rarity::END_OF_ENUM); i++) rarities.push_back(TextManager::GetRarityText(Rarity(i)));
    show("Rarity", rarities, category.rarity == Rarity::END_OF_ENUM ? 0 : int(category.rarity) + 1, hasMain,
         [this](int index) {
             Choose({category.main, category.sub, index == 0 ? Rarity::END_OF_ENUM : Rarity(index - 1)});
         });
}

void GoodsFinder::ShowInformation(InventoryKey item, int veilLayer) {
    ItemInfoUI::SetItemInfoValues(item, true, veilLayer);
    ControllerHelper::rootUI->Open(Screen::ItemInfoUI);
}
