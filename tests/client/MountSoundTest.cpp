// Sounds that last for as long as their source runs: engines, hives, warning lights.
#include "AvatarStage.h"
#include "base/Files.h"
#include "client/audio/AudioManager.h"
#include "client/audio/MountAudioUpdater.h"
#include "client/view/TileBehaviour.h"
#include "engine/sound/Heard.h"
#include "features/runs/Pursuer.h"
#include "features/runs/Runs.h"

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

TEST_F(AvatarStage, DeadPlayersMakeNoSwimmingOrFlyingSounds) {
    Sounds::SetFolder(AssetPath("audio"));
    ControllerHelper::audioManager = controller->node->AddComponent<AudioManager>();
    const auto isHeard = [](const char* clip) { return std::ranges::count(HeardClips(), clip) > 0; };
    const auto dieHearing = [&](const char* clip) {
        EXPECT_TRUE(isHeard(clip)) << clip;
        player->isDead = true;
        Step();
        EXPECT_FALSE(isHeard(clip)) << clip;
    };
    Build({"~@~", "~~~", "###"});
    dieHearing("SFX/swim");

    Build({"  @  ", "#####"});
    player->SetPlayerJumpModeIfNeeded(AnimationHotSpots::Back, BlockType::JetPackPlasma);
    Run(6);
    for (const bool isInTheAir : {false, true}) {
        player->OnButtonUp(UIActionButtonName::JumpButton);
        Step();
        player->OnButtonDown(UIActionButtonName::JumpButton);
        Step();
        EXPECT_EQ(player->IsRocketActive(), isInTheAir);
    }
    dieHearing("SFX/jet_loop");
}

TEST_F(AvatarStage, HivesAndWarningLightsAreHeardFiveTilesAway) {
    Build({"@      ", "#######"});
    Sounds::SetFolder(AssetPath("audio"));
    ControllerHelper::audioManager = controller->node->AddComponent<AudioManager>();
    const Vector2i here = player->GetPlayerMapPoint();
    for (const auto& [type, clip] :
         {std::pair(BlockType::WildBeeHive, "SFX/bees"), std::pair(BlockType::WarningLight, "SFX/warning_light")})
        for (const int way : {6, 5}) {
            const auto behaviours = TileBehaviours::MakeFor(here + Vector2i{way, 0}, type);
            ASSERT_EQ(behaviours.size(), 1u) << clip;
            behaviours[0]->FixedStep();
            Node* hum = Scenes::FindByName("Hum");
            ASSERT_EQ(hum != nullptr, way == 5) << clip;
            if (!hum) continue;
            const auto* sound = hum->GetComponent<AudioSource>();
            ASSERT_TRUE(sound && sound->sound) << clip;
            EXPECT_EQ(sound->sound->name, clip);
            EXPECT_TRUE(sound->IsPlaying());
            DestroyNow(hum);
        }
}

TEST_F(AvatarStage, TheSawOfARaceIsEquallyLoudAllAlongTheTrack) {
    Build({"@   ", "####"});
    Sounds::SetFolder(AssetPath("audio"));
    ControllerHelper::audioManager = controller->node->AddComponent<AudioManager>();
    Runs::InstantiateJetRaceSaw();
    auto* saw = Scenes::FindByName("JetRaceSaw")->GetComponent<Pursuer>();
    for (const int column : {1, 30, 500}) {
        player->node->SetPosition(WorldController::ConvertPlayerMapPointToWorldPoint({column, 8}));
        saw->Place(Place().x - 0.45f, Place().x + 1);
        saw->Begin({});  // it waits there for the start
        for (float age = 0; age < 1.1f; age += Clock::deltaTime) saw->Update();
        saw->GetComponent<LoopingSound>()->LateUpdate();
        EXPECT_FLOAT_EQ(saw->GetComponent<AudioSource>()->settings.volume, ConfigData::sfxVolume) << column;
    }
    player->isDead = true;
    saw->Place(Place().x + 5, Place().x + 9);
    saw->Begin({});
    for (float age = 0; age < 1.1f; age += Clock::deltaTime) saw->Update();
    saw->GetComponent<LoopingSound>()->LateUpdate();
    EXPECT_EQ(std::ranges::count(HeardClips(), "SFX/race_saw"), 0) << "it has gone by";
}

TEST_F(AvatarStage, ALoopingSoundResumesAfterLosingItsVoiceToLouderOnes) {
    Build({"@   ", "####"});
    Sounds::SetFolder(AssetPath("audio"));
    ControllerHelper::audioManager = controller->node->AddComponent<AudioManager>();
    const Sound* clip = Sounds::Find("SFX/jet_loop");
    auto* hum = player->node->AddComponent<LoopingSound>();
    hum->Play(clip);
    EXPECT_TRUE(hum->IsPlaying());
    std::vector<Mixer::Voice> louder;
    for (int i = 0; i < 100; i++) louder.push_back(Mixer::Play(*clip, {.volume = 2, .loop = true}));
    EXPECT_FALSE(hum->IsPlaying());
    for (const Mixer::Voice voice : louder) Mixer::Stop(voice);
    hum->LateUpdate();
    EXPECT_TRUE(hum->IsPlaying());
}
