// For records that nobody sees: on a server, or in a test.
#pragma once
#include "model/player/PlayerPresenter.h"

class SilentPlayerPresenter : public PlayerPresenter {
public:
    void ShowDeathCounter(int) override {}
    void WaitToDoLevelUpEffects(int) override {}
    void UpdateWorldLightingByCollectable(BlockType) override {}
    void UpdateXPProgressBar(bool) override {}
    void UpdateOptionsButtonImage(bool) override {}
    bool IsWorldRandomEventActive(WorldRandomEventType) override { return true; }
    bool IsEventActiveInWorld(WorldRandomEventType) override { return false; }
    void ShowResultsUI(bool, const std::string&) override {}
    void UpdateRaceResults() override {}
    NameTag GetNameTag(const std::string&) override { return {}; }
    Vector2i GetOtherPlayerMapPoint(const std::string&) override { return {}; }
    int GetClanXP() override { return 0; }
    void AddClanXP(int) override {}
    void ShowClanNotificationIconIfRequired() override {}
    void ClearAllClanValues() override {}
    void ShowCardDustGained(int) override {}
    bool HasTitleTextGraphic(LimitedOfferType) override { return false; }
    void TrackCurrencyGems(bool, int) override {}
    void TrackAddGems(const std::string&, int) override {}
    void TrackInAppPurchase(const std::string&, const std::string&, int, int, const std::string&) override {}
    void TrackTutorialQuestCompleted(const DailyQuest&) override {}
    void TrackMiningEnd(const MineRun&) override {}
};
