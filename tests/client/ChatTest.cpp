#include "client/session/MessageTable.h"
#include "client/session/NetworkClient.h"
#include "client/ui/framework/BaseMenuUI.h"
#include "client/ui/framework/BrindleInputField.h"
#include "features/chat/Chat.h"
#include "features/chat/ChatHistory.h"
#include "features/chat/ChatMessage.h"
#include "features/chat/ChatTextWindow.h"
#include "model/requests/Message.h"
#include "model/transport/BrindleTime.h"
#include "model/world/SpecialWorldData.h"
#include "tests/client/HudStage.h"

namespace {
std::string Emoji(const std::string& name) { return "<sprite=\"emj\" name=\"" + name + "\">"; }

TEST(ChatMessageTest, LeavesTextAndEmoji) {
    std::string eleven, ten;
    for (int i = 0; i < 11; i++) eleven += Emoji(std::to_string(i)), ten += i > 0 ? Emoji(std::to_string(i)) : "";
    const std::pair<std::string, std::string> cases[] = {
        {" <b>two</b> words ", "two words"},
        {"<3 " + Emoji("1f600"), "<3 " + Emoji("1f600")},
        {"<3 <color=#FF0000FF><size=400>big", "<3 big"},
        {"<<b>i>slanted", "slanted"},
        {"<i></i> ", ""},
        {eleven, ten},
        {"hidden " + Emoji("ANIM"), ""},
    };
    for (const auto& [typed, shown] : cases) {
        std::string text = typed;
        EXPECT_EQ(ChatMessage::StripTags(text), !shown.empty()) << typed;
        EXPECT_EQ(text, shown);
    }
}

class ChatTest : public HudStage {
protected:
    static void Hear(int from, int to) {
        for (int i = from; i < to; i++)
            ChatHistory::Take(
                {ChannelTypes::LOCAL, "Ann", "ann", "#TEST", "line " + std::to_string(i), BrindleTime::Get()});
    }
    ChatTextWindow& Lines() { return hud->GetChatControl()->WindowOf(ChatControl::ChatTab::Default); }
    // The highest line in view, and where it stands.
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

TEST_F(ChatTest, NothingMovesUnderAReadersEyes) {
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
    Hear(64, 134);
    Run(0.2f);
    EXPECT_EQ(TopLine(), read);
    EXPECT_EQ(Lines().NewMessages(), 70);

    Lines().ScrollToBottom();
    Run(0.2f);
    EXPECT_EQ(Lines().NewMessages(), 0);
}

TEST_F(ChatTest, WorldsKeepTheirTalkToThemselves) {
    Enter();
    hud->GetChatControl()->HideWithAnimationIfVisible(true);
    Hear(0, 1);
    ChatHistory::Take({ChannelTypes::FRIEND_MESSAGE, "Ben", "ben", "FAR", "gold:\nline 9", BrindleTime::Get()});
    Leave();
    Enter();
    const auto& known = ChatHistory::OfThisWorld();
    ASSERT_EQ(known.size(), 1u);
    EXPECT_EQ(known[0].message, "gold: line 9") << "another line would seem to be somebody else's";
    EXPECT_EQ(Lines().NewMessages(), 1) << "nobody has read it yet";
}

// What was begun for one player is nobody else's business, and waits for him.
TEST_F(ChatTest, AnUnfinishedTextComesBackOnlyForItsAddressee) {
    Enter();
    const auto type = [](const char* text) {
        Input::PutStroke({.text = text});
        Run(0.1f);
    };
    const auto submit = [] {
        Input::PutStroke({.key = Key::Enter});
        Press(Key::Enter);
    };
    ChatUI::WritePrivately("ben", "Ben");
    type("I lo");
    Press(Key::Escape);
    EXPECT_FALSE(BrindleInputField::IsOpen());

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
    MessageTable::Find("PCM")->handle(Message("PCM").Add("S", false).Add("TID", "ben").Document());  // he has gone
    ChatUI::WritePrivately("ben", "Ben");
    EXPECT_EQ(BrindleInputField::GetText(), "I love it");
    BrindleInputField::ClearData();
}

TEST_F(ChatTest, WhoThinksOverAMessageToAllWorldsFindsItAgain) {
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

TEST_F(ChatTest, MutedPlayersAreNotHeard) {
    Enter();
    ChatUI::Mute("ann", "Ann", true);
    const int before = Lines().NewMessages();
    Hear(0, 1);
    EXPECT_EQ(Lines().NewMessages(), before);
    Window::Resize(1600, 900);  // all screens are made anew
    Run(1);
    hud = ControllerHelper::gameplayUI;
    const int after = Lines().NewMessages();
    Hear(1, 2);
    EXPECT_EQ(Lines().NewMessages(), after);
    ChatUI::Mute("ann", "Ann", false);
    EXPECT_FALSE(ChatUI::IsMuted("ann"));
}

TEST_F(ChatTest, AModeratorTakesBackWhatOneHasSaidToEverybody) {
    Enter();
    Hear(0, 1);
    for (const char* id : {"ann", "ben"})
        ChatHistory::Take({ChannelTypes::GLOBAL, id, id, "FAR", "buy my world", BrindleTime::Get()});
    BSONObject news;
    news.Set("TID", "ann");
    news.Set("S", true);
    MessageTable::Find("MGMbP")->handle(news);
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

// The device remembers until when it was read.
TEST_F(ChatTest, TheClansTalkStaysNewUntilItIsRead) {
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
    speak(40);  // of the history, read on this device before
    EXPECT_EQ(clan.NewMessages(), 0);
    speak(-5);
    EXPECT_EQ(clan.NewMessages(), 1);
}

TEST_F(ChatTest, InAMineTheDrawerCountsWhatIsDone) {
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
