// Lock parts become a world lock, world locks a platinum lock, and back again.
#include "client/audio/AudioManager.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/inventory/ItemAction.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/widgets/FollowBag.h"
#include "client/ui/widgets/GenericUIItemSlot.h"
#include "client/ui/widgets/ScreenParticles.h"
#include "engine/tween/Tween.h"
#include "features/locks/Locks.h"
#include "model/config/Economy.h"
#include "model/config/rules/Locks.h"
#include "model/config/text/TextManager.h"
#include "model/player/PickUpNotices.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/CraftRequests.h"
#include "model/requests/NetStrings.h"
#include "model/world/BlockSet.h"

using namespace MessageReading;

namespace {
constexpr InventoryKey part{BlockType::LockPart, InventoryItemType::Consumable},
    worldLock{BlockType::LockWorld, InventoryItemType::Block},
    platinum{BlockType::LockPlatinum, InventoryItemType::Block};

struct Exchange {
    InventoryKey given, wanted;
    int givenAmount, wantedAmount;
    bool IsCompression() const { return givenAmount > wantedAmount; }
};
constexpr Exchange exchanges[] = {{part, worldLock, ConfigData::worldLockPartConversionRate, 1},
                                  {worldLock, platinum, ConfigData::worldLockConversionRate, 1},
                                  {worldLock, part, 1, ConfigData::worldLockPartConversionRate},
                                  {platinum, worldLock, 1, ConfigData::worldLockConversionRate}};

InventoryKey chosen = worldLock;
bool wantsCompression = true;  // only world locks go both ways

class LockExchangeUI : public PopupMenuUI {
public:
    void ShowMade(InventoryKey made) {
        AudioManager::Play(SoundType::LockCompress);
        Node* result = FindGameObject("Result");
        result->SetActive(true);
        result->GetComponent<GenericUIItemSlot>()->ShowPicture(made);
        result->SetLocalScale({0.2f, 0.2f});
        Tweens::Scale(result, {1, 1}, 0.3f).With(Ease::BackOut);
        ScreenParticles::Play(result, "PrizeClaimed");
        CallLater(0.9f, [this] { Close(); });
    }

private:
    void FindOwnComponents() override {
        SetLabel("HeaderText", Text("LOCK_CONVERSION"));
        OnPress("PositiveButton", &LockExchangeUI::Convert);
        OnPress("NegativeButton", &LockExchangeUI::Close);
        OnPress("Slots/Turn", [this] {
            wantsCompression = !wantsCompression;
            ShowExchange();
        });
        FollowBag(*this, [this] { ShowExchange(); });
    }
    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        FindGameObject("Result")->SetActive(false);
        ShowExchange();
    }

    static const Exchange& Current() {
        for (const Exchange& each : exchanges)
            if (each.given == chosen && (chosen != worldLock || each.IsCompression() == wantsCompression)) return each;
        return exchanges[0];
    }
    void ShowExchange() {
        const Exchange& now = Current();
        const int held = StaticPlayer::playerData ? Me().GetCount(now.given) : 0;
        const bool isEnough = held >= now.givenAmount;
        FindComponent<GenericUIItemSlot>("Slots/From")->Show(now.given);
        FindComponent<GenericUIItemSlot>("Slots/To")->Show(now.wanted);
        SetLabel("Slots/FromAmount", std::to_string(isEnough ? now.givenAmount : held))->color =
            isEnough ? Color::white : Color::FromBytes(0xE0, 0x40, 0x40);
        SetLabel("Slots/ToAmount", std::to_string(now.wantedAmount));
        FindGameObject("Slots/Turn")->SetActive(chosen == worldLock);
        SetLabel("BodyText",
                 Text("CONVERT_X_Y_Z",
                      {std::to_string(now.givenAmount), TextManager::GetBlockTypeName(now.given.blockType),
                       std::to_string(now.wantedAmount), TextManager::GetBlockTypeName(now.wanted.blockType)}));
    }

    void Convert() {
        const Exchange& now = Current();
        if (Me().GetCount(now.given) < now.givenAmount)
            return TellWhyNot("NOT_ENOUGH_ITEMS",
                              Text("X_ITEMS_REQUIRED", {std::to_string(now.givenAmount),
                                                        TextManager::GetBlockTypeName(now.given.blockType)}));
        const std::string reason = WhyItDoesNotFit(Me().CanPlayerPick(now.wanted, now.wantedAmount), now.wanted);
        if (!reason.empty()) return TellWhyNot("INVENTORY_FULL", reason);
        LoadingScreenController::ShowLoading("", {.fullScreen = false});
        now.IsCompression() ? OutgoingMessages::CompressWorldLock(now.wanted)
                            : OutgoingMessages::DeCompressWorldLock(now.wanted);
    }
};
const ScreenMaker<LockExchangeUI> ENTRY{Screen::CompressWorldLockUI};

template <bool isCompression>
void HandleExchange(const BSONObject& message) {
    LoadingScreenController::HideLoading();
    const InventoryKey made = Item(message);
    const auto deal = std::ranges::find_if(exchanges, [&](const Exchange& each) {
        return each.wanted.blockType == made.blockType && each.IsCompression() == isCompression;
    });
    if (deal == std::end(exchanges)) throw BSONError("no lock is made of others: " + made.ToString());
    const auto result = PickUpResult(message[NetStrings::PickResult].int32Value() & 0xFF);
    if (result != PickUpResult::All)
        return TellWhyNot("INVENTORY_FULL", WhyItDoesNotFit(result, made), Screen::CompressWorldLockUI);
    Me().RemoveItemsFromInventory(deal->given, deal->givenAmount);
    Me().AddItemToInventory(made, deal->wantedAmount);
    MetriskAnalytics::TrackLockCompress(isCompression ? "compress" : "deCompress", deal->given, made);
    const RootUI* root = ControllerHelper::rootUI;
    auto* screen = root ? root->GetUIElementOfType<LockExchangeUI>() : nullptr;
    if (screen && screen->tweenState != MenuTweenState::Hidden) screen->ShowMade(made);
}
const MessageTable ENTRY{{"CLock", Needs::Nothing, HandleExchange<true>},
                         {"DLock", Needs::Nothing, HandleExchange<false>}};

// Those that belong to a kind of world stay what they are.
bool IsExchanged(BlockType type) {
    constexpr BlockSet fixed{BlockType::LockWorldDark, BlockType::LockWorldBattle, BlockType::LockWorldNoob,
                             BlockType::LockWorldBattleFaction};
    return type == BlockType::LockPart || (ConfigData::IsBlockLockWorld(type) && !fixed.Contains(type));
}
bool Choose(InventoryKey lock) {
    CompressWorldLockUI::SetCompressWorldLockUIValues(lock, true);
    return true;
}
const ItemAction ENTRY{IsExchanged, "CONVERT", ButtonIconSprites::Convert, Screen::CompressWorldLockUI, Choose};
}  // namespace

void CompressWorldLockUI::SetCompressWorldLockUIValues(InventoryKey lock, bool compress) {
    chosen = lock;
    wantsCompression = compress;
}
