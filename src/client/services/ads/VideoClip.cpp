#include "client/services/ads/VideoClip.h"

#include <cmath>

#include "client/ui/framework/BaseMenuUI.h"
#include "client/ui/mainmenu/PassingLand.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutFile.h"
#include "model/config/Layers.h"
#include "model/config/text/TextManager.h"

namespace {
constexpr double length = 8;  // seconds
constexpr int aboveScreens = 45;

class Clip : public Component {
public:
    std::function<void(VideoResult)> ended;

    void Update() override {
        watched += Clock::unscaledDeltaTime;
        BaseMenuUI::FindComponent<Label>(node, "VideoClip/Left")
            ->SetText(std::to_string(int(std::ceil(std::max(0.0, length - watched)))));
        if (watched >= length) End(VideoResult::Finished);
    }
    void OnDestroy() override { Tell(VideoResult::Skipped); }
    void End(VideoResult result) {
        node->SetActive(false);
        Destroy(node);
        Tell(result);
    }

private:
    void Tell(VideoResult result) {
        if (const auto once = std::exchange(ended, nullptr)) once(result);
    }
    double watched = 0;
};
}  // namespace

void VideoClip::Play(std::function<void(VideoResult)> ended) {
    Node* canvas = Canvas::Create("VideoCanvas", aboveScreens)->node;
    Node* screen = Layouts::Load("VideoClip", canvas);
    if (!screen) {
        Destroy(canvas);
        return ended(VideoResult::Failed);
    }
    Node* eye = Node::Create("Picture", canvas);
    eye->SetLayer(Layers::Curtain);
    PassingLand* land = PassingLand::Create(eye, PassingLand::Hour::Day);
    land->groundAt = 0.2f;
    land->camera->layers = 1u << Layers::Curtain;
    land->camera->depth = Canvas::cameraDepth + aboveScreens - 1;

    Clip* clip = canvas->AddComponent<Clip>();
    clip->ended = std::move(ended);
    BaseMenuUI::FindComponent<Label>(screen, "Title")->SetText(Text("VIDEO_OF_THE_GAME"));
    BaseMenuUI::FindComponent<Label>(screen, "Leave/Text")->SetText(Text("LEAVE_VIDEO"));
    BaseMenuUI::FindComponent<Button>(screen, "Leave")->clicked.Add(clip, [clip] { clip->End(VideoResult::Skipped); });
}
