// A screen of a station or a buyer. After the player has left it, it opens with the first item selected.
#pragma once
#include "client/ui/widgets/ItemStrip.h"

template <class Base>
class StationUI : public Base {
protected:
    Ref<ItemStrip> strip;  // if it has one

    void Leave() {
        if (strip) strip->Forget();
        this->Close();
    }
    void HardwareBackButtonPressed() override {
        this->Press([this] { Leave(); });
    }
};
