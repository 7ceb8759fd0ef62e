// Turns several of one item into another: shards into the next better one, nuggets into a key, spray cans into
// graffiti.
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/MessageReading.h"
#include "client/session/Reply.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/inventory/InventoryControl.h"
#include "client/ui/inventory/ItemAction.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/popups/ShowOverUI.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/FollowBag.h"
#include "client/ui/widgets/GenericUIItemSlot.h"
#include "engine/ui/Image.h"
#include "features/machines/Machines.h"
#include "features/machines/Making.h"
#include "features/machines/StationUI.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Inventory.h"
#include "model/config/text/TextManager.h"
#include "model/config/text/ValueNames.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/CraftRequests.h"
#include "model/requests/NetStrings.h"

using namespace MessageReading;

namespace {
InventoryKey source;
int rate = 0;

bool IsShard() { return source.itemType == InventoryItemType::Shard; }
// None if the server draws it.
InventoryKey Result() {
    return IsShard() ? InventoryKey() : ConfigData::GetConversionResultBySourceType(source.blockType);
}
int Held() { return StaticPlayer::playerData ? Me().GetCount(source) : 0; }

Reply converted;
const MessageTable ENTRY{{"CI", Needs::Nothing, PassOn<converted>}};

class ConvertUI : public StationUI<PopupMenuUI> {
    void FindOwnComponents() override {
        OnPress("PositiveButton", &ConvertUI::Convert);
        OnPress("NegativeButton", &ConvertUI::Leave);
        FindComponent<GenericUIItemSlot>("Slots/From")->tapped.Add(this, [this] { Explain("Slots/From", source); });
        FindComponent<GenericUIItemSlot>("Slots/To")->tapped.Add(this, [this] { Explain("Slots/To", Result()); });
        FollowBag(*this, [this] { ShowCounts(); });
    }
    void Explain(const char* slot, InventoryKey item) {
        const Vector2 place = FindGameObject(slot)->rectangle->OnScreen().Center();
        Press([=] {
            if (!item.IsNone()) return ShowOverUI::Show(place, item);
            ShowOverUI::Show(place, {}, IsShard() ? NextRarity() : "", Text(IsShard() ? "RANDOM_SHARD" : "GRAFFITI"));
        });
    }
    // The picture for a shard shows how rare it will be.
    static std::string PictureOfUnknown() {
        if (!IsShard()) return "ui/misc/UnknownGraffiti";
        const int step = int(ConfigData::GetShardRarity(source.blockType));
        return "ui/misc/UnknownShard" + std::to_string(step <= int(ShardRarity::Rare) ? step + 1 : 1);
    }
    static std::string RarityText(int stepsUp) {
        return TextManager::GetRarityText(ShardRarity(int(ConfigData::GetShardRarity(source.blockType)) + stepsUp));
    }
    static std::string NextRarity() { return RarityText(1); }

    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        const InventoryKey result = Result();
        const std::string name = TextManager::GetBlockTypeName(source.blockType), count = std::to_string(rate);
        SetLabel("HeaderText", Text(IsShard() ? "FUSE_SHARDS" : "COMBINE_ITEMS"));
        SetLabel("BodyText", IsShard()         ? Text("FUSE_INTO", {count, RarityText(0), NextRarity()})
                             : result.IsNone() ? Text("COMBINE_INTO_GRAFFITI", {count, name})
                                               : Text("COMBINE_INTO",
                                                      {count, name, TextManager::GetBlockTypeName(result.blockType)}));
        SetLabel("PositiveButton/PositiveText", Text(IsShard() ? "FUSE" : "BUTTON_COMBINE"));
        FindComponent<GenericUIItemSlot>("Slots/From")->Show(source);
        auto* to = FindComponent<GenericUIItemSlot>("Slots/To");
        result.IsNone() ? to->ShowEmpty() : to->Show(result);
        for (const char* part : {"Slots/Unknown", "Slots/Secret"}) FindGameObject(part)->SetActive(result.IsNone());
        FindComponent<Image>("Slots/Unknown")->SetSprite(PictureOfUnknown());
        ShowCounts();
    }
    void ShowCounts() {
        const bool isEnough = Held() >= rate;
        SetLabel("Slots/FromAmount", std::to_string(isEnough ? rate : Held()))->color =
            isEnough ? Color::white : Color::FromBytes(0xE0, 0x40, 0x40);
        SetLabel("Slots/ToAmount", "1");
        auto* button = FindComponent<Button>("PositiveButton");
        button->interactable = isEnough;
        button->node->GetComponent<Image>()->sprite = UISpriteStorage::GetGenericButtonSprite(
            isEnough ? ButtonSprites::AcceptButton : ButtonSprites::InactiveButton);
    }

    // If the whole stack is used up, the new item gets its slot.
    static bool HasRoom() {
        const InventoryKey result = Result();
        return Me().HasFreeSlots(1) || Held() == rate ||
               (!result.IsNone() && Me().CanPlayerPick(result, 1) == PickUpResult::All);
    }
    void Convert() {
        ShowOverUI::Hide();
        if (Held() < rate) return ShowCounts();
        if (!HasRoom()) {
            return TellWhyNot("INVENTORY_FULL", Text("INVENTORY_FULL_LONG"), Screen::ConvertItemsUI);
        }
        converted = {this, [this](const BSONObject& reply) { Finish(reply); }};
        LoadingScreenController::ShowLoading("", {.fullScreen = false});
        OutgoingMessages::ConvertItems(source);
    }
    void Finish(const BSONObject& reply) {
        LoadingScreenController::HideLoading();
        if (!reply.ContainsKey(NetStrings::InventoryKey)) return TellWhyNot("OOPS", Text("REFUSED_NOW"));
        const InventoryKey made = Item(reply);
        Me().RemoveItemsFromInventory(source, rate);
        Me().AddItemToInventory(made);
        MetriskAnalytics::TrackItemsCombined(source, made);
        ShowConverted({.result = made, .pieces = std::vector(std::size_t(rate), source), .before = Result()});
        ShowCounts();
    }
};
const ScreenMaker<ConvertUI> ENTRY{Screen::ConvertItemsUI};

bool Choose(InventoryKey key) {
    if (InventoryControl::IsTradeOpen()) return false;
    ConvertItemsUI::SetConvertItemsUIValues(key, ConfigData::GetConversionRate(key.blockType));
    return true;
}
bool IsCombined(BlockType type) {
    return ConfigData::IsItemConvertible(type) && !ConfigData::IsItemConvertibleShard(type);
}
const ItemAction ENTRY{
    ConfigData::IsItemConvertibleShard, "FUSE", ButtonIconSprites::Fuse, Screen::ConvertItemsUI, Choose, true};
const ItemAction ENTRY{IsCombined, "BUTTON_COMBINE", ButtonIconSprites::Combine, Screen::ConvertItemsUI, Choose, true};
}  // namespace

void ConvertItemsUI::SetConvertItemsUIValues(InventoryKey key, int conversionRate) {
    source = key;
    rate = conversionRate;
}
