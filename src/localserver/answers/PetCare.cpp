// What the owner of a world does with the pets there. Everybody sees the result, but only the owner sees a refusal.
// Clients update items, gems and prizes by these answers.
#include "base/Random.h"
#include "localserver/Newcomers.h"
#include "localserver/RequestTable.h"
#include "localserver/Server.h"
#include "localserver/answers/Deeds.h"
#include "localserver/answers/Items.h"
#include "localserver/answers/Pets.h"
#include "model/config/text/NameValidity.h"
#include "model/data/PetConfigData.h"
#include "model/player/InventoryDataFactory.h"
#include "model/player/InventoryRecords.h"
#include "model/player/PerkData.h"
#include "model/requests/Message.h"
#include "model/transport/BrindleTime.h"
#include "model/world/pets/PetAdventure.h"
#include "model/world/pets/PetNeeds.h"

using enum AIPetBehaviorType;
using namespace PetConfigData;

namespace {
constexpr double careSeconds = 5;  // three for the care itself, then it looks pleased
constexpr float asItWalks = float(int(AIPetAnimationNames::Walk_Neutral));

struct Care {
    Session& session;
    const BSONObject& request;
    Message& answer;
    Pets& pets;
    Pets::Life& life;
    IPet& pet;
    DateTime now = BrindleTime::Get();

    PlayerData& Player() const { return session.account->record; }
    // It isn't busy, and no level or prize has to be claimed first.
    bool IsFree() const {
        return life.conduct.MayBeDisturbed() && !pet.IsFrozen() && !pet.isAtAdventure && !PetNeeds::CanLevelUp(pet) &&
               !PetNeeds::CanClaimPrize(pet);
    }
    void Show(AIPetBehaviorType behavior, bool wasSick = false) const {
        const bool isLeft = float(session.MapPoint().x) < life.conduct.way.place.x;
        std::vector<float> parameters{float(int(isLeft ? AIPetDirection::Left : AIPetDirection::Right)),
                                      float(life.conduct.seed), float(int(life.conduct.rest))};
        if (behavior == Heal) parameters.push_back(wasSick);
        pets.Do(life, behavior, parameters, careSeconds);
    }
    // Uses up the item that the request names, if the pet takes it and the player has it.
    template <class Fits>
    std::optional<InventoryKey> UseUp(Fits fits) const {
        const InventoryKey key = InventoryKey::IntToInventoryKey(request[NetStrings::InventoryKey].int32Value());
        if (key != InventoryKey(key.blockType) || !fits(key.blockType) || !Player().IsItemAvailable(key)) return {};
        session.account->Remove(key);
        answer.Add(key);
        return key;
    }
};
using Deed = bool (*)(const Care& care);  // false if refused; then nothing has changed

bool FeedIt(const Care& care) {
    constexpr double plain = 30, premium = 60;
    const auto foods = GetPetFoods(PetNeeds::KindOf(care.pet));
    const auto eats = [&](BlockType type) { return std::ranges::find(foods, type) != foods.end(); };
    const auto food = care.IsFree() ? care.UseUp(eats) : std::nullopt;
    if (!food) return false;
    care.pet.hunger += food->blockType == foods.back() ? premium : plain;
    care.Show(Feed);
    return true;
}
bool HealIt(const Care& care) {
    constexpr double plain = 50, premium = 100;  // at least
    const auto medicine = care.IsFree() && care.pet.IsSick() ? care.UseUp(IsPetMedicine) : std::nullopt;
    if (!medicine) return false;
    care.pet.sicknessStartDateTimeTicks = 0;
    care.pet.health = std::max(care.pet.health, medicine->blockType == medicines.back() ? premium : plain);
    care.Show(Heal, true);
    return true;
}
bool CleanIt(const Care& care) {
    if (!care.IsFree()) return false;
    care.pet.hygiene = 100;
    care.Show(Clean);
    return true;
}
bool StrokeIt(const Care& care) {
    constexpr double joy = 15, followsFor = 60;
    if (!care.IsFree()) return false;
    if (PetNeeds::DoesStrokingHelp(care.pet, care.now)) {
        care.pet.happiness += joy;
        care.pet.lastInteractionPetDateTimeTicks = care.now.ticks;
    }
    care.Show(Pet);
    care.life.friendId = care.Player().playerId;
    care.life.friendFor = followsFor;
    return true;
}

// --- Training

// The less a pet obeys, the more it has to learn.
struct School {
    double from;
    int done, refused;  // percent; the rest it doesn't understand
    double learns;
};
constexpr School schools[] = {
    {statsAbove75, 92, 7, 1}, {statsAbove50, 78, 17, 3}, {statsAbove25, 62, 28, 5}, {-1, 48, 36, 7}};

bool BeginTraining(const Care& care) {
    if (!care.IsFree()) return false;
    const float x = care.life.conduct.way.place.x;
    care.pets.Attend(care.life, care.Player().playerId);
    care.pets.Do(care.life, Train, {0, x, asItWalks, float(care.life.conduct.seed), 0, 0, 1}, 1);
    return true;
}
bool EndTraining(const Care& care) {
    if (care.life.conduct.behavior != Train) return false;
    care.pets.Rest(care.life);
    return true;
}
bool TrainIt(const Care& care) {
    using enum AIPetTrainingType;
    const auto command = AIPetTrainingType(care.request[NetStrings::AIPetTrainingType].int32Value());
    const PetConduct& conduct = care.life.conduct;
    if (conduct.behavior != Train || conduct.command != None || conduct.IsMoving() ||
        !PetUnderstandTrainingCommand(conduct.kind, command))
        return false;
    const School& school =
        *std::ranges::find_if(schools, [&](const School& each) { return care.pet.obedience >= each.from; });
    const int drawn = Random::Range(0, 100);
    const int verdict = drawn < school.done ? 1 : drawn < school.done + school.refused ? 0 : -1;
    if (verdict == 1 && PetNeeds::DoesTrainingHelp(care.pet, care.now)) {
        const double factor = care.Player().GetIsPerkActive(PerksType::PetTrainer) ? 1 + PerkData::petTrainer : 1;
        care.pet.obedience += school.learns * factor;
        if (care.pet.interactionTrainCounter >= trainingsThatAlwaysCount) care.pet.interactionTrainCounter = 0;
        care.pet.interactionTrainCounter++;
        care.pet.lastInteractionTrainDateTimeTicks = care.now.ticks;
    }
    const float x = conduct.way.place.x, player = float(care.session.MapPoint().x);
    const float target = command == Come ? player + (x < player ? -1.f : 1.f) : x;
    IdleAnimationState rest = conduct.rest;
    if (verdict == 1 && command == Sit) rest = IdleAnimationState::Sit;
    if (verdict == 1 && command == Down) rest = IdleAnimationState::LieDown;
    if (verdict == 1 && (command == Stand || command == Come)) rest = IdleAnimationState::Stand;
    care.pets.Command(care.life, {2.2f, target, asItWalks, float(Random::Range(0, 1 << 20)), float(int(rest)),
                                  float(int(command)), float(verdict)});
    return true;
}

// --- Growing, travelling, freezing

bool RaiseIt(const Care& care) {
    constexpr double celebrates = 3;
    const PetConduct& conduct = care.life.conduct;
    if (!PetNeeds::CanLevelUp(care.pet) || !conduct.MayBeDisturbed() || care.pet.IsFrozen() || care.pet.isAtAdventure)
        return false;
    const int level = PetNeeds::LevelOf(care.pet) + 1;
    care.pet.experienceAmount = GetTotalExperienceAmountToLevel(level);
    care.pets.Do(care.life, LevelUp, {0, asItWalks, float(conduct.seed), float(int(conduct.rest))}, celebrates);
    CountForAchievements(care.session, {ExtraArgsType::LevelUp, level, InventoryKey(care.pet.blockType)});
    return true;
}

bool SendIt(const Care& care) {
    IPet& pet = care.pet;
    if (!care.IsFree() || pet.IsSick() || pet.hunger < adventureHungerLimit || PetNeeds::IsResting(pet, care.now) ||
        !care.Player().CanStartNextPetsAdventure())
        return false;
    pet.isAtAdventure = true;
    pet.adventureStartDateTimeTicks = care.now.ticks;
    pet.adventureRandomizePrizeSeed = Random::Range(0, INT32_MAX);
    pet.happinessWhenAdventureStarted = pet.happiness;
    pet.obedienceWhenAdventureStarted = pet.obedience;
    care.Player().SetPetsAdventureEndTime(pet.GetAdventureEndDateTimeTicks());
    const TimeSpan adventure{pet.GetAdventureEndDateTimeTicks() - care.now.ticks};
    CountAchievement(care.session, Achievement::WanderingCompanion, int(adventure.TotalMinutes()));
    care.session.account->isChanged = true;
    care.pets.Do(care.life, Adventure, {2, float(pet.offsetLastMapPointXFromHome)}, 2);
    return true;
}

bool TakeTreasure(const Care& care) {
    IPet& pet = care.pet;
    if (!PetNeeds::CanClaimPrize(pet) || PetNeeds::CanLevelUp(pet) || pet.IsFrozen()) return false;
    std::vector<CollectableData> prizes;
    const std::vector<BlockType> finds = PetAdventure::FindsSoFar(pet, care.now);
    for (const BlockType type : finds) {
        const auto known = std::ranges::find(prizes, type, &CollectableData::blockType);
        if (known != prizes.end())
            known->amount++;
        else
            prizes.emplace_back(type, std::int16_t(1), InventoryKey(type).itemType,
                                InventoryDataFactory::SpawnDataClassForEnum(type));
    }
    int lacking = 0;
    const bool hasRoom = care.Player().DoesPlayerHaveRoomForMultipleItems(prizes, lacking) &&
                         std::ranges::all_of(prizes, [&](const CollectableData& prize) {
                             const PickUpResult fits =
                                 care.Player().CanPlayerPick(prize.GetInventoryKey(), prize.amount);
                             return fits == PickUpResult::All || fits == PickUpResult::NoSpace;
                         });
    if (!hasRoom) return false;
    Message list("");
    list.Add("Count", int(prizes.size()));
    for (std::size_t i = 0; i < prizes.size(); i++) {
        list.Add(fmt::format("C{}", i), prizes[i].GetAsBSON());
        care.session.account->Add(prizes[i].GetInventoryKey(), prizes[i].amount, prizes[i].inventoryData);
    }
    care.answer.Add("Prizes", list);
    pet.adventureRandomizePrizeSeed = -1;
    pet.totalAdventurePrizesCount += int(finds.size());
    return true;
}

bool FreezeIt(const Care& care) {
    const int days = care.request[NetStrings::TimeInDays].int32Value();
    if (!care.IsFree() || days < minFreezeTimeInDays || days > maxFreezeTimeInDays ||
        care.Player().UseGemsIfPossible(GetFreezePrice(days)) != UseResult::Success)
        return false;
    care.session.account->isChanged = true;
    care.answer.Add(NetStrings::TimeInDays, days);
    care.pet.freezeStartDateTimeTicks = care.now.ticks;
    care.pet.freezeEndDateTimeTicks = care.now.AddDays(days).ticks;
    care.pets.Do(care.life, Freeze, {2, float(care.pet.offsetLastMapPointXFromHome)}, 2);
    return true;
}
bool ThawIt(const Care& care) {
    if (!care.pet.IsFrozen()) return false;
    care.pet.freezeStartDateTimeTicks = care.pet.freezeEndDateTimeTicks = 0;
    care.pet.lastStatsUpdatedDateTimeTicks = care.now.ticks;
    care.pets.Rest(care.life);
    return true;
}

template <Deed deed>
void Answer(Session& session, const BSONObject& request) {
    const int id = request[NetStrings::AIPetID].int32Value();
    Message answer(request["ID"].stringValue());
    answer.Add("U", session.account->id).Add(NetStrings::AIPetID, id);
    Pets* pets = session.isInside ? &session.room->Of<Pets>() : nullptr;
    Pets::Life* life = pets ? pets->Find(id) : nullptr;
    if (life && session.room->world.DoesPlayerHaveRightToSetPet(&session.account->record)) {
        IPet& pet = pets->RecordOf(*life);
        if (deed({session, request, answer, *pets, *life, pet})) {
            pet.ValidateNeeds();
            return session.room->Tell(answer.Add(NetStrings::Success, true).Add(pet));
        }
    }
    session.Send(answer.Add(NetStrings::Success, false));
}

// --- A pet is made from a virtual one

void Create(Session& session, const BSONObject& request) {
    PlayerData& player = session.account->record;
    const auto virtualPet = BlockType(request["BlockType"].int32Value());
    const AIPetType kind = GetPetTypeByVirtualPetBlockType(virtualPet);
    const BlockType made = GetPetBlockTypeByPetType(kind);
    const InventoryRecord record =
        InventoryDataFactory::SpawnFromBSON(BSONObject(request[NetStrings::InventoryDataKey]));
    const auto* wanted = As<PetInventoryData>(record);
    Message answer("CeP");
    answer.Add("U", player.playerId).Add("BlockType", virtualPet);
    const auto refuse = [&](PickUpResult why) {
        session.Send(answer.Add(NetStrings::Success, false).Add(NetStrings::PickResult, why));
    };
    if (kind == AIPetType::None || !wanted || wanted->blockType != made ||
        !player.IsItemAvailable(InventoryKey(virtualPet)) ||
        WorldNameChecker::Validate(wanted->name) != NameValidity::Ok ||
        (wanted->gender != Gender::Male && wanted->gender != Gender::Female))
        return refuse(PickUpResult::NotAllowed);

    auto pet = std::make_shared<PetInventoryData>();
    pet->blockType = made;
    const std::int32_t colors[] = {wanted->baseColor,     wanted->section1Color, wanted->section2Color,
                                   wanted->section3Color, wanted->section4Color, wanted->section5Color};
    std::int32_t* const slots[] = {&pet->baseColor,     &pet->section1Color, &pet->section2Color,
                                   &pet->section3Color, &pet->section4Color, &pet->section5Color};
    for (int i = 0; i <= GetPetColorSectionsCount(kind); i++) {
        if (colors[i] < 0 || colors[i] >= colorCount) return refuse(PickUpResult::NotAllowed);
        *slots[i] = colors[i];
    }
    const PickUpResult fits = player.CanPlayerPick(InventoryKey(made), 1);
    const bool leavesItsSlot = fits == PickUpResult::NoSpace && player.GetCount(InventoryKey(virtualPet)) == 1;
    if (fits != PickUpResult::All && !leavesItsSlot) return refuse(fits);
    pet->name = wanted->name;
    pet->gender = wanted->gender;
    pet->ownerPlayerID = player.playerId;
    pet->dateOfBirthTicks = BrindleTime::Get().ticks;
    session.account->Remove(InventoryKey(virtualPet));
    session.account->Add(InventoryKey(made), 1, pet);
    session.Send(
        answer.Add(NetStrings::Success, true)
            .Add(NetStrings::CollectableData, CollectableData(made, 1, InventoryKey(made).itemType, pet).GetAsBSON()));
}

void ShowPets(Session& session, const BSONObject&) {
    if (session.room) session.room->Of<Pets>().ShowTo(session);
}

const Gifts ENTRY{{BlockType::VirtualPetDog, 1}, {BlockType::PetFoodDogBasic, 5}, {BlockType::PetMedicineBasic, 2}};
const Settable<IPet> ENTRY{};  // the server decides all about it
const RequestTable ENTRY{{"rAIp", ShowPets},
                         {"CeP", Create},
                         {"aipF", Answer<FeedIt>},
                         {"AiPh", Answer<HealIt>},
                         {"aIpc", Answer<CleanIt>},
                         {"aiPP", Answer<StrokeIt>},
                         {"aIPStr", Answer<BeginTraining>},
                         {"aIPetr", Answer<EndTraining>},
                         {"aIPtr", Answer<TrainIt>},
                         {"aIPlU", Answer<RaiseIt>},
                         {"aIPSA", Answer<SendIt>},
                         {"aIPcAp", Answer<TakeTreasure>},
                         {"aIPSf", Answer<FreezeIt>},
                         {"aIPetF", Answer<ThawIt>}};
}  // namespace
