#include "client/account/UserIdent.h"

#include <random>

#include "base/Log.h"
#include "base/Settings.h"
#include "client/account/IdentityService.h"
#include "client/account/ServerSecrets.h"
#include "client/account/ui/TermsPopupUI.h"
#include "client/services/Reminders.h"
#include "client/services/analytics/NimbusAnalyticsHelper.h"
#include "client/session/startup/Updater.h"
#include "features/chat/Chat.h"
#include "features/recipes/Recipes.h"
#include "model/config/Deployment.h"
#include "model/config/Device.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"

namespace {
constexpr const char *loggedOutKey = "loggedOut", *lastLoginKey = "lastLoginKey", *passwordKey = "PasswordForUser";

std::string HaldenIdKey() {
    const std::string& pool = ConfigData::identityPoolId;
    return "HaldenIdentity:IdentityId:" + (pool.empty() ? "local" : pool);
}

// Earlier versions kept these unencrypted.
void MoveToProtectedStore(const char* name) {
    Settings& settings = Settings::Device();
    if (!settings.HasKey(name)) return;
    if (ProtectedStore::Device().Set(name, settings.GetString(name))) settings.DeleteKey(name);
    settings.Save();
}

// Whether somebody has played here, but the secrets are gone, or were left behind on an old phone. The player may have
// a name to log in with.
bool IsPlayerLost() {
    const std::string key = OfThisServer(HaldenIdKey());
    return key == HaldenIdKey() && ProtectedStore::Device().Get(key).empty() &&
           !Settings::Device().GetString(ConfigData::lastPlayerIDSaveKey).empty();
}
}  // namespace

OutgoingMessages::LoginInfo UserIdent::GetLoginInfo() {
    static const std::string run = fmt::format("{:08x}{:08x}", std::random_device()(), std::random_device()());
    return {HaldenID, lastLogin, run};
}

void UserIdent::Awake() {
    MoveToProtectedStore(HaldenIdKey().c_str());
    MoveToProtectedStore(lastLoginKey);
    MoveToProtectedStore(passwordKey);
}

void UserIdent::Start() {
    const Settings& settings = Settings::Device();
    if (settings.GetInt(loggedOutKey, 1) == 1 || IsPlayerLost()) {
        idReady = UserIdentState::LoggedOut;
        return Reminders::Renew();
    }
    const std::string known = ProtectedStore::Device().Get(OfThisServer(HaldenIdKey()));
    lastLogin = ProtectedStore::Device().Get(OfThisServer(lastLoginKey));
    if (known.empty()) return ConnectHalden();
    SetHaldenIDAndMarkReady(known);
    Reminders::Renew();
}

// Pausing the game in the hub counts as leaving the hub.
void UserIdent::OnPause(bool paused) {
    if (!paused) Reminders::Renew();
    const PlayerData* player = StaticPlayer::playerData;
    if (paused && player && player->currentWorldType == WorldType::VantoraStation)
        NimbusAnalyticsHelper::TrackGoSomewhereFromVantoraStationFirstTimeHelper("OnPause");
}

void UserIdent::ConnectHalden() {
    LogInfo("Connecting to Halden and get new ID");
    try {
        const std::string id = IdentityService::Create()->GetIdentityId();
        if (id.empty()) throw std::runtime_error("the answer contains no identity");
        SetHaldenIDAndMarkReady(id);
        Reminders::Renew();
    } catch (const IdentityService::NoConnection& error) {
        LogError("no connection to the identity service: {}", error.what());
        idReady = UserIdentState::NoConnection;
    } catch (const IdentityService::NotKept& error) {
        folderThatRefuses = error.what();
        LogError("the identity can't be saved in {}", folderThatRefuses);
        idReady = UserIdentState::NotKept;
    } catch (...) {
        LogException("asking for an identity");
        idReady = UserIdentState::Error;
    }
}

void UserIdent::RetryConnection() {
    idReady = UserIdentState::Nothing;
    if (ProtectedStore::Device().Get(OfThisServer(HaldenIdKey())).empty()) ConnectHalden();
}

void UserIdent::SetHaldenIDAndMarkReady(const std::string& id) {
    HaldenID = id;
    idReady = UserIdentState::Success;
    ProtectedStore::Device().Set(OfThisServer(HaldenIdKey()), id);
    Settings::Device().SetInt(loggedOutKey, 0);
    Settings::Device().Save();
}

void UserIdent::ForceNewHaldenId() {
    Settings::Device().SetString(ConfigData::lastPlayerIDSaveKey, "");
    Settings::Device().SetInt(loggedOutKey, 0);
    Settings::Device().Save();
    idReady = UserIdentState::Nothing;
}

void UserIdent::BeginAsKnownPlayer() {
    Settings& settings = Settings::Device();
    if (settings.HasKey(loggedOutKey)) return;
    TermsPopupUI::KeepAcceptance(true);
    settings.SetInt(ConfigData::shouldShowAgeViewSaveKey, 0);
    ForceNewHaldenId();
}

void UserIdent::UpdateLastLogin(const std::string& token) {
    constexpr std::size_t longest = 8000;  // each login sends it, and the server refuses much longer ones
    if (token.size() > longest) return LogWarning("a login token of {} characters is too long to save", token.size());
    lastLogin = token;
    ProtectedStore::Device().Set(OfThisServer(lastLoginKey), token);
}

void UserIdent::LogOut() {
    ForgetPendingRegistration();
    HaldenID.clear();
    lastLogin.clear();
    ProtectedStore::Device().Delete(OfThisServer(lastLoginKey));
    idReady = UserIdentState::LoggedOut;
    Settings& settings = Settings::Device();
    settings.DeleteKey(ConfigData::clanMemberLevelNotificationCheckedKey);
    settings.DeleteKey(ConfigData::clanQuestBotExistsKey);
    ProtectedStore::Device().Delete(OfThisServer(HaldenIdKey()));
    settings.SetInt(loggedOutKey, 1);
    settings.SetString(ConfigData::lastPlayerIDSaveKey, "");
    settings.SetInt(ConfigData::lastPlayerXPLevelSaveKey, 0);
    settings.Save();
    IdentityService::Create()->Forget();
    ForgetPlayer();
}

void UserIdent::ForgetPlayer() {
    Chat::ForgetClanMessages();
    Chat::ForgetFriendMessages();
    Chat::ForgetOfflineMessages();
    RecipeBookUI::ForgetUnseenItems();
    StaticPlayer::ClearLastWorlds();
    StaticPlayer::email.clear();
    StaticPlayer::emailVerified = false;
    StaticPlayer::SetPlayerData(nullptr);
}

namespace {
const KeptObject ENTRY{"UserIdent", [](Node& node) { node.AddComponent<UserIdent>(); }};
}
