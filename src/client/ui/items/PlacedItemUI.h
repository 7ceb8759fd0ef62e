// The base of the screens of placed items: signs, doors, chests. An opening is one value; a late answer finds it gone.
//     PlacedItemUI::Open(Screen::ItemSignUI, mapPoint, Use::Shared, [] { /* after a change */ });
// With Use::Alone the server is asked first, and nobody else opens the item until this screen has ended, whatever way
// it ends. It also ends as soon as the tile holds something else, and takes along whatever it has asked meanwhile.
// Settings are edited as copies: Accept checks the rights, then lets Write put them into the record that the tile has
// by then. A container works on the one record that it opened with: the server's echo of each move comes late.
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
    // A gate in the wiring layer has no such record; its screen looks for the wires'. Asked all the time.
    virtual bool Exists(const Opening& wanted) const { return wanted.item != nullptr; }
    virtual bool StaysWhenFar() const { return false; }  // wherever its player goes
    virtual void Show() {}                               // fills the screen from `opening`
    virtual void Write(WorldItemBase&) const {}          // what was edited
    virtual bool MayChange() const;                      // the rights that Accept asks for
    virtual void Send(const WorldItemBase& item) const;  // the changed record, or a message of the screen's own
    virtual void Ended() {}                              // `opening` is still there
    void Say(NotificationType note, const Node* over = nullptr) const;  // over the screen, or over a piece of it

private:
    static bool Begin(Screen screen, Opening with);
    bool IsThere() const;
    void End();  // every way out goes through it; it alone releases the item
};
