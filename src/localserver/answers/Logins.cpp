#include "localserver/answers/Logins.h"

#include <nlohmann/json.hpp>
#include <sodium.h>

#include "base/Text.h"
#include "localserver/Names.h"
#include "localserver/RequestTable.h"
#include "localserver/Server.h"
#include "localserver/answers/Mails.h"
#include "localserver/answers/Passwords.h"
#include "model/config/Limits.h"
#include "model/config/text/NameValidity.h"
#include "model/requests/Message.h"

using Json = nlohmann::json;

namespace {
constexpr const char *password = "password", *passwordTime = "passwordTime", *tokens = "tokens", *identity = "identity",
                     *email = "email", *isVerified = "isVerified", *devices = "devices";

KeptDocument& LoginOf(Server& server, const std::string& playerId) { return server.Document("logins", playerId); }
void Write(KeptDocument& login, const char* key, BSONValue value) {
    login.content.Set(key, std::move(value));
    login.isChanged = true;
}
const BSONValue* Find(const KeptDocument* document, const char* key) {
    return document ? document->content.Find(key) : nullptr;
}
std::string TextIn(const KeptDocument* document, const char* key) {
    const BSONValue* value = Find(document, key);
    return value ? value->stringValue() : "";
}
std::vector<std::string> ListIn(const KeptDocument* document, const char* key) {
    const BSONValue* list = Find(document, key);
    return list ? list->stringListValue() : std::vector<std::string>();
}
const KeptDocument* FindLogin(Server& server, const std::string& playerId) {
    return server.FindDocument("logins", playerId);
}

std::string Hex(std::string_view bytes) {
    std::string text;
    for (const unsigned char byte : bytes) text += fmt::format("{:02x}", byte);
    return text;
}

// --- Passwords and tokens

std::string HashOf(const std::string& token) {
    std::string hash(crypto_generichash_BYTES, '\0');
    crypto_generichash(reinterpret_cast<unsigned char*>(hash.data()), hash.size(),
                       reinterpret_cast<const unsigned char*>(token.data()), token.size(), nullptr, 0);
    return Hex(hash);
}
void AddTo(KeptDocument& login, const char* key, const std::string& secret) {
    constexpr std::size_t mostDevices = 20;
    std::vector<std::string> all = ListIn(&login, key);
    const std::string hash = HashOf(secret);
    std::erase(all, hash);
    all.push_back(hash);
    if (all.size() > mostDevices) all.erase(all.begin());
    Write(login, key, all);
}
bool IsAmong(const KeptDocument* login, const char* key, const std::string& secret) {
    const std::vector<std::string> all = ListIn(login, key);
    return !secret.empty() && std::ranges::find(all, HashOf(secret)) != all.end();
}

// --- The functions that clients call

using Reply = std::function<void(const Json&)>;  // called once, perhaps later

Json Refused(Passwords::Result result) {
    return {{"login", "false"}, {"tooManyFailedAttempts", result == Passwords::Result::TooMany}};
}

// Adds a login token. The answer waits until it is saved: whatever happens to the server, it must let the device in.
void ReplyWithToken(Server& server, KeptDocument& login, Json answer, const Reply& reply) {
    const std::string token = Mails::NewSecret();
    AddTo(login, tokens, token);
    answer["logintoken"] = token;
    server.WhenSaved([answer, reply](bool isSaved) { reply(isSaved ? answer : Json()); });
}

struct Caller {
    std::string sender;  // IP address
    Json payload;
    std::string Text(const char* key) const { return payload.at(key); }
};

// Guesses are counted separately for devices that have logged in before: strangers who guess can't lock them out.
void TryPassword(Server& server, const Caller& caller, const std::string& playerId, const std::string& typed,
                 const std::string& next, std::function<void(Passwords::Result, const std::string&)> then) {
    const KeptDocument* login = FindLogin(server, playerId);
    const std::string device = caller.payload.value("device", ""), hash = TextIn(login, password);
    if (hash.empty()) return then(Passwords::Result::Wrong, "");
    const std::string who = IsAmong(login, devices, device) ? "device " + HashOf(device) : caller.sender;
    Passwords::Try(server, {.who = who, .what = playerId, .from = who, .hash = hash, .typed = typed, .next = next},
                   std::move(then));
}

// The same registration succeeds again, as its first answer may have been lost.
void Register(Server& server, const Caller& caller, const Reply& reply) {
    const std::string typed = caller.Text("password"), own = caller.Text("haldenID");
    const auto account = server.FindAccount(Server::PlayerIdOf(own));
    if (!account || !EqualsIgnoringCase(account->name, caller.Text("username")) || !Logins::IsPassword(typed))
        return reply({{"registered", false}});
    if (Logins::HasPassword(server, account->id))
        return TryPassword(server, caller, account->id, typed, "", [reply](Passwords::Result result, const auto&) {
            reply({{"registered", result == Passwords::Result::Right}});
        });
    Passwords::Try(server, {.who = caller.sender, .what = account->id, .from = caller.sender, .next = typed},
                   [&server, id = account->id, own, reply](Passwords::Result result, const std::string& hash) {
                       const bool isDone = result == Passwords::Result::Right && !Logins::HasPassword(server, id);
                       if (isDone) {
                           Logins::SetPassword(server, id, hash);
                           Write(LoginOf(server, id), identity, own);
                       }
                       server.WhenSaved([isDone, reply](bool isSaved) { reply({{"registered", isDone && isSaved}}); });
                   });
}

void LogIn(Server& server, const Caller& caller, const Reply& reply) {
    const auto account = Names::Find(server, caller.Text("username"));
    if (!account) return reply(Refused(Passwords::Result::Wrong));
    const std::string device = caller.payload.value("device", "");
    TryPassword(server, caller, account->id, caller.Text("password"), "",
                [&server, id = account->id, device, reply](Passwords::Result result, const auto&) {
                    if (result != Passwords::Result::Right) return reply(Refused(result));
                    KeptDocument& login = LoginOf(server, id);
                    if (!device.empty()) AddTo(login, devices, device);
                    ReplyWithToken(server, login, {{"login", "true"}, {"identityId", TextIn(&login, identity)}}, reply);
                });
}

void ChangePassword(Server& server, const Caller& caller, const Reply& reply) {
    const auto account = Names::Find(server, caller.Text("username"));
    const std::string next = caller.Text("newpassword");
    if (!account || !Logins::IsPassword(next)) return reply(Refused(Passwords::Result::Wrong));
    TryPassword(server, caller, account->id, caller.Text("oldpassword"), next,
                [&server, id = account->id, reply](Passwords::Result result, const std::string& hash) {
                    if (result != Passwords::Result::Right) return reply(Refused(result));
                    Logins::SetPassword(server, id, hash);
                    ReplyWithToken(server, LoginOf(server, id), {{"changed", "true"}}, reply);
                });
}

// Whoever reads the emails to this address can set a new password, so a device needs a valid login to choose it. A
// confirmed address can only be changed by a link sent to it.
void RegisterEmail(Server& server, const Caller& caller, const Reply& reply) {
    const std::string address = ToLower(caller.Text("email")), playerId = Server::PlayerIdOf(caller.Text("userid"));
    const auto account = server.FindAccount(playerId);
    if (!account || !EqualsIgnoringCase(account->name, caller.Text("username")) ||
        !Logins::MayEnter(server, playerId, caller.payload.value("logintoken", "")) ||
        Logins::AddressOf(server, playerId).isVerified || !Logins::IsAddressFree(server, address, playerId))
        return reply("Refused");
    Logins::SetAddress(server, playerId, {address, false});
    reply("SuccessfullySet");
}

bool SendMail(Server& server, const Caller& caller, Mails::Purpose purpose) {
    return Mails::Send(server, ToLower(caller.Text("email")), purpose);
}
void SendVerifyEmail(Server& server, const Caller& caller, const Reply& reply) {
    reply(SendMail(server, caller, Mails::Purpose::Verify) ? "Success" : "Failed");
}
void SendMailChangeVerification(Server& server, const Caller& caller, const Reply& reply) {
    reply(SendMail(server, caller, Mails::Purpose::Change) ? "Success" : "Failed");
}
void LostPassword(Server& server, const Caller& caller, const Reply& reply) {
    reply({{"sent", SendMail(server, caller, Mails::Purpose::Password)}});
}

template <void (*function)(Server&, const Caller&, const Reply&)>
WebReply Call(Server& server, const WebRequest& request) {
    const Caller caller{request.sender, Json::parse(request.isJson ? request.body : "", nullptr, false)};
    if (!caller.payload.is_object()) throw std::runtime_error("the request is not a JSON object");
    function(server, caller, [reply = request.reply](const Json& answer) { reply({answer.dump()}); });
    return WebReply::Later();
}

const WebTable ENTRY{{"POST", "/Tessmoor_GenerateNewUser:prod", Call<Register>},
                     {"POST", "/Tessmoor_LoginWithUserNameAndPassword:prod", Call<LogIn>},
                     {"POST", "/Tessmoor_ChangePassword:prod", Call<ChangePassword>},
                     {"POST", "/Tessmoor_RegisterEmail:prod", Call<RegisterEmail>},
                     {"POST", "/Tessmoor_SendVerifyEmail:prod", Call<SendVerifyEmail>},
                     {"POST", "/Tessmoor_SendMailChangeVerification:prod", Call<SendMailChangeVerification>},
                     {"POST", "/Tessmoor_LostPassword:prod", Call<LostPassword>}};

// --- By the game's own connection

void AnswerRename(Session& session, const BSONObject& request) {
    const NameValidity result =
        Logins::Rename(session.server, *session.account, request[NetStrings::Username].stringValue());
    Message answer("RenamePlayer");
    if (result == NameValidity::Ok)
        answer.Add(NetStrings::Success, true);
    else
        answer.Add(NetStrings::ErrorReason, std::int32_t(result));
    session.Send(answer);
}

// A link in an email may have confirmed it in the meantime.
void AnswerAddress(Session& session, const BSONObject&) {
    const Logins::Address address = Logins::AddressOf(session.server, session.account->id);
    session.Send(Message("GEmail")
                     .Add(NetStrings::EmailKey, address.email)
                     .Add(NetStrings::EmailVerifiedKey, address.isVerified));
}

const RequestTable ENTRY{{"RenamePlayer", AnswerRename}, {"GEmail", AnswerAddress}};
}  // namespace

NameValidity Logins::Rename(Server& server, Account& account, const std::string& name) {
    if (account.name == name) return NameValidity::Ok;  // the answer to the first request was lost
    if (account.record.nameChangeCounter >= ConfigData::maxNameChangeCount) return NameValidity::MaxChangeReached;
    if (PlayerNameChecker::Validate(name) != NameValidity::Ok) return NameValidity::NotValid;
    if (!Names::IsFree(server, name, account)) return NameValidity::ReservedName;
    account.name = name;
    account.record.nameChangeCounter++;
    account.isChanged = true;
    Names::Note(server, account);
    return NameValidity::Ok;
}

bool Logins::MayEnter(Server& server, const std::string& playerId, const std::string& token) {
    return !HasPassword(server, playerId) || IsAmong(FindLogin(server, playerId), tokens, token);
}

Logins::Address Logins::AddressOf(Server& server, const std::string& playerId) {
    const KeptDocument* login = FindLogin(server, playerId);
    const BSONValue* verified = Find(login, isVerified);
    return {TextIn(login, email), verified && verified->boolValue()};
}
namespace {
constexpr const char *oneWriter = "U", *writers = "players";  // of an address; older documents know only the last one

std::vector<std::string> WritersOf(Server& server, const std::string& address) {
    const KeptDocument* document = server.FindDocument("addresses", Server::PlayerIdOf(address));
    std::vector<std::string> all = ListIn(document, writers);
    if (const std::string one = TextIn(document, oneWriter); all.empty() && !one.empty()) all.push_back(one);
    return all;
}
void NoteWriter(Server& server, const std::string& address, const std::string& playerId, bool hasIt) {
    constexpr std::size_t most = 20;
    if (address.empty()) return;
    std::vector<std::string> all = WritersOf(server, address);
    std::erase(all, playerId);
    if (hasIt) all.push_back(playerId);
    if (all.size() > most) all.erase(all.begin());
    KeptDocument& document = server.Document("addresses", Server::PlayerIdOf(address));
    document.content = {};
    Write(document, writers, all);
}
}  // namespace

void Logins::SetAddress(Server& server, const std::string& playerId, const Address& address) {
    NoteWriter(server, AddressOf(server, playerId).email, playerId, false);
    NoteWriter(server, address.email, playerId, true);
    Write(LoginOf(server, playerId), email, address.email);
    Write(LoginOf(server, playerId), isVerified, address.isVerified);
}
std::vector<std::string> Logins::FindPlayers(Server& server, const std::string& address) {
    if (!Mails::IsAddress(address)) return {};
    std::vector<std::string> all = WritersOf(server, address);
    const auto owner = std::ranges::find_if(all, [&](const auto& id) { return AddressOf(server, id).isVerified; });
    if (owner != all.end()) all = {*owner};
    return all;
}
bool Logins::IsAddressFree(Server& server, const std::string& address, const std::string& playerId) {
    const std::vector<std::string> all = FindPlayers(server, address);
    return Mails::IsAddress(address) &&
           (all.size() != 1 || all[0] == playerId || !AddressOf(server, all[0]).isVerified);
}

bool Logins::HasPassword(Server& server, const std::string& playerId) {
    return !TextIn(FindLogin(server, playerId), password).empty();
}
bool Logins::IsPassword(const std::string& text) { return text.size() >= 8 && text.size() <= 64; }
void Logins::SetPassword(Server& server, const std::string& playerId, const std::string& hash) {
    KeptDocument& login = LoginOf(server, playerId);
    Write(login, password, hash);
    Write(login, passwordTime, DateTime::UtcNow().ticks);
    Write(login, tokens, std::vector<std::string>());
}
DateTime Logins::LastPasswordTime(Server& server, const std::string& playerId) {
    const BSONValue* ticks = Find(FindLogin(server, playerId), passwordTime);
    return ticks ? DateTime::FromTicks(ticks->int64Value()) : DateTime();
}
