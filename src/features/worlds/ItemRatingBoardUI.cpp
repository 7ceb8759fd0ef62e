// The stars that the player gives to this world.
#include <algorithm>

#include "client/audio/AudioManager.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/BlockUse.h"
#include "client/ui/options/OptionsMenuUI.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/world/FindWorld.h"
#include "client/world/WorldController.h"
#include "features/worlds/Worlds.h"
#include "model/config/Limits.h"
#include "model/config/rules/PlayerRules.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/WorldListRequests.h"
#include "model/world/World.h"

namespace {
int veilLayer = 0;

int RatingOfPlayer() {
    const World* world = FindWorld();
    if (!world || !StaticPlayer::playerData) return 0;
    const auto own = std::ranges::find(world->worldRatings, StaticPlayer::playerData->playerId, &RatingPair::userId);
    return own == world->worldRatings.end() ? 0 : own->rating;
}

class RatingBoard : public PopupMenuUI {
public:
    void FindOwnComponents() override {
        OnPress("PositiveButton", &RatingBoard::Close);
        const auto& stars = FindGameObject("RatingGroup")->Children();
        for (std::size_t i = 0; i < stars.size(); i++)
            stars[i]->GetComponent<Button>()->clicked.Add(this, [this, i] { StarPressed(int(i) + 1); });
    }
    void SetLocalizedTexts() override {
        SetLabel("HeaderText", Text("RATE_THIS_WORLD"));
        SetLabel("PositiveButton/PositiveText", Text("CLOSE"));
    }
    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        blackVeilLayer = veilLayer;
        myRating = RatingOfPlayer();
        ShowStars();
        ShowCount();
    }
    void Update() override {  // others may be rating the world, too
        PopupMenuUI::Update();
        ShowCount();
    }

private:
    void StarPressed(int number) {
        if (tweenState != MenuTweenState::Visible) return;
        AudioManager::Play(SoundType::SelectionClick);
        if (std::exchange(myRating, number) != number) OutgoingMessages::SendWorldRating(number);
        ShowStars();
    }
    void ShowStars() {
        int number = 0;
        for (const auto& star : FindGameObject("RatingGroup")->Children())
            star->GetComponent<Image>()->sprite = UISpriteStorage::GetAchievementSprite(
                number++ < myRating ? AchievementSprite::StarGold : AchievementSprite::StarEmpty);
    }
    void ShowCount() {
        const World* world = FindWorld();
        const int count = world ? world->GetWorldRatingsCount() : 0;
        if (std::exchange(shownCount, count) != count)
            SetLabel("BodyText", Text("RATE_WORLD_LONG", {std::to_string(count)}));
    }
    void HideCompleted() override {
        PopupMenuUI::HideCompleted();
        if (auto* options = ControllerHelper::rootUI->GetUIElementOfType<OptionsMenuUI>()) options->SetRatingText();
    }
    int myRating = 0, shownCount = -1;
};
const ScreenMaker<RatingBoard> ENTRY{Screen::ItemRatingBoardUI};

bool Rate(Vector2i mapPoint) {
    constexpr int level = ConfigData::worldRatingExperienceLevelLimit;
    const PlayerData& player = Here::Me();
    if (!ConfigData::HasReachedLevel(player, level))
        return BlockUse::Refuse(NotificationType::WorldRatingYourExperienceLevelTooLow, mapPoint);
    ItemRatingBoardUI::SetRatingBoardValues(0);
    BlockUse::Open(Screen::ItemRatingBoardUI);
    return true;
}
const BlockButton ENTRY{{BlockType::RatingBoard},
                        {.picture = "Star", .tap = Rate, .screen = Screen::ItemRatingBoardUI}};
}  // namespace

void ItemRatingBoardUI::SetRatingBoardValues(int blackVeilLayer) { veilLayer = blackVeilLayer; }
