// A name and a password, with which the player can log in on any device: UserIdent's requests to the account service.
// They run in the background. The answers are handled here even if the screen that asked is gone, as a new login token
// would be lost otherwise.
#include <nlohmann/json.hpp>
#include <sodium.h>

#include "base/Log.h"
#include "base/Settings.h"
#include "base/Text.h"
#include "client/account/ServerSecrets.h"
#include "client/account/UserIdent.h"
#include "client/account/WebServices.h"
#include "client/account/ui/MainMenuAccountPopup.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/session/NetworkClient.h"
#include "engine/device/Web.h"
#include "model/config/text/NameValidity.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/NetStrings.h"
#include "model/requests/SessionRequests.h"
#include "model/requests/SocialRequests.h"

using Json = nlohmann::json;
using enum AccountOutcome;
using namespace MessageReading;

namespace {
// A registration that isn't finished yet. If it is interrupted, the next session resumes it.
constexpr const char *pendingPassword = "PasswordForUser", *pendingName = "NameForUser";
constexpr const char* usedNamesKey = "ListOfUsedUsernames";

struct : Object {
} always;  // the owner of callbacks that have to get every answer

std::string Pending(const char* what) { return ProtectedStore::Device().Get(OfThisServer(what)); }

// `take` gets null if the answer isn't an object or a text, or if there is none.
void Call(const std::string& function, const Json& payload, std::function<void(const Json* reply)> take) {
    constexpr const char* version = ":prod";
    const std::string address = WebServices::Accounts();
    if (address.empty()) {
        LogWarning("no account service is configured");
        return take(nullptr);
    }
    Web::Post(address + "/Tessmoor_" + function + version, payload.dump(-1, ' ', false, Json::error_handler_t::replace),
              {&always, [take](const WebAnswer& answer) {
                   const Json reply = Json::parse(answer.isOk ? answer.body : "", nullptr, false);
                   take(reply.is_object() || reply.is_string() ? &reply : nullptr);
               }});
}

// With this the service recognises a device that has logged in before, even while somebody else is guessing the
// password.
std::string DeviceSecret() {
    const std::string name = OfThisServer("DeviceSecret");
    std::string secret = ProtectedStore::Device().Get(name);
    if (!secret.empty()) return secret;
    unsigned char bytes[16];
    randombytes_buf(bytes, sizeof bytes);
    for (const unsigned char byte : bytes) secret += fmt::format("{:02x}", byte);
    ProtectedStore::Device().Set(name, secret);
    return secret;
}

std::string TextIn(const Json& reply, const char* key) {
    const auto found = reply.is_object() ? reply.find(key) : reply.end();
    return found != reply.end() && found->is_string() ? found->get<std::string>() : "";
}
AccountOutcome WhyNoReply() { return WebServices::TakePasswords() ? NoConnection : NotSecure; }
AccountOutcome WhyNot(const Json* reply) {
    if (!reply) return WhyNoReply();
    for (const auto& [key, value] : reply->items())
        if (EqualsIgnoringCase(key, "tooManyFailedAttempts") && value == true) return TooManyAttempts;
    return Refused;
}

// The names with which people have logged in on this device.
std::string NoteUsedName(const std::string& name) {
    Settings& settings = Settings::Device();
    std::string all = settings.GetString(usedNamesKey);
    const std::vector<std::string> names = Split(all, ',');
    if (std::ranges::find(names, name) == names.end()) settings.SetString(usedNamesKey, all += name + ",");
    settings.Save();
    return all;
}

void ForgetRegistration() {
    ProtectedStore::Device().Delete(OfThisServer(pendingPassword));
    ProtectedStore::Device().Delete(OfThisServer(pendingName));
}

// --- The steps of a registration: the name from the game's server, then the password, then a login with both

AccountAnswer whoRegisters;

// Forgets a registration that was refused, as it would be refused again at every start.
void EndRegistration(AccountOutcome outcome) {
    if (outcome != NoConnection) ForgetRegistration();
    if (outcome == Done) OutgoingMessages::SendListOfUsedPlayerNames(UserIdent::attachedPlayersList);
    if (outcome == Done || outcome == NotSecure)
        MainMenuAccountPopup::OnUserNameUpdated.Call(StaticPlayer::theRealPlayername);
    whoRegisters.Fire(outcome);
}

void SetFirstPassword() {
    const std::string name = Pending(pendingName), password = Pending(pendingPassword);
    const Json account{
        {"username", ToUpper(name)}, {"password", password}, {"haldenID", UserIdent::GetLoginInfo().identity}};
    Call("GenerateNewUser", account, [=](const Json* reply) {
        if (!reply) return EndRegistration(WhyNoReply());
        UserIdent::LoginWithUsernameAndPassword(name, password, {&always, EndRegistration});
    });
}

// Handled whichever scene asked, as the answer may arrive while the next one begins.
void HandleRename(const BSONObject& answer) {
    if (Pending(pendingName).empty()) return;
    if (Get(answer, NetStrings::Success, false)) {
        StaticPlayer::playerName = StaticPlayer::theRealPlayername = Pending(pendingName);
        if (StaticPlayer::playerData) StaticPlayer::playerData->nameChangeCounter++;
        MetriskAnalytics::TrackPlayerChangesName();
        return SetFirstPassword();
    }
    const auto reason = NameValidity(Get(answer, NetStrings::ErrorReason, 0));
    EndRegistration(reason == NameValidity::ReservedName       ? NameTaken
                    : reason == NameValidity::MaxChangeReached ? NameAlreadyChanged
                                                               : NameNotValid);
}
const MessageTable ENTRY{{"RenamePlayer", Needs::Nothing, HandleRename}};
}  // namespace

void UserIdent::RegisterUser(const std::string& name, const std::string& password, AccountAnswer answer) {
    ProtectedStore::Device().Set(OfThisServer(pendingName), name);
    ProtectedStore::Device().Set(OfThisServer(pendingPassword), password);
    whoRegisters = std::move(answer);
    if (name == StaticPlayer::theRealPlayername) return SetFirstPassword();
    OutgoingMessages::RenamePlayer(name);
}

void UserIdent::ResumePendingRegistration(const std::string& username) {
    const std::string password = Pending(pendingPassword), name = Pending(pendingName);
    if (password.empty() || username.empty()) return;
    LogInfo("resuming the registration from the last session");
    RegisterUser(name.empty() ? username : name, password, {});
}

bool UserIdent::LogInWithPendingPassword(AccountAnswer answer) {
    const std::string password = Pending(pendingPassword), name = Pending(pendingName);
    if (password.empty() || name.empty()) return false;
    LoginWithUsernameAndPassword(name, password, std::move(answer));
    return true;
}

void UserIdent::ForgetPendingRegistration() { ForgetRegistration(); }

// ------------------------------------------------------------------------------------------------ logins

void UserIdent::LoginWithUsernameAndPassword(const std::string& name, const std::string& password,
                                             AccountAnswer answer) {
    const std::string upperName = ToUpper(name);
    Call("LoginWithUserNameAndPassword", {{"username", upperName}, {"password", password}, {"device", DeviceSecret()}},
         [upperName, answer](const Json* reply) {
             const std::string login = reply ? TextIn(*reply, "login") : "",
                               identity = reply ? TextIn(*reply, "identityId") : "";
             if (login.empty() || Contains(login, "false") || identity.empty()) {
                 LogInfo("Login FAIL");
                 return answer(WhyNot(reply));
             }
             LogInfo("Login SUCCESS");
             UpdateLastLogin(TextIn(*reply, "logintoken"));
             SetHaldenIDAndMarkReady(identity);
             sendAttachedPlayersList = true;
             attachedPlayersList = NoteUsedName(upperName);
             ForgetRegistration();
             answer(Done);
         });
}

void UserIdent::ChangePassword(const std::string& oldPassword, const std::string& newPassword, AccountAnswer answer) {
    const Json payload{{"username", ToUpper(StaticPlayer::theRealPlayername)},
                       {"oldpassword", oldPassword},
                       {"newpassword", newPassword},
                       {"device", DeviceSecret()}};
    Call("ChangePassword", payload, [answer](const Json* reply) {
        const std::string token = reply ? TextIn(*reply, "logintoken") : "";
        if (token.empty()) return answer(WhyNot(reply));
        UpdateLastLogin(token);
        answer(Done);
    });
}

// ------------------------------------------------------------------------------------------------ mails

namespace {
// These functions answer with one word, or {"sent":true}.
void Ask(const std::string& function, const Json& payload, const Json& agreed, AccountAnswer answer) {
    Call(function, payload, [=](const Json* reply) {
        answer(!reply ? WhyNoReply() : *reply == agreed ? Done : Refused);
    });
}
Json NameAndAddress(const std::string& email) {
    return {{"username", ToUpper(StaticPlayer::theRealPlayername)}, {"email", ToLower(email)}};
}
}  // namespace

void UserIdent::RegisterEmail(const std::string& email, AccountAnswer answer) {
    Json payload = NameAndAddress(email);
    payload["userid"] = HaldenID;
    payload["logintoken"] = lastLogin;
    Ask("RegisterEmail", payload, "SuccessfullySet", std::move(answer));
}
void UserIdent::SendEmailVerificationClicked(AccountAnswer answer) {
    Ask("SendVerifyEmail", {{"email", ToLower(StaticPlayer::email)}}, "Success", std::move(answer));
}
void UserIdent::SendEmailChangeVerification(AccountAnswer answer) {
    Ask("SendMailChangeVerification", NameAndAddress(StaticPlayer::email), "Success", std::move(answer));
}
void UserIdent::RecoverUsernameOrPassword(AccountAnswer answer) {
    Ask("LostPassword", {{"email", ToLower(StaticPlayer::email)}}, {{"sent", true}}, std::move(answer));
}
