#include "engine/ui/InputField.h"

#include <algorithm>

#include "base/Text.h"
#include "engine/device/Input.h"
#include "engine/scene/Clock.h"
#include "engine/text/Glyphs.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"

namespace {
Ref<InputField> current;
int entries = 0;  // how often a field has taken the keyboard
constexpr float farAway = 1e6f;
std::int64_t frameOfStart = -1, frameOfEnd = -1, frameOfStrokes = -1;

// Accents, skin tones, and whatever else only changes the letter or emoji before it.
bool BelongsToLast(char32_t character) {
    return Glyphs::IsJoining(character) || (character >= 0x1F3FB && character <= 0x1F3FF);
}
std::size_t Before(const std::u32string& text, std::size_t place) {
    while (place > 0 && BelongsToLast(text[place - 1])) place--;
    return place > 0 ? place - 1 : 0;
}
std::size_t After(const std::u32string& text, std::size_t place) {
    if (place < text.size()) place++;
    while (place < text.size() && BelongsToLast(text[place])) place++;
    return place;
}
}  // namespace

InputField* InputField::Current() { return current; }
bool InputField::IsTyping() { return current || frameOfEnd == Clock::frameCount; }

void InputField::Awake() {
    down.Add(this, [this](const PointerEvent& event) {
        if (!interactable) return;
        const bool opens = !HasKeyboard();
        TakeKeyboard();
        if (opens && startsAnew) return SelectAll();
        if (!composed.empty()) return;
        if (label) MoveCaret(std::size_t(std::max(0, label->CharacterAt(event.position))));
        anchor = caret;
    });
    drag.Add(this, [this](const PointerEvent& event) {
        if (HasKeyboard() && label && composed.empty())
            caret = std::size_t(std::max(0, label->CharacterAt(event.position)));
    });
}

// Layouts create a field before its children, so they can only be looked up here.
void InputField::Start() {
    const auto labelNamed = [&](const char* name) {
        const Node* piece = node->Find(name);
        return piece ? piece->GetComponent<Label>() : nullptr;
    };
    if (!placeholder) placeholder = labelNamed("Placeholder");
    if (!label) label = labelNamed("Text");
    ShowText();
}

void InputField::TakeKeyboard() {
    if (HasKeyboard()) return;
    if (current) current->ReleaseKeyboard();
    current = this;
    entries++;
    frameOfStart = Clock::frameCount;
    caret = anchor = ToCharacters(text).size();
    blinkStart = Clock::unscaledTime;
    Input::StartText(node->rectangle ? node->rectangle->OnScreen() : Rect{});
    ShowText();
}

void InputField::ReleaseKeyboard() {
    if (!HasKeyboard()) return;
    if (!composed.empty()) Insert(std::exchange(composed, {}));  // such as the last syllable of a Korean text
    if (!HasKeyboard()) return;
    current = nullptr;
    frameOfEnd = Clock::frameCount;
    Input::StopText();
    ShowText();
    ended.Call(text);
}

void InputField::SetText(const std::string& newText, bool tellListeners) {
    if (newText == text) return;
    text = newText;
    caret = anchor = ToCharacters(text).size();
    ShowText();
    if (tellListeners) changed.Call(text);
}

void InputField::SelectAll() {
    anchor = 0;
    caret = ToCharacters(text).size();
}

void InputField::Update() {
    if (!HasKeyboard()) return;
    for (const Input::Touch& touch : Input::Touches())  // a tap elsewhere ends the typing
        if (touch.phase == Input::Phase::Began && !node->rectangle->Contains(touch.position)) return ReleaseKeyboard();
    if (composed != Input::Composition()) Compose(Input::Composition());
    if (std::exchange(frameOfStrokes, Clock::frameCount) != Clock::frameCount) TakeStrokes();
    if (HasKeyboard()) ShowCaret();
}

// The strokes of one frame may be for several fields, as the enter key and Tab lead to the next one.
void InputField::TakeStrokes() {
    const bool wasOpenedByKey = frameOfStart == Clock::frameCount;  // then the key isn't meant for it
    for (const Input::Stroke& stroke : std::vector(Input::Strokes())) {
        if (!current) return;
        if (!stroke.text.empty())
            current->Insert(stroke.text);
        else if (!wasOpenedByKey)
            current->PressKey(stroke.key);
    }
}

void InputField::PressKey(Key key) {
    const std::u32string all = ToCharacters(text);
    // On some systems Control and Alt together are the key for further letters, such as Polish ones.
    const bool selected = caret != anchor, control = Input::IsHeld(Key::Control) && !Input::IsHeld(Key::Alt);
    const bool leavesSelection = selected && !Input::IsHeld(Key::Shift);
    switch (key) {
        case Key::Left: return MoveCaret(leavesSelection ? std::min(caret, anchor) : Before(all, caret));
        case Key::Right: return MoveCaret(leavesSelection ? std::max(caret, anchor) : After(all, caret));
        case Key::Up: return MoveCaret(Beside(0, 1));
        case Key::Down: return MoveCaret(Beside(0, -1));
        case Key::Home: return MoveCaret(severalLines ? Beside(-farAway, 0) : 0);
        case Key::End: return MoveCaret(severalLines ? Beside(farAway, 0) : all.size());
        case Key::Backspace:
            // A phone's keyboard sends one of these for each character that it takes back, seen or unseen.
            if (!selected && caret > 0) anchor = Input::HasScreenKeyboard() ? caret - 1 : Before(all, caret);
            return Insert({});
        case Key::Delete:
            if (!selected) anchor = After(all, caret);
            return Insert({});
        case Key::Enter: return severalLines ? Insert("\n") : Submit();
        case Key::Escape: return ReleaseKeyboard();
        case Key::Tab: return left.Call();
        case Key::A:
            if (control) SelectAll();
            return;
        case Key::C:
        case Key::X:
            if (!control || !selected || content == Content::Password) return;
            Input::SetClipboard(Selected());
            if (key == Key::X) Insert({});
            return;
        case Key::V:
            if (control) Insert(Input::Clipboard());
            return;
        default: return;
    }
}

// A listener may ask for another text in the same field: then the field keeps the keyboard.
void InputField::Submit() {
    const int entry = entries;
    submitted.Call(std::string(text));
    if (entry == entries) ReleaseKeyboard();
}

void InputField::MoveCaret(std::size_t to) {
    caret = std::min(to, ToCharacters(text).size());
    if (!Input::IsHeld(Key::Shift)) anchor = caret;
    blinkStart = Clock::unscaledTime;
}

// Where a tap that far from the caret would put it.
std::size_t InputField::Beside(float right, float linesUp) const {
    if (!severalLines || !label) return caret;
    const Rect place = label->Caret(int(caret));
    const Vector2 point{place.x + right, place.y + (linesUp + 0.5f) * place.height};
    return std::size_t(std::max(0, label->CharacterAt(label->node->ToScene().Point(point))));
}

std::string InputField::Selected() const {
    return FromCharacters(
        ToCharacters(text).substr(std::min(caret, anchor), std::max(caret, anchor) - std::min(caret, anchor)));
}

// Replaces the selection with what was typed, as far as the field accepts it.
void InputField::Insert(std::string_view typed) {
    std::u32string all = ToCharacters(text);
    const std::size_t from = std::min({caret, anchor, all.size()}), to = std::min(std::max(caret, anchor), all.size());
    all.erase(from, to - from);
    std::size_t at = from;
    const std::u32string added = ToCharacters(typed);
    for (std::size_t i = 0; i < added.size(); i++) {
        char32_t character = added[i];
        const bool isLineBreak = character == U'\n', isLast = i + 1 == added.size();
        // Lines pasted into a single one stay apart.
        if (character == U'\t' || (isLineBreak && !severalLines && !isLast)) character = U' ';
        if ((character < 32 && !(isLineBreak && severalLines)) || character == 127) continue;
        if (content == Content::Digits && (character < U'0' || character > U'9')) continue;
        if (accepts && !accepts(character)) continue;
        all.insert(at, 1, character);
        if (longest > 0 && Utf16Length(FromCharacters(all)) > longest) {
            all.erase(at, 1);
            break;
        }
        at++;
    }
    caret = anchor = at;
    blinkStart = Clock::unscaledTime;
    std::string now = FromCharacters(all);
    if (now == text) return;
    text = std::move(now);
    wasTyped = true;
    ShowText();
    changed.Call(text);
}

void InputField::Compose(const std::string& letters) {
    if (!letters.empty() && caret != anchor) Insert({});
    composed = letters;
    blinkStart = Clock::unscaledTime;
    ShowText();
}

void InputField::ShowText() {
    if (placeholder) placeholder->node->SetActive(text.empty() && composed.empty());
    if (!label) return;
    TextStyle style = label->Style();
    style.tags = false;
    style.wrap = severalLines;
    label->SetStyle(style);
    std::u32string shown = ToCharacters(text);
    shown.insert(std::min(caret, shown.size()), ToCharacters(composed));
    if (content == Content::Password) std::ranges::fill(shown, U'•');
    label->SetText(FromCharacters(shown));
    ShowCaret();
}

// In the label, which also shows what is being composed.
int InputField::ShownCaret() const { return int(caret + ToCharacters(composed).size()); }

// Moves a line that is longer than the field sideways, so that the caret is always visible.
void InputField::ScrollToCaret() {
    TextStyle style = label->Style();
    if (severalLines || style.align != TextAlign::Left || style.smallestSize > 0) return;
    Rectangle& window = *label->GetRectangle();
    const float room = window.Width() - 4, hidden = label->Letters().width - room;
    window.clips = hidden > 0;
    const float place = label->Caret(HasKeyboard() ? ShownCaret() : 0).x - window.Box().x - style.left;
    style.left =
        -std::clamp(std::clamp(-style.left, place - std::max(room, 0.0f), place), 0.0f, std::max(hidden, 0.0f));
    label->SetStyle(style);
}

// Shows a thin blinking line, and a shade over the selection. Both are below the text's node, and move with it.
void InputField::ShowCaret() {
    if (!label) return;
    const bool typing = HasKeyboard();
    ScrollToCaret();
    Image *line = Mark("Caret"), *shade = Mark("Selection");
    if (!typing) {
        line->node->SetActive(false);
        shade->node->SetActive(false);
        return;
    }
    const double blink = Clock::unscaledTime - blinkStart;
    line->node->SetActive(std::fmod(blink, 1.0) < 0.5);
    const Rect place = label->Caret(ShownCaret()), other = label->Caret(int(composed.empty() ? anchor : caret));
    line->GetRectangle()->SetSize({std::max(2.0f, Canvas::ArtPixel()), place.height});
    line->node->SetLocalPosition({place.x, place.y + place.height / 2});
    shade->node->SetActive(place.x != other.x && place.y == other.y);
    shade->SetAlpha(0.3f);
    shade->GetRectangle()->SetSize({std::abs(place.x - other.x), place.height});
    shade->node->SetLocalPosition({(place.x + other.x) / 2, place.y + place.height / 2});
}

Image* InputField::Mark(const char* name) {
    Node* mark = label->node->Find(name);
    if (!mark) {
        mark = CreatePiece(name, label->node);
        Image* image = mark->AddComponent<Image>();
        image->isTouchTarget = false;
        image->color = (label->Style().color * label->color).WithAlpha(1);
    }
    return mark->GetComponent<Image>();
}
