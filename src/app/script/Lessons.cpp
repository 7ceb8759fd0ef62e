// How far the intro tutorial has led the player.
#include "app/script/Script.h"
#include "base/EnumNames.h"
#include "client/session/TutorialSteps.h"

namespace {
ScriptSight SeeLesson(const ScriptStep&, const std::vector<std::string>& expected) {
    const std::string running = std::string(NameOf(Tutorial::currentStep));
    return {expected == std::vector{running}, running};
}
const ScriptCondition ENTRY{"lesson", "lesson PlaceBlocks | the intro tutorial has reached that step", SeeLesson};
}  // namespace
