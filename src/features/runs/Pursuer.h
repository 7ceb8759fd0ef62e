// What chases the players of a run, as they see it. It kills players whom it catches up with.
#pragma once
#include "engine/draw/Drawable.h"
#include "model/world/Chase.h"

class Pursuer : public Drawable {
public:
    struct Kind {
        bool rises = false;                    // otherwise it comes from the left
        bool burns = false;                    // also animated, audible and deadly at rest
        float lead = 0;                        // scene units that players have to keep ahead
        const char *picture, *clip;            // the first picture is for its rest
        Color color;                           // of the area behind it
        float (*volume)(float distance);       // of its sound
        void (*follow)(float lead) = nullptr;  // each frame while the player lives, with the distance
        void (*caught)();
        void (*arrived)();
    };
    const Kind* kind = nullptr;

    void Place(float from, float to);  // along its way, in scene units
    void Begin(const Chase& chase);
    void ForceStop();
    bool IsMoving() const { return isMoving; }

    void Update() override;
    void Draw(DrawList& list, const Camera& camera) override;

private:
    bool IsAtWork() const { return isPlaying || kind->burns; }
    void Arrive();
    void Sound(float lead);

    Chase chase;
    float from = 0, to = 0, position = 0, audible = 0;
    bool isPlaced = false, isPlaying = false, isMoving = false;
    std::vector<const Sprite*> pictures;
};
