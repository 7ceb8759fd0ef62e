// Tools for watching a running game: its frame rate, how smoothly avatar and camera move, and a load test.
#include <deque>

#include "app/script/Script.h"
#include "client/avatar/LocalAvatar.h"
#include "client/avatar/Player.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutFile.h"

namespace {
constexpr const char* sheet = R"(Gauges | fill
  Rate | anchor 0 1 | pivot 0 1 | box 8 -8 200 40 | text 32 left outline line | through
  Moves | anchor 0 0 | pivot 0 0 | box 8 8 600 200
)";

// The mean of the rates of single frames, so that one slow frame among many has little weight.
class FPSUGUI : public Component {
public:
    void Update() override {
        timeLeft -= Clock::deltaTime;
        sum += Clock::unscaledDeltaTime > 0 ? Clock::timeScale / Clock::unscaledDeltaTime : 0;
        frames++;
        if (timeLeft > 0) return;
        GetComponent<Label>()->SetText(fmt::format("{:.2f}", sum / float(frames)));
        timeLeft = updateInterval;
        sum = 0;
        frames = 0;
    }

private:
    static constexpr float updateInterval = 0.5f;
    float timeLeft = updateInterval, sum = 0;
    int frames = 0;
};

// The last hundred steps of avatar and camera together, each as a dot: a smooth run is a flat line.
class CameraTracker : public Component {
public:
    void LateUpdate() override {
        const Player* avatar = LocalAvatar();
        const Camera* camera = Camera::Main();
        if (!avatar || !camera) return;
        points.push_back(avatar->node->Position().x + camera->node->Position().x);
        if (points.size() > maxPoints) points.pop_front();
        if (dots.empty())
            for (std::size_t i = 0; i < maxPoints; i++) dots.push_back(AddDot(i));
        for (std::size_t i = 1; i < points.size(); i++)
            dots[i]->rectangle->SetAnchoredPosition({float(i) * 6, 100 + (points[i] - points[i - 1]) * pixelsPerUnit});
    }

private:
    static constexpr std::size_t maxPoints = 100;
    static constexpr float pixelsPerUnit = 400;
    Node* AddDot(std::size_t i) const {
        Node* dot = CreatePiece("Dot", node, {4, 4});
        dot->rectangle->SetAnchor({0, 0});
        dot->rectangle->SetAnchoredPosition({float(i) * 6, 100});
        Image* image = dot->AddComponent<Image>();
        image->color = Color::FromBytes(255, 226, 138);
        image->isTouchTarget = false;
        return dot;
    }
    std::deque<float> points;
    std::vector<Node*> dots;
};

bool ShowGauges(ScriptStep&) {
    static Ref<Canvas> canvas;
    if (canvas) return DestroyNow(canvas->node), true;
    canvas = Canvas::Create("Gauges", 100);
    Node* gauges = Layouts::Parse(sheet, "gauges", canvas->node);
    gauges->Find("Rate")->AddComponent<FPSUGUI>();
    gauges->Find("Moves")->AddComponent<CameraTracker>();
    return true;
}

// All in the same frame, as a load test.
bool MakeCopies(ScriptStep& step) {
    Node* original = Scenes::FindByName(step.Word(2));
    if (!original) throw ScriptFailure("there is no \"" + step.Word(2) + "\"");
    for (int i = 0; i < int(step.Number(1)); i++) original->Copy(original->Parent());
    return true;
}

const ScriptVerb gauges{
    "gauges", "gauges | shows frames per second, and the steps of avatar and camera; again: hides them", ShowGauges},
    copies{"copies", "copies 5000 \"Main Menu Camera\" | makes that many copies of that object, in one frame",
           MakeCopies};
}  // namespace
