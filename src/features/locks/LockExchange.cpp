// Exchanges lock parts for a world lock, world locks for a platinum lock, and vice versa.
#include "client/audio/AudioManager.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/ui/framework/FindScreen.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/inventory/ItemAction.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/widgets/FollowBag.h"
#include "client/ui/widgets/GenericUIItemSlot.h"
#include "client/ui/widgets/ScreenParticles.h"
#include "engine/tween/Tween.h"
#include "features/locks/Locks.h"
#include "model/config/rules/LockExchanges.h"
#include "model/config/rules/Locks.h"
#include "model/config/text/TextManager.h"
#include "model/data/Recipes.h"
#include "model/player/PickUpNotices.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/CraftRequests.h"
#include "model/requests/NetStrings.h"
#include "model/world/BlockSet.h"

using namespace MessageReading;

namespace {
BlockType chosen = BlockType::LockWorld;
bool wantsCompression = true;  // only world locks go both ways

class LockExchangeUI : public PopupMenuUI {
public:
    // The window vanishes around the new item, which flies to the middle, stays for a moment and falls.
    void ShowMade(InventoryKey made) {
        constexpr float flight = 0.3f, pause = 0.5f;
        AudioManager::Play(SoundType::LockCompress);
        result->SetActive(true);
        result->GetComponent<GenericUIItemSlot>()->ShowPicture(made);
        result->SetPosition(FindGameObject("Slots/To")->Position());
        result->SetParent(node->Parent());
        node->rectangle->alpha = 0;
        node->rectangle->takesTouches = false;  // or a second tap would exchange more
        ScreenParticles::Play(result, "PrizeClaimed");
        const auto moveTo = [this](Vector2 place) {
            return Tweens::AnchoredPosition(result->rectangle, place, flight);
        };
        fall = Tweens::InTurn(
                   result, {moveTo({}), Tweens::Pause(result, pause),
                            Tweens::Together(result, flight, {moveTo({0, -1000}), Tweens::Scale(result, {}, flight)})})
                   .WhenDone(this, [this] { Close(); });
    }

private:
    void FindOwnComponents() override {
        result = FindGameObject("Result");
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
        ShowExchange();
    }
    void HideCompleted() override {
        PopupMenuUI::HideCompleted();
        fall.Drop();
        result->SetActive(false);
        result->SetParent(node, false);
        result->SetLocalScale({1, 1});
        node->rectangle->alpha = 1;
        node->rectangle->takesTouches = true;
    }

    static bool GoesBothWays() { return chosen == BlockType::LockWorld; }
    static const LockExchange& Current() {
        for (const LockExchange& each : lockExchanges)
            if (each.given == chosen && (!GoesBothWays() || each.IsCompression() == wantsCompression)) return each;
        return lockExchanges[0];
    }
    void ShowExchange() {
        const LockExchange& now = Current();
        const int held = StaticPlayer::playerData ? Me().GetCount(InventoryKey(now.given)) : 0;
        const bool isEnough = held >= now.givenAmount;
        FindComponent<GenericUIItemSlot>("Slots/From")->Show(InventoryKey(now.given));
        FindComponent<GenericUIItemSlot>("Slots/To")->Show(InventoryKey(now.wanted));
        SetLabel("Slots/FromAmount", std::to_string(isEnough ? now.givenAmount : held))->color =
            isEnough ? Color::white : Color::FromBytes(0xE0, 0x40, 0x40);
        SetLabel("Slots/ToAmount", std::to_string(now.wantedAmount));
        FindGameObject("Slots/Turn")->SetActive(GoesBothWays());
        SetLabel("BodyText",
                 Text("CONVERT_X_Y_Z", {std::to_string(now.givenAmount), TextManager::GetBlockTypeName(now.given),
                                        std::to_string(now.wantedAmount), TextManager::GetBlockTypeName(now.wanted)}));
    }

    void Convert() {
        const LockExchange& now = Current();
        const InventoryKey given(now.given), wanted(now.wanted);
        if (Me().GetCount(given) < now.givenAmount)
            return TellWhyNot("NOT_ENOUGH_ITEMS", Text("X_ITEMS_REQUIRED", {std::to_string(now.givenAmount),
                                                                            TextManager::GetBlockTypeName(now.given)}));
        if (!HasRoomFor(Me(), wanted, {{given, now.givenAmount}}, now.wantedAmount))
            return TellWhyNot("INVENTORY_FULL", Text("INVENTORY_FULL_LONG"));
        LoadingScreenController::ShowLoading("", {.fullScreen = false});
        now.IsCompression() ? OutgoingMessages::CompressWorldLock(wanted)
                            : OutgoingMessages::DeCompressWorldLock(wanted);
    }

    Ref<Node> result;
    Tween fall;
};
const ScreenMaker<LockExchangeUI> ENTRY{Screen::CompressWorldLockUI};

template <bool isCompression>
void HandleExchange(const BSONObject& message) {
    LoadingScreenController::HideLoading();
    const InventoryKey made = Item(message);
    const LockExchange* deal = LockExchange::Find(made.blockType, isCompression);
    if (!deal) throw BSONError("this item isn't made from other locks: " + made.ToString());
    const auto result = PickUpResult(message[NetStrings::PickResult].int32Value() & 0xFF);
    if (result == PickUpResult::NotAllowed) return TellWhyNot("OOPS", Text("REFUSED_NOW"));
    if (result != PickUpResult::All)
        return TellWhyNot("INVENTORY_FULL", WhyItDoesNotFit(result, made), Screen::CompressWorldLockUI);
    const InventoryKey given(deal->given);
    Me().RemoveItemsFromInventory(given, deal->givenAmount);
    Me().AddItemToInventory(made, deal->wantedAmount);
    MetriskAnalytics::TrackLockCompress(isCompression ? "compress" : "deCompress", given, made);
    auto* screen = MadeScreen<LockExchangeUI>();
    if (screen && screen->tweenState != MenuTweenState::Hidden) screen->ShowMade(made);
}
const MessageTable ENTRY{{"CLock", Needs::Nothing, HandleExchange<true>},
                         {"DLock", Needs::Nothing, HandleExchange<false>}};

// World locks for special kinds of worlds can't be exchanged.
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
    chosen = lock.blockType;
    wantsCompression = compress;
}
