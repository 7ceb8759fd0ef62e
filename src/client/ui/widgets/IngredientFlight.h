// While a machine works, what it takes flies into the product.
#pragma once
#include <array>

#include "base/Ref.h"
#include "base/Signal.h"
#include "client/ui/widgets/FlyingPictures.h"

class Image;

class IngredientFlight : public FlyingPictures {
public:
    using Pictures = std::array<Image*, 3>;  // without a sprite where there are fewer
    Signal<> arrived;

    void BeginInTurn(const Pictures& ingredients, Node* product);  // one after the other, over and over
    // The more of a paint is in the mixed colour, the more blocks of it.
    void BeginPaints(const Pictures& redGreenBlue, Node* product, Color mixed);
    void End();

    void Update() override;
    void Draw(DrawList& list, const Paint& paint) override;

private:
    struct Stream {
        Ref<Image> picture;
        int blocks = 0;                         // on their way at one time
        float seconds = 1, rest = 0, wait = 0;  // of a flight, after it, and before the first one
        float bend = 0;                         // how far aside they fly
        bool shrinks = false;

        struct Moment {
            int landings = 0;
            float way = -1;  // the share that is behind it; below 0 it doesn't fly now
        };
        Moment At(float time, int block) const;
    };
    void Begin(Node* into);
    std::array<Stream, 3> streams;
    Ref<Node> product;
    float time = 0;
    int landed = 0;
};
