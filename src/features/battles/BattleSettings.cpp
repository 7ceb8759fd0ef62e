// Battle settings for owners and their friends: starting a battle, which barriers open for it, and resetting the
// scoreboards.
#include "client/session/MessageReading.h"
#include "client/ui/hud/NotificationController.h"
#include "client/ui/items/ItemSettingsUI.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "engine/ui/Image.h"
#include "model/config/text/TextManager.h"
#include "model/items/DataFactory.h"
#include "model/items/Doors.h"
#include "model/items/Locks.h"
#include "model/player/PlayerData.h"
#include "model/requests/ItemRequests.h"
#include "model/requests/PlacedItemRequests.h"
#include "model/world/LockAccess.h"
#include "model/world/World.h"

using namespace MessageReading;

namespace {
// The item's data says whether the barrier is open now; its owner chooses whether it will be during a battle.
class ItemBattleBarrierUI : public ItemSettingsUI {
    std::string Header() const override { return TextManager::GetBlockTypeName(opening->item->blockType); }
    std::string Body() const override {
        return Text("X_STATE", {TextManager::GetBlockTypeName(opening->item->blockType)}) + ":";
    }
    void Fill(Form& form) override {
        bool& isOpen = Edit<IBattleBarrier>().isOpen;
        const bool isBattleOn = CurrentWorld().IsBattleOn(opening->mapPoint);
        form.Switch("OPEN_DURING_BATTLE", isOpen, isBattleOn)
            .Says([&isOpen, isBattleOn] {
                return Text(isOpen == isBattleOn ? "OPEN_DURING_BATTLE" : "CLOSED_DURING_BATTLE");
            })
            .Unless([this](const Node& part) { return RefuseIfWired(part); });
    }
    // The barrier itself stays as it is until the server answers.
    void Send(const WorldItemBase& item) const override {
        const WorldItem sent = DataFactory::SpawnFromBSON(item.GetAsBSON());
        sent->isAnimationOn = !As<IBattleBarrier>(sent)->isOpen;
        OutgoingMessages::SendWorldItemUpdateMessage(opening->mapPoint, *sent, PlayerTool::WrenchTool);
    }
};

struct Board {
    BlockType block;
    const char* question;
    void (*reset)(Vector2i);
};
constexpr Board boards[] = {
    {BlockType::ScoreBoard, "SCOREBOARD_RESET_PROMPT", OutgoingMessages::SendWorldResetScoresMessage},
    {BlockType::BattleScoreBoard, "BATTLESCOREBOARD_RESET_PROMPT", OutgoingMessages::SendWorldResetBattleScoresMessage},
    {BlockType::BattleScoreBoardFaction, "FACTIONBATTLESCOREBOARD_RESET_PROMPT",
     OutgoingMessages::SendWorldResetFactionBattleScoresMessage}};

class ItemScoreBoardUI : public PlacedItemUI {
    void FindOwnComponents() override {
        OnPress("PositiveButton", &ItemScoreBoardUI::AskFirst);
        OnPress("NegativeButton", &ItemScoreBoardUI::Close);
    }
    const Board* Shown() const {
        const Board* found =
            opening ? std::ranges::find(boards, opening->item->blockType, &Board::block) : std::end(boards);
        return found == std::end(boards) ? nullptr : found;
    }
    void Show() override {
        const Board* board = Shown();
        SetLabel("HeaderText",
                 board ? Text("ITEM_RESET", {TextManager::GetBlockTypeName(board->block)}) : Text("ERROR"));
        SetLabel("BodyText", Text(board ? board->question : "ERROR"));
    }
    void AskFirst() {
        const Board* board = Shown();
        if (!board) return Close();
        Ask({.topic = Text("CONFIRM_RESET"),
             .body = Text("SCOREBOARD_RESET_CONFIRMATION", {TextManager::GetBlockTypeName(board->block)}),
             .yes = Text("RESET"),
             .destroys = true,
             .onYes =
                 [this, board, p = opening->mapPoint] {
                     board->reset(p);
                     Close();
                 },
             .look = Question::Look::WithClose});
    }
};

// For players with rights on somebody else's battle lock.
class RightsStartBattleUI : public PlacedItemUI {
    void FindOwnComponents() override {
        OnPress("PositiveButton", &RightsStartBattleUI::Toggle);
        OnPress("NegativeButton", &RightsStartBattleUI::Close);
    }
    // Looked up each time, as it may have changed since the screen opened.
    const LockData* Lock() const {
        return opening ? As<LockData>(CurrentWorld().GetWorldItemData(opening->mapPoint)) : nullptr;
    }
    void Show() override {
        const LockData* lock = Lock();
        if (!lock) return Close();
        SetLabel("HeaderText", TextManager::GetBlockTypeName(lock->blockType));
        SetLabel("BodyText", Text("YOU_CAN_START_END_BATTLE"));
        isOn = lock->isBattleOn;
        SetLabel("PositiveButton/PositiveText", isOn ? Text("END_BATTLE") : Exclaimed(Text("START_BATTLE")));
        FindComponent<Image>("PositiveButton")->sprite = UISpriteStorage::GetGenericButtonSprite(
            isOn ? ButtonSprites::SmallLightBlueButton : ButtonSprites::SmallRedButton);
    }
    void Update() override {
        PlacedItemUI::Update();
        const LockData* lock = Lock();
        if (lock && lock->isBattleOn != isOn) Show();
    }
    void Toggle() {
        const LockData* lock = Lock();
        const PlayerData& player = Me();
        const bool hasRights = lock && HasSomeAccess(CurrentWorld(), *lock, player);
        if (!hasRights && player.IsPlayerCurrentlyAdmin()) return Say(NotificationType::NoRights);
        if (hasRights) OutgoingMessages::SendStartOrEndBattleByRightMessage(lock->itemId, !isOn);
        Close();
    }
    bool isOn = false;
};

const ScreenMaker<ItemBattleBarrierUI> barrier{Screen::ItemBattleBarrierUI};
const ScreenMaker<ItemScoreBoardUI> ENTRY{Screen::ItemScoreBoardUI};
const ScreenMaker<RightsStartBattleUI> ENTRY{Screen::RightsStartBattleUI};
}  // namespace
