// Parrots and robots say one of their texts when the avatar steps next to them: one each time it comes.
#include <vector>

#include "client/audio/AudioManager.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/session/SceneLoader.h"
#include "client/view/SignWorldMessages.h"
#include "client/world/WorldController.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Scene.h"
#include "model/config/text/CleanText.h"
#include "model/items/Signs.h"
#include "model/world/World.h"

namespace {
class TalkingBlocks : public Component {
public:
    void Update() override {
        WorldController* controller = ControllerHelper::worldController;
        if (!controller || !controller->world || !controller->player) return;
        const Vector2i here = controller->player->GetPlayerMapPointForServer();
        for (Greeted& each : greeted)
            if (each.speaksUntil <= Clock::time && std::exchange(each.wasStill, false) &&
                As<IRandomSign>(controller->world->GetWorldItemData(each.tile)))  // unless something else is there now
                controller->DeactivateSpriteAnimation(each.tile);
        std::erase_if(greeted, [&](const Greeted& each) {
            return !IsBeside(each.tile, here) && each.speaksUntil <= Clock::time;
        });
        for (Vector2i tile = here - Vector2i{1, 1}; tile.x <= here.x + 1; tile.x++)
            for (tile.y = here.y - 1; tile.y <= here.y + 1; tile.y++)
                if (controller->world->IsMapPointInWorld(tile)) Greet(*controller, tile);
    }

private:
    static bool IsBeside(Vector2i a, Vector2i b) { return std::abs(a.x - b.x) <= 1 && std::abs(a.y - b.y) <= 1; }

    void Greet(WorldController& controller, Vector2i tile) {
        const WorldItem item = controller.world->GetWorldItemData(tile);
        const auto* talker = As<IRandomSign>(item);
        if (!talker || std::ranges::find(greeted, tile, &Greeted::tile) != greeted.end()) return;
        const std::string text = CleanToShow(TextUse::Sign, talker->GetRandomText());
        if (text.empty()) return;
        const float seconds = SignWorldMessages::SecondsToRead(text);
        greeted.push_back({tile, Clock::time + seconds, !item->isAnimationOn});
        controller.ShowRemoteTimedSignMessage(tile, seconds, text);
        controller.ActivateSpriteAnimation(tile);
        AudioManager::Play(SoundType::ActivateBlock, item->blockType);
    }

    struct Greeted {
        Vector2i tile;
        double speaksUntil;
        bool wasStill;  // it moves only while it speaks
    };
    std::vector<Greeted> greeted;  // until it has ended and the avatar has left
};

const SceneMaker ENTRY{SceneLoader::worldSceneName,
                       [] { Node::Create("TalkingBlocks")->AddComponent<TalkingBlocks>(); }};
}  // namespace
