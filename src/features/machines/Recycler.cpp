// The recycler takes unwanted items for points; a full meter wins a prize.
#include <cmath>

#include "client/audio/AudioManager.h"
#include "client/avatar/LocalAvatar.h"
#include "client/services/analytics/NimbusAnalyticsHelper.h"
#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/items/PlacedItemUI.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/FollowBag.h"
#include "client/ui/widgets/GenericUIItemSlot.h"
#include "client/ui/widgets/Progressbar.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Image.h"
#include "features/containers/Containers.h"
#include "features/shop/Shop.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Inventory.h"
#include "model/config/rules/Prices.h"
#include "model/config/rules/Recycling.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/items/Machines.h"
#include "model/player/PlayerData.h"
#include "model/requests/CraftRequests.h"
#include "model/requests/NetStrings.h"
#include "model/world/CollectableData.h"
#include "model/world/World.h"

using namespace MessageReading;

namespace {
constexpr int full = ConfigData::GetRecyclerFullPoints(BlockType::RecyclerBasic);

class ItemRecyclerUI : public PlacedItemUI {
public:
    void ShowAnswer(bool isRecycled) {
        if (opening && isRecycled) Choose({}, 0);
        ShowButtons();
    }

private:
    void FindOwnComponents() override {
        OnPress("NegativeButton", &ItemRecyclerUI::Close);
        OnPress("Item/Recycle", &ItemRecyclerUI::Recycle);
        OnPress("Meter/Claim", &ItemRecyclerUI::ClaimPrize);
        FindComponent<GenericUIItemSlot>("Item/Slot")->tapped.Add(this, [this] { Press([this] { Pick(); }); });
        FollowBag(*this, [this] {
            if (const int held = Me().GetCount(item); amount > held) Choose(item, held);
        });
    }
    void Show() override {
        SetLabel("HeaderText", TextManager::GetBlockTypeName(opening->item->blockType));
        SetLabel("BodyText", Text("RECYCLER_INFO"));
        shownPoints = float(Points());
        Choose({}, 0);
        ShowPoints();
    }
    int Points() const {
        const auto* recycler = opening ? As<IRecycler>(CurrentWorld().GetWorldItemData(opening->mapPoint)) : nullptr;
        return recycler ? recycler->recycledPoints : 0;
    }

    void Choose(InventoryKey wanted, int count) {
        item = wanted;
        amount = count;
        auto* slot = FindComponent<GenericUIItemSlot>("Item/Slot");
        amount > 0 ? slot->Show(item, amount) : slot->ShowEmpty();
        const int worth = Worth(item, amount);
        SetLabel("Item/Points",
                 Text("POINT_VALUE") + ": " + (worth > 0 ? TextManager::SeparateThousandsWithSpaces(worth) : "-"));
        ShowButtons();
    }
    static int Worth(InventoryKey item, int amount) {
        return amount > 0 ? ConfigData::GetRecycleValueForRecycler(item.blockType, std::int16_t(amount)) : 0;
    }
    void ShowButtons() {
        const bool isFull = Points() >= full, canRecycle = Worth(item, amount) > 0 && !isFull;
        SetLabel("Item/Hint", amount > 0 ? TextManager::GetBlockTypeOrSeedName(item)
                                         : Text(isFull ? "RECYCLER_IS_FULL" : "TAP_TO_ADD_ITEMS"));
        auto* recycle = FindComponent<Button>("Item/Recycle");
        recycle->interactable = canRecycle;
        recycle->node->GetComponent<Image>()->sprite = UISpriteStorage::GetGenericButtonSprite(
            canRecycle ? ButtonSprites::GreenButton : ButtonSprites::InactiveButtonFloat);
        FindGameObject("Meter/Claim")->SetActive(isFull);
        FindGameObject("Meter/Info")->SetActive(!isFull);
    }

    // The meter follows the points, fast at first.
    void Update() override {
        PlacedItemUI::Update();
        if (!opening || shownPoints == float(Points())) return;
        const float target = float(Points()), gap = target - shownPoints;
        const float step = std::max(30.0f, std::abs(gap) * 3) * Clock::deltaTime;
        shownPoints = std::abs(gap) <= step ? target : shownPoints + std::copysign(step, gap);
        ShowPoints();
    }
    void ShowPoints() {
        FindComponent<Progressbar>("Meter/Progress")->SetProgress(std::min(1.0f, shownPoints / float(full)));
        SetLabel("Meter/Points", fmt::format("{} / {}", int(shownPoints), full));
    }

    void RefuseFull() {
        Ask({.topic = Text("RECYCLER_IS_FULL"),
             .body = Text("PLEASE_CLAIM_CURRENT"),
             .mode = PopupMode::JustAction,
             .analyticsKey = "RECYCLER_IS_FULL"});
    }
    void Pick() {
        if (Points() >= full) return RefuseFull();
        Choose({}, 0);
        SelectItemFromInventoryUI::Show(
            {.header = Text("SELECT_ITEM_TO_RECYCLE"),
             .offers = [](InventoryKey key) { return ConfigData::IsBlockTrashable(key.blockType); },
             .onPicked = [this](InventoryKey key, const InventoryRecord&, int count) { Choose(key, count); },
             .topic = Text("SELECT_RECYCLE_AMOUNT"),
             .destination = Text("RECYCLER"),
             .bodyFor =
                 [](InventoryKey key, int count) {
                     return Text("RECYCLING_FOR_X_POINTS",
                                 {TextManager::SeparateThousandsWithSpaces(Worth(key, count))});
                 }});
    }
    void Recycle() {
        if (Points() >= full) return RefuseFull();
        const std::string name = TextManager::GetBlockTypeOrSeedName(item);
        Ask({.topic = Text("CONFIRM_RECYCLING"),
             .body =
                 Text("CONFIRM_RECYCLING_LONG", {std::to_string(amount), name, std::to_string(Worth(item, amount))}),
             .yes = Text("RECYCLE"),
             .destroys = true,
             .onYes =
                 [p = opening->mapPoint, key = item, count = amount] {
                     AudioManager::Play(SoundType::UseRecycler, BlockType::RecyclerBasic);
                     LoadingScreenController::ShowLoading("", {.fullScreen = false});
                     OutgoingMessages::RecycleBlock(key, std::int16_t(count), p);
                 },
             .analyticsKey = "CONFIRM_RECYCLING"});
    }
    void ClaimPrize() {
        if (!Me().HasFreeSlots(1)) {
            return TellWhyNot("INVENTORY_FULL", Text("INVENTORY_FULL_LONG"));
        }
        LoadingScreenController::ShowLoading("", {.fullScreen = false});
        OutgoingMessages::ClaimRecyclePrize(opening->mapPoint);
    }

    InventoryKey item;
    int amount = 0;
    float shownPoints = 0;
};
const ScreenMaker<ItemRecyclerUI> ENTRY{Screen::ItemRecyclerUI};

// --- The server's answers, which also count if the screen has been closed

void ShowAnswer(bool isRecycled) {
    const RootUI* screens = ControllerHelper::rootUI;
    BaseMenuUI* menu = screens ? screens->GetMenufromCache(Screen::ItemRecyclerUI) : nullptr;
    if (auto* screen = dynamic_cast<ItemRecyclerUI*>(menu)) screen->ShowAnswer(isRecycled);
}
// A refused item stays with the player.
void HandleRecycled(const BSONObject& message) {
    LoadingScreenController::HideLoading();
    if (!Get(message, NetStrings::Success, false)) return;
    HandOver(Item(message), message[NetStrings::Amount].int32Value());
    CurrentWorld().WorldItemUpdate(message);
    NimbusAnalyticsHelper::TrackRecycler("RecycleItem");
    ShowAnswer(true);
}
void HandlePrize(const BSONObject& message) {
    LoadingScreenController::HideLoading();
    const bool isWon = Get(message, NetStrings::Success, false);
    if (isWon) {
        CurrentWorld().WorldItemUpdate(message);
        NimbusAnalyticsHelper::TrackRecycler("ClaimPrize");
        ShowAnswer(false);
    }
    if (isWon && message.ContainsKey(NetStrings::CollectableData)) {
        const CollectableData prize(message[NetStrings::CollectableData].objectValue());
        Me().AddItemToInventory(prize.GetInventoryKey(), prize.amount, prize.inventoryData);
        AudioManager::Play(SoundType::PurchaseSuccess);
        return Shop::ShowWon({{prize.GetInventoryKey(), prize.amount}});
    }
    if (isWon && message.ContainsKey(NetStrings::RediDoreAmount)) {
        const int byteCoins = message[NetStrings::RediDoreAmount].int32Value();
        Me().AddRediDores(byteCoins);
        AudioManager::Play(SoundType::PurchaseSuccess);
        return Shop::ShowWon({{.amount = byteCoins, .isByteCoins = true}});
    }
    TellWhyNot("ERROR", Text("OOPS_ERROR"));
}
const MessageTable ENTRY{{"RecycleBlock", Needs::World, HandleRecycled},
                         {"ClaimRecyclePrize", Needs::World, HandlePrize}};
}  // namespace
