// No screen makes the player wait: long lists first fill the visible part, and the rest in the next frames.
#include <gmock/gmock.h>

#include "app/script/ScreenSample.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/framework/Rows.h"
#include "engine/Engine.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "model/player/InventoryDataFactory.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"

namespace {
// A player with years of progress.
std::shared_ptr<PlayerData> OldHand() {
    auto player = std::make_shared<PlayerData>();
    player->inventorySlots = 600;
    for (int i = 1; i <= 560; i++) {
        const InventoryKey item(BlockType(i * 7));
        player->AddItemToInventory(item, 5, InventoryDataFactory::SpawnDataClassForEnum(item.blockType));
    }
    return player;
}

int RowsMade(const Node& screen) {
    int count = 0;
    for (const Rows* rows : screen.GetComponentsInChildren<Rows>(true)) count += rows->node->ChildCount();
    return count;
}
}  // namespace

TEST(FirstFrames, CreateOnlyTheVisibleRows) {
    constexpr int most = 120;  // of a hundred friends, for example
    StaticPlayer::SetPlayerData(OldHand());
    Canvas* canvas = Canvas::Create("CanvasUI");
    ControllerHelper::rootUI = canvas->node->AddComponent<RootUI>();
    for (const Screen screen : Screens::All())
        for (const std::string& sample : ScreenSample::NamesOf(screen)) {
            if (const auto tell = ScreenSample::Find(screen, sample)) tell();
            BaseMenuUI* made = Screens::Create(screen, canvas->node, 1280, 720);
            made->DoVisualRefresh();
            EXPECT_LE(RowsMade(*made->node), most) << NameOf(screen) << " " << sample;
            DestroyNow(made->node);
        }
    Scenes::EndAll();
}
