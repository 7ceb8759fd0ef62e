// What comes after the players of a run and kills whom it reaches: a saw through a race, a fire up a tower. Its place
// follows from the server's clock, so that all see it alike, and a stall gives nobody a lead.
#pragma once
#include "base/Time.h"
#include "engine/draw/Drawable.h"

class LoopingSound;

// From rest it gains speed for a while, then keeps the same. In scene units and seconds.
struct Chase {
    DateTime start = DateTime::MaxValue();
    float speed = 0, entranceSpeed = 0, entranceSeconds = 0;  // the second is the average of the entrance
    float WayAt(DateTime now) const;
};

class Pursuer : public Drawable {
public:
    struct Kind {
        bool rises = false;                    // or it comes from the left
        float lead = 0;                        // scene units that one has to be ahead of it
        const char *picture, *clip;            // the first of the pictures is that of its rest
        Color color;                           // of what lies behind
        float (*volume)(float distance);       // of its sound
        void (*follow)(float lead) = nullptr;  // each frame, while the player lives and is this far ahead
        void (*caught)();
        void (*arrived)();
    };
    const Kind* kind = nullptr;

    void Place(float from, float to);  // along its way, in scene units
    void Begin(const Chase& chase);
    void ForceStop();
    bool IsMoving() const { return isMoving; }
    float Position() const { return position; }

    void Update() override;
    void Draw(DrawList& list, const Camera& camera) override;

private:
    void Arrive();
    void Sound(float lead);

    Chase chase;
    float from = 0, to = 0, position = 0, audible = 0;
    bool isPlaced = false, isPlaying = false, isMoving = false;
    std::vector<const Sprite*> pictures;
};
