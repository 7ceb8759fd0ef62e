// What players get for coming back and for watching videos: they get it once, and only when the server has granted it.
#include "client/ui/hud/BlockButton.h"
#include "client/ui/inventory/ItemUse.h"
#include "client/ui/mainmenu/MainMenuLogic.h"
#include "client/ui/popups/ShowOverUI.h"
#include "features/rewards/Rewards.h"
#include "model/config/Economy.h"
#include "model/config/Limits.h"
#include "model/config/rules/Consumables.h"
#include "model/config/rules/PlayerRules.h"
#include "model/config/text/TextManager.h"
#include "model/data/RollDailyBonus.h"
#include "model/items/Machines.h"
#include "model/transport/BrindleTime.h"
#include "model/world/CollectableData.h"
#include "tests/client/RoomStage.h"

using enum BlockType;
using testing::AllOf;
using testing::HasSubstr;
using testing::Not;

namespace {
class Rewards : public RoomStage {
protected:
    Rewards() {
        me->gems = 0;
        EnterRoom();
    }

    void OpenWheel(bool isForAll = true) const {
        DailyBonusUI::SetDailyBonusUIValues(isForAll, here);
        ControllerHelper::rootUI->Open(Screen::DailyBonusUI);
        Run(1);
    }
    static void Draw(std::optional<DailyBonusRollId> prize, float seconds) {
        Message answer("RDB");
        if (prize) answer.Add(NetStrings::RolledBonus, std::int32_t(*prize));
        Hear(answer, seconds);
    }
    static void Use(BlockType type) {
        ItemUse::Of(type)->act(type);
        Run(1);
    }
    Vector2i Put(BlockType type) const {
        const Vector2i p = here + Vector2i{1, 0};
        world->SetBlock(None, p);
        world->SetBlock(type, p);
        return p;
    }
    void UseBlock(Vector2i p) const {
        BlockButton::Of(world->GetBlockType(p)).tap(p);
        Run(1);
    }
    static CollectableData Ten(BlockType type) { return CollectableData(type, 10, InventoryKey(type).itemType); }
};
constexpr const char *button = "PositiveButton/PositiveText", *info = "InfoText";
}  // namespace

TEST_F(Rewards, TheWheelTurnsOnceADayAndAgainForAVideo) {
    using enum DailyBonusRollId;
    OpenWheel();
    TapOn("PositiveButton");
    EXPECT_THAT(Sent(), HasSubstr("ID='RDB'"));
    Press(Key::Escape);
    EXPECT_EQ(Top(), Screen::DailyBonusUI) << "it is turning";
    Draw({}, 1.5f);
    EXPECT_EQ(Says("HeaderText"), Text("ERROR"));
    Press(Key::Escape);
    Run(0.7f);
    EXPECT_EQ(Says(button), Text("SPIN")) << "a refused spin costs nothing";

    TapOn("PositiveButton");
    Draw(RegularGems2, 2);
    EXPECT_EQ(me->gems, 0) << "the prize isn't shown yet";
    EXPECT_FALSE(IsSeen("PositiveButton") || IsSeen("NegativeButton"));
    Run(7);
    const int gems = RollDailyBonus::GetRewardAmount(RegularGems2);
    EXPECT_EQ(me->gems, gems);
    EXPECT_THAT(Says(info), HasSubstr(std::to_string(gems)));
    TapOn("PositiveButton");
    EXPECT_EQ(Says(button), Text("WATCH_AD"));

    for (const bool toItsEnd : {false, true}) {
        Sent();
        TapOn("PositiveButton");
        EXPECT_THAT(Sent(), HasSubstr("ID='AdWRq'"));
        WatchVideo(toItsEnd);
        EXPECT_EQ(Says(button), Text(toItsEnd ? "SPIN" : "WATCH_AD"));
    }
    EXPECT_THAT(Sent(), HasSubstr("ID='AdW'"));
    TapOn("PositiveButton");
    EXPECT_THAT(Sent(), AllOf(HasSubstr("ID='RDB'"), HasSubstr("AdSpn=true"))) << "the spin for the video";
    Draw(RegularGems1, 9);
    const int all = gems + RollDailyBonus::GetRewardAmount(RegularGems1);
    EXPECT_EQ(me->gems, all);
    TapOn("PositiveButton");
    EXPECT_EQ(Top(), Screen::GameplayUI);

    OpenWheel();
    EXPECT_FALSE(IsSeen("PositiveButton")) << "that was all for today";
    EXPECT_NE(Says(info), "");
    me->nextNormalDailyBonusClaimTime = BrindleTime::Get();
    Run(0.2f);
    EXPECT_EQ(Says(button), Text("SPIN")) << "a new day has begun while it is open";
    TapOn("PositiveButton");
    Draw(RegularGems1, 0.5f);
    EXPECT_EQ(me->gems, all);
    ControllerHelper::rootUI->Close(Screen::DailyBonusUI);
    Run(9);
    EXPECT_EQ(me->gems, all + RollDailyBonus::GetRewardAmount(RegularGems1)) << "closing it doesn't lose the prize";
    OpenWheel();
    EXPECT_EQ(Says(button), Text("WATCH_AD")) << "and tomorrow's video is there again";
    CloseAll();

    OpenWheel(false);
    TapOn("PositiveButton");
    Draw(VipGems1, 9);
    TapOn("PositiveButton");
    EXPECT_EQ(Top(), Screen::GameplayUI);
    OpenWheel(false);
    EXPECT_FALSE(IsSeen("PositiveButton")) << "the wheel for VIPs has no video";
}

TEST_F(Rewards, APrizeDoesNotChangeWithTheMonth) {
    BrindleTime::SetTimeOffset(DateTime::FromDate(2027, 1, 31, 23, 59, 58), 0, 0);
    OpenWheel();
    TapOn("PositiveButton");
    Draw(DailyBonusRollId::RegularItem5, 1);
    BrindleTime::SetTimeOffset(DateTime::FromDate(2027, 2, 1), 0, 0);
    Run(9);
    EXPECT_EQ(me->GetCount(InventoryKey(WeaponSpartanSword)), 1) << "the server has given January's";
    EXPECT_THAT(Says(info), HasSubstr(TextManager::GetBlockTypeName(WeaponSpartanSword)));
    BrindleTime::SetTimeOffset(DateTime::UtcNow(), 0, 0);
}

TEST_F(Rewards, TheWheelNeedsRoomInTheInventory) {
    me->inventorySlots = 0;
    OpenWheel();
    Sent();
    TapOn("PositiveButton");
    EXPECT_EQ(Says("HeaderText"), Text("INVENTORY_FULL"));
    EXPECT_THAT(Sent(), Not(HasSubstr("RDB")));
}

TEST_F(Rewards, AChestTakesAKeyOrGemsOnceItIsOpen) {
    constexpr BlockType chest = ConsumableTreasureChestBronze, key = ConsumableTreasureKeyBronze;
    me->AddItemToInventory(InventoryKey(chest), 3);
    Use(chest);
    ASSERT_EQ(Top(), Screen::TreasureChestUI);
    EXPECT_FALSE(IsAwake("Ways/Key"));
    TapOn("Ways/Gems");
    EXPECT_EQ(Top(), Screen::PopupBuyMoreGems);
    CloseAll();
    me->gems = 1500;
    me->AddItemToInventory(InventoryKey(key), 1);
    const int price = ConfigData::GetOpenTreasureGemPrice(chest);
    for (const bool withKey : {true, false}) {
        Use(chest);
        const char* way = withKey ? "Ways/Key" : "Ways/Gems";
        Changes();
        TapOn(way);
        TapOn("NegativeButton");
        EXPECT_THAT(Sent(), Not(HasSubstr("OpenTreasure")));
        TapOn(way);
        TapOn("PositiveButton");
        EXPECT_THAT(Sent(), HasSubstr(withKey ? "ID='OpenTreasure' rI=true" : "ID='OpenTreasure' IK"));
        EXPECT_FALSE(IsSeen("Ways"));
        Hear(Message("OpenTreasure").Add("S", false), 0.7f);
        EXPECT_EQ(Changes(), "");
        Press(Key::Escape);
        Run(0.7f);
        ASSERT_TRUE(IsSeen("Ways"));
        TapOn(way);
        TapOn("PositiveButton");
        Sent();
        Hear(Message("OpenTreasure")
                 .Add("S", true)
                 .Add(InventoryKey(chest))
                 .AddIf(withKey, NetStrings::removeItem, true)
                 .Add(NetStrings::CollectableData, Ten(Torch).GetAsBSON()),
             1);
        EXPECT_EQ(Changes(), withKey ? "ConsumableTreasureChestBronze 3 > 2, ConsumableTreasureKeyBronze 1 > 0, "
                                       "Torch 0 > 10"
                                     : fmt::format("gems 1500 > {}, ConsumableTreasureChestBronze 2 > 1, Torch 10 > 20",
                                                   1500 - price));
        EXPECT_EQ(Top(), Screen::OpenItemPackUI);
        ControllerHelper::rootUI->Close(Screen::OpenItemPackUI);
        Run(1);
        EXPECT_EQ(Top(), Screen::GameplayUI) << "it is open now";
    }
    me->AddItemToInventory(InventoryKey(key), 1);
    me->AddItemToInventory(InventoryKey(ConsumableTreasureChestGolden), 2);
    me->AddItemToInventory(InventoryKey(chest), 1);
    me->inventorySlots = std::int16_t(me->inventory.Slots().size());
    Use(chest);
    TapOn("Ways/Key");
    TapOn("PositiveButton");
    EXPECT_THAT(Sent(), HasSubstr("OpenTreasure")) << "the last key frees its slot";
    CloseAll();
    Use(ConsumableTreasureChestGolden);
    Changes();
    Hear(Message("OpenTreasure")
             .Add("S", true)
             .Add(InventoryKey(chest))
             .Add(NetStrings::removeItem, true)
             .Add(NetStrings::CollectableData, Ten(Torch).GetAsBSON()),
         1);
    EXPECT_EQ(Changes(), "ConsumableTreasureChestBronze 2 > 1, ConsumableTreasureKeyBronze 1 > 0, Torch 20 > 30");
}

TEST_F(Rewards, PresentsAndPouchesGiveWhatTheyHold) {
    me->AddItemToInventory(InventoryKey(ConsumableXmasPresent), 2);
    me->AddItemToInventory(InventoryKey(ConsumableGemPouchBronze), 2);
    Changes();
    for (const char* id : {"OpenPresent", "OpenTreasure"}) {
        Hear(Message(id).Add("S", false), 0.7f);
        EXPECT_EQ(Says("HeaderText"), Text("ERROR"));
        EXPECT_EQ(Changes(), "");
        CloseAll();
    }
    Hear(Message("OpenPresent")
             .Add("S", true)
             .Add(InventoryKey(ConsumableXmasPresent))
             .Add(NetStrings::CollectableData, Ten(Torch).GetAsBSON()),
         0.7f);
    EXPECT_EQ(Changes(), "ConsumableXmasPresent 2 > 1, Torch 0 > 10");
    EXPECT_EQ(Top(), Screen::OpenItemPackUI);
    CloseAll();
    Hear(Message("OpenTreasure").Add("S", true).Add(InventoryKey(ConsumableGemPouchBronze)), 0.7f);
    EXPECT_EQ(Changes(), "gems 0 > 200, ConsumableGemPouchBronze 2 > 1");
    EXPECT_EQ(Top(), Screen::GenericClaimPopupUI);
}

// Friends see the player in the shop during a video, and in the world again afterwards, however it ended.
TEST_F(Rewards, TheTelevisionPaysItsViewersAndItsOwner) {
    const Vector2i p = Put(AdTV);
    const auto television = As<IAdUnit>(world->GetWorldItemData(p));
    const std::string back = "'TEST'";
    UseBlock(p);
    ASSERT_EQ(Top(), Screen::AdOfferPopupUI);
    TapOn("NegativeButton");
    EXPECT_THAT(Sent(), AllOf(HasSubstr(back), Not(HasSubstr("AdWRq"))));
    UseBlock(p);
    Press(Key::Escape);
    EXPECT_THAT(Sent(), AllOf(HasSubstr(back), Not(HasSubstr("AdWRq")))) << "the back key means no";
    for (const bool toItsEnd : {false, true}) {
        UseBlock(p);
        TapOn("PositiveButton");
        EXPECT_THAT(Sent(), AllOf(HasSubstr("'#shop'"), HasSubstr("AdWRq")));
        WatchVideo(toItsEnd);
        EXPECT_EQ(me->dailyAdTVAdsWatched, int(toItsEnd));
        EXPECT_THAT(Sent(), toItsEnd ? HasSubstr("ID='AdWFromU'") : HasSubstr(back));
        CloseAll();
    }
    Changes();
    for (const bool isGranted : {false, true}) {
        Hear(Message("AdWFromU").Add("S", isGranted), 0.7f);
        EXPECT_EQ(Changes(), isGranted ? fmt::format("gems 0 > {}", ConfigData::adTVAdWatchRewardInGems) : "");
        EXPECT_THAT(Sent(), HasSubstr(back));
    }
    CloseAll();
    me->dailyAdTVAdsWatched = ConfigData::maxDailyAdTVAds;
    for (const bool isNextDay : {false, true}) {
        me->nextDailyAdsRefreshTime = BrindleTime::Get().AddDays(isNextDay ? -1 : 1);
        UseBlock(p);
        EXPECT_EQ(Says("HeaderText"), Text(isNextDay ? "FREE_GEMS" : "OUT_OF_ADS"));
        CloseAll();
    }

    television->amount = 30;  // others have watched, and nobody has locked this world
    Sent();
    UseBlock(p);
    EXPECT_THAT(Sent(), HasSubstr("ID='AdUC'"));
    Changes();
    Hear(Message("AdUC").Add(p).Add(NetStrings::GemAmount, 30));
    EXPECT_EQ(Changes(), fmt::format("gems {} > {}", me->gems - 30, me->gems));
    Hear(Message("AdUC").Add(p).Add(NetStrings::GemAmount, 0));
    EXPECT_EQ(Changes(), "");
}

TEST_F(Rewards, EachLevelHasItsOwnCardAndItsOwnGems) {
    me->xpLevel = 4, me->lastLevelClaim = 1;
    const int before = me->gems;
    int gems = 0;
    ControllerHelper::rootUI->Open(Screen::LevelUpUI);
    for (int level = 2; level <= 4; level++) {
        Run(2);
        ASSERT_EQ(Top(), Screen::LevelUpUI);
        EXPECT_EQ(Says("Level/LevelLabel"), std::to_string(level));
        EXPECT_EQ(me->gems, before + (gems += ConfigData::GetXPLevelGemReward(level)));
        EXPECT_THAT(Sent(), HasSubstr("ID='XPCl'"));
        TapOn("PositiveButton");
    }
    Run(1);
    EXPECT_EQ(Top(), Screen::PlayerInfoUI);
    CloseAll();
    ControllerHelper::rootUI->Open(Screen::LevelUpUI);
    Run(1);
    EXPECT_EQ(me->gems, before + gems) << "nothing is left to claim";
    EXPECT_THAT(Sent(), Not(HasSubstr("XPCl")));
    TapOn("PositiveButton");
    Run(1);
    EXPECT_EQ(Top(), Screen::PlayerInfoUI);
    CloseAll();

    // Levels of a clan or of its member claim nothing. The player's own level waits for its card.
    me->clanId = 5, me->clanMemberRank = ClanMemberRank::Member;
    me->currentClanLevel = 4, me->clanMemberLevel = 2;
    me->xpLevel = 5;
    const std::pair<LevelUpUI::LevelUpType, const char*> cards[] = {{LevelUpUI::LevelUpType::ClanLevel, "4"},
                                                                    {LevelUpUI::LevelUpType::ClanReputationLevel, "2"},
                                                                    {LevelUpUI::LevelUpType::PlayerLevel, "5"}};
    for (const auto& [type, level] : cards) {
        if (type != LevelUpUI::LevelUpType::PlayerLevel) LevelUpUI::SetLevelUpUIValues(type, 0);
        Sent();
        ControllerHelper::rootUI->Open(Screen::LevelUpUI);
        Run(1);
        EXPECT_EQ(Says("Level/LevelLabel"), level);
        EXPECT_EQ(Sent().find("XPCl") != std::string::npos, type == LevelUpUI::LevelUpType::PlayerLevel);
        TapOn("PositiveButton");
        Run(1);
        CloseAll();
    }
}

TEST_F(Rewards, AGiftMustBeUnwrapped) {
    for (int i = 0; i < 2; i++) {
        FreePrizeClaimPopupUI::Show(
            {.item = InventoryKey(Torch), .amount = 10, .topic = "Gift", .description = "Nice"});
        Run(1);
        ASSERT_EQ(Top(), Screen::FreePrizeClaimPopupUI);
        EXPECT_FALSE(IsSeen("ActionButton") || IsSeen("Prize/ItemSlot"));
        EXPECT_EQ(Piece("Prize/Wrapping")->LocalScale().x, 1);
        Shown().OnMisclick();
        Run(1);
        EXPECT_EQ(Says("BodyText"), Text("TAP_TO_UNWRAP"));
        i ? Press(Key::Escape) : TapOn("Prize/Wrapping");
        Run(1);
        EXPECT_TRUE(IsSeen("ActionButton") && IsSeen("Prize/ItemSlot"));
        EXPECT_EQ(Says("BodyText"), "Nice");
        TapOn("Prize/ItemSlot");
        EXPECT_TRUE(ShowOverUI::IsVisible()) << "it says what it is";
        TapOn("ActionButton");
        EXPECT_EQ(Top(), Screen::GameplayUI);
        EXPECT_FALSE(ShowOverUI::IsVisible());
    }
}

TEST_F(Rewards, ACagedSoulIsReleasedForAVideo) {
    StaticPlayer::currentWorldRandomEvents = {WorldRandomEventType::HalloweenSpirits};
    StaticPlayer::currentWorldRandomEventEndTimes = {BrindleTime::Get().AddDays(1)};
    world->worldRandomEventData.push_back({});
    const Vector2i p = Put(SpiritCage);
    for (const char* answer : {"no", "left", "watched"}) {
        SCOPED_TRACE(answer);
        UseBlock(p);
        ASSERT_EQ(Top(), Screen::GenericClaimPopupUI);
        Sent();
        TapOn(*answer == 'n' ? "NegativeButton" : "PositiveButton");
        if (*answer != 'n') WatchVideo(*answer == 'w');
        EXPECT_EQ(Sent().find("ID='AdWForCustomReward'") != std::string::npos, *answer == 'w');
        EXPECT_EQ(me->dailyAdsWatched, *answer == 'w');
        CloseAll();
    }
    const auto slots = std::exchange(me->inventorySlots, std::int16_t(0));
    for (const bool isFull : {false, true}) {
        if (!isFull) me->inventorySlots = slots;
        UseBlock(p);
        Sent();
        isFull ? TapOn("PositiveButton") : Press(Key::Escape);
        EXPECT_THAT(Sent(), Not(HasSubstr("AdWRq")));
        CloseAll();
        me->inventorySlots = 0;
    }
    me->inventorySlots = slots;
    Changes();
    Hear(Message("AdWForCustomReward").Add(NetStrings::ErrorReason, "none left"), 0.7f);
    EXPECT_EQ(Changes(), "");
    Hear(Message("AdWForCustomReward").Add(NetStrings::CollectableData, Ten(CollectableLostSoulHalloween).GetAsBSON()),
         0.7f);
    EXPECT_EQ(Changes(), "CollectableLostSoulHalloween 0 > 10");
    CloseAll();
    me->dailyAdsWatched = ConfigData::maxDailyAds;
    me->nextDailyAdsRefreshTime = BrindleTime::Get().AddDays(1);
    UseBlock(p);
    EXPECT_EQ(Says("HeaderText"), Text("OUT_OF_ADS"));
}

TEST_F(Rewards, DailyGemsAreShownBeforeWorldsCanBeEntered) {
    const struct {
        const char* id;
        int gems;
    } cases[] = {{"DailyBonusGiveAway", RollDailyBonus::giveAwayGems}, {"CGemB", 150}};
    for (const auto& [id, gems] : cases) {
        SCOPED_TRACE(id);
        const int before = me->gems;
        Hear(Message(id).Add("S", false), 0.7f);
        EXPECT_EQ(me->gems, before);
        EXPECT_EQ(Top(), Screen::GameplayUI);
        Hear(Message(id).Add("S", true).Add(NetStrings::GemAmount, gems), 0.7f);
        EXPECT_EQ(me->gems, before + gems);
        ASSERT_EQ(Top(), Screen::SimpleBluePopupUI);
        TapOn("ActionButton");
        Run(2);
        EXPECT_EQ(Top(), Screen::GameplayUI);
        EXPECT_TRUE(MainMenuLogic::allowWorldJoin);
    }
}
