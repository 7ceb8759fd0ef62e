// A player at a screen, and the server's answers. Each step returns all its effects in one line, which a test can
// expect:
//     EXPECT_EQ(Press("Sell"), "opens BluePopupUI: Sell for gems");
//     EXPECT_EQ(Yes(), "sends RecycleFish IK=FishHerringSmall Amt=2, back to FishingRecyclerUI, waits");
//     Refuse("RecycleFish");
// The line is empty if nothing happened.
#pragma once
#include <set>

#include "tests/client/RoomStage.h"

class Played : public RoomStage {
protected:
    Played();

    // --- Steps. A piece of the topmost screen is named by its path or, when it is a button, by its text
    std::string Show(Screen screen);
    std::string Press(const std::string& piece);
    std::string Type(const std::string& field, const std::string& text);
    std::string Yes();  // to whatever asks
    std::string No();
    std::string Back();  // the phone's back key
    std::string Hear(const Message& message);
    void Refuse(const std::string& id);  // the waiting player is told, and closes the message
    std::string Happened();              // since the last step

    // --- What is seen
    static std::string Says(const std::string& path);          // "-" where nothing is shown
    static std::string SaysAll(const std::string& path = "");  // and what is below it
    static std::string Shows(const std::string& path = "");    // the same, with what can't be pressed in brackets
    static bool IsAwake(const std::string& path);              // it is shown, and can be pressed

    // --- The world around the player
    Vector2i Put(BlockType type);  // next to the player
    void OwnTheWorld();
    void Give(BlockType type, int amount = 1, const std::shared_ptr<class InventoryItemBase>& record = nullptr);

private:
    static const Node* Find(const std::string& piece);

    BSONObject player, land;                          // as they were at the last step
    std::vector<Screen> screens{Screen::GameplayUI};  // one over the other
    std::string lastTitle;
    std::vector<Ref<Node>> notes;  // that float over the screen or in the world
    bool isWaiting = false;
    std::set<std::string> endsWait;  // these answers do
    int errors = 0;
};
