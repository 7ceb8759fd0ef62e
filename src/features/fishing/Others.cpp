// How other players fish, step by step as the server reports it.
#include "client/audio/SoundType.h"
#include "client/avatar/Player.h"
#include "client/avatar/remote/NetworkPlayers.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "features/fishing/Acts.h"
#include "features/fishing/Catch.h"
#include "model/requests/NetStrings.h"

using namespace MessageReading;

namespace {
Player* AnglerOf(const BSONObject& message) {
    NetworkPlayer* other = NetworkPlayers::Find(Id(message));
    return other ? other->playerScript.Get() : nullptr;
}

template <Act act>
void Follow(const BSONObject& message) {
    if (Player* angler = AnglerOf(message); angler && angler->IsFishing()) Show(*angler, act);
}

void Cast(const BSONObject& message) {
    Player* angler = AnglerOf(message);
    if (!angler) return;
    const Vector2i water = MapPoint(message);
    angler->fishingState = FishingState::WaitingFish;
    angler->CheckIfShouldFlipPlayer(water);
    LineOf(*angler).Cast(water);
    Show(*angler, Act::Cast);
    angler->SetPupilsDirection(PlayerDirection::DownRight);
}
void Stop(const BSONObject& message) {
    Player* angler = AnglerOf(message);
    if (!angler) return;
    angler->fishingState = FishingState::NoFishing;
    Show(*angler, Act::Stop);
}
void SeeHook(const BSONObject& message) {
    Player* angler = AnglerOf(message);
    if (!angler) return;
    const bool isHooked = message[NetStrings::Success].boolValue();
    angler->fishingState = isHooked ? FishingState::FishMiniGame : FishingState::NoFishing;
    Show(*angler, isHooked ? Act::Hook : Act::Miss);
}
void Lose(const BSONObject& message) {
    Player* angler = AnglerOf(message);
    if (!angler) return;
    Stop(message);
    angler->PlaySound(SoundType::FishLostRemote);
}
void Slip(const BSONObject& message) {
    Player* angler = AnglerOf(message);
    if (angler && angler->IsFishing()) Show(*angler, Act::LoseGrip, float(message["FiD"].doubleValue()));
}
void Land(const BSONObject& message) {
    Player* angler = AnglerOf(message);
    if (!angler) return;
    const Vector2i water = LineOf(*angler).Water();
    angler->fishingState = FishingState::NoFishing;
    Show(*angler, Act::Catch);
    LineOf(*angler).TakeIn();
    Catch::Show({.caught = Block(message, NetStrings::BlockType),
                 .weight = float(Get(message, NetStrings::Amount, 0.0)),
                 .record = Catch::Record(Get(message, NetStrings::worldRecord, 0)),
                 .water = water});
}

const MessageTable ENTRY{{"FiBmS", Needs::World, Cast},
                         {"FiBmSt", Needs::World, Follow<Act::Bite>},
                         {"FiBmM", Needs::World, Follow<Act::Escape>},
                         {"FiBmH", Needs::World, SeeHook},
                         {"FiBmMW", Needs::World, Land},
                         {"FiBmME", Needs::World, Stop},
                         {"FiBmML", Needs::World, Lose},
                         {"FiOnAM", Needs::World, Follow<Act::Hold>},
                         {"FiOffAM", Needs::World, Slip},
                         {"FiRM", Needs::World, Follow<Act::Run>}};
}  // namespace

// Players who were already fishing have their line out, diagonally in front of them and below.
void Fishing::SetFishMapPointAndActivateFishingLine(Player& avatar, FishingState state, Vector2i water) {
    avatar.SetCurrentPlayerPositions();
    avatar.fishingState = state;
    LineOf(avatar).Cast(water);
    Show(avatar, state == FishingState::FishMiniGame ? Act::Fight : Act::Escape);
}
