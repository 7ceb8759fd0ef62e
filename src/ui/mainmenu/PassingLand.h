// The land behind the title and the main menu: it passes by, and somebody runs through it.
#pragma once
#include <array>
#include <vector>

#include "engine/draw/Drawable.h"

class PassingLand : public Drawable {
public:
    enum class Hour { Day, Evening };
    // With the camera that shows it.
    static PassingLand* Create(const std::string& cameraName, Hour hour);

    void Update() override;
    void Draw(DrawList& list, const Camera& camera) override;

private:
    Color NearLight() const;
    void DrawDistance(DrawList& list, const Rect& seen) const;
    void DrawGround(DrawList& list, const Rect& seen) const;
    void DrawTree(DrawList& list, Vector2 place, int height) const;
    void DrawRunner(DrawList& list, const Rect& seen) const;
    void DrawSparks(DrawList& list, const Rect& seen) const;  // pollen by day, fireflies in the evening

    Ref<Camera> camera;
    Hour hour = Hour::Day;
    struct Layer {
        const Sprite *picture = nullptr, *lowestRow = nullptr;
    };
    std::array<Layer, 5> layers;  // the nearest first
    std::vector<const Sprite*> things;
    const Sprite *turf = nullptr, *soil = nullptr, *trunk = nullptr, *leaves = nullptr, *runner = nullptr;
    // Both scenes show one journey.
    static inline double travelled = 0;  // scene units
};
