// How a player's record reports changes to screens, avatar and analytics, at the moment when they happen. The client
// sets its own presenter; until then, and on a server, it is a SilentPlayerPresenter.
#pragma once
#include <array>
#include <cstdint>
#include <string>

#include "base/Vectors.h"
#include "model/world/BlockType.h"

class DailyQuest;
enum class LimitedOfferType : std::int32_t;
enum class WorldRandomEventType : std::int32_t;

class PlayerPresenter {
public:
    virtual ~PlayerPresenter() = default;

    // --- Avatar
    virtual void ShowDeathCounter(int deaths) = 0;
    virtual void WaitToDoLevelUpEffects(int newLevel) = 0;
    virtual void UpdateWorldLightingByCollectable(BlockType crystal) = 0;

    // --- Heads-up display
    virtual void UpdateXPProgressBar(bool doHighlight) = 0;
    virtual void UpdateOptionsButtonImage(bool showLevelUp) = 0;
    virtual bool IsWorldRandomEventActive(WorldRandomEventType) = 0;  // according to the main menu, or the world
    virtual bool IsEventActiveInWorld(WorldRandomEventType) = 0;

    // --- Runs in special worlds
    virtual void ShowResultsUI(bool failure, const std::string& extraInfo) = 0;
    virtual void UpdateRaceResults() = 0;
    struct NameTag {
        std::string name, clanTag;
    };
    virtual NameTag GetNameTag(const std::string& otherPlayerId) = 0;
    virtual Vector2i GetOtherPlayerMapPoint(const std::string& playerId) = 0;

    // --- The clan screen, which stores the clan's experience
    virtual int GetClanXP() = 0;
    virtual void AddClanXP(int amount) = 0;
    virtual void ShowClanNotificationIconIfRequired() = 0;
    virtual void ClearAllClanValues() = 0;

    // --- Card and shop screens
    virtual void ShowCardDustGained(int amount) = 0;
    virtual bool HasTitleTextGraphic(LimitedOfferType) = 0;

    // --- Analytics
    virtual void TrackCurrencyGems(bool added, int gems) = 0;
    virtual void TrackAddGems(const std::string& source, int amount) = 0;
    virtual void TrackInAppPurchase(const std::string& paymentId, const std::string& purchaseType, int amount,
                                    int price, const std::string& currency) = 0;
    virtual void TrackTutorialQuestCompleted(const DailyQuest&) = 0;
    struct MineRun {
        int level = 0;
        bool died = false;
        int nuggets = 0, experience = 0, gemstonesBroken = 0, kills = 0, ingredients = 0;
        std::array<int, 5> gemstones{};  // brought home, from tiny to huge
    };
    virtual void TrackMiningEnd(const MineRun&) = 0;

    // Never null. SetCurrent(nullptr) restores the silent one.
    static PlayerPresenter& Current();
    static void SetCurrent(PlayerPresenter* presenter);
};
