// The settings of every placed item, without listing them: everything that its screen offers is changed at once,
// accepted and sent. The server keeps it, the next opening shows it, and everything can be set back.
#include <set>

#include "base/Text.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/items/ItemSettingsUI.h"
#include "client/ui/widgets/DropDown.h"
#include "client/world/Wrench.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "model/config/rules/PlacedBlocks.h"
#include "model/world/BlockSet.h"
#include "tests/client/ServedStage.h"
#include "tests/client/Shown.h"
#include "tests/support/Describe.h"

namespace {
// A row of a form: what it is set to, in words, and how a player sets it to something else.
struct Setting {
    std::string name, now, another;
    std::function<void(const std::string&)> set;  // none where there is only something to read, or to press
    bool isDim = false;                           // it has no effect now

    explicit Setting(const Node& row) : name(row.name), isDim(row.rectangle->alpha < 1) {
        const Node* value = row.Find("Value");
        if (!value) return;
        std::vector<Button*> pictures;
        for (const auto& child : value->Children())
            if (child->name.starts_with("Picture") && child->IsActiveSelf())
                pictures.push_back(child->GetComponent<Button>());
        if (!pictures.empty()) {
            const auto isChosen = [](const Button* each) { return each->node->Find("Chosen")->IsActiveSelf(); };
            now = std::to_string(std::ranges::find_if(pictures, isChosen) - pictures.begin());
            another = now == "0" ? "1" : "0";
            set = [=](const std::string& index) { pictures.at(std::size_t(std::stoi(index)))->clicked.Call(); };
        } else if (auto* field = value->GetComponentInChildren<InputField>()) {
            now = field->Text();
            another = now == "2" ? "3" : "2";
            set = [=](const std::string& text) {
                field->TakeKeyboard();
                field->SetText(text);
                field->ReleaseKeyboard();
            };
        } else if (auto* slider = value->GetComponentInChildren<Slider>()) {
            now = std::to_string(slider->Value());
            another = std::to_string(slider->Value() == slider->Highest() ? slider->Lowest() : slider->Highest());
            set = [=](const std::string& number) { slider->SetValue(std::stod(number)); };
        } else if (auto* list = value->GetComponent<DropDown>()) {
            now = std::to_string(list->Chosen());
            another = now == "0" ? "1" : "0";
            set = [=](const std::string& index) { list->chosen.Call(std::stoi(index)); };
        } else if (auto* toggle = value->GetComponent<Button>(); toggle && !value->Find("Text")) {
            now = value->GetComponent<Image>()->sprite->name;
            another = "the other";
            set = [=](const std::string&) { toggle->clicked.Call(); };
        }
    }
};

// Their button does something else.
constexpr BlockSet leftOut{BlockType::AmateurRadio, BlockType::AnniversaryRadio, BlockType::LockWorldNoob};

class SettingsThereAndBack : public ServedStage {
protected:
    Screen screen = Screen::None;
    Vector2i p;

    BaseMenuUI& Menu() const { return *ControllerHelper::rootUI->GetMenufromCache(screen); }
    std::vector<Setting> Rows() const {
        std::vector<Setting> rows;
        const Node* form = Menu().node->GetComponentInChildren<Form>()->node;
        for (const auto& child : form->GetComponent<ScrollView>()->content->node->Children())
            if (child->IsActive()) rows.emplace_back(*child);
        return rows;
    }
    std::map<std::string, std::string> Values() const {
        std::map<std::string, std::string> values;
        Wait();
        for (const Setting& each : Rows())
            if (!each.isDim) values[each.name] = each.now;
        return values;
    }
    // Clients work out the looks themselves, and servers round times.
    std::string Record(const World& of) const {
        const std::set<std::string> leftOut{"animOn", "anotherSprite", "creationTime", "lastActivatedTime"};
        const BSONObject record = of.GetWorldItemData(p)->GetAsBSON();
        std::string lines;
        for (const std::string& key : record.Keys())
            if (!leftOut.contains(key)) lines += key + " = " + Describe(record[key]) + "\n";
        return lines;
    }
    static void Wait() {
        for (int i = 0; i < 4; i++) Engine::RunFrame(0.15f);
    }
    bool Open() {
        Wrench::UseOn(p);
        Exchange();
        Wait();
        return Top() == screen;
    }
    void Accept() {
        Menu().node->Find("PositiveButton")->GetComponent<Button>()->clicked.Call();
        Wait();
        Exchange();
        EXPECT_EQ(Difference(Record(*world), Record(WorldAtServer())), "") << "client and server";
    }
    struct State {
        std::map<std::string, std::string> values;
        std::string record;
    };
    State Set(const std::function<std::string(const Setting&)>& to) {
        for (std::size_t i = 0; i < Rows().size(); i++) {  // a choice may add rows
            const std::vector<Setting> before = Rows();
            const std::string wanted = to(before[i]);
            if (!before[i].set || wanted == before[i].now) continue;
            before[i].set(wanted);
            Engine::RunFrame(0.05f);
            const std::vector<Setting> now = Rows();
            for (std::size_t j = 0; j < now.size() && now.size() == before.size(); j++) {
                EXPECT_TRUE(i == j || now[j].now == before[j].now) << before[i].name << " changes " << now[j].name;
            }
        }
        const auto values = Values();
        Accept();
        if (!Open()) throw std::runtime_error("it doesn't open again");
        EXPECT_EQ(Values(), values) << "shown at the next opening";
        return {values, Record(*world)};
    }
    void TryOut() {
        TellServer();
        ASSERT_TRUE(Open());
        const auto toAnother = [](const Setting& row) { return row.another; };
        const State first = Set(toAnother);
        Set(toAnother);
        const State third = Set([&](const Setting& row) {
            const auto old = first.values.find(row.name);
            return old == first.values.end() ? row.now : old->second;
        });
        EXPECT_EQ(Difference(first.record, third.record), "") << "set back";
    }
};
}  // namespace

TEST_F(SettingsThereAndBack, AreKeptByTheServerAndShownAtTheNextOpening) {
    Enter(480, 270);
    Connect();
    p = here + Vector2i{1, 0};
    std::set<std::string> tried;  // screens with their kinds of records
    for (int number = 1; number < int(BlockType::END_OF_THE_ENUM); number++) {
        const auto type = BlockType(number);
        screen = Wrench::ScreenOf(type);
        if (screen == Screen::None || leftOut.Contains(type) ||
            !dynamic_cast<ItemSettingsUI*>(ControllerHelper::rootUI->GenerateMenu(screen)))
            continue;
        world->SetBlock(BlockType::None, p);
        world->SetBlock(type, p, LayerType::Block, {me->playerId, StaticPlayer::theRealPlayername});
        const WorldItem item = world->GetWorldItemData(p);
        if (!item || !tried.insert(fmt::format("{} {}", int(screen), fmt::join(item->GetAsBSON().Keys(), " "))).second)
            continue;
        me->playerAdminStatus =
            ConfigData::IsOnlyAdminCanTouchByWrenchBlock(type) ? AdminStatus::Admin : AdminStatus::None;
        SCOPED_TRACE(fmt::format("{} of {}", NameOf(screen), NameOf(type)));
        TryOut();
        for (int i = 0; i < 5 && Top() != Screen::GameplayUI; i++) ControllerHelper::rootUI->Close(Top()), Wait();
    }
    EXPECT_GT(tried.size(), 20u);
}
