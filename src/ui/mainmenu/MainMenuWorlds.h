// The menu's first page: type a world's name and join it, or make a new world; planets lead to lists of worlds.
#pragma once
#include "engine/ui/InputField.h"
#include "ui/mainmenu/MainMenuPage.h"

class BSONObject;

enum class WorldSearchState : std::uint8_t { None, Searching, Done };

class MainMenuWorlds : public MainMenuPage {
public:
    void SearchWorldByName(const std::string& worldName);
    void UpdateLoadWorldInfo(const BSONObject& worldInfo);  // the server's answer
    void EnterWorldButtonClicked(bool showMenu);            // with the choice of a new world's biome, or at once
    void DailyBonusButtonClicked();                         // to the hub world
    const std::string& SelectedWorldName() const { return selectedWorldName; }
    WorldSearchState SearchState() const { return worldSearchState; }

    void FindOwnComponents() override;
    void SetLocalizedTexts() override;
    void DoVisualRefresh() override;
    void HardwareBackButtonPressed() override;
    void Update() override;

protected:
    void ShowCompleted() override;
    void HideCompleted() override;

private:
    void FinishEntry(const std::string& text);
    void Show(const std::string& title, const std::string& status, const char* icon = nullptr);
    void EnableEnterWorldButtons(bool join, bool create);
    void PlanetClicked(Screen page);
    void PopIn(Node* piece, float scale, float delay);

    Ref<InputField> enterWorldInputField;
    Ref<Label> enterWorldTitleLabel, statusLabel;
    Ref<Image> statusIcon;
    Ref<Button> buttonJoinWorld, buttonCreateWorld;
    std::string selectedWorldName;  // the last that was looked up, as typed
    std::string worldState;         // what the server said about it
    WorldSearchState worldSearchState = WorldSearchState::None;
    float typingPause = 0;  // seconds until the typed name is looked up; 0 while nothing is typed
};
