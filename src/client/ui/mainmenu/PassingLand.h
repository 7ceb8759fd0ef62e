// The scrolling landscape behind the title and the main menu, with somebody running through it.
#pragma once
#include <vector>

#include "client/view/LandLayer.h"
#include "engine/draw/Drawable.h"

class PassingLand : public Drawable {
public:
    enum class Hour { Day, Evening };
    // Also makes the camera that shows it, at this node.
    static PassingLand* Create(Node* eye, Hour hour);

    Ref<Camera> camera;
    Color light;         // over everything
    float groundAt = 0;  // how much of the view is only soil, at the bottom, for something in front of it

    void Start() override;
    void Update() override;
    void Draw(DrawList& list, const Camera& camera) override;

private:
    Color NearLight() const;
    void DrawDistance(DrawList& list, const Rect& seen) const;
    void DrawGround(DrawList& list, const Rect& seen) const;
    void DrawTree(DrawList& list, Vector2 place, int height) const;
    void PlaceRunner(const Rect& seen);
    void DrawSparks(DrawList& list, const Rect& seen) const;  // pollen by day, fireflies in the evening

    Hour hour = Hour::Day;
    std::vector<const LandLayer*> layers;  // of what is far away, the nearest first
    std::vector<const Sprite*> things;
    const Sprite *turf = nullptr, *soil = nullptr, *trunk = nullptr, *leaves = nullptr;
    Ref<Node> runner;  // the player's own avatar, or one in the clothes with which everybody starts
    // Shared by both scenes, which show a single journey.
    static inline double travelled = 0;  // scene units
};
