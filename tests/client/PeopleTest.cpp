// The player's own profile, the perks, and what players may do with others.
#include "client/avatar/remote/NetworkPlayers.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "features/chat/Chat.h"
#include "features/clans/Clans.h"
#include "features/people/People.h"
#include "model/items/Locks.h"
#include "model/player/PerkData.h"
#include "model/transport/BrindleTime.h"
#include "tests/client/Played.h"

namespace {
class PeopleOnTheScreen : public Played {};
}  // namespace

TEST_F(PeopleOnTheScreen, PerksComeAndGoAsTheServerSays) {
    me->xpLevel = 100;
    me->bc = 1000;
    Show(Screen::PlayerInfoUI);
    EXPECT_EQ(Press("Perks/Slot 2/Tap"), "sends PiU Ctry=999 SCI=7 SCIbo=7, opens PerksUI: Perks");
    Press("List/Perk 1/Tap");
    EXPECT_EQ(Shows("Info"), "More health | You have a tenth more health. | From level 2 on | Use");
    EXPECT_EQ(Press("Info/Assign"), "opens PopupUI: A new perk");
    EXPECT_EQ(No(), "back to PerksUI");
    Press("Info/Assign");
    EXPECT_EQ(Yes(), "sends APerk PfeT=1 Idx=1, back to PerksUI, waits");
    const auto answer = [](const char* id, bool isDone, int index) {
        return Message(id).Add("S", isDone).Add("U", "me").Add("PfeT", 1).Add(NetStrings::IndexKey, index);
    };
    EXPECT_EQ(Hear(answer("ADP", true, 1)), "perks - > 0 1, waits no more");
    const auto inSlot = [] { return Piece("Own/Slot 2/Icon")->GetComponent<Image>()->sprite; };
    EXPECT_EQ(inSlot(), UISpriteStorage::GetPerkSprite(PerksType(1)));
    EXPECT_LT(Piece("List/Perk 1")->rectangle->alpha, 1) << "it is in use";
    EXPECT_EQ(Shows("Info"), "More health | You have a tenth more health. | From level 2 on | Remove: 100 byte coins");
    me->bc = 99;
    Happened();
    EXPECT_EQ(Press("Info/Assign"), "opens PopupBuyMoreGems: Not enough byte coins") << "that costs 100";
    No();
    me->bc = 1000;
    Happened();
    EXPECT_EQ(Press("Info/Assign"), "opens PopupUI: Remove a perk");
    EXPECT_EQ(Yes(), "sends DPerk PfeT=1, back to PerksUI, waits");
    EXPECT_EQ(Hear(answer("DPerk", false, 1)), "opens BluePopupUI: Oops, waits no more, an error is logged");
    Yes();
    EXPECT_EQ(Hear(answer("DPerk", true, 1)), "perks 0 1 > 0 0, coins 1000 > 900");
    EXPECT_NE(inSlot(), UISpriteStorage::GetPerkSprite(PerksType(1)));
    EXPECT_EQ(Piece("List/Perk 1")->rectangle->alpha, 1);
    EXPECT_EQ(Says("Info/Name"), "Choose a perk");
    EXPECT_EQ(Back(), "back to PlayerInfoUI");
    // At the highest level of a clan removing one is free.
    me->clanId = 7, me->clanMemberRank = ClanMemberRank::Member;
    me->currentClanLevel = me->clanMemberLevel = 10;
    me->ActivatePerk(PerksType(1), true, 1);
    me->bc = 0;
    Happened();
    Press("Perks/Slot 2/Tap");
    EXPECT_EQ(Says("Info/Assign/Text"), "Remove: Free");
    EXPECT_EQ(Press("Info/Assign"), "opens PopupUI: Remove a perk");
    Yes();
    EXPECT_EQ(Hear(answer("DPerk", true, 1)), "perks 0 1 > 0 0, waits no more");
}

TEST_F(PeopleOnTheScreen, APerkIsNewUntilItWasLookedAt) {
    me->xpLevel = 100;
    ConfigData::newPerks = {1, 2};
    Show(Screen::PlayerInfoUI);
    EXPECT_TRUE(IsSeen("PositiveButton/New"));
    Yes();
    EXPECT_TRUE(IsSeen("List/Perk 1/New"));
    Press("List/Perk 1/Tap");
    EXPECT_FALSE(IsSeen("List/Perk 1/New"));
    EXPECT_EQ(Settings::Device().GetString(ConfigData::newPerksKey), "2") << "the device remembers";
    for (int row = 2; !ConfigData::newPerks.empty() && row < 40; row++)
        if (IsSeen(fmt::format("List/Perk {}/New", row))) Press(fmt::format("List/Perk {}/Tap", row));
    Back();
    EXPECT_FALSE(IsSeen("PositiveButton/New"));
}

TEST_F(PeopleOnTheScreen, AFreeSlotIsFoundForAPerkUntilAllAreTaken) {
    me->xpLevel = 100;
    const int slots = PerkData::GetMaxPerkSlotsForLevel(me->xpLevel);
    Show(Screen::PlayerInfoUI);
    EXPECT_THAT(Press(fmt::format("Perks/Slot {}/Tap", slots)), testing::HasSubstr("opens PerksUI"));
    Back();
    Back();
    Back();
    for (int used = 1; used <= slots; used++) {
        me->ActivatePerk(PerksType(used), true, used - 1);
        if (used < slots - 1) continue;
        Show(Screen::PlayerInfoUI);
        Yes();
        Press(fmt::format("List/Perk {}/Tap", slots + 1));
        EXPECT_EQ(IsSeen("Info/Assign"), used < slots) << used;
        Back();
        Back();
        Back();
    }
}

TEST_F(PeopleOnTheScreen, ChangedLooksAreSentOnce) {
    me->accountAge = BrindleTime::Get();
    Show(Screen::PlayerInfoUI);
    EXPECT_EQ(Shows(),
              "Your player | Perks | Close | Gender | Male | Country  | Choose | Skin | Tone 8 | VIP: Off | Become a "
              "VIP | Gems found: 0 / Blocks broken: 0 / Playing for: 0 days | Level 1   0 / 600 | Armour 0   Earth 0   "
              "Air 0   Fire 0   Water 0   Darkness 0   Light 0");
    EXPECT_EQ(Press("Male"), "gender 0 > 1");
    EXPECT_EQ(Press("Female"), "gender 1 > 0");
    Press("Male");
    const auto country = [] { return Piece("Top/Form/COUNTRY/Name")->GetComponent<Label>()->Text(); };
    const std::string before = country();
    me->countryCode = 2;  // chosen on a screen over this one
    Happened();
    EXPECT_NE(country(), before);
    EXPECT_EQ(Back(), "sends PiU Gnd=1 Ctry=2 SCI=7 SCIbo=7, opens OptionsMenuUI");
}

TEST_F(PeopleOnTheScreen, OnlyTheOwnerCanKickAndBanOthers) {
    Arrive("tom");
    const auto offers = [&](const char* id) {
        People::ShowActions(id, "Tom", NetworkPlayers::GetNetworkPlayerData(id));
        Happened();
        return SaysAll();
    };
    EXPECT_EQ(offers("tom"), "Tom | Profile | Add friend | Play cards | Trade | Mute | Report");
    Back();
    OwnTheWorld();
    EXPECT_EQ(offers("tom"),
              "Tom | Profile | Add friend | Play cards | Trade | Kick | Ban | Call here | Mute | Report");
    EXPECT_EQ(Press("Kick"), "sends KPl U=tom, closes");
    offers("tom");
    EXPECT_EQ(Press("Ban"), "sends BPl U=tom, closes");
    offers("tom");
    Press("Mute");
    offers("tom");
    EXPECT_EQ(Press("Unmute"), "closes");
    EXPECT_FALSE(ChatUI::IsMuted("tom"));
    offers("tom");
    EXPECT_EQ(Press("Trade"), "sends Trade TradeCommand=ATr TP=tom, closes");
    offers("tom");
    EXPECT_EQ(Press("Add friend"), "sends Af U=tom, closes");
    Message list("GFLi");
    for (const char* key : {"fIDs", "Fr", "FLs"}) list.Add(key, std::vector<std::string>{"tom"});
    for (const char* key : {"FRs", "FRNs"}) list.Add(key, std::vector<std::string>());
    Hear(list.Add("FPDs0", SimpleBSON::Dump(PlayerData().GetAsBSON()).value()));
    offers("tom");
    EXPECT_EQ(Press("Remove friend"), "opens BluePopupUI: Remove friend");
    Message none("GFLi");  // for the next test
    for (const char* key : {"fIDs", "Fr", "FLs", "FRs", "FRNs"}) none.Add(key, std::vector<std::string>());
    Hear(none);
}

TEST_F(PeopleOnTheScreen, ALateAnswerAboutAnotherPlayerIsNotShown) {
    const std::vector<std::string> clan{"Stone Owls", "OWL", "NEST", "3", "2"},
        familiar{"Momo", std::to_string(int(BlockType::FamiliarBunny1A)), "5 days", "4"};
    const auto hear = [&](const char* who, const char* level, std::vector<std::vector<std::string>> more) {
        std::vector<std::string> values{level, "1", "ModVIP", "3 days", "12", "4"};
        more.emplace_back(6);  // the server's own notes
        for (const auto& part : more) values.insert(values.end(), part.begin(), part.end());
        Hear(Message("QPi").AddIf(*who, "TuID", who).Add(NetStrings::QueryResult, values));
        return SaysAll("Lines");
    };
    People::ShowInfo("ann", "Ann");
    EXPECT_EQ(Happened(), "sends QPi U=ann, opens PlayerInfoLiteUI: Ann");
    Back();
    People::ShowInfo("ben", "Ben");
    Happened();
    EXPECT_EQ(hear("ann", "7", {clan}).find("7"), std::string::npos);
    EXPECT_EQ(hear("", "9", {clan}),  // not all servers repeat the player's id
              "Level: | 9 | Status: | Moderator (VIP) | Playing for: | 3 days | Achievements: | 12 / 149 | Quests "
              "done: | 4 | Clan: | Stone Owls [OWL] | Clan world: | NEST | Clan level: | 3 | Rank: | Member");
    Back();
    People::ShowInfo("cid", "Cid");
    Happened();
    const std::string all = hear("cid", "9", {clan, familiar});
    Run(0.5f);
    EXPECT_LE(Piece("HeaderBG")->rectangle->OnScreen().Top(), Window::Size().y) << "the longest list fits, too";
    const std::string alone = hear("cid", "9", {familiar});
    EXPECT_NE(all.find("Clan: | Stone Owls [OWL]"), std::string::npos);
    const std::string momo = "Familiar: | Momo | Kind: | Level 4 Little Bunny | Its age: | 5 days";
    for (const std::string& each : {all, alone}) EXPECT_NE(each.find(momo), std::string::npos) << each;
    Back();
    People::ShowInfo("me", "Me");
    EXPECT_EQ(Happened(), "opens PlayerInfoLiteUI: Me") << "the client knows all about its own player";
    EXPECT_EQ(Says("Lines/Row 1/Value"), "1");
    Back();
    me->clanId = 7, me->clanMemberRank = ClanMemberRank::Member;
    Happened();
    People::ShowInfo("me", "Me");
    EXPECT_EQ(Happened(), "sends CMDR CD=7, opens PlayerInfoLiteUI: Me") << "except where the clan is at home";
    Hear(Message("CMDR").Add(NetStrings::WorldNameKey, "NEST"));
    EXPECT_NE(SaysAll("Lines").find("Clan world: | NEST"), std::string::npos);
    ClanListUI::ClearAllClanValues();
}

TEST_F(PeopleOnTheScreen, AWorldCanBeTradedWithPlayersOfASufficientLevel) {
    OwnTheWorld();
    Arrive("tom");
    std::string chosen;
    const auto choose = [&] {
        People::SelectForWorldTrade(here + Vector2i{-2, 0}, [&](const std::string& id) { chosen = id; });
        Happened();
        return Press("List/Row 1/Tap");
    };
    EXPECT_EQ(choose(), "opens BluePopupUI: No trade possible");
    EXPECT_THAT(SaysAll(), testing::HasSubstr("The other player needs level 10"));
    Yes();
    PlayerData& tom = *NetworkPlayers::GetNetworkPlayerData("tom");
    tom.xpLevel = tom.experienceLevel = 50;
    EXPECT_EQ(choose(), "closes");
    EXPECT_EQ(chosen, "tom");
    People::SelectForWorldTrade(here + Vector2i{-2, 0}, {});
    Happened();
    controller->player->ResetFunctionalityLocal(here + Vector2i{9, 0}, false);
    EXPECT_EQ(Happened(), "closes") << "too far from the lock";
}

TEST_F(PeopleOnTheScreen, TheOwnerIsListedFirst) {
    OwnTheWorld();
    world->lockWorldDataHelper->playerWhoOwnsLockId = "zoe";
    world->lockWorldDataHelper->playersWhoHaveAccessToLock = {"tom;TOM"};
    for (const char* id : {"ann", "tom", "zoe"}) Arrive(id);
    Arrive("mod", 3, AdminStatus::Moderator);
    Show(Screen::PlayerListsUI);
    Press("Tabs/Tab 1");
    EXPECT_EQ(SaysAll("Body/WorldPlayersTab/List"), "zoe | (Owner) | tom | (Full rights) | mod | (Moderator) | ann");
    PlayerData& mod = *NetworkPlayers::GetNetworkPlayerData("mod");
    mod.adminWantsToGoUndercoverMode = true;
    mod.adminsNameOnUndercoverMode = "guest";
    Arrive("bob");
    Run(5);  // the open list updates itself
    EXPECT_EQ(SaysAll("Body/WorldPlayersTab/List"), "zoe | (Owner) | tom | (Full rights) | guest | ann | bob");
    Back();
    Arrive("dan");
    StaticPlayer::theRealPlayername = "Me";
    Show(Screen::PlayerListsUI);
    EXPECT_EQ(SaysAll("Body/WorldPlayersTab/List"),
              "zoe | (Owner) | tom | (Full rights) | guest | ann | bob | dan | Me");
    EXPECT_EQ(SaysAll("Body/WorldPlayersTab/List/Row 7"), "Me");
    EXPECT_FALSE(IsSeen("Body/WorldPlayersTab/List/Row 7/Tap")) << "there is nothing to do with oneself";
}

TEST_F(PeopleOnTheScreen, EachPieceOfArmourCounts) {
    std::string before;
    for (const BlockType piece : {BlockType::None, BlockType::HatHelmetVisorPWR, BlockType::ShirtArmorChaos}) {
        if (piece != BlockType::None) controller->player->ChangeWearable(piece, false);
        Happened();
        Show(Screen::PlayerInfoUI);
        EXPECT_NE(std::exchange(before, Says("Armor")), Says("Armor")) << NameOf(piece);
        Back();
        Back();
    }
}
