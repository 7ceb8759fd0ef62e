// The base of the screens of placed items: signs, doors, chests. Everything about one use of the screen is in
// `opening`, which is empty for answers that arrive too late.
//     PlacedItemUI::Open(Screen::ItemSignUI, mapPoint, Use::Shared, [] { /* after a change */ });
// With Use::Alone the server is asked first, and nobody else can open the item until this screen has closed, however
// that happens. The screen also closes, with all questions that it has asked, as soon as the tile holds something else.
// Settings are edited as copies: Accept checks the rights, then calls Write to put them into the tile's current record.
// A container's screen keeps working on the record with which it opened, as the server's echo of each move is late.
#pragma once
#include <functional>
#include <optional>

#include "client/ui/framework/PopupMenuUI.h"
#include "model/items/WorldItemBase.h"

enum class NotificationType : std::int32_t;
enum class Use : std::uint8_t { Shared, Alone };

class PlacedItemUI : public PopupMenuUI {
public:
    struct Opening {
        Vector2i mapPoint;
        WorldItem item;  // its record as it was when the screen opened
        Use use = Use::Shared;
        std::function<void()> changed;
    };
    static void Open(Screen screen, Vector2i mapPoint, Use use = Use::Shared, std::function<void()> changed = {});

    void Accept();  // writes, sends, closes

    void DoVisualRefresh() override;
    void HideMenu(bool doInstant) override;
    void Update() override;
    void OnDestroy() override;

protected:
    std::optional<Opening> opening;  // empty while the screen isn't in use

    template <class T>
    T* Item() const {  // the record as it was when the screen opened
        return opening ? As<T>(opening->item) : nullptr;
    }
    // Called in every frame. A gate in the wiring layer has no such record; its screen looks for that of the wires.
    virtual bool Exists(const Opening& wanted) const { return wanted.item != nullptr; }
    virtual bool StaysWhenFar() const { return false; }  // wherever the player goes
    virtual void Show() {}                               // fills the screen from `opening`
    virtual void Write(WorldItemBase&) const {}          // what was edited
    virtual bool MayChange() const;                      // the rights that Accept checks
    virtual void Send(const WorldItemBase& item) const;  // the changed record, or a message of the screen's own
    virtual void Ended() {}                              // `opening` is still set
    void Say(NotificationType note, const Node* over = nullptr) const;  // over the screen, or over a piece of it

private:
    static bool Begin(Screen screen, Opening with);
    bool IsThere() const;
    void End();  // called however the screen closes; only this releases the item
};
