// Locks are exchanged, say who may build, and guard portals: as the server decides, and only with what was accepted.
#include "client/ui/items/PlacedItemUI.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "features/locks/Locks.h"
#include "model/config/Economy.h"
#include "model/config/text/TextManager.h"
#include "model/items/Doors.h"
#include "model/items/Portals.h"
#include "model/items/Rules.h"
#include "tests/client/RoomStage.h"

using enum BlockType;
using testing::HasSubstr;

namespace {
constexpr InventoryKey part{LockPart, InventoryItemType::Consumable}, worldLock{LockWorld, InventoryItemType::Block},
    platinum{LockPlatinum, InventoryItemType::Block};

class Locks : public RoomStage {
protected:
    static void OpenExchange(InventoryKey lock, bool compresses) {
        CompressWorldLockUI::SetCompressWorldLockUIValues(lock, true);
        ControllerHelper::rootUI->Open(Screen::CompressWorldLockUI);
        Run(0.6f);
        if (!compresses && lock == worldLock) TapOn("Slots/Turn");
    }
};
}  // namespace

// A refusal, a success, and another visit, which shows nothing of the last one.
TEST_F(Locks, AnExchangeHappensOnceAndShowsItsResult) {
    EnterRoom();
    const struct {
        InventoryKey given, wanted;
        int amount;
        const char *request, *says, *changes;
    } cases[] = {
        {part, worldLock, 100, "CLock", "100 × Part Lock becomes 1 × World Lock", "LockPart 100 > 0, LockWorld 0 > 1"},
        {worldLock, platinum, 100, "CLock", "100 × World Lock becomes 1 × Platinum Lock",
         "LockPlatinum 0 > 1, LockWorld 100 > 0"},
        {worldLock, part, 1, "DLock", "1 × World Lock becomes 100 × Part Lock", "LockPart 0 > 100, LockWorld 1 > 0"},
        {platinum, worldLock, 1, "DLock", "1 × Platinum Lock becomes 100 × World Lock",
         "LockPlatinum 1 > 0, LockWorld 0 > 100"}};
    for (const auto& [given, wanted, amount, request, says, changes] : cases) {
        SCOPED_TRACE(changes);
        me->inventory.Clear();
        if (amount > 1) me->AddItemToInventory(given, amount - 1);
        OpenExchange(given, request[0] == 'C');
        EXPECT_EQ(Reads("BodyText"), says);
        Sent();
        TapOn("PositiveButton");
        EXPECT_EQ(Sent(), "") << "one too few";
        CloseAll();
        me->AddItemToInventory(given, 1);
        Changes();
        for (const PickUpResult answer : {PickUpResult::NoSpace, PickUpResult::All}) {
            OpenExchange(given, request[0] == 'C');
            TapOn("PositiveButton");
            EXPECT_THAT(Sent(), HasSubstr(request));
            const Node* result = Piece("Result");
            Hear(Message(request).Add(NetStrings::PickResult, answer).Add(wanted), 0.3f);
            const bool isDone = answer == PickUpResult::All;
            EXPECT_FALSE(IsWaiting());
            EXPECT_EQ(result->IsActive(), isDone);
            EXPECT_EQ(Changes(), isDone ? changes : "");
            Run(1);
            CloseAll();
        }
        OpenExchange(given, request[0] == 'C');
        EXPECT_FALSE(IsSeen("Result"));
        const std::string before = Reads("BodyText");
        for (const bool isBack : {false, true}) {
            if (given != worldLock) break;
            TapOn("Slots/Turn");
            EXPECT_EQ(Reads("BodyText") == before, isBack);
        }
        CloseAll();
    }
}

TEST_F(Locks, ABeginnersLockIsReplacedForItsPrice) {
    Stand(LockWorldNoob, "me");
    for (const bool isRich : {false, true}) {
        me->gems = isRich ? 3500 : 3499;
        OpenPlaced(Screen::ItemLockWorldUI);
        EXPECT_EQ(Reads("PositiveButton"), "Upgrade: 3 500 gems");
        TapOn("PositiveButton");
        EXPECT_EQ(Sent().find("'UpgradeNoobLock'") != std::string::npos, isRich);
        CloseAll();
    }
    Changes();
    Hear(Message("UpgradeNoobLock").Add(NetStrings::Success, false).Add(NetStrings::GemAmount, 3500));
    EXPECT_EQ(Changes(), "");
    Hear(Message("UpgradeNoobLock").Add(NetStrings::Success, true).Add(NetStrings::GemAmount, 3500));
    EXPECT_EQ(Changes(), "gems 3500 > 0");
}

TEST_F(Locks, WhoCannotBuildReadsWhy) {
    EnterRoom();
    const struct {
        BlockType lock;
        const char* owner;
        BlockType held;
        const char* note;
    } cases[] = {{LockWorld, "ann", SoilBlock, "This belongs to ANN"},
                 {LockWorld, "ann", Portal, "This belongs to ANN"},
                 {LockWorld, "ann", WiringInput, "This belongs to ANN"},
                 {LockWorldNoob, "me", LockWorld, "Another lock is in the way"},
                 {LockSmall, "me", LockSmall, "Another lock is in the way"}};
    const Vector2i place = here + Vector2i{1, 0}, beside = here + Vector2i{2, 0};
    for (const auto& [lock, owner, held, note] : cases) {
        SCOPED_TRACE(fmt::format("{} on land of {}", NameOf(held), owner));
        world->SetBlock(None, beside);
        world->SetBlock(lock, beside, LayerType::Block, {owner, "ANN"});
        EXPECT_FALSE(controller->SetBlockWithTool(held, place, 0, *World::GetLayerOf(held)));
        EXPECT_THAT(Notes(), testing::ElementsAre(note));
        Run(4);  // until it has faded
    }
}

TEST_F(Locks, AWorldCanBeTradedOnlyWhenNothingPreventsIt) {
    EnterRoom();
    p = here + Vector2i{1, 0};
    const Vector2i other = here + Vector2i{-2, 0};
    for (const Vector2i each : {p, other}) world->SetBlock(None, each);
    world->SetBlock(LockWorld, p, LayerType::Block, {"me", "ANN"});
    auto& lock = *As<LockData>(world->GetWorldItemData(p));
    const struct {
        const char* reason;
        std::function<void(bool isSo)> make;
    } cases[] = {{"TRADE_LOCK_CANT_BE_OPEN", [&](bool isSo) { lock.SetIsOpen(isSo); }},
                 {"LEVEL_X_REQUIRED", [&](bool isSo) { me->xpLevel = me->experienceLevel = isSo ? 9 : 10; }},
                 {"TRADE_WORLD_OTHERLOCKS",
                  [&](bool isSo) {
                      world->SetBlock(isSo ? LockSmall : None, other, LayerType::Block, {"me", "ANN"});
                  }},
                 {"TRADE_WORLD_RIGHTS", [&](bool isSo) {
                      lock.playersWhoHaveMinorAccessToLock =
                          isSo ? std::vector<std::string>{"b;BEN"} : std::vector<std::string>();
                  }}};
    for (const auto& each : cases) each.make(false);
    for (const auto& [reason, make] : cases) {
        SCOPED_TRACE(reason);
        for (const bool isSo : {true, false}) {
            make(isSo);
            OpenPlaced(Screen::ItemLockWorldUI);
            TapOn("Form/TRADE_WORLD/Value");
            Run(0.3f);
            EXPECT_EQ(Top() == Screen::SelectPlayerFromWorldUI, !isSo);
            EXPECT_EQ(Top() == Screen::BluePopupUI, isSo);
            if (Top() == Screen::BluePopupUI) {
                EXPECT_THAT(Says("BodyText"), HasSubstr(Text(reason, {"10"})));
            }
            CloseAll();
        }
    }
}

TEST_F(Locks, PlayersWhoArriveMeanwhileCanBeGivenRights) {
    Stand(LockWorld, "me");
    auto& lock = *As<LockData>(world->GetWorldItemData(p));
    lock.playersWhoHaveAccessToLock.clear();
    for (int i = 0; i < 49; i++) lock.playersWhoHaveAccessToLock.push_back(fmt::format("{};FRIEND", i));
    OpenPlaced(Screen::ItemLockWorldUI);
    EXPECT_EQ(Reads(),
              "World Lock: settings | Accept | Cancel | Owner: you | Full rights: 49 | Change | Some rights: 0 | "
              "Change | Closed: only you and those with rights may build | Peace: visitors can't hit each other | "
              "Send visitors away | Select | Trade this world | Select");
    TapOn("Form/FULL_RIGHTS/Value");
    ASSERT_EQ(Top(), Screen::LockRightsUI);
    const int before = Shown().RowsOf("People/Row").Count();
    for (const char* id : {"ben", "cid"}) Arrive(id);
    Run(15);
    ASSERT_EQ(Shown().RowsOf("People/Row").Count(), before + 2);
    // There is room for one more; for another one somebody must go.
    for (const int row : {before, before + 1, 1, before + 1}) TapOn(Shown().RowsOf("People/Row")[row]->Find("Switch"));
    TapOn("PositiveButton");
    EXPECT_EQ(lock.playersWhoHaveAccessToLock.size(), 50u);
    EXPECT_EQ(lock.playersWhoHaveAccessToLock.front(), "1;FRIEND");
    EXPECT_EQ(lock.playersWhoHaveAccessToLock.back(), "cid;cid");
    EXPECT_THAT(Reads("Form"), HasSubstr("Full rights: 50 | Change | Some rights: 0"));

    // The list of minor rights starts afresh, and nobody has both.
    TapOn("Form/MINOR_RIGHTS/Value");
    ASSERT_EQ(Top(), Screen::LockRightsUI);
    EXPECT_EQ(
        Reads("People"),
        "ANN | In this world | (Owner) | ben | In this world | (Full rights) | cid | In this world | (Full rights)");
    Arrive("dan");
    Run(15);
    TapOn(Shown().RowsOf("People/Row")[3]->Find("Switch"));
    TapOn("PositiveButton");
    EXPECT_THAT(lock.playersWhoHaveMinorAccessToLock, testing::ElementsAre("dan;dan"));
    EXPECT_EQ(lock.playersWhoHaveAccessToLock.size(), 50u);
}

TEST_F(Locks, EachSettingIsChangedAndChangedBack) {
    Stand(LockWorldBattle, "me");
    auto& lock = *As<ILockWorld>(world->GetWorldItemData(p));
    for (const bool isOn : {true, false}) {
        OpenPlaced(Screen::ItemLockWorldUI);
        TapOn("Form/OPEN_ANYONE_BUILD/Value");
        const bool hits = lock.punchingAllowed;
        TapOn("Form/HITTING_ALLOWED/Value");
        TapOn("PositiveButton");
        EXPECT_EQ(lock.isOpen, isOn);
        EXPECT_EQ(lock.useAnotherSprite, !isOn) << "everybody sees it";
        EXPECT_EQ(lock.punchingAllowed, !hits);
        OpenPlaced(Screen::ItemLockWorldUI);
        TapOn("Form/BATTLE/Value");
        EXPECT_EQ(lock.isBattleOn, isOn);
    }
    OpenPlaced(Screen::ItemLockWorldUI);
    TapOn("Form/KICK_OR_BAN_VISITORS/Value");
    EXPECT_EQ(Top(), Screen::LockBanKickUI);
}

// Open means on, whatever the record calls it.
TEST_F(Locks, OpenItemsHaveTheirSwitchOn) {
    const struct {
        BlockType type;
        Screen screen;
        const char* row;
    } cases[] = {{Door, Screen::ItemDoorUI, "ANYONE_CAN_USE_DOOR"},
                 {Portal, Screen::PortalMenuUI, "OPEN_STATE"},
                 {GuestBook, Screen::ItemGuestBookLockUI, "GUESTBOOK_OPEN_TOGGLE"}};
    for (const auto& [type, screen, row] : cases) {
        SCOPED_TRACE(NameOf(type));
        Stand(type, "me");
        OpenPlaced(screen);
        const std::string part = fmt::format("Form/{}", row);
        for (const bool isOpen : {Reads(part) == Text(row), Reads(part) != Text(row)}) {
            EXPECT_EQ(Reads(part) == Text(row), isOpen);
            EXPECT_EQ(Piece(part + "/Value")->GetComponent<Image>()->sprite, UISpriteStorage::GetToggleIcon(isOpen));
            TapOn(part + "/Value");
        }
        CloseAll();
    }
}

TEST_F(Locks, ShutDoorsSayWhomTheyLetPass) {
    me->xpLevel = 4;
    const struct {
        BlockType type;
        int minLevel, maxLevel;
        const char* says;
    } cases[] = {{BonusDoorVIP, 0, 0, "Only for VIPs"},
                 {DoorLevelVIP, 9, 0, "Only for VIPs"},
                 {DoorLevel, 5, 9, "You need level 5"},
                 {DoorLevel, 0, 3, "Only up to level 3"},
                 {DoorClan, 0, 0, "Only for this world's clan"},
                 {DoorFactionDark, 0, 0, "Only for Dark clans"},
                 {HatchVIP, 0, 0, "Only for VIPs"}};
    for (const auto& [type, minLevel, maxLevel, says] : cases) {
        const WorldItem door = Stand(type, "ann");
        SessionState::connectionStatus = PlayerConnectionStatus::InRoom;
        world->clanID = 7;
        if (auto* rule = As<IDoorLevelVIP>(door)) rule->minLevel = minLevel, rule->maxLevel = maxLevel;
        controller->ChangeBlock(p);
        if (type == HatchVIP) controller->player->ResetFunctionalityLocal(p + Vector2i{0, 1}, false);
        Input::PutKey(Key::Right, type != HatchVIP);
        Run(0.4f);
        EXPECT_THAT(Notes(), testing::ElementsAre(says)) << NameOf(type);
        Input::PutKey(Key::Right, false);
        Run(3);
        EXPECT_THAT(Notes(), testing::IsEmpty()) << "it is said only once";
    }
}

TEST_F(Locks, StaffSeeSettingsOfOthersAndCannotChangeThem) {
    Stand(LockWorldBattle, "ben");
    me->playerAdminStatus = AdminStatus::Admin;
    OpenPlaced(Screen::ItemLockWorldUI);
    EXPECT_THAT(Reads(), HasSubstr("Owner: ANN"));
    const std::string before = Reads();
    for (const char* part : {"OPEN_ANYONE_BUILD", "HITTING_ALLOWED", "BATTLE", "KICK_OR_BAN_VISITORS", "TRADE_WORLD"}) {
        TapOn(fmt::format("Form/{}/Value", part));
        EXPECT_EQ(Reads(), before) << part;
    }
    TapOn("PositiveButton");
    EXPECT_EQ(Sent(), "");
}

TEST_F(Locks, EachRuleOfABotIsIndependent) {
    for (const BlockType bot : {RuleBot, RuleBotWeapon, RuleBotPotion, RuleBotMount}) {
        SCOPED_TRACE(NameOf(bot));
        Stand(bot, "me");
        if (auto* mounts = As<IRuleMount>(world->GetWorldItemData(p)))
            mounts->isFlyingMountAllowed = true;  // otherwise none can be lent
        std::set<std::string> changed;
        const auto record = [this] { return Describe(world->GetWorldItemData(p)->GetAsBSON()); };
        std::vector<std::string> switches;
        OpenPlaced(Screen::ItemRuleUI);
        for (const Button* each : Piece("Form")->GetComponentsInChildren<Button>())
            if (each->node->name == "Value" && each->node->IsActive()) switches.push_back(each->node->Parent()->name);
        CloseAll();
        for (const std::string& each : switches) {
            const std::string before = record();
            for (const bool isBack : {false, true}) {
                OpenPlaced(Screen::ItemRuleUI);
                TapOn("Form/" + each + "/Value");
                TapOn("PositiveButton");
                EXPECT_TRUE(isBack || changed.insert(record()).second) << each << " does what another one does";
                EXPECT_EQ(record() == before, isBack) << each;
            }
        }
        EXPECT_FALSE(switches.empty());
    }
}

TEST_F(Locks, ARobotDecidesWhetherMountsWorkHere) {
    EnterRoom();
    const InventoryKey mount(MountFlyingJetRed);
    me->AddItemToInventory(mount);
    drawer->ToggleWearable(mount, true);
    EXPECT_THAT(Reads(*RootUI::GetParentForMenus()), HasSubstr("That doesn't work here"));
    As<IRuleMount>(Stand(RuleBotMount, "me"))->isFlyingMountAllowed = true;
    drawer->ToggleWearable(mount, true);
    EXPECT_TRUE(me->DoPlayerWearWearable(mount.blockType));
}

// It never appears in the record, and a cancelled one isn't sent with the next change.
TEST_F(Locks, APortalsPasswordIsSentOnlyWithAccept) {
    Stand(PortalPassword, "me");
    const struct {
        const char* typed;
        bool isAccepted;
        const char* sent;
    } cases[] = {{"secret", false, ""},
                 {nullptr, true, ""},
                 {"secret ", true, "Password='secret'"},
                 {"fifteen.letters", true, "Password='fifteen.letters'"},
                 {"sixteen..letters", true, ""},
                 {"Ünsafe", true, ""},
                 {"", true, "Password=''"}};
    for (const auto& [typed, isAccepted, sent] : cases) {
        SCOPED_TRACE(typed ? typed : "nothing");
        OpenPlaced(Screen::PortalMenuUI);
        if (typed) {
            TapOn("Form/HAS_PASSWORD/Value");
            ASSERT_EQ(Top(), Screen::SimpleInputUI);
            Type("InputField", typed);
            TapOn("PositiveButton");
            while (Top() != Screen::PortalMenuUI) ControllerHelper::rootUI->Close(Top()), Run(0.6f);
            const bool isValid = *sent || !isAccepted;
            EXPECT_THAT(Reads("Form/HAS_PASSWORD"),
                        HasSubstr(Text(*typed && isValid ? "HAS_PASSWORD" : "NO_PASSWORD")));
        }
        TapOn(isAccepted ? "PositiveButton" : "NegativeButton");
        const std::string messages = Sent();
        EXPECT_EQ(messages.find("'PortalPassChange'") != std::string::npos, *sent != 0) << messages;
        CloseAll();
    }
}

// Names of worlds and entry points are tidied up, however they were typed.
TEST_F(Locks, APortalLeadsWhereItsOwnerSays) {
    Stand(Portal, "me");
    const auto& portal = *As<IPortal>(world->GetWorldItemData(p));
    OpenPlaced(Screen::PortalMenuUI);
    Type("Form/TARGET_WORLD/Value", " meadow ");
    Type("Form/PORTAL_TARGET_ID/Value", "Tutorial ");
    Type("Form/PORTAL_OWN_ID/Value", " Home");
    TapOn("PositiveButton");
    EXPECT_EQ(portal.targetWorldID, "MEADOW");
    EXPECT_EQ(portal.targetEntryPointID, "Tutorial");
    EXPECT_EQ(portal.entryPointID, "Home");
    EXPECT_TRUE(world->ValidatePortalEntry(p)) << "entry points may have this name, but worlds may not";
    IPortal& older = *As<IPortal>(world->GetWorldItemData(p));
    older.targetWorldID = older.targetEntryPointID = "BASTARD";
    EXPECT_TRUE(world->ValidatePortalEntry(p)) << "the word may have been banned since";
    for (const bool isLocked : {true, false}) {
        OpenPlaced(Screen::PortalMenuUI);
        EXPECT_EQ(Piece("Form/TARGET_WORLD/Value")->GetComponent<InputField>()->Text(), "BASTARD");
        TapOn("Form/OPEN_STATE/Value");
        TapOn("PositiveButton");
        EXPECT_EQ(portal.isLocked, isLocked);
    }
}
