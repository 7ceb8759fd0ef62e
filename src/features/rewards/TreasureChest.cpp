#include "features/rewards/TreasureChest.h"

#include "base/Log.h"
#include "client/audio/AudioManager.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/MessageReading.h"
#include "client/ui/framework/FindScreen.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/inventory/ItemUse.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/FollowBag.h"
#include "client/ui/widgets/GenericUIItemSlot.h"
#include "client/view/GenericStorage.h"
#include "features/shop/Shop.h"
#include "model/config/Economy.h"
#include "model/config/rules/Consumables.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/requests/NetStrings.h"
#include "model/requests/ShopRequests.h"
#include "model/world/CollectableData.h"

using namespace MessageReading;

namespace {
BlockType chest = BlockType::None;

std::string Shiny(const std::string& name) { return "<#bcf910>" + name + "</color>"; }

class TreasureChestUI : public PopupMenuUI {
public:
    void ShowButtons(bool areShown) { FindGameObject("Ways")->SetActive(areShown); }

private:
    static InventoryKey Key() { return InventoryKey(ConfigData::GetKeyTypeForTreasureChest(chest)); }

    void FindOwnComponents() override {
        OnPress("NegativeButton", &TreasureChestUI::Close);
        OnPress("Ways/Key", &TreasureChestUI::UseKey);
        OnPress("Ways/Gems", &TreasureChestUI::UseGems);
        FollowBag(*this, [this] { ShowKey(); });
    }
    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        ShowButtons(true);
        SetLabel("HeaderText", Text("OPEN_PRESENT_PROMPT", {TextManager::GetBlockTypeName(chest)}));
        FindComponent<GenericUIItemSlot>("Chest/Item")->ShowPicture(InventoryKey(chest));
        ShowKey();
        GenericStorage* storage = ControllerHelper::genericStorage;
        FindComponent<Image>("Ways/Key/Picture")->sprite = storage ? storage->GetSpriteForUI(Key()) : nullptr;
        SetLabel("Ways/Gems/Price",
                 TextManager::SeparateThousandsWithSpaces(ConfigData::GetOpenTreasureGemPrice(chest)));
    }

    void ShowKey() {
        const bool hasKey = Me().GetCount(Key()) > 0;
        auto* withKey = FindComponent<Button>("Ways/Key");
        withKey->interactable = hasKey;
        withKey->GetComponent<Image>()->sprite = UISpriteStorage::GetGenericButtonSprite(
            hasKey ? ButtonSprites::BlueButton : ButtonSprites::InactiveButtonFloat);
    }

    // The contents may use the slot of the last chest, or of the last key.
    bool FindsPlace(bool withKey) const {
        const bool leavesPlace = Me().GetCount(InventoryKey(chest)) == 1 || (withKey && Me().GetCount(Key()) == 1);
        if (leavesPlace || Me().HasFreeSlots(1)) return true;
        TellWhyNot("INVENTORY_FULL", Text("INVENTORY_FULL_LONG"), screen);
        return false;
    }
    void UseKey() {
        if (FindsPlace(true))
            AskToOpen(true, Text("OPEN_WITH_ITEM", {Shiny(TextManager::GetBlockTypeName(Key().blockType)),
                                                    Shiny(TextManager::GetBlockTypeName(chest))}));
    }
    void UseGems() {
        if (!FindsPlace(false)) return;
        const int price = ConfigData::GetOpenTreasureGemPrice(chest);
        const std::string name = TextManager::GetBlockTypeName(chest);
        if (!Me().DoesPlayerHaveEnoughFor(price))
            return Shop::OfferMoreGems(Currency::Gem, Text("NO_GEMS_TO_OPEN", {name}));
        AskToOpen(false, Text("OPEN_WITH_GEMS", {TextManager::SeparateThousandsWithSpaces(price), Shiny(name)}));
    }
    void AskToOpen(bool withKey, const std::string& question) {
        Ask({.topic = Text("ARE_YOU_SURE"),
             .body = question,
             .yes = Text("BUTTON_OPEN"),
             .pays = true,  // a key is used up, too
             .onYes =
                 [this, withKey] {
                     ShowButtons(false);
                     LoadingScreenController::ShowLoading(Text("OPENING"), {.fullScreen = false});
                     OutgoingMessages::SendOpenTreasureMessage(InventoryKey(chest), withKey);
                 },
             .analyticsKey = "ARE_YOU_SURE"});
    }
};
const ScreenMaker<TreasureChestUI> ENTRY{Screen::TreasureChestUI};

void LookAt(BlockType type) {
    chest = type;
    if (RootUI* screens = ControllerHelper::rootUI) screens->Open(Screen::TreasureChestUI);
}
const ItemUse ENTRY{.fits = ConfigData::IsConsumableTreasureChest, .act = LookAt, .asksFirst = false};
}  // namespace

void TreasureChest::Book(const BSONObject& answer) {
    const InventoryKey opened = Item(answer);
    const bool withKey = Get(answer, NetStrings::removeItem, false);
    Me().RemoveItemsFromInventory(opened);
    if (withKey)
        Me().RemoveItemsFromInventory(InventoryKey(ConfigData::GetKeyTypeForTreasureChest(opened.blockType)));
    else
        Me().UseGemsIfPossible(ConfigData::GetOpenTreasureGemPrice(opened.blockType));
    if (!answer.ContainsKey(NetStrings::CollectableData)) return OfferAgain();
    if (Get(answer, NetStrings::InventoryStackFULL, false)) LogInfo("Lost items due to full stack!");
    const CollectableData content(answer[NetStrings::CollectableData].objectValue());
    Me().AddItemToInventory(content.GetInventoryKey(), content.amount, content.inventoryData);
    AudioManager::Play(SoundType::PurchaseSuccess);
    if (TreasureChestUI* shown = ShownScreen<TreasureChestUI>()) shown->Close();
    Shop::ShowWon({{content.GetInventoryKey(), content.amount}});
    MetriskAnalytics::TrackTreasureChest(opened.blockType, withKey ? "key" : "gems",
                                         content.GetInventoryKey().blockType);
}

void TreasureChest::OfferAgain() {
    if (TreasureChestUI* shown = ShownScreen<TreasureChestUI>()) shown->ShowButtons(true);
}
