// The loose items in a world: their pictures, and the touch that picks them up. There may be thousands, so they have no
// nodes of their own.
#pragma once
#include <algorithm>
#include <optional>
#include <vector>

#include "client/view/ItemScales.h"
#include "engine/draw/Drawable.h"
#include "model/config/ItemTypes.h"
#include "model/world/CollectableData.h"

class LooseItems : public Drawable {
public:
    static float NumberScale();  // of a stack's number, which stays readable when zoomed out
    // An item that is taken rises, and fades on the last quarter of its way; its progress goes from 0 to 1.
    static constexpr float riseOfTaken = 0.5f, speedOfTaken = 2.5f;
    static float AlphaOfTaken(float progress) { return 1 - std::clamp((progress - 0.75f) * 2, 0.f, 1.f); }

    void Show(const CollectableData& item);
    bool Shows(int id) const;
    void Clear();
    // An item that the local player took rises and fades, others just vanish. Returns nothing if the id isn't shown.
    std::optional<CollectableData> Remove(int id, bool isTaken);

    void FixedStep() override;
    void Update() override;
    void Draw(DrawList& list, const Camera& camera) override;

private:
    struct Item {
        CollectableData data;
        ItemPicture picture;
        Vector2 place;
        float scale = 1;
        BlockSortingLayerType layer = BlockSortingLayerType::Collectable;
        bool isTouched = false;
    };
    struct Taken {
        Item item;
        float progress = 0, speed = 1;
    };
    void DrawItem(DrawList& list, const Item& item, Vector2 place, float alpha) const;

    std::vector<Item> items;  // in the order in which they came
    std::vector<Taken> taken;
};
