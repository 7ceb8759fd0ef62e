// A feature from its player's point of view: pieces of the top screen are tapped, the server's answers arrive as over
// the network, and changes in the player's record are one line of text.
#pragma once
#include "base/Text.h"
#include "client/avatar/remote/NetworkPlayers.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/NetworkClient.h"
#include "client/session/startup/LoadingScreen.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/items/PlacedItemUI.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutFile.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "model/items/Locks.h"
#include "model/requests/Message.h"
#include "model/requests/NetStrings.h"
#include "tests/client/Hear.h"
#include "tests/client/HudStage.h"
#include "tests/support/Describe.h"
#include "tests/support/Differences.h"
#include "tests/support/Items.h"

class RoomStage : public HudStage {
protected:
    void EnterRoom(int width = 1280, int height = 720) {
        Enter(width, height);
        if (!ControllerHelper::networkClient) Node::Create("NetworkClient")->AddComponent<NetworkClient>();
        if (!LoadingScreenController::GetInstance()) LoadingScreen::Create();
        Run(0.05f);  // both start
        Sent();
        known = me->GetAsBSON();
    }
    static void Hear(const Message& message, float seconds = 0.1f) {
        ::Hear(message, Faults::Pass);
        const bool waitsForNext = OutgoingMessages::AreThereAnyMessages();
        EXPECT_TRUE(waitsForNext || !LoadingScreenController::IsLoading())
            << "still waiting after " << Describe(message.Document());
        Run(seconds);
    }
    // What the player has requested since the last call, without what the client requests by itself.
    static std::string Sent() {
        const BSONObject batch = SimpleBSON::Load(OutgoingMessages::TurnMessagesToBytesAndConsumeThem());
        std::string all;
        for (const std::string& key : batch.Keys())
            if (const BSONValue& message = batch[key]; message.valueType() == BSONValue::ValueType::Object)
                if (const std::string text = Describe(message); text.find("ID='GFLi'") == std::string::npos)
                    all += (all.empty() ? "" : " ") + text;
        return all;
    }
    // Another player arrives a few tiles away.
    void Arrive(const std::string& id, int aside = 3, AdminStatus rank = AdminStatus::None) const {
        const Vector2 place = WorldController::ConvertPlayerMapPointToWorldPoint(here + Vector2i{aside, 0});
        std::vector<std::int32_t> worn;
        for (const BlockType type : PlayerData::DefaultLook()) worn.push_back(std::int32_t(type));
        Hear(Message("AnP")
                 .Add("U", id)
                 .Add("UN", id)
                 .Add("x", double(place.x))
                 .Add("y", double(place.y))
                 .Add("spots", worn)
                 .Add("pAS", rank)
                 .Add("Gnd", 0)
                 .Add("Ctry", 0)
                 .Add("IsVIP", false)
                 .Add("SIc", 0));
    }

    // Puts an item next to the avatar, in a world of the given owner; the next one replaces it.
    WorldItem Stand(BlockType type, const std::string& owner) {
        if (!controller) EnterRoom();
        if (controller->player->GetPlayerMapPoint() != here) controller->player->ResetFunctionalityLocal(here, false);
        const Vector2i lock = here + Vector2i{-3, 0};
        world->SetBlock(BlockType::None, lock);
        world->SetBlock(BlockType::LockWorld, lock, LayerType::Block, {owner, "ANN"});
        As<LockData>(world->GetWorldItemData(lock))->lastActivatedTime = DateTime::UtcNow();
        p = here + Vector2i{1, 0};
        world->SetBlock(BlockType::None, p);
        world->SetBlock(type, p, LayerType::Block, {owner, "ANN"});
        return world->GetWorldItemData(p);
    }
    Vector2i p;                             // its place
    void OpenPlaced(Screen screen) const {  // that item's screen
        PlacedItemUI::Open(screen, p);
        Run(0.6f);
        ASSERT_EQ(Top(), screen);
        Sent();
    }

    // --- The screen on top
    static BaseMenuUI& Shown() { return *ControllerHelper::rootUI->GetMenufromCache(Top()); }
    static Node* Piece(const std::string& path) {
        Node* piece = Layouts::Find(Shown().node, path);
        if (!piece) throw std::runtime_error(fmt::format("{} isn't on {}", path, NameOf(Top())));
        return piece;
    }
    static void TapOn(Node* piece) {  // even in a list that has to be scrolled first
        if (auto* list = piece->GetComponentInParent<ScrollView>()) list->ScrollTo(piece->rectangle), Run(0.05f);
        Tap(piece);
    }
    static void TapOn(const std::string& path) { TapOn(Piece(path)); }
    static bool IsSeen(const std::string& path) { return Piece(path)->IsActive(); }
    static bool IsAwake(const std::string& path) { return Piece(path)->GetComponent<Button>()->interactable; }
    static std::string Says(const std::string& path) { return Piece(path)->GetComponent<Label>()->Text(); }
    // All texts of a piece: "Soil block | 4 | 50 | Buy".
    static std::string Reads(const std::string& path) { return Reads(*Piece(path)); }
    static std::string Reads() { return Reads(*Shown().node); }
    static std::string Reads(const Node& piece) {
        std::string all;
        for (const Label* each : piece.GetComponentsInChildren<Label>())
            if (each->node->IsActive() && !each->Text().empty()) all += (all.empty() ? "" : " | ") + each->Text();
        all = ReplaceAll(ReplaceAll(std::move(all), "\u00A0", " "), "\n", " / ");
        for (std::size_t at; (at = all.find('<')) != std::string::npos;) all.erase(at, all.find('>', at) + 1 - at);
        return all;  // without colours and sizes
    }
    static void Type(const std::string& path, const std::string& text) {
        auto* field = Piece(path)->GetComponent<InputField>();
        field->TakeKeyboard();
        field->SetText(text);
        field->ReleaseKeyboard();
        Run(0.1f);
    }
    // Answers a question for an amount.
    static void Choose(int amount) {
        Piece("SliderItems/Slider")->GetComponent<Slider>()->SetValue(float(amount));
        TapOn("BottomItems/PositiveButton");
    }
    // By their own buttons, as a player does.
    static void CloseAll() {
        LoadingScreenController::HideLoading();  // a test that gives up stops waiting, too
        if (!ControllerHelper::rootUI) return;   // the test has left the world
        for (int i = 0; i < 8 && Top() != Screen::GameplayUI; i++) {
            const Screen top = Top();
            const Node* button = Shown().node->Find("NegativeButton");
            if (button && button->IsActive() && button->GetComponent<Button>()) {
                Tap(button);
                EXPECT_NE(Top(), top) << NameOf(top) << " isn't closed by its button";
            }
            if (Top() == top) ControllerHelper::rootUI->Close(top), Run(0.6f);
        }
    }
    // Cancels a journey to another world.
    static void ForgetWay() {
        LoadingScreenController::HideLoading();
        SceneLoader::WorldJoinSuccess();
        StaticPlayer::GetAndResetLastWorldBeforeTeleport();
        if (ControllerHelper::networkClient) ControllerHelper::networkClient->ClearTryToJoinActions();
        SessionState::connectionStatus = PlayerConnectionStatus::InRoom;
    }
    static void WatchVideo(bool toItsEnd = true) {
        Hear(Message("AdWRq"));
        if (!toItsEnd)
            Scenes::FindByName("VideoCanvas")->Find("VideoClip/Leave")->GetComponent<Button>()->clicked.Call();
        Run(toItsEnd ? 9 : 1);
    }
    static bool IsWaiting() { return LoadingScreenController::IsLoading(); }  // for an answer: nothing is asked twice

    std::string Changes() {  // in the player's record since the last look
        const BSONObject before = std::exchange(known, me->GetAsBSON());
        return Difference(before, known);
    }

private:
    BSONObject known;
};
