#include <gtest/gtest.h>
#include <unistd.h>

#include "base/Files.h"
#include "base/Settings.h"
#include "client/account/IdentityService.h"
#include "client/account/ProtectedStore.h"
#include "client/account/UserIdent.h"
#include "engine/Engine.h"
#include "engine/scene/NodeLife.h"
#include "engine/scene/Scene.h"
#include "model/config/Device.h"
#include "model/player/StaticPlayer.h"
#include "model/transport/AsynchronousClient.h"

namespace {
// The next answer of the identity service.
enum class Answer { Id, Nothing, NoConnection, Refusal };
Answer answer;
int asked;

class Service : public IdentityService {
    std::string GetIdentityId() override {
        asked++;
        if (answer == Answer::NoConnection) throw NoConnection("the cable is out");
        if (answer == Answer::Refusal) throw std::runtime_error("no more identities");
        return answer == Answer::Id ? "id" + std::to_string(asked) : "";
    }
};

class Identity : public testing::Test {
protected:
    Identity() {
        IdentityService::create = [] { return std::unique_ptr<IdentityService>(new Service()); };
        UserIdent::LogOut();  // of earlier tests
        Settings::Device().DeleteKey("loggedOut");
        ProtectedStore::Device().Delete("HaldenIdentity:IdentityId:local");
        answer = Answer::Id;
        asked = 0;
    }
    ~Identity() override {
        Scenes::EndAll();
        IdentityService::create = nullptr;
    }
    static UserIdent* Begin() {
        Scenes::EndAll();
        UserIdent* service = Node::Create("UserIdent")->AddComponent<UserIdent>();
        NodeLife::StartNewOnes();
        return service;
    }
};
}  // namespace

TEST_F(Identity, BelongsToTheDeviceUntilThePlayerLogsOut) {
    Begin();
    EXPECT_EQ(UserIdent::IsIdReady(), UserIdentState::LoggedOut);  // nobody has started a game here
    EXPECT_EQ(asked, 0);

    UserIdent::ForceNewHaldenId();
    Begin();
    EXPECT_EQ(UserIdent::IsIdReady(), UserIdentState::Success);
    EXPECT_EQ(UserIdent::GetLoginInfo().identity, "id1");
    UserIdent::UpdateLastLogin("token");
    UserIdent::UpdateLastLogin(std::string(20'000, 'x'));  // nobody could log in with such a long token
    Begin();
    EXPECT_EQ(UserIdent::GetLoginInfo().identity, "id1");
    EXPECT_EQ(UserIdent::GetLoginInfo().loginToken, "token");

    StaticPlayer::email = "ann@home.example";
    UserIdent::LogOut();
    EXPECT_EQ(StaticPlayer::email, "") << "the next player may not have one";
    Begin();
    EXPECT_EQ(UserIdent::IsIdReady(), UserIdentState::LoggedOut);
    UserIdent::ForceNewHaldenId();
    Begin();
    EXPECT_EQ(UserIdent::GetLoginInfo().identity, "id2");
}

// Otherwise somebody else's server could use its visitors' identities to play on their own servers.
TEST_F(Identity, IsDifferentOnEachServer) {
    const std::string home = AsynchronousClient::serverAddress;
    UserIdent::ForceNewHaldenId();
    Begin();
    UserIdent::UpdateLastLogin("token");
    AsynchronousClient::serverAddress = "elsewhere.example";
    Begin();
    EXPECT_EQ(UserIdent::GetLoginInfo().identity, "id2");
    EXPECT_EQ(UserIdent::GetLoginInfo().loginToken, "");
    AsynchronousClient::serverAddress = home;
    AsynchronousClient::port++;
    Begin();
    EXPECT_EQ(UserIdent::GetLoginInfo().identity, "id3");
    AsynchronousClient::port--;
    Begin();
    EXPECT_EQ(UserIdent::GetLoginInfo().identity, "id1");
    EXPECT_EQ(UserIdent::GetLoginInfo().loginToken, "token");
    UserIdent::LogOut();
}

// Otherwise they would suddenly play as somebody else.
TEST_F(Identity, PlayersWithALostIdentityCanLogIn) {
    UserIdent::ForceNewHaldenId();
    Begin();
    Settings::Device().SetString(ConfigData::lastPlayerIDSaveKey, "ann");
    ProtectedStore::Device().Delete("HaldenIdentity:IdentityId:local");
    Begin();
    EXPECT_EQ(UserIdent::IsIdReady(), UserIdentState::LoggedOut);
    UserIdent::ForceNewHaldenId();  // starts a new game
    Begin();
    EXPECT_EQ(UserIdent::GetLoginInfo().identity, "id2");
    UserIdent::LogOut();
}

TEST_F(Identity, DistinguishesFailures) {
    const std::pair<Answer, UserIdentState> cases[] = {{Answer::NoConnection, UserIdentState::NoConnection},
                                                       {Answer::Refusal, UserIdentState::Error},
                                                       {Answer::Nothing, UserIdentState::Error}};
    for (const auto& [failure, state] : cases) {
        UserIdent::ForceNewHaldenId();
        answer = failure;
        UserIdent* service = Begin();
        EXPECT_EQ(UserIdent::IsIdReady(), state);
        answer = Answer::Id;
        service->RetryConnection();
        EXPECT_EQ(UserIdent::IsIdReady(), UserIdentState::Success);
        UserIdent::LogOut();
    }
}

TEST(IdentityService, KeepsTheIdentityUntilThePlayerLogsOut) {
    const std::string first = IdentityService::Create()->GetIdentityId();
    EXPECT_EQ(IdentityService::Create()->GetIdentityId(), first);
    UserIdent::LogOut();
    EXPECT_NE(IdentityService::Create()->GetIdentityId(), first);
}

// An earlier version saved it unprotected.
TEST_F(Identity, IsMovedOutOfTheSettings) {
    Settings& settings = Settings::Device();
    settings.SetString("HaldenIdentity:IdentityId:local", "old");
    settings.SetInt("loggedOut", 0);
    Begin();
    EXPECT_EQ(UserIdent::GetLoginInfo().identity, "old");
    EXPECT_FALSE(settings.HasKey("HaldenIdentity:IdentityId:local"));
}

TEST(ProtectedStoreFiles, OneFlippedBitLosesNothing) {
    const auto folder = std::filesystem::temp_directory_path() / fmt::format("brindle-secrets-{}", getpid());
    std::filesystem::create_directories(folder);
    ProtectedStore store;
    store.Open(folder);
    ASSERT_TRUE(store.Set("identity", "ann"));
    std::vector<std::filesystem::path> files;
    for (const auto& entry : std::filesystem::directory_iterator(folder)) files.push_back(entry.path());
    ASSERT_EQ(files.size(), 4u);
    for (const char* copy : {"secrets.copy", "secrets.key.copy"}) std::filesystem::remove(folder / copy);
    ProtectedStore().Open(folder);  // as after a version without copies
    for (const auto& file : files) {
        EXPECT_EQ(std::filesystem::status(file).permissions() & std::filesystem::perms(0077),
                  std::filesystem::perms::none);
        ByteArray bytes = *ReadBinaryFile(file);
        bytes[bytes.size() / 2] ^= 4;
        WriteFile(file, bytes, true);
        ProtectedStore().Open(folder);  // this also repairs it
        ProtectedStore again;
        again.Open(folder);
        EXPECT_EQ(again.Get("identity"), "ann") << file;
    }
    std::filesystem::remove_all(folder);
}

TEST(Registration, SurvivesALostConnection) {
    StaticPlayer::theRealPlayername = "ANN";
    AccountOutcome heard = AccountOutcome::Done;
    struct : Object {
    } listener;
    UserIdent::RegisterUser("ANN", "Blue.Whale7", {&listener, [&](AccountOutcome outcome) { heard = outcome; }});
    for (int i = 0; i < 300 && heard == AccountOutcome::Done; i++) Engine::RunFrame(0.02f), usleep(5000);
    EXPECT_EQ(heard, AccountOutcome::NoConnection);
    EXPECT_TRUE(UserIdent::LogInWithPendingPassword({}));
    UserIdent::ForgetPendingRegistration();
    StaticPlayer::theRealPlayername.clear();
}

// The name is kept by the game's server itself.
TEST(Registration, EndsWithoutAPasswordIfTheServerHasNoHttps) {
    const std::string before = std::exchange(AsynchronousClient::serverAddress, "192.0.2.7");
    StaticPlayer::theRealPlayername = "ANN";
    AccountOutcome heard = AccountOutcome::Done;
    struct : Object {
    } listener;
    UserIdent::RegisterUser("ANN", "Blue.Whale7", {&listener, [&](AccountOutcome outcome) { heard = outcome; }});
    EXPECT_EQ(heard, AccountOutcome::NotSecure);
    EXPECT_FALSE(UserIdent::LogInWithPendingPassword({})) << "the next start would try in vain, too";
    StaticPlayer::theRealPlayername.clear();
    AsynchronousClient::serverAddress = before;
}
