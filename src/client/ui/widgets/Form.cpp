#include "client/ui/widgets/Form.h"

#include <algorithm>

#include "base/Numbers.h"
#include "client/audio/AudioManager.h"
#include "client/ui/framework/BaseMenuUI.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/DropDown.h"
#include "engine/device/Input.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "model/config/text/CleanText.h"
#include "model/config/text/SymbolConverter.h"
#include "model/config/text/TextManager.h"

namespace {
const LayoutWord ENTRY{"form", [](Node& piece, const Words&) { piece.GetOrAddComponent<Form>(); }};

constexpr std::array kinds{"Switch", "Number", "Line", "Slide", "Message", "Choice", "Tabs", "Note", "Press", "Pick"};
constexpr float holdSeconds = 0.4f, stepSeconds = 0.06f, fastAfter = 2;  // then in steps of 10
constexpr float dim = 0.45f;
constexpr Color ink = Color::FromBytes(0x4A, 0x2A, 0x2A), red = Color::FromBytes(0xB0, 0x26, 0x26),
                green = Color::FromBytes(0x2E, 0x8A, 0x30);
}  // namespace

Form& Form::Clear() {
    for (const Row& row : rows)
        if (row.node) {
            row.node->SetActive(false);
            Destroy(row.node.Get());
        }
    rows.clear();
    steppers.clear();
    changed = typed = confirmed = {};
    return *this;
}

Node& Form::Add(const char* kind, const std::string& key) {
    Node* home = GetComponent<ScrollView>()->content->node;
    for (const char* each : kinds) BaseMenuUI::FindGameObject(home, each)->SetActive(false);
    Node* row = BaseMenuUI::FindGameObject(home, kind)->Copy(home);
    row->name = key.empty() ? kind + std::to_string(rows.size()) : key;
    row->SetActive(true);
    hasNewRows = true;
    const Node* name = row->Find("Name");
    rows.push_back(
        {.node = row, .name = name ? name->GetComponent<Label>() : nullptr, .text = key.empty() ? "" : Text(key)});
    ShowName(rows.back());
    Node* part = BaseMenuUI::FindGameObject(row, "Value");
    if (auto* field = part->GetComponent<InputField>()) {
        field->submitted.Add(this, [this, field](const std::string&) { Submit(field); });
        field->left.Add(this, [this] { GoToNextField(); });
    }
    return *part;
}

void Form::ShowName(const Row& row) const {
    if (!row.name) return;
    const std::string complaint = row.complaint ? row.complaint() : "";
    const auto* field = row.complaint ? row.node->Find("Value")->GetComponent<InputField>() : nullptr;
    const bool isApproved = field && !field->Text().empty();
    row.name->color = !complaint.empty() ? red : isApproved ? green : ink;
    row.name->SetText(!complaint.empty() ? complaint : row.says ? row.says() : row.text);
}

void Form::Tell() {
    if (const auto now = changed) now();
    ShowAgain();
}
void Form::ShowAgain() {
    for (const Row& row : rows) {
        if (!row.node) continue;
        ShowName(row);
        if (row.show) row.show();
    }
}

Form& Form::Switch(const std::string& key, bool& value, bool onWhen) {
    Node& part = Add("Switch", key);
    const auto show = [picture = part.GetComponent<Image>(), &value, onWhen] {
        picture->sprite = UISpriteStorage::GetToggleIcon(value == onWhen);
    };
    part.GetComponent<Button>()->clicked.Add(this, [this, &part, &value, index = rows.size() - 1] {
        if (const auto& isRefused = rows[index].isRefused; isRefused && isRefused(part)) return;
        BaseMenuUI::PlayButtonClick();
        value = !value;
        Tell();
    });
    rows.back().show = show;
    show();
    return *this;
}

Form& Form::Number(const std::string& key, int& value, int least, int most, const std::string& zero) {
    Node& part = Add("Number", key);
    auto* field = BaseMenuUI::FindComponent<InputField>(&part, "Field");
    auto *less = BaseMenuUI::FindComponent<Button>(&part, "Less"),
         *more = BaseMenuUI::FindComponent<Button>(&part, "More");
    const auto show = [=, &value] {
        field->SetText(value == 0 && !zero.empty() ? zero : std::to_string(value), false);
        less->interactable = value > least;
        more->interactable = value < most;
    };
    const auto set = [=, this, &value](std::int64_t wanted) {
        const int now = int(std::clamp<std::int64_t>(wanted, least, most));
        const bool isNew = std::exchange(value, now) != now;
        show();
        if (isNew) Tell();
    };
    field->content = least < 0 ? InputField::Content::Any : InputField::Content::Digits;
    field->longest = int(std::max(std::to_string(least).size(), std::to_string(most).size()));
    field->startsAnew = true;
    field->ended.Add(this, [=, &value](const std::string& text) { set(ParseInt32(text).value_or(value)); });
    AddStepper(less, [=, &value](int by) { set(std::int64_t(value) - by); });
    AddStepper(more, [=, &value](int by) { set(std::int64_t(value) + by); });
    rows.back().show = show;
    show();
    return *this;
}

Form& Form::Line(const std::string& key, std::string& value, int mostLetters) {
    auto* field = Add("Line", key).GetComponent<InputField>();
    field->longest = mostLetters;
    field->SetText(value, false);
    field->changed.Add(this, [this, &value](const std::string& text) {
        value = text;
        if (const auto now = typed) now();
        for (const Row& row : rows)  // clears settled complaints; new ones wait until the field is left
            if (row.name && row.name->color == red) ShowName(row);
    });
    field->ended.Add(this, [this](const std::string&) { Tell(); });
    return *this;
}
Form& Form::Secret(const std::string& key, std::string& value, int mostLetters, const std::string& placeholder) {
    Line(key, value, mostLetters);
    InputField* field = Fields().back();
    field->content = InputField::Content::Password;
    BaseMenuUI::FindComponent<Label>(field->node, "Placeholder")->SetText(placeholder);
    return *this;
}

Form& Form::Slide(const std::string& key, int& value, int least, int most) {
    Node& part = Add("Slide", key);
    auto* slider = BaseMenuUI::FindComponent<Slider>(&part, "Slider");
    auto* amount = BaseMenuUI::FindComponent<Label>(&part, "Amount");
    slider->fill = BaseMenuUI::FindGameObject(slider->node, "Fill Area/Fill")->rectangle;
    slider->handle = BaseMenuUI::FindGameObject(slider->node, "Handle Slide Area/Handle")->rectangle;
    slider->SetRange(least, most, true);
    const auto show = [=, &value] {
        slider->SetValue(value, false);
        amount->SetText(std::to_string(value));
    };
    slider->changed.Add(this, [=, this, &value](double now) {
        value = int(now);
        Tell();
    });
    rows.back().show = show;
    show();
    return *this;
}

Form& Form::Line(const std::string& key, std::string& value, int mostLetters, TextUse use) {
    ShowCleaned(Add("Line", key).GetComponent<InputField>(), value, mostLetters, use);
    return *this;
}
Form& Form::Message(std::string& value, int mostLetters, TextUse use, const std::string& placeholder) {
    auto* field = Add("Message", "").GetComponent<InputField>();
    field->severalLines = true;
    BaseMenuUI::FindComponent<Label>(field->node, "Placeholder")->SetText(placeholder);
    ShowCleaned(field, value, mostLetters, use);
    return *this;
}

// Players see emoji, never the tags that stand for them.
void Form::ShowCleaned(InputField* field, std::string& value, int mostLetters, TextUse use) {
    field->longest = mostLetters;
    field->SetText(SymbolConverter::ConvertSpriteTagsToSymbols(value), false);
    field->ended.Add(this, [this, field, use, &value](const std::string& text) {
        value = CleanText(use, text);
        field->SetText(SymbolConverter::ConvertSpriteTagsToSymbols(value), false);
        Tell();
    });
}

Form& Form::Choice(const std::string& key, int& value, std::vector<std::string> names) {
    auto* list = Add("Choice", key).GetComponent<DropDown>();
    list->Show(names, value);
    rows.back().show = [list, names = std::move(names), &value] {
        if (list->Chosen() != value) list->Show(names, value);
    };
    list->chosen.Add(this, [this, &value](int chosen) {
        value = chosen;
        Tell();
    });
    return *this;
}

Form& Form::Tabs(const std::vector<std::string>& names, int& value) {
    Node& part = Add("Tabs", "");
    Node* pattern = BaseMenuUI::FindGameObject(&part, "Tab");
    pattern->SetActive(false);
    for (int i = 0; i < int(names.size()); i++) {
        Node* tab = pattern->Copy(&part);
        tab->SetActive(true);
        tab->name = "Tab" + std::to_string(i + 1);
        tab->GetComponent<Image>()->SetSprite(i == value ? "ui/tab-chosen" : "ui/tab");
        BaseMenuUI::FindComponent<Label>(tab, "Text")->SetText(names[std::size_t(i)]);
        tab->GetComponent<Button>()->clicked.Add(this, [this, &value, i] {
            BaseMenuUI::PlayButtonClick();
            value = i;
            Tell();
        });
    }
    return *this;
}

Form& Form::Note(const std::string& text) {
    Add("Note", "").GetComponent<Label>()->SetText(text);
    return *this;
}

Form& Form::Press(const std::string& key, const std::string& button, std::function<void()> pressed,
                  const Sprite* look) {
    Node& part = Add("Press", key);
    if (look) part.GetComponent<Image>()->sprite = look;
    BaseMenuUI::FindComponent<Label>(&part, "Text")->SetText(button);
    part.GetComponent<Button>()->clicked.Add(this, [pressed = std::move(pressed)] {
        BaseMenuUI::PlayButtonClick();
        pressed();
    });
    return *this;
}

Form& Form::PickAny(const std::string& key, int value, std::function<void(int)> picked, const Pictures& pictures) {
    Node& part = Add("Pick", key);
    const auto* grid = part.GetComponent<GridLayout>();
    const int lines = (int(pictures.size()) + grid->columns - 1) / grid->columns;
    const float added = float(std::max(0, lines - 1)) * (grid->cellSize.y + grid->spacing.y);
    part.rectangle->SetHeight(part.rectangle->Height() + added);
    part.Parent()->rectangle->SetHeight(part.Parent()->rectangle->Height() + added);

    Node* pattern = BaseMenuUI::FindGameObject(&part, "Picture");
    pattern->SetActive(false);
    const auto mark = [&part](int index) {  // the pattern comes first
        for (int i = 1; i < part.ChildCount(); i++) part.Child(i)->Find("Chosen")->SetActive(i - 1 == index);
    };
    for (int i = 0; i < int(pictures.size()); i++) {
        Node* one = pattern->Copy(&part);
        one->SetActive(true);
        BaseMenuUI::FindComponent<Image>(one, "Icon")->sprite = pictures[std::size_t(i)].second;
        one->GetComponent<Button>()->clicked.Add(this, [=, this, choice = pictures[std::size_t(i)].first] {
            AudioManager::Play(SoundType::SelectionClick);
            mark(i);
            picked(choice);
            Tell();
        });
    }
    const auto chosen =
        std::find_if(pictures.begin(), pictures.end(), [&](const auto& each) { return each.first == value; });
    mark(int(chosen - pictures.begin()));
    return *this;
}

Form& Form::When(std::function<bool()> isUsable) {
    if (!rows.empty()) rows.back().isUsable = std::move(isUsable);
    return *this;
}
Form& Form::Says(std::function<std::string()> name) {
    rows.back().says = std::move(name);
    ShowName(rows.back());
    return *this;
}
Form& Form::Shows(const Sprite* picture) {
    constexpr float size = 112, margin = 20;
    if (!picture || !rows.back().name) return *this;
    Node* place = Node::Create("Picture", rows.back().node.Get());
    place->SetLayer(rows.back().node->Layer());
    Rectangle* rectangle = place->AddComponent<Rectangle>();
    rectangle->SetAnchor({0, 0.5f});
    rectangle->SetPivot({0, 0.5f});
    rectangle->SetSize({size, size});
    rectangle->SetAnchoredPosition({margin, 0});
    auto* image = place->AddComponent<Image>();
    image->sprite = picture;
    image->mode = ImageMode::Fitted;
    image->isTouchTarget = false;
    Rectangle* name = rows.back().name->node->rectangle;
    name->SetOffsets(name->OffsetMin() + Vector2{size + margin / 2, 0}, name->OffsetMax());
    return *this;
}
Form& Form::Unless(std::function<bool(const Node&)> isRefused) {
    rows.back().isRefused = std::move(isRefused);
    return *this;
}
Form& Form::Check(std::function<std::string()> complaint) {
    rows.back().complaint = std::move(complaint);
    ShowName(rows.back());
    return *this;
}
bool Form::IsValid(std::string_view key) const {
    return std::ranges::all_of(rows, [key](const Row& row) {
        return !row.complaint || (!key.empty() && row.node->name != key) || row.complaint().empty();
    });
}

Form& Form::Changed(std::function<void()> newChanged) {
    changed = std::move(newChanged);
    return *this;
}
Form& Form::Typed(std::function<void()> newTyped) {
    typed = std::move(newTyped);
    return *this;
}
Form& Form::Confirmed(std::function<void()> newConfirmed) {
    confirmed = std::move(newConfirmed);
    return *this;
}

std::vector<InputField*> Form::Fields() const {
    std::vector<InputField*> fields;
    for (const Row& row : rows) {
        const Node* part = row.node && (!row.isUsable || row.isUsable()) ? row.node->Find("Value") : nullptr;
        if (InputField* field = part ? part->GetComponent<InputField>() : nullptr) fields.push_back(field);
    }
    return fields;
}
void Form::BeginTyping(std::string_view key) const {
    for (InputField* field : Fields()) {
        if (!key.empty() && field->node->Parent()->name != key) continue;
        field->ReleaseKeyboard();  // so that a new entry begins: a Submit that led here would end the old one
        field->TakeKeyboard();
        return field->SelectAll();
    }
}
void Form::GoToNextField() const {
    const std::vector<InputField*> fields = Fields();
    const auto current = std::ranges::find(fields, InputField::Current());
    if (fields.empty() || (current == fields.end() && !confirmed)) return;  // nobody types here
    const auto empty = std::ranges::find(fields, "", &InputField::Text);
    const auto next = current != fields.end() ? current + 1 : empty;
    InputField* field = next != fields.end() ? *next : fields.front();
    field->TakeKeyboard();
    field->SelectAll();  // typing replaces it
}
void Form::Submit(const InputField* field) const {
    const std::vector<InputField*> fields = Fields();
    const auto current = std::ranges::find(fields, field);
    if (current == fields.end()) return;
    const auto empty =
        std::find_if(current + 1, fields.end(), [](const InputField* each) { return each->Text().empty(); });
    if (empty != fields.end()) return (*empty)->TakeKeyboard();
    if (const auto now = confirmed) now();
}

void Form::Update() {
    for (const Row& row : rows) {
        if (!row.node || !row.isUsable) continue;
        const bool isUsable = row.isUsable();
        row.node->rectangle->alpha = isUsable ? 1 : dim;
        row.node->rectangle->takesTouches = isUsable;
    }
    for (std::size_t i = 0; i < steppers.size(); i++) {  // a step may clear the form
        Stepper& one = steppers[i];
        if (!one.button || !one.button->IsPressed() || !one.button->interactable) {
            one.heldFor = 0;
            one.next = holdSeconds;
            continue;
        }
        one.heldFor += Clock::unscaledDeltaTime;
        if (one.heldFor < one.next) continue;
        one.next = one.heldFor + stepSeconds;
        const auto step = one.step;
        step(one.heldFor > fastAfter ? 10 : 1);
    }
}

// If the layout asks for a height, the form gets no more of it than its rows need.
void Form::LateUpdate() {
    if (Input::WasPressed(Key::Tab) && !InputField::IsTyping()) GoToNextField();
    auto* piece = GetComponent<LayoutPiece>();
    if (!std::exchange(hasNewRows, false) || !piece || piece->height <= 0) return;
    if (mostHeight == 0) mostHeight = piece->height;
    for (int i = 0; i < 2; i++) ForceLayout(node->Parent()->rectangle);  // texts know their width only after the first
    piece->height = std::clamp(GetComponent<ScrollView>()->content->Height(), 1.0f, mostHeight);
}

void Form::AddStepper(Button* button, std::function<void(int by)> step) {
    const std::size_t index = steppers.size();
    steppers.push_back({button, std::move(step), 0, holdSeconds});
    button->clicked.Add(this, [this, index] {
        BaseMenuUI::PlayButtonClick();
        const Stepper& one = steppers[index];
        const auto once = one.step;
        if (one.heldFor < holdSeconds) once(1);
    });
}
