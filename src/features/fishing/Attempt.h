// The player's own attempt to catch something, from the cast to whatever ends it. What the server says about an earlier
// one, while its answers cross the next cast or the exit, changes nothing.
#pragma once
#include "engine/scene/Component.h"
#include "features/fishing/Acts.h"
#include "model/player/InventoryKey.h"

class Attempt : public Component {
public:
    enum class Stage : std::uint8_t {
        None,
        Cast,     // the server looks whether one may
        Waiting,  // for a bite
        Biting,
        Struck,  // the server says what is on the hook
        Fighting,
        Landing,  // the catch is on its way out of the water
        Lost
    };
    static Attempt& Mine();  // of the local avatar; only in a world

    Stage GetStage() const { return stage; }
    void Begin(InventoryKey lure, Vector2i water);
    bool IsAnswered();  // by the message that is being read: it isn't about an earlier cast
    void Accept();
    bool IsAccepted() const { return stage == Stage::Cast && isAccepted; }
    void Wait();
    void Bite();
    void Strike();
    void Hook(BlockType caught);
    void Escape();  // the fish; the bait is still there
    void Land();
    void Lose();
    // Line, fight, catch and question are gone; display, drawer, lure and bubbles are back.
    void End();
    void AskToLeave();

    void Update() override;
    void OnDisable() override { unanswered = 0; }  // a world's answers end with it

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
