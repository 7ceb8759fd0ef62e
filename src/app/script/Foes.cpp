// Enemies, for scripts: which ones are there, and how they look in each of their animations.
#include <map>

#include "app/script/Script.h"
#include "app/script/Shown.h"
#include "base/EnumNames.h"
#include "base/Text.h"
#include "engine/scene/Clock.h"
#include "features/enemies/Enemies.h"
#include "model/config/Geometry.h"
#include "model/data/AIEnemyConfigData.h"

namespace {
using Animation = AIEnemyAnimationAnimationNames;

// "pose Wraith 40 31 Dying"
bool Pose(ScriptStep& step) {
    ShownWorld();
    const auto type = Named<AIEnemyType>(step.Word(1));
    const auto animation = step.words.size() > 4 ? Named<Animation>(step.Word(4)) : Animation::Idle;
    if (!type || !animation) throw ScriptFailure("there is no such enemy or animation");
    AIEnemies::Pose(*type, *animation, {int(step.Number(2)), int(step.Number(3))});
    return true;
}

// "fell Wraith": it dies only in this client.
bool Fell(ScriptStep& step) {
    const auto type = Named<AIEnemyType>(step.Word(1));
    for (const AIEnemies::Seen& each : AIEnemies::All())
        if (each.type == type) return AIEnemies::DoAIEnemyDyingAnimationOrDestroy(each.id), true;
    throw ScriptFailure("there is no " + step.Word(1) + " here");
}

// How well the enemies of one type follow the server, as a player sees it.
struct Course {
    double sum = 0;
    int looks = 0, leaps = 0;
    float farthest = 0;
    double longest = 0;  // seconds for which one of them was away from its place
};
struct Glance {
    Vector2 place;
    double nearAt = 0;  // when it was last near its place, in game seconds
};

// "trail enemies 60": what the network and a busy device do to their movements.
bool Trail(ScriptStep& step) {
    constexpr float off = 0.5f, fastest = 18;  // tiles; tiles a second
    constexpr double patience = 3;             // seconds
    static std::map<AIEnemyType, Course> courses;
    static std::map<int, Glance> glances;
    if (step.frame == 0) courses.clear(), glances.clear();
    const double now = step.Elapsed();
    std::map<int, Glance> next;
    for (const AIEnemies::Seen& each : AIEnemies::All()) {
        if (each.isHidden) continue;
        const auto before = glances.find(each.id);
        Glance& glance = next[each.id] = {each.place, before == glances.end() ? now : before->second.nearAt};
        Course& course = courses[each.type];
        course.looks++;
        course.sum += double(each.astray);
        course.farthest = std::max(course.farthest, each.astray);
        if (each.astray <= off) glance.nearAt = now;
        course.longest = std::max(course.longest, now - glance.nearAt);
        const float stride = off + fastest * Clock::deltaTime;
        if (before != glances.end() && Distance(before->second.place, each.place) > stride * ConfigData::tileSizeX)
            course.leaps++;
    }
    glances = std::move(next);
    if (now < step.Number(2)) return false;
    double longest = 0;
    fmt::print("{:26} {:>6} {:>6} {:>9} {:>6}\n", "tiles from server's place", "mean", "most", "s over .5", "leaps");
    for (const auto& [type, course] : courses) {
        fmt::print("{:26} {:6.2f} {:6.2f} {:9.1f} {:6}\n", NameOf(type), course.sum / course.looks, course.farthest,
                   course.longest, course.leaps);
        longest = std::max(longest, course.longest);
    }
    if (longest >= patience)
        throw ScriptFailure(
            fmt::format("one was more than half a tile from its place on the server for {:.1f} s", longest));
    return true;
}

// "enemy", "enemy Wraith", "enemy Wraith Fly", "enemy Wraith hurt": a visible one.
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
    {"pose", "pose Wraith 40 31 Dying | puts such an enemy there, in that animation; idle if none is given", Pose},
    {"fell", "fell Wraith | one of them dies in this client; the server doesn't know about it", Fell},
    {"trail",
     "trail enemies 60 | prints how far enemies are from their places on the server, by type; fails if one stays away",
     Trail}};
const ScriptCondition enemy{
    "enemy", "enemy, enemy Wraith, enemy Wraith Fly, enemy Wraith hurt | one is visible; in that animation; or wounded",
    SeeEnemy};
}  // namespace
