#include "features/pets/PetScreens.h"

#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/popups/QueuedPopupUI.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/Figure.h"
#include "client/ui/widgets/Progressbar.h"
#include "features/pets/PetFigure.h"
#include "features/pets/PetPoses.h"
#include "features/pets/Pets.h"
#include "features/pets/WorldPet.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/config/text/ValueNames.h"
#include "model/data/PetConfigData.h"
#include "model/items/Locks.h"
#include "model/transport/BrindleTime.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"
#include "model/world/pets/PetNeeds.h"

void PetScreen::Open(Screen screen, int pet) {
    RootUI* root = ControllerHelper::rootUI;
    if (!root || !WorldPet::Find(pet)) return;
    petId = pet;
    root->Open(screen);
}

void Pets::OpenScreen(Screen screen, int pet) { PetScreen::Open(screen, pet); }

void PetScreen::AnswerCame(Screen screen, bool success) {
    const RootUI* root = ControllerHelper::rootUI;
    auto* open = root ? dynamic_cast<PetScreen*>(root->GetMenufromCache(screen)) : nullptr;
    if (open && open->GetTweenState() != MenuTweenState::Hidden) open->TakeAnswer(success);
}

WorldPet* PetScreen::Pet() const { return WorldPet::Find(petId); }
const IPet* PetScreen::Record() const {
    const WorldPet* pet = Pet();
    return pet ? pet->Record() : nullptr;
}

void PetScreen::Update() {
    PopupMenuUI::Update();
    const IPet* pet = Record();
    if (tweenState == MenuTweenState::Hidden) return;
    pet ? Refresh(*pet) : PopupRequests::Abandon(screen);
}

AIPetAnimationNames PetScreen::PoseOf(const IPet& pet) const {
    return pet.IsFrozen() ? AIPetAnimationNames::Freeze
           : pet.IsSick() ? AIPetAnimationNames::Stand_Sad2
                          : PetPoses::Resting(pet);
}

PetFigure& PetScreen::Show(std::string_view figure, const IPet& pet,
                           std::initializer_list<AIPetAnimationNames> poses) const {
    auto& shown = *FindComponent<Figure>(figure)->Stage()->GetOrAddComponent<PetFigure>();
    shown.Wear(pet);
    if (!std::ranges::equal(shown.Asked(), poses)) shown.Play(poses);
    return shown;
}

void PetScreen::ShowGender(const IPet& pet) const {
    FindComponent<Image>("Top/Stage/Gender")->sprite = UISpriteStorage::GetPetMiscSprite(
        pet.gender == Gender::Female ? PetMiscSprite::GenderFemale : PetMiscSprite::GenderMale);
}

void PetScreen::ShowLevel(const IPet& pet) {
    const int level = PetNeeds::LevelOf(pet);
    const double begin = PetConfigData::GetTotalExperienceAmountToLevel(level),
                 end = PetConfigData::GetTotalExperienceAmountToLevel(level + 1);
    const bool isTop = level >= PetConfigData::topLevel;
    SetLabel("Level/Number", std::to_string(level));
    FindComponent<Progressbar>("Level/Bar")
        ->SetProgress(isTop ? 1 : float((pet.experienceAmount - begin) / (end - begin)));
}

void PetScreen::Wait(const char* text) { LoadingScreenController::ShowLoading(Text(text), {.fullScreen = false}); }

Color ColorOfNeed(double need) {
    return need >= PetConfigData::statsAbove50   ? Color::FromBytes(110, 200, 90)
           : need >= PetConfigData::statsAbove25 ? Color::FromBytes(244, 160, 60)
                                                 : Color::FromBytes(226, 72, 72);
}
std::string FactLine(const char* key, const std::string& value) { return Text(key) + ": " + value + "\n"; }
std::string FactsOf(const IPet& pet) {
    const TimeSpan age = BrindleTime::Get() - DateTime::FromTicks(pet.dateOfBirthTicks);
    const World* world = SessionState::world;
    return FactLine("PET_RACE", TextManager::GetPetTypeName(PetNeeds::KindOf(pet))) +
           FactLine("AGE", TextManager::ParseTimespan(age, 1)) +
           FactLine("OWNER",
                    world && world->lockWorldDataHelper ? world->lockWorldDataHelper->playerWhoOwnsLockName : "");
}
