#include "app/script/ScreenSample.h"

#include "client/avatar/LocalAvatar.h"
#include "client/avatar/Player.h"

namespace {
struct Entry {
    Screen screen;
    std::string name;
    void (*tell)();
};
std::vector<Entry>& All() {
    static std::vector<Entry> samples;
    return samples;
}
}  // namespace

Vector2i AvatarsTile() {
    const Player* avatar = LocalAvatar();
    return avatar ? avatar->GetPlayerMapPoint() : Vector2i{};
}

ScreenSample::ScreenSample(Screen screen, void (*tell)(), const char* name) { All().push_back({screen, name, tell}); }

void (*ScreenSample::Find(Screen screen, const std::string& name))() {
    for (const Entry& each : All())
        if (each.screen == screen && each.name == name) return each.tell;
    return nullptr;
}

std::vector<std::string> ScreenSample::NamesOf(Screen screen) {
    std::vector<std::string> names;
    for (const Entry& each : All())
        if (each.screen == screen) names.push_back(each.name);
    if (names.empty()) names.emplace_back();
    return names;
}
