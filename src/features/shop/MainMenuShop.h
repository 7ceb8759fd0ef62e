// The shop's screen, a page of the main menu and a screen in worlds.
#pragma once
#include "client/ui/mainmenu/MainMenuPage.h"
#include "features/shop/ShopTree.h"

class MainMenuShop : public MainMenuPage {
public:
    // Opens it, or goes there when it is open. Its own popups make way.
    static void Open(const std::string& category, const std::string& product);
    // The same for something that the player lacks in order to buy `wanted`: the way back leads there.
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
    // Where the player is, also while the page is made anew.
    struct Place {
        std::string category, product;
        std::vector<std::string> wanted;  // what the player came from, and would buy next: the last one first
        bool isShortcut;                  // he came from elsewhere, and hasn't seen the front
    };
    inline static Place place;

    Vector2 SmallestSize() const override { return {2000, 1240}; }
    static MainMenuShop* Made();   // null in a scene that hasn't opened it
    static MainMenuShop* Shown();  // null when it isn't open
    void FitInto(Vector2 window);  // in a world; the main menu makes its pages anew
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
    bool hasTimes = false;       // that run down on some tile
    float timesAreShownFor = 0;  // seconds
};
