// Wires and what they switch. Clients carry signals through the world by themselves; only timed gates wait for the
// server's clock.
#include "localserver/answers/Wires.h"

#include "base/Numbers.h"
#include "base/Random.h"
#include "base/Time.h"
#include "localserver/Newcomers.h"
#include "localserver/RequestTable.h"
#include "localserver/Server.h"
#include "localserver/answers/HeldTiles.h"
#include "model/items/DataFactory.h"
#include "model/requests/Message.h"
#include "model/transport/BrindleTime.h"
#include "model/world/MapPoints.h"

using namespace WiringConfigData;
using enum BlockType;

void TellTrigger(Room& room, Vector2i p, const std::string& playerId) {
    room.world.EvaluateWiringItemEffect(p, room.world.GetWiringOutputState(p), EvaluationType::Trigger);
    room.Tell(Message("WiT").Add(*room.world.GetWorldItemData(p)).Add(p).AddIf(!playerId.empty(), "U", playerId));
}

namespace {
constexpr int reach = 16;  // wires can be drawn across the screen, even from the farthest view

BSONValue RecordOf(const World& world, Vector2i p) {
    const WiringItem* item = world.GetWiringItemData(p);
    return item ? item->GetAsBSON().value_or(BSONObject()) : BSONObject();
}

// --- Connecting ---

// The client has already drawn or cut the wire, which has switched what hangs on it: this takes it back.
void SendEnds(Session& session, const std::vector<Vector2i>& ends) {
    const World& world = session.room->world;
    for (const Vector2i p : ends) {
        if (!world.IsMapPointInWorld(p)) continue;
        session.Send(Message("WirU").Add(NetStrings::wiringItemBase, RecordOf(world, p)).Add(p));
        session.SendItem(p);
    }
}

template <bool connects>
void AnswerConnection(Session& session, const BSONObject& request) {
    const std::vector<Vector2i> points = ReadMapPoints(request);
    if (!session.isInside || points.size() != 2) throw BSONError("a wire needs two ends");
    World& world = session.room->world;
    const auto all = [&](auto holds) { return std::ranges::all_of(points, holds); };
    const Vector2i from = points[0], to = points[1];
    Message answer(connects ? "WiC" : "WiD");
    answer.Add(points);
    const auto refuse = [&](const char* reason) {  // the key of a text: the client knows the player's language
        session.Send(answer.Add(NetStrings::Success, false).Add(NetStrings::ErrorReason, reason));
        SendEnds(session, points);
    };
    if (!all([&](Vector2i p) { return world.IsMapPointInWorld(p) && session.Reaches(p, reach); }))
        return refuse("WIRING_TOO_FAR");
    if (!all([&](Vector2i p) {
            return !Furniture::IsPartOf(session.room->furniture, p) &&
                   world.DoesPlayerHaveRightToModifyMapPoint(p, &session.account->record, LayerType::Wiring);
        }))
        return refuse("NO_RIGHTS_TO_DO_THAT");
    std::optional<Vector2i> receiver;
    if constexpr (connects) {
        if (world.ConnectWiringItems(from, to)) receiver = to;
    } else {
        receiver = world.DisconnectWiringItems(from, to);
    }
    if (!receiver) return refuse(connects ? "WIRING_NO_INPUTS" : "WIRING_NOT_CONNECTED");
    world.EvaluateFromRoots(*receiver);  // as on the client that has drawn the wire
    answer.Add(NetStrings::wiringFrom, RecordOf(world, from)).Add(NetStrings::wiringTo, RecordOf(world, to));
    session.room->Tell(answer.Add("U", session.account->id));
}

// --- Switching ---

void AnswerTrigger(Session& session, const BSONObject& request) {
    const Vector2i p = session.TileIn(request);
    const World& world = session.room->world;
    const WorldItem item = world.GetWorldItemData(p);
    const WorldItem wanted = DataFactory::SpawnFromBSON(BSONObject(request[NetStrings::WorldItemBase]));
    if (!item || !wanted || !IsAnyWiringTrigger(item->blockType) || !session.Reaches(p, reach)) return;
    const bool mayUse =
        CanAnyoneUseWiringTrigger(item) || world.DoesPlayerHaveRightToModifyMapPoint(p, &session.account->record);
    const auto staysAsItIs = [&] { session.Send(Message("WiT").Add(*item).Add(p)); };
    if (HeldTiles::FeelsPlayers(item->blockType) && !wanted->isAnimationOn) {
        if (!HeldTiles::GiveBack(session, p)) staysAsItIs();
        return;
    }
    if (!mayUse) return staysAsItIs();
    if (HeldTiles::FeelsPlayers(item->blockType)) {
        HeldTiles::Hold(session, p);
        if (item->isAnimationOn) return staysAsItIs();
    }
    item->isAnimationOn = wanted->isAnimationOn;
    if (IsWiringTriggerPuzzle(item->blockType)) item->blockDirection = wanted->blockDirection;
    TellTrigger(*session.room, p, session.account->id);
}

// --- Clocks ---

void TellGate(Room& room, Vector2i p) {
    room.world.EvaluateWiringItemEffect(p, SignalState::DISABLED, EvaluationType::Timer);
    room.Tell(Message("WirU").Add(NetStrings::wiringItemBase, RecordOf(room.world, p)).Add(p));
}

void AnswerDuration(Session& session, const BSONObject& request) {
    const Vector2i p = session.TileIn(request);
    World& world = session.room->world;
    const BlockType type = world.GetBlockWiringType(p);
    if (!IsTimer(type) || !IsWiringLogicGate(type) || !session.Reaches(p, reach) ||
        !world.DoesPlayerHaveRightToModifyMapPoint(p, &session.account->record, LayerType::Wiring))
        return;
    if (!world.GetWiringItemData(p))
        world.WiringItemBaseUpdate(p, WiringItem::Make(type));  // set before its first wire
    WiringItem* gate = world.GetWiringItemData(p);
    const auto seconds = [&](const char* key) { return Truncated<int>(request[key].doubleValue()); };
    gate->SetDurationInSeconds(seconds(NetStrings::wiringSetting1));
    if (request.ContainsKey(NetStrings::wiringSetting2))
        gate->SetOffDurationInSeconds(seconds(NetStrings::wiringSetting2));
    TellGate(*session.room, p);
}

// Each of these moves one gate on by the clock. True when its output changes.
bool RunDelay(WiringItem& gate, SignalState input, std::int64_t now) {
    if (input != gate.lastKnownInput)
        gate.toggles.push_back({now + gate.durationInSeconds * TimeSpan::ticksPerSecond, input});
    gate.lastKnownInput = input;
    if (gate.toggles.empty() || gate.toggles.front().timeStamp > now) return false;
    const SignalState next = gate.toggles.front().state;
    gate.toggles.erase(gate.toggles.begin());
    return std::exchange(gate.lastKnownState, next) != next;
}

bool RunHolder(WiringItem& gate, SignalState input, std::int64_t now) {
    const bool rises = input == SignalState::ON && gate.lastKnownInput != SignalState::ON;
    gate.lastKnownInput = input;
    if (rises) gate.activationTimeStamp = now;
    const bool holds = now < gate.activationTimeStamp + gate.durationInSeconds * TimeSpan::ticksPerSecond;
    const SignalState next = holds ? SignalState::ON : SignalState::OFF;
    return std::exchange(gate.lastKnownState, next) != next || rises;
}

bool RunTimer(WiringItem& gate, SignalState input, std::int64_t now) {
    if (input != SignalState::ON) return false;  // the signal itself switches it off
    const bool isOn = gate.lastKnownState == SignalState::ON;
    std::int64_t start = now;
    if (gate.activationTimeStamp > 0) {
        const int duration = isOn ? gate.durationInSeconds : gate.offDurationInSeconds;
        const std::int64_t due = gate.activationTimeStamp + duration * TimeSpan::ticksPerSecond;
        if (now < due) return false;
        gate.lastKnownState = isOn ? SignalState::OFF : SignalState::ON;
        if (now < due + TimeSpan::ticksPerSecond) start = due;  // or timers that play together would drift apart
    }
    gate.activationTimeStamp = start;
    return true;
}

// Each signal leaves through an output drawn at random.
bool RunRandomizer(WiringItem& gate, SignalState input, std::int64_t) {
    if (input != SignalState::ON || gate.randomOutputMapPoint != noneMapPoint || gate.outputs.empty()) return false;
    gate.randomOutputMapPoint = gate.outputs[std::size_t(Random::Range(0, int(gate.outputs.size())))];
    return true;
}

// Each gate evaluates everything that feeds it, which takes long with thousands in a row. Then the gates get slow, but
// nobody else has to wait.
void RunGates(Room& room, std::int64_t now) {
    struct Turn {
        std::size_t next = 0;
    };
    constexpr double seconds = 0.001;
    constexpr std::size_t mostToggles = 10'000;  // of all gates together, as they are sent with the world
    using Step = bool (*)(WiringItem&, SignalState, std::int64_t);
    constexpr std::pair<BlockType, Step> kinds[] = {{WiringLogicGateDELAYTIMER, RunDelay},
                                                    {WiringLogicGateSIGNALHOLDER, RunHolder},
                                                    {WiringLogicGateTIMER, RunTimer},
                                                    {WiringLogicGateRANDOMIZER, RunRandomizer}};
    std::vector<std::pair<Vector2i, Step>> gates;
    for (const auto& [type, run] : kinds)
        for (const Vector2i p : room.world.GetMapPointsOfBlockType(type, LayerType::Wiring)) gates.emplace_back(p, run);
    const double end = MonotonicSeconds() + seconds;
    for (std::size_t i = 0; i < gates.size() && (i == 0 || MonotonicSeconds() < end); i++) {
        const auto& [p, run] = gates[room.Of<Turn>().next++ % gates.size()];
        WiringItem* gate = room.world.GetWiringItemData(p);
        if (!gate || gate->inputs.empty()) continue;
        const SignalState inputBefore = gate->lastKnownInput;
        std::vector<WiringItem::Toggle>& toggles = gate->toggles;
        const std::size_t togglesBefore = toggles.size();
        if (run(*gate, room.world.GetWiringOutputState(gate->inputs[0]), now)) TellGate(room, p);
        if (toggles.size() > 1 + mostToggles / gates.size()) toggles.erase(toggles.end() - 2);  // the last one stays
        room.isChanged |= gate->lastKnownInput != inputBefore || toggles.size() != togglesBefore;
    }
}
// Timed gates and buttons, and damage that heals.
void RunWires(Room& room, double) {
    World& world = room.world;
    if (world.ReviveObjects()) room.isChanged = true;
    const std::int64_t now = BrindleTime::Get().ticks;
    RunGates(room, now);

    // Buttons jump back.
    std::vector<Vector2i> released;
    world.ForEachWorldItem([&](Vector2i p, const WorldItem& item) {
        WiringItem* button = IsTimer(item->blockType) ? world.GetWiringItemData(p) : nullptr;
        if (!button || !item->isAnimationOn) return;
        if (button->activationTimeStamp <= 0) button->activationTimeStamp = now;
        if (now < button->activationTimeStamp + button->durationInSeconds * TimeSpan::ticksPerSecond) return;
        button->activationTimeStamp = 0;
        item->isAnimationOn = false;
        released.push_back(p);
    });
    for (const Vector2i p : released) TellTrigger(room, p);
}

const Gifts ENTRY{{WeaponWiringTool, 1},         {WiringTriggerLever, 4}, {WiringTriggerButton, 2},
                  {WiringTriggerPressurePad, 2}, {WiringLogicGateAND, 2}, {WiringLogicGateNOT, 2},
                  {WiringLogicGateTIMER, 1},     {HugeMetalFan, 2},       {LockSmall, 1}};
const RoomClock ENTRY{RunWires};
const RequestTable ENTRY{{"WiC", AnswerConnection<true>},
                         {"WiD", AnswerConnection<false>},
                         {"WiT", AnswerTrigger},
                         {"WirU", AnswerDuration}};
}  // namespace
