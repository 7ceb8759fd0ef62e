// Enemies, for scripts: who is there, and how each one looks in any of its animations.
#include "app/script/Script.h"
#include "app/script/Shown.h"
#include "base/EnumNames.h"
#include "base/Text.h"
#include "features/enemies/Enemies.h"
#include "model/data/AIEnemyConfigData.h"

namespace {
using Animation = AIEnemyAnimationAnimationNames;

// "pose Wraith 40 31 Dying"
bool Pose(ScriptStep& step) {
    ShownWorld();
    const auto type = Named<AIEnemyType>(step.Word(1));
    const auto animation = step.words.size() > 4 ? Named<Animation>(step.Word(4)) : Animation::Idle;
    if (!type || !animation) throw ScriptFailure("no enemy does that");
    AIEnemies::Pose(*type, *animation, {int(step.Number(2)), int(step.Number(3))});
    return true;
}

// "fell Wraith": it dies for this client alone.
bool Fell(ScriptStep& step) {
    const auto type = Named<AIEnemyType>(step.Word(1));
    for (const AIEnemies::Seen& each : AIEnemies::All())
        if (each.type == type) return AIEnemies::DoAIEnemyDyingAnimationOrDestroy(each.id), true;
    throw ScriptFailure("no " + step.Word(1) + " is there");
}

// "enemy", "enemy Wraith", "enemy Wraith Fly", "enemy Wraith hurt": one that can be seen.
ScriptSight SeeEnemy(const ScriptStep&, const std::vector<std::string>& expected) {
    std::vector<std::string> seen;
    for (const AIEnemies::Seen& each : AIEnemies::All()) {
        if (each.isHidden) continue;
        const std::string type(NameOf(each.type)), animation(NameOf(each.animation));
        const bool isSame = expected.empty() || expected[0] == type;
        const bool isHurt = each.health < AIEnemyConfigData::GetMaxHitPoints(each.type);
        if (isSame && (expected.size() < 2 || expected[1] == animation || (expected[1] == "hurt" && isHurt)))
            return {true, type};
        seen.push_back(fmt::format("{} {} with health {}", type, animation, each.health));
    }
    return {false, seen.empty() ? "none" : Join(seen, ", ")};
}

const ScriptVerb ENTRY[] = {
    {"pose", "pose Wraith 40 31 Dying | such an enemy stands there, and shows that; without it, it rests", Pose},
    {"fell", "fell Wraith | one of them dies here; the server knows nothing of it", Fell}};
const ScriptCondition enemy{
    "enemy", "enemy, enemy Wraith, enemy Wraith Fly, enemy Wraith hurt | one can be seen; one that does that",
    SeeEnemy};
}  // namespace
