// A character on its tile: it looks at players nearby, greets them, and has a hopping sign above its head while it has
// news.
#include <algorithm>

#include "base/Random.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/FloatingUIElementUtility.h"
#include "client/ui/framework/OverHeads.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/framework/ScreenScale.h"
#include "client/ui/widgets/HoppingBadge.h"
#include "client/view/FreeSpaceController.h"
#include "client/view/GenericStorage.h"
#include "client/view/TileFigure.h"
#include "client/world/WorldController.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/LayoutFile.h"
#include "features/characters/Characters.h"
#include "features/characters/OverHead.h"
#include "model/config/NpcTypes.h"
#include "model/config/Times.h"
#include "model/config/rules/Npcs.h"
#include "model/data/DailyQuest.h"
#include "model/items/NPCs.h"
#include "model/items/Signs.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/world/World.h"

namespace {
constexpr int greetingDistance = 3;  // in tiles
constexpr float halfTile = 0.16f;
constexpr Vector2 overHead{0, 0.46f};

// --- The kinds. An item's data may be of the wrong type: then there is nothing to show or say.

// Players need the old fisherman's rod before they can fish, so he has news until they have bought it.
bool HasFirstRod(const WorldItem& item) {
    const auto* informant = As<IInfoNPC>(item);
    return informant && InfoType(informant->infoType) == InfoType::OldFisherman &&
           StaticPlayer::playerData->CanPlayerBuyFTUESoldItemID(FTUESoldItemID::FishingKit);
}
bool HasNews(const IInfoNPC& informant) {
    const PlayerData& me = *StaticPlayer::playerData;
    switch (const auto topic = InfoType(informant.infoType)) {
        case InfoType::Help: return StaticPlayer::IsHelpNotificationRequired();
        case InfoType::DailyBonus: return me.IsDailyBonusClaimable();
        case InfoType::WOTW: return StaticPlayer::IsWotwNotificationRequired();
        case InfoType::JetRace:
            if (me.currentWorldType == WorldType::Hangar) return false;
            [[fallthrough]];
        default: return me.IsInfoNPCVersionNotificationRequired(topic);
    }
}
bool HasNews(const IVendorNPC& vendor) {
    return std::ranges::any_of(vendor.vendorNPCCatalogs, [](int catalog) {
        return StaticPlayer::playerData->IsVendorCatalogVersionNotificationRequired(VendorNPCCatalog(catalog));
    });
}
template <class Record>
bool HasNews(const WorldItem& item) {
    const auto* record = As<Record>(item);
    return record && HasNews(*record);
}
// One of the first quests sends newcomers here.
bool IsLookedFor(const PlayerData& newcomer) {
    return std::ranges::any_of(newcomer.GetTutorialQuests(), [](const auto& quest) {
        const DailyQuestStep* step = quest->Step();
        return step && step->extraArgs == ExtraArgsType::Daily_Quest && !quest->IsQuestCompleted();
    });
}
bool HasDailyQuest(const WorldItem&) {
    const PlayerData& me = *StaticPlayer::playerData;
    return IsLookedFor(me) || me.IsDailyQuestNotificationNeeded(true);
}
bool HasClanQuest(const WorldItem&) {
    const PlayerData& me = *StaticPlayer::playerData;
    return me.clanId == ControllerHelper::worldController->world->clanID && me.IsClanQuestPersonalNotificationNeeded();
}
bool HasTutorialQuest(const WorldItem&) { return StaticPlayer::playerData->IsTutorialQuestNotificationNeeded(); }

const Sprite* Card(const IInfoNPC& record) {
    return ControllerHelper::genericStorage->GetSpriteForCard(InfoNPCVisualType(record.infoNPCVisualLookType));
}
const Sprite* Card(const IQuestNPC& record) {
    return ControllerHelper::genericStorage->GetSpriteForCard(QuestNPCVisualType(record.questNPCVisualLookType));
}
const Sprite* Card(const IVendorNPC& record) {
    return ControllerHelper::genericStorage->GetSpriteForCard(VendorNPCVisualLookType(record.vendorNPCVisualLookType));
}
template <class Record>
const Sprite* Card(const WorldItem& item) {
    const auto* record = As<Record>(item);
    return record ? Card(*record) : nullptr;
}

std::string GreetingOfInformant(const WorldItem& item) {
    const auto* informant = As<IInfoNPC>(item);
    if (!informant) return "";
    return ConfigData::GetInfoNPCRandomText(InfoNPCVisualType(informant->infoNPCVisualLookType),
                                            StaticPlayer::theRealPlayername,
                                            StaticPlayer::playerData->IsPlayerCurrentlyVIP());
}
std::string GreetingOfVendor(const WorldItem& item) {
    const auto* vendor = As<IVendorNPC>(item);
    return vendor ? ConfigData::GetVendorNPCRandomText(VendorNPCVisualLookType(vendor->vendorNPCVisualLookType)) : "";
}

enum class Looks : std::uint8_t { AtWhoIsNear, AtThePlayer, AsTheWrenchTurnedIt };

struct Kind {
    BlockType block;
    const Sprite* (*card)(const WorldItem& item) = nullptr;  // null if it has only one look
    bool (*hasNews)(const WorldItem& item) = nullptr;
    std::string (*greeting)(const WorldItem& item) = nullptr;
    Looks looks = Looks::AtWhoIsNear;
    int signDistance = 2;  // nearer, the bubble is shown instead
};
const Kind kinds[] = {
    {BlockType::InfoNPC, Card<IInfoNPC>, HasNews<IInfoNPC>, GreetingOfInformant},
    {BlockType::VendorNPC, Card<IVendorNPC>, HasNews<IVendorNPC>, GreetingOfVendor},
    {BlockType::QuestNPC, Card<IQuestNPC>},
    {BlockType::DailyQuestNPC, nullptr, HasDailyQuest, nullptr, Looks::AtThePlayer},
    {BlockType::ClanQuestBot, nullptr, HasClanQuest, nullptr, Looks::AsTheWrenchTurnedIt, 1},
    {BlockType::TutorialQuestNPC, nullptr, HasTutorialQuest, nullptr, Looks::AtThePlayer},
    {BlockType::TutorialBot},
};

void LetButterfliesFly(Node* around) {
    auto* butterflies = Node::Create("Butterflies", around)->AddComponent<ParticleSystem>();
    butterflies->node->SetLayer(around->Layer());
    butterflies->sortingLayer = int(BlockSortingLayerType::PropsEffects);
    butterflies->look = {
        .sprites = {Sprites::Find("blocks/ButterflyDayTigerLongtail"), Sprites::Find("blocks/ButterflyDayBlueEmperor")},
        .rate = 1.5f,
        .lifetime = {2, 4},
        .speed = {0.05f, 0.15f},
        .spread = 180,
        .area = {0.25f, 0.2f},
        .size = {0.08f, 0.12f},
        .spin = {-40, 40}};
    butterflies->Play();
}

// --- The sign over its head, drawn above the world's texts and below the HUD

Ref<Node> signs;
void MakeSigns() {
    signs = CreatePiece("NewSigns", RootUI::GetParentForMenus());
    const float scale = ScreenScale::globalScaleFactorForFloatElements();
    signs->SetLocalScale({scale, scale});
}
const WorldScreensListener ENTRY{MakeSigns, nullptr, 40};

class NewSign {
public:
    ~NewSign() {
        if (node) Destroy(node.Get());
    }
    bool IsShown() const { return node && node->IsActiveSelf(); }
    void Show(bool shows, Vector2 feet) {
        if (shows && !node && signs) node = Layouts::Load("NewSign", signs);
        if (!node) return;
        if (shows != IsShown()) {
            node->SetActive(shows);
            auto* icon = node->Find("Icon")->GetComponent<Image>();
            // Neighbours don't hop in step.
            shows ? badge.Show(icon, Random::Range(0.2f, 0.6f)) : badge.Rest(icon);
        }
        if (!shows) return;
        node->SetLocalPosition(FloatingUIElementUtility::GetFloatingUILocalPos(feet, overHead));
        const Vector2 foot = node->Position().XY(), size = node->Find("Icon")->rectangle->OnScreen().Size();
        hanging.Place({foot.x - size.x / 2, foot.y, size.x, size.y});  // the sign hops inside it
    }

private:
    Ref<Node> node;
    HoppingBadge badge;
    Hanging hanging{Hanging::Kind::Fixed};
};

// --- The character

class TileCharacter : public TileActor {
public:
    bool isTalking = false;
    Ref<CharacterBody> body;

    void Start() override {
        const BlockType block = TheWorld().GetBlockType(mapPoint);
        kind = std::ranges::find(kinds, block, &Kind::block);
        if (kind == std::end(kinds)) return;
        Node* feet = Node::Create("Body", node);
        feet->SetLocalPosition({0, -halfTile});
        body = feet->AddComponent<CharacterBody>();
        feet->SetLayer(node->Layer(), true);
        const Sprite* card = kind->card ? kind->card(Item()) : nullptr;
        card ? body->Wear(card) : body->Wear(block);
        Turn(StandsToTheRight());
        const auto* questGiver = As<IQuestNPC>(Item());
        if (questGiver && QuestNPCVisualType(questGiver->questNPCVisualLookType) == QuestNPCVisualType::Butterfly)
            LetButterfliesFly(node);
        RefreshNews();
    }

    void RefreshNews() {
        hasNews = body && StaticPlayer::playerData && kind->hasNews &&
                  (HasFirstRod(Item()) || (!IsBesideTheFirstQuest() && kind->hasNews(Item())));
    }
    bool HasNewSign() const { return sign.IsShown(); }

    void MessageHidden() {
        isTalking = false;
        if (body) body->Do(CharacterBody::Pose::Idle);
        FreeSpaceController::ForceUpdate();
    }

    void LateUpdate() override {
        const Player* avatar = ControllerHelper::worldController->player;
        if (!body || !avatar || !StaticPlayer::playerData) return;
        const Vector2i way = avatar->GetPlayerMapPoint() - mapPoint;
        const int distance = std::max(std::abs(way.x), std::abs(way.y));
        const bool isNear = distance <= greetingDistance;
        const bool watches =
            kind->looks == Looks::AtThePlayer || (kind->looks == Looks::AtWhoIsNear && isNear && !PointsToTheRight());
        Turn(watches ? node->Position().x < avatar->node->Position().x : StandsToTheRight());

        if (!isNear)
            mayGreet = true;
        else if (mayGreet && !isTalking)
            Greet();

        const bool showedSign = sign.IsShown();
        sign.Show(hasNews && !isTalking && distance > kind->signDistance, node->Position().XY() - Vector2{0, halfTile});
        if (showedSign && !sign.IsShown()) FreeSpaceController::ForceUpdate();
    }

private:
    // While the first quests lead newcomers to the daily quest robot, it is the only one with news.
    bool IsBesideTheFirstQuest() const {
        return kind->block != BlockType::DailyQuestNPC && TheWorld().ContainsBlock(BlockType::DailyQuestNPC) &&
               IsLookedFor(*StaticPlayer::playerData);
    }
    static const World& TheWorld() { return *ControllerHelper::worldController->world; }
    WorldItem Item() const { return TheWorld().GetWorldItemData(mapPoint); }

    // A robot that points the way doesn't turn away from it.
    std::optional<bool> PointsToTheRight() const {
        using enum TutorialBotBodyAnimationType;
        const auto* robot = As<TutorialBotData>(Item());
        const auto does = TutorialBotBodyAnimationType(robot ? robot->bodyAnimation : 0);
        return does == PointRight ? std::optional(true) : does == PointLeft ? std::optional(false) : std::nullopt;
    }
    bool StandsToTheRight() const {
        const WorldItem item = kind->looks == Looks::AtThePlayer ? nullptr : Item();
        if (const auto points = PointsToTheRight()) return *points;
        return !item || item->blockDirection == BlockDirection::Right;
    }
    void Turn(bool toTheRight) {
        if (isTurnedRight == toTheRight) return;
        isTurnedRight = toTheRight;
        body->Turn(toTheRight);
    }

    void Greet() {
        mayGreet = false;
        const std::string greeting = kind->greeting ? kind->greeting(Item()) : "";
        if (greeting.empty()) return;
        isTalking = true;
        // The only informant with a greeting is the one for VIPs, who cheers when he sees one.
        const bool isGlad = kind->block == BlockType::InfoNPC && StaticPlayer::playerData->IsPlayerCurrentlyVIP();
        body->Do(isGlad ? CharacterBody::Pose::Cheer : CharacterBody::Pose::Talk);
        ControllerHelper::worldController->ShowRemoteTimedSignMessage(mapPoint, ConfigData::vendorNPCMessageShowTime,
                                                                      greeting);
    }

    const Kind* kind = nullptr;
    NewSign sign;
    bool hasNews = false, mayGreet = true, isTurnedRight = true;
};
const TileFigure<TileCharacter> ENTRY{BlockType::InfoNPC,       BlockType::VendorNPC,        BlockType::QuestNPC,
                                      BlockType::DailyQuestNPC, BlockType::TutorialQuestNPC, BlockType::TutorialBot,
                                      BlockType::ClanQuestBot};
}  // namespace

bool Characters::HasNewSign(Vector2i mapPoint) {
    const auto* character = TileFigures::At<TileCharacter>(mapPoint);
    return character && character->HasNewSign();
}
bool Characters::IsTalking(Vector2i mapPoint) {
    const auto* character = TileFigures::At<TileCharacter>(mapPoint);
    return character && character->isTalking;
}
void Characters::Do(Vector2i mapPoint, CharacterBody::Pose pose, float seconds) {
    auto* character = TileFigures::At<TileCharacter>(mapPoint);
    if (character && character->body) character->body->Do(pose, seconds);
}
void Characters::Speak(Vector2i mapPoint, const TutorialBotData& robot) {
    auto* character = TileFigures::At<TileCharacter>(mapPoint);
    if (character && character->body) character->body->Speak(robot);
}
void Characters::NPCMessageHidden(Vector2i mapPoint) {
    if (auto* character = TileFigures::At<TileCharacter>(mapPoint)) character->MessageHidden();
}
void Characters::RefreshNews() {
    const WorldController* controller = ControllerHelper::worldController;
    if (!controller || !controller->world) return;
    for (const Kind& kind : kinds)
        for (const Vector2i place : controller->world->GetMapPointsOfBlockType(kind.block))
            if (auto* character = TileFigures::At<TileCharacter>(place)) character->RefreshNews();
}
