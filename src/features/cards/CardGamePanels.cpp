// The panels around the table of a match: the two players, their time and their cards.
#include <algorithm>
#include <numbers>

#include "client/audio/AudioManager.h"
#include "client/looks/AvatarCopy.h"
#include "client/ui/framework/FindScreen.h"
#include "client/ui/sprites/CardSprites.h"
#include "client/ui/widgets/Figure.h"
#include "client/ui/widgets/Progressbar.h"
#include "client/ui/widgets/ScreenParticles.h"
#include "engine/scene/Clock.h"
#include "engine/tween/Tween.h"
#include "features/cards/CardGameUI.h"
#include "model/config/Avatar.h"
#include "model/config/text/TextManager.h"
#include "model/data/CardSeasonData.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"

using namespace MultiplayerMinigameUtility;

namespace {
constexpr Color normalTime{0.45f, 0.85f, 0.45f}, warningTime{0.98f, 0.8f, 0.3f}, endingTime{0.95f, 0.35f, 0.3f};
constexpr int countdown = 10;
constexpr float narrowTable = 738, wideTable = 1170, forGood = 1e9f;
}  // namespace

std::string CardGameUI::OwnName() const {
    const PlayerData& me = *StaticPlayer::playerData;
    return me.adminWantsToGoUndercoverMode ? me.adminsNameOnUndercoverMode : StaticPlayer::theRealPlayername;
}

// --------------------------------------------------------------------------------------------------------- the players

void CardGameUI::ShowPlayers() {
    const auto show = [&](const std::string& panel, const std::string& name, const std::optional<PlayerFaceData>& looks,
                          int skill) {
        SetLabel(panel + "/Name", name);
        auto* figure = FindComponent<Figure>(panel + "/Figure");
        if (looks)
            figure->Avatar().Wear(*looks);
        else
            figure->Clear();
        Node* rank = FindGameObject(panel + "/Rank");
        rank->SetActive(skill >= 0);
        const CardRank shownRank = CardSeasonData::GetCardPlayerRankFromScore(skill);
        rank->GetComponent<Image>()->sprite = CardSprites::GetPlayerRankSprite(shownRank.rank);
        SetLabel(panel + "/Rank/Tier", shownRank.tier > 0 ? std::to_string(shownRank.tier) : "");
    };
    for (const Panel& panel : panels) {
        panel.glow->SetActive(false);
        panel.seconds->node->SetActive(false);
        panel.time->SetProgress(1);
        panel.time->barImage->color = normalTime;
        panel.time->node->rectangle->alpha = 1;
    }
    const auto match = CardMatches::Current();
    const PlayerData& me = *StaticPlayer::playerData;
    const PlayerFaceData own = LooksOf(me);
    show("Own", OwnName(), own, me.cardGameSkillLevel);
    if (!match) {
        show("Opponent", Text("WAITING_FOR_PLAYERS"), std::nullopt, -1);
    } else if (match->opponent.IsComputer()) {  // it plays with the player's own cards, but with a face of its own
        constexpr BlockType clothes[] = {BlockType::MaskClanBot, BlockType::SuitScifi};
        show("Opponent", match->opponent.name, LooksOf(Gender::Male, ConfigData::defaultSkinColorIndex, clothes), 0);
    } else {
        show("Opponent", match->opponent.name, match->opponent.looks, match->opponent.skillLevel);
    }
    const bool isLaid = match && match->status, isAdvanced = isLaid && !match->status->IsBasic();
    FindGameObject("EndTurn")->SetActive(isAdvanced);
    FindGameObject("Board")->rectangle->SetWidth(!isLaid ? closedTable : isAdvanced ? wideTable : narrowTable);
    FindGameObject("Waiting")->SetActive(!isLaid);
    FindGameObject("Result")->SetActive(false);
    FindGameObject("Banner")->SetActive(false);
    ShowCounts();
}

void CardGameUI::ShowCounts() {
    const bool hasTable = shown && shown->status;
    SetLabel("Own/Count", hasTable ? std::to_string(table->CountOf(false)) : "0");
    SetLabel("Opponent/Count", hasTable ? std::to_string(table->CountOf(true)) : "0");
    for (const bool isOpponents : {false, true}) {
        const int player = hasTable ? (isOpponents ? 1 - shown->Me() : shown->Me()) : 0;
        const std::string deck = hasTable ? std::to_string(shown->status->sides[std::size_t(player)].deck) : "";
        SetLabel(isOpponents ? "OpponentsDeck" : "OwnDeck", deck);
    }
}

void CardGameUI::ShowOpponentsEmote(int index) {
    auto* screen = MadeScreen<CardGameUI>();
    if (screen && screen->shown && StaticPlayer::playerData->cardGameBodyExpressionsEnabled)
        screen->ShowEmote(true, index);
}
void CardGameUI::ShowEmote(bool isOpponents, int index) {
    const auto& emotes = CardConfigData::playerBodyExpressionsAtCardGameUI;
    if (index < 0 || index >= int(emotes.size())) return;
    AvatarCopy& avatar = FindComponent<Figure>(isOpponents ? "Opponent/Figure" : "Own/Figure")->Avatar();
    avatar.Repeat(emotes[std::size_t(index)], forGood, 0);  // once; the next one replaces it
}

void CardGameUI::PointTo(bool isOpponents) {
    const Panel &panel = panels[isOpponents], &other = panels[!isOpponents];
    constexpr float seconds = 0.4f;
    for (const Panel& each : panels) each.seconds->node->SetActive(false);
    Tweens::Alpha(other.time->node->rectangle, 0, seconds).With(Ease::Linear);
    Tweens::Alpha(panel.time->node->rectangle, 1, seconds).With(Ease::Linear);
    const float size = isOpponents ? 0.8f : 1;
    Tweens::Scale(FindGameObject("EndTurn"), {size, size}, seconds).With(Ease::QuadOut);
    other.glow->SetActive(false);
    panel.glow->SetActive(true);
    panel.glow->SetLocalScale({1.6f, 1.6f});
    Tweens::Scale(panel.glow, {1, 1}, seconds).With(Ease::QuadOut);
    panel.time->SetProgress(1);
    panel.time->barImage->color = normalTime;
}

// When the time is up, this also ends the player's turn.
void CardGameUI::ShowTimer() {
    if (!shown->status || shown->hasEnded || turnBegan == 0 || isBannerShown) return;
    const bool isMine = table->isOwnTurn;
    const Panel &panel = panels[!isMine], &other = panels[isMine];
    const float left = std::max(turnTime - float(Clock::time - turnBegan), 0.0f);
    panel.time->SetProgress(Lerp(0.05f, 1, left / turnTime));
    panel.time->barImage->color = left <= 10 ? endingTime : left <= 20 ? warningTime : normalTime;
    panel.glow->SetActive(true);
    other.glow->SetActive(false);
    other.seconds->node->SetActive(false);
    const int second = int(std::ceil(left));
    panel.seconds->node->SetActive(second <= countdown && !isTurnEnded);
    if (second != lastSecond && second <= countdown) {
        panel.seconds->SetText(std::to_string(second));
        panel.seconds->node->SetLocalScale({1.4f, 1.4f});
        Tweens::Scale(panel.seconds->node, {1, 1}, 0.3f).With(Ease::QuadOut);
        if (second == 0 && !isTurnEnded)
            ScreenParticles::Play(FindGameObject(isMine ? "Own/Figure" : "Opponent/Figure"), "CardTimeUp");
        if (isMine && !isTurnEnded)
            AudioManager::Play(second == 0 ? SoundType::CardGameNumericTimerZero
                                           : SoundType::CardGameNumericTimerChange);
    }
    lastSecond = second;
    if (left <= 0 && isMine) EndTurn();

    // The button pulses when the player has nothing left to play.
    if (shown->status->IsBasic()) return;
    const auto& hand = shown->status->sides[std::size_t(shown->Me())].hand;
    const bool canPlay = std::ranges::any_of(
        hand, [&](const CollectionCardData& card) { return shown->status->CanPlay(card.cardType); });
    const bool asks = isMine && !canPlay && !isTurnEnded && !table->underWay;
    const float size = asks ? 1 + 0.05f * float(std::sin(Clock::time * 5)) : 1;
    if (isMine) FindGameObject("EndTurn")->SetLocalScale({size, size});
    FindComponent<Button>("EndTurn")->interactable = isMine && !isTurnEnded;
}
