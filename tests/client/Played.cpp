#include "tests/client/Played.h"

#include "base/EnumNames.h"
#include "base/Log.h"
#include "base/Text.h"
#include "model/player/InventoryDataFactory.h"
#include "model/transport/BrindleTime.h"
#include "tests/client/Hear.h"

namespace {
std::string WithoutColors(std::string text) {
    for (std::size_t at = 0; (at = text.find('<', at)) != std::string::npos;)
        text.erase(at, std::min(text.find('>', at), text.size() - 1) + 1 - at);
    return text;
}
const Node* IfSeen(const Node* piece) { return piece && piece->IsActive() ? piece : nullptr; }
}  // namespace

Played::Played() {
    EnterRoom();
    player = me->GetAsBSON();
    land = world->GetEverythingAsBSON();
    Happened();
}

std::string Played::Show(Screen screen) {
    ControllerHelper::rootUI->Open(screen);
    return Happened();
}
const Node* Played::Find(const std::string& piece) {
    const Node* found = Shown().node;
    for (const std::string& step : Split(piece, '/')) {
        const Node* next = found->Find(step);
        found = next ? next : found->Find("Window/Content/" + step);  // a list's rows
        if (!found) break;
    }
    if (found) return IfSeen(found);
    for (const Button* button : Shown().node->GetComponentsInChildren<Button>())
        for (const Label* label : button->node->GetComponentsInChildren<Label>())
            if (label->Text() == piece && IfSeen(label->node)) return button->node;
    return nullptr;
}
std::string Played::Press(const std::string& piece) {
    const Node* button = Find(piece);
    if (!button) return "there is no " + piece;
    if (auto* list = button->GetComponentInParent<ScrollView>()) {
        list->ScrollTo(button->rectangle);
        Run(0.1f);
    }
    Tap(button);
    return Happened();
}
std::string Played::Type(const std::string& field, const std::string& text) {
    const Node* piece = Find(field);
    if (!piece) return "there is no " + field;
    Tap(piece);
    auto* input = piece->GetComponent<InputField>();
    input->SelectAll();
    Input::PutStroke({.text = text});
    Run(0.1f);
    input->ReleaseKeyboard();
    return Happened();
}
std::string Played::Yes() {
    const bool hasOne = Find("ActionButton");
    return Press(hasOne ? "ActionButton" : "PositiveButton");
}
std::string Played::No() { return Press("NegativeButton"); }
std::string Played::Back() {
    Shown().HardwareBackButtonPressed();
    return Happened();
}
// An answer that has once ended a wait must end every such wait, whatever it says.
std::string Played::Hear(const Message& message) {
    const std::string id = message.Document()["ID"].stringValue();
    const bool waits = isWaiting;
    if (!waits && endsWait.contains(id)) LoadingScreenController::ShowLoading("", {.fullScreen = false});
    ::Hear(message, Faults::Pass);
    if (!waits && endsWait.contains(id)) {
        EXPECT_FALSE(LoadingScreenController::IsLoading()) << "still waiting after " << Describe(message.Document());
        LoadingScreenController::HideLoading();
    }
    const std::string news = Happened();
    if (waits && !isWaiting) endsWait.insert(id);
    return news;
}
void Played::Refuse(const std::string& id) {
    EXPECT_EQ(Hear(Message(id).Add("S", false)), "opens BluePopupUI: Oops, waits no more") << id;
    Yes();
}

std::string Played::Happened() {
    Run(0.7f);
    std::string news;
    const auto tell = [&](const std::string& text) { news += (news.empty() ? "" : ", ") + text; };

    const BSONObject sent = SimpleBSON::Load(OutgoingMessages::TurnMessagesToBytesAndConsumeThem());
    for (int i = 0; i < sent.Count(); i++)
        if (sent.At(i).valueType() == BSONValue::ValueType::Object)
            if (const BSONObject message(sent.At(i)); message["ID"].stringView() != "GFLi")  // sent again and again
            {
                const std::string words = InWords(message, here);
                tell("sends " + message["ID"].stringValue() + (words.empty() ? "" : " ") + words);
            }

    const BSONObject record = me->GetAsBSON(), around = world->GetEverythingAsBSON();
    for (const std::string& changes :
         {Difference(player, record, {.times = true}), Difference(land, around, {.times = true})})
        if (!changes.empty()) tell(changes);
    player = record;
    land = around;

    const Node* header = Find("HeaderText");
    const std::string title = header ? header->GetComponent<Label>()->Text() : "";
    const auto open = std::ranges::find(screens, Top());
    if (open == screens.end() || (open + 1 == screens.end() && title != lastTitle && !title.empty())) {
        tell(fmt::format("opens {}{}{}", NameOf(Top()), title.empty() ? "" : ": ", title));
        if (open == screens.end()) screens.push_back(Top());
    } else if (open + 1 != screens.end()) {
        screens.erase(open + 1, screens.end());
        tell(Top() == Screen::GameplayUI ? "closes" : fmt::format("back to {}", NameOf(Top())));
    }
    lastTitle = title;
    std::erase_if(notes, [](const Ref<Node>& each) { return !each; });
    for (const auto* pieces : {&controller->node->GetScene()->Roots(), &RootUI::GetParentForMenus()->Children()})
        for (const auto& piece : *pieces) {
            if (piece->name != "Notification" || std::ranges::find(notes, piece.get(), &Ref<Node>::Get) != notes.end())
                continue;
            notes.emplace_back(piece.get());
            const auto* label = piece->GetComponent<Label>();
            const auto* inWorld = piece->GetComponent<TextLabel>();
            tell("notes: " + (label ? label->Text() : inWorld ? inWorld->text.Text() : ""));
        }
    if (std::exchange(isWaiting, LoadingScreenController::IsLoading()) != isWaiting)
        tell(isWaiting ? "waits" : "waits no more");
    if (std::exchange(errors, LoggedErrorCount()) != errors) tell("an error is logged");
    return news;
}

std::string Played::Says(const std::string& path) {
    const Node* piece = Find(path);
    return piece ? WithoutColors(piece->GetComponent<Label>()->Text()) : "-";
}
std::string Played::SaysAll(const std::string& path) {
    const Node* piece = path.empty() ? Shown().node : Find(path);
    std::string all;
    for (const Label* label : piece->GetComponentsInChildren<Label>())
        if (label->node->IsActive() && !label->Text().empty())
            all += (all.empty() ? "" : " | ") + WithoutColors(label->Text());
    return all;
}
std::string Played::Shows(const std::string& path) {
    const Node* piece = path.empty() ? Shown().node : Find(path);
    std::vector<std::string> all;
    for (const Label* label : piece->GetComponentsInChildren<Label>()) {
        if (!label->node->IsActive() || label->Text().empty()) continue;
        const auto* button = label->node->GetComponentInParent<Button>();
        const std::string text = ReplaceAll(ReplaceAll(WithoutColors(label->Text()), "\n", " / "), "\u00A0", " ");
        all.push_back(button && !button->interactable ? "(" + text + ")" : text);
    }
    return Join(all, " | ");
}
bool Played::IsAwake(const std::string& path) {
    const Node* piece = Find(path);
    return piece && piece->GetComponent<Button>()->interactable;
}

Vector2i Played::Put(BlockType type) {
    const Vector2i p = here + Vector2i{1, 0};
    world->SetBlock(BlockType::None, p);
    world->SetBlock(type, p);
    return p;
}

void Played::OwnTheWorld() {
    world->SetBlock(BlockType::None, here + Vector2i{-2, 0});
    world->SetBlock(BlockType::LockWorld, here + Vector2i{-2, 0}, LayerType::Block, {me->playerId, "ME"});
    Happened();
}
void Played::Give(BlockType type, int amount, const InventoryRecord& record) {
    const InventoryRecord own = record ? record : InventoryDataFactory::SpawnDataClassForEnum(type);
    me->AddItemToInventory(InventoryKey(type), std::int16_t(amount), own);
    Happened();
}
