// While the colour mixer works, blocks of its three paints fly into the product: the more of a paint is in its colour,
// the more of them.
#pragma once
#include <array>

#include "base/Ref.h"
#include "base/Signal.h"
#include "client/ui/widgets/FlyingPictures.h"

class Image;

class PaintFlight : public FlyingPictures {
public:
    Signal<> arrived;

    void Begin(const std::array<Image*, 3>& paints, Node* product, Color mixed);
    void End();

    void Update() override;
    void Draw(DrawList& list, const Paint& paint) override;

private:
    struct Stream {
        Ref<Image> paint;
        int blocks = 0;  // on their way at one time
        float bend = 0;  // how far aside they fly
        float Seconds() const;
    };
    std::array<Stream, 3> streams;
    Ref<Node> product;
    float time = 0;
    int landed = 0;
};
