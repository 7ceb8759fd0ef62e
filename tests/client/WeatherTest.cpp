// Weather and other particles.
#include "Folders.h"
#include "SceneFixture.h"
#include "base/EnumNames.h"
#include "base/Files.h"
#include "client/avatar/Effects.h"
#include "client/session/ControllerHelper.h"
#include "client/view/Weather.h"
#include "engine/draw/Camera.h"
#include "engine/draw/ParticleLooks.h"
#include "engine/scene/Node.h"

TEST(ParticleTable, IsCompleteAndReportsWrongLines) {
    for (const auto& file : std::filesystem::directory_iterator(SOURCE_DIR "/assets/looks/particles"))
        EXPECT_THAT(ParticleLooks::Read(ReadTextFile(file.path()).value_or("")), testing::IsEmpty()) << file.path();
    for (int i = 0; i < int(AvatarEffect::Count); i++) {
        const ParticleLook& look = ParticleLooks::Find(NameOf(AvatarEffect(i)));
        EXPECT_TRUE(look.rate > 0 || look.burst > 0) << NameOf(AvatarEffect(i));
    }

    ParticleLooks::Read("TestSmoke rate 3 life 1 2\n    color ff0000 00ff0080 toward 90 40");
    const ParticleLook& smoke = ParticleLooks::Find("TestSmoke");
    EXPECT_EQ(smoke.lifetime.most, 2);
    EXPECT_EQ(smoke.endColor, Color::FromBytes(0, 255, 0, 128));
    EXPECT_EQ(smoke.spread, 40);
    for (const char* wrong :
         {"TestWrong rate", "TestWrong life soon", "TestWrong colour ff0000", "TestWrong color red"})
        EXPECT_EQ(ParticleLooks::Read(wrong).size(), 1u) << wrong;
}

namespace {
class Weathers : public SceneFixture {
protected:
    Weathers() {
        Scenes::Load("Empty");
        eye = Node::Create("Eye")->AddComponent<Camera>();
        ControllerHelper::mainCamera = eye;
    }
    ParticleSystem* Begin(WeatherType type) {
        sky = Weather::Create(type);
        Run(0.05f);
        return sky->GetComponentInChildren<ParticleSystem>();
    }
    Camera* eye = nullptr;
    Ref<Node> sky;
};
}  // namespace

TEST_F(Weathers, GrowWithTheViewFromTheirOriginalSize) {
    ParticleSystem* rain = Begin(WeatherType::LightRain);
    for (const float size : {2.0f, 1.0f, 2.0f}) {  // not from the previous size
        eye->orthographicSize = 0.96f * size;
        Run(0.05f);
        const Vector2 growth = eye->Visible().Size() / 1.92f;
        const ParticleLook& authored = ParticleLooks::Find("LightRain");
        EXPECT_NEAR(rain->look.lifetime.most, authored.lifetime.most * growth.y, 0.001f);
        EXPECT_NEAR(rain->look.rate, authored.rate * eye->Visible().width / 2.56f, 0.01f);
    }
}

TEST_F(Weathers, FallEverywhereAfterTheCameraJumps) {
    const ParticleSystem* snow = Begin(WeatherType::LightSnow);
    const int before = snow->Count();
    ASSERT_GT(before, 20);
    eye->node->SetPosition(Vector2{30, 12});
    Run(0.05f);
    EXPECT_NEAR(snow->Count(), before, before / 4);
    EXPECT_TRUE(snow->field.Contains({30, 12}));
}
