// Temporary events in a world: the player who catches a creature or a swarm gets the prize, others see it, and a hunt
// rewards everybody.
#include "client/avatar/Strike.h"
#include "client/services/ads/NimbusAdsManager.h"
#include "client/ui/widgets/Banner.h"
#include "features/events/Events.h"
#include "model/config/text/TextManager.h"
#include "model/transport/BrindleTime.h"
#include "tests/client/RoomStage.h"

using testing::HasSubstr;

namespace {
class CreatureHunts : public RoomStage {
protected:
    using Event = WorldRandomEventType;
    const std::int32_t rose = InventoryKey::InventoryKeyToInt(InventoryKey(BlockType::Rose)),
                       torch = InventoryKey::InventoryKeyToInt(InventoryKey(BlockType::Torch));

    CreatureHunts() {
        EnterRoom();
        for (int event = int(Event::StPatricks); event < int(Event::END_OF_THE_ENUM);
             event++) {  // like the server's worlds
            world->worldRandomEventData.emplace_back();
            world->worldRandomEventData.back().eventType = Event(event);
        }
        Arrive("ben");
        Changes();
    }
    ~CreatureHunts() override {
        if (ControllerHelper::rootUI) CloseAll();  // unless the world has already ended
    }
    static Message News(Event event) { return Message("WREU").Add(NetStrings::WorldRandomEventType, event); }
    static Message End(Event event, std::vector<std::int32_t> prizes = {}) {
        return News(event)
            .Add(NetStrings::WorldRandomEventStartStop, false)
            .AddIf(!prizes.empty(), NetStrings::WorldRandomEventEndResult, prizes);
    }
    static void Begin(Event event) { Hear(News(event).Add(NetStrings::WorldRandomEventStartStop, true)); }
    // Next to the avatar. Players who arrive later are only told where it first appeared.
    void Appear(Event event, int secondsAgo = 0) const {
        const Vector2i at = here + Vector2i{1, 0};
        const std::int64_t since = BrindleTime::Get().AddSeconds(-secondsAgo).ticks;
        if (secondsAgo == 0) Begin(event);
        Message place = News(event);
        if (event == Event::HalloweenSpirits)
            place.Add(NetStrings::WorldRandomEventValueUpdate, std::vector{at, at + Vector2i{1, 0}})
                .Add(NetStrings::Timestamp, since);
        else
            place.Add(at).Add(NetStrings::Direction, 1).Add(NetStrings::WorldRandomEventValueUpdate, since);
        Hear(place);
    }
};
}  // namespace

TEST_F(CreatureHunts, ACreatureIsHitAndOneCatcherGetsThePrize) {
    const std::pair<Event, const char*> creatures[] = {
        {Event::HalloweenSpirits, "HSpi"},  {Event::XmasSnowflakes, "HitXSf"}, {Event::ValentinesDay, "HitVHrt"},
        {Event::ChineseNewYear, "HitCnYL"}, {Event::EasterEggHunt, "HitEEgg"}, {Event::SuperHero, "HitBP"}};
    for (const auto& [event, blow] : creatures) {
        SCOPED_TRACE(blow);
        Appear(event);
        ASSERT_TRUE(Spirit::current);
        EXPECT_EQ(world->GetRunningWorldRandomEventType(), event);
        const Vector2 place = Spirit::current->node->Position().XY();
        Sent();
        EXPECT_TRUE(StrikeSomebody({.aimed = Spirit::current->GetCurrentMapPoint(), .touch = place}));
        const std::string sent = Sent();
        EXPECT_THAT(sent, HasSubstr(fmt::format("ID='{}'", blow)));
        EXPECT_EQ(sent.find("ID='H"), sent.rfind("ID='H")) << "only one hit is sent";
        EXPECT_FALSE(StrikeSomebody({.aimed = here + Vector2i{9, 0}, .touch = place + Vector2{3, 0}}));

        // Somebody else has caught it.
        Hear(End(event, {rose, 1}).Add("TID", "ben"));
        EXPECT_FALSE(Spirit::current);
        EXPECT_EQ(world->GetRunningWorldRandomEventType(), Event::None);
        EXPECT_EQ(world->currentActiveEvent, Event::None);
        EXPECT_EQ(Changes(), "");
        EXPECT_EQ(Top(), Screen::GameplayUI);

        Appear(event, 20);
        EXPECT_EQ(world->GetRunningWorldRandomEventType(), event);
        ASSERT_TRUE(Spirit::current);
        EXPECT_EQ(Spirit::current->GetCurrentMapPoint() == here + Vector2i(1, 0), event == Event::EasterEggHunt)
            << "all except eggs have moved in the meantime";
        Hear(End(event, {rose, 1}).Add("TID", "me"), 1);
        EXPECT_FALSE(Spirit::current);
        EXPECT_EQ(Changes(), "Rose 0 > 1");
        ASSERT_EQ(Top(), Screen::GenericClaimPopupUI);
        CloseAll();

        Appear(event);
        Hear(End(event, {rose, 0}).Add("TID", "me"), 1);
        EXPECT_EQ(Changes(), "") << "there was no room";
        EXPECT_EQ(Top(), Screen::BluePopupUI);
        CloseAll();
        me->RemoveItemsFromInventory(InventoryKey(BlockType::Rose));
        Changes();
    }
}

// Players who arrive later see it in the same place as others. The next path continues from there.
TEST_F(CreatureHunts, ASpiritFliesAlongItsPaths) {
    const Vector2i start = here + Vector2i{-5, 2}, far = here + Vector2i{8, 2};
    const auto tell = [](const std::vector<Vector2i>& path, double secondsAgo) {
        Hear(News(Event::HalloweenSpirits)
                 .Add(NetStrings::WorldRandomEventValueUpdate, path)
                 .Add(NetStrings::Timestamp, BrindleTime::Get().AddSeconds(-secondsAgo).ticks));
    };
    tell({start, far}, 3);
    ASSERT_TRUE(Spirit::current);
    const Spirit* spirit = Spirit::current;
    EXPECT_GT(spirit->GetCurrentMapPoint().x, start.x);
    tell({far, start}, 0);
    EXPECT_EQ(Spirit::current.Get(), spirit) << "there is only one spirit";
    BrindleTime::SetTimeOffset(BrindleTime::Get().AddSeconds(60), 0, 0);
    Run(0.1f);
    EXPECT_EQ(spirit->GetCurrentMapPoint().x, start.x) << "it has returned";
    BrindleTime::SetTimeOffset(DateTime::UtcNow(), 0, 0);
    Appear(Event::EasterEggHunt);
    EXPECT_EQ(Spirit::current->worldRandomEventType, Event::EasterEggHunt) << "there is only one creature at a time";
    Run(0.1f);
    int creatures = 0;
    for (const auto& node : controller->node->Children()) creatures += node->name == "EventCreature";
    EXPECT_EQ(creatures, 1);
    Hear(End(Event::XmasSnowflakes));
    EXPECT_TRUE(Spirit::current) << "a different event has ended";
    // A tap next to it isn't a hit.
    Sent();
    const Vector2 place = Spirit::current->node->Position().XY();
    EXPECT_FALSE(StrikeSomebody({.aimed = Spirit::current->GetCurrentMapPoint(), .touch = place + Vector2{0.5f, 0}}));
    EXPECT_THAT(Sent(), testing::Not(HasSubstr("HitEEgg")));
}

TEST_F(CreatureHunts, ACaughtSwarmGivesAsMuchAsFits) {
    const struct {
        const char *who, *changes;
        std::vector<std::int32_t> caught;
        Screen top;
    } cases[] = {{"ben", "", {rose, 1}, Screen::GameplayUI},
                 {"", "", {}, Screen::GameplayUI},
                 {"me", "XP 0 > 50, Rose 0 > 1", {rose, 1}, Screen::GenericClaimPopupUI},
                 {"me", "XP 50 > 100, Rose 1 > 2, Torch 0 > 1", {rose, 1, torch, 1}, Screen::GenericClaimPopupUI},
                 {"me", "XP 100 > 150, Torch 1 > 2", {rose, 0, torch, 1}, Screen::GenericClaimPopupUI},
                 {"me", "XP 150 > 200", {rose, 0}, Screen::BluePopupUI}};
    for (const auto& [who, changes, caught, top] : cases) {
        SCOPED_TRACE(changes);
        Begin(Event::ButterflyEvent);
        EXPECT_EQ(world->GetRunningWorldRandomEventType(), Event::ButterflyEvent);
        Message end = End(Event::ButterflyEvent, caught).Add("XP", 50);
        Hear(end.AddIf(*who, "TID", who), 1);
        EXPECT_EQ(world->GetRunningWorldRandomEventType(), Event::None);
        EXPECT_EQ(Changes(), changes);
        EXPECT_EQ(Top(), top);
        CloseAll();
    }
}

TEST_F(CreatureHunts, AHuntRewardsEverybodyAndOneMoreForAVideo) {
    for (const Event event : {Event::StPatricks, Event::Summer}) {
        SCOPED_TRACE(int(event));
        Begin(event);
        EXPECT_TRUE(Banner::Current() && Banner::Current()->IsShown());
        Run(6);
        EXPECT_FALSE(Banner::Current()->IsShown());
        Hear(End(event, {rose, 3, 3}), 1);
        EXPECT_EQ(Changes(), "Rose 0 > 3");
        ASSERT_EQ(Top(), Screen::WorldRandomEventRewardClaimUI);
        EXPECT_TRUE(IsSeen("AdButton"));
        Sent();
        const int slots = std::exchange(me->inventorySlots, std::int16_t(0));
        TapOn("AdButton");
        EXPECT_THAT(Sent(), testing::Not(HasSubstr("ID='AdWRq'"))) << "now there is no room";
        TapOn("PositiveButton");
        me->inventorySlots = std::int16_t(slots);
        TapOn("AdButton");
        EXPECT_FALSE(IsSeen("AdButton")) << "only once";
        EXPECT_THAT(Sent(), HasSubstr("ID='AdWRq'"));
        EXPECT_EQ(Changes(), "") << "only after the video";
        Hear(Message("AdWRq"));
        for (int i = 0; i < 60 && NimbusAdsManager::isWatchingAd; i++) Run(1);
        EXPECT_THAT(Sent(), HasSubstr("AdWForEventPrize"));
        Run(2);
        EXPECT_THAT(Reads("Reward"), HasSubstr("4"));
        TapOn("ActionButton");
        EXPECT_EQ(Top(), Screen::GameplayUI);
        Hear(Message("WREU").Add("AdWForEventPrize",
                                 *SimpleBSON::Dump(Message("").Add("ik", rose).Add("amount", 1).Document())));
        EXPECT_EQ(Changes(), "Rose 3 > 4");

        Begin(event);
        Run(6);
        Hear(End(event, {rose, 0, 0}), 1);
        EXPECT_EQ(Changes(), "");
        EXPECT_EQ(Top(), Screen::GameplayUI);
        EXPECT_TRUE(Banner::Current()->IsShown()) << "the hunt has failed";
        Run(6);
        Hear(End(event, {rose, 0, 3}), 1);
        ASSERT_EQ(Top(), Screen::WorldRandomEventRewardClaimUI);
        EXPECT_TRUE(IsSeen("AdditionalInfoText")) << "there was no room";
        EXPECT_FALSE(IsSeen("AdButton"));
        CloseAll();
        me->RemoveItemsFromInventory(InventoryKey(BlockType::Rose), 4);
        Changes();
    }
}

// Whatever their target is.
TEST_F(CreatureHunts, OthersHitsAreVisible) {
    Appear(Event::EasterEggHunt);
    const Player& ben = *NetworkPlayers::Find("ben")->playerScript;
    for (const char* blow : {"HitEEgg", "HAI"}) {
        Run(1);
        EXPECT_NE(ben.GetCurrentAnimation(), AnimationNames::Hit);
        Hear(Message(blow).Add("U", "ben").Add(here + Vector2i{4, 0}));
        EXPECT_EQ(ben.GetCurrentAnimation(), AnimationNames::Hit) << blow;
    }
}

TEST_F(CreatureHunts, AVideoEndsWithItsWorld) {
    Begin(Event::Summer);
    Hear(End(Event::Summer, {rose, 3, 3}), 1);
    TapOn("AdButton");
    Hear(Message("AdWRq"));
    ASSERT_TRUE(NimbusAdsManager::isWatchingAd);
    Leave();
    EXPECT_FALSE(NimbusAdsManager::isWatchingAd);
}
