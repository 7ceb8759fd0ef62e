// What the menu tells or asks the player on arrival: one thing at most, the most pressing one.
#include <algorithm>

#include "base/Log.h"
#include "base/Settings.h"
#include "client/account/WebServices.h"
#include "client/account/ui/TermsPopupUI.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/ui/mainmenu/MainMenuBottomBar.h"
#include "client/ui/mainmenu/MainMenuLogic.h"
#include "client/ui/mainmenu/MainMenuPersonal.h"
#include "client/ui/mainmenu/MainMenuWorlds.h"
#include "client/ui/mainmenu/RatingRequest.h"
#include "client/ui/popups/Ask.h"
#include "features/chat/Chat.h"
#include "features/rewards/Rewards.h"
#include "features/shop/Shop.h"
#include "features/tutorial/Tutorial.h"
#include "model/bson/BSONValue.h"
#include "model/config/Device.h"
#include "model/config/RemoteTuningVariables.h"
#include "model/config/rules/Clans.h"
#include "model/config/text/TextManager.h"
#include "model/data/IapItems.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/NetStrings.h"
#include "model/requests/QuestRequests.h"
#include "model/requests/SettingsRequests.h"
#include "model/requests/ShopRequests.h"
#include "model/transport/BrindleTime.h"

namespace {
constexpr int levelsToAskForEmail[] = {1, 3, 6, 10, 15, 20};

bool IsFirstVisit() { return MainMenuLogic::mainMenuVisitTimesThisSession < 2; }

// --- The daily gems for VIPs and clan members. The menu waits behind a veil for the server's answer.

bool ClaimGems(bool isEntitled, DateTime nextClaimTime, void (*request)()) {
    if (!isEntitled || nextClaimTime > BrindleTime::Get()) return false;
    LoadingScreenController::Look veilOnly;
    veilOnly.fullScreen = false;
    LoadingScreenController::ShowLoading(Text("PLEASE_WAIT"), veilOnly);
    request();
    MainMenuLogic::DisableInfoPopupsThisTime();
    return true;
}
bool CheckDailyVIPBonus(const PlayerData& player) {
    return ClaimGems(player.IsPlayerCurrentlyVIP(), player.nextDailyBonusGiveAwayClaimTime,
                     OutgoingMessages::ClaimDailyBonusGiveAway);
}
bool CheckDailyClanGemBonus(const PlayerData& player) {
    return ClaimGems(player.IsInClan(), player.nextClanGemBonusGiveAwayClaimTime,
                     OutgoingMessages::ClaimDailyClanGemBonus);
}

void TakeGems(const BSONObject& answer, const char* bonus, DateTime& nextClaimTime,
              const std::function<void()>& announce) {
    MainMenuLogic::EnableInfoPopups();
    if (!LoadingScreenController::IsFullScreen()) LoadingScreenController::HideLoading();
    if (answer.ContainsKey(NetStrings::ErrorReason) || !MessageReading::Get(answer, NetStrings::Success, true))
        return LogInfo("Trying to get the {} Bonus but will not get it. ", bonus);
    nextClaimTime = BrindleTime::Get().AddDays(1);  // or each return to the menu would ask again
    announce();
}
// Claims the clan's gems next: otherwise a player who starts the game only once a day would never get them.
void HandleVIPGems(const BSONObject& answer) {
    TakeGems(answer, "VIP", StaticPlayer::playerData->nextDailyBonusGiveAwayClaimTime, [] {
        SimpleBluePopupPrizeAnimator::StartDailyVIPAnimator([] {
            if (MainMenuLogic::GetInstance() && StaticPlayer::playerData)
                CheckDailyClanGemBonus(*StaticPlayer::playerData);
        });
    });
}
void HandleClanGems(const BSONObject& answer) {
    PlayerData& player = *StaticPlayer::playerData;
    const int usual = ConfigData::GetClanDailyGemBonusFromMemberLevel(player.GetClanMemberLevel());
    TakeGems(answer, "Clan Gem", player.nextClanGemBonusGiveAwayClaimTime,
             [gems = MessageReading::Get(answer, NetStrings::GemAmount, usual)] {
                 SimpleBluePopupPrizeAnimator::StartDailyClanGemsAnimator(gems);
             });
}
const MessageTable ENTRY{{"DailyBonusGiveAway", Needs::Nothing, HandleVIPGems},
                         {"CGemB", Needs::Nothing, HandleClanGems}};
}  // namespace

void MainMenuLogic::ShowStartPrompts() {
    const PlayerData& player = *StaticPlayer::playerData;
    const auto isOpen = [this](Screen popup) { return GetMenu(popup) && GetMenu(popup)->node->IsActiveSelf(); };
    const bool isBlocked = std::exchange(dontShowInfoPopups, false) || isOpen(Screen::SimpleBluePopupUI);
    ConfigData::legalTextsShown = TermsPopupUI::AreAcceptedHere() && player.optedToTerms;

    if (player.HasCompletedIntroTutorial()) {  // hints point at pieces of the page
        ShowCurrentPage();
        if (BaseMenuUI* page = GetMenu(ourCurrentUi)) page->EnsureStarted();
    }
    const bool hasPrompted = ShowFirstPrompt(isBlocked) || CheckDailyVIPBonus(player) ||
                             CheckDailyClanGemBonus(player) || RatingRequest::CheckRateUsMessage() ||
                             (IsFirstVisit() ? CheckSetNameMessage() || CheckSetEmailMessage() : CheckLimitedOffer());

    ShowCurrentPage();
    if (!hasPrompted) Chat::ShowOfflineMessages();
    OutgoingMessages::UpdateFreeItemPackAdTimer();
}

// The tutorial and the legal texts are shown even if another notice is due.
bool MainMenuLogic::ShowFirstPrompt(bool isBlocked) {
    if (!StaticPlayer::playerData->HasCompletedIntroTutorial()) {
        if (RemoteTuningVariables::useFullTutorial)
            GetUIElementOfType<MainMenuWorlds>()->ActivateTutorialMainMenuPhase();
        else
            InstructionEventListener::TriggerTutorialVantoraStation();
        return true;
    }
    if (!ConfigData::legalTextsShown && GetMenu(Screen::TermsPopupUI)) {
        TermsPopupUI::SetupTermsPopup([] { GetInstance()->AcceptTerms(); });
        return ShowPopup(Screen::TermsPopupUI);
    }
    if (isBlocked) return true;
    if (ConfigData::legalTextsShown) {
        const bool isFirstTime = InstructionEventListener::TriggerVisitedMainMenuForFirstTime();
        if (InstructionEventListener::TriggerVisitedMainMenuEvent(isFirstTime)) return true;
    }
    return CheckUpdateInfo();
}

void MainMenuLogic::AcceptTerms() {
    OutgoingMessages::SendTermsOptInMessage();
    StaticPlayer::playerData->optedToTerms = true;
    TermsPopupUI::KeepAcceptance(true);
    HidePopup(Screen::TermsPopupUI);
    ShowCurrentPage();
}

// Shows what is new in this version, once. To newcomers everything is new: they choose a name first, and see this when
// they come back.
bool MainMenuLogic::CheckUpdateInfo() {
    const bool isNameDue = StaticPlayer::playerData->nameChangeCounter == 0;
    if (isNameDue && IsFirstVisit()) return false;
    Settings& settings = Settings::Device();
    if (settings.GetInt(ConfigData::updateInfoKey) == updateInfoVersion ||
        !ShowPopup(Screen::UpdateInfoMainMenuPopupUI))
        return false;
    settings.SetInt(ConfigData::updateInfoKey, updateInfoVersion);
    settings.Save();
    return true;
}

bool MainMenuLogic::CheckLimitedOffer() {
    const LimitedOfferType offer = StaticPlayer::playerData->GetLimitedOfferReminder();
    return offer != LimitedOfferType::None && Shop::RemindOfOffer(offer);
}

// --- Name and e-mail address, which are set on the personal page

bool MainMenuLogic::CheckSetNameMessage() {
    if (StaticPlayer::playerData->nameChangeCounter != 0 || !GetMenu(Screen::MainMenuPersonal)) return false;
    AskToVisitPersonalPage("SET_YOUR_NAME");
    return true;
}

bool MainMenuLogic::CheckSetEmailMessage() {
    if (!StaticPlayer::email.empty() || !WebServices::TakePasswords() || !GetMenu(Screen::MainMenuPersonal))
        return false;
    const PlayerData& player = *StaticPlayer::playerData;
    const std::string key = "AskedPlayerLevelIsEmailSetKey" + player.playerId;
    Settings& settings = Settings::Device();
    if (settings.GetInt(key, -1) >= player.xpLevel || std::ranges::count(levelsToAskForEmail, player.xpLevel) == 0)
        return false;
    AskToVisitPersonalPage("SET_EMAIL");
    settings.SetInt(key, player.xpLevel);
    settings.Save();
    return true;
}

void MainMenuLogic::AskToVisitPersonalPage(const std::string& key) {
    Ask({.topic = Text(key),
         .body = Text(key + "_LONG"),
         .mode = PopupMode::JustAction,
         .onYes =
             [asksForName = key == "SET_YOUR_NAME"] {
                 GetInstance()->mainMenuBottomBar->PersonalButtonClicked();
                 // After the question has closed. The page appears behind the form.
                 if (asksForName) GetInstance()->CallLater(0, MainMenuPersonal::AskForName);
             },
         .analyticsKey = key});
}
