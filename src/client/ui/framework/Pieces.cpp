// What most screens are made of: switches, choices, tabs, rows.
#include "client/ui/framework/BaseMenuUI.h"
#include "client/ui/framework/MadeAnew.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/DropDown.h"
#include "engine/ui/Image.h"
#include "model/config/text/TextManager.h"

namespace {
// "key PASSWORD" in a layout: the text of that key, on the piece itself or on its "Text".
const LayoutWord key{"key", [](Node& piece, const Words& words) {
                         Node* text = piece.GetComponent<Label>() ? nullptr : piece.Find("Text");
                         (text ? text : &piece)->GetOrAddComponent<Label>()->SetText(Text(words[0]));
                     }};

struct LastTabs {
    std::map<Screen, int> of;
};
}  // namespace

void BaseMenuUI::OnSwitch(std::string_view path, bool& value, std::function<void()> changed) {
    Image* picture = FindComponent<Image>(path);
    picture->sprite = UISpriteStorage::GetToggleIcon(value);
    Rows::OnPress(*node, path, [picture, &value, changed = std::move(changed)] {
        value = !value;
        picture->sprite = UISpriteStorage::GetToggleIcon(value);
        if (changed) changed();
    });
}

void BaseMenuUI::OnChoice(std::string_view path, const std::vector<std::string>& names, int chosen,
                          std::function<void(int)> choose) {
    auto* list = FindComponent<DropDown>(path);
    list->Show(names, chosen);
    list->chosen.Clear();
    list->chosen.Add(this, std::move(choose));
}

// A screen that binds its tabs only once, when it is made, opens on the tab that was open last.
void BaseMenuUI::OnTab(const std::vector<std::string>& paths, std::function<void(int tab)> show, int first) {
    if (!isMenuSetupDone) first = Lasting<LastTabs>().of.try_emplace(screen, first).first->second;
    std::vector<Node*> tabs;
    for (const std::string& path : paths) tabs.push_back(FindGameObject(path));
    const auto choose = [this, tabs, show = std::move(show)](int chosen) {
        Lasting<LastTabs>().of[screen] = chosen;
        for (int i = 0; i < int(tabs.size()); i++)
            tabs[std::size_t(i)]->GetOrAddComponent<Image>()->SetSprite(i == chosen ? "ui/tab-chosen" : "ui/tab");
        show(chosen);
    };
    for (int i = 0; i < int(paths.size()); i++) Rows::OnPress(*node, paths[std::size_t(i)], [choose, i] { choose(i); });
    if (!tabs.empty()) choose(first);
}

Rows& BaseMenuUI::RowsOf(std::string_view path) const { return Rows::Of(FindGameObject(path)); }
