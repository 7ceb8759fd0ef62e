#include "features/fishing/Catch.h"

#include "client/audio/AudioManager.h"
#include "client/avatar/LocalAvatar.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/view/GenericStorage.h"
#include "client/world/WorldController.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Clock.h"
#include "engine/text/TextLabel.h"
#include "engine/tween/Tween.h"
#include "model/config/ItemTypes.h"
#include "model/config/text/TextManager.h"

namespace {
constexpr float riseHeight = 0.5f, riseSeconds = 1.5f, untilWeight = 0.75f;
constexpr float spinSpeed = 1000, spin = 450;  // degrees: one and a quarter turns

Color ColorOf(Catch::Record record) {
    switch (record) {
        case Catch::Record::Personal: return Color::FromBytes(255, 251, 128);
        case Catch::Record::TopTen: return Color::FromBytes(169, 255, 149);
        case Catch::Record::World: return Color::FromBytes(242, 133, 255);
        default: return Color::FromBytes(236, 236, 236);
    }
}

class CaughtThing : public Component {
public:
    void Begin(Catch::Look look) {
        GenericStorage* pictures = ControllerHelper::genericStorage;
        spinning = Node::Create("Spinning", node);
        auto* picture = Node::Create("Picture", spinning)->AddComponent<SpriteRenderer>();
        picture->sprite = pictures ? pictures->GetSpriteForUI(InventoryKey(look.caught)) : nullptr;
        picture->sortingLayer = int(BlockSortingLayerType::PlayerEffects);
        if (picture->sprite) picture->node->SetLocalPosition(picture->sprite->SizeInUnits() * -0.5f);
        if (look.weight > 0) MakeLabel(fmt::format("{:.2f} {}", look.weight, Text("LBS")), ColorOf(look.record));
        Tweens::Position(node, node->Position() + Vector3{0, riseHeight, 0}, riseSeconds)
            .With(Ease::ElasticOut)
            .WhenDone(this, [this, risen = std::move(look.risen)] { risen ? risen() : Destroy(node); });
    }
    void Update() override {
        age += Clock::deltaTime;
        spinning->SetLocalRotation(std::min(0.0f, spinSpeed * age - spin));
        if (weight) weight->SetActive(age >= untilWeight);
    }

private:
    void MakeLabel(const std::string& text, Color color) {
        auto* label = Node::Create("Weight", node)->AddComponent<TextLabel>();
        TextStyle style;
        style.size = 12;
        style.outline = Color::FromBytes(34, 24, 40);
        style.align = TextAlign::Center;
        label->text.SetStyle(style);
        label->SetText(text);
        label->color = color;
        label->sortingLayer = int(BlockSortingLayerType::WorldText);
        weight = label->node;
        weight->SetLocalPosition({0, 0.26f, 0});
        weight->SetActive(false);
    }
    Ref<Node> spinning, weight;
    float age = 0;
};
}  // namespace

Node* Catch::Show(Look look) {
    Node* node = Node::Create("Catch");
    node->SetPosition(WorldController::ConvertMapPointToWorldPoint(look.water));
    AudioManager::Play(SoundType::FishCaught, DistanceToAvatar(node->Position().XY()));
    node->AddComponent<CaughtThing>()->Begin(std::move(look));
    return node;
}
