// One name out of several; a tap opens the list of all. In a layout: `use DropDown`.
#pragma once
#include "engine/ui/Button.h"

class DropDown : public Button {
public:
    Signal<int> chosen;  // by the player

    void Show(std::vector<std::string> newNames, int newChosen);
    int Chosen() const { return current; }
    bool IsOpen() const { return bool(list); }
    void Close();
    static bool CloseOpenOne();  // for the back key, before any screen; false when none is open

    void Awake() override;
    void OnDisable() override;

private:
    void Open();
    void Choose(int index);
    std::vector<std::string> names;
    int current = 0;
    Ref<Node> list;
};
