/*
 * Gives a label a component that uncovers its text at a steady pace. TypeOut starts it or starts
 * it over, and a tap, ShowRest or the last letter ends it. The component then stays on the label,
 * disabled, and that flag is what IsTypingOut reads.
 */
#include "ui/widgets/TypeOut.h"

#include "engine/scene/Clock.h"
#include "engine/ui/Label.h"
#include "engine/ui/TouchArea.h"

namespace {
constexpr float lettersASecond = 40;

class Typing : public TouchArea {
public:
    void Begin(Label* newLabel, const std::string& text) {
        label = newLabel;
        label->SetText(text);
        label->isTouchTarget = true;
        letters = 0;
        label->ShowFirst(0);
        SetEnabled(true);
    }
    void End() {
        label->ShowAll();
        SetEnabled(false);
    }
    void Awake() override {
        click.Add(this, [this](const PointerEvent&) { End(); });
    }
    void Update() override {
        // Unscaled time keeps the text going while the game's clock is slowed. The fraction
        // carries over between frames: half a second makes 20 letters.
        letters += lettersASecond * Clock::unscaledDeltaTime;
        letters < float(label->CharacterCount()) ? label->ShowFirst(int(letters)) : End();
    }

private:
    Ref<Label> label;
    float letters = 0;
};
}  // namespace

void TypeOut(Label* label, const std::string& text) { label->node->GetOrAddComponent<Typing>()->Begin(label, text); }
bool IsTypingOut(const Label* label) {
    const auto* typing = label->GetComponent<Typing>();
    return typing && typing->IsEnabled();
}
void ShowRest(Label* label) {
    if (auto* typing = label->GetComponent<Typing>()) typing->End();
}
