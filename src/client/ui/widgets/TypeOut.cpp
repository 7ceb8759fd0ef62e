#include "client/ui/widgets/TypeOut.h"

#include "client/audio/AudioManager.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Label.h"
#include "engine/ui/TouchArea.h"

namespace {
constexpr float lettersASecond = 40;

// How many letters are seen after each step of the typewriter: a pause adds none, and a blank comes with the next
// letter, so that only letters click.
std::vector<int> TakeOutPauses(std::string& text) {
    std::vector<int> lettersSeen;
    std::string shown;
    int letters = 0;
    bool isTag = false;
    const auto seen = [&] { return lettersSeen.empty() ? 0 : lettersSeen.back(); };
    for (const char c : text) {
        if (c == '|') {
            lettersSeen.push_back(seen());
            continue;
        }
        shown += c;
        const bool goesOn = (c & 0xC0) == 0x80;  // the rest of a letter of several bytes
        if (c == '<') isTag = true;
        if (!isTag && !goesOn) {
            letters++;
            lettersSeen.push_back(c == ' ' || c == '\n' ? seen() : letters);
        }
        if (c == '>') isTag = false;
    }
    text = shown;
    return lettersSeen;
}

class Typing : public TouchArea {
public:
    void Begin(Label* newLabel, std::string text, bool clicks) {
        label = newLabel;
        lettersSeen = TakeOutPauses(text);
        isHeard = clicks;
        label->SetText(text);
        label->isTouchTarget = true;
        steps = 0;
        seen = 0;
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
        steps += lettersASecond * Clock::unscaledDeltaTime;
        if (steps >= float(lettersSeen.size())) return End();
        const int now = lettersSeen[std::size_t(steps)];
        if (now != std::exchange(seen, now) && isHeard) AudioManager::Play(SoundType::Typewriter);
        label->ShowFirst(now);
    }

private:
    Ref<Label> label;
    std::vector<int> lettersSeen;
    bool isHeard = false;
    float steps = 0;
    int seen = 0;
};
}  // namespace

void TypeOut(Label* label, const std::string& text, bool isHeard) {
    label->node->GetOrAddComponent<Typing>()->Begin(label, text, isHeard);
}
float SecondsToTypeOut(std::string text) { return float(TakeOutPauses(text).size()) / lettersASecond; }
bool IsTypingOut(const Label* label) {
    const auto* typing = label->GetComponent<Typing>();
    return typing && typing->IsEnabled();
}
void ShowRest(Label* label) {
    if (auto* typing = label->GetComponent<Typing>()) typing->End();
}
