// What was done in a screen is over when it closes: what could be pressed at the first opening can be at the second,
// and what had to be chosen first has to be again.
#include "app/script/ScreenSample.h"
#include "client/session/NetworkClient.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "engine/ui/Button.h"
#include "features/events/Events.h"
#include "tests/client/HudStage.h"

namespace {
class SecondOpening : public HudStage {
protected:
    static void Wait() {
        for (int i = 0; i < 5; i++) Engine::RunFrame(0.1f);
    }
    static Node* NodeOf(Screen screen) { return ControllerHelper::rootUI->GetMenufromCache(screen)->node; }
    static std::vector<Ref<Button>> ButtonsIn(Node& piece) {
        std::vector<Ref<Button>> all;
        if (!piece.IsActive()) return all;
        if (auto* own = piece.GetComponent<Button>()) all.emplace_back(own);
        for (const auto& child : piece.Children())
            for (const auto& each : ButtonsIn(*child)) all.push_back(each);
        return all;
    }
    static bool IsPopup(Screen screen, const std::string& sample) {
        if (const auto tell = ScreenSample::Find(screen, sample)) tell();
        BaseMenuUI* made = Screens::Create(screen, ControllerHelper::gameplayUI->node->Parent(), 1280, 720);
        const bool isPopup = dynamic_cast<PopupMenuUI*>(made);
        DestroyNow(made->node);
        return isPopup;
    }
    // Whether its green button is awake; nothing for a screen without one, or that doesn't open here.
    static std::optional<bool> Open(Screen screen, const std::string& sample) {
        if (const auto tell = ScreenSample::Find(screen, sample)) tell();
        ControllerHelper::rootUI->Open(screen);
        Wait();
        const Node* button = Top() == screen ? NodeOf(screen)->Find("PositiveButton") : nullptr;
        if (!button || !button->IsActive() || !button->GetComponent<Button>()) return std::nullopt;
        return button->GetComponent<Button>()->interactable;
    }
    static void CloseAll() {
        for (int i = 0; i < 8 && Top() != Screen::GameplayUI; i++) {
            ControllerHelper::rootUI->Close(Top());
            Wait();
        }
    }
    // The first and the last of what can be pressed, then the green button, and yes to every question.
    static void PressSome(Screen screen) {
        constexpr std::ptrdiff_t most = 2;
        std::vector<Ref<Button>> all = ButtonsIn(*NodeOf(screen));
        const auto green = std::stable_partition(
            all.begin(), all.end(), [](const Ref<Button>& each) { return each->node->name != "PositiveButton"; });
        if (green - all.begin() > most) all.erase(all.begin() + most / 2, green - most / 2);
        for (const Ref<Button>& each : all) {
            if (Top() != screen) return;
            if (!each || !each->node->IsActive() || !each->interactable || each->node->name == "NegativeButton")
                continue;
            each->clicked.Call();
            Engine::RunFrame(0.1f);
            for (int i = 0; i < 3 && Top() != screen && Top() != Screen::GameplayUI; i++) {
                Wait();
                const Screen question = Top();
                const Node* yes = NodeOf(question)->Find("PositiveButton");
                if (yes && yes->GetComponent<Button>()) yes->GetComponent<Button>()->clicked.Call();
                Wait();
                if (Top() == question) ControllerHelper::rootUI->Close(question);
                Wait();
            }
        }
    }
};
}  // namespace

TEST_F(SecondOpening, IsAsUsableAsTheFirst) {
    Enter(480, 270);  // small pictures are drawn soon
    if (!ControllerHelper::networkClient) Node::Create("NetworkClient")->AddComponent<NetworkClient>();
    ArchaeologyGameUI::fossilIk = InventoryKey(BlockType::FossilPuzzle);
    me->AddItemToInventory(ArchaeologyGameUI::fossilIk, 9);
    const ByteArray record = SimpleBSON::Dump(me->GetAsBSON()).value();
    int compared = 0;
    for (const Screen screen : Screens::BuiltOnes())
        for (const std::string& sample : ScreenSample::NamesOf(screen)) {
            const bool isSlow = NameOf(screen).starts_with("Pet") || screen == Screen::EntryFeeNPCUI;  // they draw much
            if (isSlow || !IsPopup(screen, sample)) continue;
            const std::optional<bool> first = Open(screen, sample);
            if (first) {
                PressSome(screen);
                CloseAll();
                me->InitFromBBSONBinary(record, false);
                EXPECT_EQ(Open(screen, sample), first) << NameOf(screen) << " " << sample;
                compared++;
            }
            CloseAll();
            OutgoingMessages::ClearMessages();
        }
    EXPECT_GT(compared, 50);
}
