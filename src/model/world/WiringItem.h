// The wires of one tile. A wire is stored at both ends: in the `outputs` of the tile where it starts, and in the
// `inputs` of the tile where it ends. The kind of block determines how many of each there can be, and how a gate
// calculates its output. Timed gates only change when the server sends them again.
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
    SignalState lastKnownInput = SignalState::DISABLED;              // for gates that react to a change, and drums
    Vector2i randomOutputMapPoint = WiringConfigData::noneMapPoint;  // the only output of a randomizer that is on

    // Timed gates and buttons.
    std::int64_t activationTimeStamp = 0;
    std::int32_t durationInSeconds = 1;  // a delay, a hold, or how long a timer stays on
    std::int32_t offDurationInSeconds = 1;
    struct Toggle {
        std::int64_t timeStamp;
        SignalState state;
    };
    std::vector<Toggle> toggles;  // the switches of a delay that are still to come

    explicit WiringItem(BlockType blockType) : blockType(blockType) {}
    // Null for blocks that can't be wired.
    static std::unique_ptr<WiringItem> Make(BlockType blockType);
    static std::unique_ptr<WiringItem> Read(const BSONObject& document);
    // Nothing if the item can't exist in a world as it is.
    std::optional<BSONObject> GetAsBSON() const;

    bool HasFreeInputs() const;
    bool HasFreeOutputs() const;
    bool HasConnections() const { return !inputs.empty() || !outputs.empty(); }
    std::vector<Vector2i> GetAllConnections() const;  // inputs, then outputs
    bool IsOutputAvailable(Vector2i output) const;    // false for outputs that a randomizer hasn't chosen
    bool CanExistWithoutConnections() const;          // a timed gate that was set

    // Each adds one end of a wire; false if there is no room, or if the wire exists.
    bool ConnectTo(Vector2i output);
    bool ConnectFrom(Vector2i input);
    bool Disconnect(Vector2i other);

    // The output of a gate. Timers, holders and toggles remember their input.
    bool EvaluateInput(bool input);
    bool EvaluateInput(bool first, bool second) const;
    bool DoesSingleInputCompleteEvaluation(bool first) const;  // the second input doesn't matter any more

    void SetDurationInSeconds(int seconds);  // limited to between 1 second and a day
    void SetOffDurationInSeconds(int seconds);
};
