#include "client/account/ui/TermsPopupUI.h"

#include <algorithm>

#include "base/Settings.h"
#include "client/session/SceneLoader.h"
#include "client/ui/widgets/DropDown.h"
#include "engine/device/Web.h"
#include "model/config/Deployment.h"
#include "model/config/Device.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/transport/BrindleTime.h"

namespace {
const ScreenMaker<TermsPopupUI> ENTRY{Screen::TermsPopupUI};

constexpr int minAgeLimit = 13, ageLimit = 16;  // to play at all; to accept the terms without a parent
constexpr int totalYears = 85, youngestOffered = 4;
constexpr int aLeapYear = 2000;
constexpr int legalTextsVersion = 2;  // players who have accepted an earlier one are asked again

// The pages of the game's operator. Without any, the popup sums them up in a sentence.
struct Page {
    const char* path;
    const std::string& address;
};
const Page pages[] = {{"Links/Terms", ConfigData::termsPage},
                      {"Links/Privacy", ConfigData::privacyPage},
                      {"Links/Data", ConfigData::dataProcessingPage}};
bool HasPages() {
    return std::ranges::any_of(pages, [](const Page& page) { return !page.address.empty(); });
}

int DaysIn(int month, int year) {
    const DateTime first = DateTime::FromDate(year, month, 1);
    return (month == 12 ? DateTime::FromDate(year + 1, 1, 1) - first : DateTime::FromDate(year, month + 1, 1) - first)
        .Days();
}
}  // namespace

void TermsPopupUI::SetupTermsPopup(PopupEvent positiveAction) {
    const auto leave = [] { SceneLoader::ReloadGame(); };
    SetupTermsPopup({std::move(positiveAction), leave, leave}, true);
}
void TermsPopupUI::SetupTermsPopup(Answers newAnswers, bool asksForAge) {
    answers = std::move(newAnswers);
    isAgeAsked = asksForAge;
}

bool TermsPopupUI::AreAcceptedHere() {
    return Settings::Device().GetInt(ConfigData::legalTextsShownSaveKey) == legalTextsVersion;
}
void TermsPopupUI::KeepAcceptance(bool isGiven) {
    ConfigData::legalTextsShown = isGiven;
    Settings::Device().SetInt(ConfigData::legalTextsShownSaveKey, isGiven ? legalTextsVersion : 0);
    Settings::Device().Save();
}

int TermsPopupUI::AgeOn(DateTime today, int birthYear, int birthMonth, int birthDay) {
    const bool hadBirthday = std::pair(today.Month(), today.Day()) >= std::pair(birthMonth, birthDay);
    return today.Year() - birthYear - (hadBirthday ? 0 : 1);
}

void TermsPopupUI::FindOwnComponents() {
    OnPress("PositiveButton", &TermsPopupUI::Yes);
    OnPress("NegativeButton", &TermsPopupUI::No);
    OnPress("Agree", &TermsPopupUI::Agree);
    for (const Page& page : pages)
        OnPress(page.path, [&page] { Web::OpenInBrowser(page.address); })->interactable = !page.address.empty();
}

// The enter key ticks the box first, and then confirms: never both at once.
void TermsPopupUI::Update() {
    const bool isAgreed = FindComponent<Button>("PositiveButton")->interactable;
    PopupMenuUI::Update();
    if (WasEnterPressed() && !isAgreed && view == View::Terms) Press([this] { Agree(); });
}

void TermsPopupUI::DoVisualRefresh() {
    PopupMenuUI::DoVisualRefresh();
    day = month = year = 0;
    hasAgreed = false;
    age = isAgeAsked ? 0 : ageLimit;
    Show(isAgeAsked ? View::Age : View::Terms);
}

void TermsPopupUI::Show(View next) {
    struct Look {
        const char *header, *text, *yes, *no;
    };
    static constexpr Look looks[] = {
        {"LEGAL_ENTER_DATE_OF_BIRTH", "LEGAL_DATE_OF_BIRTH_DESCRIPTION", "BUTTON_SUBMIT", nullptr},
        {"LEGAL_ENTER_DATE_OF_BIRTH", "LEGAL_NOT_OLD_ENOUGH", "CLOSE", nullptr},
        {"LEGAL_ACCEPT_TERMS_TITLE", "LEGAL_ACCEPT_TERMS", "BUTTON_ACCEPT", "DECLINE"},
        {"LEGAL_ACCEPT_TERMS_TITLE", "LEGAL_PARENT_PERMISSION_REQUIRED_PROMPT", "LEGAL_PARENT_PERMISSION_GIVEN_SHORT",
         "CLOSE"}};
    view = next;
    const Look& look = looks[std::size_t(view)];
    SetLabel("HeaderText", Text(look.header));
    const bool isInShort = view == View::Terms && !HasPages();
    SetLabel("Text", Text(isInShort ? "LEGAL_TERMS_IN_SHORT" : look.text, {Text("LEGAL_ACCEPT_TERMS_CHECK")}));
    SetLabel("PositiveButton/PositiveText", Text(look.yes));
    if (look.no) SetLabel("NegativeButton/NegativeText", Text(look.no));
    OfferButtons(true, look.no);
    FindGameObject("Birth")->SetActive(view == View::Age);
    FindGameObject("Links")->SetActive(view == View::Terms && HasPages());
    FindGameObject("Agree")->SetActive(view == View::Terms);
    FindComponent<Button>("PositiveButton")->interactable = true;
    if (view == View::Age) ShowBirth();
    if (view == View::Terms) ShowAgreement();
}

// Each list begins with its own name, for when nothing is chosen yet.
void TermsPopupUI::ShowBirth() {
    const int thisYear = BrindleTime::Get().Year();
    const int days = month == 0 ? 31 : DaysIn(month, year == 0 ? aLeapYear : year);
    day = std::min(day, days);
    std::vector<std::string> dayNames{Text("DAY")}, monthNames{Text("MONTH")}, yearNames{Text("YEAR")};
    for (int i = 1; i <= days; i++) dayNames.push_back(std::to_string(i));
    for (int i = 1; i <= 12; i++) monthNames.push_back(TextManager::GetMonthName(i));
    for (int i = 0; i < totalYears; i++) yearNames.push_back(std::to_string(thisYear - youngestOffered - i));

    OnChoice("Birth/Day", dayNames, day, [this](int chosen) { day = chosen, ShowBirth(); });
    OnChoice("Birth/Month", monthNames, month, [this](int chosen) { month = chosen, ShowBirth(); });
    OnChoice("Birth/Year", yearNames, year == 0 ? 0 : thisYear - youngestOffered - year + 1,
             [this, thisYear](int chosen) {
                 year = chosen == 0 ? 0 : thisYear - youngestOffered - chosen + 1;
                 ShowBirth();
             });
    const bool isWhole = day > 0 && month > 0 && year > 0;
    age = isWhole ? AgeOn(BrindleTime::Get(), year, month, day) : 0;
    FindComponent<Button>("PositiveButton")->interactable = isWhole;
}

void TermsPopupUI::Agree() {
    if (!hasAgreed && age < ageLimit) return Show(View::Permission);  // children ask a parent first
    hasAgreed = !hasAgreed;
    ShowAgreement();
}
void TermsPopupUI::ShowAgreement() {
    FindGameObject("Agree/Box/Mark")->SetActive(hasAgreed);
    FindComponent<Button>("PositiveButton")->interactable = hasAgreed;
}

void TermsPopupUI::Yes() {
    switch (view) {
        case View::Age: return Show(age < minAgeLimit ? View::TooYoung : View::Terms);
        case View::TooYoung:
            if (!answers.tooYoung) return Show(View::Age);
            Close();
            return answers.tooYoung();
        case View::Permission: hasAgreed = true; return Show(View::Terms);
        case View::Terms: {
            const PopupEvent accepted = answers.accepted;
            Close();
            return accepted();
        }
    }
}
void TermsPopupUI::No() {
    if (view == View::Permission) return Show(View::Terms);
    const PopupEvent declined = answers.declined;
    Close();
    declined();
}
