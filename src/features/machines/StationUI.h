// A screen of a station or a buyer. Whoever leaves it finds the first item chosen next time.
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
