#include <gmock/gmock.h>

#include "AvatarStage.h"
#include "Folders.h"
#include "base/Files.h"
#include "base/Log.h"
#include "client/audio/AudioManager.h"
#include "client/audio/SoundTable.h"
#include "client/session/ControllerHelper.h"
#include "client/world/WorldSounds.h"
#include "engine/sound/Mixer.h"
#include "engine/sound/Sound.h"
#include "model/config/CardTypes.h"
#include "model/config/EnemyTypes.h"
#include "model/config/blocks/BlockTable.h"
#include "model/transport/SessionState.h"
#include "model/world/BlockType.h"
#include "model/world/World.h"
#include "model/world/WorldEnums.h"

namespace {
std::string ClipOf(const std::vector<SoundKind>& kinds, SoundType type, SoundKey by, int key) {
    const SoundKind::Choice* choice = kinds[std::size_t(type)].Find(by, key);
    return choice && !choice->clips[0].empty() ? choice->clips[0].substr(std::strlen("SFX/")) : "";
}
}  // namespace

TEST(SoundKinds, TheTableIsCompleteAndEveryKeyHasItsClip) {
    int warnings = 0;
    ListenToLog([&](LogLevel, const std::string&) { warnings++; });
    const auto kinds = ReadSoundKinds(ReadTextFile(SOURCE_DIR "/assets/sounds/kinds.txt").value_or(""),
                                      [](const std::string&) { return true; });
    ListenToLog({});
    EXPECT_EQ(warnings, 0);
    for (std::size_t i = 0; i < kinds.size(); i++) EXPECT_FALSE(kinds[i].choices.empty()) << NameOf(SoundType(i));

    const struct {
        SoundType type;
        SoundKey by;
        int key;
        const char* clip;
    } cases[] = {
        {SoundType::PlayerStep, SoundKey::Material, int(BlockMaterialClass::Wood), "step_wood1"},
        {SoundType::PlayerStep, SoundKey::Material, int(BlockMaterialClass::Cow), "step_generic1"},
        {SoundType::PlayerStep, SoundKey::Block, int(BlockType::SoilBlock), "step_generic1"},  // uses its material
        {SoundType::PlayerHit, SoundKey::Block, int(BlockType::SoilBlock), "swing_sword1"},
        {SoundType::ActivateBlock, SoundKey::Block, int(BlockType::SoilBlock), ""},
        {SoundType::PlayerWings, SoundKey::Block, int(BlockType::WingsDemon), "wing_flap1"},
        {SoundType::PlayerWings, SoundKey::Block, int(BlockType::WingsIonThrusters), "ion_thruster"},
        {SoundType::GotHitFromBlock, SoundKey::Block, int(BlockType::AcidFall), "drown"},
        {SoundType::AIEnemySelfDestruction, SoundKey::Enemy, int(AIEnemyType::Gassy), "Mining_gassy_explode"},
        {SoundType::CardPackCardReveal, SoundKey::Rarity, int(CardRarity::Uncommon), "flip_card"},
        {SoundType::ButtonClick, SoundKey::Block, int(BlockType::SoilBlock), "click1"},
        {SoundType::LabBossCrash, SoundKey::Enemy, int(AIEnemyType::LaboratoryBoss), "lab_boss_crash"},
    };
    for (const auto& each : cases) EXPECT_EQ(ClipOf(kinds, each.type, each.by, each.key), each.clip) << int(each.type);
    EXPECT_EQ(kinds[std::size_t(SoundType::PlayerStep)].Find(SoundKey::Material, 0)->clips.size(), 5u);
    EXPECT_EQ(
        kinds[std::size_t(SoundType::GotHitFromAIEnemy)].Find(SoundKey::Enemy, int(AIEnemyType::LaboratoryBoss))->reach,
        Fake3DAudioDistance::Long);
}

// Players see and hear when it is switched on, and when it is switched off.
TEST(SoundKinds, ItemsSwitchedByAHitAreSeenAndHeard) {
    const auto kinds = ReadSoundKinds(ReadTextFile(SOURCE_DIR "/assets/sounds/kinds.txt").value_or(""),
                                      [](const std::string&) { return true; });
    std::vector<std::string> silent, unseen;
    for (int i = 0; i < int(BlockType::END_OF_THE_ENUM); i++) {
        const auto type = BlockType(i);
        if (ConfigData::GetHitBuffer(type) < 1) continue;
        const std::string name(NameOf(type));
        const bool rattles = type == BlockType::Dice;  // with sounds of its own
        for (const SoundType way : {SoundType::ActivateBlock, SoundType::DeactivateBlock})
            if (!rattles && ClipOf(kinds, way, SoundKey::Block, i).empty()) silent.push_back(name);
        const bool turns = name.starts_with("WiringTriggerPuzzle");
        if (!turns && !ConfigData::ShouldBlockUseSpriteAnimation(type) &&
            !ConfigData::GetShouldBlockUseAnimalAnimation(type) &&
            !ConfigData::ShouldBlockUseEffectSpriteAnimation(type) && !ConfigData::ShouldBlockUseLight(type))
            unseen.push_back(name);
    }
    EXPECT_THAT(silent, testing::IsEmpty());
    EXPECT_THAT(unseen, testing::IsEmpty());
}

TEST(SoundKinds, EveryClipOfTheTableExists) {
    Sounds::SetFolder(AssetPath("audio"));
    std::vector<std::string> missing;
    for (const SoundKind& kind : ReadSoundKinds(ReadTextFile(AssetPath("audio/kinds.txt")).value_or(""),
                                                [](const std::string&) { return true; }))
        for (const auto& [key, choice] : kind.choices)
            for (const std::string& clip : choice.clips)
                if (!clip.empty() && !Sounds::Exists(clip)) missing.push_back(clip);
    EXPECT_THAT(missing, testing::IsEmpty());
}

// All plays end with "no errors", so each of them checks this, too.
TEST_F(AvatarStage, AMissingSoundIsReportedOnce) {
    Build({"@   ", "####"});
    Sounds::SetFolder(AssetPath("audio"));
    auto* audio = controller->node->AddComponent<AudioManager>();
    static std::vector<std::string> errors;
    ListenToLog([](LogLevel level, const std::string& line) {
        if (level == LogLevel::Error) errors.push_back(line);
    });
    for (int time = 0; time < 2; time++) {
        audio->PlaySFX(SoundType::ActivateBlock, BlockType::SoilBlock);
        audio->PlaySFX(SoundType::DeathByBlock, BlockType::SoilBlock);  // the table says that it is silent
        EXPECT_GT(audio->PlaySFX(SoundType::CardPackCardReveal), 0);
        Sounds::Find("SFX/nowhere");
    }
    ListenToLog({});
    EXPECT_THAT(errors, testing::ElementsAre(
                            "the sound ActivateBlock of SoilBlock has no clip",
                            "the sound CardPackCardReveal of None was requested without the key that selects its clip",
                            "there is no sound \"SFX/nowhere\""));
}

TEST_F(AvatarStage, EveryWorldHasItsMusic) {
    Build({"@   ", "####"});
    Sounds::SetFolder(AssetPath("audio"));
    auto* audio = controller->node->AddComponent<AudioManager>();
    for (int index = 1; index < 28; index++) {
        audio->PlayMusic(index);
        EXPECT_TRUE(audio->IsMusicPlaying() && audio->IsPlayingMusicSameAsWanted(index)) << audio->GetMusicName(index);
    }
    for (const int place : {0, 1, 2, 3}) {
        audio->PlayAmbient({place});
        EXPECT_TRUE(audio->IsAmbientPlaying()) << place;
    }
}

TEST_F(AvatarStage, SharedMusicGoesOnInTheNextWorld) {
    Build({"@   ", "####"});
    Sounds::SetFolder(AssetPath("audio"));
    auto* audio = controller->node->AddComponent<AudioManager>();
    ControllerHelper::audioManager = audio;
    controller->PlayMusic(3);
    audio->FadeOutMusic();
    std::vector<float> second(2 * Mixer::rate);
    Mixer::Mix(second.data(), Mixer::rate / 10);  // a quick journey
    controller->PlayMusic(3);
    Mixer::Mix(second.data(), Mixer::rate);
    EXPECT_EQ(Mixer::Volume(SoundGroup::Music), 0);
}

TEST_F(AvatarStage, AfterAScreensMusicAnEventsMusicComesBeforeTheWorlds) {
    Build({"@   ", "####"});
    Sounds::SetFolder(AssetPath("audio"));
    auto* audio = controller->node->AddComponent<AudioManager>();
    ControllerHelper::audioManager = audio;
    SessionState::connectionStatus = PlayerConnectionStatus::InRoom;
    constexpr int worlds = 3, summers = 15, ofAMatch = 21;
    World& world = *controller->world;
    world.musicIndex = worlds;
    world.worldRandomEventData.emplace_back().eventType = WorldRandomEventType::Summer;
    world.SetWorldRandomEventRunning(WorldRandomEventType::Summer, true);
    for (const int wanted : {summers, worlds}) {
        audio->PlayMusic(ofAMatch);
        BringWorldsSoundsBack();
        EXPECT_TRUE(audio->IsPlayingMusicSameAsWanted(wanted)) << wanted;
        world.SetWorldRandomEventRunning(WorldRandomEventType::Summer, false);
    }
}

TEST(SoundKinds, FrequentSoundsAreLimited) {
    SoundKind kind;
    kind.canPlaySoundTime = 0.5, kind.lastTime = 1;
    EXPECT_FALSE(kind.CanPlaySound(1.25));
    EXPECT_TRUE(kind.CanPlaySound(1.5));
    EXPECT_FALSE(kind.CanPlaySound(1.75));
    kind.canPlaySoundTime = 0;
    EXPECT_TRUE(kind.CanPlaySound(1.75) && kind.CanPlaySound(1.75));
}
