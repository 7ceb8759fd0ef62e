// The base of the screens of machines that need time: mixers, food makers, cauldrons, evolverators. A machine's state
// is in its record, which every answer of the server replaces; the screen only shows it. The layout has a piece
// `Body/Work | use MachineWork`: the progress, and a button to finish at once or to collect the product.
#pragma once
#include "client/ui/items/PlacedItemUI.h"
#include "model/player/InventoryKey.h"

class BSONObject;
class Rows;
struct MachineData;

class TimedMachineUI : public PlacedItemUI {
public:
    virtual void ShowMachine() = 0;  // called when it begins or finishes, and after an answer

    // Answers about a machine count even if its screen has been closed in the meantime.
    static bool HasSucceeded(const BSONObject& answer);  // if so, puts the machine's new record into the world
    static int TakeGems(const BSONObject& answer);
    static void Refresh(Screen screen);  // if it shows a machine

protected:
    bool isAtWork = false, hasFinished = false;  // set by ShowWork

    const MachineData* Machine() const;
    void ShowWork(const char* working, const char* finished);  // texts' keys
    // Shows the progress in the row of the item in work. Each row has a TopLevelSlotWithProgress.
    void ShowProgressIn(const Rows& rows, const std::function<bool(int)>& isInWork) const;
    bool StaysWhenFar() const override { return true; }
    void RegisterListeners() override;
    void Update() override;
    void DoVisualRefresh() override;
    void HardwareBackButtonPressed() override;

    // A machine does one thing at a time. The layout has `Busy | use BusyMachine`, which counts down, and offers to
    // finish the current work at once. If that is done already, the player is told to collect the product first.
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
    static void Make(Offer offer);               // asks, then sends the request and shows the loading screen
    void AskToHurry(const char* question);       // a text's key
    std::function<void()> HurryRequest() const;  // for the current work
    static void PayNow(int price, const std::function<void()>& request);  // for players who have already agreed
    static void Wait(const char* text);
    bool FindsRoom(InventoryKey item, int amount = 1);  // if not, tells the player why
    static std::string Gems(int amount);
    static std::string InColor(BlockType type);  // its name

private:
    void ShowTime();
    void ShowBusy();
    void CloseBusy();
    std::optional<Busy> otherWork;
    Tween notice;  // of the piece "Busy", which is animated like a popup
};
