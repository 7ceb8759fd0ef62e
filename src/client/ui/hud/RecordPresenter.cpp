// Shows what changes in the local player's record.
#include "client/avatar/LocalAvatar.h"
#include "client/avatar/Player.h"
#include "client/avatar/remote/NetworkPlayers.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/services/analytics/NimbusAnalyticsHelper.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/mainmenu/MainMenuLogic.h"
#include "client/ui/mainmenu/MainMenuWorlds.h"
#include "client/world/WorldController.h"
#include "features/cards/Cards.h"
#include "features/clans/Clans.h"
#include "features/runs/Runs.h"
#include "model/data/DailyQuest.h"
#include "model/data/EventDates.h"
#include "model/data/IapItems.h"
#include "model/player/PlayerData.h"
#include "model/player/PlayerPresenter.h"
#include "model/world/World.h"

namespace {
class RecordPresenter : public PlayerPresenter {
public:
    RecordPresenter() { SetCurrent(this); }
    ~RecordPresenter() override { SetCurrent(nullptr); }

private:
    void ShowDeathCounter(int deaths) override {
        if (Player* avatar = LocalAvatar()) avatar->ShowDeathCounter(deaths);
    }
    void WaitToDoLevelUpEffects(int newLevel) override {
        if (Player* avatar = LocalAvatar()) avatar->WaitToDoLevelUpEffects(newLevel);
    }
    // The bar doesn't move until a new level has been celebrated.
    void UpdateXPProgressBar(bool doHighlight) override {
        const Player* avatar = LocalAvatar();
        if (ControllerHelper::gameplayUI && avatar && !avatar->IsWaitingLevelUpEffects())
            ControllerHelper::gameplayUI->UpdateXPProgressBar(doHighlight);
    }
    bool IsWorldRandomEventActive(WorldRandomEventType event) override {
        const MainMenuLogic* menu = MainMenuLogic::GetInstance();
        if (const auto* worlds = menu ? menu->GetUIElementOfType<MainMenuWorlds>() : nullptr)
            return worlds->IsWorldRandomEventActive(event);
        return !ControllerHelper::gameplayUI || IsEventActiveInWorld(event);
    }
    bool IsEventActiveInWorld(WorldRandomEventType event) override {
        return ControllerHelper::gameplayUI && EventDates::IsEventActiveWithRunningEventsCheck(event);
    }
    void UpdateOptionsButtonImage(bool showLevelUp) override {
        if (ControllerHelper::gameplayUI) ControllerHelper::gameplayUI->UpdateOptionsButtonImage(showLevelUp);
    }
    void UpdateWorldLightingByCollectable(BlockType crystal) override {
        const WorldController* controller = ControllerHelper::worldController;
        if (ControllerHelper::rootUI && controller && controller->world)
            ControllerHelper::rootUI->UpdateWorldLightingByCrystal(controller->world->worldLightingType, crystal);
    }

    void ShowResultsUI(bool failure, const std::string& extraInfo) override { Runs::ShowResultsUI(failure, extraInfo); }
    void UpdateRaceResults() override { JetRaceResultsUI::UpdateResults(); }
    NameTag GetNameTag(const std::string& otherPlayerId) override {
        const NetworkPlayer* other = NetworkPlayers::Find(otherPlayerId);
        const PlayerData* record = NetworkPlayers::GetNetworkPlayerData(otherPlayerId);
        return {other ? other->name : "", record ? record->clanTag : ""};
    }
    Vector2i GetOtherPlayerMapPoint(const std::string& playerId) override {
        return NetworkPlayers::GetOtherPlayerMapPoint(playerId);
    }

    int GetClanXP() override { return ClanListUI::GetClanXP(); }
    void AddClanXP(int amount) override { ClanListUI::AddClanXP(amount); }
    void ShowClanNotificationIconIfRequired() override {
        if (ClanListUI::IsClanNotificationRequired()) ClanListUI::ShowNotificationIcon(true);
    }
    void ClearAllClanValues() override { ClanListUI::ClearAllClanValues(); }

    void ShowCardDustGained(int) override { CardCollectionUI::DustGained(); }
    bool HasTitleTextGraphic(LimitedOfferType type) override {
        return IapItems::GetItemWithLimitedOfferType(type).id != iapId::Error;
    }

    void TrackCurrencyGems(bool added, int gems) override { MetriskAnalytics::TrackCurrencyGems(added, gems); }
    void TrackAddGems(const std::string& source, int amount) override {
        MetriskAnalytics::TrackAddGems(source, amount);
    }
    void TrackInAppPurchase(const std::string& paymentId, const std::string& purchaseType, int amount, int price,
                            const std::string& currency) override {
        MetriskAnalytics::TrackInAppPurchase(paymentId, purchaseType, amount, price, currency);
    }
    void TrackTutorialQuestCompleted(const DailyQuest& quest) override {
        MetriskAnalytics::TrackTutorialQuestCompleted(quest);
        NimbusAnalyticsHelper::TrackTutorialQuestCompleted(quest.ID);
    }
    void TrackMiningEnd(const MineRun& run) override {
        MetriskAnalytics::TrackMiningEnd(run);
        NimbusAnalyticsHelper::TrackMiningEnd(run);
    }
} presenter;
}  // namespace
