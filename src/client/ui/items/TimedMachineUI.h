// The base of the screens of machines that take their time: mixers, food makers, cauldrons, evolverators. What a
// machine does stands in its record, which every answer of the server brings anew; the screen only shows it. Its layout
// has a piece `Body/Work | use MachineWork`: how far the machine has come, and a button that hurries it or collects.
#pragma once
#include "client/ui/items/PlacedItemUI.h"
#include "model/player/InventoryKey.h"

class BSONObject;
class Rows;
struct MachineData;

class TimedMachineUI : public PlacedItemUI {
public:
    virtual void ShowMachine() = 0;  // anew: it has begun, has finished, or an answer came

    // An answer about a machine counts also when its screen has been closed meanwhile.
    static bool HasSucceeded(const BSONObject& answer);  // and then the world has the machine's new record
    static int TakeGems(const BSONObject& answer);
    static void Refresh(Screen screen);  // if it shows a machine

protected:
    bool isAtWork = false, hasFinished = false;  // as ShowWork has found them

    const MachineData* Machine() const;
    void ShowWork(const char* working, const char* finished);  // texts' keys
    // In the row of what it works at, of pieces with a TopLevelSlotWithProgress.
    void ShowProgressIn(const Rows& rows, const std::function<bool(int)>& isInWork) const;
    bool StaysWhenFar() const override { return true; }
    void RegisterListeners() override;
    void Update() override;
    void DoVisualRefresh() override;
    void HardwareBackButtonPressed() override;

    // It does one thing at a time. The layout has `Busy | use BusyMachine`, which counts down, and offers to have the
    // rest at once. When that is ready, the player shall collect it first.
    struct Busy {
        const char *topic, *reason, *question;  // texts' keys
        const char *finished, *collectFirst;
        std::function<void()> hurry;
    };
    void TellThatItIsBusy(Busy busy);

    struct Offer {
        int price = 0;
        std::string tooDear;  // why more gems are needed
        const char* topic = "CONFIRM_PURCHASE";
        std::string body;
        const char *yes = "BUY", *no = "CLOSE", *wait = "PURCHASING";
        std::function<void()> request;
    };
    static void Make(Offer offer);               // asks, and lets the server do it behind the loading screen
    void AskToHurry(const char* question);       // a text's key
    std::function<void()> HurryRequest() const;  // for what it works at now
    static void PayNow(int price, const std::function<void()>& request);  // who has been asked already
    static void Wait(const char* text);
    bool FindsRoom(InventoryKey item, int amount = 1);  // or the player reads why not
    static std::string Gems(int amount);
    static std::string InColor(BlockType type);  // its name

private:
    void ShowTime();
    void ShowBusy();
    void CloseBusy();
    std::optional<Busy> otherWork;
    Tween notice;  // of it: it comes and goes as popups do
};
