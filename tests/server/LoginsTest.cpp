// Names and passwords, which clients send as web requests to the game's port.
#include <arpa/inet.h>
#include <filesystem>
#include <nlohmann/json.hpp>
#include <sys/socket.h>
#include <unistd.h>

#include "base/Files.h"
#include "base/Text.h"
#include "base/Time.h"
#include "localserver/Limits.h"
#include "localserver/Names.h"
#include "localserver/answers/Logins.h"
#include "localserver/answers/Passwords.h"
#include "model/config/text/NameValidity.h"
#include "tests/server/TestClient.h"
#include "tests/support/Lowered.h"

using Json = nlohmann::json;

namespace {
std::string Ask(TestServer& server, const std::string& request) {
    const int socket = ::socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address{AF_INET, htons(std::uint16_t(server.Port())), {htonl(INADDR_LOOPBACK)}, {}};
    EXPECT_EQ(connect(socket, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
    EXPECT_EQ(write(socket, request.data(), request.size()), ssize_t(request.size()));
    std::string answer;
    char bytes[4096];
    for (int i = 0; i < 5000; i++) {  // checking passwords is slow on a busy machine
        server.Step(5);
        const ssize_t count = recv(socket, bytes, sizeof bytes, MSG_DONTWAIT);
        if (count == 0) break;
        if (count > 0) answer.append(bytes, std::size_t(count));
    }
    close(socket);
    return answer.substr(std::min(answer.size(), answer.find("\r\n\r\n") + 4));
}
std::string Post(TestServer& server, const std::string& path, const std::string& body, const std::string& type) {
    return Ask(server, fmt::format("POST {} HTTP/1.1\r\nHost: 127.0.0.1\r\nConnection: close\r\nContent-Type: {}\r\n"
                                   "Content-Length: {}\r\n\r\n{}",
                                   path, type, body.size(), body));
}
Json Call(TestServer& server, const std::string& function, const Json& payload) {
    return Json::parse(Post(server, "/Tessmoor_" + function + ":prod", payload.dump(), "application/json"), nullptr,
                       false);
}
Json LogIn(TestServer& server, const std::string& name, const std::string& password) {
    return Call(server, "LoginWithUserNameAndPassword", {{"username", name}, {"password", password}});
}
std::string FirstAnswer(TestServer& server, const std::string& identity, const std::string& token) {
    TestClient client(server, identity);
    const auto answers = client.Ask({Message("GPd").Add("CoID", identity).Add("Tk", token)});
    return answers.empty() ? "" : answers[0]["ID"].stringValue();
}

class NamedPlayer : public testing::Test {
protected:
    NamedPlayer() {
        TestClient anna(server, "anna");
        anna.LogIn();
        playerId = anna.playerId;
        for (int time = 0; time < 2; time++)  // the first answer may be lost
            EXPECT_TRUE(anna.Ask(Message("RenamePlayer").Add("UN", "Anna"), "RenamePlayer")["S"].boolValue());
        EXPECT_EQ(anna.Ask(Message("RenamePlayer").Add("UN", "Berta"), "RenamePlayer")["ER"].int32Value(), 8);
    }
    bool Register(const std::string& password) {
        return Call(server, "GenerateNewUser",
                    {{"username", "ANNA"}, {"password", password}, {"haldenID", "anna"}})["registered"];
    }
    const Lowered<double> untilNextGuess{Limits::timeForGuesses, 3600};  // each guess is slow on a busy machine
    TestServer server;
    std::string playerId;
};
}  // namespace

TEST_F(NamedPlayer, ANameAndItsPasswordWorkOnAnyDevice) {
    EXPECT_EQ(FirstAnswer(server, "anna", ""), "GPd");  // without a password, the device is enough
    ASSERT_TRUE(Register("Blue.Whale7"));
    EXPECT_TRUE(Register("Blue.Whale7"));  // the first answer may have been lost
    EXPECT_FALSE(Register("Green.Whale7"));
    EXPECT_EQ(FirstAnswer(server, "anna", ""), "IncorrectUser");

    KeptDocument& logins = server.server->Document("logins", playerId);
    logins.content.Set("tokens", std::vector<std::string>(20, "of another device"));
    const Json login = LogIn(server, "ANNA", "Blue.Whale7");
    ASSERT_EQ(login["identityId"], "anna");
    const std::string token = login["logintoken"];
    EXPECT_EQ(FirstAnswer(server, "anna", token), "GPd");
    server.Restart();
    EXPECT_EQ(FirstAnswer(server, "anna", token), "GPd");

    Call(server, "ChangePassword",
         {{"username", "ANNA"}, {"oldpassword", "Green.Whale7"}, {"newpassword", "Green.Whale7"}});
    for (int i = 0; i < 6; i++) EXPECT_EQ(LogIn(server, "ANNA", "Blue.Whale7")["login"], "true") << i;
    const Json changed = Call(server, "ChangePassword",
                              {{"username", "ANNA"}, {"oldpassword", "Blue.Whale7"}, {"newpassword", "Green.Whale7"}});
    EXPECT_EQ(FirstAnswer(server, "anna", token), "IncorrectUser");
    EXPECT_EQ(FirstAnswer(server, "anna", changed["logintoken"]), "GPd");

    server.server->Save();
    for (const auto& file : std::filesystem::recursive_directory_iterator(server.folder))
        for (const std::string& secret : {std::string("Whale7"), token}) {
            if (!file.is_regular_file()) continue;
            EXPECT_FALSE(Contains(ReadTextFile(file.path()).value_or(""), secret)) << file.path();
        }
}

TEST_F(NamedPlayer, GuessingIsStoppedAfterAFewAttempts) {
    ASSERT_TRUE(Register("Blue.Whale7"));
    for (int i = 0; i < 5; i++) EXPECT_EQ(LogIn(server, "ANNA", "guess")["tooManyFailedAttempts"], false);
    EXPECT_EQ(LogIn(server, "ANNA", "Blue.Whale7")["tooManyFailedAttempts"], true);
    EXPECT_EQ(LogIn(server, "NOBODY", "guess")["login"], "false");
}

TEST_F(NamedPlayer, RegisteringCannotBeUsedForGuessing) {
    ASSERT_TRUE(Register("Blue.Whale7"));
    for (int i = 0; i < 5; i++) EXPECT_FALSE(Register("Green.Whale7"));
    EXPECT_FALSE(Register("Blue.Whale7"));
}

// A new password would shut out their device, which is their only way to log in.
TEST_F(NamedPlayer, PlayersWithoutAPasswordCannotResetIt) {
    const Json address{{"username", "ANNA"}, {"email", "anna@example.com"}, {"userid", "anna"}};
    EXPECT_EQ(Call(server, "RegisterEmail", address), "SuccessfullySet");
    EXPECT_EQ(Call(server, "LostPassword", {{"email", "anna@example.com"}})["sent"], false);
}

TEST_F(NamedPlayer, AMailLeadsToANewPassword) {
    ASSERT_TRUE(Register("Blue.Whale7"));
    Json address{{"username", "ANNA"}, {"email", "anna@example.com"}, {"userid", "anna"}};
    EXPECT_EQ(Call(server, "RegisterEmail", address), "Refused");  // its login has expired
    address["logintoken"] = LogIn(server, "ANNA", "Blue.Whale7")["logintoken"];
    EXPECT_EQ(Call(server, "RegisterEmail", address), "SuccessfullySet");
    EXPECT_EQ(Call(server, "LostPassword", {{"email", "ben@example.com"}})["sent"], false);
    EXPECT_EQ(Call(server, "LostPassword", {{"email", "anna@example.com"}})["sent"], true);
    EXPECT_EQ(Call(server, "LostPassword", {{"email", "anna@example.com"}})["sent"], true);  // a second mail
    const auto linkOf = [&](const char* name) {
        const std::string mail = ReadTextFile(server.folder / "mails" / name).value_or("");
        return std::string(Trim(std::string_view(mail).substr(mail.find("/mail/"))));
    };
    const std::string link = linkOf("1.txt"), other = linkOf("2.txt");
    std::filesystem::remove(server.folder / "mails" / "1.txt");
    EXPECT_EQ(Call(server, "LostPassword", {{"email", "anna@example.com"}})["sent"], true);
    EXPECT_EQ(linkOf("2.txt"), other) << "a new mail doesn't replace an older one";
    server.Restart();
    EXPECT_TRUE(Contains(Ask(server, "GET " + link + " HTTP/1.1\r\nHost: localhost\r\nConnection: close\r\n\r\n"),
                         "Choose a new password"));  // opening the link doesn't change anything yet
    EXPECT_TRUE(Contains(Post(server, link, "password=short", "application/x-www-form-urlencoded"), "8 to 64"));
    Post(server, link, "password=Red.Whale77", "application/x-www-form-urlencoded");
    EXPECT_EQ(LogIn(server, "ANNA", "Red.Whale77")["login"], "true");
    server.Restart();
    EXPECT_TRUE(Contains(Post(server, link, "password=Any.Other1", "application/x-www-form-urlencoded"), "been used"));
    EXPECT_TRUE(Contains(Post(server, other, "password=Any.Other1", "application/x-www-form-urlencoded"), "expired"));
    EXPECT_EQ(LogIn(server, "ANNA", "Red.Whale77")["login"], "true") << "both links have expired";
}

// All guesses come from one address here, so only the device distinguishes the owner from others.
TEST_F(NamedPlayer, GuessingDoesNotLockOutAKnownDevice) {
    ASSERT_TRUE(Register("Blue.Whale7"));
    const auto logIn = [&](const char* device, const char* password) {
        return Call(server, "LoginWithUserNameAndPassword",
                    {{"username", "ANNA"}, {"password", password}, {"device", device}});
    };
    ASSERT_EQ(logIn("hers", "Blue.Whale7")["login"], "true");
    for (int i = 0; i < 6; i++) logIn("his", "guess");
    EXPECT_EQ(logIn("his", "Blue.Whale7")["tooManyFailedAttempts"], true);
    EXPECT_EQ(logIn("hers", "Blue.Whale7")["login"], "true");
}

TEST_F(NamedPlayer, GuessesDoNotHoldUpOthers) {
    ASSERT_TRUE(Register("Blue.Whale7"));
    server.RunAlone();
    TestClient ben(server, "ben");
    ben.LogIn();
    std::vector<std::unique_ptr<TestClient>> crowd;
    const std::string body = R"({"username":"ANNA","password":"guess"})",
                      request = fmt::format(
                          "POST /Tessmoor_LoginWithUserNameAndPassword:prod HTTP/1.1\r\n"
                          "Host: localhost\r\nContent-Type: application/json\r\n"
                          "Content-Length: {}\r\n\r\n{}",
                          body.size(), body);
    for (int i = 0; i < 100; i++) {
        crowd.push_back(std::make_unique<TestClient>(server, "nobody"));
        crowd.back()->SendBytes({reinterpret_cast<const std::uint8_t*>(request.data()), request.size()});
    }
    for (int i = 0; i < 20; i++) {
        const double start = MonotonicSeconds();
        ben.Ask(Message("ST"), "ST");
        EXPECT_LT(MonotonicSeconds() - start, 0.25);
    }
}

TEST(WebRequests, LeaveEnoughOpenFilesForTheGame) {
    const auto openFiles = [] { return std::distance(std::filesystem::directory_iterator("/proc/self/fd"), {}); };
    constexpr std::string_view half = "GET /ip HTTP/1.1\r\n";
    TestServer server;
    const auto before = openFiles();
    std::vector<std::unique_ptr<TestClient>> crowd;
    for (int i = 0; i < 200; i++) {
        crowd.push_back(std::make_unique<TestClient>(server, "nobody"));
        crowd.back()->SendBytes({reinterpret_cast<const std::uint8_t*>(half.data()), half.size()});
        for (int step = 0; step < 2; step++) server.Step(1);
    }
    EXPECT_LE(openFiles(), before + 200 + 51);
}

// Each guess takes a good part of a second in the thread that hashes, and other logins have to wait.
TEST(Guesses, AreLimitedPerAddressNotPerName) {
    int refused = 0;
    TestServer server;
    const auto guess = [&](const std::string& address, int players) {
        refused = 0;
        for (int i = 0; i < players; i++)
            Passwords::Try(
                *server.server, {.who = "player" + std::to_string(i), .what = "door", .from = address, .next = "word"},
                [&refused](Passwords::Result result, const auto&) { refused += result == Passwords::Result::TooMany; });
        return refused;
    };
    EXPECT_EQ(guess("10.0.0.1", 40), 10);
    EXPECT_EQ(guess("10.0.0.2", 1), 0);
}

// Insight is only for scripts that start their own server.
TEST_F(NamedPlayer, NobodyCanReadTheServersDocuments) {
    TestClient anna(server, "anna");
    anna.LogIn();
    EXPECT_EQ(Ask(server, "GET /insight/" + playerId + " HTTP/1.1\r\nHost: localhost\r\nConnection: close\r\n\r\n"),
              "not found");
}

TEST_F(NamedPlayer, OtherWebsitesCannotSendRequests) {
    ASSERT_TRUE(Register("Blue.Whale7"));
    const std::string body = R"({"username":"ANNA","password":"Blue.Whale7"})";
    const auto ask = [&](const std::string& headers) {
        return Contains(Ask(server, fmt::format("POST /Tessmoor_LoginWithUserNameAndPassword:prod HTTP/1.1\r\n{}"
                                                "Connection: close\r\nContent-Length: {}\r\n\r\n{}",
                                                headers, body.size(), body)),
                        "logintoken");
    };
    const std::string own = "Host: localhost:10001\r\n", json = "Content-Type: application/json\r\n";
    EXPECT_TRUE(ask(own + json));
    EXPECT_TRUE(ask(own + json + "Origin: http://localhost:10001\r\n"));
    EXPECT_FALSE(ask(own + json + "Origin: http://elsewhere.example\r\n"));
    EXPECT_FALSE(ask("Host: elsewhere.example\r\n" + json));
    EXPECT_FALSE(ask(own + "Content-Type: text/plain\r\n"));
    EXPECT_EQ(Post(server, "/Tessmoor_LoginWithUserNameAndPassword:prod", std::string(67'000, ' '), "application/json"),
              "too long");
}

TEST_F(NamedPlayer, ANameThatLooksLikeAnotherIsTaken) {
    TestClient ben(server, "ben");
    ben.LogIn();
    const auto rename = [&](const char* name) {
        return ben.Ask(Message("RenamePlayer").Add("UN", name), "RenamePlayer")["ER"].int32Value();
    };
    server.server->OpenAccount("anna")->name = "LilyB0";
    Names::Note(*server.server, *server.server->OpenAccount("anna"));
    const auto cid = server.server->OpenAccount("cid");
    cid->name = "Olga12";
    server.server->Document("looks", "4f4947413132").content.Set("U", cid->id);  // "OIGA12", recorded long ago
    for (const char* name : {"lilyb0", "IiIy8o", "LilyBD", "Li1yB0", "OIga12", "Admin", "M0D", "The_Mod2", "Moderators",
                             "M0derator", "AdmlnAnna", "SystemBot"})
        EXPECT_EQ(rename(name), int(NameValidity::ReservedName)) << name;
    EXPECT_EQ(rename("Li la"), int(NameValidity::NotValid));
    EXPECT_TRUE(ben.Ask(Message("RenamePlayer").Add("UN", "Aomine"), "RenamePlayer")["S"].boolValue());
}

TEST_F(NamedPlayer, AbandonedNamesAreFreeAndOnesOwnAlwaysIs) {
    const auto anna = server.server->OpenAccount("anna"), ben = server.server->OpenAccount("ben");
    const auto isFree = [&](const char* name, const Account& account) {
        return Names::IsFree(*server.server, name, account);
    };
    EXPECT_FALSE(isFree("ANNA", *ben));
    EXPECT_TRUE(isFree("ANNA", *anna)) << "her own name with other capitals";
    anna->name = "Lila";
    Names::Note(*server.server, *anna);
    server.Restart();
    const auto again = server.server->OpenAccount("anna"), other = server.server->OpenAccount("ben");
    EXPECT_EQ(Names::Find(*server.server, "LILA"), again);
    EXPECT_EQ(Names::Find(*server.server, "Anna"), nullptr);
    EXPECT_TRUE(isFree("Anna", *other));
    EXPECT_FALSE(isFree("IiIa", *other));
    EXPECT_TRUE(isFree("IiIa", *again)) << "it looks like her own name";
}

// The beginning of a player's id is public, and many ids have the same one.
TEST(Newcomers, GetAUniqueName) {
    TestServer server;
    std::map<std::string, std::string> firstWith;
    for (int i = 0;; i++) {
        const std::string identity = "device" + std::to_string(i), start = Server::PlayerIdOf(identity).substr(0, 4);
        const auto [found, isNew] = firstWith.emplace(start, identity);
        if (isNew) continue;
        const auto one = server.server->OpenAccount(found->second), other = server.server->OpenAccount(identity);
        EXPECT_NE(one->name, other->name);
        EXPECT_EQ(Names::Find(*server.server, one->name), one);
        break;
    }
}

TEST_F(NamedPlayer, AnAddressIsConfirmedAndReleasedByMail) {
    const auto address = [&](const char* identity, const char* name) {
        return Call(server, "RegisterEmail", {{"username", name}, {"email", "us@example.com"}, {"userid", identity}});
    };
    int mails = 0;
    std::string mail;  // the last one
    // Follows the link in the mail that this function sends, after some time.
    const auto follow = [&](
                            const char* function, const std::function<void()>& wait = [] {}) {
        EXPECT_EQ(Call(server, function, {{"email", "us@example.com"}}), "Success");
        mail = ReadTextFile(server.folder / "mails" / (std::to_string(++mails) + ".txt")).value_or("");
        const std::size_t start = mail.find("/mail/");
        const std::string link = mail.substr(start, mail.find('\n', start) - start);
        wait();
        const std::string page = Post(server, link, "", "application/x-www-form-urlencoded");
        EXPECT_THAT(Post(server, link, "", "application/x-www-form-urlencoded"),
                    testing::ContainsRegex("been used|expired|Another player"));
        return page;
    };
    const auto known = [&] {
        const Logins::Address now = Logins::AddressOf(*server.server, playerId);
        return now.email + (now.isVerified ? " is verified" : "");
    };
    EXPECT_EQ(Call(server, "SendVerifyEmail", {{"email", "us@example.com"}}), "Failed") << "nobody has this address";
    EXPECT_EQ(address("anna", "ANNA"), "SuccessfullySet");
    EXPECT_EQ(known(), "us@example.com");
    EXPECT_TRUE(Contains(follow("SendVerifyEmail"), "is confirmed"));
    EXPECT_EQ(known(), "us@example.com is verified");
    const std::string other = server.server->OpenAccount("ben")->name;
    EXPECT_EQ(address("ben", other.c_str()), "Refused") << "the address is taken";
    EXPECT_EQ(address("anna", "ANNA"), "Refused") << "a confirmed address can only be changed by mail";

    const auto age = [&](int minutes) {
        for (const Kept* each : AllKeptOf(*server.server))
            if (std::string(each->kind) == "links") {
                auto& link = server.server->Document(each->kind, each->id).content;
                if (link.ContainsKey("time"))
                    link.Set("time", (DateTime::UtcNow() - TimeSpan::FromMinutes(minutes)).ticks);
            }
    };
    EXPECT_TRUE(Contains(follow("SendMailChangeVerification", [&] { age(61); }), "expired"));
    EXPECT_TRUE(Contains(follow("SendMailChangeVerification", [&] { age(59); }), "The address is removed"));
    EXPECT_EQ(known(), "");
    EXPECT_EQ(address("ben", other.c_str()), "SuccessfullySet");
    EXPECT_EQ(Call(server, "LostPassword", {{"email", "us@example.com"}})["sent"], false) << "he has no password";
    const auto move = [&] {
        Call(server, "RegisterEmail", {{"username", other}, {"email", "new@example.com"}, {"userid", "ben"}});
    };
    EXPECT_TRUE(Contains(follow("SendVerifyEmail", move), "different address now"));
    EXPECT_THAT(Logins::FindPlayers(*server.server, "us@example.com"), testing::IsEmpty());
    EXPECT_EQ(address("ben", other.c_str()), "SuccessfullySet");
    EXPECT_EQ(address("anna", "ANNA"), "SuccessfullySet") << "neither has confirmed the address";
    const auto isFaster = [&] { Logins::SetAddress(*server.server, playerId, {"us@example.com", true}); };
    EXPECT_TRUE(Contains(follow("SendVerifyEmail", isFaster), "Another player has this address"));
    EXPECT_THAT(mail, testing::AllOf(testing::HasSubstr(other), testing::HasSubstr("Anna"))) << "both have a link";
    ASSERT_TRUE(Register("Blue.Whale7"));
    for (const char* result : {"Success", "Success", "Failed"})  // the sixth mail within an hour is refused
        EXPECT_EQ(Call(server, "SendVerifyEmail", {{"email", "us@example.com"}}), result);
    EXPECT_EQ(Call(server, "LostPassword", {{"email", "us@example.com"}})["sent"], true) << "this has its own limit";
}
