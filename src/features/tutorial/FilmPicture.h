// What the film shows behind its words: one picture for each passage, under a wide sky whose clouds, hills and things
// pass at different speeds.
#pragma once
#include "engine/ui/Widget.h"

class FilmPicture : public Widget {
public:
    // Fades to the picture of a passage. `pause`: seconds until the voice rests in that passage, when more things
    // appear.
    void Show(int passage, float pause);

    void Draw(DrawList& list, const Paint& paint) override;
    Vector2 PreferredSize(float) const override { return {}; }
    void Update() override;

private:
    struct Shown {
        int passage = -1;
        float pause = 0, time = 0;
    };
    void DrawScene(DrawList& list, const Paint& paint, const Shown& shown) const;
    void DrawThings(DrawList& list, const Paint& paint, const Shown& shown) const;
    void DrawSky(DrawList& list, const Paint& paint) const;
    void DrawLand(DrawList& list, const Paint& paint, float moved, int hill) const;
    // A row of the same picture from one edge to the other, moved to the left.
    void DrawBand(DrawList& list, const Paint& paint, const char* picture, float bottom, float moved) const;
    // Lengths are in pixels of the art, from the view's lower left corner.
    void Put(DrawList& list, const Paint& paint, const char* picture, Vector2 corner, Vector2 scale = {1, 1}) const;
    float Pixel() const;
    Vector2 View() const { return GetRectangle()->Size() / Pixel(); }

    Shown before, now;
    float skyTime = 0;  // it goes on from picture to picture
};
