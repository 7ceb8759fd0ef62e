// Somebody has switched a trigger, drawn or cut a wire, or started an animated block. Every client propagates the
// signals in its own copy of the world.
#include "client/audio/SoundType.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/session/RefusalReason.h"
#include "client/ui/hud/NotificationController.h"
#include "client/world/WorldController.h"
#include "model/config/rules/Faces.h"
#include "model/config/rules/PlacedBlocks.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/requests/NetStrings.h"
#include "model/transport/SessionState.h"
#include "model/world/MapPoints.h"
#include "model/world/World.h"

using namespace MessageReading;
using WiringConfigData::EvaluationType;

namespace {
void Evaluate(Vector2i mapPoint, SignalState incoming, EvaluationType type) {
    CurrentWorld().EvaluateWiringItemEffect(mapPoint, incoming, type);
}
SignalState StateAt(Vector2i mapPoint) { return WiringConfigData::StateOf(CurrentWorld().GetWorldItemData(mapPoint)); }

// ---------------------------------------------------------------------------------------------------------- triggers

// The signal of the local player's own trigger has been sent already. But only the server switches pads and sensors off
// again.
bool IsNews(const WorldItem& trigger, const std::string& user) {
    if (!IsLocal(user)) return true;
    const BlockType type = trigger->blockType;
    const bool isSwitchedOffByServer =
        WiringConfigData::IsWiringPressurePad(type) || WiringConfigData::GetProximitySensorDistance(type) > 0;
    return isSwitchedOffByServer && !WiringConfigData::IsWiringItemBaseOn(trigger);
}

void HandleWiringTriggerItemUpdate(const BSONObject& message) {
    const Vector2i mapPoint = MapPoint(message);
    World& world = CurrentWorld();
    world.WorldItemUpdate(message);
    const WorldItem trigger = world.GetWorldItemData(mapPoint);
    if (!trigger) return;
    if (IsNews(trigger, IdIfAny(message))) return Evaluate(mapPoint, StateAt(mapPoint), EvaluationType::Trigger);
    world.EvaluateWiringItemEffectForConstantWiringWireableItems(mapPoint, StateAt(mapPoint), EvaluationType::Trigger);
}

void HandleWiringItemBaseUpdate(const BSONObject& message) {
    const Vector2i mapPoint = MapPoint(message);
    auto item = WiringItem::Read(BSONObject(message[NetStrings::wiringItemBase]));
    const BlockType type = item ? item->blockType : BlockType::None;
    const bool isClock = WiringConfigData::IsTimer(type) && !WiringConfigData::IsAnyWiringTrigger(type);
    CurrentWorld().WiringItemBaseUpdate(mapPoint, std::move(item));
    Evaluate(mapPoint, SignalState::DISABLED, isClock ? EvaluationType::Timer : EvaluationType::Trigger);
}

// ------------------------------------------------------------------------------------------------------------- wires

// Whether a randomizer has chosen another output: then everything connected to the old one has to be updated.
bool HasRandomizerTurned(Vector2i mapPoint, const WiringItem* next) {
    if (!next || next->blockType != BlockType::WiringLogicGateRANDOMIZER) return false;
    const WiringItem* now = CurrentWorld().GetWiringItemData(mapPoint);
    return !now || now->blockType != next->blockType || !now->IsOutputAvailable(next->randomOutputMapPoint);
}

void EvaluateRoots(Vector2i mapPoint, bool isLocal) {
    World& world = CurrentWorld();
    if (!isLocal)
        for (const Vector2i root : world.GetWiringRootItemMapPointsForWiringItemBase(mapPoint)) {
            const WorldItem trigger = world.GetWorldItemData(root);
            if (trigger && WiringConfigData::IsAnyWiringTrigger(trigger->blockType) &&
                WiringConfigData::IsTimer(trigger->blockType))
                Controller().ClearFakeAnimationOnAtMapPoint(root, !trigger->isAnimationOn);
        }
    world.EvaluateFromRoots(mapPoint);
}

template <bool connects>
void HandleWire(const BSONObject& message) {
    World& world = CurrentWorld();
    const std::vector<Vector2i> ends = ReadMapPoints(message);
    if (ends.size() != 2 || ends[0] == ends[1] || !world.IsMapPointInWorld(ends[0]) ||
        !world.IsMapPointInWorld(ends[1]))
        throw BSONError("a wire needs two different ends in the world");
    const Vector2i from = ends[0], to = ends[1];

    if (!Get(message, NetStrings::Success, true) && message.ContainsKey(NetStrings::ErrorReason)) {
        Notify(NotificationType::Custom, to, {RefusalReason(message)});
        if (connects) world.DisconnectWiringItemsLocally(from, to);
        return;
    }
    auto first = WiringItem::Read(BSONObject(message[NetStrings::wiringFrom]));
    auto second = WiringItem::Read(BSONObject(message[NetStrings::wiringTo]));
    const bool hasTurned = HasRandomizerTurned(from, first.get()) || HasRandomizerTurned(to, second.get());
    world.WiringItemBaseUpdate(from, std::move(first));
    world.WiringItemBaseUpdate(to, std::move(second));
    EvaluateRoots(to, IsLocal(IdIfAny(message)));  // a gate also changes when it loses an input
    if (!connects || hasTurned) Evaluate(from, StateAt(from), EvaluationType::Connect);
}

// -------------------------------------------------------------------------------------------------------- animations

void HandleModifyBlockAnimation(const BSONObject& message) {
    const Vector2i mapPoint = MapPoint(message);
    const bool isOn = message["BewF"].boolValue();
    const WorldItem item = CurrentWorld().GetWorldItemData(mapPoint);
    if (!item || !ConfigData::ShouldSetIsAnimationOnToFalseAfterServerMessage(item->blockType) ||
        CurrentWorld().GetWiringItemData(mapPoint))
        return;
    const int direction = Get(message, NetStrings::Direction, -1);
    if (isOn && ConfigData::IsBlockTurningToy(item->blockType) && direction >= 0 &&
        direction < int(BlockDirection::END_OF_ENUM))
        item->blockDirection = BlockDirection(direction);
    if (isOn)
        Controller().ActivateSpriteAnimation(mapPoint);
    else
        Controller().DeactivateSpriteAnimation(mapPoint);
    Controller().PlayAt(mapPoint, isOn ? SoundType::ActivateBlock : SoundType::DeactivateBlock, item->blockType);
    if (const BSONValue* text = message.Find(NetStrings::OuijaBoardText);
        text && item->blockType == BlockType::OuijaBoard)
        Controller().SetOuijaBoardText(mapPoint, text->int32Value());
}

void HandleWalkByAnimationToBlock(const BSONObject& message) {
    static constexpr BlockSet silent{BlockType::AlienPoisonPlant, BlockType::AlienTentacleTrap};
    const Vector2i mapPoint = MapPoint(message);
    const WorldItem item = CurrentWorld().GetWorldItemData(mapPoint);
    if (!item || !ConfigData::ShouldDoWalkByAnimationToBlock(item->blockType)) return;
    Controller().ActivateSpriteAnimation(mapPoint);
    if (!silent.Contains(item->blockType)) Controller().PlayAt(mapPoint, SoundType::ActivateBlock, item->blockType);
}

const MessageTable ENTRY{
    {"WiT", Needs::World, HandleWiringTriggerItemUpdate},
    {"WirU", Needs::World, HandleWiringItemBaseUpdate},
    {"WiC", Needs::World, HandleWire<true>},
    {"WiD", Needs::World, HandleWire<false>},
    {"MeBA", Needs::World, HandleModifyBlockAnimation},
    {"WBiTB", Needs::World, HandleWalkByAnimationToBlock},
};
}  // namespace
