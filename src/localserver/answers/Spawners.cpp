// Placed spawners: each keeps one enemy alive, of the kinds that its owner has chosen.
#include "model/items/Spawners.h"

#include <sstream>

#include "base/EnumNames.h"
#include "localserver/Happenings.h"
#include "localserver/Newcomers.h"
#include "localserver/Odds.h"
#include "localserver/Options.h"
#include "localserver/Session.h"
#include "localserver/answers/Enemies.h"
#include "model/config/AvatarTypes.h"
#include "model/config/Limits.h"
#include "model/config/Times.h"
#include "model/config/rules/Pick.h"
#include "model/data/AIEnemyConfigData.h"

namespace {
constexpr int mostInAWorld = 40;
constexpr double pause = 10;  // seconds after a death

struct Spawners {
    struct State {
        int enemy = 0;
        double untilNext = 0;
    };
    std::map<int, State> byItem;
};

struct Choice {
    AIEnemyType type;
    AIEnemyDirection direction;
    int weight;
};
// The lists are as a client wrote them: they may be too short, or hold anything.
std::vector<Choice> ChoicesOf(const IAIEnemySpawner& spawner) {
    std::vector<Choice> choices;
    const auto at = [](const std::vector<std::int32_t>& list, std::size_t i, std::int32_t otherwise) {
        return i < list.size() ? list[i] : otherwise;
    };
    for (std::size_t i = 0; i < spawner.possibleAIEnemyTypes.size(); i++) {
        const AIEnemyType type{spawner.possibleAIEnemyTypes[i]};
        if (!AIEnemyConfigData::ShouldShowAIEnemyInAISpawnerMenu(type)) continue;
        const auto facings = AIEnemyConfigData::GetSupportedAIEnemyDirections(type);
        AIEnemyDirection direction{at(spawner.aiEnemyDirections, i, 0)};
        if (std::ranges::find(facings, direction) == facings.end())
            direction = AIEnemyConfigData::GetAIEnemyDefaultDirection(type);
        choices.push_back({type, direction,
                           std::clamp(at(spawner.aiEnemyTypesShuffleBagValue, i, 1), 0, ConfigData::spawnerMaxShare)});
    }
    return choices;
}
// Where enemies come from: placed items, and a program option for trying them out.
struct Source {
    int id;
    Vector2i place;
    std::vector<Choice> choices;
};
std::vector<Source> options;  // with places relative to the entrance
std::vector<Source> SourcesOf(const World& world) {
    std::vector<Source> sources;
    for (const Vector2i p : world.GetMapPointsOfBlockType(BlockType::AIEnemySpawnerBasic))
        if (const auto* spawner = As<IAIEnemySpawner>(world.GetWorldItemData(p)))
            sources.push_back({spawner->itemId, p + Vector2i{spawner->offsetX, spawner->offsetY}, ChoicesOf(*spawner)});
    for (const Source& each : options)
        sources.push_back({each.id, world.playerStartPosition + each.place, each.choices});
    return sources;
}

// Enemies that walk start on the ground, however high the spawner is.
Vector2 Landed(const World& world, Vector2i p, const EnemyKind& kind) {
    const auto isOver = [&](int x) {
        const BlockType below = world.GetBlockType({p.x + x, p.y - 1});
        return kind.passes(below) && !kind.standsOn(below);
    };
    while (p.y > 0 && isOver(0) && isOver(kind.size.x - 1)) p.y--;
    return {float(p.x), float(p.y)};
}

// Something heavy on the strike key would otherwise earn gems all night. People who fight turn around, jump or take a
// step now and then. A held strike key does none of this, and neither do the blows that throw an avatar about.
bool IsPlaying(Session& session, double seconds) {
    using enum AnimationNames;
    struct Attention {
        std::int32_t direction = -1, animation = -1;
        double sinceMove = 0;
    };
    auto& [direction, animation, sinceMove] = session.Of<Attention>();
    const bool stood = IsOneOf(AnimationNames(std::exchange(animation, session.animation)), {Idle, Hit, Shoot}),
               starts = IsOneOf(AnimationNames(animation), {Move, HitMove, ShootMove, Jump, JumpWings, UseRocket}),
               turns = std::exchange(direction, session.direction) != session.direction;
    sinceMove = turns || (stood && starts) ? 0 : sinceMove + seconds;
    return session.isReady && sinceMove < ConfigData::bananaFarmMaxTime;
}

// Enemies only appear when somebody can see them: those that fly far would be gone before.
void RunSpawners(Room& room, double seconds) {
    if (std::ranges::none_of(room.players, &Session::isReady)) return;
    const std::vector<Source> sources = SourcesOf(room.world);
    if (sources.empty() && !room.Find<Spawners>()) return;
    const auto playing = std::ranges::count_if(room.players, [&](Session* each) { return IsPlaying(*each, seconds); });
    auto& states = room.Of<Spawners>().byItem;
    auto& enemies = room.Of<Enemies>();
    std::map<int, Spawners::State> next;
    for (const Source& source : sources) {
        Spawners::State state = states[source.id];
        const Enemy* enemy = enemies.Find(state.enemy);
        const bool isWanted = enemy && std::ranges::count(source.choices, enemy->body.enemyType, &Choice::type) > 0;
        if (enemy && !isWanted) {  // its owner has chosen others
            enemies.Remove(std::exchange(state.enemy, 0));
        } else if (!enemy && std::exchange(state.enemy, 0) != 0) {
            state.untilNext = pause;
        }
        if (!isWanted) {
            state.untilNext -= seconds;
            const auto living = std::ranges::count_if(
                enemies.All(), [](const auto& each) { return !each.second.body.Kind().IsShot(); });
            const auto choice = DrawByOdds(source.choices, &Choice::weight);
            if (choice != source.choices.end() && state.untilNext <= 0 && playing > 0 && living < mostInAWorld &&
                room.world.IsMapPointInWorld(source.place))
                if (const Enemy* made =
                        enemies.Spawn(choice->type, Landed(room.world, source.place, *EnemyKind::Of(choice->type)),
                                      choice->direction))
                    state.enemy = made->body.id;
        }
        next[source.id] = state;
    }
    for (const auto& [id, state] : states)
        if (!next.contains(id)) enemies.Remove(state.enemy);  // it ends with its spawner
    states = std::move(next);
}
const RoomClock ENTRY{RunSpawners};

// All enemies disappear with the last player. As none of them has died, the next ones appear without a pause.
void BeginAnew(Session& session) {
    if (auto* spawners = session.room->Find<Spawners>(); spawners && session.room->players.size() <= 1)
        spawners->byItem.clear();
}
const Happenings ENTRY{.left = BeginAnew};

bool AddOption(const std::string& value) {
    std::istringstream words(value);
    std::string kind;
    Vector2i place{4, 0};
    words >> kind >> place.x >> place.y;
    const auto type = Named<AIEnemyType>(kind);
    if (!type || !EnemyKind::Of(*type)) return false;
    options.push_back(
        {-1 - int(options.size()), place, {{*type, AIEnemyConfigData::GetAIEnemyDefaultDirection(*type), 1}}});
    return true;
}
const ServerOption option{"enemy \"Wraith 4 0\"",
                          "puts such an enemy that many tiles from each entrance; may be repeated", AddOption};

const Gifts gifts{{BlockType::AIEnemySpawnerBasic, 2}};
}  // namespace
