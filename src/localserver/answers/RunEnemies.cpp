#include "localserver/answers/RunEnemies.h"

#include "localserver/Course.h"
#include "localserver/Session.h"
#include "model/player/PerkData.h"

RunEnemies::RunEnemies(Room& room) : enemies(room.Of<Enemies>()) {
    enemies.SetState(AIEnemyActionState::Waiting);
    enemies.reward = [](Session&, const AIBase&) {};  // the run has its own
}

void RunEnemies::Put(AIEnemyType type, Vector2i place, int group) {
    const Enemy* enemy = enemies.Spawn(type, {float(place.x), float(place.y)});
    if (!enemy) return;
    groups[enemy->body.id] = group;
    total++;
}

void RunEnemies::WakeIn(Course& course) { course.room.Of<RunEnemies>().Wake(); }

std::optional<int> RunEnemies::Count(AIEnemyType type, int id) {
    const auto found = groups.extract(id);
    if (found.empty()) return std::nullopt;
    killed++;
    experience += AIEnemyConfigData::GetStatistics(type).xpGain;
    return found.mapped();
}
int RunEnemies::LeftOf(int group) const {
    return int(std::ranges::count(groups, group, &std::pair<const int, int>::second));
}
Message RunEnemies::Tell(Message news, Session& striker, AIEnemyType type, int id) {
    PlayerData& player = striker.account->record;
    const bool heals = player.GetIsPerkActive(PerksType::Vampire);
    if (heals) player.HealPlayerByVampirePerk(player.GetMaxHitPoints());
    return news.Add(NetStrings::AIEnemyID, id)
        .Add("XP", AIEnemyConfigData::GetStatistics(type).xpGain)
        .AddIf(heals, NetStrings::HealthBarValue, player.health);
}
