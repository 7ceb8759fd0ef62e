#include "localserver/Runs.h"

#include "localserver/Server.h"

const RunKind* RunKind::Of(WorldType type) {
    const auto& all = Entered<RunKind>::All();
    const auto found = std::ranges::find(all, type, &RunKind::type);
    return found == all.end() ? nullptr : *found;
}

Room& MakeRun(Server& server, WorldType type, const std::function<void(World&)>& build) {
    Room& run = server.runs.emplace_back(type);
    build(run.world);
    return run;
}

Room* FindRun(Server& server, WorldType type, const std::function<bool(Room&)>& isOpen) {
    const auto found =
        std::ranges::find_if(server.runs, [&](Room& run) { return run.world.worldType == type && isOpen(run); });
    return found == server.runs.end() ? nullptr : &*found;
}
