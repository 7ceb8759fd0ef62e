// The engines of flying mounts.
#include "AvatarStage.h"
#include "audio/AudioManager.h"
#include "audio/MountAudioUpdater.h"
#include "base/Files.h"

TEST_F(AvatarStage, AMountHumsLouderAndHigherWhileItIsSteered) {
    Build({"@   ", "####"});
    Sounds::SetFolder(AssetPath("audio"));
    ControllerHelper::audioManager = controller->node->AddComponent<AudioManager>();
    auto* mount = player->node->GetOrAddComponent<MountAudioUpdater>();
    mount->ActivateLogic(BlockType::MountFlyingJetRed);
    const auto* engine = player->GetComponent<LoopingSound>();
    const auto* source = player->GetComponent<AudioSource>();
    ASSERT_TRUE(engine && source && source->sound);
    EXPECT_EQ(source->sound->name, "SFX/mount_jet1");

    const auto fly = [&](AnimationNames animation, float seconds) {
        player->PlayMainAnimation(animation);
        for (float age = 0; age < seconds; age += Clock::deltaTime) mount->Update();
    };
    fly(AnimationNames::MountFlyingIdle, 0.5f);
    EXPECT_NEAR(engine->volume, 0.15f, 0.001f);
    EXPECT_NEAR(engine->pitch, 0.7f, 0.001f);
    fly(AnimationNames::MountFlyingWithInput, 1.1f);
    EXPECT_NEAR(engine->volume, 0.7f, 0.001f);
    EXPECT_NEAR(engine->pitch, 1, 0.001f);
    player->isDead = true;
    mount->Update();
    EXPECT_EQ(engine->volume, 0);
    player->isDead = false;
}
