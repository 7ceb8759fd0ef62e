#include "client/audio/AudioManager.h"
#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/TutorialSteps.h"
#include "client/ui/framework/MadeAnew.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/widgets/GenericUIItemSlot.h"
#include "engine/scene/Clock.h"
#include "features/cards/Cards.h"
#include "features/chat/Chat.h"
#include "features/quests/QuestPieces.h"
#include "features/recipes/Recipes.h"
#include "features/rewards/Rewards.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/config/text/ValueNames.h"
#include "model/player/AchievementState.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"

namespace {
constexpr float openSeconds = 0.4f, shownSeconds = 8, shutSeconds = 0.2f;

// Whether the player still has the quest. Once its prize has been claimed, the notice is outdated.
bool IsTaken(const std::shared_ptr<DailyQuest>& quest) {
    const PlayerData* me = StaticPlayer::playerData;
    const auto holds = [&quest](const auto& slots) {
        return std::ranges::count(slots, quest, &DailyQuestHolder::currentQuest) > 0;
    };
    return me && (std::ranges::count(me->tutorialQuests, quest) > 0 || holds(me->dailyQuests) ||
                  holds(me->clanQuestsPersonal));
}

bool WantsBrought(const DailyQuestStep& step, InventoryKey item) {
    return step.extraArgs == ExtraArgsType::Collect && step.requirementItemType == PrizeType::InventoryItem &&
           step.isRequirementSeed == (item.itemType == InventoryItemType::Seed) &&
           BlockTypeNamed(step.requirementItemName) == item.blockType;
}

std::string Below(const std::string& text) { return "\n<size=40>" + text + "</size>"; }

void Open(Screen screen) { ControllerHelper::rootUI->Open(screen); }
void OpenLevelCard() {
    LevelUpUI::SetLevelUpUIValues(LevelUpUI::LevelUpType::PlayerLevel, 0);
    Open(Screen::LevelUpUI);
}
void OpenTournament() {
    CardCollectionUI::SetCardCollectionUIValues(CardCollectionUI::CollectionView::Tournament, 0);
    Open(Screen::CardCollectionUI);
}
}  // namespace

void AchievementUnlockedNotification::Setup() {
    if (maxWidth == 0) {
        maxWidth = node->rectangle->Width();
        BaseMenuUI::FindComponent<Button>(node, "Plate")->clicked.Add(this, [this] {
            BaseMenuUI::PlayButtonClick();
            if (news.open) news.open();
        });
        PlayerData::inventoryItemAmountChanged.Add(
            this, [this](InventoryKey item, int now, int by) { NoteItem(item, now - by); });
        PlayerData::inventoryItemAddedOrRemoved.Add(this, [this](InventoryKey item) { NoteItem(item, 0); });
    }
    waiting = std::exchange(Lasting<std::deque<News>>(), {});
    revealTween.Drop();
    node->rectangle->SetWidth(0);
    tweenState = MenuTweenState::Hidden;
}

// A new HUD shows what is still waiting here.
void AchievementUnlockedNotification::OnDestroy() {
    if (timer > 0) {
        news.isHeard = true;
        waiting.push_front(news);
    }
    Lasting<std::deque<News>>() = std::move(waiting);
}

// --- Urgent news

void AchievementUnlockedNotification::ShowLevelUp() {
    Hide(true);
    Show({.text = Text("LEVEL_UP") + Below(Text("TAP_TO_CLAIM_NOW")), .icon = "ui/hud/LevelUp", .open = OpenLevelCard});
}

void AchievementUnlockedNotification::ShowBattleHour(bool started) {
    Hide(true);
    const std::string state = started ? "<#5DF060>" + Text("ACTIVE") : "<#EF7552>" + Text("OFF");
    Show({.text = Text("CARD_SEASON_BATTLE_HOUR_ACTIVE") + "\n" + state + "</color>",
          .icon = "ui/hud/BattleHour",
          .open = OpenTournament});
}

// --- News that waits until Update() can show it. For newcomers, the lessons come first.

void AchievementUnlockedNotification::ShowWhenPossible(BlockType recipe, int experience) {
    News next{.text = Text("RECIPE_UNLOCKED"), .recipe = recipe, .open = [recipe] {
                  RecipeBookUI::selectedItem = recipe;
                  Open(Screen::RecipeBookUI);
              }};
    if (experience > 0) next.text += "\n+" + TextManager::SeparateThousandsWithSpaces(experience) + " XP";
    waiting.push_back(std::move(next));
}

// The total of all achievements has no picture: the journal shows it. Several levels reached at once are announced
// once.
void AchievementUnlockedNotification::ShowWhenPossible(Achievement achievement) {
    const std::string icon = fmt::format("ui/achievements/Icon{}", int(achievement));
    if (achievement == Achievement::Total || std::ranges::count(waiting, icon, &News::icon) > 0) return;
    waiting.push_back({.text = TextManager::GetAchievementTitle(achievement, false) +
                               Below(Text("ACHIEVEMENT_UNLOCKED") + " " + Text("TAP_TO_CLAIM_NOW")),
                       .icon = icon,
                       .open = [achievement] {
                           AchievementsUI::SetupAchievementsUI(false, achievement);
                           Open(Screen::AchievementsUI);
                       }});
}

void AchievementUnlockedNotification::ShowWhenPossible(std::shared_ptr<DailyQuest> done) {
    const DailyQuestStep* step = done->Step();
    waiting.push_back(
        {.text = (step ? step->title : done->name) + Below(Text("QUEST_IS_DONE") + " " + Text("TAP_TO_CLAIM_NOW")),
         .icon = IconOf(*done)->name,
         .open =
             [done] {
                 AchievementsUI::SetupAchievementsUI(true, {}, done.get());
                 Open(Screen::AchievementsUI);
             },
         .isOld = [done = std::move(done)] { return !IsTaken(done); }});
}

void AchievementUnlockedNotification::ShowWhenPossible(const std::string& text, const char* icon,
                                                       std::function<void()> open) {
    waiting.push_back({.text = text + Below(Text("TAP_TO_CLAIM_NOW")), .icon = icon, .open = std::move(open)});
}

// An item for a delivery may be found anywhere, but the server only counts it where it is delivered.
void AchievementUnlockedNotification::NoteItem(InventoryKey item, int before) {
    const PlayerData* me = StaticPlayer::playerData;
    const int now = me ? me->GetCount(item) : 0;
    const auto look = [&](const auto& slots) {
        for (const DailyQuestHolder& slot : slots) {
            const DailyQuestStep* step = slot.currentQuest ? slot.currentQuest->Step() : nullptr;
            if (step && before < step->requirementAmount && now >= step->requirementAmount && WantsBrought(*step, item))
                ShowWhenPossible(slot.currentQuest);
        }
    };
    if (now <= before) return;
    look(me->dailyQuests);
    look(me->clanQuestsPersonal);
}

// The notice would be covered by a menu at the top, by the chat's tabs or, on a tablet, by the player's level. In that
// case it moves down below them.
float AchievementUnlockedNotification::WayDown() const {
    const GameplayUI* hud = ControllerHelper::gameplayUI;
    const ChatControl* chat = hud ? hud->GetChatControl() : nullptr;
    if (!chat) return 0;
    const Rectangle* button = node->Parent()->rectangle;  // next to which it slides out
    const Rect place = button->OnScreen(), plate = BaseMenuUI::FindGameObject(node, "Plate")->rectangle->OnScreen();
    float lowest = chat->GetStrip()->rectangle->OnScreen().y;
    for (const Node* piece : {BaseMenuUI::FindGameObject(chat->GetStrip(), "Tabs"),
                              BaseMenuUI::FindGameObject(hud->node, "-- Top Items --/XPStar")}) {
        const Rect hanging = piece->rectangle->OnScreen();
        if (piece->IsActive() && hanging.x < plate.Right() && plate.x < hanging.Right())
            lowest = std::min(lowest, hanging.y);
    }
    const float covered = place.Top() - lowest;
    return std::max(0.0f, covered / place.height * button->Height());
}

void AchievementUnlockedNotification::Update() {
    const float down = WayDown(), most = 1.25f * node->rectangle->Height();  // below that are other controls
    node->rectangle->SetAnchoredPosition({node->rectangle->AnchoredPosition().x, -std::min(down, most)});
    if (tweenState == MenuTweenState::Visible && down > most) {  // covered: it is shown again later
        waiting.push_front(news);
        Hide(true);
    }
    if (tweenState == MenuTweenState::Visible && (timer -= Clock::deltaTime) <= 0) Hide(false);
    const RootUI* root = ControllerHelper::rootUI;
    // Nor while loading, as the notice would come before the prize that is on its way.
    const bool isSeen =
        RootUI::IsWorldOnTop() && !root->isGamePlayUIHidden && down <= most && !LoadingScreenController::IsLoading();
    if (waiting.empty() || !isSeen || Tutorial::IsUnderWay() || tweenState != MenuTweenState::Hidden) return;
    const News next = std::move(waiting.front());
    waiting.pop_front();
    if (!next.isOld || !next.isOld()) Show(next);
}

// --- Sliding out and in

void AchievementUnlockedNotification::Show(const News& shown) {
    news = shown;
    const bool isRecipe = news.icon.empty();
    Image* icon = BaseMenuUI::FindComponent<Image>(node, "Plate/Icon");
    icon->node->SetActive(!isRecipe);
    if (!isRecipe) icon->SetSprite(news.icon);
    auto* slot = BaseMenuUI::FindComponent<GenericUIItemSlot>(node, "Plate/ItemSlot");
    slot->node->SetActive(isRecipe);
    if (isRecipe) slot->Show({news.recipe, ConfigData::GetBlockTypeInventoryItemType(news.recipe)});
    BaseMenuUI::FindComponent<Label>(node, "Plate/Text")->SetText(news.text);
    Widen(maxWidth, MenuTweenState::Visible);
    if (!news.isHeard) AudioManager::Play(SoundType::AchievementNotify);
}

void AchievementUnlockedNotification::Hide(bool instant) {
    if (tweenState == MenuTweenState::Hidden) return;
    Widen(0, MenuTweenState::Hidden);
    if (instant) revealTween.FinishNow();
}

void AchievementUnlockedNotification::Widen(float width, MenuTweenState atTheEnd) {
    revealTween.Drop();
    tweenState = MenuTweenState::Tweening;
    timer = width > 0 ? shownSeconds : 0;
    revealTween =
        Tweens::Size(node->rectangle, {width, node->rectangle->Height()}, width > 0 ? openSeconds : shutSeconds)
            .WhenDone(this, [this, atTheEnd] { tweenState = atTheEnd; });
}

void AchievementUtility::ShowNewRecipe(BlockType bred, int experience) {
    if (GameplayUI* hud = ControllerHelper::gameplayUI)
        hud->GetAchievementNotification()->ShowWhenPossible(bred, experience);
}
