// Every test of the client starts with the same state, whatever ran before it: the game's pictures, tables and layouts,
// English texts, the same day and random numbers, a device without saved settings, no sound, and a window of 1280 x 720
// in which frames are composed but not drawn.
#include <gtest/gtest.h>

#include "base/Files.h"
#include "base/Random.h"
#include "base/Settings.h"
#include "client/account/ProtectedStore.h"
#include "client/account/UserIdent.h"
#include "client/audio/AudioManager.h"
#include "client/avatar/remote/NetworkPlayers.h"
#include "client/services/ads/NimbusAdsManager.h"
#include "client/session/ConnectionEnd.h"
#include "engine/Engine.h"
#include "engine/device/Input.h"
#include "engine/device/Window.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Scene.h"
#include "engine/sound/Mixer.h"
#include "engine/sound/Sound.h"
#include "engine/ui/LayoutFile.h"
#include "features/clans/Clans.h"
#include "features/friends/Friends.h"
#include "model/config/Device.h"
#include "model/config/Process.h"
#include "model/config/csv/Tables.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/OutgoingMessages.h"
#include "model/transport/BrindleTime.h"
#include "model/transport/SessionState.h"

namespace {
// Tests start at noon on a day without events, during the entry phase of the outfit contest.
DateTime Now() {
    static const DateTime begin = DateTime::UtcNow();
    return DateTime::FromDate(2026, 12, 28, 12) + (DateTime::UtcNow() - begin);
}

class Environment : public testing::Environment {
    void SetUp() override {
        ASSERT_TRUE(Window::Open({.headless = true}));
        ASSERT_TRUE(Sprites::LoadPack(AssetPath("pictures.pack")));
        Renderer::isSeen = false;
        ConfigData::InitConfigData();
    }
    void TearDown() override { Window::Close(); }
};

void EndSession() {
    NetworkPlayers::ResetOtherPlayers();
    SessionState::connectionStatus = PlayerConnectionStatus::NotConnected;
    SessionState::specialFlag = false;
    StaticPlayer::currentWorldRandomEvents.clear();
    StaticPlayer::currentWorldRandomEventEndTimes.clear();
    OutgoingMessages::Open(false);
    OutgoingMessages::ClearMessages();
    OutgoingMessages::ClearPriorityMessagesIfThereAreAny();
    for (const ConnectionEnd* each : Entered<ConnectionEnd>::All()) each->forget();
    UserIdent::ForgetPlayer();
    ClanListUI::ClearAllClanValues();
    FriendsUI::HasNews();  // notices that the player has changed, as the next one may have the same id
}

// Lets the sounds of the last test's scene end. Tests that need sounds have to set the folder.
void EndSounds() {
    Scenes::EndAll();
    for (const SoundGroup group : {SoundGroup::Effects, SoundGroup::Music, SoundGroup::Ambient}) {
        Mixer::SetVolume(group, 0);
        Mixer::Mute(group, false);
    }
    std::array<float, 2 * Mixer::rate / 50> rest;
    Mixer::Mix(rest.data(), int(rest.size() / 2));
    Sounds::SetFolder({});
    AudioManager::isCardGameShown = false;
}

class FreshStart : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override {
        if (Window::Size() != Vector2{1280, 720} || Window::DotsPerInch() != 96) Window::Resize(1280, 720, 96);
        if (std::exchange(ConfigData::languageSelection, 0) != 0) ConfigData::ReloadLocalization();
        Layouts::SetFolder(AssetPath("ui"));
        Engine::Clear();
        Input::Clear();
        EndSounds();
        EndSession();
        Settings::Device() = {};
        ProtectedStore::Device() = {};
        NimbusAdsManager::isWatchingAd = false;
        ConfigData::isSaveLoaded = false;  // the first scene reads the settings again
        BrindleTime::SetTimeOffset(Now(), 0, 0);
        Random::Seed(1);
    }
};

[[maybe_unused]] const bool isRegistered = [] {
    testing::AddGlobalTestEnvironment(new Environment);
    testing::UnitTest::GetInstance()->listeners().Append(new FreshStart);
    return true;
}();
}  // namespace
