// The player's clan, as the server describes it.
#include "client/avatar/remote/NetworkPlayers.h"
#include "client/view/ParticleManager.h"
#include "client/view/TileFigure.h"
#include "engine/draw/SpriteRenderer.h"
#include "features/chat/Chat.h"
#include "features/clans/ClanPerks.h"
#include "features/clans/Clans.h"
#include "features/clans/MyClan.h"
#include "features/quests/Quests.h"
#include "model/items/DataFactory.h"
#include "model/items/SmallRecords.h"
#include "model/player/PlayerFaceData.h"
#include "tests/client/Hear.h"
#include "tests/client/Played.h"

namespace {
class OwnClan : public HudStage {
protected:
    OwnClan() { ClanListUI::ClearAllClanValues(); }

    using Fields = std::initializer_list<std::pair<const char*, BSONValue>>;
    static void Hear(const char* id, const Fields& fields, Faults faults = Faults::Fail) {
        Message message(id);
        for (const auto& [key, value] : fields) message.Add(key, value);
        ::Hear(message, faults);
    }
    static void HearInvitation(int members) {
        Hear("CMInv", {{"CD", 7}, {"CN", "Stone Owls"}, {"CG", "OWL"}, {"Cl", 1}, {"CmC", members}});
    }
    static void Join() {
        Hear("ClanJoin", {{"S", true},
                          {"QueryResult", 4},
                          {"CD", 7},
                          {"CG", "OWL"},
                          {"CN", "Stone Owls"},
                          {"CmR", 1},
                          {"CF", 2},
                          {"Cl", 3}});
    }
    static void HearMembers(int lastFaceLength, Faults faults = Faults::Fail) {
        const ByteArray face = PlayerFaceData().Bytes();
        ByteArray both = face;
        Append(both, face);
        Hear("CML",
             {{"S", true},
              {"Cr", std::vector<std::int32_t>{1, 2, 1, 6, 1, 0}},
              {"Cn", std::vector<std::string>{"ben", "Ben", "ann", "Ann"}},
              {"Cm", std::vector<std::int32_t>{int(face.size()), lastFaceLength}},
              {"Cf", both}},
             faults);
    }
};
}  // namespace

TEST_F(OwnClan, AnInvitationStaysUntilThePlayerIsAMember) {
    Enter();
    EXPECT_FALSE(ClanListUI::IsClanNotificationRequired());
    HearInvitation(1);
    HearInvitation(2);  // the same invitation, renewed
    EXPECT_TRUE(ClanListUI::IsClanNotificationRequired());

    EXPECT_EQ(MyClan::Get().invites.at(0).members, 2);
    Hear("ClanJoin", {{"S", true}, {"QueryResult", 3}});  // the clan is full
    EXPECT_FALSE(me->IsInClan());
    Join();
    EXPECT_TRUE(me->IsInClan());
    EXPECT_EQ(me->clanTag, "OWL");
    EXPECT_EQ(me->GetCurrentClanLevel(), 3);
    EXPECT_FALSE(ClanListUI::IsClanNotificationRequired());

    Hear("CPIU", {{"TuID", "me"}, {"CD", 0}, {"CmR", 0}});  // the player was dismissed
    EXPECT_FALSE(me->IsInClan());
    EXPECT_FALSE(ClanListUI::IsClanNotificationRequired()) << "the invitation was used";
}

TEST_F(OwnClan, AnInvalidListOfMembersIsIgnored) {
    Enter();
    Join();
    EXPECT_EQ(MyClan::Get().MemberCount(), 1) << "the player is always counted";
    const int length = int(PlayerFaceData().Bytes().size());
    const int errors = LoggedErrorCount();
    HearMembers(length + 1, Faults::Pass);
    EXPECT_EQ(LoggedErrorCount(), errors + 1);
    EXPECT_EQ(MyClan::Get().MemberCount(), 1);
    HearMembers(length);
    EXPECT_EQ(MyClan::Get().MemberCount(), 2);
}

TEST_F(OwnClan, ARefusedLevelIsRefunded) {
    Enter();
    Join();
    MyClan::Get().pricePaid = 500;
    const int gems = me->gems;
    for (int answer = 0; answer < 2; answer++) Hear("ClanMLevelUp", {{"S", false}});
    EXPECT_EQ(me->gems, gems + 500);
}

TEST_F(OwnClan, RecentExperienceIsNotOverwrittenByOlderMessages) {
    Enter();
    Join();
    Hear("CMDR", {{"WN", "NEST"}, {"Cx", 250}});
    ClanListUI::AddClanXP(50);
    Hear("CMDR", {{"Cx", 100}});
    EXPECT_EQ(ClanListUI::GetClanXP(), 300);
    EXPECT_EQ(ClanListUI::GetClanWorld(), "NEST");
    Hear("CMDR", {{"WN", "TREE"}});
    EXPECT_EQ(ClanListUI::GetClanWorld(), "TREE") << "the clan has moved";
}

namespace {
class ClanScreens : public Played {
protected:
    ClanScreens() {
        ClanListUI::ClearAllClanValues();
        me->experienceLevel = me->xpLevel = 25;
        OwnTheWorld();
    }
    std::string ShowClan() {
        const std::string news = Show(Screen::PlayerListsUI);
        return news + Press("Tabs/Tab 3");
    }
    // The player and two others, in clan 7.
    void Join(int mine, int bens, int cids) {
        Hear(Message("CPIU").Add("TuID", "me").Add("CD", 7).Add("CmR", mine).Add("CF", 1).Add("CG", "OWL"));
        Hear(Message("CMDM")
                 .Add("S", true)
                 .Add("CN", "Stone Owls")
                 .Add("Ci", "We dig at night.")
                 .Add("Cl", 3)
                 .Add("Cr", std::vector<std::int32_t>{bens, 2, 1, mine, 1, 1, cids, 1, 0})
                 .Add("Cn", std::vector<std::string>{"ben", "Ben", "me", "Me", "cid", "Cid"}));
    }
    static std::string Row(int row, const std::string& piece = "Tap") {
        return fmt::format("Body/ClanTab/Members/List/Row {}/{}", row, piece);
    }
    static std::string Notice() {
        const auto* notice = ControllerHelper::rootUI->GetMenufromCache(Screen::InfoPopupUI);
        return notice && notice->node->IsActive() ? notice->FindComponent<Label>("MessageBG/TitleText")->Text() : "";
    }
};
}  // namespace

TEST_F(ClanScreens, FoundingNeedsAFreeNameAndTag) {
    const std::string name = "Names/ClanName", tag = "Names/ClanTag";
    me->gems = 200'100;
    EXPECT_EQ(ShowClan(), "gems 250 > 200100, opens PlayerListsUI");
    EXPECT_EQ(Press("Body/ClanTab/Create/CreateButton"), "opens CreateClanUI: Found a clan");
    EXPECT_EQ(Type(name + "/Field", "Owls"), "sends CnA CN=Owls");
    EXPECT_EQ(Type(name + "/Field", "Stone Owls"), "sends CnA CN=Stone Owls");
    Hear(Message("CnA").Add("S", true));
    EXPECT_TRUE(IsSeen(name + "/Arrows")) << "the answer was about the first name";
    EXPECT_EQ(Hear(Message("CnA").Add("S", false)), "");
    EXPECT_EQ(Says(name + "/Title"), "Somebody has it already");
    EXPECT_EQ(Type(name + "/Field", "Wood Owls"), "sends CnA CN=Wood Owls");
    EXPECT_EQ(Type(tag + "/Field", "OWLS"), "sends CtA CG=OWLS");
    EXPECT_EQ(Type(tag + "/Field", "O"), "");
    Hear(Message("CtA").Add("S", true));
    EXPECT_TRUE(IsSeen(tag + "/Arrows")) << "a single letter is too short, and the answer was about another tag";
    EXPECT_EQ(Type(tag + "/Field", "OWL"), "sends CtA CG=OWL");
    Press("Faction/Dark");
    Hear(Message("CnA").Add("S", true));
    EXPECT_FALSE(IsAwake("PositiveButton")) << "the tag isn't checked yet";
    Hear(Message("CtA").Add("S", true));
    EXPECT_TRUE(IsAwake("PositiveButton"));
    Type(name + "/Field", "Mud Owls");
    EXPECT_FALSE(IsAwake("PositiveButton")) << "the new name isn't checked yet";
    Type(name + "/Field", "Wood Owls");
    Hear(Message("CnA").Add("S", false));
    Hear(Message("CnA").Add("S", true));
    EXPECT_EQ(
        Shows(),
        "Found a clan | 200 000 | Cancel | Name (2-15 letters) | Wood Owls | Short name (2-5 letters) | OWL | Side | "
        "Light | Dark | What is it about? (120 letters) | Write something");
    EXPECT_EQ(Yes(), "opens BluePopupUI: Found a clan?");
    EXPECT_EQ(No(), "back to CreateClanUI");
    Yes();
    EXPECT_EQ(Yes(), "sends CreateClan CN=Wood Owls CG=OWL CF=2, back to CreateClanUI, waits");
    EXPECT_EQ(Hear(Message("CreateClan").Add("S", false)), "opens BluePopupUI: Something went wrong, waits no more");
    Yes();
    Yes();
    Yes();
    EXPECT_EQ(Hear(Message("CreateClan").Add("S", true).Add("CD", 7)),
              "sends CMDM CD=7, sends CMDM CD=7, rank 0 > 6, faction 0 > 2, clan - > Wood Owls, tag - > OWL, clan's "
              "number 0 > 7, clan's level 0 > 1, member level 0 > 1, joined - > now, gems 200100 > 100, back to "
              "PlayerListsUI, waits no more");
}

TEST_F(ClanScreens, FoundingNeedsALevelAndOnesOwnWorld) {
    const struct {
        BlockType lock;
        const char* owner;
        int level;
        const char* news;
    } cases[] = {{BlockType::None, "", 25, "notes: It needs a World Lock in this world"},
                 {BlockType::LockWorld, "ann", 25, "notes: This belongs to ANN"},
                 {BlockType::LockWorldBattle, "me", 25, "notes: It needs a World Lock in this world"},
                 {BlockType::LockWorld, "me", 24, "notes: You need level 25"},
                 {BlockType::LockWorld, "me", 25, "opens CreateClanUI: Found a clan"}};
    for (const auto& [lock, owner, level, news] : cases) {
        const Vector2i p = here + Vector2i{-2, 0};
        world->SetBlock(BlockType::None, p);
        if (lock != BlockType::None) world->SetBlock(lock, p, LayerType::Block, {owner, "ANN"});
        me->xpLevel = me->experienceLevel = level;
        Happened();
        ShowClan();
        EXPECT_EQ(Press("Body/ClanTab/Create/CreateButton"), news);
        Run(2);
        Back();
    }
}

TEST_F(ClanScreens, ShowTheirMembersAndProgress) {
    Join(6, 4, 1);
    ShowClan();
    const std::string head = "Body/ClanTab/Members/Head", list = "Body/ClanTab/Members/List";
    const auto isOnline = [](int row) { return Piece(Row(row, "OnlineMarker"))->GetComponent<Image>()->sprite; };
    EXPECT_NE(isOnline(2), isOnline(3)) << "only Ben is online";
    EXPECT_EQ(Hear(Message("CPIU").Add("TuID", "dan").Add("CD", 7).Add("CmR", 1)), "sends CML CD=7")
        << "somebody has joined";
    EXPECT_EQ(SaysAll(head),
              "Stone Owls [OWL] | We dig at night. | Clan world:  | 3 | Clan level\nOn the way to the next level | "
              "XP | Gems");
    Hear(Message("CMDM")
             .Add("S", true)
             .Add(NetStrings::WorldNameKey, "NEST")
             .Add("Cl", 1)
             .Add("Cx", 600'000)
             .Add("Cg", 300'000)
             .Add("Cr", std::vector<std::int32_t>{3, 2, 1, 6, 1, 1})
             .Add("Cn", std::vector<std::string>{"ben", "Ben", "me", "Me"}));
    EXPECT_EQ(SaysAll(head),
              "Stone Owls [OWL] | We dig at night. | Clan world: NEST | 1 | Clan level\nReady for the next level! | "
              "XP | Gems");
    EXPECT_EQ(
        SaysAll(list),
        "Me | Leader - Level 1 | My part | Ben | Veteran - Level 2 | Room for one more (tap to invite) | Room for one "
        "more (tap to invite) | Room for one more (tap to invite) | The next level has room for five more");
    MyClan::Get().lastClanListAutoUpdateTime = {};  // as if it were a while ago
    for (const char* news : {"sends CMDM CD=7", ""}) EXPECT_EQ(Press("Tabs/Tab 3"), news);
    EXPECT_EQ(Press(head + "/World"), "sends TTjW W=NEST, waits");
}

TEST_F(ClanScreens, ARankDeterminesTheAvailableActions) {
    const struct {
        int mine, bens;
        const char* offers;
    } cases[] = {{3, 1, "Profile | About the rank"},
                 {4, 2, "Profile | About the rank | Part in the clan | Dismiss"},
                 {5, 4, "Profile | About the rank | Part in the clan | Promote | Demote | Dismiss"}};
    for (const auto& [mine, bens, offers] : cases) {
        SCOPED_TRACE(fmt::format("{} and {}", mine, bens));
        Join(mine, bens, 1);
        ShowClan();
        Press(Row(2));
        EXPECT_EQ(SaysAll(), std::string("Ben | ") + offers);
        Back();
        Back();
    }
    Join(4, 4, 1);
    ShowClan();
    EXPECT_FALSE(IsSeen(Row(1, "Cog"))) << "members can't change others of the same rank";
    EXPECT_TRUE(IsSeen(Row(3, "Cog")));
}

// The perks announced for a level must be those that it changes.
TEST(ClanPerks, AreAnnouncedWithTheRightLevels) {
    for (int level = 2; level <= ClanPerks::topLevel; level++) {
        std::set<ClanPerkIcon> promised, changed;
        for (const ClanPerks::Line& line : ClanPerks::BroughtBy(level)) promised.insert(line.icon);
        const std::vector<ClanPerks::Line> before = ClanPerks::TotalsOf(level - 1), now = ClanPerks::TotalsOf(level);
        for (std::size_t i = 0; i < now.size(); i++)
            if (now[i].text != before[i].text) changed.insert(now[i].icon);
        EXPECT_EQ(promised, changed) << level;
    }
}

TEST_F(ClanScreens, RanksChangeAtOnceAndBackAfterARefusal) {
    Join(6, 4, 1);
    ShowClan();
    Press(Row(2));
    EXPECT_EQ(Press("Demote"), "opens BluePopupUI: Are you sure?");
    EXPECT_EQ(No(), "back to PlayerListsUI");
    Press(Row(2));
    Press("Demote");
    EXPECT_EQ(Yes(), "sends CDmt TuID=ben CmR=4, back to PlayerListsUI");
    EXPECT_EQ(Says(Row(2, "Names/PlayerClan")), "Veteran - Level 2");
    EXPECT_EQ(Hear(Message("CDmt").Add("S", false)), "sends CMDM CD=7, opens BluePopupUI: The rank stays as it was");
    Yes();
    Press(Row(2));
    Press("Promote");
    EXPECT_EQ(Yes(), "sends CPmt TuID=ben CmR=3, back to PlayerListsUI");
    EXPECT_EQ(Says(Row(2, "Names/PlayerClan")), "Elder - Level 2");
    EXPECT_EQ(Hear(Message("CPmt").Add("S", true)), "");
    // Dismissing a member needs a second confirmation, after a pause.
    Press(Row(2));
    EXPECT_EQ(Press("Dismiss"), "opens BluePopupUI: Are you sure?");
    EXPECT_EQ(Yes(), "opens WarningPopupUI: Warning");
    EXPECT_FALSE(IsAwake("PositiveButton")) << "too early";
    Run(3);
    EXPECT_EQ(Yes(), "sends CMKick TuID=ben, back to PlayerListsUI");
    EXPECT_EQ(Says(Row(2, "Names/PlayerName")), "Cid");
    EXPECT_EQ(Hear(Message("CMKick").Add("S", true)), "sends CMDM CD=7");
}

TEST_F(ClanScreens, TheLeadCanOnlyBePassedOnInTheClansWorld) {
    Join(6, 5, 1);
    ShowClan();
    Press(Row(2));
    Press("Promote");
    EXPECT_EQ(Notice(), "Not now");
    world->clanID = 7;
    Press(Row(2));
    Press("Promote");
    EXPECT_EQ(Notice(), "Not now");
    Arrive("ben");
    Press(Row(2));
    EXPECT_EQ(Press("Promote"), "opens BluePopupUI: Not yet");
    Yes();
    NetworkPlayers::GetNetworkPlayerData("ben")->xpLevel = 25;
    Press(Row(2));
    Press("Promote");
    Yes();
    Run(10);
    EXPECT_EQ(Yes(), "sends CPmt TuID=ben CmR=5, sends CMDM CD=7, rank 6 > 5, back to PlayerListsUI");
    EXPECT_EQ(Says(Row(1, "Names/PlayerClan")), "Leader - Level 2");
    EXPECT_EQ(Says(Row(2, "Names/PlayerClan")), "Co-leader - Level 1");
    EXPECT_EQ(Hear(Message("CPmt").Add("S", false)), "sends CMDM CD=7, opens BluePopupUI: The rank stays as it was");
    Yes();
    EXPECT_EQ(Hear(Message("CML")
                       .Add("S", true)
                       .Add("Cr", std::vector<std::int32_t>{5, 2, 1, 6, 1, 1})
                       .Add("Cn", std::vector<std::string>{"ben", "Ben", "me", "Me"})),
              "rank 5 > 6");
}

// For members who are elsewhere, only the server knows whether their level is high enough.
TEST_F(ClanScreens, TheLevelsOfAbsentMembersAreRequested) {
    Join(6, 4, 1);
    ShowClan();
    const auto answer = [](int level) { return Message("QPl").Add("U", "ben").Add(NetStrings::XPLevelIDKey, level); };
    for (const auto& [level, news] : {std::pair{24, "Not yet"}, {25, "Are you sure?"}}) {
        Press(Row(2));
        EXPECT_EQ(Press("Promote"), "sends QPl U=ben, back to PlayerListsUI, waits");
        EXPECT_EQ(Hear(answer(level)), fmt::format("opens BluePopupUI: {}, waits no more", news));
        Back();
    }
}

TEST_F(ClanScreens, OnlyALastLeaderCanDissolveThem) {
    Join(6, 4, 1);
    const auto terminate = [&] {
        Clans::AskToTerminate();
        return Happened();
    };
    const Vector2i totem = Put(BlockType::ClanTotem);
    Happened();
    EXPECT_EQ(terminate(), "opens BluePopupUI: The totem still stands");
    Yes();
    Put(BlockType::ClanQuestBot);
    Happened();
    EXPECT_EQ(terminate(), "opens BluePopupUI: The quest bot is still here");
    Yes();
    world->SetBlock(BlockType::None, totem);
    Happened();
    for (const bool isAlone : {false, true}) {
        EXPECT_EQ(terminate(), "opens BluePopupUI: You aren't the only one");
        Yes();
        auto& members = MyClan::Get().members;
        isAlone ? members.clear() : members.resize(2);
    }
    EXPECT_EQ(terminate(), "opens BluePopupUI: Are you sure?");
    Yes();
    Run(10);
    EXPECT_EQ(Yes(), "sends TerminateClan, closes, waits");
    EXPECT_EQ(Hear(Message("TerminateClan").Add("S", false)), "opens BluePopupUI: Something went wrong, waits no more");
    Yes();
    EXPECT_TRUE(me->IsInClan());
    EXPECT_EQ(Hear(Message("TerminateClan").Add("S", true)),
              "rank 6 > 0, faction 1 > 0, clan Stone Owls > -, tag OWL > -, clan's number 7 > 0, opens BluePopupUI: "
              "The clan is no more");
}

TEST_F(ClanScreens, OnlyPlayersWithoutAClanCanBeInvited) {
    Join(6, 4, 1);
    ShowClan();
    EXPECT_EQ(Press(Row(4)), "");
    EXPECT_EQ(Notice(), "Invite to the clan") << "nobody is here";
    Arrive("dan");
    EXPECT_EQ(Press(Row(4)), "opens SelectPlayerFromWorldUI: Invite to the clan");
    EXPECT_EQ(Press("List/Row 1/Tap"), "opens BluePopupUI: Are you sure?");
    EXPECT_EQ(Yes(), "sends CMInv TuID=dan, back to PlayerListsUI");
    EXPECT_EQ(Hear(Message("CMInv").Add("S", true).Add("QueryResult", 5)), "");
    EXPECT_EQ(Notice(), "Invite to the clan");
    // Things may change while the player is deciding.
    Press(Row(4));
    Press("List/Row 1/Tap");
    PlayerData& dan = *NetworkPlayers::GetNetworkPlayerData("dan");
    dan.clanId = 9, dan.clanMemberRank = ClanMemberRank::Member;
    EXPECT_EQ(Yes(), "back to PlayerListsUI") << "he has joined another clan";
    EXPECT_EQ(Notice(), "No invitation");
    dan.clanId = 0, dan.clanMemberRank = ClanMemberRank::None;
    const auto hearOf = [&](int members) {
        std::vector<std::int32_t> numbers{6, 1, 1};
        std::vector<std::string> names{"me", "Me"};
        for (int i = 1; i < members; i++)
            numbers.insert(numbers.end(), {1, 1, 1}), names.insert(names.end(), 2, "m" + std::to_string(i));
        Hear(Message("CMDM").Add("S", true).Add("Cl", 1).Add("Cr", numbers).Add("Cn", names));
    };
    hearOf(4);
    EXPECT_EQ(Press(Row(5)), "opens SelectPlayerFromWorldUI: Invite to the clan") << "there is one place left";
    Press("List/Row 1/Tap");
    hearOf(5);
    EXPECT_EQ(Yes(), "back to PlayerListsUI") << "the clan is full";
    EXPECT_EQ(Notice(), "No invitation");
}

TEST_F(ClanScreens, TheTotemGrowsWithItsClan) {
    const Vector2i p = Put(BlockType::ClanTotem);
    const auto effects = [] { return ControllerHelper::particleManager->node->ChildCount(); };
    const int before = effects();
    controller->ChangeBlock(p);
    Run(0.1f);
    const auto picture = [&] {
        return TileFigures::Find(p)->Find("Totem")->GetComponent<SpriteRenderer>()->sprite->name;
    };
    EXPECT_EQ(picture(), "totems/0");
    EXPECT_EQ(effects(), before) << "its level hasn't changed";
    const WorldItem now = DataFactory::SpawnFromBSON(world->GetWorldItemData(p)->GetAsBSON());
    As<ClanTotemData>(now)->level = 2;
    Hear(Message("WIU").Add(p).Add("U", "ann").Add(NetStrings::WorldItemBase, now->GetAsBSON()));
    EXPECT_EQ(picture(), "totems/1");
    EXPECT_EQ(effects(), before + 1);
}

TEST_F(ClanScreens, InvitationsAreAcceptedOrDeclinedOnce) {
    const auto invite = [&](int id, const char* name) {
        return Hear(Message("CMInv").Add("CD", id).Add("CN", name).Add("CG", "OWL").Add("Cl", 1).Add("CmC", 2));
    };
    EXPECT_EQ(invite(7, "Stone Owls"), "") << "the player may be in the middle of a race";
    Run(1);
    Tap(BaseMenuUI::FindGameObject(hud->GetAchievementNotification()->node, "Plate"));
    Run(1);
    EXPECT_TRUE(IsSeen("Body/ClanTab/Invites")) << "the notification leads to the invitations";
    Back();
    invite(8, "Wood Owls");
    invite(6, "Mud Owls");
    const Node* tab = BaseMenuUI::FindGameObject(hud->GetChatControl()->node, "ChatDrawer/Mask/Strip/Tabs");
    EXPECT_FALSE(tab->IsActiveSelf());
    ShowClan();
    const std::string row = "Body/ClanTab/Invites/List/Row 1/";
    EXPECT_EQ(Says(row + "Name"), "Stone Owls [OWL]");
    EXPECT_FALSE(IsSeen("Tabs/Tab 3/Notification")) << "the player is reading it";
    EXPECT_EQ(Press(row + "DeclineButton"), "sends CDec CD=7");
    EXPECT_EQ(Says(row + "Name"), "Wood Owls [OWL]");
    EXPECT_EQ(Press(row + "AcceptButton"), "sends ClanJoin CD=8, waits");
    EXPECT_EQ(Hear(Message("ClanJoin").Add("S", true).Add("QueryResult", 3)),
              "opens BluePopupUI: You couldn't join, waits no more")
        << "the clan is full";
    Yes();
    EXPECT_EQ(Says(row + "Name"), "Wood Owls [OWL]") << "there may be a place later";
    EXPECT_EQ(Hear(Message("ClanJoin")
                       .Add("S", true)
                       .Add("QueryResult", 4)
                       .Add("CD", 8)
                       .Add("CmR", 1)
                       .Add("Cl", 2)
                       .Add("CN", "Wood Owls")
                       .Add("CG", "OWL")),
              "sends CMDM CD=8, sends CMDM CD=8, rank 0 > 1, clan - > Wood Owls, tag - > OWL, clan's number 0 > 8, "
              "clan's level 0 > 2, member level 0 > 1, joined - > now");
    EXPECT_TRUE(tab->IsActiveSelf());
    EXPECT_EQ(invite(9, "Mud Owls"), "");
    EXPECT_TRUE(MyClan::Get().invites.empty()) << "members of a clan get no other invitations";
    Join(1, 6, 1);
    EXPECT_EQ(Press(Row(2, "Own/LeaveButton")), "opens BluePopupUI: Are you sure?");
    Yes();
    Run(5);
    EXPECT_EQ(Yes(), "sends ClanLeave, back to PlayerListsUI");
    EXPECT_EQ(Hear(Message("ClanLeave").Add("S", true)),
              "rank 1 > 0, faction 1 > 0, clan Stone Owls > -, tag OWL > -, clan's number 7 > 0, member level 1 > 0, "
              "joined now > -");
    EXPECT_FALSE(tab->IsActiveSelf());
    EXPECT_EQ(MyClan::Get().MemberCount(), 0);
    EXPECT_FALSE(IsSeen("Body/ClanTab/Invites")) << "the invitations are gone";
    Join(1, 6, 1);
    EXPECT_TRUE(tab->IsActiveSelf());
    Hear(Message("CPIU").Add("TuID", "me").Add("CD", 0).Add("CmR", 0));
    EXPECT_FALSE(tab->IsActiveSelf()) << "the player was dismissed";
}

TEST_F(ClanScreens, GemsAndTheLeaderRaiseTheTotemsLevel) {
    me->gems = 900;
    Join(4, 6, 1);
    Hear(Message("CMDR").Add("Cx", 99'000'000));
    EXPECT_EQ(Show(Screen::ClanTotemUI), "sends CMDM CD=7, opens ClanTotemUI: Clan Totem");
    EXPECT_EQ(
        Shows(),
        "Clan Totem | Give gems | Close | Stone Owls [OWL] | We dig at night. | Members: 3/15 | 3 | XP | Gems | "
        "The next level needs more gems | What members can reach now, each by their own level: | Items for members: 3 "
        "| Expressions: 1 | Daily gems 150 | More XP +1% | "
        "Better price for fish +1% | Growing time of trees -4% | More auctions: +1 | More gems in the nether +0% | "
        "Perks removed for free: Off");
    EXPECT_EQ(Yes(), "opens LargeValueSliderUI");
    Type("InputField", "900");
    EXPECT_EQ(Press("BottomItems/PositiveButton"), "sends ClanGemDonate CD=7 GAmt=900, back to ClanTotemUI, waits");
    Refuse("ClanGemDonate");
    Yes();
    EXPECT_EQ(Type("InputField", "300"), "");
    EXPECT_EQ(Press("BottomItems/PositiveButton"), "sends ClanGemDonate CD=7 GAmt=300, back to ClanTotemUI, waits");
    EXPECT_EQ(Hear(Message("ClanGemDonate").Add("S", true).Add("GAmt", 200).Add("GamtT", 300).Add("Cg", 99'000'000)),
              "gems for clan 0 > 300, gems 900 > 700, waits no more");
    EXPECT_EQ(Says("PositiveButton/PositiveText"), "Upgrade");
    EXPECT_EQ(Yes(), "opens BluePopupUI: You may not do that") << "only some ranks may do this";
    Yes();
    Join(5, 6, 1);
    EXPECT_EQ(Yes(), "sends ClanLevelUp CD=7, closes, waits");
    EXPECT_EQ(Hear(Message("ClanLevelUp").Add("S", true).Add("U", "me").Add("CD", 7).Add("Cl", 4)),
              "clan's level 3 > 4, waits no more");
    Run(1);
    EXPECT_EQ(Happened(), "opens LevelUpUI: Clan level up");
    Back();
    // The next level needs gems and experience again.
    Show(Screen::ClanTotemUI);
    EXPECT_EQ(
        Shows(),
        "Clan Totem | Give gems | Close | Stone Owls [OWL] | We dig at night. | Members: 3/20 | 4 | XP | Gems | "
        "The next level needs more gems | What members can reach now, each by their own level: | Items for members: 4 "
        "| Expressions: 2 | Daily gems 200 | More XP +1.5% "
        "| Better price for fish +1% | Growing time of trees -4% | More auctions: +1 | More gems in the nether +25% "
        "| Perks removed for free: Off");
    EXPECT_EQ(Says("PositiveButton/PositiveText"), "Give gems");
    Hear(Message("CMDR").Add("Cg", 99'000'000));
    EXPECT_FALSE(IsAwake("PositiveButton")) << "there are enough gems, but too little experience";
}

TEST_F(ClanScreens, AMembersNextLevelHasItsPrice) {
    Join(4, 6, 1);
    me->clanMemberLevel = 1;
    me->clanMemberXP = 99'000'000;
    me->gems = 999;
    ClanMember::OnOwnMemberLevelUp();
    ShowClan();
    EXPECT_TRUE(IsSeen(Row(2, "Own/StatsButton/New")));
    EXPECT_EQ(Press(Row(2, "Own/StatsButton")), "opens PersonalClanStatsUI: My part in the clan");
    EXPECT_TRUE(IsSeen("PositiveButton/New"));
    EXPECT_EQ(Shows("Facts"),
              "Rank: | Elder | Member for: | 0 days | Gems given: | 0 | XP for the clan: | 0 | Member level 1 | Ready "
              "for the next level! | XP");
    Yes();
    EXPECT_EQ(Yes(), "opens PopupBuyMoreGems: Not enough gems") << "one gem is missing";
    Back();
    Back();
    Press("Tabs/Tab 3");
    EXPECT_FALSE(IsSeen(Row(2, "Own/StatsButton/New"))) << "the player has already seen it";
    Press(Row(2, "Own/StatsButton"));
    me->gems = 5000;
    Happened();
    Yes();
    EXPECT_EQ(Yes(), "sends ClanMLevelUp CD=7, gems 5000 > 4000, back to PersonalClanStatsUI, waits");
    LoadingScreenController::HideLoading();
    Yes();
    EXPECT_EQ(Yes(), "back to PersonalClanStatsUI") << "the first request has no answer yet";
    EXPECT_EQ(Hear(Message("ClanMLevelUp").Add("S", false)), "gems 4000 > 5000");
    Yes();
    Yes();
    EXPECT_EQ(Hear(Message("ClanMLevelUp").Add("S", true).Add("CD", 7).Add("Cl", 2)),
              "member level 1 > 2, member XP 99000000 > 0, opens LevelUpUI: Member level up, waits no more");
    me->clanMemberXP = 99'000'000;
    EXPECT_TRUE(ClanMember::IsReputationLevelNotificationRequired()) << "the next level is announced again";
}

TEST_F(ClanScreens, AMembersContributionCanBeSeen) {
    Join(6, 4, 1);
    ShowClan();
    Press(Row(2));
    EXPECT_EQ(Press("Part in the clan"), "sends CmIR CD=7 TuID=ben, opens OtherPlayerClanStatsUI: Ben");
    const auto gems = [] { return Says("Facts/Lines/Row 3/Value"); };
    EXPECT_EQ(gems(), "Loading...");
    EXPECT_EQ(Back(), "back to PlayerListsUI");
    Press(Row(3));
    Press("Part in the clan");
    const auto answer = [&](int given) {
        Hear(Message("CmIR").Add("S", true).Add("TD", 3).Add("GamtT", given).Add("XPT", 20).Add("XP", 10));
    };
    answer(70);
    EXPECT_EQ(gems(), "Loading...") << "waiting for Ben's";
    answer(80);
    EXPECT_EQ(gems(), "80");
    EXPECT_EQ(Shows("Facts"),
              "Rank: | Rookie | Member for: | 3 days | Gems given: | 80 | XP for the clan: | 20 | Member level 1 | On "
              "the way to the next level | XP");
}

TEST_F(ClanScreens, OnlySomeRanksCanEditTheDescription) {
    Join(5, 4, 1);
    ShowClan();
    EXPECT_EQ(Press("Body/ClanTab/Members/Head/Settings"), "opens CreateClanUI: About the clan");
    EXPECT_EQ(Says("ClanInfo/Field/Text"), "We dig at night.");
    EXPECT_FALSE(Piece("Names/ClanName/Field")->GetComponent<InputField>()->interactable) << "the name can't change";
    EXPECT_EQ(Type("ClanInfo/Field", "We sleep in the sun."), "");
    EXPECT_EQ(Yes(), "sends CIEdit CD=7 Ci=We sleep in the sun., back to PlayerListsUI");
    EXPECT_EQ(Hear(Message("CIEdit").Add("S", true).Add("Ci", "We sleep in the sun.")), "");
    EXPECT_EQ(Says("Body/ClanTab/Members/Head/Info"), "We sleep in the sun.");
    Press("Body/ClanTab/Members/Head/Settings");
    RoomStage::Type("ClanInfo/Field", "");
    EXPECT_EQ(Yes(), "sends CIEdit CD=7, back to PlayerListsUI");
    Join(1, 4, 6);
    EXPECT_FALSE(IsSeen("Body/ClanTab/Members/Head/Settings"));
    EXPECT_FALSE(IsSeen(Row(4))) << "nor can the player invite others";
}
