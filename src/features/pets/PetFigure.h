// A pet as it is drawn, in the world or on a screen's stage.
//     auto* pet = figure->Stage()->GetOrAddComponent<PetFigure>();
//     pet->Wear(*record);
//     pet->Play({AIPetAnimationNames::Jump, PetPoses::Resting(*record)});
#pragma once
#include "engine/draw/Drawable.h"
#include "features/pets/PetLooks.h"

struct IPet;

class PetFigure : public Drawable {
public:
    PetLooks::Coat coat;
    bool looksLeft = false, blinks = true;
    int sortingLayer = 0, sortingOrder = 0;
    float seconds = 0;  // since its poses began; set from outside to follow another clock

    void Wear(const IPet& pet);
    void Play(std::vector<AIPetAnimationNames> poses);  // the last one stays
    AIPetAnimationNames Shown() const { return poses.empty() ? AIPetAnimationNames::None : poses[IndexNow()]; }
    const std::vector<AIPetAnimationNames>& Asked() const { return poses; }
    std::optional<SoundType> SoundSince(float before) const;  // from then until now

    void Update() override;
    void Draw(DrawList& list, const Camera& camera) override;

private:
    std::size_t IndexNow() const;
    PetLooks::Moment MomentNow() const;

    std::vector<AIPetAnimationNames> poses;
    std::vector<float> begins;  // of each, in seconds
    float untilNextBlink = 1;
    bool isBlinking = false;
};
