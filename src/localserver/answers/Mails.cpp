#include "localserver/answers/Mails.h"

#include <sodium.h>
#include <variant>

#include "base/Files.h"
#include "base/Text.h"
#include "localserver/Allowance.h"
#include "localserver/Server.h"
#include "localserver/answers/Logins.h"
#include "localserver/answers/Passwords.h"

// The secret of a link is only in the email. The server knows its hash, and accepts it once.
namespace {
std::string IdOf(const std::string& secret) { return "link" + Server::PlayerIdOf(secret); }

struct Text {
    const char *subject, *promise;
};
constexpr Text texts[] = {
    {"Confirm your address", "Open this link to confirm that this address belongs to your player {0}:"},
    {"Change your address",
     "Open this link to remove this address from your player {0}. Then enter the new one in the game:"},
    {"Set a new password", "Your player is called {0}. Open this link to choose a new password:"},
};

WebReply Page(const std::string& title, const std::string& content) {
    return {
        "<!DOCTYPE html><html><head><meta charset=\"utf-8\"><meta name=\"viewport\" content=\"width=device-width\">"
        "<title>Brindle</title><style>body{font-family:sans-serif;max-width:30em;margin:3em auto;padding:0 1em}"
        "input,button{font-size:1.2em;margin:.3em 0}</style></head><body><h1>" +
            title + "</h1><p>" + content + "</p></body></html>",
        "text/html; charset=utf-8"};
}

constexpr const char* passwordForm =
    "<form method=\"post\"><input type=\"password\" name=\"password\" minlength=\"8\" maxlength=\"64\" "
    "autocomplete=\"new-password\" required> <button>Set password</button></form>";
constexpr const char* buttonForm = "<form method=\"post\"><button>Yes</button></form>";

// --- Links in emails. Some programs open them to see what is there, so only the button on the page does something.

struct Link {
    KeptDocument* document = nullptr;
    std::string playerId, email;
    Mails::Purpose purpose{};
};

// The link that a request opens, or a page that says why it isn't valid.
std::variant<Link, WebReply> LinkOf(Server& server, const WebRequest& request) {
    const std::string id = IdOf(request.path.substr(std::string_view("/mail/").size()));
    if (!server.FindDocument("links", id))
        return Page("This link doesn't work", "Please check that you copied all of it.");
    KeptDocument& document = server.Document("links", id);
    if (!document.content.ContainsKey("U"))
        return Page("This link has already been used", "You can request a new one in the game.");
    const Link link{&document, document.content["U"].stringValue(), document.content["email"].stringValue(),
                    Mails::Purpose(document.content["purpose"].int32Value())};
    const BSONValue* ticks = document.content.Find("time");
    const DateTime sent = DateTime::FromTicks(ticks ? ticks->int64Value() : 0);
    if ((DateTime::UtcNow() - sent).TotalMinutes() > 60 || sent < Logins::LastPasswordTime(server, link.playerId))
        return Page("This link has expired", "You can request a new one in the game.");
    if (Logins::AddressOf(server, link.playerId).email != link.email)
        return Page("This link has expired", "Your player has a different address now.");
    return link;
}
std::string NameOf(Server& server, const Link& link) {  // letters and digits
    const auto account = server.FindAccount(link.playerId);
    return account ? account->name : "";
}
void UseUp(const Link& link) {
    link.document->content = {};
    link.document->isChanged = true;
}

WebReply ShowLink(Server& server, const WebRequest& request) {
    const auto found = LinkOf(server, request);
    if (const auto* reply = std::get_if<WebReply>(&found)) return *reply;
    const Link& link = std::get<Link>(found);
    switch (link.purpose) {
        case Mails::Purpose::Verify: return Page("Is " + NameOf(server, link) + " your player?", buttonForm);
        case Mails::Purpose::Change: return Page("Remove this address from " + NameOf(server, link) + "?", buttonForm);
        default: return Page("Choose a new password", passwordForm);
    }
}

WebReply FollowLink(Server& server, const WebRequest& request) {
    const auto found = LinkOf(server, request);
    if (const auto* reply = std::get_if<WebReply>(&found)) return *reply;
    const Link& link = std::get<Link>(found);
    if (link.purpose == Mails::Purpose::Password) {
        const auto typed = request.fields.find("password");
        if (typed == request.fields.end() || !Logins::IsPassword(typed->second))
            return Page("Your password needs 8 to 64 characters", passwordForm);
        Passwords::Try(server,
                       {.who = request.sender, .what = link.playerId, .from = request.sender, .next = typed->second},
                       [&server, request](Passwords::Result result, const std::string& hash) {
                           const auto still = LinkOf(server, request);  // it may have been used meanwhile
                           if (const auto* reply = std::get_if<WebReply>(&still)) return request.reply(*reply);
                           if (result != Passwords::Result::Right)
                               return request.reply(Page("That didn't work", "Please try again in a minute."));
                           UseUp(std::get<Link>(still));
                           Logins::SetPassword(server, std::get<Link>(still).playerId, hash);
                           request.reply(Page("Your new password is set", "You can log in with it now."));
                       });
        return WebReply::Later();
    }
    const bool isMine = link.purpose == Mails::Purpose::Verify;
    if (isMine && !Logins::IsAddressFree(server, link.email, link.playerId))
        return Page("Another player has this address", "An address can only belong to one player.");
    UseUp(link);
    Logins::SetAddress(server, link.playerId, {isMine ? link.email : "", isMine});
    return isMine ? Page("Your address is confirmed", "")
                  : Page("The address is removed", "You can enter a new one in the game.");
}

// --- For players who can't log in

WebReply AskForAddress(Server&, const WebRequest&) {
    return Page("Lost your name or password?",
                "Enter your email address. We'll send you your player's name and a link to choose a new password."
                "<form method=\"post\"><input type=\"email\" name=\"email\" required> <button>Send</button></form>");
}
// The same answer for every address: it is nobody's business who plays.
WebReply SendRecoveryMail(Server& server, const WebRequest& request) {
    const auto typed = request.fields.find("email");
    if (typed != request.fields.end()) Mails::Send(server, ToLower(typed->second), Mails::Purpose::Password);
    return Page("Check your email", "If a player has this address, we have sent you a link.");
}

struct Postbox {
    Allowance mails{5, 3600};  // of each kind to each address: anybody can ask for them
};

// --- Where somebody is: all clients are on one machine

WebReply AnswerAddress(Server&, const WebRequest&) { return {R"({"ip":"127.0.0.1"})"}; }
WebReply AnswerRegion(Server& server, const WebRequest&) {
    const std::vector<std::string> parts = Split(server.Region() + "-", '-');
    return {fmt::format(R"({{"country_code":"{}","region_code":"{}"}})", parts[0], parts[1])};
}

const WebTable ENTRY{{"GET", "/mail/", ShowLink},        {"POST", "/mail/", FollowLink},
                     {"GET", "/recover", AskForAddress}, {"POST", "/recover", SendRecoveryMail},
                     {"GET", "/ip", AnswerAddress},      {"GET", "/region/", AnswerRegion}};
}  // namespace

bool Mails::IsAddress(const std::string& address) {
    constexpr std::string_view signs = "!#$%&'*+-/=?^_`{|}~.@";  // no comma: it would be several
    const std::size_t at = address.find('@');
    const bool isOneWord = std::ranges::all_of(
        address, [&](unsigned char letter) { return std::isalnum(letter) || signs.find(char(letter)) != signs.npos; });
    return isOneWord && address.size() <= 256 && at != std::string::npos && at > 0 && at == address.rfind('@') &&
           address.find('.', at) != std::string::npos;
}

std::string Mails::NewSecret() {
    unsigned char bytes[24];
    randombytes_buf(bytes, sizeof bytes);
    std::string secret;
    for (const unsigned char byte : bytes) secret += fmt::format("{:02x}", byte);
    return secret;
}

namespace {
std::string NewLink(Server& server, const std::string& address, const std::string& playerId, Mails::Purpose purpose) {
    const std::string secret = Mails::NewSecret();
    KeptDocument& link = server.Document("links", IdOf(secret));
    link.content.Set("U", playerId);
    link.content.Set("email", address);
    link.content.Set("purpose", std::int32_t(purpose));
    link.content.Set("time", DateTime::UtcNow().ticks);
    link.isChanged = true;
    return fmt::format("{}/mail/{}", server.WebAddress(), secret);
}
}  // namespace

bool Mails::Send(Server& server, const std::string& address, Purpose purpose) {
    std::vector<std::string> players = Logins::FindPlayers(server, address);
    // Without a password there is nothing to lose, and a new one would only shut out the player's device.
    std::erase_if(players, [&](const std::string& id) {
        return !server.FindAccount(id) || (purpose == Purpose::Password && !Logins::HasPassword(server, id));
    });
    if (players.empty() || !server.Of<Postbox>().mails.Use(std::to_string(int(purpose)) + address)) return false;
    const Text& text = texts[std::size_t(purpose)];
    std::string content;
    for (const std::string& id : players)
        content += fmt::format("\n{}\n{}\n", FillIn(text.promise, {server.FindAccount(id)->name}),
                               NewLink(server, address, id, purpose));
    const std::filesystem::path folder = server.Folder() / "mails";
    std::filesystem::create_directories(folder);
    auto number = std::distance(std::filesystem::directory_iterator(folder), {}) + 1;
    const auto file = [&] { return folder / (std::to_string(number) + ".txt"); };
    while (std::filesystem::exists(file())) number++;  // older ones may have been deleted
    return WriteFile(file(), fmt::format("To: {}\nSubject: {}\n{}", address, text.subject, content));
}
