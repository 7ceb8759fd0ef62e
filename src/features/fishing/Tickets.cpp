// A cup's ticket: buying it, its result when its minutes are over, and the prize after the cup.
#include "base/EnumNames.h"
#include "client/audio/AudioManager.h"
#include "client/session/ControllerHelper.h"
#include "client/session/Here.h"
#include "client/session/LoadingScreenController.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/popups/Announce.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/GenericUIItemSlot.h"
#include "client/ui/widgets/ScreenParticles.h"
#include "features/fishing/CupTexts.h"
#include "features/fishing/Cups.h"
#include "features/shop/Shop.h"
#include "model/config/rules/Minigames.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/config/text/ValueNames.h"
#include "model/data/FishingTournamentRules.h"
#include "model/player/PlayerData.h"
#include "model/requests/MinigameRequests.h"
#include "model/transport/BrindleTime.h"

using namespace FishingTournamentRules;
using Here::Me;
using TextManager::GetFishingCupName;
using Cup = FishingTournamentType;

namespace {
Cup offered = Cup::BabyCup;
Cups::Score score;
Cups::Prize prize;

void Open(Screen screen) {
    if (RootUI* screens = ControllerHelper::rootUI) screens->Open(screen);
}

class BuyTicketUI : public PopupMenuUI {
    void FindOwnComponents() override {
        OnPress("PositiveButton", &BuyTicketUI::Buy);
        OnPress("NegativeButton", &BuyTicketUI::Close);
    }
    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        blackVeilLayer = LayerAboveOthers();
        const auto terms = Cups::TermsOf(offered).value_or(Cups::Terms());
        SetLabel("HeaderText", Text("X_TICKET", {GetFishingCupName(offered)}));
        SetLabel("BodyText", CupTexts::Colored(Text("BUYING_TICKET_LONG",
                                                    {CupTexts::Colored(GetFishingCupName(offered), "#A86A10"),
                                                     CupTexts::Colored(std::to_string(terms.minutes), "#A02C9C")})));
        SetLabel("RulesText", CupTexts::Rules(terms.rules));
        SetLabel("PositiveButton/PositiveText", TextManager::SeparateThousandsWithSpaces(terms.fee));
        constexpr const char* trophies[] = {"Trophies/Baby", "Trophies/Fisherman", "Trophies/Pro"};
        for (int i = 0; i < int(std::size(trophies)); i++) {
            auto* trophy = FindComponent<GenericUIItemSlot>(trophies[i]);
            trophy->ShowPicture(InventoryKey(GetTrophy(Cup(i), 0)));
            trophy->node->rectangle->alpha = Cup(i) == offered ? 1 : 0.25f;
        }
    }
    // The server makes the same checks.
    void Buy() {
        const auto terms = Cups::TermsOf(offered);
        const double minutesLeft =
            (DateTime::FromTicks(GetCurrentTournamentEndTimeTicks()) - BrindleTime::Get()).TotalSeconds() / 60;
        if (!terms || minutesLeft <= terms->minutes) {
            Close();
            return TellWhyNot("TOO_LATE", Text("TOURNAMENT_NOTIME_ENDING"));
        }
        if (!Me().CanPlayerAffordRediDorePrice(terms->fee)) {
            Close();
            return Shop::OfferMoreGems(Currency::RediDore, Text("CANT_AFFORD_TICKET"));
        }
        LoadingScreenController::ShowLoading("", {.fullScreen = false});
        OutgoingMessages::SendFishingTournamentJoin(offered);  // stays open, to try again after a refusal
    }
};
const ScreenMaker<BuyTicketUI> ENTRY{Screen::BuyTicketUI};

class TicketExpiredUI : public PopupMenuUI {
    void FindOwnComponents() override {
        OnPress("PositiveButton", &TicketExpiredUI::OfferNext);
        OnPress("NegativeButton", &TicketExpiredUI::Close);
    }
    void HardwareBackButtonPressed() override {
        Press([this] { OfferNext(); });
    }
    void OfferNext() {
        Close();
        Cups::OfferTicket(score.cup);
    }
    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        AudioManager::Play(SoundType::FishingTournamentTicketEnd);
        const bool isBest = score.weight > 0 && score.weight >= score.best;
        FindComponent<GenericUIItemSlot>("Result/Trophy")->ShowPicture(InventoryKey(GetTrophy(score.cup, 0)));
        SetLabel("Result/Title", Text("TOURNAMENT_YOUR_SCORE") + ":");
        SetLabel("Result/Score", CupTexts::Points(score.weight));
        SetLabel("Result/Best", isBest ? Text("TOURNAMENT_NEW_PERSONAL_BEST")
                                       : Text("TOURNAMENT_YOUR_BEST_SCORE") + ": " + CupTexts::Points(score.best));
        SetLabel("Result/Place/Text", CupTexts::Place(score.place));
        FindComponent<Image>("Result/Place")->sprite =
            UISpriteStorage::GetUIElement(isBest ? UIElement::ContainerEdge_Green : UIElement::ContainerEdge_LightBlue);
        FindGameObject("Result/Place/Up")->SetActive(isBest);
        FindComponent<Image>("Result")->color = isBest ? Color::FromBytes(200, 240, 180) : Color::white;
    }
};
const ScreenMaker<TicketExpiredUI> ENTRY{Screen::TicketExpiredUI};

class PrizeUI : public PopupMenuUI {
    void FindOwnComponents() override { OnPress("PositiveButton", &PrizeUI::Close); }
    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        blackVeilLayer = LayerAboveOthers();
        const bool hasWon = prize.gems > 0 && prize.place >= 0;
        const std::string cup = GetFishingCupName(prize.cup);
        SetLabel("HeaderText", Text(hasWon ? "CONGRATULATIONS" : "YOUR_TOURNAMENT_RESULT"));
        const bool isRanked = prize.place >= 0 && prize.place < TextManager::countedPlaces;
        const std::string place = CupTexts::Colored(isRanked ? CupTexts::Place(prize.place) : "999", "#A02C9C");
        const std::string comment = hasWon ? Text("HERE_IS_YOUR_PRIZE")
                                           : Text("NOT_GOOD_ENOUGH_FOR_PRIZES") + " " + Text("BETTER_LUCK_NEXT_TIME");
        SetLabel("BodyText",
                 CupTexts::Colored(Text(isRanked ? "YOU_FINISHED_NTH_IN_X" : "YOUR_STANDING_WAS_X_IN_Y", {place, cup}) +
                                   ".\n" + comment));
        auto* trophy = FindComponent<GenericUIItemSlot>("Prizes/Trophy");
        trophy->node->SetActive(!prize.trophy.IsNone());
        trophy->Show(prize.trophy);
        FindGameObject("Prizes/Gems")->SetActive(hasWon);
        FindComponent<GenericUIItemSlot>("Prizes/Gems")->Show(RewardType::Gem, prize.gems);
        FindGameObject("Prizes")->SetActive(hasWon || !prize.trophy.IsNone());
        SetLabel("PositiveButton/PositiveText", Text(hasWon ? "CLAIM" : "CLOSE"));
        AudioManager::Play(hasWon ? SoundType::PurchaseSuccess : SoundType::PurchaseFail);
        if (hasWon) ScreenParticles::Play(FindGameObject("Prizes"), "PrizeClaimed");
    }
};
const ScreenMaker<PrizeUI> ENTRY{Screen::TournamentPrizeClaimUI};
}  // namespace

void Cups::OfferTicket(FishingTournamentType cup) {
    if (!TermsOf(cup)) return;
    offered = cup;
    Open(Screen::BuyTicketUI);
}
void Cups::ShowTicketBought(FishingTournamentType cup) {
    if (RootUI* screens = ControllerHelper::rootUI) {
        screens->Close(Screen::BuyTicketUI);
        screens->Close(Screen::FishingTournamentUI);
    }
    AudioManager::Play(SoundType::PurchaseSuccess);
    Announce({.topic = Text("ENTRY_TICKET_BOUGHT"),
              .body = Text("FISHING_STARTS_NOW_TOURNAMENT"),
              .pictures = {"blocks/" + std::string(NameOf(GetTrophy(cup, 0)))},
              .yes = Text("BUTTON_GO_FISH")});
}
void Cups::ShowTicketOver(const Score& result) {
    score = result;
    if (RootUI* screens = ControllerHelper::rootUI) screens->OnOrOffMenuWhenPossible(Screen::TicketExpiredUI);
}
void Cups::ShowPrize(Prize won) {
    prize = std::move(won);
    Open(Screen::TournamentPrizeClaimUI);
}
