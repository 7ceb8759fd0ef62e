// The player's own dog next to the avatar, in the best condition; and pets that need something.
#include "features/pets/Pets.h"

#include "app/script/ScreenSample.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageTable.h"
#include "client/ui/inventory/ItemUse.h"
#include "client/world/WorldController.h"
#include "model/items/Pets.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/Message.h"
#include "model/transport/BrindleTime.h"
#include "model/world/World.h"
#include "model/world/pets/PetConduct.h"

namespace {
constexpr std::int64_t hour = TimeSpan::ticksPerHour;

// Puts a pet next to the avatar, which `fill` may change, and opens its screen.
void Show(Screen screen, void (*fill)(IPet& pet, std::int64_t now) = nullptr, BlockType kind = BlockType::PetDog) {
    WorldController* controller = ControllerHelper::worldController;
    if (!controller || !controller->player || !controller->world) return;
    World& world = *controller->world;
    const Vector2i p = controller->player->GetPlayerMapPoint() + Vector2i{1, 0};
    world.SetBlock(BlockType::None, p);
    world.SetBlock(kind, p);
    auto* pet = As<IPet>(world.GetWorldItemData(p));
    if (!pet) return;
    const DateTime now = BrindleTime::Get();
    pet->name = "Commander Rex";
    pet->ownerPlayerID = StaticPlayer::playerData->playerId;
    pet->dateOfBirthTicks = now.ticks - 250 * hour;
    pet->lastStatsUpdatedDateTimeTicks = now.ticks;
    pet->baseColor = 8, pet->section1Color = 2, pet->section2Color = 7, pet->section4Color = 2, pet->section5Color = 8;
    pet->experienceAmount = 9000;
    pet->hunger = 40, pet->hygiene = 12, pet->happiness = 82;
    pet->totalAdventurePrizesCount = 1234;
    pet->totalAdventureDateTimeTicks = 55 * hour;
    if (fill) fill(*pet, now.ticks);
    PetConduct conduct;
    conduct.kind = kind == BlockType::PetCat ? AIPetType::Cat : AIPetType::Dog;
    conduct.way.place = {float(p.x), float(p.y)};
    conduct.Begin(AIPetBehaviorType::Idle, {60, 37}, now);
    const CreaturePacket packet = conduct.Spawning(pet->itemId, now);
    if (const MessageTable::Row* row = MessageTable::Find("AIp"))
        row->handle(Message("AIp").Add(NetStrings::AIPetData, WritePacket(packet, CreatureKind::Pet)).Document());
    Pets::OpenScreen(screen, pet->itemId);
}

template <BlockType pet>
void BringToLife() {
    ItemUse::Of(pet)->act(pet);
}
template <Screen screen>
void ShowCat() {
    Show(
        screen,
        [](IPet& pet, std::int64_t now) {
            pet.name = "Mia";
            pet.dateOfBirthTicks = now - 30 * hour;
            pet.experienceAmount = 100;
            pet.hunger = pet.hygiene = pet.happiness = 90;
            pet.totalAdventurePrizesCount = 1;
            if (screen == Screen::PetUnfreezeUI)
                pet.freezeStartDateTimeTicks = now, pet.freezeEndDateTimeTicks = now + 9 * hour;
        },
        BlockType::PetCat);
}

const ScreenSample ENTRY[] = {
    {Screen::PetCreateUI, BringToLife<BlockType::VirtualPetDog>},
    {Screen::PetCreateUI, BringToLife<BlockType::VirtualPetCat>, "cat"},
    {Screen::PetInfoUI, ShowCat<Screen::PetInfoUI>, "cat"},
    {Screen::PetInfoLiteUI, ShowCat<Screen::PetInfoLiteUI>, "cat"},
    {Screen::PetFreezeUI, ShowCat<Screen::PetFreezeUI>, "cat"},
    {Screen::PetUnfreezeUI, ShowCat<Screen::PetUnfreezeUI>, "cat"},
    {Screen::PetAdventureUI, ShowCat<Screen::PetAdventureUI>, "cat"},
    {Screen::PetInfoUI, [] { Show(Screen::PetInfoUI); }},
    {Screen::PetInfoUI,
     [] { Show(Screen::PetInfoUI, [](IPet& pet, std::int64_t) { pet.experienceAmount = 18099.96; }); }, "ready"},
    {Screen::PetInfoUI,
     [] {
         Show(Screen::PetInfoUI,
              [](IPet& pet, std::int64_t now) { pet.sicknessStartDateTimeTicks = now, pet.health = 9; });
     },
     "sick"},
    {Screen::PetInfoLiteUI, [] { Show(Screen::PetInfoLiteUI); }},
    {Screen::PetFreezeUI, [] { Show(Screen::PetFreezeUI); }},
    {Screen::PetUnfreezeUI,
     [] {
         Show(Screen::PetUnfreezeUI, [](IPet& pet, std::int64_t now) {
             pet.freezeStartDateTimeTicks = now - hour;
             pet.freezeEndDateTimeTicks = now + 70 * hour;
         });
     }},
    {Screen::PetAdventureUI, [] { Show(Screen::PetAdventureUI); }},
    {Screen::PetAdventureUI, [] { Show(Screen::PetAdventureUI, [](IPet& pet, std::int64_t) { pet.hunger = 3; }); },
     "hungry"},
    {Screen::PetAdventureUI,
     [] {
         Show(Screen::PetAdventureUI, [](IPet& pet, std::int64_t now) {
             pet.isAtAdventure = true;
             pet.adventureStartDateTimeTicks = now - 3 * hour;
             pet.adventureRandomizePrizeSeed = 5;
             pet.happinessWhenAdventureStarted = pet.obedienceWhenAdventureStarted = 90;
         });
     },
     "away"},
    {Screen::PetAdventureUI,
     [] {
         Show(Screen::PetAdventureUI, [](IPet& pet, std::int64_t now) {
             pet.adventureStartDateTimeTicks = now - 30 * hour;
             pet.adventureRandomizePrizeSeed = 5;
             pet.happinessWhenAdventureStarted = pet.obedienceWhenAdventureStarted = 90;
         });
     },
     "back"},
    {Screen::PetAdventureUI,
     [] {
         Show(Screen::PetAdventureUI,
              [](IPet& pet, std::int64_t now) { pet.adventureCooldownStartDateTimeTicks = now - hour; });
     },
     "tired"},
};
}  // namespace
