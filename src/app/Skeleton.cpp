#include "app/Skeleton.h"

#include <cstdio>

#include "app/script/ScreenSample.h"
#include "base/Files.h"
#include "base/Log.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/RootUI.h"
#include "engine/device/Window.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/LayoutFile.h"
#include "model/config/csv/Tables.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"

namespace {
// Destroys everything but the created pieces and the nodes above them.
bool KeepCreated(Node& node) {
    bool keeps = node.tag == "Skeleton";
    for (int i = node.ChildCount(); i-- > 0;) {
        if (KeepCreated(*node.Child(i)))
            keeps = true;
        else
            DestroyNow(node.Child(i));
    }
    return keeps;
}
}  // namespace

bool PrintSkeleton(const std::string& name) {
    Sprites::LoadPack(AssetPath("pictures.pack"));
    Layouts::SetFolder(AssetPath("ui"));
    Layouts::UseSkeletons(true);
    ConfigData::InitConfigData();
    StaticPlayer::SetPlayerData(std::make_shared<PlayerData>());
    Canvas* canvas = Canvas::Create("CanvasUI");
    ControllerHelper::rootUI = canvas->node->AddComponent<RootUI>();
    for (const Screen screen : Screens::All()) {
        if (NameOf(screen) != name) continue;
        const bool isDrawn = Layouts::Exists(name);
        BaseMenuUI* made = Screens::Create(screen, canvas->node, int(Window::Size().x), int(Window::Size().y));
        try {
            if (const auto tell = ScreenSample::Find(screen, ScreenSample::NamesOf(screen).front())) tell();
            made->DoVisualRefresh();
        } catch (...) {
            LogException("filling the screen; whatever it would look up later is missing below");
        }
        const bool lacksParts = !isDrawn || KeepCreated(*made->node);
        std::fputs(
            lacksParts ? Layouts::Describe(*made->node).c_str() : "# The screen finds everything that it looks up.\n",
            stdout);
        return true;
    }
    fmt::print(stderr, "no class has a ScreenMaker for \"{}\"\n", name);
    return false;
}
