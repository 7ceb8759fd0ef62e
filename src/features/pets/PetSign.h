// The sign above a pet's head: one at a time, the most important first. Needs take turns.
#pragma once
#include "engine/draw/Drawable.h"

struct IPet;
class TextLabel;

class PetSign : public Drawable {
public:
    float height = 0.3f;   // above the pet's feet
    bool isQuiet = false;  // while it does something, only its name is seen

    void Show(const IPet& pet);                  // once a frame
    const char* Shown() const { return shown; }  // null: its name

    void Draw(DrawList& list, const Camera& camera) override;

private:
    void Turn(const IPet& pet);
    const char *shown = nullptr, *seen = nullptr;  // `seen` follows `shown` after an animation
    float sinceChange = 0, waiting = 0, size = 0;
    Ref<TextLabel> name;
};
