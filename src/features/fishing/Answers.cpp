// The server's answers to the player's own attempt. The client has already removed the lure, and adds the catch itself.
#include "base/Log.h"
#include "client/audio/AudioManager.h"
#include "client/avatar/Player.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/ui/hud/NotificationController.h"
#include "features/fishing/Attempt.h"
#include "features/fishing/Results.h"
#include "model/config/rules/Minigames.h"
#include "model/player/PlayerData.h"
#include "model/requests/FishingNews.h"
#include "model/requests/MinigameRequests.h"
#include "model/requests/NetStrings.h"

using namespace MessageReading;
using Stage = Attempt::Stage;

namespace {
const SecondKey fishing{NetStrings::MiniGameType, MiniGameType::Fishing};

void GiveLureBack(const BSONObject& message) {
    if (const BlockType lure = BlockIfAny(message, NetStrings::BlockType); lure != BlockType::None)
        Me().AddItemToInventory(InventoryKey(lure), 1, nullptr);
}

void HandleCast(const BSONObject& message) {
    const bool isAccepted = Get(message, NetStrings::Success, false), isMine = Attempt::Mine().IsAnswered();
    if (!isAccepted) {
        LogInfo("Failed to start fishing from the spot.");
        GiveLureBack(message);
    }
    if (isMine) isAccepted ? Attempt::Mine().Accept() : Attempt::Mine().End();
}
void HandleStart(const BSONObject& message) {
    if (Get(message, NetStrings::Success, false)) return Attempt::Mine().Wait();
    GiveLureBack(message);
    if (Attempt::Mine().IsAccepted()) Attempt::Mine().End();
}

void LoseBait(const BSONObject& message) {
    Attempt& attempt = Attempt::Mine();
    if (attempt.GetStage() == Stage::None || attempt.GetStage() == Stage::Cast) return;
    Notify(Get(message, NetStrings::Success, true) ? NotificationType::BaitLost : NotificationType::BaitStolen);
    attempt.End();
    Fishing::PlayFishingHeadAnimation(*LocalAvatar(), AnimationNames::FaceAngryMutru, 2);
    AudioManager::Play(SoundType::FishingBaitStolen);
}
// A player who has changed the rod in the meantime loses the fish.
void Hook(const BSONObject& message) {
    const BlockType caught = BlockIfAny(message, NetStrings::BlockType);
    const bool isMine = BlockIfAny(message, NetStrings::WeaponBlockType) == LocalAvatar()->GetTopArmBlockType();
    if (isMine && ConfigData::IsFishable(caught)) return Attempt::Mine().Hook(caught);
    if (Attempt::Mine().GetStage() == Stage::Struck)
        OutgoingMessages::SendStopMiniGameMessage(MiniGameType::Fishing, MiniGameActionResult::None);
}
void HandleNews(const FishingNews& news, const BSONObject& message) {
    switch (news.event) {
        case FishingNews::Missed: return LoseBait(message);
        case FishingNews::Bites: return Attempt::Mine().Bite();
        case FishingNews::Hooked: return Hook(message);
        case FishingNews::Escaped: return Attempt::Mine().Escape();
        default: return;
    }
}

void HandleStop(const BSONObject&) {
    if (Attempt::Mine().GetStage() != Stage::Cast) Attempt::Mine().End();  // otherwise it was about an earlier attempt
}

void HandleCatch(const BSONObject& message) {
    FishingResult result{.experience = Get(message, NetStrings::ExperienceTotal, 0)};
    if (message.ContainsKey(NetStrings::InventoryKey)) {
        result.item = Item(message);
        result.record = RecordIfAny(message);
        result.weight = Get(message, NetStrings::Amount, 0.0);
        result.isForCup = Get(message, NetStrings::fishQualifiesForTournament, false);
    }
    if (result.weight > 0) {
        result.isPersonalRecord = Get(message, NetStrings::newPersonalRecord, false);
        result.place = Get(message, NetStrings::newWorldRecord, -1);
        result.personalRecord = std::max(0.0, Get(message, NetStrings::personalRecord, 0.0));
        result.worldRecord = std::max(0.0, Get(message, NetStrings::worldRecord, 0.0));
    }
    if (result.isForCup && message.ContainsKey(NetStrings::fishingTournamentStanding)) {
        result.standing = Get(message, NetStrings::fishingTournamentStanding, -1);
        result.total = Get(message, NetStrings::fishingTournamentTotalWeight, 0.0);
    }
    if (!result.item.IsNone() && !result.isForCup) Me().AddItemToInventory(result.item, 1, result.record);
    const int experience = result.experience;
    // The popup has to cover the HUD before the end of the attempt restores it.
    if (!result.item.IsNone())
        ShowResult(std::move(result));
    else
        LogInfo("None IK on fishing MiniGameComplete");
    if (LocalAvatar()) Attempt::Mine().End();
    Me().GiveExperience(experience);
}

const MessageTable ENTRY{{"TrTFFMP", Needs::World, HandleCast},
                         {"MGSt", Needs::World, HandleStart, fishing},
                         MessageTable::Hears<HandleNews>(Needs::World, fishing),
                         {"MGC", Needs::World, HandleCatch, fishing},
                         {"MGSp", Needs::World, HandleStop, fishing}};
}  // namespace
