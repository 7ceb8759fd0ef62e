// The server's messages about runs, and the steps that several kinds share.
#include "base/Log.h"
#include "client/avatar/Player.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/ui/hud/NotificationController.h"
#include "features/enemies/Enemies.h"
#include "features/runs/Runs.h"
#include "model/config/text/TextManager.h"
#include "model/requests/NetStrings.h"
#include "model/transport/BrindleTime.h"
#include "model/world/CollectableData.h"

using namespace MessageReading;

const Runs::Kind* Runs::Kind::Of(WorldType world) {
    const auto& all = Entered<Kind>::All();
    const auto found = std::ranges::find(all, world, &Kind::world);
    return found == all.end() ? nullptr : *found;
}
const Runs::Kind* Runs::Kind::Current() {
    const PlayerData* player = StaticPlayer::playerData;
    return player ? Of(player->currentWorldType) : nullptr;
}

namespace {
void InstallRecord(const Runs::Kind& kind, const BSONObject& message) {
    const std::vector<std::int32_t> numbers = message[NetStrings::WorldClientSpecialData].int32ListValue();
    if (Me().worldClientSpecialData) LogInfo("a new run starts; the last one's record is dropped");
    Me().worldClientSpecialData = kind.makeRecord();
    Me().worldClientSpecialData->InitializeEventData(numbers);
}

// Messages about a run may still arrive after the player has left it.
void HandleRun(const BSONObject& message) {
    const int number = message["SWDt"].int32Value(), event = message["SWDe"].int32Value();
    const Runs::Kind* kind = Runs::Kind::Current();
    if (!kind || kind->number != number) return;
    if (event == WorldClientSpecialData::Installed) InstallRecord(*kind, message);
    const auto step = std::ranges::find(kind->steps, event, &Runs::Kind::Step::event);
    if (step != kind->steps.end()) step->take(message);
}
const MessageTable ENTRY{{"SWD", Needs::World, HandleRun}};
}  // namespace

void Runs::ShowTimer(const BSONObject& message) {
    const std::vector<std::int64_t> phaseAndEnd = message[NetStrings::Timestamp].int64ListValue();
    if (phaseAndEnd.size() < 2) return LogWarning("a run's timer has no end time");
    const TimeSpan left = DateTime::FromTicks(phaseAndEnd[1]) - BrindleTime::Get();
    ShowBanner(phaseAndEnd[0] == WorldClientSpecialData::WaitsForPlayers ? Sign::WaitingForPlayers : Sign::GetReady,
               float(left.TotalSeconds()));
}

bool Runs::IsAboutMe(const BSONObject& message) { return IsLocal(message["TID"].stringValue()); }

bool Runs::IsPast(const BSONObject& message) { return Get(message, "Again", false); }

bool Runs::IsCompleted(const BSONObject& message) {
    if (Get(message, NetStrings::Success, false)) return true;
    if (const Player* avatar = LocalAvatar())
        Notify(NotificationType::Custom, avatar->currentPlayerMapPoint,
               {Text(Get(message, NetStrings::ErrorReason, std::string("ERROR")))});
    return false;
}

void Runs::TakeReward(const BSONObject& message, const char* key) {
    const BSONValue* reward = message.Find(key);
    if (!reward) return;
    const CollectableData item(reward->objectValue());
    Me().AddItemToInventory(item.GetInventoryKey(), item.amount, item.inventoryData);
}

void Runs::TakeExperience(const BSONObject& message) {
    if (const int experience = Get(message, "XP", 0); experience > 0) Me().GiveExperience(experience);
}

void Runs::EndEnemy(const BSONObject& message) {
    if (IsPast(message)) return;
    AIEnemies::DoAIEnemyDyingAnimationOrDestroy(message[NetStrings::AIEnemyID].int32Value());
    Player* avatar = LocalAvatar();
    const bool heals = message.ContainsKey(NetStrings::HealthBarValue) && message.ContainsKey("TID");
    if (!heals || !IsAboutMe(message) || !avatar || avatar->IsPlayerDead()) return;
    Me().HealPlayerByVampirePerk(Me().GetMaxHitPoints());
    avatar->ShowHealthBarIfDamaged();
}
