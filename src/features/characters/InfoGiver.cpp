#include <algorithm>

#include "base/EnumNames.h"
#include "base/Text.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/services/analytics/NimbusAnalyticsHelper.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/session/SceneLoader.h"
#include "client/view/GenericStorage.h"
#include "client/world/WorldController.h"
#include "engine/ui/Image.h"
#include "features/characters/Characters.h"
#include "features/shop/Shop.h"
#include "model/config/Economy.h"
#include "model/config/Functions.h"
#include "model/config/rules/Npcs.h"
#include "model/config/rules/WorldTypes.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/data/EventDates.h"
#include "model/data/InfoGivers.h"
#include "model/items/NPCs.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/transport/BrindleTime.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

using namespace MessageReading;

namespace {
InfoType infoType{};  // of the character that talks
const Sprite* portrait = nullptr;

class InfoGiverScreen : public TalkingUI {
public:
    void FindOwnComponents() override;
    void DoVisualRefresh() override;
    void HardwareBackButtonPressed() override;
    void Update() override;

private:
    void PageShown() override;
    void ShowShopButton();
    void ShowCountdown();
    void Leave();
    void Warp();
    void GoToShop();

    Tween pulse;  // of the button that leads to the shop
};

bool IsFishingKitFree() {
    const PlayerData* me = StaticPlayer::playerData;
    return me && me->CanPlayerBuyFTUESoldItemID(FTUESoldItemID::FishingKit);
}
bool HasNoCardPack() {
    const PlayerData* me = StaticPlayer::playerData;
    return me && !me->HasPlayerAlreadyBoughtOneTimeItem("CardPackStarter");
}

// The worlds that topics lead to.
struct Way {
    InfoType topic;
    WorldType world;
};
constexpr Way ways[] = {{InfoType::StPatricks, WorldType::LeprechaunCave}, {InfoType::SuperHero, WorldType::SuperHero},
                        {InfoType::Summer, WorldType::SummerQuest},        {InfoType::Igor, WorldType::Igor},
                        {InfoType::Mining, WorldType::VantoraMines},       {InfoType::JetRace, WorldType::Hangar}};
std::string WorldOf(InfoType topic) {
    if (topic == InfoType::WOTW) return StaticPlayer::currentWotwName;
    const auto* found = std::ranges::find(ways, topic, &Way::topic);
    return found == std::end(ways) ? "" : ConfigData::GetWorldNameFromWorldType(found->world);
}

struct Offer {
    InfoType topic;
    const char *text, *button, *category, *product = "";
    bool (*isOpen)() = nullptr;
};
constexpr Offer offers[] = {
    {InfoType::OldFisherman, "FREE_GEAR", "PinkButton", "Fishing", "FishingKit", IsFishingKitFree},
    {InfoType::VIP, "GET_VIP", "GoldenButton", "VIP"},
    {InfoType::CardGame, "SHOP", "GreenButton", "Cards", "", HasNoCardPack}};
const Offer* OfferOf(InfoType topic) {
    const auto* found = std::ranges::find(offers, topic, &Offer::topic);
    return found != std::end(offers) && (!found->isOpen || found->isOpen()) ? found : nullptr;
}

constexpr const char* worldOfTheWeek = "|WORLD|";
std::string FilledIn(std::string page) {
    const std::pair<const char*, std::string> facts[] = {
        {worldOfTheWeek, StaticPlayer::currentWotwName},
        {"|COMPETITION_WIN_GEMS|", TextManager::SeparateThousandsWithSpaces(ConfigData::contestWinnersGems)},
        {"|ADDITION_VOTERS|", std::to_string(ConfigData::contestVotersForMoreGems)},
        {"|ADDITION_WIN_GEMS|", TextManager::SeparateThousandsWithSpaces(ConfigData::contestVotersGems)}};
    for (const auto& [name, value] : facts) page = ReplaceAll(std::move(page), name, value);
    return page;
}

// The event's end according to the server, which may run it without one. Players who haven't been in the menu yet only
// know the calendar.
std::optional<DateTime> EndOf(WorldRandomEventType event) {
    const auto& running = StaticPlayer::currentWorldRandomEvents;
    const auto& ends = StaticPlayer::currentWorldRandomEventEndTimes;
    const auto index = std::size_t(std::ranges::find(running, event) - running.begin());
    const DateTime end = index < ends.size() ? ends[index] : EventDates::GetNextEventEndDateTime(event);
    return end == DateTime::MinValue() ? std::nullopt : std::optional(end);
}
// When the topic's event ends; nothing if it has no event, or no end.
std::optional<DateTime> EndOf(InfoType topic) {
    const auto running = ConfigData::GetWorldRandomEventTypeFromInfoType(topic);
    if (running != WorldRandomEventType::None) return EndOf(running);
    const auto dated = ConfigData::GetWorldFakeRandomEventTypeFromInfoType(topic);
    if (dated != WorldFakeRandomEventType::None) return EventDates::GetNextEventEndDateTime(dated);
    return std::nullopt;
}
std::string TimeUntil(DateTime moment) {
    return Functions::GetStringFromTimeSpan(std::max(moment - BrindleTime::Get(), TimeSpan{}), 2);
}

void TrackFisherman(InfoType topic, const char* choice) {
    if (topic == InfoType::OldFisherman && IsFishingKitFree())
        MetriskAnalytics::TrackFTUEButtonChoice("oldFisherman", choice);
}

const ScreenMaker<InfoGiverScreen> ENTRY{Screen::InfoGiverUI};
}  // namespace

void InfoGiverUI::SetItemInfoNPCUIValues(const IInfoNPC& character) {
    infoType = InfoType(character.infoType);
    GenericStorage* pictures = ControllerHelper::genericStorage;
    portrait = pictures ? pictures->GetSpriteForCard(InfoNPCVisualType(character.infoNPCVisualLookType)) : nullptr;
    TrackFisherman(infoType, "open");
}

void InfoGiverScreen::FindOwnComponents() {
    TalkingUI::FindOwnComponents();
    OnPress("Buttons/ExitButton", &InfoGiverScreen::Leave);
    OnPress("Buttons/WarpButton", &InfoGiverScreen::Warp);
    OnPress("Buttons/ShopButton", &InfoGiverScreen::GoToShop);
    OnPress("Buttons/NextButton", &InfoGiverScreen::ShowNextPage);
}

void InfoGiverScreen::DoVisualRefresh() {
    TalkingUI::DoVisualRefresh();
    const std::string world = WorldOf(infoType);
    const World* here = SessionState::world;
    FindGameObject("Buttons/WarpButton")->SetActive(!world.empty() && !(here && here->worldName == world));
    ShowShopButton();
    const InfoGiver* giver = InfoGivers::GetInfoGiver(infoType);
    if (!giver) return Close();
    SetLabel("HeaderText", Text(giver->headerText));
    Wear(portrait);
    std::vector<std::string> pages;  // in the first week there is no world of the week to name
    for (const std::string& text : giver->bodyTexts)
        if (!StaticPlayer::currentWotwName.empty() || !Contains(text, worldOfTheWeek)) pages.push_back(FilledIn(text));
    Say(std::move(pages));
}

// --- Reading

void InfoGiverScreen::PageShown() {
    ShowCountdown();
    FindGameObject("Buttons/NextButton")->SetActive(!IsLastPage());
    // Help, the bonus and the world of the week are news until they are used, not until they are read.
    const bool isNewsToRead =
        infoType != InfoType::Help && infoType != InfoType::DailyBonus && infoType != InfoType::WOTW;
    PlayerData* me = StaticPlayer::playerData;
    const InfoGiver* giver = InfoGivers::GetInfoGiver(infoType);
    if (!IsLastPage() || !isNewsToRead || !me || !giver || !me->IsInfoNPCVersionNotificationRequired(infoType)) return;
    me->UpdateInfoNPCVersion(infoType, giver->GetVersionNumber());
    Characters::RefreshNews();
}

void InfoGiverScreen::ShowCountdown() {
    std::string text;
    const PlayerData* me = StaticPlayer::playerData;
    if (infoType == InfoType::DailyBonus && me)
        text = Text("NEXT_PRIZE_AVAILABLE") + ": " +
               (me->IsDailyBonusClaimable() ? Exclaimed(Text("NOW")) : TimeUntil(me->nextNormalDailyBonusClaimTime));
    else if (const auto end = EndOf(infoType))
        text = Text("EVENT_ENDS_IN") + ": " + TimeUntil(*end);
    ShowIfAny("Countdown", text);
}

void InfoGiverScreen::Update() {
    TalkingUI::Update();
    if (tweenState == MenuTweenState::Visible) ShowCountdown();
}

// --- Ways out

void InfoGiverScreen::HardwareBackButtonPressed() {
    Press([this] { Leave(); });
}
void InfoGiverScreen::Leave() {
    TrackFisherman(infoType, "close");
    Close();
}

void InfoGiverScreen::Warp() {
    const std::string world = WorldOf(infoType);
    StaticPlayer::GoingFromPortalToAnotherWorld();
    StaticPlayer::SetLastWorldBeforeTeleport();
    if (infoType != InfoType::WOTW) {
        if (Me().currentWorldType == WorldType::VantoraStation)
            NimbusAnalyticsHelper::TrackGoSomewhereFromVantoraStationFirstTimeHelper("EventWorld");
        MetriskAnalytics::TrackWorldWarp("npc" + std::string(NameOf(infoType)));
    } else if (StaticPlayer::IsWotwNotificationRequired()) {
        Me().UpdateGenericVersion(GenericVersionType::WotW, Me().currentWotwVersion);
        Characters::RefreshNews();
    }
    WorldController* controller = ControllerHelper::worldController;
    SceneLoader::CheckIfWeCanGoFromWorldToWorld(
        world, "", {controller, [controller](WorldJoinResult result) { controller->WarpToWorldFailed(result); }});
    Close();
}

void InfoGiverScreen::ShowShopButton() {
    const Offer* offer = OfferOf(infoType);
    auto* button = FindComponent<Button>("Buttons/ShopButton");
    pulse.Drop();
    button->node->SetLocalScale({1, 1});
    button->node->SetActive(offer);
    if (!offer) return;
    SetLabel("Buttons/ShopButton/Text", Text(offer->text));
    button->GetComponent<Image>()->SetSprite(std::string("ui/buttons/") + offer->button);
    constexpr int endlessly = 10'000'000;
    pulse = Tweens::Scale(button->node, {1.15f, 1.15f}, 0.125f).Delay(0.5f).PingPong(endlessly, 1.5f);
}
void InfoGiverScreen::GoToShop() {
    TrackFisherman(infoType, "openShop");
    const Offer* offer = OfferOf(infoType);
    Close();
    if (offer) Shop::Open(offer->category, offer->product);
}
