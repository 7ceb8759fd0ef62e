#include "client/view/TutorialBotSignWorldMessages.h"

#include <memory>
#include <vector>

#include "client/audio/AudioManager.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/FloatingUIElementUtility.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/framework/TextBubble.h"
#include "client/world/WorldController.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/LayoutFile.h"
#include "features/characters/Characters.h"
#include "model/config/text/CleanText.h"
#include "model/config/text/TextManager.h"
#include "model/items/Signs.h"
#include "model/world/World.h"

namespace {
constexpr int reach = 1;  // tiles on each side of the avatar

Ref<Node> speechParent;
struct Speech {
    Vector2i mapPoint;
    std::unique_ptr<TextBubble> bubble;
};
std::vector<Speech> speeches;  // one for each robot that has spoken

// Returns false if its words are already visible.
bool ShowWords(Vector2i mapPoint, const TutorialBotData& robot) {
    auto speech = std::ranges::find(speeches, mapPoint, &Speech::mapPoint);
    if (speech == speeches.end()) {
        Rectangle* piece = Layouts::Load("TextBubble", speechParent)->rectangle;
        speech = speeches.insert(speech, {mapPoint, std::make_unique<TextBubble>(piece, 0.1f)});
    }
    if (speech->bubble->IsShown()) return false;
    // Robots in the game's own worlds speak the player's language.
    const std::string words = robot.text.starts_with("ROBOT_SAYS_") ? Text(robot.text) : robot.text;
    speech->bubble->ShowText(CleanToShow(TextUse::Sign, words));
    return true;
}

void Talk(Vector2i mapPoint, const TutorialBotData& robot) {
    if (!ShowWords(mapPoint, robot)) return;
    Characters::Speak(mapPoint, robot);
    AudioManager::Play(SoundType::ActivateBlock, BlockType::TutorialBot);
}

const TutorialBotData* RobotAt(Vector2i mapPoint) {
    return As<TutorialBotData>(ControllerHelper::worldController->world->GetWorldItemData(mapPoint));
}

void MakeParent() {
    speechParent = CreatePiece("TutorialBotSignWorldMessagesParent", RootUI::GetParentForMenus());
    const float scale = ScreenScale::globalScaleFactorForFloatElements();
    speechParent->SetLocalScale({scale, scale});
    for (const Speech& each : std::exchange(speeches, {}))
        if (const auto* robot = each.bubble->IsShown() ? RobotAt(each.mapPoint) : nullptr)
            ShowWords(each.mapPoint, *robot);
}
void Clear() {
    speeches.clear();
    if (speechParent) Destroy(speechParent);
    speechParent = {};
}
const WorldScreensListener ENTRY{MakeParent, Clear, 20};
}  // namespace

// A robot without a text doesn't silence the others.
void TutorialBotSignWorldMessages::QueryForSignsAtPlayerMapPoint(Vector2i avatar) {
    const World& world = *ControllerHelper::worldController->world;
    if (!speechParent) return;
    for (const auto& [mapPoint, bubble] : speeches) {
        const Vector2i way = mapPoint - avatar;
        const bool isNear = std::max(std::abs(way.x), std::abs(way.y)) <= reach;
        if (!bubble->IsShown() || (isNear && world.GetBlockType(mapPoint) == BlockType::TutorialBot)) continue;
        bubble->Hide();
        Characters::Do(mapPoint, CharacterBody::Pose::Idle, 0);
    }
    for (int x = avatar.x - reach; x <= avatar.x + reach; x++)
        for (int y = avatar.y - reach; y <= avatar.y + reach; y++) {
            const Vector2i p{x, y};
            if (!world.IsMapPointInWorld(p) || world.GetBlockType(p) != BlockType::TutorialBot) continue;
            const TutorialBotData* robot = RobotAt(p);
            if (robot && !robot->text.empty()) Talk(p, *robot);
        }
}

void TutorialBotSignWorldMessages::UpdateMessagePositions() {
    for (const auto& [mapPoint, bubble] : speeches)
        if (bubble->tweenState != BubbleTweenState::Hidden)
            bubble->SetLocalPos(FloatingUIElementUtility::GetFloatingUILocalPos(
                WorldController::ConvertMapPointToWorldPoint(mapPoint)));
}
