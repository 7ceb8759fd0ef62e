// Everything about a pet: its facts, its needs and how they change per hour, and its next level. Visitors see a short
// list.
#include <numbers>

#include "client/audio/AudioManager.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/popups/ShowOverUI.h"
#include "client/ui/widgets/Progressbar.h"
#include "client/ui/widgets/ScreenParticles.h"
#include "engine/scene/Clock.h"
#include "features/pets/PetFigure.h"
#include "features/pets/PetPoses.h"
#include "features/pets/PetScreens.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/config/text/ValueNames.h"
#include "model/data/PetConfigData.h"
#include "model/requests/PetRequests.h"
#include "model/world/pets/PetNeeds.h"

using namespace PetConfigData;

namespace {
std::string Span(std::int64_t ticks) { return TextManager::ParseTimespan(TimeSpan{ticks}); }

// Rounded to halves, as " (+2.5 / hour)".
std::string PerHour(const IPet& pet, PetNeed need) {
    const double rate = PetNeeds::PerHour(pet, need), rounded = std::round(2 * rate) / 2;
    return fmt::format(" ({}{:g} / {})", rate >= 0 ? "+" : "", rounded == 0 ? 0 : rounded, ToLower(Text("HOUR")));
}

struct Line {
    PetNeed need;
    const char* key;
};
constexpr Line needs[] = {{PetNeed::Happiness, "PET_STAT_HAPPINESS"},
                          {PetNeed::Obedience, "PET_STAT_OBEDIENCE"},
                          {PetNeed::Health, "PET_STAT_HEALTH"},
                          {PetNeed::Hunger, "PET_STAT_HUNGER"},
                          {PetNeed::Hygiene, "PET_STAT_HYGIENE"}};

class PetInfoUI : public PetScreen {
    float celebrates = 0;  // seconds left
    double untilTexts = 0;
    Tween shrinking, growing;  // the button for the next level, and the facts about the new one

    void FindOwnComponents() override {
        OnPress("PositiveButton", [this] {
            if (const IPet* pet = Record(); !pet || !PetNeeds::CanLevelUp(*pet)) return;
            OutgoingMessages::SendPetLevelUpMessage(petId);
            Wait();
        });
        OnPress("NegativeButton", &PetInfoUI::Close);
    }

    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        celebrates = 0;
        untilTexts = 0;
        const IPet* pet = Record();
        if (!pet) return;
        FindComponent<Label>("HeaderText")->SetText(pet->name);
        ShowGender(*pet);
        RowsOf("Top/Needs/Row").Show(int(std::size(needs)), [this](Node& row, int i) {
            Rows::OnPress(row, "", [this, &row, i] {
                const IPet* shown = Record();
                if (shown)
                    ShowOverUI::Show(row.Position().XY(), {}, "",
                                     fmt::format("{} / 100", int(PetNeeds::ValueOf(*shown, needs[i].need))));
            });
        });
        Refresh(*pet);
    }

    void Refresh(const IPet& pet) override {
        const float wave = float(std::abs(std::sin(Clock::time * std::numbers::pi / 2))),
                    beat = pet.IsSick() ? 0.25f * wave : 0;
        FindGameObject("Top/Stage/Status/Text")->SetLocalScale({1 + beat, 1 + beat});
        FindGameObject("Glow")->rectangle->alpha = wave;
        celebrates -= Clock::unscaledDeltaTime;
        if (celebrates <= 0) Show("Top/Stage/Pet", pet, {PoseOf(pet)});
        const Rows& rows = RowsOf("Top/Needs/Row");
        for (int i = 0; i < rows.Count(); i++) {
            const double value = PetNeeds::ValueOf(pet, needs[i].need);
            auto* bar = FindComponent<Progressbar>(rows[i], "Bar");
            bar->SetProgress(float(value / 100));
            if (bar->barImage) bar->barImage->color = ColorOfNeed(value);
        }
        // Texts change with the minute.
        untilTexts -= Clock::unscaledDeltaTime;
        if (untilTexts > 0) return;
        untilTexts = 0.5;
        ShowTexts(pet);
    }

    void ShowTexts(const IPet& pet) {
        SetLabel("Top/Facts", FactsOf(pet) + FactLine("PET_ADVENTURE_TIME", Span(pet.totalAdventureDateTimeTicks)) +
                                  Text("PET_TREASURE_FOUND") + " " +
                                  TextManager::SeparateThousandsWithSpaces(pet.totalAdventurePrizesCount) +
                                  (pet.IsSick() ? "\n\n" + Text("PET_CURE_MEDICINE_TOOLTIP") : ""));
        SetLabel("Top/Stage/Status/Text", Text(pet.IsSick() ? "STATUS_SICK" : "STATUS_HEALTHY"));
        FindComponent<Image>("Top/Stage/Status")
            ->SetSprite(pet.IsSick() ? "ui/buttons/NegativeButtonFloat" : "ui/buttons/AcceptButton");
        const Rows& rows = RowsOf("Top/Needs/Row");
        for (int i = 0; i < rows.Count(); i++)
            FindComponent<Label>(rows[i], "Name")->SetText(Text(needs[i].key) + PerHour(pet, needs[i].need));

        const int level = PetNeeds::LevelOf(pet);
        const bool isTop = level >= topLevel, canRise = PetNeeds::CanLevelUp(pet);
        const double begin = GetTotalExperienceAmountToLevel(level),
                     span = GetTotalExperienceAmountToLevel(level + 1) - begin,
                     have = canRise ? span : pet.experienceAmount - begin;  // it stays just below the next level
        ShowLevel(pet);
        SetLabel("Level/Title", isTop     ? Text("MAX_LEVEL")
                                : canRise ? Text("PET_CARE_POINTS")
                                          : Text("PET_CARE_POINTS") + PerHour(pet, PetNeed::Experience));
        SetLabel("Level/Bar/Text", isTop ? ""
                                         : TextManager::SeparateThousandsWithSpaces(int(have)) + " / " +
                                               TextManager::SeparateThousandsWithSpaces(int(span)));
        FindGameObject("Glow")->SetActive(canRise);
        if (!shrinking.IsRunning()) OfferButtons(canRise);
    }

    void TakeAnswer(bool success) override {
        const IPet* pet = Record();
        if (!success || !pet) return Close();
        shrinking.FinishNow();
        growing.FinishNow();
        constexpr Vector2 hidden{globalHiddenScale, globalHiddenScale};
        Node* button = FindGameObject("PositiveButton");
        shrinking = Tweens::Scale(button, hidden, 0.3f).With(Ease::CircOut).WhenDone(this, [this, button] {
            button->SetLocalScale({1, 1});
            untilTexts = 0;
        });
        ShowTexts(*pet);
        Node *title = FindGameObject("Level/Title"), *bar = FindGameObject("Level/Bar");
        for (Node* piece : {title, bar}) piece->SetLocalScale(hidden);
        Tweens::Scale(title, {1, 1}, 0.3f);
        growing = Tweens::Scale(bar, {1, 1}, 0.15f).Delay(0.3f).WhenDone(this, [this] { Celebrate(); });
        Tweens::Scale(FindGameObject("Level/Number"), {2, 2}, 0.3f).Delay(0.5f).With(Ease::ExpoOut).PingPong();
    }
    void Celebrate() {
        const IPet* pet = Record();
        if (!pet || tweenState != MenuTweenState::Visible) return;
        constexpr float jumpSeconds = 2;
        celebrates = jumpSeconds;
        Show("Top/Stage/Pet", *pet, {AIPetAnimationNames::Jump, AIPetAnimationNames::Jump, PetPoses::Resting(*pet)});
        AudioManager::Play(SoundType::ClaimPrizeShow);
        ScreenParticles::Play(FindGameObject("Level/Number"), "PrizeClaimed");
    }
};
const ScreenMaker<PetInfoUI> ENTRY{Screen::PetInfoUI};

class PetInfoLiteUI : public PetScreen {
    void FindOwnComponents() override { OnPress("NegativeButton", &PetInfoLiteUI::Close); }

    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        const IPet* pet = Record();
        if (!pet) return;
        const auto percent = [](double need) { return std::to_string(int(need)) + "%"; };
        const std::pair<std::string, std::string> lines[] = {
            {Text("NAME") + ":", pet->name},
            {Text("GENDER") + ":", TextManager::GetPetGenderText(PetNeeds::KindOf(*pet), pet->gender)},
            {Text("LEVEL") + ":", std::to_string(PetNeeds::LevelOf(*pet))},
            {Text("PET_STAT_HAPPINESS") + ":", percent(pet->happiness)},
            {Text("PET_STAT_OBEDIENCE") + ":", percent(pet->obedience)},
            {Text("PET_ADVENTURE_TIME") + ":", Span(pet->totalAdventureDateTimeTicks)},
            {Text("PET_TREASURE_FOUND"), TextManager::SeparateThousandsWithSpaces(pet->totalAdventurePrizesCount)},
        };
        FindComponent<Label>("HeaderText")->SetText(Text("PET_INFO"));
        RowsOf("Lines/Row").Show(int(std::size(lines)), [&](Node& row, int i) {
            FindComponent<Label>(&row, "Title")->SetText(lines[i].first);
            FindComponent<Label>(&row, "Value")->SetText(lines[i].second);
        });
    }
};
const ScreenMaker<PetInfoLiteUI> ENTRY{Screen::PetInfoLiteUI};
}  // namespace
