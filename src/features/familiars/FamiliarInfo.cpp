// The screen about one of the player's familiars. It is fed here until it is fully grown, and can be named once.
#include <cmath>
#include <numbers>

#include "base/Text.h"
#include "client/audio/AudioManager.h"
#include "client/avatar/Companions.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/ui/framework/FindScreen.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/hud/NotificationController.h"
#include "client/ui/inventory/ItemAction.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/Figure.h"
#include "client/ui/widgets/FollowBag.h"
#include "client/ui/widgets/Progressbar.h"
#include "client/view/GenericStorage.h"
#include "engine/scene/Clock.h"
#include "engine/tween/Tween.h"
#include "engine/ui/InputField.h"
#include "features/familiars/Familiars.h"
#include "features/familiars/Stage.h"
#include "model/config/Limits.h"
#include "model/config/rules/ItemKinds.h"
#include "model/config/text/NameValidity.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/data/Familiars.h"
#include "model/player/InventoryRecords.h"
#include "model/player/PlayerData.h"
#include "model/requests/NetStrings.h"
#include "model/requests/SettingsRequests.h"
#include "model/transport/BrindleTime.h"

using namespace MessageReading;

namespace {
InventoryKey shown;

class InfoUI : public PopupMenuUI {
public:
    // Shows the current state, and ends all animations.
    void ShowAll() {
        growth.reset();
        FindGameObject("Flying")->SetActive(false);
        const FamiliarInventoryData* record = Me().GetFamiliarData(shown.blockType);
        const FamiliarData* kind = Familiars::GetFamiliarData(shown.blockType);
        if (!record || !kind) return Close();
        ShowName(*record);
        const auto line = [](const char* key, const std::string& value) { return Text(key) + ": " + value + "\n"; };
        const TimeSpan age = BrindleTime::Get() - DateTime::FromTicks(record->dateOfBirthTicks);
        SetLabel("Top/Facts", line("PET_RACE", TextManager::GetBlockTypeName(shown.blockType)) +
                                  line("AGE", TextManager::ParseTimespan(age, 1)) +
                                  line("EATS", TextManager::GetBlockTypeName(kind->eatsType)));
        ShowLevel(record->level);
        const bool isGrown = record->level >= ConfigData::familiarMaxLevel;
        const int needed = kind->GetEatsAmountAtLevel(isGrown ? ConfigData::familiarMaxLevel - 1 : record->level);
        ShowMeals(isGrown ? needed : record->foodEaten, needed);
        FindGameObject("Top/Stage/Plus")->SetActive(isGrown && kind->CanBeEvolved());
        FindGameObject("Food")->SetActive(!isGrown);
        FindGameObject("Grown")->SetActive(isGrown);
        const std::string machine =
            "<#BD0ADEFF>" + TextManager::GetBlockTypeName(BlockType::FAMEvolverator) + "</color>";
        SetLabel("Grown", kind->CanBeEvolved() ? Text("EVOLVE_FAMILIAR_IN_EVOLVERATOR", {machine})
                                               : Text("FAMILIAR_MAX_LEVEL_INFO"));
        ShowFood();
    }

    // Animates a meal; `before` is the familiar's data until then.
    void ShowMeal(const FamiliarInventoryData& before) {
        const FamiliarData* kind = Familiars::GetFamiliarData(shown.blockType);
        if (!kind) return;
        const int needed = kind->GetEatsAmountAtLevel(before.level);
        FindGameObject("Flying")->SetActive(false);  // the previous meal may have just made it grow
        ShowLevel(before.level);
        ShowFood();
        ShowMeals(before.foodEaten + 1, needed);
        growth = Growth{float(before.foodEaten), float(needed), before.level, before.foodEaten + 1 >= needed};
    }

private:
    static constexpr float fillSeconds = 0.25f, flySeconds = 0.75f, pulseSeconds = 0.25f, pulse = 1.35f;
    static constexpr Vector2 bend{170, 100};
    struct Growth {  // the bar takes one more meal; when it is full, a star flies from its end to the new level
        float eaten, needed;
        int level;
        bool isLevelUp;
        float time = 0;
        bool hasLanded = false;
    };
    std::optional<Growth> growth;
    Tween star;

    void FindOwnComponents() override {
        OnPress("NegativeButton", &InfoUI::Close);
        OnPress("Food/Feed", &InfoUI::Feed);
        FollowBag(*this, [this] { ShowFood(); });
        auto* field = FindComponent<InputField>("Top/Name");
        field->longest = WorldNameChecker::maxWorldNameLength;
        field->ended.Add(this, [this](const std::string& typed) { CheckName(typed); });
    }
    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        FindComponent<InputField>("Top/Name")->SetText("", false);
        ShowFamiliarOn(*FindComponent<Figure>("Top/Stage/Familiar"), shown.blockType);
        ShowAll();
    }

    void ShowName(const FamiliarInventoryData& record) {
        FindGameObject("Top/Name")->SetActive(!record.isNameChanged);
        SetLabel("HeaderText", record.isNameChanged ? record.name : Text("FAMILIAR_INFO"));
    }
    void ShowLevel(int level) {
        RowsOf("Level/Stars/Star").Show(ConfigData::familiarMaxLevel, [level](Node& row, int i) {
            row.GetComponent<Image>()->color = i < level ? Color::white : Color::FromBytes(70, 50, 50, 110);
        });
    }
    void ShowMeals(int eaten, int needed) {
        FindComponent<Progressbar>("Level/Bar")->SetProgress(needed > 0 ? float(eaten) / float(needed) : 1);
        SetLabel("Level/Bar/Text", fmt::format("{} / {}", eaten, needed));
    }
    void ShowFood() {
        const FamiliarData* kind = Familiars::GetFamiliarData(shown.blockType);
        const InventoryKey food = kind ? InventoryKey(kind->eatsType) : InventoryKey();
        const int held = Me().GetCount(food);
        GenericStorage* storage = ControllerHelper::genericStorage;
        FindComponent<Image>("Food/Feed/Food")->sprite = storage ? storage->GetSpriteForUI(food) : nullptr;
        SetLabel("Food/Held", "(" + ToLower(Text("YOU_HAVE")) + ": " + std::to_string(held) + ")");
        auto* feed = FindComponent<Button>("Food/Feed");
        feed->interactable = held > 0;
        feed->GetComponent<Image>()->sprite = UISpriteStorage::GetGenericButtonSprite(
            held > 0 ? ButtonSprites::GreenButton : ButtonSprites::InactiveButtonFloat);
    }

    void Feed() {
        if (growth) ShowAll();
        const FamiliarInventoryData* record = Me().GetFamiliarData(shown.blockType);
        const FamiliarData* kind = Familiars::GetFamiliarData(shown.blockType);
        if (!record || !kind || record->level >= ConfigData::familiarMaxLevel) return;
        const InventoryKey food(kind->eatsType);
        if (Me().GetCount(food) < 1) return;
        AudioManager::Play(SoundType::PrizeAcquired);
        PlayFamiliarOn(*FindComponent<Figure>("Top/Stage/Familiar"), FamiliarAnimationNames::Expression);
        OutgoingMessages::SendFamiliarFeed(food, shown, Me().GetInventoryData(shown));
    }

    void Update() override {
        PopupMenuUI::Update();
        if (!growth) return;
        growth->time += Clock::unscaledDeltaTime;
        const float filled = std::min(1.0f, growth->time / fillSeconds);
        FindComponent<Progressbar>("Level/Bar")->SetProgress((growth->eaten + filled) / growth->needed);
        if (filled < 1) return;
        if (!growth->isLevelUp) return growth.reset();
        const float way = (growth->time - fillSeconds) / flySeconds;
        Node* target = RowsOf("Level/Stars/Star")[growth->level];
        if (way < 1) return Fly(*target, way);
        if (!growth->hasLanded) return Land(*target);
        if (way > 1 + 2 * pulseSeconds / flySeconds) ShowAll();
    }
    void Fly(const Node& target, float way) {
        Node* flying = FindGameObject("Flying");
        flying->SetActive(true);
        const auto place = [flying](Vector2 onScreen) { return flying->Parent()->ToScene().PointBack(onScreen); };
        const Rect bar = FindGameObject("Level/Bar")->rectangle->OnScreen();
        const Vector2 from = place({bar.Right(), bar.Center().y}), to = place(target.rectangle->OnScreen().Center());
        const float aside = std::sin(way * std::numbers::pi_v<float>);
        flying->SetLocalPosition(from + (to - from) * way + bend * aside);
        flying->SetLocalRotation(way * 360);
    }
    void Land(Node& target) {
        growth->hasLanded = true;
        FindGameObject("Flying")->SetActive(false);
        target.GetComponent<Image>()->color = Color::white;
        star.FinishNow();
        star = Tweens::Scale(&target, {pulse, pulse}, pulseSeconds).PingPong();
        AudioManager::Play(SoundType::LevelUpPlayer);
    }

    void CheckName(const std::string& typed) {
        const FamiliarInventoryData* record = Me().GetFamiliarData(shown.blockType);
        const std::string name(Trim(typed));
        if (!record || record->isNameChanged || name.empty() || tweenState != MenuTweenState::Visible) return;
        auto* field = FindComponent<InputField>("Top/Name");
        if (WorldNameChecker::Validate(name) != NameValidity::Ok) {
            field->SetText("", false);
            if (NotificationController* notes = ControllerHelper::notificationController)
                notes->MakeUINotification(NotificationType::InvalidName, field->node);
            return;
        }
        AskText({.topic = Text("ARE_YOU_SURE"),
                 .bodyTop = Text("FAMILIAR_NAME_CONFIRMATION"),
                 .bodyBottom = Text("THIS_NAME_CANT_BE_CHANGED"),
                 .initial = name,
                 .onYes =
                     [familiar = shown](const std::string& accepted) {
                         LoadingScreenController::ShowLoading("", {.fullScreen = false});
                         OutgoingMessages::SendFamiliarRename(familiar, Me().GetInventoryData(familiar), accepted);
                     },
                 .isConfirmation = true});
    }
};
const ScreenMaker<InfoUI> ENTRY{Screen::FamiliarInfoUI};

bool Choose(InventoryKey familiar) {
    shown = familiar;
    return Me().GetFamiliarData(familiar.blockType);
}
const ItemAction ENTRY{ConfigData::IsBlockFamiliar, "FAMILIAR", ButtonIconSprites::Familiar, Screen::FamiliarInfoUI,
                       Choose};

// --- The server's answers. The screen only changes if it shows that familiar.

InfoUI* ScreenOf(InventoryKey familiar) {
    auto* screen = MadeScreen<InfoUI>();
    return screen && familiar == shown && screen->tweenState != MenuTweenState::Hidden ? screen : nullptr;
}
// Replaces the familiar's record. The caller may still hold the old one, to compare them.
const FamiliarInventoryData* Replace(InventoryKey familiar, const BSONObject& message) {
    const InventoryRecord record = RecordIfAny(message);
    const auto* data = As<FamiliarInventoryData>(record);
    if (data) Me().ReplaceInventoryItemBaseInInventory(familiar, record);
    return data;
}

void HandleFed(const BSONObject& message) {
    if (!Get(message, NetStrings::Success, false)) return;
    std::vector<std::int32_t> pair;
    BSONFields::Reading(message)(NetStrings::InventoryKeyPair, pair);
    if (pair.size() != 2) throw BSONError("a meal needs a food and a familiar");
    const InventoryKey food = InventoryKey::IntToInventoryKey(pair[0]),
                       familiar = InventoryKey::IntToInventoryKey(pair[1]);
    const InventoryRecord before = Me().GetInventoryData(familiar);
    const FamiliarInventoryData* now = Replace(familiar, message);
    if (!now) return;
    Me().RemoveItemsFromInventory(food);
    if (const auto* old = As<FamiliarInventoryData>(before))
        if (InfoUI* screen = ScreenOf(familiar)) screen->ShowMeal(*old);
    if (!Me().DoPlayerWearFamiliar(familiar.blockType)) return;
    Me().isFamiliarMaxLevel = now->level >= ConfigData::familiarMaxLevel;  // even if it is only named later
    if (Player* avatar = LocalAvatar()) Familiars::ChangeFamiliarNameColor(*avatar, Me().isFamiliarMaxLevel);
}
void HandleNamed(const BSONObject& message) {
    LoadingScreenController::HideLoading();
    if (!Get(message, NetStrings::Success, false)) return;
    const InventoryKey familiar = Item(message);
    const FamiliarInventoryData* now = Replace(familiar, message);
    if (!now) return;
    if (InfoUI* screen = ScreenOf(familiar)) screen->ShowAll();
    if (!Me().DoPlayerWearFamiliar(familiar.blockType)) return;
    Me().familiarName = now->name;
    if (Player* avatar = LocalAvatar()) Familiars::ChangeFamiliarName(*avatar, now->name, Me().isFamiliarMaxLevel);
}
const MessageTable ENTRY{{"FamiliarFeed", Needs::World, HandleFed}, {"FamiliarRename", Needs::World, HandleNamed}};
}  // namespace

void FamiliarInfoUI::SetFamiliarInfoUIValues(InventoryKey key) { shown = key; }
