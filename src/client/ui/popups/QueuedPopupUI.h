// The base of popups that show requests. Each request has its own callbacks, waits until its popup is free, and ends
// with its scene. However the popup is hidden, that ends the request that it shows.
//     struct Gift { InventoryKey item; std::function<void()> onTake; };
//     class GiftPopupUI : public QueuedPopupUI<Gift> {};      // shows `request`, answers it by Answer
//     GiftPopupUI::Queue(Screen::GiftPopupUI, {.item = key});
#pragma once
#include <deque>
#include <map>
#include <memory>

#include "client/ui/framework/PopupMenuUI.h"

// The requests that wait for the popups of a scene. It is next to the scene's screens, and outlives them when they are
// rebuilt.
class PopupRequests : public Component {
public:
    static PopupRequests* OfScene();  // null in a scene without popups

    // `givesWay`, a popup or any other screen, hides for it.
    void Add(Screen popup, std::shared_ptr<void> request, Screen givesWay);
    void End(Screen popup, const std::shared_ptr<void>& request);
    std::shared_ptr<void> Show(Screen popup);  // returns the request that the popup shows from now on
    bool IsEmpty() const { return waiting.empty(); }
    bool IsOf(Screen popup) const { return waiting.contains(popup); }  // whether there is a request for it

    // Questions and screens that a button opens belong to its screen, and so does everything opened from there. If the
    // screen can't go on, as its block has disappeared or the player has left, all of them close, unanswered.
    static void Abandon(Screen screen);
    void CloseAllOf(Screen asker);  // but not the screen itself
    void NoteOpened(Screen screen);
    class Asking {  // exists while a screen's button acts; None for actions that go on without their screen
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
    std::map<Screen, std::deque<Waiting>> waiting;  // no queue is empty
    std::map<Screen, Screen> openers;               // by screen: the one whose button has opened it last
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

    // Calls the answer only once, and before the popup closes: it may ask the next question, or open a screen.
    template <class... A, class... V>
    void Answer(std::function<void(A...)>& answer, const V&... values) {
        if (const auto once = std::exchange(answer, nullptr)) once(values...);
        Close();
    }
};
