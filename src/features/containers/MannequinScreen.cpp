// A mannequin's look, and the swap of clothes between it and the player, which the server does.
#include "base/Log.h"
#include "client/audio/AudioManager.h"
#include "client/avatar/Player.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/ui/hud/BlockUse.h"
#include "client/ui/hud/NotificationController.h"
#include "client/ui/inventory/InventoryControl.h"
#include "client/ui/items/ItemSettingsUI.h"
#include "client/ui/popups/Ask.h"
#include "client/view/FreeSpaceController.h"
#include "client/world/WorldController.h"
#include "features/containers/Containers.h"
#include "features/containers/MannequinClothes.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/items/Containers.h"
#include "model/player/InventoryDataFactory.h"
#include "model/player/PlayerData.h"
#include "model/requests/ContainerRequests.h"
#include "model/requests/NetStrings.h"
#include "model/requests/QuestRequests.h"
#include "model/world/World.h"

using namespace MessageReading;

namespace {
class MannequinSettings : public ItemSettingsUI {
    std::string Header() const override { return TextManager::GetBlockTypeName(opening->item->blockType); }
    std::string Body() const override {
        return Text("X_CONTAINS_Y_ITEMS", {Header(), std::to_string(Item<IMannequin>()->items.size())});
    }
    void Fill(Form& form) override {
        auto& look = Edit<IMannequin>();
        gender = look.gender == Gender::Female;
        faces = look.blockDirection == BlockDirection::Left;
        form.Choice("MANNEQUIN_DIR_GENDER", gender, {Text("MALE"), Text("FEMALE")})
            .Choice("MANNEQUIN_FACES", faces, {Text("RIGHT"), Text("LEFT")})
            .Press("SWAP_CLOTHES", Text("SWAP"), [this] { Swap(); })
            .Changed([this] { SetLook(Edit<IMannequin>()); });
    }
    void SetLook(IMannequin& look) const {
        look.gender = gender ? Gender::Female : Gender::Male;
        look.blockDirection = faces ? BlockDirection::Left : BlockDirection::Right;
    }
    void Send(const WorldItemBase& item) const override { Send(item, opening->mapPoint); }
    static void Send(const WorldItemBase& item, Vector2i mapPoint) {
        OutgoingMessages::SendAdjustMannequinAndInventoryMessage(mapPoint, item, false);
    }

    void Swap() {
        if (!opening) return;
        const Vector2i mapPoint = opening->mapPoint;
        if (!ItemMannequinUI::CheckMaySwap(mapPoint)) return;
        const WorldItem item = CurrentWorld().GetWorldItemData(mapPoint);
        auto* mannequin = As<IMannequin>(item);
        const bool mayChange = mannequin && MayChange();
        Close();
        if (!mayChange) return;
        SetLook(*mannequin);
        Send(*item, mapPoint);  // others see its new look even if there is nothing to swap
        ItemMannequinUI::BeginSwap(mapPoint, *mannequin);
    }

    int gender = 0, faces = 0;  // the chosen places in the lists
};
const ScreenMaker<MannequinSettings> ENTRY{Screen::ItemMannequinUI};

// --- The server's answer: what went onto the mannequin, and what came off it

void TakeOff(const BSONValue& keys) {
    for (const std::int32_t number : keys.int32ListValue()) {
        const InventoryKey key = InventoryKey::IntToInventoryKey(number);
        if (Player* avatar = LocalAvatar()) avatar->StripItemOnInventoryRemove(key);
        Me().RemoveItemsFromInventory(key);
        if (InventoryControl* drawer = Drawer()) drawer->AdjustUsageSymbolByHotSpotReset(key.blockType);
    }
}

// Records of items that need one are numbered in the same order.
void PutOn(const BSONObject& message) {
    int next = 0;
    for (const std::int32_t number : message[NetStrings::InventoryKey].int32ListValue()) {
        const InventoryKey key = InventoryKey::IntToInventoryKey(number);
        InventoryRecord record;
        if (InventoryDataFactory::DoesEnumNeedDataClass(key.blockType)) {
            const BSONValue* document = message.Find("D" + std::to_string(next++));
            record = document ? InventoryDataFactory::ReadFrom(*document) : nullptr;
            if (!record)
                return LogError(
                    "HandleMannequinAdjustedMessage added item {} required a data class but it was not "
                    "provided",
                    key.ToString());
        }
        Me().AddItemToInventory(key, 1, record);
        if (InventoryControl* drawer = Drawer()) drawer->ToggleWearable(key, false);
    }
    if (Me().inventorySlots >= Me().achievementState.GetAchievementAmount(Achievement::Fashionista))
        OutgoingMessages::SendEvaluateAchievementState(Achievement::Fashionista);
}

void HandleSwap(const BSONObject& message) {
    ItemMannequinUI::GotSwapMannequinClothesMessageReply();
    FreeSpaceController::ForceUpdate();
    if (const BSONValue* removed = message.Find(NetStrings::removeItem)) TakeOff(*removed);
    if (message.ContainsKey(NetStrings::InventoryKey)) PutOn(message);
}
const MessageTable ENTRY{{"AMI", Needs::World, HandleSwap}};

// Swaps the clothes, or says why that isn't possible.
void SwapClothes(Vector2i mapPoint, const IMannequin& mannequin) {
    static constexpr std::pair<SwapClothesResult, NotificationType> refusals[] = {
        {SwapClothesResult::NotEnoughSlots, NotificationType::InventoryFull},
        {SwapClothesResult::StackFull, NotificationType::StackFull},
        {SwapClothesResult::Error, NotificationType::Error},
        {SwapClothesResult::Untradeable, NotificationType::RemoveUntradeableItems},
        {SwapClothesResult::CostumeActive, NotificationType::CannotWearCostume},
        {SwapClothesResult::MountWorn, NotificationType::RemoveMount}};
    const SwapClothesResult result = Me().CanPlayerSwapClothesWith(&mannequin);
    if (result == SwapClothesResult::Possible)
        return ItemMannequinUI::SendSwapMannequinClothesMessage(mapPoint, mannequin);
    if (result == SwapClothesResult::NothingToSwap)
        return Notify(NotificationType::Custom, mapPoint, {Text("NOTHING_TO_SWAP")});
    for (const auto& [reason, note] : refusals) {
        if (reason != result) continue;
        Notify(note);
        AudioManager::Play(SoundType::PurchaseFail);
    }
}
}  // namespace

bool ItemMannequinUI::CheckMaySwap(Vector2i mapPoint) {
    const bool maySwap = IsMannequinSwapPossible(mapPoint);
    if (!maySwap)
        Ask({.topic = Text("NO_RIGHTS_TO_DO_THAT"),
             .body = Text("SWAP_LOCKED_ONLY"),
             .mode = PopupMode::ActionAndClose,
             .look = Question::Look::WithClose});
    return maySwap;
}

// Where others could take the clothes, the player is asked first.
void ItemMannequinUI::BeginSwap(Vector2i mapPoint, const IMannequin& mannequin) {
    const World& world = CurrentWorld();
    if (world.GetOwnerOfTheMapPointPlayerID(mapPoint) == Me().playerId &&
        world.GetMapPointAccessToLock(mapPoint).empty())
        return SwapClothes(mapPoint, mannequin);
    const std::string worn = fmt::format("<b>{}</b>", Me().GetPlayerWearWearablesAndWeapon().size());
    Ask({.topic = Text("SWAP_YOUR_ITEMS"),
         .body = Text("GIVE_X_ITEMS_TO_Y", {worn, TextManager::GetBlockTypeName(mannequin.blockType)}),
         .yes = Text("SWAP"),
         .pays = true,
         .mode = PopupMode::OkAndCancelAndClose,
         .onYes =
             [mapPoint] {
                 const WorldItem item = CurrentWorld().GetWorldItemData(mapPoint);
                 if (const auto* now = As<IMannequin>(item)) SwapClothes(mapPoint, *now);
             },
         .look = Question::Look::WithClose});
}
