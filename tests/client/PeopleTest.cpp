// The player's own sheet, his perks, and what one may do with others.
#include "client/avatar/remote/NetworkPlayers.h"
#include "features/people/People.h"
#include "model/items/Locks.h"
#include "model/player/PerkData.h"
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
    EXPECT_EQ(Press("Info/Assign"), "opens PopupUI: A new perk");
    EXPECT_EQ(No(), "back to PerksUI");
    Press("Info/Assign");
    EXPECT_EQ(Yes(), "sends APerk PfeT=1 Idx=1, back to PerksUI");
    const auto answer = [](const char* id, bool isDone, int index) {
        return Message(id).Add("S", isDone).Add("U", "me").Add("PfeT", 1).Add(NetStrings::IndexKey, index);
    };
    EXPECT_EQ(Hear(answer("ADP", true, 1)), "perks - > 0 1");
    me->bc = 99;
    Happened();
    EXPECT_EQ(Press("Info/Assign"), "opens BluePopupUI: Not enough byte coins") << "that costs 100";
    No();
    me->bc = 1000;
    Happened();
    EXPECT_EQ(Press("Info/Assign"), "opens PopupUI: Remove a perk");
    EXPECT_EQ(Yes(), "sends DPerk PfeT=1, back to PerksUI, waits");
    EXPECT_EQ(Hear(answer("DPerk", true, 1)), "perks 0 1 > 0 0, coins 1000 > 900, waits no more");
    EXPECT_EQ(Says("Info/Name"), "Choose a perk");
    EXPECT_EQ(Back(), "back to PlayerInfoUI");
}

TEST_F(PeopleOnTheScreen, APerkIsNewUntilItWasLookedAt) {
    me->xpLevel = 100;
    ConfigData::newPerks = {1};
    Show(Screen::PlayerInfoUI);
    EXPECT_TRUE(IsSeen("PositiveButton/New"));
    Yes();
    EXPECT_TRUE(IsSeen("List/Perk 1/New"));
    Press("List/Perk 1/Tap");
    EXPECT_FALSE(IsSeen("List/Perk 1/New"));
    Back();
    EXPECT_FALSE(IsSeen("PositiveButton/New"));
}

TEST_F(PeopleOnTheScreen, WhoLooksDifferentTellsItOnce) {
    Show(Screen::PlayerInfoUI);
    EXPECT_EQ(Press("Male"), "gender 0 > 1");
    EXPECT_EQ(Back(), "sends PiU Gnd=1 Ctry=999 SCI=7 SCIbo=7, opens OptionsMenuUI");
}

TEST_F(PeopleOnTheScreen, OthersAreAskedToLeaveByWhoMay) {
    Arrive("tom");
    const auto offers = [&](const char* id) {
        People::ShowActions(id, "Tom", NetworkPlayers::GetNetworkPlayerData(id));
        Happened();
        return SaysAll();
    };
    EXPECT_EQ(offers("tom"), "Tom | Profile | Add friend | Challenge | Trade | Mute | Report");
    Back();
    OwnTheWorld();
    EXPECT_EQ(offers("tom"), "Tom | Profile | Add friend | Challenge | Trade | Kick | Ban | Call here | Mute | Report");
    EXPECT_EQ(Press("Kick"), "sends KPl U=tom, closes");
    offers("tom");
    EXPECT_EQ(Press("Ban"), "sends BPl U=tom, closes");
    offers("tom");
    Press("Mute");
    offers("tom");
    EXPECT_EQ(Press("Unmute"), "closes");
    offers("tom");
    EXPECT_EQ(Press("Add friend"), "sends Af U=tom, closes");
}

TEST_F(PeopleOnTheScreen, OneReadsAboutWhoWasAskedForLast) {
    const auto values = [](const char* level) {
        return std::vector<std::string>{level, "1", "ModVIP", "3 days", "12", "4", "Stone Owls", "OWL", "NEST",
                                        "3",   "2", "",       "",       "",   "",  "",           ""};
    };
    const auto hear = [&](const char* who, const char* level) {
        Hear(Message("QPi").Add("TuID", who).Add(NetStrings::QueryResult, values(level)));
        return SaysAll("Lines");
    };
    People::ShowInfo("ann", "Ann");
    EXPECT_EQ(Happened(), "sends QPi U=ann, opens PlayerInfoLiteUI: Ann");
    Back();
    People::ShowInfo("ben", "Ben");
    Happened();
    EXPECT_EQ(hear("ann", "7").find("7"), std::string::npos);
    EXPECT_EQ(hear("ben", "9"),
              "Level: | 9 | Status: | Moderator (VIP) | Playing for: | 3 days | Achievements: | 12 / 149 | Quests "
              "done: | 4 | Clan: | Stone Owls [OWL] | Clan's world: | NEST | Clan's level: | 3 | Rank: | Member");
    Back();
    People::ShowInfo("me", "Me");
    EXPECT_EQ(Happened(), "opens PlayerInfoLiteUI: Me") << "of himself he knows it all";
    EXPECT_EQ(Says("Lines/Row 1/Value"), "1");
}

TEST_F(PeopleOnTheScreen, AWorldIsTradedWithWhoIsHereAndOldEnough) {
    OwnTheWorld();
    Arrive("tom");
    std::string chosen;
    const auto choose = [&] {
        People::SelectForWorldTrade(here + Vector2i{-2, 0}, [&](const std::string& id) { chosen = id; });
        Happened();
        return Press("List/Row 1/Tap");
    };
    EXPECT_EQ(choose(), "opens BluePopupUI: No trade possible");
    Yes();
    PlayerData& tom = *NetworkPlayers::GetNetworkPlayerData("tom");
    tom.xpLevel = tom.experienceLevel = 50;
    EXPECT_EQ(choose(), "closes");
    EXPECT_EQ(chosen, "tom");
}

TEST_F(PeopleOnTheScreen, TheOwnerStandsFirstAmongThosePresent) {
    OwnTheWorld();
    world->lockWorldDataHelper->playerWhoOwnsLockId = "zoe";
    world->lockWorldDataHelper->playersWhoHaveAccessToLock = {"tom;TOM"};
    for (const char* id : {"ann", "tom", "zoe"}) Arrive(id);
    Arrive("mod", 3, AdminStatus::Moderator);
    Show(Screen::PlayerListsUI);
    Press("Tabs/Tab 1");
    EXPECT_EQ(SaysAll("Body/WorldPlayersTab/List"), "zoe | (Owner) | tom | (Full rights) | mod | (Moderator) | ann");
}
