// The base of popups that are asked for. Each request keeps its own answers, waits until its popup is free, and ends
// with its scene; whatever hides the popup ends the request that it shows.
//     struct Gift { InventoryKey item; std::function<void()> onTake; };
//     class GiftPopupUI : public QueuedPopupUI<Gift> {};      // shows `request`, answers it by Answer
//     GiftPopupUI::Queue(Screen::GiftPopupUI, {.item = key});
#pragma once
#include <deque>
#include <map>
#include <memory>

#include "client/ui/framework/PopupMenuUI.h"

// What the popups of a scene have still to ask. It stands beside the scene's screens and outlives them when they are
// made anew.
class PopupRequests : public Component {
public:
    static PopupRequests* OfScene();  // null in a scene without popups

    // The popup `givesWay`, or any other screen, hides for it.
    void Add(Screen popup, std::shared_ptr<void> request, Screen givesWay);
    void End(Screen popup, const std::shared_ptr<void>& request);
    std::shared_ptr<void> Show(Screen popup);  // what the popup shows from now on
    bool IsEmpty() const { return waiting.empty(); }
    bool IsOf(Screen popup) const { return waiting.contains(popup); }  // it has something to ask or tell

    // What a button asks or opens belongs to its screen, and so does what comes of that. When the screen can't go on,
    // for its thing has gone, or its player, it all ends, unanswered.
    static void Abandon(Screen screen);
    void CloseAllOf(Screen asker);  // but not the screen itself
    void NoteOpened(Screen screen);
    class Asking {  // while a screen's button acts; None for what goes on without its screen
    public:
        explicit Asking(Screen screen) : before(std::exchange(asking, screen)) {}
        ~Asking() { asking = before; }
        Asking(const Asking&) = delete;

    private:
        Screen before;
    };

    void Update() override;

private:
    Screen Asker() const;
    struct Waiting {
        std::shared_ptr<void> request;
        Screen givesWay = Screen::None, asker = Screen::None;
        bool isShown = false;
    };
    static inline Screen asking = Screen::None;
    std::map<Screen, std::deque<Waiting>> waiting;  // none is empty
    std::map<Screen, Screen> openers;               // of the screens that a button has opened last
};

template <class Request>
class QueuedPopupUI : public PopupMenuUI {
public:
    static void Queue(Screen popup, Request request, Screen givesWay = Screen::None) {
        if (PopupRequests* requests = PopupRequests::OfScene())
            requests->Add(popup, std::make_shared<Request>(std::move(request)), givesWay);
    }

    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        PopupRequests* requests = PopupRequests::OfScene();
        if (const auto next = requests ? requests->Show(screen) : nullptr)
            request = std::static_pointer_cast<Request>(next);
        blackVeilLayer = LayerAboveOthers();
    }
    void HideMenu(bool doInstant) override {
        PopupRequests* requests = PopupRequests::OfScene();
        if (requests && (doInstant || tweenState == MenuTweenState::Visible)) requests->End(screen, request);
        PopupMenuUI::HideMenu(doInstant);
    }

protected:
    std::shared_ptr<Request> request = std::make_shared<Request>();

    // Once, and before the popup closes: an answer may ask the next question, or open a screen.
    template <class... A, class... V>
    void Answer(std::function<void(A...)>& answer, const V&... values) {
        if (const auto once = std::exchange(answer, nullptr)) once(values...);
        Close();
    }
};
