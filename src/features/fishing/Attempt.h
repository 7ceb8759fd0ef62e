// The player's own attempt to catch something, from the cast to its end. Late answers from the server about an earlier
// attempt are ignored.
#pragma once
#include "engine/scene/Component.h"
#include "features/fishing/Acts.h"
#include "model/player/InventoryKey.h"

class Attempt : public Component {
public:
    enum class Stage : std::uint8_t {
        None,
        Cast,     // the server checks whether it is allowed
        Waiting,  // for a bite
        Biting,
        Struck,  // the server will say what is on the hook
        Fighting,
        Landing,  // the catch is on its way out of the water
        Lost
    };
    static Attempt& Mine();  // of the local avatar; only in a world

    Stage GetStage() const { return stage; }
    void Begin(InventoryKey lure, Vector2i water);
    bool IsAnswered();  // whether the message that is being handled is about this cast
    void Accept();
    bool IsAccepted() const { return stage == Stage::Cast && isAccepted; }
    void Wait();
    void Bite();
    void Strike();
    void Hook(BlockType caught);
    void Escape();  // the fish; the bait is still there
    void Land();
    void Lose();
    // Ends line, fight, catch and question; brings back the HUD, the drawer, the lure and the bubbles.
    void End();
    void AskToLeave();

    void Update() override;
    void OnDisable() override { unanswered = 0; }  // no more answers arrive after leaving the world

private:
    void Enter(Stage next);
    void ShowCatch();
    void TakeLureAgain();

    Stage stage = Stage::None;
    InventoryKey lure;
    Vector2i water;
    BlockType caught{};
    Ref<Node> display, marks;
    float untilGivenUp = 0;
    int unanswered = 0;  // casts
    bool isAccepted = false;
    bool isLeavingAsked = false;
};
