// The settings of a lock's owner: who may build on the land, whether others may hit, and whether a battle is on.
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/NotificationController.h"
#include "client/ui/items/ItemSettingsUI.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/world/WorldController.h"
#include "features/clans/Clans.h"
#include "features/locks/LockRights.h"
#include "features/shop/Shop.h"
#include "features/trade/Trade.h"
#include "model/config/Limits.h"
#include "model/config/rules/Locks.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/config/text/ValueNames.h"
#include "model/data/ItemPacks.h"
#include "model/items/Locks.h"
#include "model/player/PlayerData.h"
#include "model/requests/NetStrings.h"
#include "model/requests/PlacedItemRequests.h"
#include "model/world/World.h"
#include "model/world/WorldTrade.h"

using namespace MessageReading;

namespace {
class LockUI : public ItemSettingsUI {
    bool MayChange() const override { return IsOwner(); }

protected:
    void AcceptPressed() override {
        if (!RefuseStaff(*node)) Accept();
    }
    LockData& Lock() const { return Edit<LockData>(); }
    bool IsOwner() const { return IsLocal(Lock().playerWhoOwnsLockId); }
    // Admins see all settings, but can't change them.
    bool RefuseStaff(const Node& part) const {
        if (!Me().IsPlayerCurrentlyAdmin() || IsOwner()) return false;
        Say(NotificationType::NoRights, &part);
        return true;
    }
    auto Staff() const {
        return [this](const Node& part) { return RefuseStaff(part); };
    }

    void AddSwitch(Form& form, bool& value, const char* on, const char* off) {
        form.Switch(on, value).Says([=, &value] { return Text(value ? on : off); }).Unless(Staff());
    }
    void AddOpen(Form& form) { AddSwitch(form, Lock().isOpen, "OPEN_ANYONE_BUILD", "CLOSED_YOU_BUILD"); }

    void AddRights(Form& form) {
        for (const bool isFull : {true, false}) {
            const char* name = isFull ? "FULL_RIGHTS" : "MINOR_RIGHTS";
            form.Press(name, Text("EDIT_RIGHTS"),
                       [this, isFull] {
                           EditLockRights(opening->mapPoint, isFull,
                                          [this] { FindComponent<Form>("Form")->ShowAgain(); });
                       })
                .Says([this, isFull, name] {
                    const auto now = std::dynamic_pointer_cast<LockData>(
                        opening ? CurrentWorld().GetWorldItemData(opening->mapPoint) : nullptr);
                    const auto count = !now     ? 0
                                       : isFull ? now->playersWhoHaveAccessToLock.size()
                                                : now->playersWhoHaveMinorAccessToLock.size();
                    return Text(name) + ": " + std::to_string(count);
                });
        }
    }

    void AddBattle(Form& form) {
        if (!ConfigData::IsBlockLockBattle(edited->blockType)) return;
        const bool isOn = Lock().isBattleOn;
        form.Press(
            "BATTLE", isOn ? Text("END_BATTLE") : Exclaimed(Text("START_BATTLE")),
            [this] {
                if (RefuseStaff(*node)) return;
                Lock().isBattleOn = !Lock().isBattleOn;
                Accept();
            },
            UISpriteStorage::GetGenericButtonSprite(isOn ? ButtonSprites::SmallLightBlueButton
                                                         : ButtonSprites::SmallRedButton));
    }

    void Write(WorldItemBase& item) const override {
        ItemSettingsUI::Write(item);
        auto& lock = dynamic_cast<LockData&>(item);
        lock.SetIsOpen(lock.isOpen);
        lock.useAnotherSprite = !lock.isOpen;
        lock.isOpen ? Controller().DeactivateSpriteAnimation(opening->mapPoint)
                    : Controller().ActivateSpriteAnimation(opening->mapPoint);
    }
};

// --- An area's lock

class ItemLockSmallUI : public LockUI {
    std::string Header() const override {
        return Text("EDIT_X", {TextManager::GetBlockTypeName(opening->item->blockType)});
    }
    void Fill(Form& form) override {
        AddRights(form);
        AddOpen(form);
        AddSwitch(form, Edit<ILockSmall>().ignoreEmptyArea, "IGNORE_EMPTY_AREA", "DONT_IGNORE_EMPTY_AREA");
        AddBattle(form);
    }
    void Write(WorldItemBase& item) const override {
        auto& lock = dynamic_cast<ILockSmall&>(item);
        const bool coveredAll = lock.ignoreEmptyArea;
        LockUI::Write(item);
        if (lock.ignoreEmptyArea == coveredAll) return;
        lock.lockMapPoints.clear();  // or its own tiles would count as taken
        lock.lockMapPoints =
            CurrentWorld().GetNewLockMapPoints(lock.blockType, opening->mapPoint, lock.ignoreEmptyArea);
    }
};

// --- The lock of a whole world

// The reason why the world's key can't be traded yet; empty if it can.
std::string ReasonAgainstTrade() {
    const char* reason = ReasonAgainstWorldTrade(CurrentWorld(), Me());
    if (!reason) return "";
    const std::string text = Text(reason, {std::to_string(int(ConfigData::worldLockTradeExperienceLevelLimit))});
    return text.ends_with('.') ? text : text + ".";
}

class ItemLockWorldUI : public LockUI {
    std::string Body() const override {
        const BlockType type = opening->item->blockType;
        if (type != BlockType::LockWorldNoob) return "";
        const std::string worldLock = TextManager::GetBlockTypeName(BlockType::LockWorld);
        return Text("NOOB_LOCK_UPGRADE_1", {worldLock}) + "\n" + Text("NOOB_LOCK_UPGRADE_2", {worldLock});
    }
    void Fill(Form& form) override {
        const BlockType type = edited->blockType;
        const bool isBeginners = type == BlockType::LockWorldNoob;
        SetLabel("PositiveButton/PositiveText",
                 isBeginners ? fmt::format("{}: {} {}", Text("UPGRADE"),
                                           TextManager::SeparateThousandsWithSpaces(UpgradePrice()),
                                           TextManager::GetCurrencyText(Currency::Gem, UpgradePrice()))
                             : Text("BUTTON_ACCEPT"));
        if (isBeginners) return void(form.Note(Text("NOOB_LOCK_UPGRADE_3", {TextManager::GetBlockTypeName(type)})));
        const bool isClans = type == BlockType::LockClan;

        form.Note(Text("OWNER") + ": " + (IsOwner() ? Text("YOU") : Lock().playerWhoOwnsLockName));
        isClans ? AddRanks(form) : AddRights(form);
        if (!isClans) AddOpen(form);
        AddSwitch(form, Edit<ILockWorld>().punchingAllowed, "HITTING_ALLOWED", "HITTING_NOT_ALLOWED");
        AddBattle(form);
        form.Press("KICK_OR_BAN_VISITORS", Text("SELECT"), [this] {
            if (!RefuseStaff(*node)) PlacedItemUI::Open(Screen::LockBanKickUI, opening->mapPoint);
        });
        if (isClans)
            form.Press("TERMINATE_CLAN", Text("TERMINATE"), Clans::AskToTerminate);
        else
            form.Press("TRADE_WORLD", Text("SELECT"), [this] { TradeKey(); });
    }

    void AddRanks(Form& form) {
        for (const bool isFull : {true, false}) {
            const std::string name =
                Text(isFull ? "FULL_RIGHTS" : "MINOR_RIGHTS") + ": " +
                TextManager::GetClanMemberRank(isFull ? ClanMemberRank::CoLeader : ClanMemberRank::Elder);
            form.Press(isFull ? "FULL_RIGHTS" : "MINOR_RIGHTS", Text("INFO"), [isFull] { ExplainLockRights(isFull); })
                .Says([name] { return name; });
        }
    }

    bool DoesEnterConfirm() const override { return edited && edited->blockType != BlockType::LockWorldNoob; }

    // Beginners get a lock for free, which a real one replaces.
    static int UpgradePrice() { return ItemPacks::GetItemPack("WorldLock").priceInGems; }
    void AcceptPressed() override {
        if (edited->blockType != BlockType::LockWorldNoob) return LockUI::AcceptPressed();
        if (RefuseStaff(*node)) return;
        if (!Me().DoesPlayerHaveEnoughFor(UpgradePrice()))
            return Shop::OfferMoreGems(Currency::Gem, Text("NOT_ENOUGH_GEMS_TO_UPGRADE_X",
                                                           {TextManager::GetBlockTypeName(edited->blockType)}));
        OutgoingMessages::UpgradeNoobLock(opening->mapPoint);
        Close();
    }

    void TradeKey() {
        if (RefuseStaff(*node)) return;
        const std::string reason = ReasonAgainstTrade();
        if (reason.empty()) return TradeUIUtility::OfferWorldKey(opening->mapPoint);
        Ask({.topic = Text("TRADE_UNAVAILABLE"),
             .body = Text("CANT_TRADE_WORLD_KEY") + " " + reason,
             .yes = Text("CLOSE"),
             .mode = PopupMode::JustAction});
    }
};

const ScreenMaker<ItemLockSmallUI> ENTRY{Screen::ItemLockSmallUI};
const ScreenMaker<ItemLockWorldUI> world{Screen::ItemLockWorldUI};

// The lock itself changes like any block.
void HandleUpgrade(const BSONObject& message) {
    if (!Get(message, NetStrings::Success, false)) return;
    const int price = message[NetStrings::GemAmount].int32Value();
    Me().UseGemsIfPossible(price);
    MetriskAnalytics::TrackInAppPurchase("LockWorldNoob", "upgradeNoobLock", 1, price, "Gem");
}
const MessageTable ENTRY{{"UpgradeNoobLock", Needs::Nothing, HandleUpgrade}};
}  // namespace
