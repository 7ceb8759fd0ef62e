// The sliding puzzle of a lump with something in it, to be solved before the time is up. The server deals, checks every
// move and ends the game; a tile slides at once, and back if the server refuses.
#include "base/Random.h"
#include "client/audio/AudioManager.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/session/Patience.h"
#include "client/ui/framework/FindScreen.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/inventory/ItemUse.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/popups/QueuedPopupUI.h"
#include "client/world/WorldSounds.h"
#include "engine/scene/Clock.h"
#include "features/events/Events.h"
#include "features/rewards/Rewards.h"
#include "model/config/Economy.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Puzzles.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/data/SlidingPuzzle.h"
#include "model/player/PickUpNotices.h"
#include "model/player/PlayerData.h"
#include "model/requests/MinigameRequests.h"
#include "model/requests/NetStrings.h"
#include "model/transport/BrindleTime.h"
#include "model/world/World.h"

using namespace MessageReading;

namespace {
constexpr InventoryKey dust{BlockType::BoneDust, InventoryItemType::Consumable};

void GiveUp() { OutgoingMessages::SendStopMiniGameMessage(MiniGameType::Archaeology, MiniGameActionResult::None); }

class PuzzleScreen : public PopupMenuUI {
public:
    void FindOwnComponents() override;
    void DoVisualRefresh() override;
    void HardwareBackButtonPressed() override {
        Press([this] { Leave(); });
    }
    void OnMisclick() override {}
    void Update() override;
    void OnDisable() override;

    void Begin(const SlidingPuzzle& dealt, int seconds);
    void Correct(const SlidingPuzzle& servers) {
        board = servers;
        PlaceTiles(true);
    }
    bool IsPlaying() const { return stage == Stage::Playing; }
    bool IsOver() const { return stage == Stage::Over; }
    void End() {
        stage = Stage::Over;
        // The question whether to give up is now pointless.
        PopupRequests::Abandon(screen);
    }

private:
    enum class Stage : std::uint8_t { Ready, Shuffling, Playing, Over };
    bool IsFossil() const { return ArchaeologyGameUI::fossilIk.blockType == BlockType::FossilPuzzle; }
    Node* Tile(int tile) const { return FindGameObject("Board/Tile" + std::to_string(tile)); }
    void AskToStart();
    void BreakApart();
    void Leave();
    void Slide(int tile);
    void ShowPicture();
    void PlaceTiles(bool atOnce);
    void ShowTime();

    Stage stage = Stage::Ready;
    SlidingPuzzle board;
    float shuffleTime = 0, nextShuffle = 0;
    bool hasAsked = false;  // for the server's deal
    DateTime end;
};
const ScreenMaker<PuzzleScreen> ENTRY{Screen::ArchaeologyGameUI};

void PuzzleScreen::FindOwnComponents() {
    OnPress("PositiveButton", &PuzzleScreen::AskToStart);
    OnPress("NegativeButton", &PuzzleScreen::Leave);
    Node* pattern = FindGameObject("Board/Tile");
    for (int tile = 1; tile < SlidingPuzzle::count; tile++) {
        Node* made = pattern->Copy(pattern->Parent());
        made->name = "Tile" + std::to_string(tile);
        OnClick("Board/" + made->name, [this, tile] { Slide(tile); });
    }
    pattern->SetActive(false);
}

void PuzzleScreen::DoVisualRefresh() {
    PopupMenuUI::DoVisualRefresh();
    AudioManager::Tell(&AudioManager::StopAmbient);
    constexpr int puzzleMusic = 17;
    AudioManager::Tell(&AudioManager::PlayMusic, puzzleMusic);
    stage = Stage::Ready;
    board = {};
    SetLabel("HeaderText", Text(IsFossil() ? "FOSSIL_PUZZLE" : "MONOLITH_PUZZLE"));
    SetLabel("TimerLabel", Text(IsFossil() ? "FOSSIL_INSTRUCTION" : "MONOLITH_INSTRUCTION"));
    FindComponent<Button>("PositiveButton")->interactable = true;
    ShowPicture();
    PlaceTiles(true);
}
void PuzzleScreen::OnDisable() { BringWorldsSoundsBack(); }

// Each tile is a window on its part of the picture.
void PuzzleScreen::ShowPicture() {
    for (int tile = 1; tile < SlidingPuzzle::count; tile++) {
        auto* picture = FindComponent<Image>(Tile(tile), "Window/Picture");
        picture->SetSprite(IsFossil() ? "ui/puzzle/Fossil" : "ui/puzzle/Monolith");
        const Vector2 part = picture->node->rectangle->Size() * (1.0f / SlidingPuzzle::side);
        const int column = (tile - 1) % SlidingPuzzle::side, row = (tile - 1) / SlidingPuzzle::side;
        picture->node->rectangle->SetAnchoredPosition({-part.x * float(column), part.y * float(row)});
    }
}

void PuzzleScreen::PlaceTiles(bool atOnce) {
    constexpr float speed = 3000;  // units a second
    for (int tile = 1; tile < SlidingPuzzle::count; tile++) {
        Rectangle* piece = Tile(tile)->rectangle;
        const int place = board.PlaceOf(tile);
        const Vector2 size = piece->Size(), wanted{size.x * float(place % SlidingPuzzle::side - 1),
                                                   size.y * float(1 - place / SlidingPuzzle::side)};
        const Vector2 here = piece->AnchoredPosition(), way = wanted - here;
        const float step = speed * Clock::unscaledDeltaTime, distance = way.Length();
        piece->SetAnchoredPosition(atOnce || distance <= step ? wanted : here + way * (step / distance));
    }
}

// --- The start

void PuzzleScreen::AskToStart() {
    if (stage != Stage::Ready) return;
    const InventoryKey lump = ArchaeologyGameUI::fossilIk;
    const int held = Me().GetCount(lump);
    if (held != 1) {  // the last lump leaves its slot to the prize
        if (IsFossil() && Me().CanPlayerPick(dust, ConfigData::boneDustOfRuin) != PickUpResult::All &&
            Me().IsItemAvailable(dust)) {
            return TellWhyNot("STACK_FULL", HowToMakeRoom(Me(), dust, ConfigData::boneDustOfRuin));
        }
        if (!Me().HasFreeSlots(1)) return TellWhyNot("INVENTORY_FULL", Text("INVENTORY_FULL_LONG"));
    }
    Ask({.topic = Text("START_PLAYING"),
         .body = Text("ITEM_CONSUMED_START"),
         .yes = Text("START"),
         .pays = true,
         .onYes = [this] { BreakApart(); },
         .look = Question::Look::WithClose});
}

// Shuffles the picture for show, until the server deals.
void PuzzleScreen::BreakApart() {
    if (stage != Stage::Ready || Me().GetCount(ArchaeologyGameUI::fossilIk) < 1) return;
    stage = Stage::Shuffling;
    shuffleTime = nextShuffle = 0;
    hasAsked = false;
    FindComponent<Button>("PositiveButton")->interactable = false;
}

void PuzzleScreen::Begin(const SlidingPuzzle& dealt, int seconds) {
    board = dealt;
    stage = Stage::Playing;
    end = BrindleTime::Get() + TimeSpan::FromSeconds(seconds);
    ShowTime();
}

// --- The game

void PuzzleScreen::Slide(int tile) {
    const int place = board.PlaceOf(tile);
    if (stage != Stage::Playing || tweenState != MenuTweenState::Visible || !board.Slide(place)) return;
    AudioManager::Play(SoundType::PuzzleDrag);
    OutgoingMessages::SendArchaeologyGameActionMessage(place);
}

void PuzzleScreen::ShowTime() {
    const TimeSpan left = std::max(end - BrindleTime::Get(), TimeSpan());
    SetLabel("TimerLabel", fmt::format("{} {}:{:02}", Text("TIME_PREFIX"), left.Minutes(), left.Seconds()));
}

void PuzzleScreen::Update() {
    PopupMenuUI::Update();
    PlaceTiles(false);
    if (stage == Stage::Playing) ShowTime();
    if (stage != Stage::Shuffling) return;
    constexpr float askAfter = 0.5f, step = 0.25f;
    shuffleTime += Clock::unscaledDeltaTime;
    if (!hasAsked && shuffleTime >= askAfter) {
        hasAsked = true;
        OutgoingMessages::SendStartArchaeologyGameMessage(ArchaeologyGameUI::fossilIk);
    }
    if (shuffleTime > Patience::spinning) return DoVisualRefresh();
    if (shuffleTime < nextShuffle) return;
    nextShuffle += step;
    AudioManager::Play(SoundType::PuzzleDrag);
    for (int i = 0; i < 30; i++) board.Slide(Random::Range(0, SlidingPuzzle::count));
}

void PuzzleScreen::Leave() {
    if (stage == Stage::Ready || stage == Stage::Over) return Close();
    Ask({.topic = Text("GIVE_UP_QUESTION"),
         .body = Text("QUIT_CONFIRM_REWARDLOST"),
         .yes = Text("QUIT"),
         .destroys = true,
         .onYes = GiveUp});
}

// --- The server's messages. The inventory changes at once, whatever is on the screen; popups wait their turn.

// From the server's start to its end of the game. A second end, such as the answer to a player who has given up after
// the time had run out, is ignored.
bool isGameOn = false;

PuzzleScreen* Shown() {
    auto* puzzle = ShownScreen<PuzzleScreen>();
    return puzzle && !puzzle->IsOver() ? puzzle : nullptr;
}

void HandleStart(const BSONObject& message) {
    PuzzleScreen* puzzle = Shown();
    if (std::exchange(isGameOn, true) && puzzle && puzzle->IsPlaying()) return;
    std::vector<std::int32_t> deal = message[NetStrings::MiniGameData].int32ListValue();
    if (message.ContainsKey(NetStrings::InventoryKey)) Me().RemoveItemsFromInventory(Item(message));
    const int seconds = deal.empty() ? 0 : deal.back();
    if (!deal.empty()) deal.pop_back();
    const auto board = SlidingPuzzle::Of(deal);
    if (puzzle && board) return puzzle->Begin(*board, seconds);
    GiveUp();
}

// Confirmations of allowed slides are ignored, as the next tile may have moved since.
void HandleRefusedSlide(const BSONObject& message) {
    if (!message.ContainsKey(NetStrings::ErrorReason)) return;
    const auto board = SlidingPuzzle::Of(message[NetStrings::MiniGameData].int32ListValue());
    PuzzleScreen* puzzle = Shown();
    if (puzzle && board) return puzzle->Correct(*board);
    GiveUp();
}

void HandleSolved(const BSONObject& message) {
    if (!std::exchange(isGameOn, false)) return;
    const int experience = Get(message, "XP", 0);
    Me().GiveExperience(experience);
    RewardOffer reward{.reward = RewardClaimType::XP,
                       .amount = experience,
                       .topic = Text("PUZZLE_SOLVED"),
                       .description = Text("NO_INVENTORY_FOR_REWARD"),
                       .positiveText = Text("CLAIM"),
                       .hasFanfare = true};
    if (message.ContainsKey(NetStrings::InventoryKey)) {
        const InventoryKey piece = Item(message);
        Me().AddItemToInventory(piece, 1, nullptr);
        reward.reward = RewardClaimType::Item;
        reward.item = piece;
        reward.amount = 1;
        reward.xp = experience;
        reward.topic = Text("YOU_FOUND_X", {TextManager::GetBlockTypeOrSeedName(piece)});
        reward.description = "";
    }
    AudioManager::Play(SoundType::PuzzleSolved);
    if (PuzzleScreen* puzzle = Shown()) puzzle->End();
    GenericClaimPopupUI::Show(std::move(reward));
}

void HandleStop(const BSONObject& message) {
    const auto reason = MiniGameActionResult(Get(message, "MGA", 0));
    const bool isInvalid = reason == MiniGameActionResult::InvalidAction;  // there was no game, or there is none now
    PuzzleScreen* puzzle = Shown();
    if (puzzle) puzzle->End();
    if (!std::exchange(isGameOn, false) && !(isInvalid && puzzle)) return;
    const std::string why = reason == MiniGameActionResult::OutOfTime   ? Text("PUZZLE_TIME") + " "
                            : reason == MiniGameActionResult::Cancelled ? Text("PUZZLE_GAVE_UP") + " "
                                                                        : "";
    AudioManager::Play(SoundType::PuzzleFail);
    if (!message.ContainsKey(NetStrings::InventoryKey))
        return Ask({.topic = isInvalid ? Text("OOPS") : Text("MONOLITH_PUZZLE"),
                    .body = isInvalid ? Text("OOPS_ERROR") : why + Text("MONOLITH_PUZZLE_FAIL_DEFAULT"),
                    .mode = PopupMode::JustAction});
    const InventoryKey left = Item(message);
    const int amount = Get(message, NetStrings::Amount, 1);
    const bool fits = Me().CanPlayerPick(left, amount) == PickUpResult::All;
    if (fits) Me().AddItemToInventory(left, amount, nullptr);
    GenericClaimPopupUI::Show({.item = left,
                               .amount = amount,
                               .topic = Text("FOSSIL_PUZZLE"),
                               .description = why + Text(fits ? "FOSSIL_PUZZLE_RUINED" : "NO_INVENTORY_FOR_REWARD"),
                               .positiveText = Text("CLAIM")});
}

// --- A picture that was put together from pieces in a world is rewarded once

void HandlePicture(const BSONObject& message) {
    const BlockType piece = Block(message, NetStrings::BlockType);
    const int gems = std::max(0, Get(message, NetStrings::GemAmount, 0)),
              experience = std::max(0, Get(message, "XP", 0));
    Me().AddGems(gems);
    MetriskAnalytics::TrackAddGems("worldPuzzleReward", gems);
    Me().GiveExperience(experience);
    if (gems == 0 && experience == 0) return;
    GenericClaimPopupUI::Show({.reward = gems > 0 ? RewardClaimType::Gems : RewardClaimType::XP,
                               .amount = gems > 0 ? gems : experience,
                               .topic = Text(ConfigData::IsBlockFossilPuzzlePiece(piece)     ? "FOSSIL_ASSEMBLED"
                                             : ConfigData::IsBlockGraffitiPuzzlePiece(piece) ? "GRAFFITI_PAINTED"
                                             : ConfigData::IsBlockMonolithPuzzlePiece(piece) ? "MONOLITH_CONSTRUCTED"
                                                                                             : "PUZZLE_SOLVED"),
                               .positiveText = Text("CLAIM"),
                               .hasFanfare = true,
                               .xp = gems > 0 ? experience : 0});
}

const SecondKey archaeology{NetStrings::MiniGameType, MiniGameType::Archaeology};
const MessageTable messages{{"MGSt", Needs::Nothing, HandleStart, archaeology},
                            {"MGA", Needs::Nothing, HandleRefusedSlide, archaeology},
                            {"MGC", Needs::Nothing, HandleSolved, archaeology},
                            {"MGSp", Needs::Nothing, HandleStop, archaeology},
                            {"WorldPuzzleReward", Needs::Nothing, HandlePicture}};

// --- From the inventory

bool IsLump(BlockType type) { return type == BlockType::FossilPuzzle || type == BlockType::MonolithPuzzle; }
void Open(BlockType lump) {
    ArchaeologyGameUI::fossilIk = InventoryKey(lump);
    if (RootUI* screens = ControllerHelper::rootUI) screens->OnOrOffMenuWhenPossible(Screen::ArchaeologyGameUI);
}
const ItemUse use{.fits = IsLump, .act = Open, .asksFirst = false};
}  // namespace
