// From the connection to the player's record: the server checks our version, the device's identity becomes known, and
// the record arrives.
#include "base/Log.h"
#include "base/Numbers.h"
#include "base/Settings.h"
#include "client/account/UserIdent.h"
#include "client/account/WelcomeScene.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/services/analytics/NimbusAnalyticsHelper.h"
#include "client/services/analytics/PartnerServices.h"
#include "client/services/analytics/TutorialAnalytics.h"
#include "client/session/BanNotices.h"
#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/MessageTable.h"
#include "client/session/NetworkClient.h"
#include "client/session/startup/TitleScreenLogic.h"
#include "engine/scene/Scene.h"
#include "features/chat/Chat.h"
#include "features/clans/Clans.h"
#include "model/bson/BSONFields.h"
#include "model/config/Device.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/player/QuestLines.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/NetStrings.h"
#include "model/requests/OutgoingMessages.h"
#include "model/requests/SessionRequests.h"
#include "model/transport/AsynchronousClient.h"
#include "model/transport/BuildHelper.h"

void NetworkClient::RequestPlayerData() {
    OutgoingMessages::LoginInfo login = UserIdent::GetLoginInfo();
    login.endsOthers = std::exchange(UserIdent::endsOthers, false);
    OutgoingMessages::SendGetPlayerDataMessage(login);
    if (std::exchange(UserIdent::sendAttachedPlayersList, false))
        OutgoingMessages::SendListOfUsedPlayerNames(UserIdent::attachedPlayersList);
}

namespace {
void GiveUp(NetworkClient& client, HardReconnectReason reason, const char* textKey, float seconds) {
    LoadingScreenController::ShowLoading(Text(textKey));
    client.HardReconnectLater(reason, Text(textKey), seconds);
}

Routine WaitForIdentityToBeReady(NetworkClient& client) {
    constexpr int mostAttempts = 5;
    while (UserIdent::IsIdReady() == UserIdentState::Nothing) {
        co_await Wait::Seconds(0.2);
    }
    if (UserIdent::IsIdReady() == UserIdentState::NotKept) co_return;  // the title scene says so
    if (UserIdent::IsIdReady() == UserIdentState::Error) {
        LogError("Critical login error");
        co_return GiveUp(client, HardReconnectReason::AccountCreationFailHard, "CRITICAL_LOGIN_ERROR", 10);
    }
    if (UserIdent::IsIdReady() == UserIdentState::NoConnection) {
        LoadingScreenController::ShowLoading(Text("LOADING_TRYING_CONNECT"));
        for (int i = 1; i <= mostAttempts && UserIdent::IsIdReady() == UserIdentState::NoConnection; i++) {
            Node* service = Scenes::FindByTag("UserIdent");
            if (!service) break;
            LogInfo("asking the identity service again, attempt {}", i);
            service->GetComponent<UserIdent>()->RetryConnection();
            while (UserIdent::IsIdReady() == UserIdentState::Nothing) {
                co_await Wait::Seconds(0.5);
            }
        }
        // Even after a success: the new session finds the identity at once.
        co_return GiveUp(client, HardReconnectReason::ConnectionTimeout, "NO_INTERNET_CONNECTION", 3);
    }
    client.RequestPlayerData();
}

// ------------------------------------------------------------------------------------------------ the version check

void HandleVersionNumberCheck(const BSONObject& message) {
    NetworkClient& client = *ControllerHelper::networkClient;
    const int serverVersion = message[NetStrings::VersionNumberKey].int32Value();
    if (serverVersion != BuildHelper::versionNumber) {
        (serverVersion > BuildHelper::versionNumber ? client.clientUpdateIsRequired : client.clientIsNewerThanServer) =
            true;
        return client.CloseConnection();
    }
    const BSONValue* isValidBuild = message.Find(NetStrings::Success);
    if (isValidBuild && isValidBuild->boolValue()) {
        Settings::Device().SetInt(ConfigData::versionCheckKey, 1);
        Settings::Device().Save();
    }
    if (WelcomeSceneLogic* welcome = WelcomeSceneLogic::GetInstance())
        welcome->SetVersionCheckOK();
    else
        client.StartRoutine(WaitForIdentityToBeReady(client));
}

// ------------------------------------------------------------------------------------------------ the player's record

void TakeNames(const BSONObject& message) {
    StaticPlayer::playerName = message[NetStrings::Username].stringValue();
    if (message.ContainsKey(NetStrings::EmailKey))
        BSONFields::Reading(message)(NetStrings::EmailKey, StaticPlayer::email)(NetStrings::EmailVerifiedKey,
                                                                                StaticPlayer::emailVerified);
    std::string realName;
    BSONFields::Reading(message)(NetStrings::RealUsernameKey, realName);
    StaticPlayer::theRealPlayername = realName.empty() ? StaticPlayer::playerName : realName;
}

void TakeBan(const BSONObject& message, PlayerData& player) {
    std::int32_t ban = 0;
    BSONFields::Reading(message)("BPl", ban);
    player.isPlayerBanned = ban == 1;
    if (!player.isPlayerBanned) return;
    player.banState = "Universal";
    player.banEndDate = DateTime::FromTicks(message[NetStrings::Timestamp].int64Value());
    BSONFields::Reading(message)("BPUR", player.banUniversalReason);
}

void TakeQuests(const BSONObject& message, PlayerData& player) {
    if (message.ContainsKey(NetStrings::QuestIDKey))
        player.currentQuests = ReadQuestLines(message[NetStrings::QuestIDKey].stringListValue(),
                                              message[NetStrings::QuestPhaseKey].int32ListValue());
}

// Reports the age of the account to analytics, once a day.
void TrackDay(const PlayerData& player) {
    constexpr auto key = ConfigData::lastOnlineDateTimeSaveKey;
    const std::string last = Settings::Device().GetString(key);
    const DateTime now = DateTime::UtcNow();
    const auto ticks = ParseInteger(last);
    if (!last.empty() && (!ticks || DateTime::FromTicks(*ticks).Date() >= now.Date())) return;
    NimbusAnalyticsHelper::TrackLifeCycle((now - player.accountAge).Days());
    Settings::Device().SetString(key, std::to_string(now.ticks));
}

void HandlePlayerDataLoadFail(const BSONObject&) {
    if (TitleScreenLogic* title = TitleScreenLogic::GetInstance()) return title->SayPlayerCannotBeRead();
    ControllerHelper::networkClient->DoHardReconnect(HardReconnectReason::PlayerDataLoadFail);
}

void HandlePlayerDataMessage(const BSONObject& message) {
    // Not every refusal has a reason. One that arrives after the record is about something else.
    const bool isRefused = !message.ContainsKey(NetStrings::PlayerDataKey) && !StaticPlayer::playerData;
    if (isRefused || message.ContainsKey(NetStrings::ErrorReason)) return HandlePlayerDataLoadFail(message);
    const ByteArray& document = message[NetStrings::PlayerDataKey].binaryValue();
    if (document.empty()) throw BSONError("the player's record is empty");  // it would make a newcomer's record
    const auto record = std::make_shared<PlayerData>(document);
    record->playerId = message["U"].stringValue();
    BSONFields::Reading(message)("NV", record->currentNewsVersion)("WV", record->currentWotwVersion)(
        NetStrings::WorldNameKey, record->favoriteWorldList)("Wo", StaticPlayer::currentWotwName);
    TakeNames(message);
    TakeBan(message, *record);
    TakeQuests(message, *record);
    StaticPlayer::SetPlayerData(record);
    ClanListUI::ClearAllClanValues();  // of the previous player
    ControllerHelper::networkClient->playerConnectionStatus = PlayerConnectionStatus::InMenus;
    UserIdent::ResumePendingRegistration(StaticPlayer::theRealPlayername);
    if (record->isPlayerBanned) BanNotices::ShowGameBanInMainMenu();

    AsynchronousClient::maintenanceIsStarting = message.ContainsKey("MBS");
    if (AsynchronousClient::maintenanceIsStarting)
        AsynchronousClient::maintenanceStartTime = DateTime::FromTicks(message["MBS"].int64Value());
    if (const BSONValue* history = message.Find("CcH"); history && !history->isNone())
        Chat::TakeClanHistory(history->objectValue());

    TrackDay(*record);
    NimbusAnalyticsHelper::TrackPlayerData();
    MetriskAnalytics::SetPlayer(record->playerId, record->xpLevel);
    TutorialAnalytics::RecordStarted();
    if (StaticPlayer::emailVerified) MetriskAnalytics::TrackPlayerSetEmail("confirmed");
    EmberlyManager::SetPlayerDataProperties();
    Settings& settings = Settings::Device();
    settings.SetString(ConfigData::lastPlayerIDSaveKey, record->playerId);
    settings.SetInt(ConfigData::lastPlayerXPLevelSaveKey, record->xpLevel);
    settings.Save();
    OutgoingMessages::RequestServerTime();
}

const MessageTable ENTRY{{"VChk", Needs::Nothing, HandleVersionNumberCheck},
                         {"GPd", Needs::Nothing, HandlePlayerDataMessage},
                         {"PlayerDataLoadFail", Needs::Nothing, HandlePlayerDataLoadFail}};
}  // namespace
