#include "client/view/WorldPhoto.h"

#include <chrono>
#include <cstdlib>
#include <future>

#include "base/Files.h"
#include "base/Log.h"
#include "base/Text.h"
#include "client/avatar/Companions.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/RootUI.h"
#include "client/view/BackgroundController.h"
#include "client/view/FreeSpaceController.h"
#include "client/world/WorldController.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Drawable.h"
#include "engine/draw/Pages.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Scene.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "model/config/Layers.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/ItemUseRequests.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

namespace {
constexpr int width = 2560, height = 1920, rowsAFrame = 120;
constexpr float backgroundScale = 4;  // it is drawn for a screen, not for a whole world

// --- The file

// Desktops name this folder in the player's language, and write the name into a file: XDG_PICTURES_DIR="$HOME/Kuvat"
std::string PicturesAtHome(const std::string& home) {
    const std::string names = ReadTextFile(home + "/.config/user-dirs.dirs").value_or("");
    for (const std::string& line : Split(names, '\n'))
        if (const auto parts = Split(line, '"'); parts.size() > 1 && parts[0] == "XDG_PICTURES_DIR=")
            return ReplaceAll(parts[1], "$HOME", home);
    return home + "/Pictures";
}
std::filesystem::path PicturesFolder() {
    const char *pictures = std::getenv("XDG_PICTURES_DIR"), *home = std::getenv("HOME");
    const std::filesystem::path folder = pictures ? pictures : home ? PicturesAtHome(home) : ".";
    return folder / "VantoraScreenshots";
}

// "Vantora.png", "Vantora(1).png" and so on: the first that is free.
std::filesystem::path FreeName(const std::filesystem::path& folder) {
    std::filesystem::path file = folder / "Vantora.png";
    std::error_code problem;  // if the folder can't be read, saving fails anyway
    for (int i = 1; std::filesystem::exists(file, problem); i++) file = folder / fmt::format("Vantora({}).png", i);
    return file;
}

// Where the photo is written until its camera is used up. If that never happens, the next photo replaces it.
std::filesystem::path Draft() { return PicturesFolder() / ".Vantora.png"; }
std::future<bool> writing;  // outlives the world

bool Publish() {
    const std::filesystem::path file = FreeName(PicturesFolder());
    std::error_code problem;
    std::filesystem::rename(Draft(), file, problem);
    problem ? LogError("Failed to create : {}", file.string()) : LogInfo("Screenshot created : {}", file.string());
    return !problem;
}

// --- What the player is shown: half as large, in the same place of the atlas each time

const Sprite* Shown(const Picture& picture) {
    static const int page = Sprites::AddPage(width / 2, height / 2);
    static const Sprite sprite{"photo", page, {0, 0, width / 2, height / 2}, {width / 2, height / 2}};
    Picture half(width / 2, height / 2);
    for (int y = 0; y < half.height; y++)
        for (int x = 0; x < half.width; x++)
            for (int channel = 0; channel < 4; channel++)
                half.Pixel(x, y)[channel] = std::uint8_t(
                    (picture.Pixel(2 * x, 2 * y)[channel] + picture.Pixel(2 * x + 1, 2 * y)[channel] +
                     picture.Pixel(2 * x, 2 * y + 1)[channel] + picture.Pixel(2 * x + 1, 2 * y + 1)[channel]) /
                    4);
    Sprites::Paint(page, 0, 0, half);
    return &sprite;
}
struct Photo {
    const Sprite* picture = nullptr;
    bool isSaved = false;
} lastPhoto;

class WorldScreenshotUI : public PopupMenuUI {
public:
    void FindOwnComponents() override { OnPress("PositiveButton", &WorldScreenshotUI::Close); }
    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        SetLabel("HeaderText", Text("SCREENSHOT_TITLE"));
        SetLabel("PositiveButton/PositiveText", Text("CLOSE"));
        SetLabel("BodyText", Text(lastPhoto.isSaved ? "SCREENSHOT_SAVED_GALLERY" : "SCREENSHOT_ACCESS"));
        ShowIfAny("FailText", lastPhoto.isSaved ? "" : Text("SCREENSHOT_ERROR"));
        FindComponent<Image>("ScreenshotImage")->sprite = lastPhoto.picture;
        FindGameObject("ScreenshotImage")->SetActive(lastPhoto.picture != nullptr);
        FindGameObject("FailImage")->SetActive(lastPhoto.picture == nullptr);
    }

private:
    void HideCompleted() override {
        PopupMenuUI::HideCompleted();
        if (const Sprite* picture = std::exchange(lastPhoto, {}).picture) Sprites::Clear(picture->page);
        FindComponent<Image>("ScreenshotImage")->sprite = nullptr;
        Renderer::ForgetPicture();
    }
};
const ScreenMaker<WorldScreenshotUI> ENTRY{Screen::WorldScreenshotUI};

// --- Taking it

// Hides everything visible on the node and below it until the end of the scope.
class Hidden {
public:
    explicit Hidden(Node* node) {
        if (!node) return;
        for (Drawable* part : node->GetComponentsInChildren<Drawable>(true))
            if (std::exchange(part->visible, false)) parts.push_back(part);
    }
    ~Hidden() {
        for (Drawable* part : parts) part->visible = true;
    }
    Hidden(const Hidden&) = delete;

private:
    std::vector<Drawable*> parts;
};

void DrawWorld(const World& world, const Player& avatar) {
    const Hidden photographer(avatar.node), companion(Familiars::NodeOf(avatar)),
        weather(ControllerHelper::mainCamera->node), buildingMarks(ControllerHelper::freeSpaceController->node),
        sky(ControllerHelper::backgroundCamera->node),  // made for the player's own view
        darkness(Scenes::FindByName("WorldLighting"));
    const Rect bounds = world.GetWorldBounds();
    Node* eye = Node::Create("Photographer");
    Camera* camera = eye->AddComponent<Camera>();
    camera->SetEnabled(false);  // it only draws here
    camera->pictureSize = {width, height};
    camera->orthographicSize = height / 2 / 100.0f;
    Renderer::BeginPicture(width, height);

    Node* backdrop = ControllerHelper::backgroundController->node;
    camera->layers = 1u << Layers::Backdrop;
    camera->background = BackgroundController::GetCameraColor(world.worldBackground);
    backdrop->SetLocalScale({backgroundScale, backgroundScale});
    const Vector2 origin = backdrop->Position().XY(),
                  view = ControllerHelper::mainCamera->node->Position().XY() - origin;
    eye->SetPosition(origin + view * backgroundScale);  // for the horizon that the player sees
    camera->DrawNow();
    backdrop->SetLocalScale({1, 1});

    eye->SetPosition(bounds.Center());
    camera->layers = ~(1u << Layers::Backdrop | 1u << Layers::Invisible | 1u << Canvas::layer);
    camera->clear = false;
    camera->DrawNow();
    Renderer::EndPicture();
    DestroyNow(eye);
}

bool isTaking = false;
bool IsWriting() { return writing.valid() && writing.wait_for(std::chrono::seconds(0)) != std::future_status::ready; }

// On the way to another world or to the menu, the server ignores the request that uses up the camera.
bool IsLeaving() {
    return SessionState::connectionStatus == PlayerConnectionStatus::InLimbo ||
           SessionState::connectionStatus == PlayerConnectionStatus::InMenus;
}

// Reads a part of the picture each frame; a thread writes the file.
class Development : public Component {
public:
    BlockType camera = BlockType::None;

    void Start() override { StartRoutine(Develop()); }
    void OnDestroy() override { isTaking = false; }

private:
    Routine Develop() {
        auto picture = std::make_shared<Picture>(width, height);
        for (int row = 0; row < height; row += rowsAFrame) {
            Renderer::ReadPicture(*picture, row, rowsAFrame);
            co_await Wait::NextFrame();
        }
        writing = std::async(std::launch::async, [picture] { return SavePng(*picture, Draft()); });
        while (IsWriting() || IsLeaving()) {
            co_await Wait::NextFrame();
        }
        const bool isWritten = writing.get();
        if (StaticPlayer::playerData->IsItemAvailable(InventoryKey(camera))) {  // not dropped or traded meanwhile
            lastPhoto = {Shown(*picture), isWritten && Publish()};
            if (lastPhoto.isSaved) OutgoingMessages::SendTakePhoto(camera);
            ControllerHelper::rootUI->Open(Screen::WorldScreenshotUI);
        }
        Destroy(node);
    }
};

void Flash() {
    constexpr float fade = 0.1f, hold = 0.1f;
    Node* flash = CreatePiece("ScreenshotFlash", RootUI::GetParentForMenus());
    flash->rectangle->Fill();
    flash->AddComponent<Image>()->isTouchTarget = false;
    flash->rectangle->alpha = 0;
    Tweens::InTurn(flash->rectangle,
                   {Tweens::Alpha(flash->rectangle, 1, fade).With(Ease::Linear), Tweens::Pause(flash->rectangle, hold),
                    Tweens::Alpha(flash->rectangle, 0, fade).With(Ease::Linear)})
        .WhenDone(flash->rectangle, [flash] { Destroy(flash); });
}
}  // namespace

bool WorldPhoto::Take(BlockType camera) {
    const WorldController* controller = ControllerHelper::worldController;
    if (isTaking || IsWriting() || !controller || !controller->world || !controller->player ||
        !ControllerHelper::rootUI)
        return false;
    isTaking = true;
    DrawWorld(*controller->world, *controller->player);
    Flash();
    Node::Create("PhotoDevelopment")->AddComponent<Development>()->camera = camera;
    return true;
}
