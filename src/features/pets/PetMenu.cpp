#include "features/pets/PetMenu.h"

#include <numbers>

#include "client/avatar/LocalAvatar.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/hud/NotificationController.h"
#include "client/ui/inventory/BeltControl.h"
#include "client/ui/popups/ShowOverUI.h"
#include "client/ui/sprites/ItemPictures.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/Figure.h"
#include "client/ui/widgets/Progressbar.h"
#include "client/ui/widgets/Turning.h"
#include "client/world/WorldController.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Layouts.h"
#include "features/chat/Chat.h"
#include "features/help/Help.h"
#include "features/pets/PetFigure.h"
#include "features/pets/PetPoses.h"
#include "features/pets/PetScreens.h"
#include "features/pets/Pets.h"
#include "features/pets/WorldPet.h"
#include "features/shop/Shop.h"
#include "model/config/Avatar.h"
#include "model/config/rules/Faces.h"
#include "model/config/text/TextManager.h"
#include "model/data/PetConfigData.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/PetRequests.h"
#include "model/transport/BrindleTime.h"
#include "model/world/pets/PetNeeds.h"

using namespace PetConfigData;

namespace {
constexpr float longestWait = 10;           // seconds for an answer
auto toolBefore = BeltToolSelection::Fist;  // or the wrench: either opens the menu

struct RoleLook {
    const char* name;
    std::optional<PetMiscSprite> pictureWhenOn;
    std::optional<PetNeed> bar;
};
// Indexed by PetMenu::Role. IsOn tells which ones are on.
const RoleLook looks[] = {
    {},
    {"PET_CURE", PetMiscSprite::HealthRed},
    {"PET_PET", PetMiscSprite::PetPetActive},
    {nullptr, {}, PetNeed::Hygiene},
    {nullptr, {}, PetNeed::Hunger},
    {nullptr, PetMiscSprite::TrainActive, PetNeed::Obedience},
    {"ADVENTURE", PetMiscSprite::AdventureReady},
    {"BUTTON_FREEZE", PetMiscSprite::Unfreeze},
    {"INFO", PetMiscSprite::InfoLevelUp},
    {"MENU_TITLE_HELP"},
};

bool IsOn(PetMenu::Role role, const IPet& pet) {
    switch (role) {
        case PetMenu::Health: return pet.IsSick();
        case PetMenu::Pet: return PetNeeds::DoesStrokingHelp(pet, BrindleTime::Get());
        case PetMenu::Train: return PetNeeds::DoesTrainingHelp(pet, BrindleTime::Get());
        case PetMenu::Adventure: return pet.isAtAdventure || PetNeeds::CanClaimPrize(pet);
        case PetMenu::Freeze: return pet.IsFrozen();
        case PetMenu::Info: return PetNeeds::CanLevelUp(pet);
        default: return false;
    }
}
const char* NameOf(PetMenu::Role role, const IPet& pet) {
    const bool isOn = IsOn(role, pet);
    return isOn && role == PetMenu::Freeze ? "BUTTON_UNFREEZE"
           : isOn && role == PetMenu::Info ? "LEVEL_UP"
                                           : looks[role].name;
}
void ShowBar(Node* bar, double need) {
    auto* progress = bar->GetComponent<Progressbar>();
    progress->SetProgress(float(need / 100));
    if (progress->barImage) progress->barImage->color = ColorOfNeed(need);
}

// The pose that represents a command on its button.
AIPetAnimationNames PoseOf(AIPetTrainingType command) {
    using enum AIPetAnimationNames;
    constexpr AIPetAnimationNames poses[] = {Stand_Neutral, Sit_Neutral, Stand_Neutral, Walk_Neutral,
                                             Jump,          LieDown,     Stand_Talk};
    return poses[std::size_t(command) % std::size(poses)];
}

const char* SpokenCommand(AIPetType kind, AIPetTrainingType command) {
    constexpr const char* keys[] = {"",
                                    "PET_CHAT_COMMAND_SIT",
                                    "PET_CHAT_COMMAND_STAND",
                                    "PET_CHAT_COMMAND_COME",
                                    "PET_CHAT_COMMAND_JUMP",
                                    "PET_CHAT_COMMAND_DOWN",
                                    "PET_CHAT_COMMAND_TALK"};
    if (command == AIPetTrainingType::Talk && kind == AIPetType::Dog) return "PET_CHAT_COMMAND_DOG_TALK";
    if (command == AIPetTrainingType::Talk && kind == AIPetType::Cat) return "PET_CHAT_COMMAND_CAT_TALK";
    return keys[std::size_t(command)];
}

ChatControl* Drawer() {
    const GameplayUI* hud = ControllerHelper::gameplayUI;
    return hud ? hud->chatControl.Get() : nullptr;
}

// --- The avatar shows at once what the answer will bring.

void Gesture(AnimationNames gesture) {
    Player* avatar = LocalAvatar();
    const PlayerData* own = StaticPlayer::playerData;
    if (!avatar || !own) return;
    avatar->PlayMainAnimation(ConfigData::resetAnimationBeforeIdle);  // or the same gesture wouldn't start again
    if (own->playerCostumeType != PlayerCostumeType::None)
        return avatar->DoBodyExpression(ConfigData::GetPlayerCostumeBodyExpressionAnimation(own->playerCostumeType));
    avatar->PlayMainAnimation(gesture);
}
void Throw(BlockType item, Vector2 target) {
    if (Player* avatar = LocalAvatar()) avatar->ThrowItem(item, SelectedTool::SetBlockLayer, target);
}
}  // namespace

// --- Opening and closing

PetMenu* PetMenu::Current() {
    const ChatControl* chat = Drawer();
    const Node* strip = chat && chat->IsEnabled() ? chat->GetStrip() : nullptr;
    const Node* menu = strip ? strip->Find("PetMenu") : nullptr;
    auto* found = menu ? menu->GetComponent<PetMenu>() : nullptr;
    return found && found->petId >= 0 ? found : nullptr;
}

void PetMenu::Open(int petId) {
    ChatControl* chat = Drawer();
    if (!chat || !WorldPet::Find(petId)) return;
    Node* strip = chat->GetStrip();
    if (!strip->Find("PetMenu")) Layouts::Load("PetMenu", strip);
    auto* menu = strip->Find("PetMenu")->GetOrAddComponent<PetMenu>();
    // With a tool in hand, taps would also hit what is below the pet. Deselecting it closes another pet's menu.
    const WorldController* controller = ControllerHelper::worldController;
    const SelectedTool tool = controller ? controller->selectedTool : SelectedTool::None;
    if (ControllerHelper::beltControl) ControllerHelper::beltControl->DeselectAllTools();
    if (tool != SelectedTool::None)
        toolBefore = tool == SelectedTool::ToolWrench ? BeltToolSelection::Wrench : BeltToolSelection::Fist;
    if (!chat->LendStrip(menu->node, [menu = Ref<PetMenu>(menu)] {
            if (menu) menu->Forget();
        }))
        return;
    menu->petId = petId;
    menu->Show(WorldPet::Find(petId)->conduct.behavior == AIPetBehaviorType::Train ? List::Training : List::Main);
}

// When the window's size changes, the whole HUD is recreated, and the pet reopens its menu. If the world has ended,
// there is no pet to do so.
Routine PetMenu::OpenAgain(int petId) {
    co_await Wait::NextFrame();
    Open(petId);
}
void PetMenu::OnDestroy() {
    if (WorldPet* pet = petId >= 0 ? WorldPet::Find(petId) : nullptr) pet->StartRoutine(OpenAgain(petId));
}

void PetMenu::Close() {
    if (ChatControl* chat = Current() ? Drawer() : nullptr) chat->EndGuest();
}
void Pets::CloseMenu() { PetMenu::Close(); }

// Selecting the tool asks to close the menu again, but by then it is closed.
void PetMenu::Forget() {
    EndTraining();
    petId = -1;
    waited = -1;
    const WorldController* controller = ControllerHelper::worldController;
    if (controller && controller->selectedTool == SelectedTool::None && ControllerHelper::beltControl)
        ControllerHelper::beltControl->SelectBeltTool(toolBefore);
}

// Even if the training hasn't begun yet: nothing else would end it, and a pet in training can't be opened.
void PetMenu::EndTraining() const {
    const WorldPet* pet = WorldPet::Find(petId);
    const bool isBeginning = list == List::Training && waited >= 0;
    if (pet && (isBeginning || pet->conduct.behavior == AIPetBehaviorType::Train))
        OutgoingMessages::SendPetEndTrainMessage(petId);
}

// --- What it offers

const std::vector<PetMenu::Entry>& PetMenu::EntriesNow(const IPet& pet) {
    const PlayerData* own = StaticPlayer::playerData;
    const AIPetType kind = PetNeeds::KindOf(pet);
    std::vector<Entry>& found = offered;
    found.clear();
    const auto offer = [&](std::span<const BlockType> items, Role first) {
        found.push_back({.role = first, .isFirst = true});
        for (const BlockType item : items)
            if (const int amount = own ? own->GetCount(InventoryKey(item)) : 0; amount > 0)
                found.push_back({.role = Item, .item = item, .amount = amount});
        if (found.size() == 1 && !items.empty()) found.push_back({.role = Item});  // a button to the shop
    };
    switch (list) {
        case List::Food: offer(GetPetFoods(kind), Feed); break;
        case List::Medicine: offer(medicines, Health); break;
        case List::Training:
            found.push_back({.role = Train, .isFirst = true});
            for (int i = 1; i < int(AIPetTrainingType::END_OF_ENUM); i++)
                if (PetUnderstandTrainingCommand(kind, AIPetTrainingType(i)))
                    found.push_back({.command = AIPetTrainingType(i)});
            break;
        case List::Main:
            found.push_back({.isFirst = true});
            for (int role = Health; role <= Help; role++)
                if (role != Health || pet.IsSick())
                    found.push_back({.role = Role(role), .name = NameOf(Role(role), pet)});
            break;
    }
    return found;
}

void PetMenu::Show(List wanted) {
    list = wanted;
    entries.clear();
    Update();
}

void PetMenu::Fill() {
    entries = offered;
    const bool isMain = list == List::Main;
    BaseMenuUI::FindGameObject(node, "Bars")->SetActive(isMain);
    Rectangle* row = BaseMenuUI::FindGameObject(node, "List")->rectangle;
    const float left = isMain ? 374 : 146, right = 16;
    row->SetSize({node->rectangle->Width() - left - right, row->Height()});
    row->SetAnchoredPosition({(left - right) / 2, row->AnchoredPosition().y});

    const auto fill = [this](Node& button, const Entry& entry) {
        const bool isShop = entry.role == Item && entry.item == BlockType::None;
        Image* icon = BaseMenuUI::FindComponent<Image>(&button, "Icon");
        icon->shift = {};
        const bool isAlive = entry.role == None;
        icon->node->SetActive(!isAlive);
        if (isShop) icon->sprite = UISpriteStorage::Find("menu", "Shop");
        if (entry.item != BlockType::None) ItemPictures::Set(icon, InventoryKey(entry.item));
        Node* figure = BaseMenuUI::FindGameObject(&button, "Pet");
        figure->SetActive(isAlive);
        BaseMenuUI::FindGameObject(&button, "Corner")->SetActive(entry.isFirst);
        BaseMenuUI::FindGameObject(&button, "Bar")->SetActive(entry.role <= Help && looks[entry.role].bar);
        BaseMenuUI::FindComponent<Label>(&button, "Name")
            ->SetText(isShop       ? Text(list == List::Food ? "PET_BUY_FOOD" : "PET_BUY_MEDICINE")
                      : entry.name ? Text(entry.name)
                                   : "");
        BaseMenuUI::FindComponent<Label>(&button, "Amount")
            ->SetText(entry.amount > 0 ? std::to_string(entry.amount) : "");
        Rows::OnPress(button, "", [this, entry] { Press(entry); });
    };
    fill(*BaseMenuUI::FindGameObject(node, "First"), entries.front());
    Rows::Of(BaseMenuUI::FindGameObject(node, "List/Button")).Show(int(entries.size()) - 1, [&](Node& button, int i) {
        fill(button, entries[std::size_t(i + 1)]);
    });
    for (const char* bar : {"Happiness", "Health"})
        Rows::OnPress(*node, std::string("Bars/") + bar, [this, bar] {
            const WorldPet* pet = WorldPet::Find(petId);
            const IPet* record = pet ? pet->Record() : nullptr;
            if (!record) return;
            const double need = bar == std::string_view("Health") ? record->health : record->happiness;
            ShowOverUI::Show(Bar(bar)->Position().XY(), {}, "", fmt::format("{} / 100", int(need)));
        });
}

// --- Every frame

void PetMenu::Update() {
    if (petId < 0) return;
    const WorldPet* pet = WorldPet::Find(petId);
    const IPet* record = pet ? pet->Record() : nullptr;
    if (!record) return Close();
    if (waited >= 0 && (waited += Clock::unscaledDeltaTime) > longestWait) waited = -1;
    // Somebody else has ended the training, or it never began.
    const bool isTraining = pet->conduct.behavior == AIPetBehaviorType::Train;
    if (list == List::Training && !isTraining && waited < 0) list = List::Main;
    if (EntriesNow(*record) != entries) Fill();

    Refresh(*BaseMenuUI::FindGameObject(node, "First"), entries.front(), *pet, *record);
    const Rows& rows = Rows::Of(BaseMenuUI::FindGameObject(node, "List/Button"));
    for (int i = 0; i + 1 < int(entries.size()); i++) Refresh(*rows[i], entries[std::size_t(i + 1)], *pet, *record);
    if (list != List::Main) return;
    ShowBar(Bar("Happiness"), record->happiness);
    ShowBar(Bar("Health"), record->health);
}

void PetMenu::Refresh(Node& button, const Entry& entry, const WorldPet& pet, const IPet& record) {
    const bool isBusy = IsBusy(entry, pet, record), waits = waited >= 0 && entry.role == awaited && entry.role != None;
    const float alpha = isBusy && !entry.isFirst ? 0.5f : 1;
    button.GetComponent<Image>()->SetAlpha(alpha);
    BaseMenuUI::FindGameObject(&button, "Ring")->SetActive(waits);
    Image* icon = BaseMenuUI::FindComponent<Image>(&button, "Icon");
    icon->SetAlpha(waits ? 0.3f : alpha);
    if (entry.role > None && entry.role <= Help) {
        const RoleLook& look = looks[entry.role];
        const bool isOn = IsOn(entry.role, record);
        icon->sprite = isOn && look.pictureWhenOn ? UISpriteStorage::GetPetMiscSprite(*look.pictureWhenOn)
                                                  : UISpriteStorage::GetPetScrollMainIcon(entry.role);
        if (look.bar) ShowBar(BaseMenuUI::FindGameObject(&button, "Bar"), PetNeeds::ValueOf(record, *look.bar));
        const float beat =
            entry.role == Health && isOn ? 0.25f * float(std::abs(std::sin(Clock::time * std::numbers::pi / 2))) : 0;
        icon->node->SetLocalScale({1 + beat, 1 + beat});
    }
    if (entry.role != None) return;
    auto* figure = BaseMenuUI::FindComponent<Figure>(&button, "Pet");
    figure->color.a = alpha;
    auto* living = figure->Stage()->GetOrAddComponent<PetFigure>();
    living->Wear(record);
    living->coat.size = 0;  // there is only room for a small one
    const AIPetAnimationNames pose = entry.isFirst
                                         ? record.IsFrozen() ? AIPetAnimationNames::Freeze : PetPoses::Resting(record)
                                         : PoseOf(entry.command);
    if (living->Shown() != pose) living->Play({pose});
}

bool PetMenu::IsBusy(const Entry& entry, const WorldPet& pet, const IPet& record) const {
    if (waited >= 0) return true;
    if (list == List::Training)
        return pet.conduct.behavior != AIPetBehaviorType::Train ||
               (!entry.isFirst && (pet.conduct.command != AIPetTrainingType::None || pet.conduct.IsMoving()));
    if (entry.isFirst || entry.role == Help) return false;
    if (record.IsFrozen()) return entry.role != Info && entry.role != Freeze;
    if (PetNeeds::CanLevelUp(record)) return entry.role != Info || !pet.conduct.MayBeDisturbed();
    if (record.isAtAdventure || PetNeeds::CanClaimPrize(record)) return entry.role != Info && entry.role != Adventure;
    return !pet.conduct.MayBeDisturbed();
}

Node* PetMenu::Bar(const char* name) const { return BaseMenuUI::FindGameObject(node, std::string("Bars/") + name); }
Node* PetMenu::PieceFor(Role role) const {
    const Rows& rows = Rows::Of(BaseMenuUI::FindGameObject(node, "List/Button"));
    for (std::size_t i = 0; i < entries.size(); i++)
        if (entries[i].role == role) return i == 0 ? BaseMenuUI::FindGameObject(node, "First") : rows[int(i) - 1];
    return nullptr;
}

// --- Pressed

void PetMenu::Ask(Role role) {
    awaited = role;
    waited = 0;
}

void PetMenu::Press(const Entry& entry) {
    const WorldPet* pet = WorldPet::Find(petId);
    const IPet* record = pet ? pet->Record() : nullptr;
    if (!record) return;
    if (IsBusy(entry, *pet, *record)) {
        const bool mustRise = list == List::Main && waited < 0 && !record->IsFrozen() && PetNeeds::CanLevelUp(*record);
        NotificationController* notifications = ControllerHelper::notificationController;
        if (mustRise && entry.role != Info && notifications)
            notifications->MakeUINotification(NotificationType::Custom, PieceFor(entry.role),
                                              {Text("PET_LEVEL_UP_FIRST")}, NotificationColor::Red, 0.5f);
        return;
    }
    if (list == List::Main) return PressMain(entry);
    if (entry.isFirst) {
        if (list == List::Training) {
            OutgoingMessages::SendPetEndTrainMessage(petId);
            Ask(Train);
        }
        return Show(List::Main);
    }
    if (entry.command != AIPetTrainingType::None) {
        const std::string words = Text(SpokenCommand(pet->conduct.kind, entry.command), {record->name});
        ChatUI::SubmitPetCommandChatMessage(petId, words);
        Gesture(AnimationNames::PetsTrain);
        OutgoingMessages::SendPetTrainMessage(petId, entry.command);
        return Ask(Train);
    }
    const bool isFood = list == List::Food;
    if (entry.item == BlockType::None) return OpenShop(isFood);
    const InventoryKey key(entry.item);
    if (!isFood && !record->IsSick()) {
        if (NotificationController* notifications = ControllerHelper::notificationController)
            notifications->MakeUINotification(NotificationType::PetNotSick, PieceFor(Item), {}, NotificationColor::Red,
                                              0.5f);
        return;
    }
    Throw(entry.item, pet->Center());
    isFood ? OutgoingMessages::SendPetFeedMessage(petId, key) : OutgoingMessages::SendPetHealMessage(petId, key);
    Ask(isFood ? Feed : Health);
    Show(List::Main);
}

void PetMenu::PressMain(const Entry& entry) {
    switch (entry.role) {
        case None: return Close();
        case Health: return Show(List::Medicine);
        case Feed: return Show(List::Food);
        case Pet:
            Gesture(AnimationNames::PetsPet);
            OutgoingMessages::SendPetPetMessage(petId);
            return Ask(Pet);
        case Clean:
            Gesture(AnimationNames::PetsClean);
            OutgoingMessages::SendPetCleanMessage(petId);
            return Ask(Clean);
        case Train:
            OutgoingMessages::SendPetStartTrainMessage(petId);
            Ask(Train);
            return Show(List::Training);
        case Adventure: return PetScreen::Open(Screen::PetAdventureUI, petId);
        case Freeze: {
            const IPet* record = WorldPet::Find(petId)->Record();
            return PetScreen::Open(record->IsFrozen() ? Screen::PetUnfreezeUI : Screen::PetFreezeUI, petId);
        }
        case Info: return PetScreen::Open(Screen::PetInfoUI, petId);
        case Help: return HelpPopupUI::Show("Pets");
        case Item: return;
    }
}

void PetMenu::OpenShop(bool forFood) { Shop::Open("Pets", forFood ? "PetFoodDogBasic" : "PetMedicineBasic"); }
