// What the avatar wears, says and shows, without the way through the screens.
#include "app/script/Script.h"
#include "base/EnumNames.h"
#include "config/Bubbles.h"
#include "net/client/ControllerHelper.h"
#include "player/avatar/Player.h"
#include "player/record/PlayerData.h"
#include "world/controller/WorldController.h"

namespace {
Player& Avatar() {
    const WorldController* controller = ControllerHelper::worldController;
    if (!controller || !controller->player) throw ScriptFailure("no avatar is in a world");
    return *controller->player;
}

// "wear WeaponPickAxe"
bool Wear(ScriptStep& step) {
    const auto item = BlockTypeNamed(step.Word(1));
    if (!item || !Avatar().myPlayerData->IsItemAvailable(InventoryKey(*item)))
        throw ScriptFailure("the player has no " + step.Word(1));
    Avatar().ChangeWearableOrWeapon(*item, true);
    return true;
}

// "speak Hello": only this client sees the bubble.
bool Speak(ScriptStep& step) {
    Avatar().ShowSpeechBubble(step.Word(1), SpeechBubbleVisualLookType::Default);
    return true;
}

// "gesture Dance"
bool Gesture(ScriptStep& step) {
    const auto animation = Named<AnimationNames>(step.Word(1));
    if (!animation) throw ScriptFailure("there is no animation \"" + step.Word(1) + "\"");
    Avatar().DoBodyExpression(*animation);
    return true;
}

const ScriptVerb verbs[] = {{"wear", Wear}, {"speak", Speak}, {"gesture", Gesture}};
}  // namespace
