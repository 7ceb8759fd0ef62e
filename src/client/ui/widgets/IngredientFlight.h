// Pictures of the ingredients that fly into the product while a machine works.
#pragma once
#include <array>

#include "base/Ref.h"
#include "base/Signal.h"
#include "client/ui/widgets/FlyingPictures.h"

class Image;

class IngredientFlight : public FlyingPictures {
public:
    using Pictures = std::array<Image*, 3>;  // if there are fewer ingredients, the others have no sprite
    Signal<> arrived;

    void BeginInTurn(const Pictures& ingredients, Node* product);  // one after the other, over and over
    // The more the mixed colour has of a paint, the more blocks of that paint fly.
    void BeginPaints(const Pictures& redGreenBlue, Node* product, Color mixed);
    void End();

    void Update() override;
    void Draw(DrawList& list, const Paint& paint) override;

private:
    struct Stream {
        Ref<Image> picture;
        int blocks = 0;                         // in flight at the same time
        float seconds = 1, rest = 0, wait = 0;  // of a flight, after it, and before the first one
        float bend = 0;                         // how far their path bends to the side
        bool shrinks = false;

        struct Moment {
            int landings = 0;
            float way = -1;  // how far it has flown, from 0 to 1; below 0 it isn't flying
        };
        Moment At(float time, int block) const;
    };
    void Begin(Node* into);
    std::array<Stream, 3> streams;
    Ref<Node> product;
    float time = 0;
    int landed = 0;
};
