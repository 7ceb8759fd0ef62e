#include "client/view/WorldView.h"

#include "client/session/ControllerHelper.h"
#include "client/view/BackgroundController.h"
#include "client/view/BrindleCamera.h"
#include "client/view/DamageController.h"
#include "client/view/FreeSpaceController.h"
#include "client/view/GenericStorage.h"
#include "client/view/Ground.h"
#include "client/view/PixelPerfectCamera.h"
#include "client/view/TileAnimations.h"
#include "client/view/TileView.h"
#include "client/view/WaitingBlockController.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Node.h"
#include "engine/ui/Canvas.h"
#include "model/config/Layers.h"

namespace {
template <class T>
T* Make(const char* tag) {
    Node* node = Node::Create(tag);
    node->tag = tag;
    return node->AddComponent<T>();
}

// The backdrop's camera is on the same rig as the world's: both follow the avatar, and the backdrop's layers follow
// them.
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
    main->node->AddComponent<PixelPerfectCamera>();
    rig->AddComponent<BrindleCamera>();
}
}  // namespace

void WorldView::Build() {
    GenericStorage::MakeOnce();
    MakeCameras();
    Make<BackgroundController>("Background");
    Make<TileView>("TileView")->node->AddComponent<Ground>();
    Make<TileAnimations>("TileAnimations");
    Make<DamageController>("DamageController");
    Make<WaitingBlockController>("WaitingBlockController");
    Make<FreeSpaceController>("FreeSpaceController");
    ControllerHelper::Init();
}
