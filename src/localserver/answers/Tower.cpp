// Igor's tower: players who climb faster than the fire find boxes on the way, and the best ones above its reach.
#include "base/Random.h"
#include "localserver/Course.h"
#include "localserver/Gains.h"
#include "localserver/Modules.h"
#include "localserver/RequestTable.h"
#include "localserver/Runs.h"
#include "localserver/Server.h"
#include "localserver/Sources.h"
#include "localserver/answers/Deeds.h"
#include "model/data/EventDates.h"
#include "model/data/ItemPacks.h"
#include "model/data/QuestGivers.h"
#include "model/items/Containers.h"
#include "model/items/NPCs.h"
#include "model/transport/BrindleTime.h"
#include "model/world/SpecialWorldData.h"

using enum BlockType;

namespace Towers {
constexpr int width = 13, floorRows = 5, moduleRows = 13, moduleCount = 15, fireEnds = 190, exitExperience = 300;
constexpr auto event = WorldRandomEventType::HalloweenTower;

// Eleven columns between the walls. All begin and end with the same platform in the middle.
const std::vector<Module> stairs{{"....===....",  //
                                  "...........",  //
                                  ".===.......",  //
                                  "...........",  //
                                  "....===....",  //
                                  "...........",  //
                                  ".......===.",  //
                                  "...........",  //
                                  "....===....",  //
                                  "...........",  //
                                  ".===.......",  //
                                  "...........",  //
                                  "....===...."},
                                 {"....===....",  //
                                  "...........",  //
                                  "..===......",  //
                                  "...........",  //
                                  "===^.......",  //
                                  "...........",  //
                                  "..===......",  //
                                  "...........",  //
                                  ".....===...",  //
                                  "...........",  //
                                  ".......=^==",  //
                                  "...........",  //
                                  "....====..."},
                                 {"....===....",  //
                                  "...........",  //
                                  "......===..",  //
                                  "...........",  //
                                  "...===.....",  //
                                  "...........",  //
                                  "#.....===..",  //
                                  "##.........",  //
                                  "#..===....#",  //
                                  ".........##",  //
                                  "....^.===.#",  //
                                  "...........",  //
                                  "...====...."}};

// With a box off the direct route.
const std::vector<Module> treasuries{{"....===....",  //
                                      "...........",  //
                                      ".===.......",  //
                                      "..........b",  //
                                      "...===..===",  //
                                      "...........",  //
                                      "......===..",  //
                                      "...........",  //
                                      "....===....",  //
                                      "...........",  //
                                      "......===..",  //
                                      "...........",  //
                                      "....===...."},
                                     {"....===....",  //
                                      "...........",  //
                                      "......===..",  //
                                      "b..........",  //
                                      "=^=..===...",  //
                                      "...........",  //
                                      "...===.....",  //
                                      "...........",  //
                                      "......===..",  //
                                      "...........",  //
                                      "...===.....",  //
                                      "...........",  //
                                      "....===...."}};

const Module top{"###########",  //
                 "...........",  //
                 "...........",  //
                 "...........",  //
                 "...........",  //
                 "...........",  //
                 "..b..b..b..",  //
                 "####===####",  //
                 "...........",  //
                 "...===.....",  //
                 "...........",  //
                 "......===..",  //
                 "....===...."};

const std::vector<TileLetter> letters{
    {'#', CastleWall}, {'=', WoodenPlatform}, {'^', SpikeTrapHalloween}, {'b', GiftBox}};

// Without a list of prizes there is candy in the box, which the merchant of the tower takes.
void FillBox(World& world, Vector2i p, const std::vector<PackDrop>& prizes) {
    auto* box = As<IGiftBox>(world.GetWorldItemData(p));
    if (!box) return;
    PackDrop prize{InventoryKey(HalloweenCandy), 25};
    if (!prizes.empty())
        if (const PackDrop& drawn = prizes[std::size_t(Random::Range(0, int(prizes.size())))]; drawn.item != prize.item)
            prize = drawn;  // the list's own candy would be less than on the way up
    box->AddItemToGiftBox(prize.item, prize.amount * mostRunners, nullptr);
    box->SetTakeAmount(prize.amount);
}

const Source ENTRY{[] {
    Yield boxes{.things = {HalloweenCandy}};
    for (int week = 1; const ItemPack* pack = ItemPacks::FindItemPack("HalloweenBooster" + std::to_string(week));
         week++)
        for (const PackDrop& drop : pack->randomDropsBucket1) boxes.things.push_back(drop.item.blockType);
    return Yields{boxes};
}};

void Build(World& world, int) {
    FillBackground(world,
                   [](Vector2i p) { return p.y % 13 == 9 && p.x % 4 == 2 ? WindowCastle : CastleWallBackground; });
    for (int y = 0; y < world.worldSizeY; y++)
        for (const int x : {0, width - 1}) world.SetBlock(CastleWall, {x, y});
    for (int y = 0; y < floorRows; y++)
        for (int x = 1; x < width - 1; x++) world.SetBlock(CastleWall, {x, y});
    const ItemPack pack = ItemPacks::GetHalloweenTowerItemPackByDate(BrindleTime::Get());
    for (int i = 0; i < moduleCount; i++) {
        const bool isLast = i == moduleCount - 1, hasBox = i % 3 == 2 && !isLast;
        const std::vector<Module>& pool = hasBox ? treasuries : stairs;
        const Module& module = isLast ? top : pool[std::size_t(Random::Range(0, int(pool.size())))];
        PutModule(world, module, {{1, floorRows + i * moduleRows}, Random::Range(0, 2) == 0}, letters,
                  [&](Vector2i p, char letter) {
                      if (letter == 'b') FillBox(world, p, isLast ? pack.randomDropsBucket1 : std::vector<PackDrop>());
                  });
    }
    world.playerStartPosition = world.playerSpawnPoint = {width / 2, floorRows + 1};  // on the first step
    world.worldBackground = LayerBackgroundType::NightBackground;
    LockForAll(world, {0, 0});
}

std::vector<std::int32_t> Figures(const Course&) {
    HalloweenTowerClientSpecialData run;
    run.towerMaxY = fireEnds;
    run.exitXPBonus = exitExperience;
    for (int i = 2; i < moduleCount - 1; i += 3)
        run.giftBoxModuleData.push_back({floorRows + i * moduleRows, moduleRows});
    return run.GetEventData();
}

// --- The price: souls or gems, as the player has told Igor. The server asks which on each arrival, until it is paid.

struct Debt {
    bool isOpen = false;
};
std::optional<int> Charge(Session& session, const Course&) {
    InRun<Debt>(session).isOpen = true;
    return 0;
}
bool Owes(const Session& session) { return InRun<Debt>(session).isOpen; }

const std::vector<QuestItem>& Prices() {
    static const std::vector<QuestItem> none;
    const QuestGiver* igor = QuestGivers::GetQuestGiver("Igor");
    const QuestGiverPhase* phase = igor ? igor->GetPhaseInfo(igor->GetQuestlineLength() - 1) : nullptr;
    return phase ? phase->completeRequirements : none;
}

bool Take(Session& session, const QuestItem& price) {
    PlayerData& player = session.account->record;
    if (!price.IsMet(player)) return false;
    session.account->isChanged = true;
    if (price.Key().IsNone()) {
        player.UseGemsIfPossible(price.amount);
        session.Send(Message("RG").Add(NetStrings::Amount, price.amount));
        KeepPrice(session, {.gems = price.amount});
        return true;
    }
    const CollectableData souls(price.blockType, std::int16_t(price.amount), price.Key().itemType);
    player.RemoveItemsFromInventory(price.Key(), price.amount);
    session.Send(Message("RIi").Add(NetStrings::removeItem, souls.GetAsBSON()));
    KeepPrice(session, {.item = price.Key(), .amount = price.amount});
    return true;
}

void AnswerPayment(Session& session, const BSONObject& request) {
    if (!session.room || !InRun<Debt>(session).isOpen) return;
    const std::string wanted = request[NetStrings::QuestPhasePaymentMethod].stringValue();
    for (const QuestItem& price : Prices())
        if (price.PaymentId() == wanted && Take(session, price)) InRun<Debt>(session).isOpen = false;
}

// --- The course. The client knows by itself who has died.

Message Record(const std::vector<std::int32_t>& figures) {
    return Message("WREU")
        .Add(NetStrings::WorldRandomEventType, event)
        .Add(NetStrings::WorldClientSpecialData, figures);
}
Message Timer(const Course&, const std::vector<std::int64_t>& times) {
    std::vector<std::int64_t> values = times;
    const std::int64_t wait = (times[1] - BrindleTime::Get().ticks) / TimeSpan::ticksPerMillisecond;
    values.insert(values.begin() + 2, std::max<std::int64_t>(0, wait));
    return Message("WREU")
        .Add(NetStrings::WorldRandomEventType, event)
        .Add(NetStrings::WorldRandomEventValueUpdate, values);
}
std::optional<Message> Lost(const Course&, const Loser&) { return std::nullopt; }
void TellEnd(Session& player) {
    player.Send(
        Message("WREU").Add(NetStrings::WorldRandomEventType, event).Add(NetStrings::WorldRandomEventStartStop, false));
}

struct Question {  // of this visit
    bool isAsked = false;
    double patience = 5;  // seconds; the client knows the answer
};
void AskDebtors(Course& course, double seconds) {
    for (Session* player : course.OnTheWay()) {
        if (!Owes(*player)) continue;
        auto& [isAsked, patience] = player->Of<Question>();
        if (!std::exchange(isAsked, true)) player->Send(Message("QP"));
        patience -= seconds;
        if (patience <= 0 && course.phase == Course::Phase::Running) TellEnd(*player), course.End(*player);
    }
}

const CourseKind tower{.world = WorldType::HalloweenTower,
                       .number = 0,
                       .build = Build,
                       .figures = Figures,
                       .pay = Charge,
                       .owes = Owes,
                       .lost = Lost,
                       .timeIsUp = TellEnd,
                       .pace = {4000, 60, 120},
                       .way = {.from = -2, .to = fireEnds, .rises = true},
                       .record = Record,
                       .timer = Timer};

bool IsWithIgor(const Session& session) {
    bool found = false;
    if (session.isInside && session.room->world.worldType == WorldType::Igor)
        session.room->world.ForEachWorldItem([&](Vector2i p, const WorldItem& item) {
            const auto* igor = As<IQuestNPC>(item);
            found |= igor && igor->questLineType == "Igor" && session.Reaches(p, 2);
        });
    return found;
}
Room* Find(Session& session, const WorldItem&) {
    const auto canPay = [&](const QuestItem& price) { return price.IsMet(session.account->record); };
    const bool mayEnter =
        IsWithIgor(session) && EventDates::IsEventActive(event) && std::ranges::any_of(Prices(), canPay);
    return mayEnter ? &Course::Find(session.server, tower) : nullptr;
}
const RunKind way{WorldType::HalloweenTower, Find};

// Players who have opened all boxes at the top have won.
void LookForWinners(Course& course) {
    std::vector<int> boxes;
    course.room.world.ForEachWorldItem([&](Vector2i p, const WorldItem& item) {
        if (As<IGiftBox>(item) && p.y > fireEnds) boxes.push_back(item->itemId);
    });
    for (Session* player : course.OnTheWay()) {
        const auto& opened = player->account->record.giftBoxesAccessed;
        const auto isOpen = [&](int box) { return std::ranges::count(opened, box) > 0; };
        if (!std::ranges::all_of(boxes, isOpen)) continue;
        course.Reward(*player, exitExperience, 0, Told::ByXP);
    }
}

void Run(Room& room, double seconds) {
    Course* course = room.Find<Course>();
    if (!course || course->kind != &tower) return;
    AskDebtors(*course, seconds);
    if (course->phase == Course::Phase::Running) LookForWinners(*course);
}
const RoomClock ENTRY{Run};

const RequestTable ENTRY{{"QP", AnswerPayment}};
}  // namespace Towers
