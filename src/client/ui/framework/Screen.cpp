#include "client/ui/framework/Screen.h"

#include <array>
#include <set>

#include "base/Log.h"
#include "base/Text.h"
#include "client/ui/framework/BaseMenuUI.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/LayoutFile.h"

namespace {
constexpr std::string_view names[] = {
    "None",
#define SCREEN(name) #name,
#include "client/ui/framework/Screens.def"
#undef SCREEN
};

std::array<Screens::Make, std::size(names)>& Makers() {
    static std::array<Screens::Make, std::size(names)> makers{};
    return makers;
}
}  // namespace

std::string_view NameOf(Screen screen) { return names[std::size_t(screen)]; }

Screens::Make Screens::Register(Screen screen, Make make) { return std::exchange(Makers()[std::size_t(screen)], make); }

std::vector<Screen> Screens::All() {
    std::vector<Screen> all;
    for (std::size_t i = 1; i < std::size(names); i++) all.push_back(Screen(i));
    return all;
}

BaseMenuUI* Screens::Create(Screen screen, Node* parent, int width, int height) {
    const Make make = Makers()[std::size_t(screen)];
    const std::string name(NameOf(screen));
    Node* node = make ? Layouts::Load(name, parent) : nullptr;
    if (make && !node && Layouts::AreSkeletonsUsed()) node = CreatePiece(name, parent);
    if (!node) {
        static std::set<Screen> reported;
        if (reported.insert(screen).second) LogError("Prefab {} NOT found!", ToLower(name));
        return nullptr;
    }
    node->SetActive(false);
    BaseMenuUI* made = make(node);
    made->screen = screen;
    made->Init(parent, width, height);
    return made;
}
