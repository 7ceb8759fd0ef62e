#include "tests/client/Played.h"

#include "base/EnumNames.h"
#include "base/Log.h"
#include "base/Text.h"
#include "model/player/InventoryDataFactory.h"
#include "model/transport/BrindleTime.h"

namespace {
using ValueKind = BSONValue::ValueType;

// Keys that say little, as words.
const std::map<std::string, std::string> knownWords{{"bcs", "coins"},
                                                    {"spots", "wears"},
                                                    {"fam", "familiar"},
                                                    {"cID", "clan"},
                                                    {"cN", "clan's name"},
                                                    {"cT", "clan's tag"},
                                                    {"cF", "clan's side"},
                                                    {"cL", "clan's level"},
                                                    {"cMR", "rank"},
                                                    {"cJ", "joined"},
                                                    {"cmL", "member level"},
                                                    {"cXP", "member XP"},
                                                    {"cG", "gems to clan"},
                                                    {"pE", "pet is away"},
                                                    {"aPk2", "perks"},
                                                    {"itemBeingCraftedAsBlockType", "makes"},
                                                    {"familiarBeingEvolvedAsBlockType", "makes"},
                                                    {"craftingStartTimeInTicks", "since"},
                                                    {"evolveStartTimeInTicks", "since"}};
std::string WordFor(const std::string& key) {
    const auto word = knownWords.find(key);
    return word == knownWords.end() ? key : word->second;
}
// What says once more what stands elsewhere, or changes all the time.
const std::set<std::string> saysNothing{
    "inv",    "invData",       "statistics",       "achievementCurrentValues", "achievementsCompletedStates",
    "class",  "blockType",     "inventoryClass",   "inventoryBlockType",       "itemId",
    "animOn", "anotherSprite", NetStrings::AIPetID};

std::string NameOfItem(InventoryKey key) {
    const std::string name(NameOf(key.blockType));
    return key.itemType == InventoryItemType::Seed ? name + " seed" : name;
}
// A moment is told from now on, so that a test may take some seconds.
std::string TimeOf(const BSONValue& value) {
    constexpr std::int64_t century = 36'525 * TimeSpan::ticksPerDay;
    constexpr int recentSecond = 1'500'000'000;
    const ValueKind kind = value.valueType();
    const std::int64_t ticks = kind == ValueKind::UTCDateTime ? value.dateTimeValue().ticks
                               : kind == ValueKind::Int64     ? value.int64Value()
                               : kind == ValueKind::Int32 && value.int32Value() > recentSecond
                                   ? value.int32Value() * TimeSpan::ticksPerSecond + DateTime::unixEpochTicks
                                   : 0;
    const std::int64_t fromNow = ticks - BrindleTime::Get().ticks;
    if (std::abs(fromNow) > century) return {};
    return fmt::format("in {} min", std::lround(double(fromNow) / double(TimeSpan::ticksPerMinute)));
}
std::string InWords(const BSONObject& message, Vector2i from);
// Nothing for what is 0, empty or not set. Places are counted from the player.
std::string ValueInWords(const std::string& key, const BSONValue& value, Vector2i from = {}) {
    static const std::set<std::string> nothing{"0",
                                               "0L",
                                               "0.0",
                                               "false",
                                               "''",
                                               "[]",
                                               "none",
                                               "None",
                                               std::to_string(DateTime::maxTicks) + "L",
                                               std::to_string(std::numeric_limits<std::int64_t>::max()) + "L"};
    if (const std::string time = TimeOf(value); !time.empty()) return time;
    std::string text;
    if (value.valueType() == ValueKind::Object) {
        text = InWords(BSONObject(value), from);
        return text.empty() ? "" : "{" + text + "}";
    }
    if (key == NetStrings::InventoryKey)
        text = NameOfItem(InventoryKey::IntToInventoryKey(value.int32Value()));
    else if (key == NetStrings::BlockType || key.ends_with("AsBlockType"))
        text = NameOf(::BlockType(value.int32Value()));
    else if (key == NetStrings::PosX || key == NetStrings::PosY)
        text = std::to_string(value.int32Value() - (key == NetStrings::PosX ? from.x : from.y));
    else if (value.valueType() == ValueKind::Double)
        text = std::to_string(std::lround(value.doubleValue()));
    else
        text = Describe(value);
    return nothing.contains(text) ? "" : text;
}
std::string InWords(const BSONObject& message, Vector2i from) {
    std::string text;
    for (int i = 0; i < message.Count(); i++) {
        const std::string key = message.Key(i);
        const BSONValue& value = message.At(i);
        const std::string said = key == "ID" ? value.stringValue() : ValueInWords(key, value, from);
        if (key == "ID")
            text = said + text;
        else if (!said.empty() && !saysNothing.contains(key))
            text += (text.empty() ? "" : " ") + WordFor(key) + "=" + said;
    }
    return text;
}
std::string WithoutColors(std::string text) {
    for (std::size_t at = 0; (at = text.find('<', at)) != std::string::npos;)
        text.erase(at, std::min(text.find('>', at), text.size() - 1) + 1 - at);
    return text;
}
const Node* IfSeen(const Node* piece) { return piece && piece->IsActive() ? piece : nullptr; }
}  // namespace

Played::Played() {
    EnterRoom();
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
std::string Played::Hear(const Message& message) {
    BSONObject batch;
    batch.Set("m0", message.Document());
    batch.Set("mc", 1);
    NetworkClient::HandleMessages(batch);
    return Happened();
}

std::string Played::Happened() {
    Run(0.7f);
    std::string news;
    const auto tell = [&](const std::string& text) { news += (news.empty() ? "" : ", ") + text; };

    const BSONObject sent = SimpleBSON::Load(OutgoingMessages::TurnMessagesToBytesAndConsumeThem());
    for (int i = 0; i < sent.Count(); i++)
        if (sent.At(i).valueType() == ValueKind::Object)
            if (const BSONObject message(sent.At(i)); message["ID"].stringView() != "GFLi")  // asked again and again
                tell("sends " + InWords(message, here));

    Facts now = Record(), all = known;
    all.insert(now.begin(), now.end());
    const auto in = [](const Facts& facts, const std::string& name) {
        const auto found = facts.find(name);
        return found == facts.end() ? "0" : found->second;
    };
    const auto hasChanged = [&](const std::string& name) { return in(known, name) != in(now, name); };
    for (const auto& [name, value] : all) {
        const std::size_t dot = name.find('.');
        const std::string thing = name.substr(0, dot);
        const bool isNewItem = hasChanged(thing) && (in(known, thing) == "0" || in(now, thing) == "0");
        const bool isOfNewThing = dot != std::string::npos && (isNewItem || hasChanged("placed " + thing));
        if (hasChanged(name) && !isOfNewThing) tell(name + " " + in(known, name) + " > " + in(now, name));
    }
    known = std::move(now);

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
Played::Facts Played::Record() const {
    Facts facts;
    for (const Inventory::Slot& slot : me->inventory.Slots()) facts[NameOfItem(slot.key)] = std::to_string(slot.amount);
    Note("", me->GetAsBSON(), facts);
    for (const auto& [item, data] : me->inventoryData) Note(NameOfItem(item), data->GetAsBSON(), facts);
    world->ForEachWorldItem([&](Vector2i, const WorldItem& item) {
        const std::string name(NameOf(item->blockType));
        facts["placed " + name] = "1";
        Note(name, item->GetAsBSON(), facts);
    });
    return facts;
}
void Played::Note(const std::string& name, const BSONObject& record, Facts& facts) {
    for (int i = 0; i < record.Count(); i++) {
        const std::string key = record.Key(i);
        if (saysNothing.contains(key)) continue;
        const std::string path = (name.empty() ? "" : name + ".") + WordFor(key);
        if (record.At(i).valueType() == ValueKind::Object)
            Note(path, BSONObject(record.At(i)), facts);
        else if (const std::string text = ValueInWords(key, record.At(i)); !text.empty())
            facts[path] = text;
    }
}
