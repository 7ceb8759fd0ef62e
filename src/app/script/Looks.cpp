// What the avatar wears, says and shows, without going through the screens.
#include "app/script/Script.h"
#include "app/script/Shown.h"
#include "base/EnumNames.h"
#include "client/avatar/Player.h"
#include "client/avatar/actions/PixelTeleport.h"
#include "model/config/Bubbles.h"
#include "model/player/PlayerData.h"

namespace {
// "wear WeaponPickAxe"
bool Wear(ScriptStep& step) {
    const auto item = BlockTypeNamed(step.Word(1));
    if (!item || !ShownAvatar().myPlayerData->IsItemAvailable(InventoryKey(*item)))
        throw ScriptFailure("the player has no " + step.Word(1));
    ShownAvatar().ChangeWearableOrWeapon(*item, true);
    return true;
}

// "undress PantsJeansBlue"
bool Undress(ScriptStep& step) {
    const auto item = BlockTypeNamed(step.Word(1));
    const auto& worn = ShownAvatar().myPlayerData->hotSpotsBlockTypes;
    if (!item || std::ranges::find(worn, *item) == worn.end())
        throw ScriptFailure("the avatar doesn't wear " + step.Word(1));
    ShownAvatar().UndressWearableOrWeapon(*item, true);
    return true;
}

// "speak Hello": only this client sees the bubble.
bool Speak(ScriptStep& step) {
    ShownAvatar().ShowSpeechBubble(step.Word(1), SpeechBubbleVisualLookType::Default);
    return true;
}

// "gesture Dance"
bool Gesture(ScriptStep& step) {
    const auto animation = Named<AnimationNames>(step.Word(1));
    if (!animation) throw ScriptFailure("there is no animation \"" + step.Word(1) + "\"");
    ShownAvatar().DoBodyExpression(*animation);
    return true;
}

// "teleport out EntrancePortal"
bool TeleportByPixels(ScriptStep& step) {
    const BlockType portal = BlockNamed(step.Word(2));
    step.Word(1) == "in" ? PixelTeleport::ActivateIn(ShownAvatar(), portal)
                         : PixelTeleport::ActivateOut(ShownAvatar(), portal);
    return true;
}

const ScriptVerb ENTRY[] = {{"wear", "wear WeaponPickAxe | the avatar puts on an item from the inventory", Wear},
                            {"undress", "undress PantsJeansBlue | it takes that off", Undress},
                            {"speak", "speak \"Hello\" | shows a speech bubble over the avatar", Speak},
                            {"gesture", "gesture Dance | the avatar makes that gesture, if the player has it", Gesture},
                            {"teleport",
                             "teleport out EntrancePortal, teleport in Portal | the avatar disappears or appears as in "
                             "that portal, pixel by pixel or spinning as a whole",
                             TeleportByPixels}};
}  // namespace
