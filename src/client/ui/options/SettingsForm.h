// The settings and the legal information as rows of a form: in worlds and on the main menu's page. In a world, settings
// that need a new one wait until the player agrees to reload it.
#pragma once
#include <array>

#include "base/Object.h"
#include "client/ui/options/GameSettings.h"

class BaseMenuUI;
class Form;

class SettingsForm : public Object {
public:
    void Fill(Form& newForm, BaseMenuUI& screen);

    bool HasPending() const;
    void ApplyPending();
    void Revert();

private:
    static constexpr std::size_t count = std::size_t(GameSetting::COUNT);
    void ShowTab();
    void FillSettings();
    void FillAbout();
    void TakeChanges();
    void Read();
    void Read(std::size_t setting);
    void Set(std::size_t setting);
    bool Refuses(GameSetting setting);
    void OptOut();

    Form* form = nullptr;
    BaseMenuUI* screen = nullptr;
    int tab = 0;
    std::array<bool, count> isOn{};  // what the rows show: of switches, and of the others
    std::array<int, count> value{};
};
