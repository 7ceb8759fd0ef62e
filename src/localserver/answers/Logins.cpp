#include "localserver/answers/Logins.h"

#include <nlohmann/json.hpp>
#include <sodium.h>

#include "base/Log.h"
#include "base/Text.h"
#include "localserver/RequestTable.h"
#include "localserver/Server.h"
#include "localserver/answers/Mails.h"
#include "model/config/Limits.h"
#include "model/config/text/NameValidity.h"
#include "model/requests/Message.h"

using Json = nlohmann::json;

namespace {
constexpr const char *password = "password", *tokens = "tokens", *identity = "identity", *email = "email",
                     *isVerified = "isVerified", *failures = "failures", *lastFailure = "lastFailure";

KeptDocument& LoginOf(Server& server, const std::string& playerId) { return server.Document("logins", playerId); }
void Write(KeptDocument& login, const char* key, BSONValue value) {
    login.content.Set(key, std::move(value));
    login.isChanged = true;
}
std::string TextIn(const KeptDocument& document, const char* key) {
    const BSONValue* value = document.content.Find(key);
    return value ? value->stringValue() : "";
}

// --- Names

std::string Hex(std::string_view bytes) {
    std::string text;
    for (const unsigned char byte : bytes) text += fmt::format("{:02x}", byte);
    return text;
}
KeptDocument& OwnerOfName(Server& server, const std::string& name) {
    return server.Document("names", Hex(ToUpper(name).substr(0, 48)));
}
using Logins::FindByName;

// --- Passwords and tokens

std::string HashOf(const std::string& token) {
    std::string hash(crypto_generichash_BYTES, '\0');
    crypto_generichash(reinterpret_cast<unsigned char*>(hash.data()), hash.size(),
                       reinterpret_cast<const unsigned char*>(token.data()), token.size(), nullptr, 0);
    return Hex(hash);
}
std::vector<std::string> TokensOf(const KeptDocument& login) {
    const BSONValue* list = login.content.Find(tokens);
    return list ? list->stringListValue() : std::vector<std::string>();
}
std::string NewToken(KeptDocument& login) {
    constexpr std::size_t mostDevices = 20;
    const std::string token = Mails::NewSecret();
    std::vector<std::string> all = TokensOf(login);
    all.push_back(HashOf(token));
    if (all.size() > mostDevices) all.erase(all.begin());
    Write(login, tokens, all);
    return token;
}

// A device that has one must be let in by it, whatever happens to this server.
std::string KeptToken(Server& server, KeptDocument& login) {
    const std::string token = NewToken(login);
    if (!server.Save()) throw std::runtime_error("nothing can be saved");
    return token;
}

bool IsRight(const KeptDocument& login, const std::string& typed) {
    const std::string hash = TextIn(login, password);
    return !hash.empty() && crypto_pwhash_str_verify(hash.c_str(), typed.data(), typed.size()) == 0;
}

// After some wrong passwords in a row the next ones aren't even looked at for a while.
enum class Check { Right, Wrong, TooMany };
Check CheckPassword(KeptDocument& login, const std::string& typed) {
    constexpr int mostFailures = 5;
    constexpr double minutes = 1;
    const BSONValue *count = login.content.Find(failures), *time = login.content.Find(lastFailure);
    const int before = count ? count->int32Value() : 0;
    const bool isRecent =
        time && (DateTime::UtcNow() - DateTime::FromTicks(time->int64Value())).TotalMinutes() < minutes;
    if (before >= mostFailures && isRecent) return Check::TooMany;
    const bool isRight = IsRight(login, typed);
    Write(login, failures, isRight ? 0 : before >= mostFailures ? 1 : before + 1);
    Write(login, lastFailure, DateTime::UtcNow().ticks);
    return isRight ? Check::Right : Check::Wrong;
}

// --- The functions that clients call

Json Refused(Check check) { return {{"login", "false"}, {"tooManyFailedAttempts", check == Check::TooMany}}; }

// The same registration again succeeds: its first answer may be lost.
Json Register(Server& server, const Json& request) {
    const std::string typed = request.at("password");
    const auto account = server.FindAccount(Server::PlayerIdOf(request.at("haldenID")));
    if (!account || !EqualsIgnoringCase(account->name, request.at("username").get<std::string>()) ||
        !Logins::IsPassword(typed))
        return {{"registered", false}};
    KeptDocument& login = LoginOf(server, account->id);
    if (Logins::HasPassword(server, account->id)) return {{"registered", CheckPassword(login, typed) == Check::Right}};
    Logins::SetPassword(server, account->id, typed);
    Write(login, identity, request.at("haldenID").get<std::string>());
    return {{"registered", server.Save()}};
}

Json LogIn(Server& server, const Json& request) {
    const auto account = FindByName(server, request.at("username"));
    if (!account) return Refused(Check::Wrong);
    KeptDocument& login = LoginOf(server, account->id);
    const Check check = CheckPassword(login, request.at("password"));
    if (check != Check::Right) return Refused(check);
    return {{"login", "true"}, {"identityId", TextIn(login, identity)}, {"logintoken", KeptToken(server, login)}};
}

Json ChangePassword(Server& server, const Json& request) {
    const auto account = FindByName(server, request.at("username"));
    const std::string typed = request.at("newpassword");
    if (!account || !Logins::IsPassword(typed)) return Refused(Check::Wrong);
    KeptDocument& login = LoginOf(server, account->id);
    const Check check = CheckPassword(login, request.at("oldpassword"));
    if (check != Check::Right) return Refused(check);
    Logins::SetPassword(server, account->id, typed);
    return {{"changed", "true"}, {"logintoken", KeptToken(server, login)}};
}

// Whoever reads the address's mails can set a new password: so a device whose login has ended doesn't choose it. A
// confirmed one changes only by the link of a mail that goes there.
Json RegisterEmail(Server& server, const Json& request) {
    const std::string address = request.at("email"), playerId = Server::PlayerIdOf(request.at("userid"));
    const auto account = server.FindAccount(playerId);
    const std::string owner = Logins::FindPlayer(server, address);
    if (!account || !EqualsIgnoringCase(account->name, request.at("username").get<std::string>()) ||
        !Logins::MayEnter(server, playerId, request.value("logintoken", "")) ||
        Logins::AddressOf(server, playerId).isVerified || (!owner.empty() && owner != playerId) ||
        !Mails::IsAddress(address))
        return "Refused";
    Logins::SetAddress(server, playerId, {address, false});
    return "SuccessfullySet";
}

Json SendMail(Server& server, const Json& request, Mails::Purpose purpose) {
    return Mails::Send(server, request.at("email"), purpose);
}
Json SendVerifyEmail(Server& server, const Json& request) {
    return SendMail(server, request, Mails::Purpose::Verify) ? "Success" : "Failed";
}
Json SendMailChangeVerification(Server& server, const Json& request) {
    return SendMail(server, request, Mails::Purpose::Change) ? "Success" : "Failed";
}
Json LostPassword(Server& server, const Json& request) {
    return {{"sent", SendMail(server, request, Mails::Purpose::Password)}};
}

template <Json (*function)(Server&, const Json&)>
WebReply Call(Server& server, const WebRequest& request) {
    const Json payload = Json::parse(request.body, nullptr, false);
    if (!payload.is_object()) throw std::runtime_error("no object came");
    return {function(server, payload).dump()};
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
    if (!session.account) return;
    const NameValidity result =
        Logins::Rename(session.server, *session.account, request[NetStrings::Username].stringValue());
    Message answer("RenamePlayer");
    if (result == NameValidity::Ok)
        answer.Add(NetStrings::Success, true);
    else
        answer.Add(NetStrings::ErrorReason, std::int32_t(result));
    session.Send(answer.Document());
}

// It may have been confirmed by the link in a mail meanwhile.
void AnswerAddress(Session& session, const BSONObject&) {
    if (!session.account) return;
    const Logins::Address address = Logins::AddressOf(session.server, session.account->id);
    session.Send(Message("GEmail")
                     .Add(NetStrings::EmailKey, address.email)
                     .Add(NetStrings::EmailVerifiedKey, address.isVerified)
                     .Document());
}

const RequestTable ENTRY{{"RenamePlayer", AnswerRename}, {"GEmail", AnswerAddress}};
}  // namespace

void Logins::NoteName(Server& server, const Account& account) {
    KeptDocument& owner = OwnerOfName(server, account.name);
    Write(owner, "U", account.id);
}

std::shared_ptr<Account> Logins::FindByName(Server& server, const std::string& name) {
    const auto account = server.FindAccount(TextIn(OwnerOfName(server, name), "U"));
    return account && EqualsIgnoringCase(account->name, name) ? account : nullptr;
}

NameValidity Logins::Rename(Server& server, Account& account, const std::string& name) {
    if (account.name == name) return NameValidity::Ok;  // the answer to the first request was lost
    if (account.record.nameChangeCounter >= ConfigData::maxNameChangeCount) return NameValidity::MaxChangeReached;
    if (PlayerNameChecker::Validate(name) != NameValidity::Ok) return NameValidity::NotValid;
    const auto owner = FindByName(server, name);
    if (owner && owner.get() != &account) return NameValidity::ReservedName;
    account.name = name;
    account.record.nameChangeCounter++;
    account.isChanged = true;
    NoteName(server, account);
    return NameValidity::Ok;
}

bool Logins::MayEnter(Server& server, const std::string& playerId, const std::string& token) {
    const std::vector<std::string> known = TokensOf(LoginOf(server, playerId));
    return !HasPassword(server, playerId) || std::ranges::find(known, HashOf(token)) != known.end();
}

Logins::Address Logins::AddressOf(Server& server, const std::string& playerId) {
    const KeptDocument& login = LoginOf(server, playerId);
    const BSONValue* verified = login.content.Find(isVerified);
    return {TextIn(login, email), verified && verified->boolValue()};
}
void Logins::SetAddress(Server& server, const std::string& playerId, const Address& address) {
    if (const std::string before = AddressOf(server, playerId).email; !before.empty())
        Write(server.Document("addresses", Server::PlayerIdOf(before)), "U", "");
    if (!address.email.empty()) Write(server.Document("addresses", Server::PlayerIdOf(address.email)), "U", playerId);
    Write(LoginOf(server, playerId), email, address.email);
    Write(LoginOf(server, playerId), isVerified, address.isVerified);
}
std::string Logins::FindPlayer(Server& server, const std::string& address) {
    return Mails::IsAddress(address) ? TextIn(server.Document("addresses", Server::PlayerIdOf(address)), "U") : "";
}

bool Logins::HasPassword(Server& server, const std::string& playerId) {
    return !TextIn(LoginOf(server, playerId), password).empty();
}
bool Logins::IsPassword(const std::string& text) { return text.size() >= 8 && text.size() <= 64; }
void Logins::SetPassword(Server& server, const std::string& playerId, const std::string& typed) {
    char hash[crypto_pwhash_STRBYTES];
    if (crypto_pwhash_str(hash, typed.data(), typed.size(), crypto_pwhash_OPSLIMIT_INTERACTIVE,
                          crypto_pwhash_MEMLIMIT_INTERACTIVE) != 0)
        throw std::runtime_error("there is no memory for a password");
    Write(LoginOf(server, playerId), password, hash);
    Write(LoginOf(server, playerId), tokens, std::vector<std::string>());
    Write(LoginOf(server, playerId), failures, 0);
}
