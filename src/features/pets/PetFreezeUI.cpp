// Freezing a pet for some days, in which it needs nothing; and the time left for a frozen one.
#include <numbers>

#include "client/ui/popups/Ask.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Image.h"
#include "features/pets/PetFigure.h"
#include "features/pets/PetScreens.h"
#include "features/pets/WorldPet.h"
#include "features/shop/Shop.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/data/PetConfigData.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/PetRequests.h"
#include "model/transport/BrindleTime.h"
#include "model/world/pets/PetNeeds.h"

using namespace PetConfigData;

namespace {
std::string InColor(const char* color, const std::string& text) { return fmt::format("<#{}>{}</color>", color, text); }
std::string Price(int days) { return TextManager::SeparateThousandsWithSpaces(GetFreezePrice(days)); }

class PetFreezeUI : public PetScreen {
    int days = 0;  // 0: none chosen yet

    void FindOwnComponents() override {
        OnPress("PositiveButton", &PetFreezeUI::AskToFreeze);
        OnPress("NegativeButton", &PetFreezeUI::Close);
        OnPress("Days/Amount", &PetFreezeUI::AskDays);
    }

    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        Choose(0);
        if (const IPet* pet = Record()) Refresh(*pet);
    }
    void Choose(int amount) {
        days = amount;
        SetLabel("Days/Amount/Text", TextManager::GetDaysText(days));
        FindComponent<Label>("Days/Amount/Text")->SetAlpha(days > 0 ? 1 : 0.5f);
        SetLabel("PositiveButton/PositiveText", Price(std::max(1, days)));
        FindComponent<Image>("PositiveButton")
            ->SetSprite(days > 0 ? "ui/buttons/AcceptButton" : "ui/buttons/InactiveButton");
        for (const char* arrow : {"Days/Left", "Days/Right"}) FindGameObject(arrow)->SetActive(days == 0);
    }

    void Refresh(const IPet& pet) override {
        Show("Pets/Now/Pet", pet, {PoseOf(pet)});
        Show("Pets/Frozen/Pet", pet, {AIPetAnimationNames::Freeze}).blinks = false;
        const float way = 12 + 12 * float(std::cos(Clock::time * 2 * std::numbers::pi));
        const Rectangle* amount = FindGameObject("Days/Amount")->rectangle;
        const float beside = amount->Width() / 2 + 30;
        FindGameObject("Days/Left")->rectangle->SetAnchoredPosition({-beside - way, 0});
        FindGameObject("Days/Right")->rectangle->SetAnchoredPosition({beside + way, 0});
    }

    void AskDays() {
        AskAmount({.least = minFreezeTimeInDays,
                   .most = maxFreezeTimeInDays,
                   .initial = std::max(minFreezeTimeInDays, days),
                   .topic = Text("PET_FREEZE_SHORT"),
                   .onYes = [this](int amount) { Choose(amount); },
                   .bodyFor =
                       [](int amount) { return Text("FREEZE_SLIDER_DESC_COST", {InColor("67BFEE", Price(amount))}); }});
    }

    void AskToFreeze() {
        const IPet* record = Record();
        if (!record || days < 1 || !Pet()->conduct.MayBeDisturbed() || PetNeeds::CanLevelUp(*record)) return;
        if (StaticPlayer::playerData->gems < GetFreezePrice(days)) return Shop::OfferMoreGems();
        Ask({.topic = Text("ARE_YOU_SURE"),
             .body = Text("FREEZE_PET_CONFIRM_PROMPT",
                          {InColor("67BFEE", Price(days)), InColor("bcf910", std::to_string(days)),
                           InColor("bcf910", record->name)}),
             .yes = Text("BUTTON_FREEZE"),
             .pays = true,
             .onYes =
                 [this, wanted = days] {
                     Wait("LOADING_FREEZING");
                     OutgoingMessages::SendPetStartFreezeMessage(petId, wanted);
                     Close();
                 },
             .analyticsKey = "ARE_YOU_SURE"});
    }
};
const ScreenMaker<PetFreezeUI> ENTRY{Screen::PetFreezeUI};

class PetUnfreezeUI : public PetScreen {
    void FindOwnComponents() override {
        OnPress("PositiveButton", &PetUnfreezeUI::AskToThaw);
        OnPress("NegativeButton", &PetUnfreezeUI::Close);
    }
    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        const IPet* pet = Record();
        if (!pet) return;
        SetLabel("HeaderText", pet->name);
        ShowGender(*pet);
        SetLabel("Top/Facts", FactsOf(*pet) + "\n" + Text("PET_FROZEN_STATS"));
        SetLabel("Level/Title", Text("PET_CARE_POINTS") + " (" + Text("FROZEN") + ")");
        ShowLevel(*pet);
        Refresh(*pet);
    }
    // Closes when the pet thaws.
    void Refresh(const IPet& pet) override {
        const TimeSpan left = DateTime::FromTicks(pet.freezeEndDateTimeTicks) - BrindleTime::Get();
        if (!pet.IsFrozen() || left.ticks < 1) return Close();
        Show("Top/Stage/Pet", pet, {AIPetAnimationNames::Freeze}).blinks = false;
        SetLabel("Left", Text("PET_FROZEN_FOR") + " " + TextManager::ParseTimespan(left));
    }
    void AskToThaw() {
        Ask({.topic = Text("ARE_YOU_SURE"),
             .body = Text("PET_UNFREEZE_CONFIRMATION"),
             .yes = Text("BUTTON_UNFREEZE"),
             .destroys = true,
             .onYes =
                 [this] {
                     Wait("PLEASE_WAIT");
                     OutgoingMessages::SendPetEndFreezeMessage(petId);
                     Close();
                 },
             .analyticsKey = "ARE_YOU_SURE"});
    }
};
const ScreenMaker<PetUnfreezeUI> ENTRY{Screen::PetUnfreezeUI};
}  // namespace
