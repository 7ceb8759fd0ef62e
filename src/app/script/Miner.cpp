// Plays a mine alone, to see whether it can be won. The player digs a way to the exit: sideways, down, and up steps of
// at most two tiles. Nearby enemies are struck, those that burst are avoided, and potions heal wounds.
#include <map>
#include <queue>

#include "app/script/Places.h"
#include "app/script/Shown.h"
#include "client/session/Here.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/inventory/InventoryControl.h"
#include "engine/device/Input.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Node.h"
#include "features/enemies/Enemies.h"
#include "model/config/EnemyTypes.h"
#include "model/config/blocks/BlockTable.h"
#include "model/player/PlayerData.h"
#include "model/world/PositionConversions.h"
#include "model/world/World.h"

namespace {
constexpr Vector2i down{0, -1};
constexpr int anyCost = 1'000'000;

struct Move {
    Vector2i to;
    std::vector<Vector2i> opened;  // tiles that must be free for it
    bool isJump = false;
};

// --- Ways through the rock, and dangers on them

class Ways {
public:
    explicit Ways(const World& world) : world(world) {
        for (const AIEnemies::Seen& each : AIEnemies::All()) {
            const bool isRock = each.type == AIEnemyType::RockyHorrorRocks;
            if (!each.isHidden && (isRock || each.type == AIEnemyType::Gassy))
                bursts.emplace_back(each.place / tileSize, isRock ? 1.4f : 2.5f);
        }
    }

    bool IsSolid(Vector2i p) const {
        return !world.IsMapPointInWorld(p) || ConfigData::DoesBlockHaveCollider(world.GetBlockType(p));
    }
    bool IsWall(Vector2i p) const {  // one can stand on the exit, but also fall into it
        return !world.IsMapPointInWorld(p) || (IsSolid(p) && !ConfigData::IsBlockColliderOneWay(world.GetBlockType(p)));
    }
    bool IsSafe(Vector2i p) const {
        return std::ranges::none_of(bursts, [&](const auto& burst) {
            return Distance(burst.first, Vector2{float(p.x), float(p.y)}) < burst.second;
        });
    }
    // The first move on the cheapest way to a tile that is a goal.
    std::optional<Move> FirstMove(Vector2i start, const std::function<bool(Vector2i)>& isGoal,
                                  int dearest = anyCost) const;

private:
    bool CanPass(Vector2i p) const {
        if (!world.IsMapPointInWorld(p)) return false;
        const BlockType type = world.GetBlockType(p);
        return ConfigData::GetBlockClass(type) != BlockClass::GroundIndestructible && !ConfigData::IsBlockHot(type);
    }
    Vector2i Landing(Vector2i p) const {
        while (!IsSolid(p + down)) p.y--;
        return p;
    }
    std::vector<Move> MovesFrom(Vector2i p) const;

    const World& world;
    std::vector<std::pair<Vector2, float>> bursts;  // enemies that burst, and how far each one reaches, in tiles
};

std::vector<Move> Ways::MovesFrom(Vector2i p) const {
    std::vector<Move> moves;
    const auto add = [&](Move move) {
        if (std::ranges::all_of(move.opened, [&](Vector2i each) { return CanPass(each); }) &&
            !ConfigData::IsBlockHot(world.GetBlockType(move.to + down)))
            moves.push_back(std::move(move));
    };
    if (IsWall(p + down)) add({Landing(p + down), {p + down}});
    for (const int aside : {-1, 1}) {
        add({Landing(p + Vector2i{aside, 0}), {p + Vector2i{aside, 0}}});
        std::vector<Vector2i> above;
        for (int height = 1; height <= 2; height++) {
            above.push_back(p + Vector2i{0, height});
            std::vector<Vector2i> opened = above;
            opened.push_back(p + Vector2i{aside, height});
            if (IsSolid(p + Vector2i{aside, height - 1})) add({opened.back(), opened, true});
        }
    }
    return moves;
}

std::optional<Move> Ways::FirstMove(Vector2i start, const std::function<bool(Vector2i)>& isGoal, int dearest) const {
    struct Place {
        int cost;
        Vector2i p;
        bool operator<(const Place& other) const { return cost > other.cost; }
    };
    const auto keyOf = [](Vector2i p) { return std::pair(p.x, p.y); };
    std::map<std::pair<int, int>, int> costs{{keyOf(start), 0}};
    std::map<std::pair<int, int>, Move> first;
    std::priority_queue<Place> next;
    for (next.push({0, start}); !next.empty();) {
        const Place here = next.top();
        next.pop();
        if (here.p != start && isGoal(here.p)) return first[keyOf(here.p)];
        if (here.cost > costs[keyOf(here.p)]) continue;
        for (const Move& move : MovesFrom(here.p)) {
            const int digging = int(std::ranges::count_if(move.opened, [&](Vector2i p) { return IsWall(p); }));
            const int cost = here.cost + 1 + 4 * digging;
            const auto known = costs.find(keyOf(move.to));
            if (cost > dearest || (known != costs.end() && known->second <= cost)) continue;
            costs[keyOf(move.to)] = cost;
            first[keyOf(move.to)] = here.p == start ? move : first[keyOf(here.p)];
            next.push({cost, move.to});
        }
    }
    return std::nullopt;
}

// --- Keys and fingers

std::optional<Vector2> touched;  // where a finger is down
bool isBlow = false;             // for a blow, and not to dig

void Touch(Vector2 place) {
    const Vector2 onScreen = Camera::Main()->SceneToScreen(place);
    Input::PutTouch(finger, touched ? Input::Phase::Moved : Input::Phase::Began, onScreen);
    touched = onScreen;
}
void LetGo() {  // the next touch has to be in a later frame
    if (touched) Input::PutTouch(finger, Input::Phase::Ended, *std::exchange(touched, std::nullopt));
}
void Steer(float way, bool jumps = false) {
    constexpr float nearEnough = 0.05f;
    Input::PutKey(Key::Left, way < -nearEnough);
    Input::PutKey(Key::Right, way > nearEnough);
    Input::PutKey(Key::Space, jumps);
}

// --- Decisions

struct Plan {
    std::optional<Move> move;
    Vector2i from;
    double since = 0;
    bool flees = false;
    double drankAt = 0;
    int deepest = anyCost;  // the deepest row that the player has reached, and when
    double deepestAt = 0;
};

void DrinkWhenHurt(Plan& plan, double now) {
    constexpr double swallow = 2;  // seconds
    constexpr InventoryKey potion{BlockType::PotionHealing, InventoryItemType::Consumable};
    const PlayerData& me = Here::Me();
    if (me.health * 2 > me.GetMaxHitPoints() || now < plan.drankAt + swallow || me.GetCount(potion) == 0) return;
    plan.drankAt = now;
    ControllerHelper::gameplayUI->inventoryControl->UseConsumable(potion);
}

bool StrikesSomebody() {
    constexpr float reach = 0.75f;
    for (const AIEnemies::Seen& each : AIEnemies::All()) {
        const bool canFall = each.type == AIEnemyType::Bat || each.type == AIEnemyType::DeepMaggot ||
                             each.type == AIEnemyType::RockyHorror;
        if (each.isHidden || !canFall || Distance(each.place, Here::Avatar().node->Position().XY()) > reach) continue;
        Steer(0);
        isBlow = true;
        Touch(each.place);
        return true;
    }
    if (!std::exchange(isBlow, false)) return false;
    LetGo();
    return true;
}

// False if it is better to wait.
bool Decide(Plan& plan, const Ways& ways, Vector2i here, Vector2i exit, bool isAfraid) {
    constexpr int nearby = 6;
    const bool isInDanger = isAfraid && !ways.IsSafe(here);
    plan.from = here;
    plan.move.reset();
    if (isInDanger)
        plan.move = ways.FirstMove(
            here, [&](Vector2i p) { return ways.IsSafe(p); }, nearby);
    plan.flees = plan.move.has_value();
    if (plan.flees) return true;
    plan.move = ways.FirstMove(here, [&](Vector2i p) { return p == exit; });
    if (!plan.move) throw ScriptFailure("there is no way to the exit from " + here.ToString());
    if (isAfraid && !isInDanger && !ways.IsSafe(plan.move->to)) plan.move.reset();
    return plan.move.has_value();
}

void Follow(Plan& plan, const Ways& ways, Vector2i here, double now) {
    const auto closed = std::ranges::find_if(plan.move->opened, [&](Vector2i p) { return ways.IsWall(p); });
    if (closed != plan.move->opened.end()) {
        Steer(0);
        Touch(Vector2{float(closed->x), float(closed->y)} * tileSize);
        plan.since = now;
    } else if (touched) {
        LetGo();
    } else {
        const float goal = float(plan.move->opened.back().x) * tileSize;
        Steer(goal - Here::Avatar().node->Position().x, plan.move->isJump && here.y < plan.move->to.y);
    }
}

bool CrossMine(ScriptStep& step) {
    constexpr double patience = 300, longestMove = 3;  // seconds
    static Plan plan;
    if (step.frame == 0) plan = {}, touched.reset(), isBlow = false;
    const bool isCareful = step.words.size() < 2 || step.Word(1) != "carelessly";
    const Player& avatar = ShownAvatar();
    const World& world = *ShownWorld().world;
    const Vector2i here = avatar.GetPlayerMapPoint();
    const auto exit = world.GetFirstMapPointOfBlockType(BlockType::PortalMineExit);
    const double now = step.Elapsed();
    if (!exit || avatar.isDead || now > patience)
        throw ScriptFailure(fmt::format("after {:.0f} s the avatar {} at {}", now, avatar.isDead ? "died" : "is still",
                                        here.ToString()));

    if (isCareful) DrinkWhenHurt(plan, now);
    if (here.y < plan.deepest) plan.deepest = here.y, plan.deepestAt = now;
    constexpr double longestDelay = 15;  // without progress; then the player ignores dangers
    const bool isAfraid = isCareful && now < plan.deepestAt + longestDelay;
    const Ways ways(world);
    const bool stands = ways.IsSolid(here + down) && std::abs(avatar.velocity.y) < 0.01f;
    const bool mustFlee = isAfraid && !plan.flees && stands && !ways.IsSafe(here);
    if (isCareful && !mustFlee && !plan.flees && StrikesSomebody()) return false;
    if (touched && (mustFlee || !plan.move || here != plan.from)) {  // blows push the avatar away from its tile
        LetGo();
        return false;
    }
    if (!touched && stands && (mustFlee || !plan.move || here == plan.move->to || now > plan.since + longestMove)) {
        Steer(0);
        if (here == exit) {
            fmt::print("through the mine in {:.0f} s, with health {}\n", now, Here::Me().health);
            return true;
        }
        plan.since = now;
        if (!Decide(plan, ways, here, *exit, isAfraid)) return false;
    }
    if (plan.move) Follow(plan, ways, here, now);
    return false;
}
const ScriptVerb ENTRY{
    "cross-mine",
    "cross-mine, cross-mine carelessly | plays a mine up to its exit, by taps and keys; carelessly: ignores enemies",
    CrossMine};
}  // namespace
