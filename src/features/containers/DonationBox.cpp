// Donation boxes: visitors give items, and the owner takes them out and sets how rare they have to be. Both send
// requests to the server, whose answer changes the box.
#include "client/avatar/LocalAvatar.h"
#include "client/looks/AvatarCopy.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/session/RefusalReason.h"
#include "client/ui/framework/FindScreen.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/hud/BlockUse.h"
#include "client/ui/hud/NotificationController.h"
#include "client/ui/items/PlacedItemUI.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/widgets/Figure.h"
#include "client/ui/widgets/GenericUIItemSlot.h"
#include "features/containers/Containers.h"
#include "features/containers/Moves.h"
#include "model/config/Limits.h"
#include "model/config/rules/Inventory.h"
#include "model/config/rules/Rarity.h"
#include "model/config/text/ItemTexts.h"
#include "model/config/text/TextManager.h"
#include "model/items/Containers.h"
#include "model/player/PlayerData.h"
#include "model/requests/ContainerRequests.h"
#include "model/requests/NetStrings.h"
#include "model/world/World.h"

using namespace MessageReading;

namespace {
std::string Highlighted(const std::string& text) { return "<#ED74E8>" + text + "</color>"; }

class ItemDonationBoxUI : public PlacedItemUI {
public:
    // After the server's answer, when the tile has new data. The note is shown at the slot, or at the newest gift.
    void ShowNews(Vector2i mapPoint, NotificationType note, int slot) {
        if (!opening || opening->mapPoint != mapPoint) return;
        const WorldItem now = CurrentWorld().GetWorldItemData(mapPoint);
        if (!As<IDonationBox>(now)) return Close();
        const ItemRollValuation wanted = Box().minRarity;  // what the owner has chosen isn't sent yet
        opening->item = now;
        if (IsOwner()) Box().minRarity = wanted;
        Fill();
        Say(note, RowsOf("Slots/Row")[firstHeld + (IsOwner() ? slot : int(Box().slots.size()) - 1)]);
        AskForDonors();
    }
    void ShowDonors(const std::vector<std::string>& ids, const std::vector<std::string>& names,
                    const std::vector<std::shared_ptr<PlayerData>>& records) {
        donors.clear();
        for (std::size_t i = 0; i < std::min(ids.size(), names.size()); i++)
            donors[ids[i]] = {names[i], i < records.size() ? records[i] : nullptr};
        if (opening) Fill();
    }

private:
    static constexpr int mostSlots = 50;
    struct Donor {
        std::string name;
        std::shared_ptr<PlayerData> record;
    };
    IDonationBox& Box() const { return *Item<IDonationBox>(); }
    bool IsOwner() const { return CurrentWorld().CanPlayerTakeDonationBoxItems(&Me(), opening->mapPoint); }
    bool Exists(const Opening& wanted) const override { return As<IDonationBox>(wanted.item) != nullptr; }

    void FindOwnComponents() override {
        OnPress("NegativeButton", &ItemDonationBoxUI::Close);
        OnPress("Rarity/Less", [this] { StepRarity(-1); });
        OnPress("Rarity/More", [this] { StepRarity(1); });
        SetLabel("Rarity/Title", Text("MIN_RARITY") + ":");
    }
    void Show() override {
        SetLabel("HeaderText", TextManager::GetBlockTypeName(opening->item->blockType));
        donors.clear();
        rarityOnOpen = Box().minRarity;
        Fill();
        AskForDonors();
    }
    void AskForDonors() { OutgoingMessages::SendGetDonationBoxPlayerInfosMessage(opening->mapPoint, *opening->item); }

    void Ended() override {
        if (IsOwner() && Box().minRarity != rarityOnOpen)
            OutgoingMessages::SendSetDonationBoxMinRarity(opening->mapPoint, Box());
    }

    // --- Its rows: first the slots that the visitor can still fill, then what is in the box

    void Fill() {
        const std::vector<ItemSlot>& slots = Box().slots;
        const bool isOwner = IsOwner();
        const int held = int(std::min(slots.size(), std::size_t(mostSlots))),
                  free = std::clamp(Box().maxItems, held, mostSlots) - held;
        const auto own = int(std::ranges::count_if(slots, [](const ItemSlot& slot) { return IsLocal(slot.playerId); }));
        const int open = isOwner ? 0 : std::clamp(ConfigData::maxDonationsOfOnePlayer - own, 0, free);
        firstHeld = open;

        for (const char* arrow : {"Rarity/Less", "Rarity/More"}) FindGameObject(arrow)->SetActive(isOwner);
        SetLabel("Rarity/Value", TextManager::GetRarityText(Box().minRarity));
        RowsOf("Slots/Row").Show(isOwner ? held + free : open + held, [&](Node& row, int i) {
            const int slot = i - open;
            Rows::Shade(row, i);
            slot >= 0 && slot < held ? FillDonation(row, slot, isOwner) : FillFree(row, isOwner);
        });
    }

    static void ShowNames(Node& row, const std::string& item, const std::string& donor) {
        auto* label = FindComponent<Label>(&row, "Name");
        label->SetText(item);
        FindComponent<Label>(&row, "Donor")->SetText(donor);
        const float fromTop = donor.empty() ? -48.0f : -18;  // centred if there is no donor below it
        label->GetRectangle()->SetAnchoredPosition({label->GetRectangle()->AnchoredPosition().x, fromTop});
    }
    void FillFree(Node& row, bool isOwner) {
        FindComponent<GenericUIItemSlot>(&row, "Item")->ShowEmpty();
        FindGameObject(&row, "Plus")->SetActive(!isOwner);
        ShowNames(row, Text(isOwner ? "EMPTY_DONATION_SLOT" : "TAP_TO_DONATE"), "");
        FindComponent<Figure>(&row, "Face")->Clear();
        FindGameObject(&row, "Mine")->SetActive(false);
        auto* button = Rows::OnPress(row, "Button", [this] { ChooseDonation(); });
        button->SetEnabled(!isOwner);
    }

    void FillDonation(Node& row, int index, bool isOwner) {
        const ItemSlot& slot = Box().slots[std::size_t(index)];
        FindComponent<GenericUIItemSlot>(&row, "Item")->Show(slot.key, slot.amount);
        FindGameObject(&row, "Plus")->SetActive(false);
        const auto known = donors.find(slot.playerId);
        const PlayerData* record = known == donors.end() ? nullptr : known->second.record.get();
        std::string name = known == donors.end() ? "" : known->second.name;
        if (record && !record->clanName.empty() && !record->clanTag.empty())
            name += fmt::format("  {} [{}]", record->clanName, record->clanTag);
        ShowNames(row, TextManager::GetBlockTypeOrSeedName(slot.key), name);
        FindGameObject(&row, "Mine")->SetActive(IsLocal(slot.playerId));
        FindComponent<Label>(&row, "Donor")->color =
            IsLocal(slot.playerId) ? Color::FromBytes(0x05, 0x8A, 0x11) : Color::FromBytes(0x8A, 0x5A, 0x3A);
        auto* face = FindComponent<Figure>(&row, "Face");
        record ? face->ShowHead(LooksOf(*record)) : face->Clear();
        auto* button = Rows::OnPress(row, "Button", [this, index] { Take(index); });
        button->SetEnabled(isOwner);
    }

    // --- What visitors do

    void ChooseDonation() {
        if (!opening || !CurrentWorld().CanPlayerAddDonationBoxItems(&Me(), opening->mapPoint)) return;
        const ItemRollValuation least = Box().minRarity;
        if (!Me().DoesPlayerHaveItemOfMinRarity(least))
            return Ask({.topic = Text("NO_ITEMS"),
                        .body = Text("NO_ITEMS_OF_RARITY_OR_HIGHER", {Highlighted(TextManager::GetRarityText(least))}),
                        .yes = Text("CLOSE"),
                        .mode = PopupMode::JustAction});
        const std::string box = TextManager::GetBlockTypeName(opening->item->blockType);
        SelectItemFromInventoryUI::Show({.header = box,
                                         .offers =
                                             [least](InventoryKey key) {
                                                 return ConfigData::IsAllowableItemToDonationBox(key.blockType) &&
                                                        ConfigData::GetGenericItemRarity(InventoryKey(key.blockType)) >=
                                                            least;
                                             },
                                         .onPicked = [this](InventoryKey key, const InventoryRecord& record,
                                                            int amount) { AskToDonate(key, record, amount); },
                                         .topic = Text("DONATION_DONATE_ITEM"),
                                         .body = Text("DONATION_ITEM_MOVE_INFO", {box})});
    }
    void AskToDonate(InventoryKey key, const InventoryRecord& record, int amount) {
        const std::string name = TextManager::GetBlockTypeOrSeedName(key);
        Ask({.topic = Text("ARE_YOU_SURE"),
             .body = Text("DONATION_PROMPT", {Highlighted(std::to_string(amount)), Highlighted(name)}),
             .yes = Text("ACCEPT"),
             .pays = true,
             .mode = PopupMode::OkAndCancelAndClose,
             .onYes =
                 [=, this] {
                     if (!opening) return;
                     LoadingScreenController::ShowLoading("", {.fullScreen = false});
                     OutgoingMessages::SendAddItemToDonationBox(opening->mapPoint, Box(), key, amount, record);
                 },
             .look = Question::Look::WithClose});
    }

    // --- What its owner does

    void Take(int index) {
        if (!opening || !IsOwner() || index >= int(Box().slots.size())) return;
        const ItemSlot& slot = Box().slots[std::size_t(index)];
        if (!Moves::HasRoomFor(slot.key, slot.amount, RowsOf("Slots/Row")[firstHeld + index])) return;
        LoadingScreenController::ShowLoading("", {.fullScreen = false});
        OutgoingMessages::SendTakeItemFromDonationBox(opening->mapPoint, Box(), slot.key, slot.amount, index);
    }
    void StepRarity(int by) {
        constexpr int count = int(ItemRollValuation::END_OF_ENUM);
        if (!opening) return;
        Box().minRarity = ItemRollValuation((int(Box().minRarity) + by + count) % count);
        SetLabel("Rarity/Value", TextManager::GetRarityText(Box().minRarity));
    }

    std::map<std::string, Donor> donors;  // by id
    ItemRollValuation rarityOnOpen = ItemRollValuation::None;
    int firstHeld = 0;  // the row of the first donation
};
const ScreenMaker<ItemDonationBoxUI> ENTRY{Screen::ItemDonationBoxUI};
const BlockButton ENTRY{
    {BlockType::DonationBox, BlockType::DonationBoxValentines},
    {.picture = "Heart", .tap = BlockUse::OpenForOne<Screen::ItemDonationBoxUI>, .screen = Screen::ItemDonationBoxUI}};

// --- The server's answers

template <void (*move)(const BSONObject&), NotificationType note>
void HandleMove(const BSONObject& message) {
    if (!LoadingScreenController::IsFullScreen()) LoadingScreenController::HideLoading();
    ItemDonationBoxUI* shown = ShownScreen<ItemDonationBoxUI>();
    if (!Get(message, NetStrings::Success, false)) {
        if (!shown) return;
        shown->Close();
        return Ask({.topic = Text("ERROR"),
                    .body = RefusalReason(message),
                    .yes = Text("CLOSE"),
                    .mode = PopupMode::JustAction});
    }
    if (message.ContainsKey(NetStrings::InventoryKey)) move(message);
    const BSONValue* item = message.Find(NetStrings::WorldItemBase);
    if (!item) return;
    CurrentWorld().WorldItemUpdate(item->objectValue());
    if (shown) shown->ShowNews(MapPoint(message), note, Get(message, NetStrings::IndexKey, 0));
}
void HaveGiven(const BSONObject& message) {
    HandOver(Item(message), std::min(Me().GetCount(Item(message)), Get(message, NetStrings::Amount, 1)));
}
void HaveTakenDonation(const BSONObject& message) {
    Me().AddItemToInventory(Item(message), Get(message, NetStrings::Amount, 1), RecordIfAny(message));
}

void HandleDonors(const BSONObject& message) {
    ItemDonationBoxUI* shown = ShownScreen<ItemDonationBoxUI>();
    if (!shown || !Get(message, NetStrings::Success, false)) return;
    const auto ids = message[NetStrings::friendIDs].stringListValue();
    shown->ShowDonors(ids, message[NetStrings::FriendRequestNames].stringListValue(), Records(message, ids.size()));
}

const MessageTable ENTRY{{"AddDon", Needs::World, HandleMove<HaveGiven, NotificationType::ThankYouForDonation>},
                         {"TakeDon", Needs::World, HandleMove<HaveTakenDonation, NotificationType::ItemTaken>},
                         {"DInfos", Needs::World, HandleDonors}};
}  // namespace
