#include "client/session/ControllerHelper.h"

#include "client/session/ControllerFinder.h"

namespace {
struct Search {
    const char* tag;
    void* reference;
    void (*find)(const char* tag, void* reference);
};
std::vector<Search>& Searches() {
    static std::vector<Search> searches;
    return searches;
}
}  // namespace

void ControllerSearch::Register(const char* tag, void* reference, void (*find)(const char*, void*)) {
    Searches().push_back({tag, reference, find});
}

void ControllerHelper::Init() {
    for (const Search& search : Searches()) search.find(search.tag, search.reference);
}

namespace {
// Finds every new scene's controllers before any of them starts.
struct Follower : Object {
    Follower() {
        Scenes::Loaded().Add(this, [](const std::string&) { ControllerHelper::Init(); });
    }
} const follower;
}  // namespace
