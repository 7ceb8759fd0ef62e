#include <regex>
#include <sodium.h>

#include "base/Files.h"
#include "client/account/UserIdent.h"
#include "client/audio/AudioManager.h"
#include "client/session/ConnectionEnd.h"
#include "client/session/NetworkClient.h"
#include "client/ui/framework/BaseMenuUI.h"
#include "client/ui/framework/BrindleInputField.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/view/BrindleCamera.h"
#include "engine/sound/AudioSource.h"
#include "engine/sound/Heard.h"
#include "engine/sound/Mixer.h"
#include "engine/ui/Canvas.h"
#include "features/chat/Chat.h"
#include "features/chat/ChatHistory.h"
#include "features/chat/ChatMessage.h"
#include "features/chat/ChatTextWindow.h"
#include "features/chat/ExpressionSettings.h"
#include "model/config/Economy.h"
#include "model/config/text/TextManager.h"
#include "model/player/InventoryRecords.h"
#include "model/transport/BrindleTime.h"
#include "model/world/SpecialWorldData.h"
#include "tests/client/Hear.h"
#include "tests/client/RoomStage.h"

using testing::AllOf;
using testing::HasSubstr;
using testing::Not;

namespace {
// Messages to all worlds would still be there in the next test.
void ForgetTravelling() {
    ChatHistory::ForgetFriends();
    for (const char* id : {"me", "ann", "ben"}) ChatHistory::ForgetPlayer(id, ChannelTypes::GLOBAL);
}

class ChatTest : public HudStage {
protected:
    ~ChatTest() override { ForgetTravelling(); }
    static void Hear(int from, int to) {
        for (int i = from; i < to; i++)
            ChatHistory::Take(
                {ChannelTypes::LOCAL, "Ann", "ann", "#TEST", "line " + std::to_string(i), BrindleTime::Get()});
    }
    ChatTextWindow& Lines() { return hud->GetChatControl()->WindowOf(ChatControl::ChatTab::Default); }
    // The topmost visible line and its position.
    std::pair<std::string, int> TopLine() {
        const Rect window = Lines().GetComponent<ScrollView>()->content->node->Parent()->rectangle->OnScreen();
        std::pair<std::string, int> top{"", 0};
        for (const auto& piece : Lines().GetComponent<ScrollView>()->content->node->Children()) {
            const Rect place = piece->rectangle->OnScreen();
            const Label* label = piece->GetComponent<Label>();
            if (label && piece->IsActive() && place.Top() <= window.Top() + 1 && int(place.y) > top.second)
                top = {label->Text(), int(place.y)};
        }
        return top;
    }
};

TEST_F(ChatTest, LinesDoNotMoveWhileTheyAreRead) {
    Enter();
    Hear(0, 64);
    EXPECT_EQ(Lines().NewMessages(), 64);  // the drawer is closed
    Press(Key::C);
    Run(1);
    EXPECT_EQ(Lines().NewMessages(), 0);

    Lines().GetComponent<ScrollView>()->ShowTop();
    Run(0.2f);
    const auto read = TopLine();
    EXPECT_THAT(read.first, testing::HasSubstr("line 0"));
    Hear(64, 133);
    ChatHistory::Take({ChannelTypes::GLOBAL, "Ben", "ben", "FAR", "buy my world", BrindleTime::Get()});
    Run(0.2f);
    EXPECT_EQ(TopLine(), read);
    EXPECT_EQ(Lines().NewMessages(), 70);
    ::Hear(Message("MGMbP").Add("TID", "ben").Add("S", true));

    EXPECT_EQ(ChatHistory::OfThisWorld().back().message, "line 132") << "the newest line is kept";
    for (int i = 0; i < 2; i++) Press(Key::C), Run(1);  // closes and opens the drawer
    EXPECT_EQ(Lines().NewMessages(), 0) << "the newest line is in view";
    for (const auto& piece : Lines().GetComponent<ScrollView>()->content->node->Children())
        if (const auto* line = piece->GetComponent<Label>()) {
            EXPECT_THAT(line->Text(), Not(HasSubstr("buy my world"))) << "it was deleted before it was shown";
        }
}

TEST_F(ChatTest, EachWorldHasItsOwnHistory) {
    Enter();
    hud->GetChatControl()->HideWithAnimationIfVisible(true);
    Hear(0, 1);
    ChatHistory::Take({ChannelTypes::FRIEND_MESSAGE, "Ben", "ben", "FAR", "gold:\n\u3000  line 9", BrindleTime::Get()});
    Leave();
    Enter();
    const auto& known = ChatHistory::OfThisWorld();
    ASSERT_EQ(known.size(), 1u);
    EXPECT_EQ(known[0].message, "gold: line 9") << "a second line could look like another player's";
    EXPECT_EQ(Lines().NewMessages(), 1) << "it hasn't been read yet";
    for (const bool isOpen : {true, false}) {
        Press(Key::C);
        Run(1);
        EXPECT_EQ(Lines().NewMessages(), 0) << isOpen;
    }
    ChatUI::Mute("ann", "Ann", true);
    Leave();
    Enter();
    EXPECT_EQ(Lines().NewMessages(), 0) << "it was already read in the last world";
    Hear(1, 2);
    EXPECT_EQ(ChatHistory::OfThisWorld().back().message, "line 1") << "players can be heard again";
}

// An unfinished private message must not be shown to anybody else, and waits for its recipient.
TEST_F(ChatTest, AnUnfinishedTextReturnsOnlyForItsRecipient) {
    me->playerId = "somebody new";  // otherwise texts that another test couldn't send would return
    Enter();
    const auto type = [](const char* text) {
        Input::PutStroke({.text = text});
        Run(0.1f);
    };
    const auto submit = [] {
        Input::PutStroke({.key = Key::Enter});
        Press(Key::Enter);
    };
    SessionState::connectionStatus = PlayerConnectionStatus::InRoom;
    ChatUI::WritePrivately("ben", "Ben");
    const std::string typing = Sent();
    type("I lo");
    Press(Key::Escape);
    EXPECT_FALSE(BrindleInputField::IsOpen());
    EXPECT_THAT(typing, HasSubstr("ID='PSicU'"));
    EXPECT_THAT(Sent(), AllOf(HasSubstr("ID='PSicU'"), Not(HasSubstr(typing)))) << "others see that it has ended";

    Press(Key::Enter);
    ASSERT_TRUE(BrindleInputField::IsOpen());
    EXPECT_EQ(BrindleInputField::GetText(), "");
    type("hello all");
    submit();
    const std::string said = Sent();
    EXPECT_THAT(said, testing::HasSubstr("hello all"));
    EXPECT_THAT(said, testing::Not(testing::HasSubstr("I lo")));

    ChatUI::WritePrivately("ben", "Ben");
    EXPECT_EQ(BrindleInputField::GetText(), "I lo");
    type("ve it");
    submit();
    EXPECT_THAT(Sent(), testing::HasSubstr("I love it"));
    ::Hear(Message("PCM").Add("S", false).Add("TID", "ben"));  // he has left
    ChatUI::WritePrivately("ben", "Ben");
    EXPECT_EQ(BrindleInputField::GetText(), "I love it");
    BrindleInputField::ClearData();
}

// The avatar and the heads-up display ignore them, even if the message is sent within the same frame.
TEST_F(ChatTest, TypedLettersAreNoShortcuts) {
    Enter();
    BrindleInputField::Open();
    BrindleInputField::Close();
    Enter();  // now the text field is older than the display, and reads the keys first
    SessionState::connectionStatus = PlayerConnectionStatus::InRoom;
    const auto pressed = [&](std::vector<Key> keys) {
        for (const Key key : keys) Input::PutKey(key, true);
        Run(0.3f);
        const Player& player = *controller->player;
        const auto effect = std::tuple(player.rightButton, player.jumpButton, player.useButton,
                                       drawer->GetVisibilityState(), controller->selectedTool);
        for (const Key key : keys) Input::PutKey(key, false);
        Run(0.3f);
        return effect;
    };
    const auto none = pressed({Key::Enter});
    EXPECT_EQ(pressed({Key::D, Key::W, Key::E, Key::I, Key::Digit2}), none);
    EXPECT_TRUE(BrindleInputField::IsOpen());
    EXPECT_EQ(pressed({Key::D, Key::W, Key::E, Key::I, Key::Digit2, Key::Enter}), none);
    EXPECT_FALSE(BrindleInputField::IsOpen());
    for (const Key key : {Key::D, Key::Digit2}) EXPECT_NE(pressed({key}), none) << int(key) << " works again";
}

TEST_F(ChatTest, AfterALostConnectionAnUnfinishedTextReturns) {
    struct Return {
        const char *who, *found;
        bool wasCutOff = true, hadSaidIt = false, wasSent = false;
    };
    for (const auto& [who, found, wasCutOff, hadSaidIt, wasSent] :
         {Return{"me", "see you at"}, Return{"ann", ""}, Return{"me", "", false},
          Return{"me", "see you at", true, true}, Return{"me", "", true, true, true}}) {
        me->playerId = "me";
        Enter();
        if (!ControllerHelper::networkClient) Node::Create("NetworkClient")->AddComponent<NetworkClient>();
        Press(Key::Enter);
        Input::PutStroke({.text = "see you at"});
        Run(0.1f);
        if (hadSaidIt) {
            Input::PutStroke({.key = Key::Enter});
            Press(Key::Enter);
        }
        if (wasSent) ControllerHelper::networkClient->lastPacketsSendTime = BrindleTime::Get();
        if (wasCutOff)
            for (const ConnectionEnd* each : Entered<ConnectionEnd>::All()) each->forget();
        Leave();
        me->playerId = who;
        Enter();
        EXPECT_FALSE(BrindleInputField::IsOpen());
        Press(Key::Enter);
        EXPECT_EQ(BrindleInputField::GetText(), found) << who;
        BrindleInputField::ClearData();
        Leave();
    }
}

TEST_F(ChatTest, AnUnfinishedTextKeepsWhatIsBeingComposed) {
    me->playerId = "somebody new";
    Enter();
    for (const bool isCutOff : {false, true}) {
        Press(Key::Enter);
        Input::PutStroke({.text = "안"});
        Run(0.1f);
        Input::PutComposition("녕");
        Run(0.1f);
        if (isCutOff) {
            for (const ConnectionEnd* each : Entered<ConnectionEnd>::All()) each->forget();
            Leave();
            Enter();
        } else {
            BrindleInputField::Close();
        }
        Press(Key::Enter);
        EXPECT_EQ(BrindleInputField::GetText(), "안녕") << isCutOff;
        BrindleInputField::ClearData();
    }
}

TEST_F(ChatTest, ACancelledMessageToAllWorldsReturns) {
    Enter();
    if (!ControllerHelper::networkClient) Node::Create("NetworkClient")->AddComponent<NetworkClient>();
    me->xpLevel = 50;
    me->gems = 10'000;
    const auto write = [&](const char* text) {
        Tap(hud->GetChannelSettingsGroup()->node->Find("Global"));
        const std::string found = BrindleInputField::GetText();
        Input::PutStroke({.text = text});
        Run(0.1f);
        Input::PutStroke({.key = Key::Enter});
        Press(Key::Enter);
        Run(0.6f);
        return found;
    };
    Press(Key::Enter);
    write("come to TEST");
    ASSERT_EQ(Top(), Screen::BluePopupWithIconUI);
    Tap(ControllerHelper::rootUI->GetMenufromCache(Top())->FindGameObject("NegativeButton"));
    Run(0.6f);
    EXPECT_THAT(Sent(), testing::Not(testing::HasSubstr("ID='GM'")));
    Press(Key::Enter);
    EXPECT_EQ(write("!"), "come to TEST");
    Tap(ControllerHelper::rootUI->GetMenufromCache(Top())->FindGameObject("PositiveButton"));
    EXPECT_THAT(Sent(), testing::HasSubstr("ID='GM'"));
    BrindleInputField::ClearData();
}

TEST_F(ChatTest, MutedPlayersAreNotShown) {
    Enter();
    Hear(3, 5);
    ChatUI::Mute("ann", "Ann", true);
    const int before = Lines().NewMessages();
    Hear(0, 1);
    EXPECT_EQ(Lines().NewMessages(), before);
    Window::Resize(1600, 900);  // this rebuilds all screens
    Run(1);
    hud = ControllerHelper::gameplayUI;
    const int after = Lines().NewMessages();
    EXPECT_EQ(after, before) << "unread lines are still unread";
    Hear(1, 2);
    EXPECT_EQ(Lines().NewMessages(), after);
    ChatUI::Mute("ann", "Ann", false);
    EXPECT_FALSE(ChatUI::IsMuted("ann"));
}

TEST_F(ChatTest, AModeratorCanDeleteAPlayersGlobalMessages) {
    Enter();
    Hear(0, 1);
    for (const char* id : {"ann", "ben"})
        ChatHistory::Take({ChannelTypes::GLOBAL, id, id, "FAR", "buy my world", BrindleTime::Get()});
    ::Hear(Message("MGMbP").Add("TID", "ann").Add("S", true));
    const auto count = [](const char* id, ChannelTypes channel) {
        return std::ranges::count_if(ChatHistory::OfThisWorld(), [&](const ChatMessage& each) {
            return each.userID == id && each.channelType == channel;
        });
    };
    EXPECT_EQ(count("ann", ChannelTypes::GLOBAL), 0);
    EXPECT_EQ(count("ann", ChannelTypes::LOCAL), 1);
    EXPECT_EQ(count("ben", ChannelTypes::GLOBAL), 1);
    const auto& shown = Lines().GetComponent<ScrollView>()->content->node->Children();
    const auto holds = [](const char* words) {
        return [=](const auto& piece) {
            const Label* label = piece->template GetComponent<Label>();
            return label && piece->IsActiveSelf() && label->Text().find(words) != std::string::npos;
        };
    };
    EXPECT_EQ(std::ranges::count_if(shown, holds("buy my world")), 1);
    EXPECT_EQ(std::ranges::count_if(shown, holds("deleted this message")), 1);
}

// The device remembers when the tab was last read.
TEST_F(ChatTest, TheClansChatStaysNewUntilItIsRead) {
    me->clanId = 1, me->clanMemberRank = ClanMemberRank::Member;
    Enter();
    const auto speak = [](int secondsAgo) {
        ChatHistory::Take({ChannelTypes::CLAN, "Ann", "ann", "1", "hello", BrindleTime::Get().AddSeconds(-secondsAgo)});
    };
    ChatTextWindow& clan = hud->GetChatControl()->WindowOf(ChatControl::ChatTab::Clan);
    speak(60);
    speak(50);
    EXPECT_EQ(clan.NewMessages(), 2);
    clan.SetOpen(true);
    clan.LateUpdate();
    EXPECT_EQ(clan.NewMessages(), 0);
    clan.SetOpen(false);
    speak(40);  // an older line, which was already read on this device
    EXPECT_EQ(clan.NewMessages(), 0);
    speak(-5);
    EXPECT_EQ(clan.NewMessages(), 1);
}

TEST_F(ChatTest, InAMineTheDrawerShowsTheProgress) {
    Enter();
    const auto mine = std::make_shared<GeneratedMineClientSpecialData>();
    mine->nuggetsCollected = 2, mine->totalNuggets = 5;
    me->worldClientSpecialData = mine;
    Run(0.1f);
    Node* counts = BaseMenuUI::FindGameObject(hud->GetChatControl()->node, "ChatDrawer/Mask/Strip/MineStatistics");
    ASSERT_TRUE(counts->IsActive());
    EXPECT_EQ(BaseMenuUI::FindComponent<Label>(counts, "Item 2/Text")->Text(), "2 / 5");
    me->worldClientSpecialData = nullptr;
    Run(0.1f);
    EXPECT_FALSE(counts->IsActive());
}
}  // namespace

namespace {
class Talking : public RoomStage {
protected:
    Talking() { EnterRoom(); }
    ~Talking() override {
        BrindleInputField::ClearData();
        ForgetTravelling();
    }

    static void Say(const char* text) {
        Input::PutStroke({.text = text});
        Run(0.1f);
        Input::PutStroke({.key = Key::Enter});
        Press(Key::Enter);
        Run(0.6f);
    }
    static bool WasHeard(const std::string& words) {
        return std::ranges::any_of(ChatHistory::OfThisWorld(), [&](const ChatMessage& each) {
            return each.message.find(words) != std::string::npos;
        });
    }
    // The contents of a tab, without colours and times.
    std::string Lines(ChatControl::ChatTab tab = ChatControl::ChatTab::Default) const {
        std::vector<std::string> lines;
        const Node* content = hud->GetChatControl()->WindowOf(tab).GetComponent<ScrollView>()->content->node;
        for (const auto& piece : content->Children())
            if (const auto* line = piece->GetComponent<Label>(); line && piece->IsActiveSelf())
                lines.push_back(
                    std::regex_replace(line->Text(), std::regex("<sprite[^>]*> |<[^>]*>|\\d\\d:\\d\\d "), ""));
        return Join(lines, " | ");
    }
    static ChatMessage Said(ChannelTypes channel, const char* id, const char* name, const char* words,
                            const char* where = "#TEST") {
        return {channel, name, id, where, words, BrindleTime::Get()};
    }
    void TapLine(const ChatMessage& line) const {
        hud->GetChatControl()->WindowOf(ChatControl::ChatTab::Default).lineTapped.Call(line, {640, 360});
        Run(0.7f);
    }
    static Node* Action(const std::string& text) {
        for (const Label* label : Shown().node->GetComponentsInChildren<Label>())
            if (label->Text() == text) return label->node->GetComponentInParent<Button>()->node;
        return nullptr;
    }
};
}  // namespace

TEST_F(Talking, AFriendsMessageIsHeardOnceTheWorldIsVisible) {
    Sounds::SetFolder(AssetPath("audio"));
    AudioManager* audio = controller->player->node->AddComponent<AudioManager>();
    ControllerHelper::audioManager = audio;
    const auto isCalling = [] { return std::ranges::count(HeardClips(), "SFX/private_message") > 0; };
    LoadingScreenController::ShowLoading();
    ::Hear(Message("PCM").Add("CmB", Said(ChannelTypes::FRIEND_MESSAGE, "ben", "BEN", "hello", "").GetAsBSON()));
    Run(0.2f);
    EXPECT_FALSE(isCalling());
    LoadingScreenController::HideLoading();
    Run(0.2f);
    EXPECT_TRUE(isCalling());
    for (AudioSource* source : audio->node->GetComponentsInChildren<AudioSource>()) source->sound = nullptr;
    Window::Resize(1400, 800);
    Run(0.5f);
    EXPECT_FALSE(isCalling()) << "it was already heard";
}

TEST_F(Talking, AMessageToAllWorldsIsShownWhenTheServerAcceptsIt) {
    me->xpLevel = 50;
    const auto shout = [&](const char* text) {
        Press(Key::Enter);
        Tap(hud->GetChannelSettingsGroup()->node->Find("Global"));
        Say(text);
        TapOn("PositiveButton");
    };
    const auto answer = [](GlobalMessageResult result) {
        Hear(Message("GM").Add(NetStrings::GlobalMessageSendResult, std::int32_t(result)));
    };
    shout("come here");
    EXPECT_EQ(Says("HeaderText"), Text("NOT_ENOUGH_GEMS"));
    EXPECT_THAT(Sent(), Not(HasSubstr("ID='GM'")));
    CloseAll();
    me->gems = 100'000;
    shout("");  // the text is still there
    EXPECT_THAT(Sent(), HasSubstr("ID='GM'"));
    EXPECT_FALSE(WasHeard("come here"));
    shout("again");
    EXPECT_EQ(Says("HeaderText"), Text("DONT_SPAM")) << "the first message has no answer yet";
    CloseAll();
    Window::Resize(1400, 800);
    Run(0.5f);
    answer(GlobalMessageResult::Success);
    EXPECT_TRUE(WasHeard("come here"));
    Press(Key::Enter);
    Tap(ControllerHelper::gameplayUI->GetChannelSettingsGroup()->node->Find("Global"));
    EXPECT_EQ(BrindleInputField::GetText(), "");
    BrindleInputField::Close();
}

TEST_F(Talking, TheWriterOfALineCanBeMutedAndUnmuted) {
    const ChatMessage line{ChannelTypes::GLOBAL, "Ann", "ann", "FAR", "buy my world", BrindleTime::Get()};
    for (const char* action : {"POPUP_MUTE", "POPUP_UNMUTE"}) {
        TapLine(line);
        ASSERT_EQ(Top(), Screen::ActionPopupUI);
        ASSERT_TRUE(Action(Text(action)));
        EXPECT_FALSE(Action(Text("DELETE_MESSAGES"))) << "only staff can do that";
        Tap(Action(Text(action)));
        EXPECT_EQ(ChatUI::IsMuted("ann"), action == std::string("POPUP_MUTE"));
        CloseAll();
    }
    me->playerAdminStatus = AdminStatus::Moderator;
    TapLine(line);
    Sent();
    Tap(Action(Text("DELETE_MESSAGES")));
    EXPECT_THAT(Sent(), AllOf(HasSubstr("ID='MGMbP'"), HasSubstr("'ann'")));
}

TEST_F(Talking, ABottleTakesOneNoteAndTheNextIsBlank) {
    const InventoryKey bottle(BlockType::ConsumableMessageBottleEmpty);
    me->AddItemToInventory(bottle, 3);
    drawer->SelectFromInventory(bottle, true);
    const Vector2i water = here + Vector2i{1, -1};
    for (const Vector2i p : {water, water + Vector2i{0, 1}}) world->SetBlock(BlockType::None, p);
    world->SetBlock(BlockType::Water, water, LayerType::Water);
    SessionState::connectionStatus = PlayerConnectionStatus::InRoom;  // otherwise the avatar doesn't notice the ground
    Run(1);
    for (const int left : {2, 1, 0}) {
        ASSERT_TRUE(Chat::SetThrownMessageWithTool(bottle.blockType, water));
        Run(1);
        ASSERT_EQ(Top(), Screen::SendMessageUI);
        for (const char* field : {"Topic", "Message"})
            EXPECT_EQ(Piece(field)->GetComponent<InputField>()->Text(), "") << field;
        if (left != 1) TapOn("Switches/SHOW_SENDER/Value");
        Type("Topic", "Help");
        Type("Message", "I am on an island");
        EXPECT_EQ(me->GetCount(bottle), left + 1);
        Sent();
        TapOn("PositiveButton");
        const char* sender = left > 0 ? "" : " U=true";
        EXPECT_THAT(Sent(), HasSubstr(std::string("Topic='Help' Message='I am on an island'") + sender + " WN=true}"));
        EXPECT_EQ(me->GetCount(bottle), left);
        EXPECT_EQ(drawer->GetCurrentSelection(), left > 0 ? bottle : InventoryKey()) << "the bottle stays selected";
    }
}

TEST_F(Talking, ANoteCanBeReported) {
    const InventoryKey note(BlockType::ConsumableMessageBottleNote);
    auto record = std::make_shared<MessageBottleInventoryData>();
    record->topic = "Help", record->message = "I am on an island", record->worldname = "FAR";
    for (const bool isReported : {false, true}) {
        MessageItemUI::messageData = record;
        ControllerHelper::rootUI->Open(Screen::MessageItemUI);
        Run(0.6f);
        EXPECT_EQ(Reads(), "Help | Close | Report | I am on an island | A message from somebody | FAR: 1/1/1");
        TapOn("NegativeButton");
        Sent();
        TapOn(isReported ? "PositiveButton" : "NegativeButton");
        EXPECT_EQ(Sent(), isReported ? "{ID='MsgItemReport' U='me' BlockType=2696}" : "");
        EXPECT_EQ(Top(), isReported ? Screen::GameplayUI : Screen::MessageItemUI);
        CloseAll();
    }
}

TEST_F(Talking, NewsFromTheMeantimeIsShownOnceAndInOrder) {
    for (const char* news : {"4;First", "4;Second"}) Hear(Message("OMsg").Add(NetStrings::message, news), 0.7f);
    Chat::ShowOfflineMessages();  // as when entering a world
    for (const char* text : {"First", "Second"}) {
        ASSERT_EQ(Top(), Screen::OfflineMessagePopupUI);
        EXPECT_EQ(Says("Body"), text);
        TapOn("PositiveButton");
        Run(0.7f);
    }
    EXPECT_EQ(Top(), Screen::GameplayUI);
}

TEST_F(Talking, NewsIsNotShownToTheNextPlayer) {
    for (const char* news : {"4;First", "4;Second"}) Hear(Message("OMsg").Add(NetStrings::message, news), 0.7f);
    UserIdent::ForgetPlayer();
    StaticPlayer::SetPlayerData(me);
    TapOn("PositiveButton");
    Run(0.7f);
    EXPECT_EQ(Top(), Screen::GameplayUI);
}

TEST_F(Talking, ATapShowsAFaceAndASecondTapKeepsIt) {
    me->ResetDefaultExpressionList();
    ASSERT_FALSE(hud->GetChatControl()->CloseExpressionsMenu());
    hud->GetChatControl()->OnExpressionsMenuButtonClicked();
    Run(1);
    Node* strip = BaseMenuUI::FindGameObject(hud->GetChatControl()->node, "ChatDrawer/Mask/Strip/Expressions");
    ASSERT_TRUE(strip->IsActive());
    const auto press = [&](int button) {
        Rows::Of(BaseMenuUI::FindGameObject(strip, "Button"))[button]->GetComponent<Button>()->clicked.Call();
        return Sent();
    };
    Sent();
    EXPECT_EQ(press(2), "{ID='SFA' aN=10}");
    EXPECT_EQ(press(3), "{ID='SFA' aN=11}") << "a different face";
    EXPECT_EQ(press(3), "{ID='CDf' aN=11}") << "the avatar keeps this face";
    EXPECT_TRUE(hud->GetChatControl()->CloseExpressionsMenu());
    Run(1);
    EXPECT_FALSE(strip->IsActive());
}

TEST_F(Talking, ANapLastsUntilTheNextTouch) {
    me->ResetDefaultExpressionList();
    me->expressionSelectedList[0] = int(AnimationNames::Sleep);
    me->boughtExpressions.push_back(int(AnimationNames::Sleep));
    hud->GetChatControl()->OnExpressionsMenuButtonClicked();
    Run(1);
    Node* strip = BaseMenuUI::FindGameObject(hud->GetChatControl()->node, "ChatDrawer/Mask/Strip/Expressions");
    Tap(Rows::Of(BaseMenuUI::FindGameObject(strip, "Button"))[1]);
    EXPECT_EQ(controller->player->GetCurrentAnimation(), AnimationNames::Sleep);
    Input::PutTouch(0, Input::Phase::Began, {});
    Run(0.05f);
    EXPECT_EQ(controller->player->GetCurrentAnimation(), AnimationNames::Idle);
}

TEST_F(Talking, AnExpressionCanBeReplacedOrBought) {
    me->ResetDefaultExpressionList();
    me->gems = 100'000;
    hud->GetChatControl()->OnExpressionsMenuButtonClicked();
    Run(1);
    Node* strip = BaseMenuUI::FindGameObject(hud->GetChatControl()->node, "ChatDrawer/Mask/Strip/Expressions");
    const auto inStrip = [&](int button) { return Rows::Of(BaseMenuUI::FindGameObject(strip, "Button"))[button]; };
    Tap(inStrip(0));
    ASSERT_EQ(Top(), Screen::ExpressionSettingsUI);
    int chosen = 0;  // its index in the list
    const auto choose = [&](bool isLocked) {
        if (Top() == Screen::ExpressionSettingsUI) Tap(Shown().RowsOf("Faces/Button")[1]);
        ASSERT_EQ(Top(), Screen::SelectExpressionUI);
        const Rows& offered = Shown().RowsOf("List/Button");
        int own = 0;
        for (int i = 0; i < offered.Count(); i++) {
            const bool isOwn = offered[i]->GetComponent<Image>()->sprite->name == "ui/hud/ButtonPressed";
            own += isOwn;
            if (chosen == 0 && !isOwn && offered[i]->Find("Locked")->IsActive() == isLocked) chosen = i;
        }
        EXPECT_EQ(own, 1) << "only this one is replaced";
        Tap(offered[std::exchange(chosen, 0)]);
    };
    // Whether only the second one has changed.
    auto replaced = [&, before = me->expressionSelectedList]() mutable {
        const bool isIt = before[1] != me->expressionSelectedList[1];
        before[1] = me->expressionSelectedList[1];
        return isIt && before == me->expressionSelectedList;
    };
    choose(false);
    ASSERT_EQ(Top(), Screen::ExpressionSettingsUI);
    EXPECT_TRUE(replaced());

    choose(true);
    ASSERT_EQ(Top(), Screen::ExpressionBuyUI);
    Sent();
    Changes();
    for (const char* answer : {"no", "refused", "bought"}) {
        SCOPED_TRACE(answer);
        TapOn("PositiveButton");
        TapOn(*answer == 'n' ? "NegativeButton" : "PositiveButton");
        EXPECT_EQ(Sent().find("ID='BuyExpression'") != std::string::npos, *answer != 'n');
        if (*answer == 'r') Hear(Message("BuyExpression").Add(NetStrings::ErrorReason, 0), 0.7f);
        if (*answer == 'b') Hear(Message("BuyExpression").Add(NetStrings::PaymentSuccessful, true), 0.7f);
        EXPECT_EQ(Changes() == "", *answer != 'b');
        if (*answer == 'r') TapOn("NegativeButton");
    }
    ASSERT_EQ(me->boughtExpressions.size(), 1u);
    const auto bought = AnimationNames(me->boughtExpressions.front());
    const Sprite* picture = UISpriteStorage::GetExpression(bought, false);
    const Rows& offered = Shown().RowsOf("List/Button");
    while (chosen < offered.Count() - 1 && offered[chosen]->Find("Icon")->GetComponent<Image>()->sprite != picture)
        chosen++;
    choose(false);
    ASSERT_EQ(Top(), Screen::ExpressionSettingsUI) << "it is available now";
    EXPECT_TRUE(replaced());
    EXPECT_EQ(me->expressionSelectedList[1], int(bought));
    std::set<std::string> faces, gestures;
    for (auto* kind : {&faces, &gestures}) {
        Tap(Shown().RowsOf(kind == &faces ? "Faces/Button" : "Gestures/Button")[0]);
        const Rows& rows = Shown().RowsOf("List/Button");
        for (int i = 0; i < rows.Count(); i++) kind->insert(rows[i]->Find("Icon")->GetComponent<Image>()->sprite->name);
        TapOn("BackButton");
    }
    for (const std::string& each : faces) EXPECT_FALSE(gestures.contains(each)) << each;
    TapOn("DoneButton");
    EXPECT_THAT(Sent(), HasSubstr("ID='ELs'"));
    EXPECT_EQ(inStrip(2)->Find("Icon")->GetComponent<Image>()->sprite, picture);
}

TEST_F(Talking, TextTypedInTheClansTabGoesToTheClan) {
    me->clanId = 1, me->clanMemberRank = ClanMemberRank::Member;
    ChatControl& chat = *hud->GetChatControl();
    chat.FormatChatTabs();
    Press(Key::C);
    Run(1);
    const auto tab = [&](const char* name) {
        Tap(BaseMenuUI::FindGameObject(chat.node, std::string("ChatDrawer/Mask/Strip/Tabs/") + name));
    };
    const auto say = [](const char* text) {
        Press(Key::Enter);
        Say(text);
        return Sent();
    };
    Sent();
    EXPECT_THAT(say("all"), HasSubstr("ID='WCM'"));
    tab("ClanTab");
    EXPECT_EQ(chat.GetActiveTab(), ChatControl::ChatTab::Clan);
    EXPECT_THAT(say("us"), HasSubstr("ID='CcM'"));
    tab("GeneralTab");
    EXPECT_THAT(say("all again"), HasSubstr("ID='WCM'"));
    tab("ClanTab");
    me->clanId = 0, me->clanMemberRank = ClanMemberRank::None;
    chat.FormatChatTabs();
    EXPECT_EQ(chat.GetActiveTab(), ChatControl::ChatTab::Default);
    EXPECT_THAT(say("alone"), HasSubstr("ID='WCM'"));
}

// Another menu can borrow the strip of expressions for a while.
TEST_F(Talking, ABorrowerOfTheStripIsToldOnceWhenItEnds) {
    ChatControl& chat = *hud->GetChatControl();
    int ended = 0;
    const auto lend = [&] {
        Node* guest = CreatePiece("Guest", chat.GetStrip(), {100, 50});
        const bool isTaken = chat.LendStrip(guest, [&] { ended++; });
        Run(1);
        return isTaken ? guest : nullptr;
    };
    Node* guest = lend();
    ASSERT_TRUE(guest);
    EXPECT_TRUE(guest->IsActive());
    Node* next = lend();
    EXPECT_EQ(ended, 1);
    EXPECT_TRUE(next->IsActive());
    EXPECT_FALSE(guest->IsActive());
    chat.OnExpressionsMenuButtonClicked();  // the expressions take the strip back
    Run(1);
    EXPECT_EQ(ended, 2);
    EXPECT_FALSE(next->IsActive());
    EXPECT_TRUE(chat.CloseExpressionsMenu());
    Run(1);
    ASSERT_TRUE(lend());
    EXPECT_TRUE(chat.CloseExpressionsMenu());
    Run(1);
    EXPECT_EQ(ended, 3);
    EXPECT_FALSE(chat.CloseExpressionsMenu());
}

namespace {
// After a login the clan's latest lines arrive, the newest first.
Message ClanHistory(const std::vector<BSONObject>& lines) {
    Message history("CcH");
    history.Add("i", 7).Add("c", std::int32_t(lines.size()));
    for (std::size_t i = 0; i < lines.size(); i++) {
        const ByteArray bytes = SimpleBSON::Dump(lines[i]).value();
        std::string text(sodium_base64_ENCODED_LEN(bytes.size(), sodium_base64_VARIANT_ORIGINAL), 0);
        sodium_bin2base64(text.data(), text.size(), bytes.data(), bytes.size(), sodium_base64_VARIANT_ORIGINAL);
        text.pop_back();
        history.Add("m" + std::to_string(i), ByteArray(text.begin(), text.end()));
    }
    return history;
}
}  // namespace

TEST_F(Talking, TheClansChatIsOnlyForMembersAndShownOnce) {
    using enum ChatControl::ChatTab;
    const auto now = std::int32_t((BrindleTime::Get().ticks - DateTime::unixEpochTicks) / TimeSpan::ticksPerSecond);
    const auto line = [&](int later, const BSONValue& words, int event = 0) {
        return Message("")
            .Add("i", 7)
            .Add("e", now + later)
            .Add("d", "ann")
            .Add("n", "Ann")
            .Add("m", words)
            .AddIf(event > 0, "evt", event);
    };
    const BSONValue news = std::vector<std::string>{"CLAN_NEWS_JOINED", "Ben"};
    const auto logIn = [&](bool wasThereBefore) {
        std::vector<BSONObject> lines{line(9, "and you?").Document(), line(8, news, 9).Document(),
                                      line(7, "hello").Document()};
        if (wasThereBefore) lines.push_back(line(-900, "a secret").Document());
        Hear(ClanHistory(lines));
    };
    const auto join = [&](int clan) {
        Hear(Message("ClanJoin").Add("S", true).Add("QueryResult", 4).Add("CD", clan).Add("CmR", 1).Add("CN", "Owls"));
    };
    const auto hear = [](const char* words) {
        Hear(Message("CcM").Add("CmB", Said(ChannelTypes::CLAN, "ann", "Ann", words, "7").GetAsBSON()));
    };
    hear("too early");
    EXPECT_EQ(Lines(Clan), "");
    join(7);
    Hear(Message("CcH").Add("i", 7).Add("c", INT32_MIN));  // must have no effect
    for (const bool wasThereBefore : {false, true}) logIn(wasThereBefore);
    hear("now");
    const std::string talk = "• Ann: hello | /// Ben has joined. | • Ann: and you? | • Ann: now";
    EXPECT_EQ(Lines(Clan), talk);
    EXPECT_EQ(Lines(), "");
    Leave();
    EnterRoom();
    EXPECT_EQ(Lines(Clan), talk) << "the clan's chat is the same in all worlds";
    me->ResetDefaultExpressionList();
    me->expressionSelectedList.back() = int(AnimationNames::ThisWay);  // only for clan members
    Hear(Message("ClanLeave").Add("S", true));
    EXPECT_NE(me->expressionSelectedList.back(), int(AnimationNames::ThisWay));
    EXPECT_EQ(Lines(Clan), "");
    EXPECT_EQ(hud->GetChatControl()->WindowOf(Clan).NewMessages(), 0);
    hear("too late");
    join(8);
    EXPECT_EQ(Lines(Clan), "");
    Leave();
    EnterRoom();
    EXPECT_EQ(Lines(Clan), "") << "the line belonged to another clan";
    hear("in the eighth");
    EXPECT_EQ(Lines(Clan), "• Ann: in the eighth");
    me->clanId = 7;  // changed on another device, while this one was asleep
    Leave();
    EnterRoom();
    EXPECT_EQ(Lines(Clan), "");
    logIn(false);
    EXPECT_EQ(Lines(Clan), "• Ann: hello | /// Ben has joined. | • Ann: and you?");
}

// The server sends only some of the player's own messages back.
TEST_F(Talking, OwnMessagesAreShownOnce) {
    StaticPlayer::theRealPlayername = "Me";
    me->xpLevel = 25;
    me->gems = ConfigData::globalMessagePrice;
    hud->GetChatControl()->HideWithAnimationIfVisible(true);
    SessionState::connectionStatus = PlayerConnectionStatus::InRoom;  // so that others see the player's status
    const auto news = [](const char* id, ChannelTypes channel, const char* who, const char* words, const char* where) {
        Hear(Message(id).Add("S", true).Add("CmB", Said(channel, who, "Me", words, where).GetAsBSON()));
    };
    const auto result = [](GlobalMessageResult answer) {
        Hear(Message("GM").Add(NetStrings::GlobalMessageSendResult, std::int32_t(answer)));
    };
    Press(Key::Enter);
    Say("hi");
    EXPECT_THAT(Sent(), HasSubstr("ID='PSicU' SIc=0")) << "others see that the player has stopped typing";
    EXPECT_FALSE(controller->player->node->Find("UIWrapper/PlayerName")->IsActive()) << "the speech bubble replaces it";
    for (const bool isSent : {false, true}) {
        Press(Key::Enter);
        Tap(hud->GetChannelSettingsGroup()->node->Find("Global"));
        Say(isSent ? "" : "come here");  // a refused text is still there
        Sent();
        TapOn("PositiveButton");
        EXPECT_THAT(Sent(), HasSubstr("ID='GM'"));
        result(isSent ? GlobalMessageResult::Success : GlobalMessageResult(1));
        CloseAll();
    }
    news("BGM", ChannelTypes::GLOBAL, "me", "come here", "TEST");
    Press(Key::Enter);
    Sent();
    Say("all");
    EXPECT_THAT(Sent(), HasSubstr("ID='WCM'")) << "the next message is for this world again";
    ChatUI::WritePrivately("ben", "Ben");
    Say("psst");
    news("PCM", ChannelTypes::FRIEND_MESSAGE, "ben", "psst", "TEST");
    ChatUI::WritePrivately("ann", "Ann");
    Say("and you");
    Hear(Message("PCM").Add("S", false).Add("TID", "ann"));
    ChatUI::WritePrivately("ann", "Ann");
    EXPECT_EQ(BrindleInputField::GetText(), "and you") << "Ann is away, so the text waits for her";
    BrindleInputField::ClearData();
    ChatUI::Broadcast(here, 1015, "hello");
    news("FRQM", ChannelTypes::FRQ_MESSAGE, "me", "hello", "1015");
    news("WCM", ChannelTypes::SERVER_MESSAGE, "#FFE762FF", "We sleep soon", "");
    EXPECT_EQ(
        Lines(),
        "Me: hi | Your message did not go out. | • Me: come here | Me: all | Ben: psst | Ann can't be reached now. "
        "Your message will be back when you write again. | • 101.5 MHz: hello | We sleep soon");
    EXPECT_EQ(Lines(ChatControl::ChatTab::Clan), "");
    EXPECT_EQ(hud->GetChatControl()->WindowOf(ChatControl::ChatTab::Default).NewMessages(), 2)
        << "what the game itself has said";
}

TEST_F(Talking, ASpeechBubbleReplacesTheSpeakersName) {
    for (const char* id : {"ben", "cid"}) Arrive(id);
    const auto say = [](const char* id) {
        Hear(Message("WCM").Add("CmB", Said(ChannelTypes::LOCAL, id, id, "hello").GetAsBSON()));
    };
    const auto isNamed = [](const char* id) {
        return NetworkPlayers::Find(id)->playerScript->node->Find("UIWrapper/PlayerName")->IsActive();
    };
    for (int i = 0; i < 2; i++) {
        say("ben");
        EXPECT_FALSE(isNamed("ben"));
        EXPECT_TRUE(isNamed("cid"));
        Run(12);
        EXPECT_TRUE(isNamed("ben"));
    }
    const std::string wall(2000, 'W');  // nobody could type this, and its bubble would be huge
    Hear(Message("WCM").Add("CmB", Said(ChannelTypes::LOCAL, "ben", "ben", wall.c_str()).GetAsBSON()));
    EXPECT_TRUE(isNamed("ben"));
    // There are only fifteen bubbles.
    for (int i = 0; i < 15; i++) {
        const std::string id = "p" + std::to_string(i);
        Arrive(id);
        say(id.c_str());
    }
    say("cid");
    EXPECT_TRUE(isNamed("p0")) << "his bubble was reused";
}

TEST_F(Talking, ALineOffersActionsForItsWriter) {
    const struct {
        ChannelTypes channel;
        const char *id, *offers;
    } cases[] = {{ChannelTypes::GLOBAL, "ann", "ann | Profile | Go to this world | Mute | Report"},
                 {ChannelTypes::GLOBAL, "me", "me | Profile | Go to this world"},
                 {ChannelTypes::FRIEND_MESSAGE, "ann", "ann | Profile | Answer | Go to this world"},
                 {ChannelTypes::FRQ_MESSAGE, "ann", "ann | Profile | Mute | Report"},
                 {ChannelTypes::LOCAL, "ann", "ann | Profile | Add friend | Play cards | Trade | Mute | Report"},
                 {ChannelTypes::CLAN, "ann", "ann | Profile | Add friend | Play cards | Trade | Mute | Report"}};
    for (const auto& [channel, id, offers] : cases) {
        TapLine(Said(channel, id, id, "buy my world", "FAR"));
        EXPECT_EQ(Reads(), offers) << int(channel);
        CloseAll();
    }
}

// The drawer keeps its size, contents and state in every world.
TEST_F(Talking, TheDrawerKeepsItsHeight) {
    ChatControl& chat = *hud->GetChatControl();
    Press(Key::C);
    Run(1);
    Drag(BaseMenuUI::FindGameObject(chat.node, "ChatDrawer/Mask/Strip/UIDrawerButtonX"), -200);
    const float height = chat.GetDrawerParent()->GetLocalPos().y;
    const auto view = [] { return ControllerHelper::brindleCamera->wantedOffset.y; };
    const float viewBelowIt = view();
    Settings::Device().SetInt(ConfigData::chatPosSettingSaveKey, 0);
    chat.SavePosition();
    chat.OnExpressionsMenuButtonClicked();
    Run(1);
    const Node* strip = BaseMenuUI::FindGameObject(chat.node, "ChatDrawer/Mask/Strip/Expressions");
    EXPECT_TRUE(strip->IsActive());
    for (const bool isShown : {false, true}) {  // hidden and shown again, as by another screen
        chat.MoveByFullScreen(isShown);
        Run(1);
        EXPECT_EQ(strip->IsActive(), isShown);
    }
    chat.CloseExpressionsMenu();
    ConfigData::chatDrawerPosition = Settings::Device().GetInt(ConfigData::chatPosSettingSaveKey);
    Leave();
    EnterRoom();
    hud->GetChatControl()->MoveToSavedPosition();
    Run(1);
    EXPECT_NEAR(hud->GetChatControl()->GetDrawerParent()->GetLocalPos().y, height, 2);
    EXPECT_NEAR(view(), viewBelowIt, 0.02f) << "the avatar must not be hidden behind it";
}
