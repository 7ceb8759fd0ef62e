#include "features/fishing/Results.h"

#include "client/audio/AudioManager.h"
#include "client/services/analytics/NimbusAnalyticsHelper.h"
#include "client/session/ControllerHelper.h"
#include "client/session/Here.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/popups/ShowOverUI.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/GenericUIItemSlot.h"
#include "client/ui/widgets/ScreenParticles.h"
#include "features/fishing/CupTexts.h"
#include "features/fishing/Cups.h"
#include "model/config/rules/Fishing.h"
#include "model/config/rules/ItemKinds.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/config/text/ValueNames.h"
#include "model/data/FishingTournamentRules.h"
#include "model/player/PlayerData.h"

using Here::Me;

namespace {
FishingResult shown;
int standingBefore = -1;  // in the cup, at the last catch

// How a fish ranks against all others of its species.
struct Rank {
    SoundType sound;
    const char* badge;  // or none
    UIElement edge;     // around its weight
    const char* ownColor;
    const char* worldColor;
};
const Rank& RankOf(const FishingResult& result) {
    static constexpr Rank none{SoundType::FishSuccess, "", UIElement::ContainerEdge_LightBlue, CupTexts::ink,
                               CupTexts::ink},
        own{SoundType::FishSuccessPersonalRecord, "ui/fishing/PersonalRecord", UIElement::ContainerEdge_Orange,
            "#B86A00", CupTexts::ink},
        topTen{SoundType::FishSuccessTopTenRecord, "ui/fishing/TopTen", UIElement::ContainerEdge_Green, "#B86A00",
               CupTexts::ink},
        world{SoundType::FishSuccessWorldRecord, "ui/fishing/WorldRecord", UIElement::ContainerEdge_Purple, "#A02C9C",
              "#A02C9C"};
    return result.place == 0 ? world : result.place > 0 ? topTen : result.isPersonalRecord ? own : none;
}
std::string Pounds(double weight) { return fmt::format("{:.2f} {}", weight, Text("LBS")); }
using CupTexts::Colored;
constexpr const char* better = "#2E8B2E";

class ResultsUI : public PopupMenuUI {
    void FindOwnComponents() override {
        OnPress("PositiveButton", &ResultsUI::Close);
        FindComponent<GenericUIItemSlot>("Catch/Item")->tapped.Add(this, [this] {
            Press(
                [this] { ShowOverUI::Show(FindGameObject("Catch/Item")->rectangle->OnScreen().Center(), shown.item); });
        });
    }

    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        Report();
        const BlockType caught = shown.item.blockType;
        const bool isFish = ConfigData::IsFish(caught);
        SetLabel("HeaderText", Text("X_CAUGHT", {Text(isFish ? "FISH" : "ITEM")}));
        const FishTypes species = FishingData::GetFishTypeByBlockType(caught);
        SetLabel("Name",
                 isFish ? TextManager::GetFishSpeciesName(species) + " - " +
                              TextManager::GetFishSizeClassNameFull(FishingData::GetFishSizeByBlockType(caught))
                        : TextManager::GetBlockTypeName(caught) + " - " + TextManager::GetFishSpeciesName(species));
        InventoryKey pictured = shown.item;  // a fish fills the frame, whatever its size
        if (isFish) pictured.blockType = FishingData::GetFishBlockTypeBySpeciesAndSize(species, FishSizes::Huge);
        FindComponent<GenericUIItemSlot>("Catch/Item")->ShowPicture(pictured);
        ShowIfAny("Catch/Experience",
                  shown.experience > 0 ? "+" + TextManager::SeparateThousandsWithSpaces(shown.experience) + " XP" : "");
        ShowRecords(isFish);
        ShowCup(isFish);
        SetLabel("PositiveButton/PositiveText", Text(shown.isForCup ? "BUTTON_FOR_TOURNAMENT"
                                                     : isFish       ? "BUTTON_TAKE_FISH"
                                                                    : "BUTTON_TAKE_ITEM"));
        FindComponent<Image>("PositiveButton")->sprite = UISpriteStorage::GetGenericButtonSprite(
            shown.isForCup ? ButtonSprites::PurpleButton : ButtonSprites::AcceptButton);
    }

    void ShowRecords(bool isFish) {
        FindGameObject("Catch/Weight")->SetActive(isFish);
        FindGameObject("Records")->SetActive(isFish);
        const Rank& rank = RankOf(shown);
        AudioManager::Play(rank.sound);
        auto* badge = FindComponent<Image>("Catch/Badge");
        badge->node->SetActive(*rank.badge != 0);
        if (!isFish) return;
        if (*rank.badge) {
            badge->SetSprite(rank.badge);
            ScreenParticles::Play(badge->node, "PrizeClaimed");
        }
        FindComponent<Image>("Catch/Weight")->sprite = UISpriteStorage::GetUIElement(rank.edge);
        constexpr const char *record = "#FFFA7A", *usual = "#FFFFFF";
        SetLabel("Catch/Weight/Text", Colored(Pounds(shown.weight), *rank.badge ? record : usual));
        std::string lines;
        if (shown.place > 0) lines = Colored(Text("AMONG_THE_TEN_BEST", {CupTexts::Place(shown.place)}), better) + "\n";
        lines += Colored(Text("PERSONAL_RECORD") + ": " + Pounds(shown.personalRecord),
                         shown.isPersonalRecord || shown.place == 0 ? rank.ownColor : CupTexts::ink);
        lines += "\n" + Colored(Text("WORLD_RECORD") + ": " + Pounds(shown.worldRecord), rank.worldColor);
        SetLabel("Records/Text", lines);
    }

    // Whether the catch counts for the cup, and what it changes; a tip instead if it isn't a fish.
    void ShowCup(bool isFish) {
        const bool competes = Me().IsPlayerCompetingInAFishingTournament();
        std::string text;
        if (!isFish)
            text = Text("FISHING_TIP") + ": " + TextManager::GetRandomFishingTip();
        else if (shown.isForCup)
            text = Text("TOURNAMENT_VALID") + "\n" + Standing();
        else if (competes)
            text = Text("TOURNAMENT_NOT_FISH") + " " + ToLower(CupTexts::Rules(Me().GetCurrentFishingCupRules()));
        FindGameObject("Cup")->SetActive(!text.empty());
        SetLabel("Cup/Text", Colored(text));
        const auto cup = FishingTournamentRules::GetCupTypeFromRuleSet(Me().GetCurrentFishingCupRules());
        FindGameObject("Cup/Trophy")->SetActive(shown.isForCup);
        FindComponent<GenericUIItemSlot>("Cup/Trophy")
            ->ShowPicture(InventoryKey(FishingTournamentRules::GetTrophy(cup, 0)));
    }
    static std::string Standing() {
        const int before = std::exchange(standingBefore, shown.standing);
        if (shown.standing < 0 || shown.total < 0.1) return "";
        const bool isBetter = before > shown.standing;
        return Text("POINTS") + ": " + CupTexts::Points(shown.total) + " (+" + CupTexts::Points(shown.weight) + ") | " +
               Text("STANDING") + ": " + Colored(CupTexts::Place(shown.standing), isBetter ? better : CupTexts::ink);
    }

    static void Report() {
        NimbusAnalyticsHelper::TrackFishingEnd(true, shown.item.blockType);
        if (!Me().IsPlayerCompetingInAFishingTournament()) return;
        NimbusAnalyticsHelper::TrackFishCaught(
            FishingTournamentRules::GetCupTypeFromRuleSet(Me().GetCurrentFishingCupRules()), shown.isForCup,
            Me().hotSpotsBlockTypes[AnimationHotSpots::TopArmItem]);
    }
};
const ScreenMaker<ResultsUI> ENTRY{Screen::FishingResultsPopupUI};
}  // namespace

void ShowResult(FishingResult result) {
    shown = std::move(result);
    Cups::ForgetLists();
    if (RootUI* screens = ControllerHelper::rootUI) screens->Open(Screen::FishingResultsPopupUI);
}
