// A signal runs from a trigger through gates to the items that it switches. One run visits a tile at most once, so that
// loops end.
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/PlacedBlocks.h"
#include "model/config/rules/PlacedItemRights.h"
#include "model/config/rules/Traps.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/items/Doors.h"
#include "model/items/Portals.h"
#include "model/world/World.h"
#include "model/world/WorldPresenter.h"

using namespace WiringConfigData;

namespace {
SignalState StateIf(bool isOn) { return isOn ? SignalState::ON : SignalState::OFF; }

// The outputs of gates, calculated on demand and kept for the run.
class Gates {
public:
    explicit Gates(const World& world) : world(world) {}

    // A gate is DISABLED if none of its inputs is known. While it is being calculated, it counts as unknown itself.
    SignalState Output(Vector2i p) {
        WiringItem* item = world.GetWiringItemData(p);
        if (!item) return SignalState::DISABLED;
        if (!IsWiringLogicGate(item->blockType)) return StateOf(world.GetWorldItemData(p));
        if (const auto known = states.find(p); known != states.end()) return known->second;
        states[p] = SignalState::DISABLED;
        return states[p] = Reckon(p, *item);
    }
    void Forget(Vector2i p) { states.erase(p); }

private:
    SignalState Reckon(Vector2i p, WiringItem& gate) {
        std::vector<SignalState> inputs;
        for (const Vector2i input : gate.inputs) {
            SignalState state = Output(input);
            const WiringItem* source = world.GetWiringItemData(input);
            if (state == SignalState::ON && !source->IsOutputAvailable(p)) state = SignalState::OFF;
            inputs.push_back(state);
            if (state != SignalState::DISABLED && gate.DoesSingleInputCompleteEvaluation(state == SignalState::ON))
                break;
        }
        const auto isKnown = [](SignalState state) { return state != SignalState::DISABLED; };
        if (std::ranges::none_of(inputs, isKnown)) return SignalState::DISABLED;
        const bool first = inputs[0] == SignalState::ON;
        if (GetMaxWiringInputsByBlockType(gate.blockType) == 1) return StateIf(gate.EvaluateInput(first));
        return StateIf(gate.EvaluateInput(first, inputs.size() > 1 && inputs[1] == SignalState::ON));
    }

    const World& world;
    std::unordered_map<Vector2i, SignalState> states;
};
}  // namespace

void World::EvaluateWiringItemEffect(Vector2i start, SignalState incoming, EvaluationType type) {
    RunSignal(start, incoming, type, false);
}
void World::EvaluateWiringItemEffectForConstantWiringWireableItems(Vector2i start, SignalState incoming,
                                                                   EvaluationType type) {
    RunSignal(start, incoming, type, true);
}

void World::RunSignal(Vector2i start, SignalState incoming, EvaluationType type, bool isEcho) {
    Gates gates(*this);
    std::unordered_set<Vector2i> visited;
    struct Arrival {
        Vector2i p;
        SignalState state;
    };
    std::vector<Arrival> waiting{{start, incoming}};  // the next one last
    while (!waiting.empty()) {
        const auto [p, arriving] = waiting.back();
        waiting.pop_back();
        WiringItem* item = GetWiringItemData(p);
        if (!item || !visited.insert(p).second) continue;

        SignalState passedOn;
        if (IsWiringLogicGate(item->blockType)) {
            const SignalState before = item->lastKnownState;
            gates.Forget(p);
            passedOn = gates.Output(p);
            const bool isSettled =
                passedOn == before && !DoesLogicGateRequireConstantStateEvaluation(item->blockType, type);
            if (isSettled && (isEcho || !DoesLogicGateRequireConstantTraverse(item->blockType))) continue;
            item->lastKnownState = passedOn;
        } else {
            passedOn = SwitchByWire(p, arriving, type, isEcho);
        }
        for (auto output = item->outputs.rbegin(); output != item->outputs.rend(); ++output) {
            const bool isOff = passedOn == SignalState::ON && !item->IsOutputAvailable(*output);
            waiting.push_back({*output, isOff ? SignalState::OFF : passedOn});
        }
    }
}

// Returns the item's previous state, which is what a trigger passes on.
SignalState World::SwitchByWire(Vector2i p, SignalState arriving, EvaluationType type, bool isEcho) {
    const WorldItem item = GetWorldItemData(p);
    if (!item) return isEcho ? arriving : SignalState::OFF;
    const SignalState before = StateOf(item);
    const bool isMomentary = ConfigData::ShouldSetIsAnimationOnToFalseAfterServerMessage(item->blockType);
    if (isEcho && isMomentary) return SignalState::DISABLED;
    const bool turnOn = arriving == SignalState::ON;
    // Barriers also depend on the battle, not only on the wire.
    bool isChanged = turnOn != (before == SignalState::ON) || As<IBattleBarrier>(item);
    // A drum is struck once when its signal comes on, however often that arrives, and not when it goes off.
    if (isMomentary) {
        const SignalState last = std::exchange(GetWiringItemData(p)->lastKnownInput, arriving);
        isChanged = turnOn && last != SignalState::ON && type != EvaluationType::Connect;
    }
    if (isChanged && IsWiringWireableItem(item->blockType)) SetWiringWireableItemState(p, item, turnOn);
    return before;
}

void World::SetWiringWireableItemState(Vector2i p, const WorldItem& item, bool turnOn) {
    const BlockType type = item->blockType;
    const auto show = [&](bool isOn) {
        if (isOn)
            presenter.ActivateSpriteAnimation(p);
        else
            presenter.DeactivateSpriteAnimation(p);
    };
    if (auto* door = As<IDoor>(item)) {
        door->isLocked = !turnOn;
        presenter.CheckDoorCollider(p);
        if (door->isLocked) presenter.CheckDoorAnimationDeactivateByWiring(p);
    } else if (auto* portal = As<IPortal>(item)) {
        if (type != BlockType::PortalCryptic) portal->isLocked = !turnOn;
    } else if (auto* barrier = As<IBattleBarrier>(item)) {
        barrier->isOpen = turnOn == (GetBattleState(p) != BattleState::Off);
        ProcessWorldItemBaseItem(*item);
        show(!barrier->isOpen);
        presenter.CheckBattleBarrierCollider(p, false);
    } else if (auto* block = As<IDisappearingBlock>(item)) {
        block->isOpen = !turnOn;
        ProcessWorldItemBaseItem(*item);
        show(!block->isOpen);
        presenter.CheckDisappearingBlockCollider(p, false);
    } else if (ConfigData::GetHitBuffer(type) > 0) {
        const bool isOn = turnOn && (!ConfigData::IsBlockTrap(type) || CheckShouldTrapBeOnByWiring(p));
        // A drum is struck only now: players who arrive later find it at rest.
        item->isAnimationOn = isOn && !ConfigData::ShouldSetIsAnimationOnToFalseAfterServerMessage(type);
        show(isOn);
        if (!ShouldPlayActivateOrDeactivateAudioByWiringUpdate(type)) return;
        if (isOn)
            presenter.PlayActivateBlock(p, type);
        else
            presenter.PlayDeactivateBlock(p, type);
    }
}

SignalState World::GetWiringOutputState(Vector2i p) {
    const BlockType type = GetBlockTypeForWiring(p);
    if (IsAnyWiringTrigger(type)) return StateOf(GetWorldItemData(p));
    if (!IsWiringLogicGate(type) || !IsWiringItemBaseConnectedToAnyTrigger(p)) return SignalState::DISABLED;
    return Gates(*this).Output(p);
}
