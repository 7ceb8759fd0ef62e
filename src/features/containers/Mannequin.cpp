// A mannequin wears its clothes in a pose that suits the item in its hand. Only a still picture of it is kept, unless
// an item is animated.
#include "client/looks/AvatarBody.h"
#include "client/looks/AvatarCopy.h"
#include "client/view/TileFigure.h"
#include "engine/draw/Drawable.h"
#include "engine/draw/Still.h"
#include "engine/scene/Node.h"
#include "model/items/Containers.h"
#include "model/player/PlayerData.h"
#include "model/player/WearableHotSpotsValidity.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

namespace {
constexpr auto layer = BlockSortingLayerType::PropsWithAlpha;  // players pass in front of it

class KeptPicture : public Drawable {
public:
    Still still;
    void Draw(DrawList& list, const Camera&) override {
        const Affine& place = node->ToScene();
        still.Draw(list, place, {int(layer), 0, place.z});
    }
};

PlayerFaceData LooksOf(const IMannequin& mannequin) {
    PlayerFaceData looks;
    looks.gender = mannequin.gender == Gender::Female ? Gender::Female : Gender::Male;
    looks.hotSpotsBlockTypes = PlayerData::DefaultLook();
    for (const AnimationHotSpots slot : WearableHotSpotsValidity::GetWearableHotSpots(BlockType::SuitMannequin))
        looks.hotSpotsBlockTypes[slot] = BlockType::SuitMannequin;
    looks.hotSpotsBlockTypes[AnimationHotSpots::Mouth] = BlockType::None;
    const HotSpots worn = mannequin.GetItemsInHotSpotArray();
    for (int i = 0; i < HotSpots::count; i++)
        if (worn[i] != BlockType::None) looks.hotSpotsBlockTypes[i] = worn[i];
    return looks;
}

bool HasMovingItem(const AvatarBody& body) {
    for (AnimatorBrindle* part : body.All())
        for (const AvatarSlot& slot : part->Slots())
            if (slot.wearableAnimator) return true;
    return false;
}

class Mannequin : public TileActor {
public:
    void Start() override { RecordChanged(); }

    void RecordChanged() override {
        const WorldItem item = SessionState::world ? SessionState::world->GetWorldItemData(mapPoint) : nullptr;
        const auto* mannequin = As<IMannequin>(item);
        if (!mannequin) return;
        if (figure) DestroyNow(figure.Get());
        figure = Node::Create("Mannequin", node);
        const bool isMirrored = mannequin->blockDirection == BlockDirection::Left;
        figure->SetLayer(node->Layer());
        figure->SetLocalPosition({isMirrored ? 0.01f : 0, -0.14f});
        figure->SetLocalScale({isMirrored ? -1.0f : 1.0f, 1});

        Node* stand = Node::Create("Body", figure);
        auto* copy = stand->AddComponent<AvatarCopy>();
        copy->Wear(LooksOf(*mannequin));
        copy->Freeze(AnimationNames::Idle, 0, AnimationNames::FaceContent);
        const AvatarBody& body = copy->Body();
        body.head->eyes->pupilLeft.visible = body.head->eyes->pupilRight.visible = false;
        if (HasMovingItem(body)) {
            for (AnimatorBrindle* part : body.All()) part->SetSortingLayerName(layer);
            return stand->SetLayer(node->Layer(), true);
        }
        figure->AddComponent<KeptPicture>()->still.Take(*stand);
        DestroyNow(stand);
    }

private:
    Ref<Node> figure;
};

const TileFigure<Mannequin> ENTRY{BlockType::Mannequin};
}  // namespace
