// What a script hears.
#include "app/script/Script.h"
#include "base/Text.h"
#include "engine/scene/Scene.h"
#include "engine/sound/AudioSource.h"

namespace {
// "heard step_". A source keeps its clip until it gets the next one, so a short sound isn't missed between two frames.
ScriptSight Hear(const ScriptStep& step, const std::vector<std::string>&) {
    std::vector<std::string> clips;
    Scenes::ForEachRoot([&](Node& root) {
        for (const AudioSource* source : root.GetComponentsInChildren<AudioSource>())
            if (source->sound) clips.push_back(source->sound->name);
    });
    const std::string all = Join(clips, ", ");
    return {Contains(all, step.words.back()), clips.empty() ? "silence" : all};
}

const ScriptCondition ENTRY{"heard", "heard step_ | a clip with that in its name is among the last ones played", Hear};
}  // namespace
