// What every test of the client finds, whichever ran before it: the game's pictures, tables and layouts, English texts,
// the same day and random numbers, a device that nobody has played on, silence, and a window of 1280 x 720 in which
// frames are put together but not painted.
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
// Tests begin at noon of a day without a feast, on which the outfit contest takes entries.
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
    FriendsUI::HasNews();  // looks whose friends they are: the next player may have the same id
}

// What the last test's scene has stopped fades away, and makes room. Who wants to hear something names the folder.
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
        ConfigData::isSaveLoaded = false;  // the first scene reads them again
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
