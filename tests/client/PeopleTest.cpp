// The player's own sheet, his perks, and what one may do with others.
#include "client/avatar/remote/NetworkPlayers.h"
#include "features/people/People.h"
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
    EXPECT_EQ(Hear(answer("ADP", true, 1)), "perks 0 > [0 1]");
    EXPECT_EQ(Press("Info/Assign"), "opens PopupUI: Remove a perk");
    EXPECT_EQ(Yes(), "sends DPerk PfeT=1, back to PerksUI, waits");
    EXPECT_EQ(Hear(answer("DPerk", true, 1)), "coins 1000 > 900, perks [0 1] > [0 0], waits no more");
    EXPECT_EQ(Says("Info/Name"), "Choose a perk");
    EXPECT_EQ(Back(), "back to PlayerInfoUI");
}

TEST_F(PeopleOnTheScreen, WhoLooksDifferentTellsItOnce) {
    Show(Screen::PlayerInfoUI);
    EXPECT_EQ(Press("Male"), "gender 0 > 1");
    EXPECT_EQ(Back(), "sends PiU Gnd=1 Ctry=999 SCI=7 SCIbo=7, opens OptionsMenuUI");
}

TEST_F(PeopleOnTheScreen, OthersAreAskedToLeaveByWhoMay) {
    Arrives("tom");
    const auto offers = [&](const char* id) {
        People::ShowActions(id, "Tom", NetworkPlayers::GetNetworkPlayerData(id));
        Happened();
        return SaysAll();
    };
    EXPECT_EQ(offers("tom"), "Tom | Profile | Add friend | Challenge | Trade | Mute | Report");
    Back();
    OwnTheWorld();
    EXPECT_EQ(offers("tom"), "Tom | Profile | Add friend | Challenge | Trade | Kick | Ban | Call here | Mute | Report");
    EXPECT_EQ(Press("Kick"), "sends KPl U='tom', closes");
    offers("tom");
    EXPECT_EQ(Press("Ban"), "sends BPl U='tom', closes");
    offers("tom");
    Press("Mute");
    offers("tom");
    EXPECT_EQ(Press("Unmute"), "closes");
    offers("tom");
    EXPECT_EQ(Press("Add friend"), "sends Af U='tom', closes");
}
