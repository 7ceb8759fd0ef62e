#include "engine/Engine.h"

#include <algorithm>

#include "engine/device/Input.h"
#include "engine/device/Web.h"
#include "engine/device/Window.h"
#include "engine/draw/Camera.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Clock.h"
#include "engine/scene/NodeLife.h"
#include "engine/scene/Scene.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/TouchArea.h"

namespace {
bool ending = false;
float unsteppedTime = 0;

// Frames never last exactly equally long. A step that is due within half a frame runs at once: otherwise a frame
// without a step would now and then be followed by one with two, and everything that moves would stutter. No display
// runs at exactly our rate, so steps slowly drift towards that limit, too. Near it, frames keep their usual number of
// steps until that is clearly wrong.
void RunFixedSteps(float frameTime) {
    constexpr int mostSteps = 4;  // after a long stall the game continues from there instead of catching up
    const float step = Clock::fixedDeltaTime, early = std::min(frameTime, step) / 2;
    unsteppedTime = std::min(unsteppedTime + frameTime, step * (mostSteps + 0.999f));
    const float usual = std::round(frameTime / step);
    const bool isUsual = std::abs(unsteppedTime - usual * step) < 0.75f * step;
    for (int count = std::min(int(isUsual ? usual : (unsteppedTime + early) / step), mostSteps); count > 0; count--) {
        unsteppedTime -= step;
        Clock::deltaTime = step;
        NodeLife::FixedStep();
        Physics::ReportContacts();
        Routines::Resume(Wait::For::FixedStep);
    }
    Clock::deltaTime = frameTime;
}
}  // namespace

void Engine::RunFrame(float seconds) {
    constexpr float longest = 1;  // after a phone has slept the game goes on from there, and no timeout has passed
    seconds = std::min(seconds, longest);
    Clock::unscaledDeltaTime = seconds;
    Clock::unscaledTime += seconds;
    Clock::deltaTime = seconds * Clock::timeScale;
    Clock::time += Clock::deltaTime;
    Clock::frameCount++;

    Scenes::EnterWaitingOnes();
    NodeLife::StartNewOnes();
    RunFixedSteps(Clock::deltaTime);
    Input::NextFrame();
    Web::Update();
    NodeLife::StartNewOnes();
    Pointers::Update();
    NodeLife::Update();
    Tweens::Update();
    Routines::Resume(Wait::For::Frame);
    NodeLife::LateUpdate();
    Canvas::LayOutAll();
    Camera::DrawAll();
    Routines::Resume(Wait::For::EndOfFrame);
    Window::Show();
    NodeLife::DestroyWaitingOnes();
}

bool Engine::IsEnding() { return ending; }
void Engine::End() { ending = true; }

void Engine::Clear() {
    unsteppedTime = 0;
    Clock::timeScale = 1;
    Clock::fixedDeltaTime = 1 / 60.0f;
}
