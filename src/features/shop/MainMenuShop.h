// The shop's screen, a page of the main menu and a screen in worlds.
#pragma once
#include "client/ui/mainmenu/MainMenuPage.h"
#include "features/shop/ShopTree.h"

class MainMenuShop : public MainMenuPage {
public:
    // Opens the shop there, or goes there if it is already open. Closes the shop's own popups.
    static void Open(const std::string& category, const std::string& product);
    // The same for something that the player needs in order to buy `wanted`, to which the back button returns.
    static void OpenFor(const std::string& wanted, const std::string& category, const std::string& product = "");
    static void ComeBack();  // the player has it now
    static void Refresh();   // after a purchase
    static void Celebrate();

    void FindOwnComponents() override;
    void SetupMenu(int width, int height) override;
    bool DoesMenuNeedBlackVeil() const override;
    void ShowMenu(bool doInstant) override;
    void HideMenu(bool doInstant) override;
    void DoVisualRefresh() override;
    void HardwareBackButtonPressed() override;
    void Update() override;

private:
    // Where the player is, kept while the page is recreated.
    struct Place {
        std::string category, product;
        std::vector<std::string> wanted;  // to be bought after this, the last one first
        bool isShortcut;                  // the player came from elsewhere, not from the front page
    };
    inline static Place place;

    Vector2 SmallestSize() const override { return {2000, 1240}; }
    static MainMenuShop* Made();   // null in a scene that hasn't opened it
    static MainMenuShop* Shown();  // null when it isn't open
    void FitInto(Vector2 window);  // in a world; the main menu recreates its pages
    void GoTo(const Place& next);
    Routine ChangePlace();
    void ShowPlace(bool isNew = true);
    const ShopNode& FindShelf() const;
    void ShowHeader(const ShopNode& shelf);
    void ShowTiles(const ShopNode& shelf, bool isNew);
    static void BringTile(Node& tile, int column);
    bool ShowOffer();  // whether there is one
    void ShowTimes();
    void GoBack();
    void Leave();
    void Choose(const std::string& id);

    ShopNode tree;
    RoutineHandle change;
    Tween beckons;               // the tile that the tutorial points to
    bool hasTimes = false;       // some tile has a countdown
    float timesAreShownFor = 0;  // seconds
};
