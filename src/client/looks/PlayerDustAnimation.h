// A short animation at an avatar's feet: dust where it lands, a splash where it dives. It stays where it began while
// the avatar moves on, and ends on its own.
#pragma once
#include <vector>

#include "engine/draw/Drawable.h"

class PlayerDustAnimation : public Drawable {
public:
    struct Sequence {
        std::vector<const Sprite*> sprites;
        float animationSpeed = 1;  // pictures a second
        bool useFade = false;
    };

    void Activate(Vector2 position, const Sequence& newSequence, Color color);  // the sequence must outlive it
    void Deactivate() { sequence = nullptr; }
    bool IsActive() const { return sequence; }
    bool CanActivate() const { return !IsActive() || frameIndex > 2; }  // a new one may start from the fourth picture
    void SetSortingOrder(int order) { sortingOrder = order; }

    void Update() override;
    void Draw(DrawList& list, const Camera& camera) override;

private:
    const Sequence* sequence = nullptr;
    Vector2 wantedPosition;
    Color visibleColor;
    float timer = 0;  // within the current picture, from 0 to 1
    std::size_t frameIndex = 0;
    int sortingOrder = 100;
};
