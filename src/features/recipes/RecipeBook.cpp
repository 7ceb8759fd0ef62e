#include "client/audio/AudioManager.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/hud/NotificationController.h"
#include "client/ui/popups/ShowOverUI.h"
#include "client/ui/widgets/GenericUIItemSlot.h"
#include "features/recipes/Book.h"
#include "features/recipes/Recipes.h"
#include "model/config/rules/Farming.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/world/Seeds.h"

using namespace MessageReading;

namespace {
constexpr int roomForTabs = 7, itemsOnPage = 50;

class RecipeBook : public PopupMenuUI {
    BlockType& selected = RecipeBookUI::selectedItem;
    int tier = 1, page = 0;
    int tabsWith = 1;  // the row of tabs that includes this tier is shown
    Book::Shelves shelves{true, true, true, true, true};
    std::vector<BlockType> all, shown;  // of the tier: all items, and those left after filtering
    int known = 0;                      // of all
    Tween frame;

    void FindOwnComponents() override {
        OnPress("NegativeButton", [this] { Close(); });
        OnPress("Body/Grid/Previous", [this] { Turn(-1); });
        OnPress("Body/Grid/Next", [this] { Turn(1); });
        OnPress("Body/Item/Name", &RecipeBook::TellWhetherFarmable);
        for (int i = 0; i < int(Book::Shelf::End); i++) OnPress(PathOf(i) + "/Switch", [this, i] { Switch(i); });
    }
    static std::string PathOf(int shelf) { return "Shelves/" + std::to_string(shelf + 1); }

    // It may open at an item that was chosen elsewhere.
    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        if (Book::TierOf(selected) == 0) {
            const auto first = Book::ListOf(1);
            selected = first.empty() ? BlockType::None : first.front();
        }
        tier = std::max(1, Book::TierOf(selected));
        Open(tier);
        Select(selected, true);
    }

    // --- The left side: tabs, and the items of one page
    void Open(int wanted) {
        tier = tabsWith = wanted;
        page = 0;
        FindItems();
    }
    void FindItems() {
        all = Book::ListOf(tier);
        known = Book::CountKnown(all);
        shown.clear();
        std::ranges::copy_if(all, std::back_inserter(shown),
                             [this](BlockType type) { return Book::IsOn(shelves, type); });
    }
    int LastPage() const { return std::max(0, (int(shown.size()) - 1) / itemsOnPage); }

    void ShowTabs() {
        const Book::Tabs row = Book::TabsWith(tabsWith, TextManager::GetTotalTiers(), roomForTabs);
        RowsOf("Tiers/Tier").Show(int(row.tabs.size()), [&, this](Node& tab, int i) {
            const auto& [ofTier, turnsTo] = row.tabs[std::size_t(i)];
            FindComponent<Label>(&tab, "Text")
                ->SetText(ofTier < 0                 ? "..."
                          : ofTier == Book::allTiers ? Text("ALL")
                                                     : Text("TIER_X", {std::to_string(ofTier)}));
            tab.GetComponent<Image>()->SetSprite(ofTier == tier ? "ui/tab-chosen" : "ui/tab");
            FindGameObject(&tab, "New")->SetActive(row.IsNew(row.tabs[std::size_t(i)], Book::unseen));
            Rows::OnPress(tab, "", [this, ofTier = ofTier, turnsTo = turnsTo] {
                if (ofTier < 0) {
                    tabsWith = turnsTo;  // the items stay
                    return ShowTabs();
                }
                const int before = tabsWith;
                Open(ofTier);
                tabsWith = before;
                ShowTabs();
                ShowPage(true);
            });
        });
    }

    void ShowPage(bool isNew) {
        page = std::clamp(page, 0, LastPage());
        const int begin = page * itemsOnPage, count = std::min(itemsOnPage, int(shown.size()) - begin);
        Rows& cells = RowsOf("Body/Grid/Items/Cell");
        cells.Show(count, [this, begin](Node& cell, int i) {
            const BlockType type = shown[std::size_t(begin + i)];
            ShowItem(cell, type, !Book::IsKnown(type));
            FindGameObject(&cell, "New")->SetActive(Book::IsKnown(type) && std::ranges::count(Book::unseen, type) > 0);
            FindGameObject(&cell, "Item/Selected")->SetActive(type == selected);
            FindComponent<GenericUIItemSlot>(&cell, "Item")->tapped.Add(this, [this, type] {
                Press([this, type] { Select(type, true); });
            });
        });
        const std::string found = std::to_string(known) + "/" + std::to_string(all.size());
        SetLabel("Body/Grid/Found", (tier == Book::allTiers ? Text("TOTAL_RECIPES_FOUND")
                                                            : Text("TIER_X_RECIPES_FOUND", {std::to_string(tier)})) +
                                        " " + found);
        const bool hasPages = LastPage() > 0;
        for (const char* piece : {"Previous", "Next", "Page"})
            FindGameObject(std::string("Body/Grid/") + piece)->SetActive(hasPages);
        FindComponent<Button>("Body/Grid/Previous")->interactable = page > 0;
        FindComponent<Button>("Body/Grid/Next")->interactable = page < LastPage();
        SetLabel("Body/Grid/Page", fmt::format("{}/{}", page + 1, LastPage() + 1));
        ShowFrame(cells, begin);
        if (!isNew) return;
        for (int i = 0; i < cells.Count(); i++) {  // they pop up one after the other
            cells[i]->SetLocalScale({0.2f, 0.2f});
            Tweens::Scale(cells[i], {1, 1}, 0.3f).With(Ease::QuintOut).Delay(float(i) * 0.002f);
        }
    }
    // The chosen item's frame beats once.
    void ShowFrame(const Rows& cells, int begin) {
        constexpr float size = 1.3f, seconds = 0.15f;
        frame.FinishNow();
        const int place = int(std::ranges::find(shown, selected) - shown.begin()) - begin;
        if (place >= 0 && place < cells.Count())
            frame = Tweens::Scale(FindGameObject(cells[place], "Item/Selected"), {size, size}, seconds)
                        .With(Ease::ExpoOut)
                        .PingPong();
    }
    void Turn(int pages) {
        page += pages;
        ShowPage(true);
    }

    void ShowShelves() {
        static constexpr const char* names[] = {"MAINCATEGORY_BLOCKS", "MAINCATEGORY_BACKGROUNDS", "MAINCATEGORY_PROPS",
                                                "CATEGORY_WEARABLES", "MAINCATEGORY_MISC"};
        for (int i = 0; i < int(Book::Shelf::End); i++) {
            SetLabel(PathOf(i) + "/Name", Text(names[i]));
            FindComponent<Image>(PathOf(i) + "/Switch")
                ->SetSprite(shelves[std::size_t(i)] ? "ui/misc/ToggleOn" : "ui/misc/ToggleOff");
        }
    }
    void Switch(int shelf) {
        bool& isOn = shelves[std::size_t(shelf)];
        if (isOn && std::ranges::count(shelves, true) == 1) {
            AudioManager::Play(SoundType::PurchaseFail);
            if (NotificationController* notes = ControllerHelper::notificationController)
                notes->MakeUINotification(NotificationType::MustSelectSomething, FindGameObject(PathOf(shelf)));
            return;
        }
        isOn = !isOn;
        FindItems();
        ShowShelves();
        ShowPage(true);
    }

    // --- The right side: the item, what it is bred from, and what it is good for
    static void ShowItem(Node& cell, BlockType type, bool isSecret) {
        auto* slot = FindComponent<GenericUIItemSlot>(&cell, "Item");
        type == BlockType::None || isSecret ? slot->ShowEmpty() : slot->Show(InventoryKey(type));
        FindGameObject(&cell, "Secret")->SetActive(isSecret && type != BlockType::None);
        slot->tapped.Clear();
    }
    void LeadTo(Node& cell, BlockType type) {
        FindComponent<GenericUIItemSlot>(&cell, "Item")->tapped.Add(this, [this, type] {
            Press([this, type] { Select(type, false); });
        });
    }

    void Select(BlockType type, bool isFromPage) {
        ShowOverUI::Hide();
        const int itsTier = Book::TierOf(type);
        if (itsTier == 0) return;
        selected = type;
        if (const auto found = std::ranges::find(Book::unseen, type); found != Book::unseen.end())
            Book::unseen.erase(found);
        if (tier != itsTier && !(isFromPage && tier == Book::allTiers)) Open(itsTier);
        if (!isFromPage) tabsWith = tier;
        const auto place = std::ranges::find(shown, type);
        if (place != shown.end()) page = int(place - shown.begin()) / itemsOnPage;
        ShowTabs();
        ShowShelves();
        ShowPage(!isFromPage);
        ShowSelected();
    }

    bool IsFarmableWithPerk() const {
        return Me().GetIsPerkActive(PerksType::CarefulWreck) &&
               ConfigData::IsBlockFarmableWithPerk(selected, PerksType::CarefulWreck);
    }
    void ShowSelected() {
        const bool isKnown = Book::IsKnown(selected);
        SetLabel("Body/Item/Name/Text",
                 isKnown ? TextManager::GetBlockTypeOrSeedName(InventoryKey(selected)) : Text("UNKNOWN_ITEM"));
        SetLabel("Body/Item/About",
                 isKnown ? TextManager::GetBlockTypeDescription(selected) : Text("RECIPE_NOT_DISCOVERED_YET"));
        const bool isFarmable = isKnown && ConfigData::IsBlockFarmable(selected);
        FindGameObject("Body/Item/Name/Farmable")->SetActive(isFarmable);
        FindGameObject("Body/Item/Name/WithPerk")->SetActive(isKnown && !isFarmable && IsFarmableWithPerk());
        Node& item = *FindGameObject("Body/Item/Selected");
        ShowItem(item, selected, !isKnown);
        LeadTo(item, selected);  // back to its page

        const auto parents = Seeds::GetBlockTuple(selected);
        FindGameObject("Body/Item/Lines")->SetActive(parents.has_value());
        for (const bool isFirst : {true, false}) {
            Node& cell = *FindGameObject(isFirst ? "Body/Item/Parent1" : "Body/Item/Parent2");
            const BlockType parent = !parents ? BlockType::None : isFirst ? parents->first : parents->second;
            const bool isParentKnown = parent == BlockType::None || Book::IsKnown(parent);
            ShowItem(cell, parent, !isKnown && !isParentKnown);
            FindGameObject(&cell, "Missing")->SetActive(isKnown && !isParentKnown);
            if (parents) LeadTo(cell, parent);
        }

        const auto results = Seeds::GetCrossBreedsInto(selected);
        SetLabel("Body/Item/UsedFor", results.empty() ? "" : Text("RECIPE_USED_FOR"));
        FindComponent<ScrollView>("Body/Item/Results")->SetNormalizedPosition({0, 1});
        RowsOf("Body/Item/Results/Cell").Show(int(results.size()), [&, this](Node& cell, int i) {
            const BlockType result = results[std::size_t(i)];
            ShowItem(cell, result, !Book::IsKnown(result));
            LeadTo(cell, result);
        });
    }
    void TellWhetherFarmable() {
        const bool isKnown = Book::IsKnown(selected);
        const char* answer = isKnown && ConfigData::IsBlockFarmable(selected) ? "FARMABLE"
                             : isKnown && IsFarmableWithPerk()                ? "FARMABLE_WITH_PERK"
                                                                              : "NOT_FARMABLE";
        ShowOverUI::Show(FindGameObject("Body/Item/Name")->rectangle->OnScreen().Center(), {}, "", Text(answer));
    }
};
const ScreenMaker<RecipeBook> ENTRY{Screen::RecipeBookUI};
}  // namespace
