// A tag is a value, from which Write makes the whole label. Every change goes through the value.
#include "client/avatar/NameTags.h"

#include "base/Log.h"
#include "client/avatar/Flags.h"
#include "client/avatar/Player.h"
#include "client/avatar/remote/NetworkPlayers.h"
#include "client/looks/HangingLabel.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/session/SceneLoader.h"
#include "client/ui/inventory/InventoryControl.h"
#include "client/world/WorldController.h"
#include "engine/draw/OptionalSprite.h"
#include "engine/scene/Scene.h"
#include "features/cards/Cards.h"
#include "features/characters/Characters.h"
#include "model/player/PlayerAuthorityLevelHelper.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/NetStrings.h"
#include "model/requests/SocialRequests.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

namespace {
const SceneMaker ENTRY{SceneLoader::worldSceneName,
                       [] { Node::Create("PlayerNames")->AddComponent<PlayerNamesManager>(); }};

constexpr int orderInLayer = 120;  // in front of the avatar's own sprites

constexpr Color vipStatusColor = Color::FromBytes(255, 214, 92), adminStatusColor = Color::FromBytes(255, 110, 96),
                modStatusColor = Color::FromBytes(122, 230, 112),
                influencerStatusColor = Color::FromBytes(255, 150, 214);

PlayersName* LabelOver(Node* avatar) {
    Node* wrapper = avatar->Find("UIWrapper");
    if (!wrapper) return nullptr;
    Node* node = wrapper->Find("PlayerName");
    if (node) return node->GetComponent<PlayersName>();
    node = Node::Create("PlayerName", wrapper);
    node->SetLayer(avatar->Layer());
    auto* label = node->AddComponent<PlayersName>();
    label->body = avatar->Find("Wrapper");
    label->overFeet = 0.54f;
    label->sortingLayer = int(BlockSortingLayerType::Player);
    label->sortingOrder = orderInLayer;
    return label;
}

// --- What it says

constexpr const char* rightsIconNames[] = {"", "rown", "rmaj", "rmin"};
constexpr const char* statusIcons[] = {"", R"(name="busy")", R"(anim="typing_1,typing_4,3")", R"(name="trading")",
                                       R"(name="cardgaming")"};

std::string SpriteText(const std::string& which) { return fmt::format("<sprite=\"FlagAtlas\" {}>", which); }

std::string TextOf(const PlayerNamesManager::Entry& entry, PlayerAuthorityLevel rights, StatusIconType status) {
    std::string text;
    if (rights != PlayerAuthorityLevel::Basic)
        text += SpriteText(fmt::format("name=\"{}\"", rightsIconNames[std::size_t(rights)]));
    text += FlagOf(entry.countryCode) + entry.name;
    if (!entry.clanTag.empty())
        text += fmt::format("<#{}> [{}]", entry.clanFaction == ClanFaction::Light ? "56C6F4" : "D868F8", entry.clanTag);
    if (status != StatusIconType::None) text += "\n" + SpriteText(statusIcons[std::size_t(status)]);
    return text;
}

PlayerAuthorityLevel RightsOf(const std::string& playerId, const PlayerNamesManager::Entry& entry,
                              const ILockWorld* lock) {
    const World* world = SessionState::world;
    const bool isOwnClansWorld = world && entry.clanId != 0 && entry.clanId == world->clanID;
    return PlayerAuthorityLevelHelper::GetAuthorityLevelForNormalPlayer(playerId, isOwnClansWorld, entry.clanMemberRank,
                                                                        lock);
}

PlayerData* RecordOf(const std::string& playerId) {
    PlayerData* me = StaticPlayer::playerData;
    return me && me->playerId == playerId ? me : NetworkPlayers::GetNetworkPlayerData(playerId);
}
}  // namespace

std::string FlagOf(int countryCode) {
    const std::string name = fmt::format("{:03}", countryCode);
    const bool isDrawn = countryCode >= 0 && Sprites::FindOptional("FlagAtlas/" + name);
    return isDrawn ? SpriteText("name=\"" + name + "\"") : "";
}

void PlayerNamesManager::Awake() { ControllerHelper::playerNamesManager = this; }

PlayerNamesManager::Tag* PlayerNamesManager::Find(const std::string& playerId) {
    const auto found = tags.find(playerId);
    return found != tags.end() && found->second.label ? &found->second : nullptr;
}

Color PlayerNamesManager::ColorOf(const Entry& entry) {
    if (entry.isAdmin) return adminStatusColor;
    if (entry.isMod) return modStatusColor;
    if (entry.isInfluencer) return influencerStatusColor;
    return entry.isVIP ? vipStatusColor : Color::white;
}

void PlayerNamesManager::Write(const Tag& tag) {
    const auto* avatar = tag.label->node->GetComponentInParent<Player>();
    const PlayerData* record = avatar ? avatar->myPlayerData.Get() : nullptr;
    const bool isInvisible =
        record && record->hotSpotsBlockTypes[AnimationHotSpots::Shoes] == BlockType::SuitInvisibility;
    const Entry shown = isInvisible ? Entry{.isVIP = tag.entry.isVIP} : tag.entry;
    tag.label->SetText(TextOf(shown, tag.rights, tag.status));
    tag.label->color = ColorOf(shown);
}
void PlayerNamesManager::WriteAgain(const std::string& playerId) {
    if (const Tag* tag = Find(playerId)) Write(*tag);
}

// --- Who has one

void PlayerNamesManager::AddNewPlayerNameEntry(const std::string& playerId, Node* avatar, bool isVIP) {
    TextLabel* label = avatar ? LabelOver(avatar) : nullptr;
    if (!label) return LogWarning("there is no avatar for the name tag of player {}", playerId);
    Tag& tag = tags[playerId] = {.label = label};
    tag.entry.isVIP = isVIP;
    Write(tag);
}
void PlayerNamesManager::RemovePlayerNameEntry(const std::string& playerId) { tags.erase(playerId); }

// --- Changes

void PlayerNamesManager::UpdatePlayerEntryValues(const std::string& playerId, const Entry& entry) {
    Tag* tag = Find(playerId);
    if (!tag) return;
    tag->entry = entry;
    const World* world = SessionState::world;
    tag->rights = RightsOf(playerId, entry, world ? world->lockWorldDataHelper.get() : nullptr);
    Write(*tag);
}

void PlayerNamesManager::UpdateRightsIconsOnWorldLockUpdate(const ILockWorld* lock) {
    for (auto& [playerId, tag] : tags) {
        const PlayerAuthorityLevel rights = RightsOf(playerId, tag.entry, lock);
        if (!tag.label || std::exchange(tag.rights, rights) == rights) continue;
        Write(tag);
    }
}

void PlayerNamesManager::UpdateFlag(const std::string& playerId, const std::string& userName,
                                    std::int16_t countryCode) {
    Tag* tag = Find(playerId);
    if (!tag) return;
    tag->entry.name = userName;
    tag->entry.countryCode = countryCode;
    Write(*tag);
}

void PlayerNamesManager::UpdatePlayerEntryClanValues(const std::string& playerId, const BSONObject& message) {
    using MessageReading::Get;
    PlayerData* record = RecordOf(playerId);
    if (!record) return;
    const int rank = Get(message, NetStrings::clanMemberRank, int(record->clanMemberRank));
    const int clanId = Get(message, NetStrings::clanID, record->clanId);
    const bool isMember = rank > 0 && rank <= int(ClanMemberRank::Leader) && clanId > 0;
    if (!isMember) {
        record->SetClanID(0);  // clears the other clan fields, too
    } else {
        if (clanId != record->clanId) record->SetClanID(clanId);
        record->clanMemberRank = ClanMemberRank(rank);
        record->clanFaction = ClanFaction(Get(message, NetStrings::clanFaction, int(record->clanFaction)));
        record->clanName = Get(message, NetStrings::clanName, record->clanName);
        record->clanTag = Get(message, NetStrings::clanTag, record->clanTag);
    }
    PlayerNamesManager* names = ControllerHelper::playerNamesManager;
    const Tag* tag = names ? names->Find(playerId) : nullptr;
    if (!tag) return;
    Entry entry = tag->entry;
    entry.clanFaction = record->clanFaction;
    entry.clanMemberRank = record->clanMemberRank;
    entry.clanId = record->clanId;
    entry.clanTag = record->clanTag;
    names->UpdatePlayerEntryValues(playerId, entry);
}

void PlayerNamesManager::SetVIPColorInName(const std::string& playerId) {
    if (Tag* tag = Find(playerId)) {
        tag->entry.isVIP = true;
        Write(*tag);
    }
    // The local player has become a VIP: tell the others, and show that another bonus is waiting in the hub.
    if (!StaticPlayer::playerData || StaticPlayer::playerData->playerId != playerId) return;
    Characters::RefreshNews();
    if (ControllerHelper::worldController) ControllerHelper::worldController->CheckDoorsWhenSomethingIsChanged();
    OutgoingMessages::SendUpdatePlayerName();
}

// --- What they are busy with

void PlayerNamesManager::UpdateStatusIcon(const std::string& playerId, int statusIcon) {
    Tag* tag = Find(playerId);
    if (!tag || statusIcon < 0 || statusIcon > int(StatusIconType::CardGame)) return;
    const auto status = StatusIconType(statusIcon);
    if (std::exchange(tag->status, status) != status) Write(*tag);
}

void PlayerNamesManager::UpdateMyStatusIcon(StatusIconType icon) {
    if (icon == StatusIconType::None) {
        if (InventoryControl::IsTradeOpen())
            icon = StatusIconType::Trading;
        else if (MultiplayerMinigameUtility::DoesLocalPlayerRequireCardGameIcon())
            icon = StatusIconType::CardGame;
    }
    if (const PlayerData* me = StaticPlayer::playerData) UpdateStatusIcon(me->playerId, int(icon));
    if (SessionState::connectionStatus == PlayerConnectionStatus::InRoom) OutgoingMessages::SetStatusIcon(icon);
}

void PlayerNamesManager::ShowMine(bool show) {
    const PlayerData* me = StaticPlayer::playerData;
    if (Tag* tag = me ? Find(me->playerId) : nullptr) tag->label->visible = show;
}

// --- The marks that the wrench shows

void PlayerNamesManager::ShowAllWrenches() {
    areWrenchesVisible = true;
    for (const NetworkPlayer& other : NetworkPlayers::otherPlayers) other.playerScript->ShowWrench();
}
void PlayerNamesManager::HideAllWrenches() {
    areWrenchesVisible = false;
    for (const NetworkPlayer& other : NetworkPlayers::otherPlayers) other.playerScript->HideWrench();
}
