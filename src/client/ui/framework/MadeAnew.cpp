#include "client/ui/framework/MadeAnew.h"

#include "client/session/ControllerHelper.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/mainmenu/MainMenuLogic.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/ScrollView.h"

namespace {
std::string PathOf(const ScrollView& list, const Node& screen) {
    std::string path;
    for (const Node* each = list.node; each != &screen; each = each->Parent()) path = each->name + "/" + path;
    return path;
}
}  // namespace

Component* OwnerOfScreens() {
    if (RootUI* root = ControllerHelper::rootUI) return root;
    return MainMenuLogic::GetInstance();
}

ScrolledLists::ScrolledLists(const Node& screen) {
    for (const ScrollView* list : screen.GetComponentsInChildren<ScrollView>())
        places[PathOf(*list, screen)] = list->NormalizedPosition();
}
void ScrolledLists::PutBack(const Node& screen) const {
    ForceLayout(screen.rectangle);
    for (ScrollView* list : screen.GetComponentsInChildren<ScrollView>())
        if (const auto place = places.find(PathOf(*list, screen)); place != places.end())
            list->SetNormalizedPosition(place->second);
}
