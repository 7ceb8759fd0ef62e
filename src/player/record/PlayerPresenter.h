// What a player's record tells screens, avatar and analytics, at the step where it happens. A server keeps the
// defaults; the client puts its own in place.
#pragma once
#include <array>
#include <cstdint>
#include <string>

#include "base/Vectors.h"
#include "world/model/BlockType.h"

class DailyQuest;
enum class LimitedOfferType : std::int32_t;
enum class WorldRandomEventType : std::int32_t;

class PlayerPresenter {
public:
    virtual ~PlayerPresenter() = default;

    // --- Avatar
    virtual void ShowDeathCounter(int /*deaths*/) {}
    virtual void WaitToDoLevelUpEffects(int /*newLevel*/) {}
    virtual void UpdateWorldLightingByCollectable(BlockType /*crystal*/) {}

    // --- Heads-up display
    virtual void UpdateXPProgressBar(bool /*doHighlight*/) {}
    virtual void UpdateOptionsButtonImage(bool /*showLevelUp*/) {}
    virtual bool IsWorldRandomEventActive(WorldRandomEventType) { return true; }  // by the main menu, or the world
    virtual bool IsEventActiveInWorld(WorldRandomEventType) { return false; }

    // --- Runs in special worlds
    virtual void ShowResultsUI(bool /*failure*/, const std::string& /*extraInfo*/) {}
    virtual void UpdateRaceResults() {}
    struct NameTag {
        std::string name, clanTag;
    };
    virtual NameTag GetNameTag(const std::string& /*otherPlayerId*/) { return {}; }
    virtual Vector2i GetOtherPlayerMapPoint(const std::string& /*playerId*/) { return {}; }

    // --- Clan screen: it knows the clan's experience
    virtual int GetClanXP() { return 0; }
    virtual void AddClanXP(int /*amount*/) {}
    virtual void ShowClanNotificationIconIfRequired() {}
    virtual void ClearAllClanValues() {}

    // --- Card and shop screens
    virtual void ShowCardDustGained(int /*amount*/) {}
    virtual bool HasTitleTextGraphic(LimitedOfferType) { return false; }

    // --- Analytics
    virtual void TrackCurrencyGems(bool /*added*/, int /*gems*/) {}
    virtual void TrackAddGems(const std::string& /*source*/, int /*amount*/) {}
    virtual void TrackInAppPurchase(const std::string& /*paymentId*/, const std::string& /*purchaseType*/,
                                    int /*amount*/, int /*price*/, const std::string& /*currency*/) {}
    virtual void TrackTutorialQuestCompleted(const DailyQuest&) {}
    struct MineRun {
        int level = 0;
        bool died = false;
        int nuggets = 0, experience = 0, gemstonesBroken = 0, kills = 0, ingredients = 0;
        std::array<int, 5> gemstones{};  // brought home, from tiny to huge
    };
    virtual void TrackMiningEnd(const MineRun&) {}

    // Never null. An empty argument brings the do-nothing one back.
    static PlayerPresenter& Current();
    static void SetCurrent(PlayerPresenter* presenter);
};
