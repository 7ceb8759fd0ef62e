// The screens by name, and how they are made. A screen's source registers its class:
//     const ScreenMaker<PopupUI> ENTRY{Screen::PopupUI};
// Its layout is the file of the same name in assets/ui.
#pragma once
#include <cstdint>
#include <string_view>
#include <vector>

#include "base/Entry.h"
#include "engine/scene/Node.h"

class BaseMenuUI;

enum class Screen : std::uint16_t {
    None,
#define SCREEN(name) name,
#include "client/ui/framework/Screens.def"
#undef SCREEN
};
std::string_view NameOf(Screen screen);

namespace Screens {
using Make = BaseMenuUI* (*)(Node* node);
Make Register(Screen screen, Make make);  // returns the previous maker, or null

// A new screen under `parent`, hidden and ready for use. Null without a layout or a maker: its name is logged once.
BaseMenuUI* Create(Screen screen, Node* parent, int width, int height);
std::vector<Screen> All();
}  // namespace Screens

template <class T>
struct ScreenMaker {
    explicit ScreenMaker(Screen screen) {
        Screens::Register(screen, [](Node* node) -> BaseMenuUI* { return node->AddComponent<T>(); });
    }
};
