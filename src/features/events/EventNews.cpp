#include "features/events/EventNews.h"

#include <algorithm>

#include "base/EnumNames.h"
#include "base/Settings.h"
#include "engine/draw/OptionalSprite.h"
#include "model/config/Device.h"
#include "model/config/Economy.h"
#include "model/config/text/TextManager.h"
#include "model/config/text/ValueNames.h"
#include "model/data/CardSeasonData.h"
#include "model/data/EventDates.h"
#include "model/data/FishingTournamentRules.h"
#include "model/player/StaticPlayer.h"
#include "model/transport/BrindleTime.h"

namespace {
using Event = WorldRandomEventType;
using Occasion = WorldFakeRandomEventType;
using enum BlockType;

struct Span {
    DateTime start, end;
};
// The time of the current occasion, or otherwise of the next one. The Christmas calendar has its own button.
Span SpanOf(Occasion occasion) {
    const auto from = [&](DateTime start) {
        return Span{start, start + TimeSpan::FromHours(EventDates::GetEventDurationInHours(occasion))};
    };
    const DateTime next = EventDates::GetEventStartDateTime(occasion);
    if (occasion == Occasion::XmasCalendar || next == DateTime::MaxValue()) return {};
    if (occasion == Occasion::CardSeason && CardSeasonData::IsCardSeasonRunning())
        return from(DateTime::FromTicks(CardSeasonData::GetCurrentSeasonStartTimeTicks()));
    if (occasion == Occasion::FishingTournament && FishingTournamentRules::IsFishingTournamentRunning())
        return from(next.AddDays(-7));
    return from(next);
}

// --- What has been seen: a list of events, from which those that are over are removed, and a mark for each occasion

std::vector<Event> ReadSeenEvents() {
    const Settings& settings = Settings::Device();
    std::vector<Event> seen;
    const int count = std::clamp(settings.GetInt(ConfigData::informedOfEventsCountKey), 0, int(Event::END_OF_THE_ENUM));
    for (int i = 0; i < count; i++)
        seen.push_back(Event(settings.GetInt(ConfigData::informedOfEventsKey + std::to_string(i))));
    return seen;
}

void KeepSeenEvents(const std::vector<Event>& seen) {
    Settings& settings = Settings::Device();
    for (int i = 0; i < int(Event::END_OF_THE_ENUM); i++)
        settings.DeleteKey(ConfigData::informedOfEventsKey + std::to_string(i));
    for (std::size_t i = 0; i < seen.size(); i++)
        settings.SetInt(ConfigData::informedOfEventsKey + std::to_string(i), int(seen[i]));
    settings.SetInt(ConfigData::informedOfEventsCountKey, int(seen.size()));
    settings.Save();
}

std::string SeenKeyOf(Occasion occasion) {
    const std::string year = std::to_string(BrindleTime::Get().Year());
    switch (occasion) {
        case Occasion::PetOwnersDay: return ConfigData::informedPetOwnersDayFakeEventKey + year;
        case Occasion::FourthOfJuly: return ConfigData::informedFourthOfJulyFakeEventKey + year;
        case Occasion::Fireworks: return ConfigData::informedFireworksFakeEventKey + year;
        case Occasion::ValentinesDaySelfie: return ConfigData::informedValentinesDaySelfieFakeEventKey + year;
        case Occasion::FishingTournament: return ConfigData::informedFishTournamentFakeEventKey;
        case Occasion::TheBestSet: return ConfigData::informedTheBestSetFakeEventKey;
        case Occasion::CardSeason: return ConfigData::informedCardSeasonFakeEventKey;
        default: return "";
    }
}

// --- Values in texts: names of items, and numbers that may change

std::string Named(BlockType item, const char* color) {
    return fmt::format("<{}>{}</color>", color, TextManager::GetBlockTypeName(item));
}
constexpr const char *pink = "#C23AB8", *green = "#2E8A30", *blue = "#1F78B0";
std::string Percent(int number) { return fmt::format("<{}>{}%</color>", green, number); }

std::vector<std::string> ValuesFor(Event event) {
    const int year = BrindleTime::Get().Year();
    constexpr int firstYear = 2017;
    switch (event) {
        case Event::Summer: return {Named(CollectableQuestSummer, pink), Named(WeaponSunHammer, green)};
        case Event::HalloweenSpirits: return {Named(CollectableLostSoulHalloween, pink)};
        case Event::ThanksGiving: return {Named(Corn, blue), Named(TurkeyMeal, green), Named(HatPilgrim, pink)};
        case Event::VantoraAnniversary:
            return {std::to_string(year - firstYear), Named(MagicStuff, blue), Named(AnniversaryCakeGeneric, green),
                    Named(AnniversaryDisplayBlock, pink)};
        case Event::CommissionEvent:
            return {Percent(ConfigData::auctionCommissionAtEvent), std::to_string(ConfigData::auctionCommission) + "%"};
        case Event::FridayTheThirteenth:
            return {Named(BlackBrick, blue), Named(Calendar13Fri, green), Named(WeaponMachette, pink)};
        case Event::CincoDeMayo:
            return {Named(MagicStuff, blue), Named(PinataGeneric, green), Named(HatSombreroGeneric, pink)};
        case Event::FlowersOfSummer:
            return {Named(Lily, blue), Named(Rose, blue), Named(Sunflower, blue), Named(FlowerArrangement, green),
                    Named(GiantClam, pink)};
        case Event::ArchaeologyBoost:
            return {Named(BoneDust, green), Named(FossilPuzzle, green), Named(Sand, blue), Named(SandyCaveWall, blue),
                    Named(SandStone, blue)};
        case Event::GraffitiBoost: return {Named(Spraycan, green)};
        case Event::ChineseNewYear:
            return {TextManager::GetLunarNewYearAnimalString(year), Named(DecorativeGoldenFan, pink),
                    Named(CaishenStatue, pink), Named(WeaponSwordDadaoJade, pink)};
        case Event::JetRaceDiscount: return {Percent(ConfigData::jetRaceDiscountAtEvent)};
        default: return {};
    }
}
std::vector<std::string> ValuesFor(const ListedEvent& event) {
    if (event.occasion != Occasion::Fireworks) return ValuesFor(event.event);
    const int year = SpanOf(event.occasion).end.Year();
    return {std::to_string(year - 1), std::to_string(year)};
}
}  // namespace

bool EventNews::IsListed(Event event) {
    return event >= Event::StPatricks && event <= Event::JetRaceDiscount && event != Event::HalloweenTower &&
           event != Event::FindependenceDay && event != Event::ButterflyEvent && event != Event::RiftEvent;
}

std::vector<ListedEvent> EventNews::ListedEvents() {
    std::vector<ListedEvent> all;
    const DateTime now = BrindleTime::Get();
    const auto& running = StaticPlayer::currentWorldRandomEvents;
    const auto& ends = StaticPlayer::currentWorldRandomEventEndTimes;
    if (running.size() == ends.size())
        for (std::size_t i = 0; i < running.size(); i++)
            if (IsListed(running[i]) && (ends[i] == DateTime::MinValue() || now < ends[i]))
                all.push_back({.event = running[i], .time = ends[i]});
    for (int i = 0; i < int(Event::END_OF_THE_ENUM); i++)
        if (const auto event = Event(i); IsListed(event) && std::ranges::count(running, event) == 0 &&
                                         EventDates::GetCountdownToEventStartInHours(event) > 0)
            all.push_back({.event = event, .isComing = true, .time = EventDates::GetEventStartDateTime(event, true)});
    for (int i = 1; i < int(Occasion::END_OF_THE_ENUM); i++) {
        const auto occasion = Occasion(i);
        const Span span = SpanOf(occasion);
        if (span.start <= now && now < span.end)
            all.push_back({.occasion = occasion, .time = span.end});
        else if (span.start > now && EventDates::GetCountdownToEventStartInHours(occasion) > 0)
            all.push_back({.occasion = occasion, .isComing = true, .time = span.start});
    }
    std::ranges::stable_sort(all, {}, [](const ListedEvent& each) { return std::pair(each.isComing, each.time); });
    return all;
}

bool EventNews::HasSeen(const ListedEvent& event) {
    if (event.event != Event::None) return std::ranges::count(ReadSeenEvents(), event.event) > 0;
    return Settings::Device().GetInt(SeenKeyOf(event.occasion)) == 1;
}

void EventNews::MarkAsSeen(const ListedEvent& event) {
    if (event.isComing || HasSeen(event)) return;
    if (event.event == Event::None) {
        Settings::Device().SetInt(SeenKeyOf(event.occasion), 1);
        Settings::Device().Save();
        return;
    }
    std::vector<Event> seen = ReadSeenEvents();
    std::erase_if(seen,
                  [](Event each) { return std::ranges::count(StaticPlayer::currentWorldRandomEvents, each) == 0; });
    seen.push_back(event.event);
    KeepSeenEvents(seen);
}

void EventNews::ForgetOccasionsThatAreOver() {
    const DateTime now = BrindleTime::Get();
    for (int i = 1; i < int(Occasion::END_OF_THE_ENUM); i++) {
        const Span span = SpanOf(Occasion(i));
        if (now < span.start || now >= span.end) Settings::Device().DeleteKey(SeenKeyOf(Occasion(i)));
    }
    std::vector<Event> seen = ReadSeenEvents();
    const auto isOver = [](Event each) {
        return std::ranges::count(StaticPlayer::currentWorldRandomEvents, each) == 0;
    };
    if (std::erase_if(seen, isOver) > 0) KeepSeenEvents(seen);
}

std::string_view EventNews::NameOf(const ListedEvent& event) {
    return event.event != Event::None ? ::NameOf(event.event) : ::NameOf(event.occasion);
}
std::string EventNews::TitleOf(const ListedEvent& event) {
    return Text(fmt::format("EVENT_TITLE_{}", NameOf(event)), ValuesFor(event));
}
std::string EventNews::DescriptionOf(const ListedEvent& event) {
    const std::string countdown = fmt::format("EVENT_COUNTDOWN_{}", NameOf(event));
    if (event.isComing && TextManager::LocalizationKeyExists(countdown)) return Text(countdown, ValuesFor(event));
    // The description is written for a running event.
    return (event.isComing ? Text("EVENT_NOT_YET") + " " : "") +
           Text(fmt::format("EVENT_DESCRIPTION_{}", NameOf(event)), ValuesFor(event));
}
const Sprite* EventNews::PictureOf(const ListedEvent& event) {
    const Sprite* own = Sprites::FindOptional(fmt::format("ui/events/{}", NameOf(event)));
    return own ? own : Sprites::Find("ui/menu/Events");
}
