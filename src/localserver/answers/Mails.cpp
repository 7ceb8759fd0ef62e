#include "localserver/answers/Mails.h"

#include <sodium.h>

#include "base/Files.h"
#include "base/Text.h"
#include "localserver/Server.h"
#include "localserver/answers/Logins.h"

// A link's secret stands in the mail alone; here it is known by its hash, and serves once.
namespace {
std::string IdOf(const std::string& secret) { return "link" + Server::PlayerIdOf(secret); }

struct Text {
    const char *subject, *promise;
};
constexpr Text texts[] = {
    {"Confirm your address", "This link confirms that the address is yours:"},
    {"Change your address", "This link frees your player from this address. Then set a new one in the game:"},
    {"Set a new password", "Your player is called {0}. With this link you choose a new password:"},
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

// --- Links of mails

WebReply FollowLink(Server& server, const WebRequest& request, const std::string* newPassword) {
    KeptDocument& link = server.Document("links", IdOf(request.path.substr(std::string_view("/mail/").size())));
    const std::string playerId = link.content.ContainsKey("U") ? link.content["U"].stringValue() : "";
    if (playerId.empty()) return Page("This link has been used", "Ask for another one in the game.");
    const auto purpose = Mails::Purpose(link.content["purpose"].int32Value());
    Logins::Address address = Logins::AddressOf(server, playerId);
    if (address.email != link.content["email"].stringValue())
        return Page("This link is too old", "The player has another address now.");

    std::string title;
    switch (purpose) {
        case Mails::Purpose::Verify:
            Logins::SetAddress(server, playerId, {address.email, true});
            title = "Your address is confirmed";
            break;
        case Mails::Purpose::Change:
            Logins::SetAddress(server, playerId, {});
            title = "Now set your new address in the game";
            break;
        case Mails::Purpose::Password:
            if (!newPassword) return Page("Choose a new password", passwordForm);
            if (!Logins::IsPassword(*newPassword)) return Page("It needs 8 to 64 characters", passwordForm);
            Logins::SetPassword(server, playerId, *newPassword);
            title = "Your new password counts from now on";
            break;
    }
    link.content = {};
    link.isChanged = true;
    return Page(title, "");
}
WebReply ShowLink(Server& server, const WebRequest& request) { return FollowLink(server, request, nullptr); }
WebReply SendLinkForm(Server& server, const WebRequest& request) {
    const auto typed = request.fields.find("password");
    return FollowLink(server, request, typed == request.fields.end() ? nullptr : &typed->second);
}

// --- For who can't log in

WebReply AskForAddress(Server&, const WebRequest&) {
    return Page("Lost your name or password?",
                "We send both ways back to the address that you gave.<form method=\"post\">"
                "<input type=\"email\" name=\"email\" required> <button>Send</button></form>");
}
// The same answer for every address: it is nobody's business who plays.
WebReply SendWayBack(Server& server, const WebRequest& request) {
    const auto typed = request.fields.find("email");
    if (typed != request.fields.end()) Mails::Send(server, ToLower(typed->second), Mails::Purpose::Password);
    return Page("Look into your mail", "If a player has that address, there is a link.");
}

// --- Where somebody is: all clients are on one machine

WebReply AnswerAddress(Server&, const WebRequest&) { return {R"({"ip":"127.0.0.1"})"}; }
WebReply AnswerRegion(Server& server, const WebRequest&) {
    const std::vector<std::string> parts = Split(server.Region() + "-", '-');
    return {fmt::format(R"({{"country_code":"{}","region_code":"{}"}})", parts[0], parts[1])};
}

const WebTable ENTRY{{"GET", "/mail/", ShowLink},        {"POST", "/mail/", SendLinkForm},
                     {"GET", "/recover", AskForAddress}, {"POST", "/recover", SendWayBack},
                     {"GET", "/ip", AnswerAddress},      {"GET", "/region/", AnswerRegion}};
}  // namespace

bool Mails::IsAddress(const std::string& address) {
    const std::size_t at = address.find('@');
    const bool isOneWord =
        std::ranges::all_of(address, [](unsigned char letter) { return letter > ' ' && letter < 127; });
    return isOneWord && address.size() <= 256 && at != std::string::npos && at > 0 &&
           address.find('.', at) != std::string::npos;
}

std::string Mails::NewSecret() {
    unsigned char bytes[24];
    randombytes_buf(bytes, sizeof bytes);
    std::string secret;
    for (const unsigned char byte : bytes) secret += fmt::format("{:02x}", byte);
    return secret;
}

bool Mails::Send(Server& server, const std::string& address, Purpose purpose) {
    const std::string playerId = Logins::FindPlayer(server, address);
    const auto account = server.FindAccount(playerId);
    // Without a password there is nothing to lose, and a new one would only shut out the player's device.
    if (!account || (purpose == Purpose::Password && !Logins::HasPassword(server, playerId))) return false;
    const std::string secret = NewSecret();
    KeptDocument& link = server.Document("links", IdOf(secret));
    link.content.Set("U", playerId);
    link.content.Set("email", address);
    link.content.Set("purpose", std::int32_t(purpose));
    link.isChanged = true;

    const Text& text = texts[std::size_t(purpose)];
    const std::filesystem::path folder = server.Folder() / "mails";
    std::filesystem::create_directories(folder);
    const auto before = std::distance(std::filesystem::directory_iterator(folder), {});
    return WriteFile(folder / (std::to_string(before + 1) + ".txt"),
                     fmt::format("To: {}\nSubject: {}\n\n{}\n{}/mail/{}\n", address, text.subject,
                                 FillIn(text.promise, {account->name}), server.WebAddress(), secret),
                     true);
}
