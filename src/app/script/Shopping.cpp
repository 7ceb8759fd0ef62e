// Buys from the shop by its buttons: whole shelves, and the inventory slots that they need.
#include "app/script/Script.h"
#include "client/session/ControllerHelper.h"
#include "client/session/Here.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/mainmenu/MainMenuLogic.h"
#include "engine/ui/LayoutFile.h"
#include "features/shop/Shop.h"
#include "model/config/text/ItemTexts.h"
#include "model/data/Sales.h"
#include "model/player/PlayerData.h"

namespace {
using Here::Me;

// --- A purchase, from the tile to the last box

const BaseMenuUI* Shown(Screen screen) {
    const RootUI* root = ControllerHelper::rootUI;
    const MainMenuLogic* menu = MainMenuLogic::GetInstance();
    const BaseMenuUI* made = root ? root->GetMenufromCache(screen) : menu ? menu->GetMenu(screen) : nullptr;
    return made && made->tweenState == MenuTweenState::Visible && made->ShouldWeHandleButtonPress() ? made : nullptr;
}
bool Press(Screen screen, std::string_view button) {
    const BaseMenuUI* shown = Shown(screen);
    if (shown) BaseMenuUI::FindComponent<Button>(shown->node, button)->clicked.Call();
    return shown;
}

bool PressTile(const std::string& title) {
    const BaseMenuUI* shop = Shown(Screen::MainMenuShop);
    if (!shop) return false;
    for (const auto& tile : BaseMenuUI::FindGameObject(shop->node, "Contents/Tiles/Window/Content")->Children()) {
        if (!tile->IsActive() || BaseMenuUI::FindComponent<Label>(tile.get(), "Title")->Text() != title) continue;
        tile->GetComponent<Button>()->clicked.Call();
        return true;
    }
    return false;
}
bool OpenBoxes() {
    const BaseMenuUI* boxes = Shown(Screen::OpenItemPackUI);
    if (!boxes) return false;
    for (const auto& box : BaseMenuUI::FindGameObject(boxes->node, "Boxes/Window/Content")->Children())
        if (box->IsActive() && box->GetComponent<Button>()) box->GetComponent<Button>()->clicked.Call();
    return true;
}

struct Purchase {
    enum class Stage { Tile, Price, Boxes, Close, Done } stage = Stage::Tile;
    std::string pack;
    int gems = 0;

    void GoOn() {
        // If the inventory is full, the shop first offers more slots.
        if (Press(Screen::CustomIconPurchaseUI, "PositiveButton")) stage = Stage::Price;
        if (stage == Stage::Tile && PressTile(TextManager::GetItemPackTitle(pack))) stage = Stage::Price;
        if (stage == Stage::Price && Press(Screen::BuyItempackUI, "PositiveButton")) stage = Stage::Boxes;
        if (stage == Stage::Close && Press(Screen::OpenItemPackUI, "CloseButton")) stage = Stage::Done;
        if (stage == Stage::Boxes && OpenBoxes()) stage = Stage::Close;
    }
};

std::vector<std::string> PacksOn(const std::string& shelf) {
    if (ItemPacks::FindItemPack(shelf)) return {shelf};
    const std::vector<ItemPack>* packs = ItemPacks::itemPacks.Find(shelf);
    if (!packs) throw ScriptFailure("there is no shelf or pack \"" + shelf + "\"");
    std::vector<std::string> ids;
    for (const ItemPack& pack : *packs) {
        using enum Sales::Refusal;
        const Sales::Refusal refusal = Sales::Check(ItemPacks::GetItemPack(pack.id), Me()).refusal;
        if (refusal == None || refusal == TooFewSlots || refusal == TooFewGems) ids.push_back(pack.id);
    }
    return ids;
}

// "buy Essentials": every pack there that the player may buy.
bool Buy(ScriptStep& step) {
    static std::vector<std::string> left;
    static Purchase purchase;
    static double since, waited;  // when the purchase began
    constexpr double longest = 20;
    if (step.frame == 0) left = PacksOn(step.Word(1)), purchase = {Purchase::Stage::Done};
    if (purchase.stage == Purchase::Stage::Done) {
        if (!purchase.pack.empty() && Shown(Screen::OpenItemPackUI)) return false;
        if (left.empty()) return true;
        purchase = {Purchase::Stage::Tile, left.back(), Me().gems};
        left.pop_back();
        since = step.Elapsed(), waited = step.Waited();
        Shop::Open("", purchase.pack);
        return false;
    }
    if (step.Waited() - waited > longest) throw ScriptFailure("\"" + purchase.pack + "\" can't be bought");
    if (step.Elapsed() - since > 0.3) purchase.GoOn();
    return false;
}

// --- What the player owns

std::string Belongings() {
    std::string all = fmt::format("{} gems, {} byte coins, {} slots", Me().gems, Me().bc, Me().inventorySlots);
    for (const InventoryKey key : Me().GetInventoryAsOrderedByInventoryItemType())
        all += fmt::format(", {} {}", Me().GetCount(key), key.ToString());
    all += fmt::format(", {} card dust", Me().cardDustAmount);
    const auto add = [&](const char* place, const CollectionCardData& card) {
        all += fmt::format(", {} {}{}{}", card.count, place, int(card.cardType),
                           card.variant == CardVariant::Golden ? " in gold" : "");
    };
    for (const auto* collection : {&Me().cardCollection, &Me().goldenCardCollection})
        for (const auto& [type, card] : *collection) add("cards ", card);
    for (const CollectionCardData& card : Me().basicDeck) add("in the basic deck ", card);
    for (const CollectionCardData& card : Me().advancedDeck) add("in the advanced deck ", card);
    return all;
}
std::string remembered;
bool RememberBelongings(ScriptStep&) {
    remembered = Belongings();
    return true;
}
ScriptSight SeeBelongings(const ScriptStep&, const std::vector<std::string>&) {
    return {Belongings() == remembered, Belongings() + "\n    instead of " + remembered};
}

const ScriptVerb ENTRY[] = {
    {"buy",
     "buy Essentials, buy RedScrolls | buys every pack on that shelf of the shop, or that pack, and the slots that "
     "they need",
     Buy},
    {"belongings", "belongings | remembers currencies, slots, items, cards and decks for the condition of that name",
     RememberBelongings}};
const ScriptCondition ENTRY{"belongings", "belongings | the player has exactly what was remembered", SeeBelongings};
}  // namespace
