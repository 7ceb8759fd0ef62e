// A diploma shows one of its owner's achievements.
#include "base/Text.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/items/PlacedItemUI.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "engine/ui/Image.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/config/text/ValueNames.h"
#include "model/items/SmallRecords.h"
#include "model/player/AchievementState.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/PlacedItemRequests.h"

namespace {
class ItemDiplomaUI : public PlacedItemUI {
    struct Entry {
        Achievement achievement;
        int stars;
        std::string owner;  // when it is somebody else's
    };

    void FindOwnComponents() override {
        SetLabel("HeaderText", Text("SELECT_AN_ACHIEVEMENT"));
        SetLabel("Empty", Text("YOU_HAVE_NO_ACHIEVEMENTS"));
        OnPress("PositiveButton", &ItemDiplomaUI::Accept);
        OnPress("NegativeButton", &ItemDiplomaUI::Close);
    }

    void Show() override {
        const auto& diploma = *Item<DiplomaData>();
        const AchievementState& mine = StaticPlayer::playerData->achievementState;
        const bool isOthers =
            diploma.playerName != StaticPlayer::theRealPlayername && diploma.achievementType >= 1 && diploma.stars > 0;
        entries.clear();
        if (isOthers) entries.push_back({Achievement(diploma.achievementType), diploma.stars, diploma.playerName});
        for (int i = 1; i < AchievementState::count; i++)
            if (const int stars = mine.GetCurrentAchievementCompletionLevel(Achievement(i)); stars > 0)
                entries.push_back({Achievement(i), stars, ""});  // as the diploma will show them, claimed or not
        const auto now = std::ranges::find(entries, Achievement(diploma.achievementType), &Entry::achievement);
        chosen = now == entries.end() ? -1 : int(now - entries.begin());
        const bool hasNewStar = chosen >= 0 && entries[std::size_t(chosen)].stars > diploma.stars;
        before = hasNewStar ? outdated : chosen;

        FindGameObject("Empty")->SetActive(entries.empty());
        FindGameObject("Achievements")->SetActive(!entries.empty());
        ShowRows();
        if (chosen >= 0)
            FindComponent<ScrollView>("Achievements")->ScrollTo(RowsOf("Achievements/Row")[chosen]->rectangle);
    }

    void ShowRows() {
        RowsOf("Achievements/Row").Show(int(entries.size()), [this](Node& row, int i) {
            const Entry& entry = entries[std::size_t(i)];
            const Achievement achievement = entry.achievement;
            const int stars = entry.stars;
            const std::string needed = TextManager::SeparateThousandsWithSpaces(AchievementState::InUnitOfDescription(
                achievement, AchievementState::GetAmountRequirementForLevel(achievement, stars)));
            std::string title = TextManager::GetAchievementTitle(achievement, false);
            if (!entry.owner.empty()) title += " (" + entry.owner + ")";
            Rows::Shade(row, i);
            FindComponent<Image>(&row, "Icon")->sprite = UISpriteStorage::GetAchievementIcon(achievement);
            FindComponent<Label>(&row, "Name")->SetText(title);
            FindComponent<Label>(&row, "Description")
                ->SetText(FillIn(TextManager::GetAchievementDescription(achievement, false), {needed}));
            RowsOf(row, "Stars/Star")
                .Show(AchievementState::GetAchievementMaxLevel(achievement), [&](Node& star, int k) {
                    star.GetComponent<Image>()->sprite = UISpriteStorage::GetAchievementSprite(
                        k < stars ? AchievementSprite::StarGold : AchievementSprite::StarEmpty);
                });
            FindGameObject(&row, "Chosen")->SetActive(i == chosen);
            Rows::OnPress(row, "Button", [this, i] {
                chosen = i == chosen ? -1 : i;
                ShowRows();
            });
        });
    }
    static Rows& RowsOf(Node& row, std::string_view path) { return Rows::Of(FindGameObject(&row, path)); }
    using PlacedItemUI::RowsOf;

    // Walking away accepts the choice.
    void Update() override {
        if (opening && ShouldCloseMenuByPlayerValues(opening->mapPoint)) Accept();
        PlacedItemUI::Update();
    }
    bool MayChange() const override { return chosen != before && PlacedItemUI::MayChange(); }
    void Send(const WorldItemBase&) const override {
        OutgoingMessages::SendUpdateDiplomaMessage(
            opening->mapPoint, chosen < 0 ? Achievement(0) : entries[std::size_t(chosen)].achievement);
    }

    static constexpr int outdated = -2;  // there are new stars, so that even the same choice counts as a change
    std::vector<Entry> entries;
    int chosen = -1, before = -1;
};
const ScreenMaker<ItemDiplomaUI> ENTRY{Screen::ItemDiplomaUI};
}  // namespace
