// The two offers of an open trade, left and right of the belt. Everything that they show follows from the two sides'
// values, so a change of any kind ends in Refresh().
#pragma once
#include "client/ui/framework/BaseMenuUI.h"
#include "model/requests/TradeNews.h"

class GenericUIItemSlot;

class TradeOverlayUI : public Component {
public:
    static TradeOverlayUI* Current();  // null unless a trade is open
    static void Open(const std::string& partnerName, bool isWorldTrade);
    void Close(bool instantly);

    struct Side {
        TradeOffer offer;
        bool isLocked = false;
        bool hasWorldKey = false;
        std::string status;                  // the line above
        std::vector<InventoryKey> problems;  // items that prevent the trade
        Ref<Node> panel;
    };
    Side mine, theirs;
    bool isWorldTrade = false;
    bool tradeActuallyStarted = false;  // offers are only sent from then on

    void StartTrade(bool sendsEmptyOffer);
    void RemoteTradeItemsChanged(const TradeStatus& status);
    bool Matches(const TradeStatus& status) const;
    void Unlock(const std::string& reason, std::vector<InventoryKey> myProblems,
                std::vector<InventoryKey> theirProblems);

    bool TakesTap(InventoryKey item);
    void ForgetSelection();
    void Offer(InventoryKey item, int amount);
    std::string PartnerName() const { return partnerName; }

    void Update() override;

    // The stack that a slot shows; null for a free one and for the key, which has the first slot.
    static const TradeStack* StackIn(const Side& side, int slot);
    static bool IsKeySlot(const Side& side, int slot) { return side.hasWorldKey && slot == 0; }
    static void ShowSlot(const Side& side, int index, GenericUIItemSlot& slot);
    static void ShowDetails(const Side& side, int index, Vector2 place);  // shown by a tap
    static void HoldSlot(const Side& side, int index, Node* slot, const PointerEvent& event, bool isDown, bool isMine);

private:
    Node* MakePanel(Side& side, bool isMine);
    void PlacePanels();
    void Refresh();
    void RefreshSide(const Side& side);
    bool FreeLocks(bool changedByMe);  // returns whether there was one
    void OfferCoins(int amount);
    void KeepToBag();
    void SendOffer();
    void TapSlot(int index);
    int SlotFor(InventoryKey item) const;
    void ThinkAgain();
    void AskForAmount(InventoryKey item);
    void AskForCoins();
    void Lock();
    int FirstFreeSlot() const { return int(mine.offer.stacks.size()) + mine.hasWorldKey; }  // 4 when there is none

    std::string partnerName;
    int glowingSlot = -1;    // where the selected item would go
    bool isWaiting = false;  // the next item that is tapped goes there
};
