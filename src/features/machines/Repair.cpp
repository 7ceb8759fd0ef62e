// The station where a repair kit makes a worn pickaxe as good as new.
#include "client/audio/AudioManager.h"
#include "client/services/analytics/NimbusAnalyticsHelper.h"
#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/ui/framework/FindScreen.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/hud/NotificationController.h"
#include "client/ui/inventory/ItemAction.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/popups/ShowOverUI.h"
#include "client/ui/widgets/FollowBag.h"
#include "client/ui/widgets/ItemStrip.h"
#include "client/ui/widgets/Progressbar.h"
#include "features/machines/Making.h"
#include "features/machines/StationUI.h"
#include "features/mining/Mining.h"
#include "model/config/Mining.h"
#include "model/config/rules/ItemKinds.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/player/InventoryRecords.h"
#include "model/player/PlayerData.h"
#include "model/requests/CraftRequests.h"
#include "model/requests/NetStrings.h"

using namespace MessageReading;

namespace {
const RequiredItem& Kit() {
    static const RequiredItem kit{InventoryKey(ConfigData::miningPickaxeRepairItemBlockType),
                                  ConfigData::miningPickaxeRepairItemRequiredAmount};
    return kit;
}

void ShowWear(Node* bar, InventoryKey pickaxe) {
    const float left = Me().GetItemDurabilityProgress(pickaxe);
    bar->GetComponent<Progressbar>()->SetProgress(left);
    BaseMenuUI::FindComponent<Image>(bar, "Fill")->color = left < 0.25f  ? Color::FromBytes(214, 62, 52)
                                                           : left < 0.5f ? Color::FromBytes(240, 150, 40)
                                                                         : Color::FromBytes(96, 200, 72);
}

class RepairScreen : public StationUI<PopupMenuUI> {
public:
    void ShowPickaxes() {
        auto pickaxes = Me().GetInventoryAsOrderedByInventoryItemType();
        std::erase_if(pickaxes, [](InventoryKey key) { return !ConfigData::IsPickaxe(key.blockType); });
        FindGameObject("Chosen")->SetActive(!pickaxes.empty());
        strip->Show(std::move(pickaxes));
    }

private:
    void FindOwnComponents() override {
        OnPress("NegativeButton", &RepairScreen::Leave);
        OnPress("Chosen/Repair", &RepairScreen::Repair);
        strip = FindComponent<ItemStrip>("Items");
        strip->decorate = [](Node& slot, InventoryKey item) {
            Node* bar = FindGameObject(&slot, "Wear");
            bar->SetActive(!item.IsNone());
            if (!item.IsNone()) ShowWear(bar, item);
        };
        strip->chosen.Add(this, [this] { ShowChosen(); });
        FollowBag(*this, [this] { ShowPickaxes(); });
    }
    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        const BlockType wanted = std::exchange(MiningPickaxeRepairingUI::initiallySelectedBlockType, BlockType::None);
        if (wanted != BlockType::None) strip->ChooseFirst(InventoryKey(wanted));
        ShowPickaxes();
    }

    void ShowChosen() {
        ShowOverUI::Hide();
        const InventoryKey pickaxe = strip->Chosen();
        if (pickaxe.IsNone()) return;
        SetLabel("Chosen/Name", TextManager::GetBlockTypeName(pickaxe.blockType));
        ShowWear(FindGameObject("Chosen/Wear"), pickaxe);
        SetLabel("Chosen/Wear/Text", fmt::format("{}/{}", Me().GetItemDurability(pickaxe),
                                                 ConfigData::GetBlockDurability(pickaxe.blockType)));
        Making::ShowMaterials(FindGameObject("Chosen/Materials/Material"), {Kit()});
    }

    void Repair() {
        ShowOverUI::Hide();
        const InventoryKey pickaxe = strip->Chosen();
        const int full = ConfigData::GetBlockDurability(pickaxe.blockType);
        if (pickaxe.IsNone() || !Me().GetDurabilityData(pickaxe.blockType)) return;
        if (Me().GetItemDurability(pickaxe) >= full) {
            if (NotificationController* notes = ControllerHelper::notificationController)
                notes->MakeUINotification(NotificationType::DurabilityAtMax, FindGameObject("Chosen/Repair"));
            return;
        }
        if (!Making::HasAll({Kit()}))
            return Ask({.topic = Text("MISSING_INGREDIENTS_TITLE"),
                        .body = Text("WEAPON_REPAIR_MISSING_INGREDIENTS",
                                     {std::to_string(Kit().requiredAmount),
                                      TextManager::GetBlockTypeName(Kit().itemType.blockType)}),
                        .yes = Text("CLOSE"),
                        .mode = PopupMode::JustAction,
                        .analyticsKey = "MISSING_INGREDIENTS_TITLE"});
        Ask({.topic = Text("CONFIRM_REPAIR"),
             .body = Text("REPAIR_CONFIRM_LONG", {TextManager::GetBlockTypeName(pickaxe.blockType)}),
             .yes = Text("REPAIR"),
             .pays = true,
             .onYes =
                 [pickaxe] {
                     LoadingScreenController::ShowLoading(Text("REPAIRING"), {.fullScreen = false});
                     OutgoingMessages::MiningPickaxeRepairing(pickaxe);
                 },
             .look = Question::Look::WithClose,
             .analyticsKey = "CONFIRM_REPAIR"});
    }
};
const ScreenMaker<RepairScreen> ENTRY{Screen::MiningPickaxeRepairingUI};

bool ChoosePickaxe(InventoryKey pickaxe) {
    MiningPickaxeRepairingUI::initiallySelectedBlockType = pickaxe.blockType;
    return true;
}
const ItemAction ENTRY{ConfigData::IsPickaxe, "REPAIR", ButtonIconSprites::Repair, Screen::MiningPickaxeRepairingUI,
                       ChoosePickaxe};

// The answer also counts if the screen has been closed.
void HandleRepaired(const BSONObject& message) {
    LoadingScreenController::HideLoading();
    if (Get(message, NetStrings::Success, false) && message.ContainsKey(NetStrings::InventoryKey)) {
        const BlockType pickaxe = Item(message).blockType;
        Me().RemoveItemsFromInventory(Kit().itemType, Kit().requiredAmount);
        if (PickaxeInventoryData* record = Me().GetDurabilityData(pickaxe))
            record->durability = ConfigData::GetBlockDurability(pickaxe);
        NimbusAnalyticsHelper::TrackMiningPickaxeRepairing(pickaxe);
        AudioManager::Play(SoundType::PickaxeRepair);
    }
    auto* screen = MadeScreen<RepairScreen>();
    if (screen && screen->tweenState != MenuTweenState::Hidden) screen->ShowPickaxes();
}
const MessageTable repaired{{"MiningPickaxeRepairing", Needs::Nothing, HandleRepaired}};
}  // namespace
