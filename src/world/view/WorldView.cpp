#include "world/view/WorldView.h"

#include "config/Layers.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Node.h"
#include "engine/ui/Canvas.h"
#include "net/client/ControllerHelper.h"
#include "world/view/BackgroundController.h"
#include "world/view/BrindleCamera.h"
#include "world/view/DamageController.h"
#include "world/view/FreeSpaceController.h"
#include "world/view/GenericStorage.h"
#include "world/view/PixelPerfectCamera.h"
#include "world/view/TileAnimations.h"
#include "world/view/TileView.h"
#include "world/view/WaitingBlockController.h"

namespace {
template <class T>
T* Make(const char* tag) {
    Node* node = Node::Create(tag);
    node->tag = tag;
    return node->AddComponent<T>();
}

// The backdrop's camera hangs beside the world's: both follow the avatar, and the backdrop's layers follow them.
void MakeCameras() {
    Node* rig = Node::Create("CameraRig");
    rig->tag = "BrindleCamera";
    const auto camera = [&](const char* tag, int depth, std::uint32_t layers) {
        Node* eye = Node::Create(tag, rig);
        eye->tag = tag;
        Camera* made = eye->AddComponent<Camera>();
        made->depth = depth;
        made->layers = layers;
        return made;
    };
    camera("BackgroundCamera", -1, 1u << Layers::Backdrop);
    constexpr std::uint32_t elsewhere = 1u << Layers::Backdrop | 1u << Layers::Invisible | 1u << Canvas::layer;
    Camera* main = camera("MainCamera", 0, ~elsewhere);
    main->clear = false;
    PixelPerfectCamera* grid = main->node->AddComponent<PixelPerfectCamera>();
    grid->pixelatedPostProcessing = false;
    grid->fitType = PixelPerfectFitType::Smooth;  // in steps of the art, a running avatar would tremble on the screen
    grid->subpixelOffset = {-1, 1};  // the grid meets the corners of the screen's pixels, not their middles
    rig->AddComponent<BrindleCamera>();
}
}  // namespace

void WorldView::Build() {
    GenericStorage::MakeOnce();
    MakeCameras();
    Make<BackgroundController>("Background");
    Make<TileView>("TileView");
    Make<TileAnimations>("TileAnimations");
    Make<DamageController>("DamageController");
    Make<WaitingBlockController>("WaitingBlockController");
    Make<FreeSpaceController>("FreeSpaceController");
    ControllerHelper::Init();
}
