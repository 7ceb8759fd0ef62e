// The wires of one tile. A wire is kept at both ends: the tile that it leaves lists it under `outputs`, the tile that
// it enters under `inputs`. The kind of block decides how many of each there may be, and how a gate reckons. Only the
// server's clock moves timed gates on: it sends them anew.
#pragma once
#include <memory>
#include <vector>

#include "model/world/WiringConfigData.h"

class WiringItem {
public:
    BlockType blockType = BlockType::None;
    std::vector<Vector2i> inputs, outputs;

    // Gates.
    SignalState lastKnownState = SignalState::DISABLED;
    SignalState lastKnownInput = SignalState::DISABLED;              // where a gate reacts to a change
    Vector2i randomOutputMapPoint = WiringConfigData::noneMapPoint;  // the only output of a randomizer that is on

    // Timed gates and buttons.
    std::int64_t activationTimeStamp = 0;
    std::int32_t durationInSeconds = 1;  // a delay, a hold, or how long a timer stays on
    std::int32_t offDurationInSeconds = 1;
    struct Toggle {
        std::int64_t timeStamp;
        SignalState state;
    };
    std::vector<Toggle> toggles;  // a delay's switches to come

    explicit WiringItem(BlockType blockType) : blockType(blockType) {}
    // Null for a kind outside the wiring system.
    static std::unique_ptr<WiringItem> Make(BlockType blockType);
    static std::unique_ptr<WiringItem> Read(const BSONObject& document);
    // Nothing when the item may not stand in a world as it is.
    std::optional<BSONObject> GetAsBSON() const;

    bool HasFreeInputs() const;
    bool HasFreeOutputs() const;
    bool HasConnections() const { return !inputs.empty() || !outputs.empty(); }
    std::vector<Vector2i> GetAllConnections() const;  // inputs, then outputs
    bool IsOutputAvailable(Vector2i output) const;    // false for what a randomizer didn't choose
    bool CanExistWithoutConnections() const;          // a timed gate that was set

    // One end of a wire each; false when there is no room, or the wire exists.
    bool ConnectTo(Vector2i output);
    bool ConnectFrom(Vector2i input);
    bool Disconnect(Vector2i other);

    // A gate's answer. Timers, holders and toggles remember what they saw.
    bool EvaluateInput(bool input);
    bool EvaluateInput(bool first, bool second) const;
    bool DoesSingleInputCompleteEvaluation(bool first) const;  // the second input doesn't matter any more

    void SetDurationInSeconds(int seconds);  // fitted into 1 second to a day
    void SetOffDurationInSeconds(int seconds);
};
