#include "model/world/WiringItem.h"

#include "model/world/MapPoints.h"

using namespace WiringConfigData;
using enum BlockType;

namespace {
constexpr int secondsOfADay = 86400;

int InDuration(int seconds) { return std::clamp(seconds, 1, secondsOfADay); }
bool Remove(std::vector<Vector2i>& points, Vector2i p) { return std::erase(points, p) > 0; }

// Documents may contain empty entries, and more than there is room for.
std::vector<Vector2i> ReadPoints(const BSONObject& document, std::string_view key, int most) {
    const BSONValue* value = document.Find(key);
    if (!value) return {};
    std::vector<Vector2i> points;
    for (const Vector2i p : value->vector2iListValue())
        if (p != noneMapPoint && !Contains(points, p) && int(points.size()) < most) points.push_back(p);
    return points;
}
SignalState ReadState(const BSONObject& document, std::string_view key) {
    const BSONValue* value = document.Find(key);
    const std::int32_t number = value ? value->int32Value() : -1;
    return number == 0 || number == 1 ? SignalState(number) : SignalState::DISABLED;
}

// The keys of a timed gate's durations. "T" also holds a delay's switches.
struct DurationKeys {
    const char *on = nullptr, *off = nullptr;
};
DurationKeys DurationKeysOf(BlockType type) {
    switch (type) {
        case WiringLogicGateDELAYTIMER: return {"D"};
        case WiringLogicGateSIGNALHOLDER: return {"H"};
        case WiringLogicGateTIMER: return {"T", "F"};
        default: return {};
    }
}
bool HasTimeStamp(BlockType type) { return IsTimer(type) && type != WiringLogicGateDELAYTIMER; }
bool ReactsToChanges(BlockType type) {
    return type == WiringLogicGateDELAYTIMER || type == WiringLogicGateSIGNALHOLDER || type == WiringLogicGateTOGGLE;
}
}  // namespace

std::unique_ptr<WiringItem> WiringItem::Make(BlockType blockType) {
    if (!IsWiringItemBase(blockType)) return nullptr;
    auto item = std::make_unique<WiringItem>(blockType);
    if (IsAnyWiringTrigger(blockType)) item->durationInSeconds = 3;
    return item;
}

std::unique_ptr<WiringItem> WiringItem::Read(const BSONObject& document) {
    const BSONValue* number = document.Find("1");
    auto item = number && IsBlockType(number->int32Value()) ? Make(BlockType(number->int32Value())) : nullptr;
    if (!item) return nullptr;
    const BlockType type = item->blockType;

    if (IsWiringWireableItem(type)) {
        if (document.ContainsKey("x") && document.ContainsKey("y"))
            item->ConnectFrom({document["x"].int32Value(), document["y"].int32Value()});
        return item;
    }
    item->inputs = ReadPoints(document, "2", GetMaxWiringInputsByBlockType(type));
    item->outputs = ReadPoints(document, "3", GetMaxWiringOutputsByBlockType(type));
    if (document.ContainsKey("2")) item->lastKnownState = ReadState(document, "4");
    if (ReactsToChanges(type)) item->lastKnownInput = ReadState(document, "L");
    if (const BSONValue* time = document.Find("5"); time && HasTimeStamp(type))
        item->activationTimeStamp = time->int64Value();
    if (type == WiringLogicGateRANDOMIZER && document.ContainsKey("rx") && document.ContainsKey("ry"))
        item->randomOutputMapPoint = {document["rx"].int32Value(), document["ry"].int32Value()};
    if (type == WiringLogicGateDELAYTIMER && document.ContainsKey("T") && document.ContainsKey("S")) {
        const auto times = document["T"].int64ListValue();
        const auto states = document["S"].int32ListValue();
        for (std::size_t i = 0; times.size() == states.size() && i < times.size(); i++)
            item->toggles.push_back({times[i], SignalState(std::clamp(states[i], -1, 1))});
    }
    const DurationKeys keys = DurationKeysOf(type);
    if (const BSONValue* on = keys.on ? document.Find(keys.on) : nullptr)
        item->durationInSeconds = InDuration(on->int32Value());
    if (const BSONValue* off = keys.off ? document.Find(keys.off) : nullptr)
        item->offDurationInSeconds = InDuration(off->int32Value());
    return item;
}

std::optional<BSONObject> WiringItem::GetAsBSON() const {
    if (!HasConnections() && !CanExistWithoutConnections()) return std::nullopt;
    BSONObject document;
    document.Set("1", blockType);
    if (IsWiringWireableItem(blockType)) {
        document.Set("x", inputs.front().x);
        document.Set("y", inputs.front().y);
        return document;
    }
    if (!inputs.empty()) {
        document.Set("2", inputs);
        if (lastKnownState != SignalState::DISABLED) document.Set("4", lastKnownState);
    }
    if (!outputs.empty()) document.Set("3", outputs);
    if (HasTimeStamp(blockType) && activationTimeStamp > 0) document.Set("5", activationTimeStamp);
    if (blockType == WiringLogicGateRANDOMIZER && !outputs.empty() && randomOutputMapPoint != noneMapPoint) {
        document.Set("rx", randomOutputMapPoint.x);
        document.Set("ry", randomOutputMapPoint.y);
    }
    if (!toggles.empty()) {
        std::vector<std::int64_t> times;
        std::vector<std::int32_t> states;
        for (const Toggle& toggle : toggles) {
            times.push_back(toggle.timeStamp);
            states.push_back(std::int32_t(toggle.state));
        }
        document.Set("T", times);
        document.Set("S", states);
    }
    const DurationKeys keys = DurationKeysOf(blockType);
    if (keys.on) document.Set(keys.on, durationInSeconds);
    if (keys.off) document.Set(keys.off, offDurationInSeconds);
    if (ReactsToChanges(blockType) && lastKnownInput != SignalState::DISABLED) document.Set("L", lastKnownInput);
    return document;
}

bool WiringItem::HasFreeInputs() const { return int(inputs.size()) < GetMaxWiringInputsByBlockType(blockType); }
bool WiringItem::HasFreeOutputs() const { return int(outputs.size()) < GetMaxWiringOutputsByBlockType(blockType); }

std::vector<Vector2i> WiringItem::GetAllConnections() const {
    std::vector<Vector2i> all = inputs;
    all.insert(all.end(), outputs.begin(), outputs.end());
    return all;
}

bool WiringItem::IsOutputAvailable(Vector2i output) const {
    return blockType != WiringLogicGateRANDOMIZER || output == randomOutputMapPoint;
}

bool WiringItem::CanExistWithoutConnections() const {
    const DurationKeys keys = DurationKeysOf(blockType);
    return keys.on && (durationInSeconds > 1 || (keys.off && offDurationInSeconds > 1));
}

bool WiringItem::ConnectTo(Vector2i output) {
    if (!HasFreeOutputs() || Contains(outputs, output) || Contains(inputs, output)) return false;
    outputs.push_back(output);
    if (blockType == WiringLogicGateRANDOMIZER && outputs.size() == 1) randomOutputMapPoint = output;
    return true;
}

bool WiringItem::ConnectFrom(Vector2i input) {
    if (!HasFreeInputs() || Contains(inputs, input)) return false;
    inputs.push_back(input);
    return true;
}

bool WiringItem::Disconnect(Vector2i other) {
    if (!Remove(outputs, other) && !Remove(inputs, other)) return false;
    if (blockType == WiringLogicGateRANDOMIZER && (inputs.empty() || !Contains(outputs, randomOutputMapPoint)))
        randomOutputMapPoint = noneMapPoint;
    if (inputs.empty() && DurationKeysOf(blockType).on) lastKnownState = lastKnownInput = SignalState::DISABLED;
    return true;
}

bool WiringItem::EvaluateInput(bool input) {
    const bool rises = input && lastKnownInput != SignalState::ON;
    const SignalState state = input ? SignalState::ON : SignalState::OFF;
    switch (blockType) {
        case WiringLogicGateSIGNALDIVIDER: return input;
        case WiringLogicGateNOT: return !input;
        case WiringLogicGateRANDOMIZER:
            if (!input || outputs.empty()) randomOutputMapPoint = noneMapPoint;
            return input;
        case WiringLogicGateDELAYTIMER: break;
        case WiringLogicGateSIGNALHOLDER:
            if (rises) return true;
            lastKnownInput = state;
            break;
        case WiringLogicGateTIMER:
            if (!input) {
                activationTimeStamp = 0;
                return false;
            }
            if (!outputs.empty() && activationTimeStamp < 1) lastKnownState = SignalState::ON;
            break;
        case WiringLogicGateTOGGLE:
            if (rises) lastKnownState = lastKnownState == SignalState::ON ? SignalState::OFF : SignalState::ON;
            lastKnownInput = state;
            break;
        default: return EvaluateInput(input, false);
    }
    return lastKnownState == SignalState::ON;
}

bool WiringItem::EvaluateInput(bool first, bool second) const {
    switch (blockType) {
        case WiringLogicGateAND: return first && second;
        case WiringLogicGateNAND: return !(first && second);
        case WiringLogicGateOR: return first || second;
        case WiringLogicGateNOR: return !(first || second);
        case WiringLogicGateXOR: return first != second;
        case WiringLogicGateXNOR: return first == second;
        default: return false;
    }
}

bool WiringItem::DoesSingleInputCompleteEvaluation(bool first) const {
    switch (blockType) {
        case WiringLogicGateAND:
        case WiringLogicGateNAND: return !first;
        case WiringLogicGateOR:
        case WiringLogicGateNOR: return first;
        default: return false;
    }
}

void WiringItem::SetDurationInSeconds(int seconds) { durationInSeconds = InDuration(seconds); }
void WiringItem::SetOffDurationInSeconds(int seconds) { offDurationInSeconds = InDuration(seconds); }
