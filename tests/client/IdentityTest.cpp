#include <gtest/gtest.h>

#include "account/IdentityService.h"
#include "account/UserIdent.h"
#include "base/Settings.h"
#include "engine/scene/NodeLife.h"
#include "engine/scene/Scene.h"

namespace {
// What the identity service answers next.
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
        Settings::Device().DeleteKey("loggedOut");
        Settings::Device().DeleteKey("HaldenIdentity:IdentityId:local");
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

TEST_F(Identity, BelongsToTheDeviceUntilItsPlayerLogsOut) {
    Begin();
    EXPECT_EQ(UserIdent::IsIdReady(), UserIdentState::LoggedOut);  // nobody has begun a game here
    EXPECT_EQ(asked, 0);

    UserIdent::ForceNewHaldenId();
    Begin();
    EXPECT_EQ(UserIdent::IsIdReady(), UserIdentState::Success);
    EXPECT_EQ(UserIdent::GetLoginInfo().identity, "id1");
    UserIdent::UpdateLastLogin("token");
    Begin();
    EXPECT_EQ(UserIdent::GetLoginInfo().identity, "id1");
    EXPECT_EQ(UserIdent::GetLoginInfo().loginToken, "token");

    UserIdent::LogOut();
    Begin();
    EXPECT_EQ(UserIdent::IsIdReady(), UserIdentState::LoggedOut);
    UserIdent::ForceNewHaldenId();
    Begin();
    EXPECT_EQ(UserIdent::GetLoginInfo().identity, "id2");
}

TEST_F(Identity, TellsFailuresApart) {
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

TEST(IdentityService, KeepsTheIdentityUntilALogOut) {
    const std::string first = IdentityService::Create()->GetIdentityId();
    EXPECT_EQ(IdentityService::Create()->GetIdentityId(), first);
    UserIdent::LogOut();
    EXPECT_NE(IdentityService::Create()->GetIdentityId(), first);
}
