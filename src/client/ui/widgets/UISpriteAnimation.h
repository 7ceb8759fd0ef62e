// Shows pictures one after the other on an image. In a layout, `animation ui/hud/FreeGems 0.1` takes all pictures named
// "ui/hud/FreeGems0", "ui/hud/FreeGems1" and so on, each for 0.1 seconds.
#pragma once
#include <string>
#include <vector>

#include "engine/scene/Component.h"

struct Sprite;

class UISpriteAnimation : public Component {
public:
    static constexpr float usualSeconds = 0.35f;

    static std::vector<const Sprite*> Series(const std::string& name);  // all whose names are this one and a number
    void Show(std::vector<const Sprite*> newPictures, float newSecondsEach = usualSeconds);  // from the first one on
    int Count() const { return int(pictures.size()); }
    float GetProgress() const;  // through all of them, from 0 to 1

    void Update() override;

private:
    void ShowCurrent() const;

    std::vector<const Sprite*> pictures;
    float secondsEach = usualSeconds, time = 0;  // of the one that is shown
    std::size_t current = 0;
};
