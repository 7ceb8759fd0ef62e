// Every screen, without naming them: after a No or a refusal it is as it was before, and nothing is paid or gone. What
// was done in it is over when it closes: the second opening shows what the first did.
#include "app/script/ScreenSample.h"
#include "base/Random.h"
#include "base/Text.h"
#include "client/session/NetworkClient.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/items/PlacedItemUI.h"
#include "client/ui/widgets/DropDown.h"
#include "engine/draw/Camera.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Slider.h"
#include "features/events/Events.h"
#include "model/player/InventoryDataFactory.h"
#include "model/requests/Message.h"
#include "tests/client/HudStage.h"
#include "tests/client/Shown.h"

namespace {
// What is meant to be different, at the next opening or also after a No; an empty text stands for the whole screen.
enum When : std::uint8_t { NextTime, Always };
const struct {
    Screen screen;
    When when;
    const char *what, *why;
} exceptions[] = {
    {Screen::ArchaeologyGameUI, Always, "/PositiveButton", "it waits for what the server deals"},
    {Screen::AuctionHouseUI, NextTime, "", "it opens where the player has searched last"},
    {Screen::DailyBonusUI, NextTime, "/Slots/", "the prize that was lit lies over its neighbours"},
    {Screen::FishingTournamentUI, NextTime, "", "it opens on the page that was read last"},
    {Screen::ItemInfoUI, NextTime, "", "it opens on the tab that was read last"},
    {Screen::PersonalClanStatsUI, Always, "/New", "what was looked at isn't new"},
    {Screen::PlayerListsUI, NextTime, "", "it opens on the tab that was read last"},
    {Screen::RecipeBookUI, NextTime, "", "it opens on the page that was read last"},
    {Screen::SettingsUI, Always, "", "settings stay, or go back together"},
    {Screen::TheBestSetUI, NextTime, "/Editor/", "the outfit stays as far as it was chosen"},
};

class FreshScreens : public HudStage {
protected:
    Screen screen = Screen::None;
    std::string sample;

    // Until nothing grows or shrinks any more.
    static void Wait() {
        const RootUI& root = *ControllerHelper::rootUI;
        Engine::RunFrame(0.2f);
        for (int i = 0; i < 8 && (root.IsMenuAnimating(Top()) || root.IsAnyBlackVeilTweening()); i++)
            Engine::RunFrame(0.2f);
    }
    static BaseMenuUI* Menu(Screen of) { return ControllerHelper::rootUI->GetMenufromCache(of); }
    bool IsOpen() const { return Top() == screen && Menu(screen)->tweenState == MenuTweenState::Visible; }
    bool IsAsked() const { return Top() != screen && Top() != Screen::GameplayUI; }

    std::string Look(When when = Always) const {
        std::string look;
        for (const std::string& line : Split(Shown(*Menu(screen)->node), '\n')) {
            const auto isMeant = [&](const auto& each) {
                return each.screen == screen && each.when >= when && Contains(line, each.what);
            };
            if (std::ranges::none_of(exceptions, isMeant)) look += line + "\n";
        }
        return look;
    }
    std::string Belongings() const {
        std::string all;
        const BSONObject record = me->GetAsBSON();
        for (int i = 0; i < record.Count(); i++)
            if (record.Key(i) != "gV")  // what was looked at isn't new
                all += record.Key(i) + " = " + Describe(record.At(i)) + "\n";
        return all;
    }

    bool Open() const {
        Random::Seed(1);
        if (const auto tell = ScreenSample::Find(screen, sample)) tell();
        if (!dynamic_cast<PlacedItemUI*>(Menu(screen))) ControllerHelper::rootUI->Open(screen);
        Wait();
        Wait();
        RefuseAll();  // what it asks for stays unknown
        Engine::RunFrame(0.2f);
        return IsOpen();
    }
    static void CloseAll() {
        if (Top() != Screen::GameplayUI) Menu(Top())->HardwareBackButtonPressed();
        for (int i = 0; i < 8; i++) {
            Wait();  // another may follow
            if (Top() != Screen::GameplayUI)
                ControllerHelper::rootUI->Close(Top());
            else if (i > 0)
                return;
        }
    }

    // One button of each kind. Of a list's rows it is the second one's, for the first is often chosen already.
    static void CollectButtons(const Node& piece, const std::string& path, std::map<std::string, Ref<Button>>& found) {
        if (!piece.IsActive()) return;
        if (auto* button = piece.GetComponent<Button>(); button && button->interactable) found[path] = button;
        int rows = piece.GetComponent<Rows>() ? 2 : std::numeric_limits<int>::max();
        for (const auto& child : piece.Children())
            if (rows > 0 && child->IsActive()) {
                rows--;
                const std::string kind = child->name.substr(0, child->name.find_last_not_of("0123456789") + 1);
                CollectButtons(*child, path + "/" + kind, found);
            }
    }
    // Whatever is asked meanwhile gets that answer.
    void AnswerQuestions(const char* button) const {
        for (int i = 0; i < 3 && IsAsked(); i++) {
            const Screen question = Top();
            Wait();
            const Node* piece = Menu(question)->node->Find(button);
            auto* answer = piece && piece->IsActive() ? piece->GetComponent<Button>() : nullptr;
            answer && answer->interactable ? answer->clicked.Call() : Menu(question)->HardwareBackButtonPressed();
            Wait();
            if (Top() == question) ControllerHelper::rootUI->Close(question), Wait();
        }
    }
    // All that is on its way to the server; its names.
    static std::string RefuseAll() {
        std::string names;
        const BSONObject batch = SimpleBSON::Load(OutgoingMessages::TurnMessagesToBytesAndConsumeThem());
        for (int i = 0; i < batch["mc"].int32Value(); i++) {
            const std::string id = batch["m" + std::to_string(i)]["ID"].stringValue();
            BSONObject answer;
            answer.Set("m0", Message(id).Add("S", false).Document());
            answer.Set("mc", 1);
            NetworkClient::HandleMessages(answer);
            names += " " + id;
        }
        return names;
    }

    // Each button twice: what it asks is answered No, and then Yes, which the server refuses.
    void PressAll() {
        std::map<std::string, Ref<Button>> buttons;
        CollectButtons(*Menu(screen)->node, "", buttons);
        for (const auto& [path, button] : buttons)
            for (const char* answer : {"NegativeButton", "PositiveButton"}) {
                if (!IsOpen()) {
                    CloseAll();
                    if (!Open()) return;
                }
                if (!button || !button->node->IsActive() || !button->interactable) break;
                const std::string before = Look(), had = Belongings(), ownLook = Shown(*button->node);
                button->clicked.Call();
                Engine::RunFrame(0.2f);
                DropDown::CloseOpenOne();
                const bool isChoice = button && Shown(*button->node) != ownLook, isAsked = IsAsked();
                AnswerQuestions(answer);
                const std::string refused = RefuseAll();
                if (!isAsked && (refused.empty() || isChoice)) break;
                Engine::RunFrame(0.2f);
                AnswerQuestions("NegativeButton");
                SCOPED_TRACE(fmt::format("after {}, {}, refused:{}", path, answer, refused));
                EXPECT_EQ(Difference(had, Belongings()), "");
                if (IsOpen()) {
                    EXPECT_EQ(Difference(before, Look()), "");
                }
            }
    }
    // Typed and moved, but never confirmed.
    void LeaveTraces() const {
        if (!IsOpen()) return;
        for (auto* field : Menu(screen)->node->GetComponentsInChildren<InputField>()) field->SetText("12");
        for (auto* slider : Menu(screen)->node->GetComponentsInChildren<Slider>()) slider->SetValue(slider->Highest());
        Engine::RunFrame(0.2f);
    }
};
}  // namespace

TEST_F(FreshScreens, AreAsBeforeAfterANoARefusalAndASecondOpening) {
    Enter(480, 270);  // small pictures are drawn soon
    if (!ControllerHelper::networkClient) Node::Create("NetworkClient")->AddComponent<NetworkClient>();
    Camera::Main()->SetEnabled(false);  // only the screens matter
    ArchaeologyGameUI::fossilIk = InventoryKey(BlockType::FossilPuzzle);
    using enum BlockType;
    for (const BlockType type : {FossilPuzzle, SoilBlock, HatCapBlue, LockWorld, ShardGreen, FishTunaLarge,
                                 MiningGemSapphireLarge, FishingRodBambooBasic})
        me->AddItemToInventory(InventoryKey(type), 50, InventoryDataFactory::SpawnDataClassForEnum(type));
    me->gems = me->bc = 1'000'000;
    int compared = 0;
    for (const Screen each : Screens::BuiltOnes())
        for (const std::string& name : ScreenSample::NamesOf(each)) {
            screen = each, sample = name;
            SCOPED_TRACE(fmt::format("{} {}", NameOf(screen), sample));
            const auto* menu = dynamic_cast<PopupMenuUI*>(ControllerHelper::rootUI->GenerateMenu(screen));
            if (!menu || !menu->IsPartOfMenuStack()) continue;
            ASSERT_TRUE(Open());
            const std::string first = Look(NextTime);
            const ByteArray record = SimpleBSON::Dump(me->GetAsBSON()).value();
            PressAll();
            LeaveTraces();
            CloseAll();
            me->InitFromBBSONBinary(record, false);
            ASSERT_TRUE(Open());
            EXPECT_EQ(Difference(first, Look(NextTime)), "") << "the second opening";
            CloseAll();
            DestroyNow(Menu(screen)->node);
            compared++;
        }
    EXPECT_GT(compared, 100);
}
