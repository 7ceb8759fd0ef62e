// A virtual pet becomes a real one: with a name, and in its owner's colours.
#include "base/Random.h"
#include "base/Text.h"
#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/hud/NotificationController.h"
#include "client/ui/inventory/ItemUse.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/widgets/Figure.h"
#include "engine/scene/Clock.h"
#include "engine/ui/InputField.h"
#include "features/pets/PetFigure.h"
#include "features/pets/PetPoses.h"
#include "model/config/text/NameValidity.h"
#include "model/config/text/TextManager.h"
#include "model/config/text/ValueNames.h"
#include "model/data/PetConfigData.h"
#include "model/player/InventoryRecords.h"
#include "model/player/PickUpNotices.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/PetRequests.h"

using namespace PetConfigData;

namespace {
class PetCreateUI : public PopupMenuUI {
public:
    static inline BlockType virtualPet = BlockType::None;

private:
    AIPetType kind = AIPetType::Dog;
    std::string name;
    Gender gender = Gender::Male;
    std::array<int, 6> colors{};

    int Slots() const { return GetPetColorSectionsCount(kind) + 1; }
    void FindOwnComponents() override {
        OnPress("PositiveButton", &PetCreateUI::AskToMake);
        OnPress("NegativeButton", &PetCreateUI::Close);
        OnPress("Top/Random", [this] {
            for (int i = 0; i < Slots(); i++) colors[std::size_t(i)] = Random::Range(0, menuColorCount);
            ShowColors();
        });
        OnPress("Top/Gender", [this] {
            gender = gender == Gender::Female ? Gender::Male : Gender::Female;
            ShowGender();
        });
        auto* field = FindComponent<InputField>("Top/Name");
        field->longest = WorldNameChecker::maxWorldNameLength;
        field->ended.Add(this, [this](const std::string& typed) { CheckName(typed); });
    }

    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        kind = GetPetTypeByVirtualPetBlockType(virtualPet);
        name.clear();
        gender = Random::Value() < 0.5f ? Gender::Male : Gender::Female;
        colors = {};
        FindComponent<InputField>("Top/Name")->SetText("", false);
        ShowGender();
        ShowColors();
        ShowWhetherReady();
    }
    void ShowGender() { SetLabel("Top/Gender/Text", TextManager::GetPetGenderText(kind, gender)); }
    void ShowWhetherReady() {
        FindComponent<Image>("PositiveButton")
            ->SetSprite(name.empty() ? "ui/buttons/InactiveButton" : "ui/buttons/AcceptButton");
    }

    void Paint(PetState& pet) const {
        std::int32_t* const slots[] = {&pet.baseColor,     &pet.section1Color, &pet.section2Color,
                                       &pet.section3Color, &pet.section4Color, &pet.section5Color};
        for (std::size_t i = 0; i < colors.size(); i++) *slots[i] = colors[i];
    }
    void ShowColors() {
        PetState pet;
        Paint(pet);
        auto* figure = FindComponent<Figure>("Top/Stage/Pet")->Stage()->GetOrAddComponent<PetFigure>();
        const bool isNew = figure->coat.kind != kind || figure->Asked().empty();
        figure->coat = PetLooks::CoatOf(kind, pet);
        if (isNew) figure->Play({PetPoses::Newborn(kind)});

        RowsOf("Colors/Names/Row").Show(Slots(), [this](Node& row, int i) {
            row.GetComponent<Label>()->SetText(TextManager::GetPetColorSpotName(kind, i));
        });
        RowsOf("Colors/All/Color").Show(Slots() * colorCount, [this](Node& swatch, int i) {
            const auto slot = std::size_t(i / colorCount);
            const int color = i % colorCount;
            PetState sample;
            sample.baseColor = color;
            FindComponent<Image>(&swatch, "Tone")->color = PetLooks::CoatOf(kind, sample).paint[0];
            FindGameObject(&swatch, "Chosen")->SetActive(colors[slot] == color);
            Rows::OnPress(swatch, "", [this, slot, color] {
                colors[slot] = color;
                ShowColors();
            });
        });
    }

    // An arrow points at the name while there is none.
    void Update() override {
        PopupMenuUI::Update();
        Node* arrow = FindGameObject("Top/Name/Arrow");
        arrow->SetActive(name.empty() && !FindComponent<InputField>("Top/Name")->HasKeyboard());
        arrow->rectangle->SetAnchoredPosition({60 + 12 * float(std::sin(Clock::time * 6)), 0});
    }

    void CheckName(const std::string& typed) {
        const std::string wanted(Trim(typed));
        const bool isValid = WorldNameChecker::Validate(wanted) == NameValidity::Ok;
        name = isValid ? wanted : "";
        auto* field = FindComponent<InputField>("Top/Name");
        if (!isValid && !wanted.empty()) {
            field->SetText("", false);
            if (NotificationController* notifications = ControllerHelper::notificationController)
                notifications->MakeUINotification(NotificationType::InvalidName, field->node);
        }
        ShowWhetherReady();
    }

    void AskToMake() {
        CheckName(FindComponent<InputField>("Top/Name")->Text());
        if (name.empty()) return;
        Ask({.topic = Text("ARE_YOU_SURE"),
             .body = Text("PET_CREATE_CONFIRM_PROMPT", {name, TextManager::GetPetGenderText(kind, gender)}),
             .yes = Text("CONFIRM"),
             .pays = true,
             .mode = PopupMode::OkAndCancelAndClose,
             .onYes = [this] { Make(); },
             .look = Question::Look::WithClose,
             .analyticsKey = "ARE_YOU_SURE"});
    }
    void Make() {
        auto pet = std::make_shared<PetInventoryData>();
        pet->blockType = GetPetBlockTypeByPetType(kind);
        pet->name = name;
        pet->gender = gender;
        Paint(*pet);
        LoadingScreenController::ShowLoading("", {.fullScreen = false});
        OutgoingMessages::SendCreatePetMessage(virtualPet, pet);
        Close();
    }
};
const ScreenMaker<PetCreateUI> ENTRY{Screen::PetCreateUI};

bool IsVirtualPet(BlockType type) { return GetPetTypeByVirtualPetBlockType(type) != AIPetType::None; }
// The pet needs a free slot, or that of the last virtual pet. Players can have one pet of each kind.
std::optional<NotificationType> WhyNotMade(BlockType type) {
    const PlayerData& own = *StaticPlayer::playerData;
    const InventoryKey made(GetPetBlockTypeByPetType(GetPetTypeByVirtualPetBlockType(type)));
    const PickUpResult fits = own.CanPlayerPick(made, 1);
    const bool leavesSlot = fits == PickUpResult::NoSpace && own.GetCount(InventoryKey(type)) == 1;
    return leavesSlot ? std::nullopt : NoticeOf(fits);
}
void OpenCreation(BlockType type) {
    PetCreateUI::virtualPet = type;
    if (ControllerHelper::rootUI) ControllerHelper::rootUI->Open(Screen::PetCreateUI);
}
const ItemUse ENTRY{.fits = IsVirtualPet, .refuse = WhyNotMade, .act = OpenCreation, .asksFirst = false};
}  // namespace
