// News and gifts on the worlds page: the hub's planet glows while something new waits there, newcomers get a gift every
// day, and December has its calendar.
#pragma once
#include <string>

#include "base/Time.h"
#include "engine/ui/Label.h"

// On the hub's planet.
class MainMenuDailyBonusButton : public Component {
public:
    static bool NeedsNotification();
    void OnEnable() override;

private:
    Routine Watch();
};

// A gift that glows until it is taken, and then counts the time to the next one.
class GiftButton : public Component {
public:
    void Start() override;
    void Update() override;
    void AnswerCame() { askedAt = {}; }

protected:
    virtual bool IsThere() const = 0;  // if not, the button hides
    virtual bool IsAvailable() const = 0;
    virtual std::string TimerText() const = 0;
    virtual void PresentPressed() = 0;
    void NoteAsked();

private:
    bool IsAsked() const;  // the server hasn't answered yet; disables the button
    Ref<Node> glow, enabledGift, disabledGift;
    Ref<Label> timerLabel;
    DateTime askedAt;
    std::int64_t shownSecond = 0;  // the timer's text changes once a second
};

class WelcomeGiftButton : public GiftButton {
protected:
    bool IsThere() const override;
    bool IsAvailable() const override;
    std::string TimerText() const override;
    void PresentPressed() override;
};

// The calendar's days last 24 hours each, counted from its start.
struct CalendarDay {
    int day = 0;  // from 1; 0 before the start
    DateTime opens, next;
    bool isOver = false;
};

class XmasCalendarButton : public GiftButton {
public:
    static constexpr int maxPresents = 25;
    static CalendarDay DayAt(DateTime now, DateTime start, DateTime end);
    static int GetCurrentDay();

protected:
    bool IsThere() const override;
    bool IsAvailable() const override;
    std::string TimerText() const override;
    void PresentPressed() override;
};
