// The client's start: options, settings, window, and the loop that runs frames.
#include <chrono>
#include <cstdio>
#include <future>
#include <thread>

#include "app/Options.h"
#include "app/Skeleton.h"
#include "app/script/Script.h"
#include "base/Files.h"
#include "base/Settings.h"
#include "base/Time.h"
#include "client/account/ProtectedStore.h"
#include "client/account/UserIdent.h"
#include "client/session/SceneLoader.h"
#include "client/ui/mainmenu/MainMenuLogic.h"
#include "client/view/BlockViewerShadow.h"
#include "engine/Engine.h"
#include "engine/device/Window.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Scene.h"
#include "engine/sound/Mixer.h"
#include "engine/sound/Sound.h"
#include "engine/ui/LayoutFile.h"
#include "model/config/Deployment.h"
#include "model/config/Device.h"
#include "model/config/csv/Tables.h"
#include "model/player/StaticPlayer.h"
#include "model/transport/AsynchronousClient.h"

namespace {
void UseOptions(const Options& options) {
    if (options.data != "-") {
        Settings::Device().Open(options.data / "settings");
        ProtectedStore::Device().Open(options.data);
    }
    if (!options.world.empty()) StaticPlayer::WorldJoinSuccess(options.world);  // so the title scene goes there
    if (options.language) Settings::Device().SetInt(ConfigData::languageSelectionKey, *options.language);
    if (!options.script.empty()) Settings::Device().SetInt(ConfigData::updateInfoKey, MainMenuLogic::updateInfoVersion);
    ConfigData::ReadDeployment(ReadTextFile(AssetPath("deployment.txt")).value_or(""));
    const bool isNamed = options.serverPort != 0;
    if (!isNamed && ConfigData::serverAddress.empty()) return;
    AsynchronousClient::serverAddress = isNamed ? options.serverHost : ConfigData::serverAddress;
    AsynchronousClient::port = isNamed ? options.serverPort : ConfigData::serverPort;
}

void ReadPicturesAndTables() {
    Sprites::LoadPack(AssetPath("pictures.pack"));
    ConfigData::InitConfigData();
}

void EnterFirstScene(const Options& options) {
    Layouts::SetFolder(AssetPath("ui"));
    Sounds::SetFolder(AssetPath("audio"));
    Scenes::Load(options.showsBlocks ? BlockViewerShadow::sceneName : SceneLoader::titleScreenSceneName);
}

// Waits until the next frame is due, and returns that time, so that small delays don't add up. A 60 Hz display limits
// the frames itself, and our limit is slightly higher, so that we never fall behind it. Faster displays and drivers
// without a graphics chip don't limit us: then a frame lasts as long as a step of the world.
double WaitForNextFrame(double last) {
    const bool isSlow = ConfigData::fpsSetting == FPSSetting::FPS30;
    const double due = last + 1.0 / (isSlow ? 30 : Window::HoldsFramesBack() ? 62 : 60), now = MonotonicSeconds();
    if (now >= due) return now;
    std::this_thread::sleep_for(std::chrono::duration<double>(due - now));
    return due;
}

void Play(const Options& options) {
    const bool byScript = !options.script.empty();
    double last = MonotonicSeconds() - 1.0 / 60;  // the first frame runs at once
    while (!Engine::IsEnding()) {
        if (byScript && !Script::Step()) return;
        const double now = Script::MayHurry() ? MonotonicSeconds() : WaitForNextFrame(last);
        const float seconds = float(now - last);
        Engine::RunFrame(byScript ? Script::FrameSeconds(seconds) : seconds);
        last = now;
    }
    if (byScript) throw ScriptFailure("the game ended before the script did");
}
}  // namespace

int main(int count, char** arguments) {
    const std::vector<std::string_view> words(arguments + 1, arguments + count);
    if (const auto help = std::ranges::find(words, "--help"); help != words.end()) {
        const bool isAboutScripts = help + 1 != words.end() && help[1] == "script";
        std::fputs((isAboutScripts ? Script::Help() : Options::Help()).c_str(), stdout);
        return EXIT_SUCCESS;
    }
    const auto options = Options::Read(count, arguments);
    if (!options) return 2;
    try {
        UseOptions(*options);
    } catch (const std::exception& problem) {  // settings that can't be read mustn't be overwritten
        fmt::print(stderr, "brindle: {}\n", problem.what());
        return EXIT_FAILURE;
    }
    int result = EXIT_SUCCESS;
    try {
        if (!options->script.empty()) Script::Open(options->script);
        if ((options->headless || !options->script.empty()) && !Script::isNewcomer) UserIdent::BeginAsKnownPlayer();
        // While the window opens, as both take about equally long.
        std::future<void> reading;
        if (options->skeleton.empty()) reading = std::async(std::launch::async, ReadPicturesAndTables);
        Window::Options window;
        window.width = options->width, window.height = options->height, window.headless = options->headless;
        window.dotsPerInch = float(options->dotsPerInch);
        window.notch = float(options->notch);
        if (!Window::Open(window)) return EXIT_FAILURE;
        Renderer::isSeen = !options->headless;
        Mixer::Open(!options->headless);
        if (!options->skeleton.empty()) {
            if (!PrintSkeleton(options->skeleton)) result = EXIT_FAILURE;
        } else {
            reading.get();  // throws if that has failed
            EnterFirstScene(*options);
            Play(*options);
        }
    } catch (const ScriptFailure& failure) {
        fmt::print(stderr, "{}\n    {}\n", Script::CurrentPlace(), failure.what());
        result = EXIT_FAILURE;
    } catch (const std::exception& problem) {
        fmt::print(stderr, "brindle: {}\n", problem.what());
        result = EXIT_FAILURE;
    }
    Scenes::EndAll();
    Script::Close();
    Settings::Device().Save();
    Mixer::Close();
    Window::Close();
    return result;
}
