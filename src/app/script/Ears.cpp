// What a script hears.
#include "app/script/Script.h"
#include "base/Text.h"
#include "engine/sound/Heard.h"

namespace {
// "heard step_". A source keeps its clip until it gets the next one, so a short sound isn't missed between two frames.
ScriptSight Hear(const ScriptStep& step, const std::vector<std::string>&) {
    const std::string all = Join(HeardClips(), ", ");
    return {Contains(all, step.words.back()), all.empty() ? "silence" : all};
}

const ScriptCondition ENTRY{
    "heard", "heard step_ | a clip with that in its name is among the last ones that were loud enough to be noticed",
    Hear};
}  // namespace
