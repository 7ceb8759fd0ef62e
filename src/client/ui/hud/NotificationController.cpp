#include "client/ui/hud/NotificationController.h"

#include <algorithm>

#include "client/avatar/Player.h"
#include "client/session/ControllerFinder.h"
#include "client/session/SceneLoader.h"
#include "client/ui/framework/OverHeads.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/DestroyTextAnimation.h"
#include "client/world/WorldController.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Clock.h"
#include "engine/text/TextLabel.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "model/config/Geometry.h"
#include "model/config/rules/ItemKinds.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

namespace {
const ControllerFinder ENTRY{"NotificationController", ControllerHelper::notificationController};

void MakeNotifications() {
    Node* node = Node::Create("NotificationController");
    node->tag = "NotificationController";
    node->AddComponent<NotificationController>();
}
const SceneMaker ENTRY{SceneLoader::worldSceneName, MakeNotifications};

struct Look {
    int poolSize;
    float fontSize;  // in pixels of the world's art
    Color color;
    float speed, rise;
    float scatter = 0;  // sideways, so that several in a row can be read
};
constexpr Look looks[] = {
    {10, 16, Color::FromBytes(255, 246, 214), 0.8f, 0.2f},       // Normal
    {10, 32, Color::FromBytes(255, 226, 120), 0.6f, 0.3f},       // Large
    {2, 32, Color::FromBytes(255, 226, 120), 0.6f, 0.2f},        // OverPlayer
    {3, 32, Color::FromBytes(255, 96, 72), 1.2f, 0.7f, 0.15f},   // CriticalDamage
    {8, 16, Color::FromBytes(255, 158, 96), 1.4f, 0.6f, 0.15f},  // NormalDamage
    {3, 16, Color::FromBytes(150, 240, 255), 1, 0.35f},          // Gems
    {10, 32, Color::FromBytes(255, 236, 110), 1.4f, 0.3f},       // HitText
};
constexpr Color outline = Color::FromBytes(34, 24, 40);
constexpr float lettersASecond = 16;  // reading speed: a long text stays longer
constexpr double muteSeconds = 0.5, hitTextMuteSeconds = 1;

DestroyTextAnimation* MakeText(const Look& look, bool followsPlayer) {
    Node* node = Node::Create("Notification");
    TextLabel* label = node->AddComponent<TextLabel>();
    TextStyle style;
    style.size = look.fontSize;
    style.outline = outline;
    style.align = TextAlign::Center;
    style.rows = TextRows::Middle;
    label->text.SetStyle(style);
    label->color = look.color;
    label->sortingLayer = NotificationController::sortingLayer;
    DestroyTextAnimation* animation = node->AddComponent<DestroyTextAnimation>();
    animation->animationSpeed = look.speed;
    animation->moveToOffset = {0, look.rise};
    animation->moveToRandomXOffsetMax = look.scatter;
    animation->relativeToPlayer = followsPlayer;
    animation->doNotDestroyAtEnd = true;
    return animation;
}

// Text too long for one line in large letters gets small ones, and if it is still too long, breaks into lines. If its
// tile is in view, so is the whole text.
Vector2 FitIntoView(TextLabel& label, Vector2 place, const Look& look) {
    const Camera* camera = Camera::Main();
    const Rect view = camera ? camera->Visible() : Rect();
    const float widest = view.width * label.pixelsPerUnit * 0.6f;
    TextStyle style = label.text.Style();
    for (style.size = look.fontSize; style.size >= looks[0].fontSize; style.size /= 2) {
        label.text.SetStyle(style);
        if (label.text.PreferredSize().x <= widest) break;
    }
    label.box = label.text.PreferredSize(widest) + Vector2{2, 0};
    constexpr float overHeads = 2.5f * ConfigData::tileSizeY;  // texts start that high above an avatar
    if (!camera || (!view.Contains(place) && !view.Contains(place - Vector2{0, overHeads}))) return place;
    const Vector2 half = label.Size() / 2;
    place = {std::max(view.x + half.x, std::min(place.x, view.Right() - half.x)),
             std::max(view.y + half.y, std::min(place.y, view.Top() - half.y - look.rise))};
    const Vector2 from = camera->SceneToScreen(place - half),
                  to = camera->SceneToScreen(place + half + Vector2{0, look.rise});
    const Rect clear = OverHeads::ClearOfDisplay({from.x, from.y, to.x - from.x, to.y - from.y});
    return camera->ScreenToScene({clear.x, clear.y}) + half;
}

// Whether the same text, shown again at `place`, would overlap the earlier one.
bool IsCoveredBy(const DestroyTextAnimation& earlier, Vector2 place, const std::string& text) {
    const auto* label = earlier.GetComponent<TextLabel>();
    if (!earlier.node->IsActive() || label->text.Text() != text) return false;
    const Vector2 size = label->Size(), way = earlier.node->Position().XY() - place;
    return std::abs(way.x) < size.x && std::abs(way.y) < 2 * size.y;
}

// The colour of a blow's text depends on the weapon.
Color ColorOfHitText(BlockType weapon) {
    if (weapon == BlockType::None) return looks[std::size(looks) - 1].color;
    return ConfigData::IsPickaxe(weapon) ? Color::FromBytes(190, 226, 255) : Color::FromBytes(255, 150, 110);
}

// An open screen hides texts in the world, so they are shown on the screen. Exceptions are those that other players
// cause, too.
bool SaidOnScreen(NotificationController& notes, NotificationType type,
                  const NotificationController::Parameters& parameters = {}) {
    const RootUI* root = ControllerHelper::rootUI;
    const Screen onTop = root ? root->GetTopMostMenuItem() : Screen::None;
    if (onTop == Screen::None || onTop == Screen::GameplayUI) return false;
    if (type == NotificationType::Fertilized || type == NotificationType::CrossBreed) return false;
    notes.MakeUINotification(type, root->GetMenufromCache(onTop)->node, parameters);
    return true;
}

std::optional<NotificationType> Answer(WorldJoinResult result) {
    switch (result) {
        case WorldJoinResult::TooManyPlayersInServer: return NotificationType::TooManyPlayersInServer;
        case WorldJoinResult::TooManyPlayersInWorld: return NotificationType::TooManyPlayersInWorld;
        case WorldJoinResult::MaintenanceStarting: return NotificationType::MaintenanceStarting;
        case WorldJoinResult::NotValidWorldName: return NotificationType::NotValidWorldName;
        case WorldJoinResult::UserIsBanned: return NotificationType::UserIsBanned;
        case WorldJoinResult::AdminLockedWorld: return NotificationType::AdminLockedWorld;
        case WorldJoinResult::WorldUnavailable:
        case WorldJoinResult::ServerTimeOut: return NotificationType::WorldUnavailable;
        default: return std::nullopt;
    }
}
}  // namespace

bool NotificationController::MayShow(MuteList list, NotificationType type, Vector2i mapPoint) {
    auto& entries = muted[std::size_t(list)];
    const double now = Clock::unscaledTime;
    std::erase_if(entries, [now](const Muted& entry) { return entry.until <= now; });
    for (const Muted& entry : entries)
        if (entry.type == type && entry.mapPoint == mapPoint) return false;
    entries.push_back({type, mapPoint, now + (list == MuteList::HitText ? hitTextMuteSeconds : muteSeconds)});
    return true;
}

DestroyTextAnimation* NotificationController::Show(Kind kind, Vector2 place, const std::string& text) {
    const Look& look = looks[std::size_t(kind)];
    Pool& pool = pools[std::size_t(kind)];
    pool.texts.resize(std::size_t(look.poolSize));
    if (kind == Kind::Normal || kind == Kind::Large || kind == Kind::OverPlayer)  // each blow gets its own text
        for (const Ref<DestroyTextAnimation>& earlier : pool.texts)
            if (earlier && IsCoveredBy(*earlier, place, text)) {
                earlier->node->SetPosition(FitIntoView(*earlier->GetComponent<TextLabel>(), place, look));
                earlier->StartAnimation(false);
                return earlier;
            }
    Ref<DestroyTextAnimation>& shown = pool.texts[pool.next];
    pool.next = (pool.next + 1) % pool.texts.size();
    if (!shown) shown = MakeText(look, kind == Kind::OverPlayer);
    shown->SetText(text);
    shown->node->SetPosition(FitIntoView(*shown->GetComponent<TextLabel>(), place, look));
    const int letters = shown->GetComponent<TextLabel>()->text.CharacterCount();
    shown->animationSpeed = std::min(look.speed, lettersASecond / float(letters + 1));
    shown->StartAnimation();
    shown->node->SetActive(true);
    return shown;
}

bool NotificationController::IsLargeTextShown() const {
    for (const Kind kind : {Kind::Large, Kind::OverPlayer})
        for (const Ref<DestroyTextAnimation>& text : pools[std::size_t(kind)].texts)
            if (text && text->node->IsActive()) return true;
    return false;
}

void NotificationController::ShowOverTile(Kind kind, NotificationType type, Vector2i mapPoint,
                                          const Parameters& parameters) {
    const WorldController* controller = ControllerHelper::worldController;
    if (!controller || !controller->world || SaidOnScreen(*this, type, parameters)) return;
    mapPoint.y = std::min(mapPoint.y, controller->world->worldSizeY - 1);
    if (MayShow(kind == Kind::Large ? MuteList::Large : MuteList::Normal, type, mapPoint))
        Show(kind, WorldController::ConvertMapPointToWorldPoint(mapPoint), GetNotificationText(type, parameters));
}

void NotificationController::MakeNotification(NotificationType type, Vector2i mapPoint, const Parameters& parameters) {
    ShowOverTile(Kind::Normal, type, mapPoint, parameters);
}
void NotificationController::MakeNotification(WorldJoinResult result, Vector2i mapPoint) {
    if (const auto type = Answer(result)) MakeNotification(*type, mapPoint);
}
void NotificationController::MakeLargeNotification(NotificationType type, Vector2i mapPoint,
                                                   const Parameters& parameters) {
    ShowOverTile(Kind::Large, type, mapPoint, parameters);
}

bool NotificationController::MakeRandomHitTextNotification(Vector2i mapPoint, const std::string& text,
                                                           BlockType weapon) {
    if (!MayShow(MuteList::HitText, NotificationType::RandomHitText, mapPoint)) return false;
    Show(Kind::HitText, WorldController::ConvertMapPointToWorldPoint(mapPoint),
         GetNotificationText(NotificationType::RandomHitText, {text}))
        ->SetColor(ColorOfHitText(weapon));
    return true;
}

void NotificationController::MakeTextNotification(Vector2 worldPoint, const std::string& text, float mostSpeed) {
    DestroyTextAnimation* shown = Show(Kind::Large, worldPoint, text);
    shown->animationSpeed = std::min(shown->animationSpeed, mostSpeed);
}

void NotificationController::MakeLargeNotificationAtLocalPlayer(NotificationType type) {
    const WorldController* controller = ControllerHelper::worldController;
    const Player* player = controller && controller->world ? controller->player.Get() : nullptr;
    if (!player || SaidOnScreen(*this, type) || !MayShow(MuteList::Large, type, player->GetPlayerMapPoint())) return;
    const Vector2 place = player->node->Position().XY() + Vector2{0, 1.5f * ConfigData::tileSizeY};
    Show(Kind::OverPlayer, place, GetNotificationText(type));
}

void NotificationController::MakeCriticalDamageNotification(Vector2 point, const std::string& damage) {
    Show(Kind::CriticalDamage, point, GetNotificationText(NotificationType::CriticalDamage, {damage}));
}
void NotificationController::MakeNormalDamageNotification(Vector2 point, const std::string& damage) {
    Show(Kind::NormalDamage, point, GetNotificationText(NotificationType::NormalDamage, {damage}));
}
void NotificationController::MakeAIEnemyGemsCollectedNotification(Vector2 point, const std::string& gems) {
    Show(Kind::Gems, point, GetNotificationText(NotificationType::AIEnemyGemsCollected, {gems}));
}

void NotificationController::MakeUINotification(NotificationType type, const Node* over, const Parameters& parameters,
                                                NotificationColor color, float speedMultiplier) {
    RootUI* root = ControllerHelper::rootUI;
    if (!root || !root->IsActiveAndEnabled() || !over || !MayShow(MuteList::Screen, type, {})) return;
    static constexpr Color colors[] = {Color::FromBytes(255, 246, 214), Color::FromBytes(255, 104, 84),
                                       Color::FromBytes(150, 236, 96)};
    const Vector2 screen = root->node->rectangle->Size();
    const std::string text = GetNotificationText(type, parameters);
    bool isRepeated = false;
    for (const auto& piece : RootUI::GetParentForMenus()->Children()) {
        const auto* earlier = piece->GetComponent<DestroyTextAnimation>();
        if (!earlier || piece->GetComponent<Label>()->Text() != text) continue;
        isRepeated = true;
        Destroy(piece.get());
    }
    Node* node = CreatePiece("Notification", RootUI::GetParentForMenus());
    Label* label = node->AddComponent<Label>();
    TextStyle style;
    style.size = 16 * (Canvas::ArtPixel() + 1);
    style.outline = outline;
    style.align = TextAlign::Center;
    style.rows = TextRows::Middle;
    label->SetStyle(style);
    label->color = colors[std::size_t(color)];
    label->SetText(text);

    // Above the finger, and never beyond an edge.
    const float rise = style.size * 2;
    node->rectangle->SetSize(label->PreferredSize(screen.x * 0.7f) + Vector2{2, 0});
    const Vector2 half = node->rectangle->Size() / 2, place = over->Position().XY() + Vector2{0, rise};
    node->SetPosition({std::clamp(place.x, half.x, screen.x - half.x),
                       std::max(half.y, std::min(place.y, screen.y - half.y - rise))});

    DestroyTextAnimation* animation = node->AddComponent<DestroyTextAnimation>();
    animation->animationSpeed = 0.6f * speedMultiplier;
    animation->moveToOffset = {0, rise};
    animation->StartAnimation(!isRepeated);
}
