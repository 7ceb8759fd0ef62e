// Text fields take letters in all the ways in which devices deliver them.
#include <gtest/gtest.h>

#include "engine/Engine.h"
#include "engine/device/Input.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/InputField.h"

namespace {
class Typing : public testing::Test {
protected:
    Typing() {
        Node* text = CreatePiece("Text", node, {300, 40});
        label = text->AddComponent<Label>();
        field->submitted.Add(field, [this](const std::string& text) { sent += text + "!"; });
        field->TakeKeyboard();
        Engine::RunFrame(0.02f);
    }
    ~Typing() override {
        Scenes::EndAll();
        Input::Clear();
    }
    void Type(const std::string& text) {
        Input::PutStroke({Key::None, text});
        Engine::RunFrame(0.02f);
    }
    void Press(Key key, std::vector<Key> with = {}) {
        for (const Key each : with) Input::PutKey(each, true);
        Input::PutKey(key, true);
        Engine::RunFrame(0.02f);
        Input::PutKey(key, false);
        for (const Key each : with) Input::PutKey(each, false);
        Engine::RunFrame(0.02f);
    }
    void Compose(const std::string& letters) {
        Input::PutComposition(letters);
        Engine::RunFrame(0.02f);
    }
    Node* node = CreatePiece("Field", Canvas::Create("Canvas")->node, {300, 40});
    InputField* field = node->AddComponent<InputField>();
    Label* label = nullptr;
    std::string sent;
};
}  // namespace

TEST_F(Typing, AnInputMethodHasAllKeysUntilItsWordIsDone) {
    Type("ab");
    Press(Key::Left);
    Compose("ni hao");
    EXPECT_EQ(label->Text(), "ani haob") << "players see what they are composing";
    EXPECT_EQ(field->Text(), "ab");
    for (const Key key : {Key::Enter, Key::Left, Key::Backspace, Key::Escape}) Press(key);
    EXPECT_TRUE(field->HasKeyboard());
    Type("你好");
    EXPECT_EQ(label->Text(), "a你好b");
    Press(Key::Enter);
    EXPECT_EQ(sent, "a你好b!");
}

// The last syllable of a Korean text is composed until another key is pressed.
TEST_F(Typing, WhatIsBeingComposedCountsWhenTheTypingEnds) {
    Type("안");
    field->SelectAll();
    Compose("녕");
    EXPECT_EQ(label->Text(), "녕") << "it replaces the selection";
    field->ReleaseKeyboard();
    EXPECT_EQ(field->Text(), "녕");
    EXPECT_EQ(Input::Composition(), "");
}

TEST_F(Typing, FurtherLettersOfAKeyboardAreNoShortcuts) {
    Type("m");
    Press(Key::A, {Key::Control, Key::Alt});
    Type("ą");
    EXPECT_EQ(field->Text(), "mą");
    Press(Key::A, {Key::Control});
    Type("x");
    EXPECT_EQ(field->Text(), "x");
}

TEST_F(Typing, AnArrowKeyLeavesTheSelectionAtItsEnd) {
    for (const auto& [key, text] : {std::pair{Key::Left, "!name"}, {Key::Right, "name!"}}) {
        field->SetText("name");
        field->SelectAll();
        Press(key);
        Type("!");
        EXPECT_EQ(field->Text(), text);
    }
}

TEST_F(Typing, PastedLinesFitTheField) {
    const struct {
        const char *pasted, *line, *lines;
    } cases[] = {
        {"one\r\ntwo\tthree", "one two three", "one\ntwo three"},
        {"secret\n", "secret", "secret\n"},
    };
    for (const auto& [pasted, line, lines] : cases)
        for (const bool severalLines : {false, true}) {
            field->severalLines = severalLines;
            field->SetText("");
            Type(pasted);
            EXPECT_EQ(field->Text(), severalLines ? lines : line);
        }
}

TEST_F(Typing, EachKeyPressPassesOrDeletesOneVisibleLetter) {
    const char* const letters[] = {"x", "❤\uFE0F", "👍🏽", "e\u0301", "😀"};
    for (const char* letter : letters) Type(letter);
    for (int i = 0; i < 4; i++) Press(Key::Left);
    Press(Key::Delete);
    EXPECT_EQ(field->Text(), "x👍🏽e\u0301😀");
    Press(Key::End);
    for (const char* left : {"x👍🏽e\u0301", "x👍🏽", "x", "", ""}) {
        Press(Key::Backspace);
        EXPECT_EQ(field->Text(), left);
    }
}

TEST_F(Typing, KeysMoveBetweenLines) {
    field->severalLines = true;
    const struct {
        std::vector<Key> keys;
        const char* text;
    } cases[] = {
        {{Key::Up}, "abc\nabc!\nabc"},
        {{Key::Up, Key::Home, Key::Up}, "!abc\nabc\nabc"},
        {{Key::Up, Key::Up, Key::Home, Key::Down, Key::End}, "abc\nabc!\nabc"},
        {{Key::Up, Key::Up, Key::Up}, "abc!\nabc\nabc"},
        {{Key::Home, Key::Down}, "abc\nabc\n!abc"},
    };
    for (const auto& [keys, text] : cases) {
        field->SetText("abc\nabc\nabc");
        for (const Key key : keys) Press(key);
        Type("!");
        EXPECT_EQ(field->Text(), text);
        field->SetText("");
    }
}

// Phones correct a word by taking back its letters one by one and typing others, all at once.
TEST_F(Typing, AWordCanBeReplacedWithinOneFrame) {
    Type("so helo");
    for (int i = 0; i < 2; i++) Input::PutStroke({Key::Backspace, {}});
    Type("llo ");
    EXPECT_EQ(field->Text(), "so hello ");
}

// A fast typist presses Enter before the last letter is up. In a long frame, a letter can even come twice.
TEST_F(Typing, TypedKeysDoNothingAfterwards) {
    for (const bool down : {true, false, true}) Input::PutKey(Key::Z, down);
    for (const Key key : {Key::Control, Key::E, Key::Enter}) Input::PutKey(key, true);
    for (int frame = 0; frame < 3; frame++) {
        Engine::RunFrame(0.02f);
        EXPECT_FALSE(field->HasKeyboard());
        for (const Key key : {Key::Control, Key::E, Key::Z}) EXPECT_FALSE(Input::IsHeld(key));
        EXPECT_FALSE(frame > 0 && Input::WasPressed(Key::Z));
    }
    field->TakeKeyboard();
    EXPECT_TRUE(Input::IsHeld(Key::Control)) << "it may be for the next field";
}
