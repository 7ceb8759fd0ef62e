#include "features/chat/ExpressionsUI.h"

#include <algorithm>
#include <numbers>

#include "client/avatar/Companions.h"
#include "client/avatar/LocalAvatar.h"
#include "client/avatar/Player.h"
#include "client/looks/AnimatorBrindle.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/sprites/ItemPictures.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "engine/scene/Clock.h"
#include "features/chat/ExpressionSettings.h"
#include "model/config/Avatar.h"
#include "model/config/rules/Faces.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/SettingsRequests.h"

namespace {
void PlayFamiliar() {
    Player* avatar = LocalAvatar();
    constexpr auto expression = FamiliarAnimationNames::Expression;
    if (!avatar || Familiars::GetFamiliarCurrentAnimation(*avatar) == expression) return;
    Familiars::PlayFamiliarAnimation(*avatar, expression);
    OutgoingMessages::PlayFamiliarAnimation(expression);
}
AnimationNames OwnFace() {
    const PlayerData* own = StaticPlayer::playerData;
    return own ? ConfigData::GetFaceAnimation(own->defaultFaceAnimationIndex) : AnimationNames::None;
}
}  // namespace

// First the settings, then the player's ten, then the familiar.
void ExpressionsUI::UpdateExpressionList(BlockType familiar) {
    PlayerData* own = StaticPlayer::playerData;
    if (!own) return;
    own->ValidateExpressionListForClanMemberLevel();
    const std::vector<std::int32_t>& chosen = own->expressionSelectedList;
    const int count = 1 + int(chosen.size()), all = count + (familiar != BlockType::None ? 1 : 0);
    buttons.clear();
    Rows::Of(BaseMenuUI::FindGameObject(node, "Button")).Show(all, [&](Node& row, int i) {
        Image* icon = BaseMenuUI::FindComponent<Image>(&row, "Icon");
        icon->shift = {};
        if (i == 0) {
            icon->SetSprite("ui/hud/Options");
            Rows::OnPress(row, "", [this] {
                ExpressionSettings::Open([strip = Ref<ExpressionsUI>(this)] {
                    if (strip) strip->UpdateExpressionList(StaticPlayer::playerData->familiarBlockType);
                });
            });
        } else if (i < count) {
            const auto expression = AnimationNames(chosen[std::size_t(i - 1)]);
            icon->sprite = UISpriteStorage::GetExpression(expression, false);
            buttons.emplace_back(expression, row.GetComponent<Image>());
            Rows::OnChoose(row, "", [this, expression] { ShowExpression(expression); });
        } else {
            ItemPictures::Set(icon, InventoryKey(familiar, InventoryItemType::Familiar));
            Rows::OnPress(row, "", PlayFamiliar);
        }
    });
    const float cell = BaseMenuUI::FindGameObject(node, "Button")->rectangle->Width();
    constexpr float gap = 10, margins = 48;
    Rectangle* strip = node->Parent()->rectangle;
    strip->SetWidth(std::min(strip->node->Parent()->rectangle->Width(), float(all) * (cell + gap) + margins));
}

void ExpressionsUI::ShowExpression(AnimationNames expression) {
    const bool isFace = ConfigData::IsFaceAnimation(expression);
    if (isFace && expression == lastSelected && doubleTapTimer > 0) {
        doubleTapTimer = 0;
        OutgoingMessages::SendChangeDefaultFaceMessage(expression);
        if (Player* avatar = LocalAvatar())
            avatar->ChangeDefaultFaceAnimation(ConfigData::GetIndexOfFaceAnimation(expression));
        return;
    }
    lastSelected = expression;
    pressedTimer = isFace ? ShowFace(expression) : ShowGesture(expression);
}

float ExpressionsUI::ShowFace(AnimationNames face) {
    constexpr float timeForSecondTap = 2;
    doubleTapTimer = timeForSecondTap;
    if (Player* avatar = LocalAvatar()) avatar->DoFaceExpression(face);
    OutgoingMessages::SendShowFaceAnimationMessage(face);
    return ConfigData::keepFaceExpressionOnTime;
}

// No message is needed: other players see it in the avatar's movements.
float ExpressionsUI::ShowGesture(AnimationNames gesture) {
    Player* avatar = LocalAvatar();
    if (!avatar) return 0;
    const PlayerCostumeType costume = StaticPlayer::playerData->playerCostumeType;
    if (costume != PlayerCostumeType::None) gesture = ConfigData::GetPlayerCostumeBodyExpressionAnimation(costume);
    avatar->DoBodyExpression(gesture);
    return avatar->GetTorsoAnimator()->GetAnimationLength(gesture);
}

// The button of the avatar's default face glows.
void ExpressionsUI::Update() {
    doubleTapTimer = std::max(0.0f, doubleTapTimer - Clock::deltaTime);
    pressedTimer = std::max(0.0f, pressedTimer - Clock::deltaTime);
    const AnimationNames own = OwnFace();
    for (const auto& [expression, image] : buttons) {
        const bool isOwn = expression == own, isPressed = expression == lastSelected && pressedTimer > 0;
        image->sprite = Sprites::Find(isOwn || isPressed ? "ui/hud/ButtonPressed" : "ui/hud/Button");
        const float glow = isOwn ? 0.75f + 0.25f * float(std::cos(Clock::time * std::numbers::pi / 1.4)) : 1;
        image->SetAlpha(glow);
    }
}
