#include "features/fishing/Acts.h"

#include "client/audio/SoundType.h"
#include "client/avatar/Player.h"
#include "client/avatar/remote/SimpleRemoteInterpolation.h"
#include "client/looks/AnimatorBrindle.h"
#include "client/looks/AvatarFace.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Node.h"
#include "model/config/Avatar.h"
#include "model/config/rules/Faces.h"
#include "model/player/PlayerData.h"

namespace {
using enum AnimationNames;
constexpr AnimationNames usualFace = Idle;                // means the face that the player has chosen
enum class Pull : std::uint8_t { Same, Still, Tugging };  // at the line, while reeling

struct Look {
    Act act;
    AnimationNames pose = None, face = None;  // None: as before
    Pull pull = Pull::Same;
    std::optional<SoundType> own = {}, others = {};
    Act next = Act::None;  // half a second later, unless another act begins first
};
constexpr Look looks[] = {
    {Act::Cast, FishingIdle, usualFace, Pull::Still, SoundType::FishingStart, SoundType::FishingStart},
    {Act::Bite, FishStrikes, FaceJump2, Pull::Tugging, SoundType::FishStrikes},
    {Act::Escape, FishingIdle, usualFace, Pull::Still},
    {Act::Strike, HookFish, None, Pull::Same, SoundType::FishHook},
    {Act::Hook, HookFish, None, Pull::Same, {}, SoundType::FishHook, Act::Fight},
    {Act::Miss, HookFish, None, Pull::Still, {}, SoundType::FishHook, Act::Stop},
    {Act::Fight, FightWithFish, None, Pull::Tugging},
    {Act::Hold, None, FaceLaugh},
    {Act::LoseGrip, None, FaceSuspicious},
    {Act::Run, None, None, Pull::Same, SoundType::FishRun, SoundType::FishRunRemote},
    {Act::Tire, None, FaceSurprised, Pull::Same, SoundType::FishLandButtonActivated},
    {Act::Catch, FishCaught, None, Pull::Same, {}, {}, Act::Grin},
    {Act::Grin, FishingIdle, FaceGrin, Pull::Same, {}, {}, Act::Stop},
    {Act::Lose, FUUU, None, Pull::Still, SoundType::FishLost},
    {Act::Stop, Idle, usualFace},
};
constexpr float untilNext = 0.5f, runSound = 1;  // seconds

void Pose(Player& avatar, AnimationNames pose) {
    if (auto* remote = avatar.GetComponent<SimpleRemoteInterpolation>(); remote && !avatar.isLocalPlayer)
        remote->KeepPose(pose);
    else
        avatar.PlayMainAnimation(pose);
}
AnimationNames ChosenFace(const Player& avatar) {
    return ConfigData::GetFaceAnimation(avatar.myPlayerData ? avatar.myPlayerData->defaultFaceAnimationIndex : 0);
}

class Sequel : public Component {
public:
    Act next = Act::None;
    float left = 0;

    void Update() override {
        left -= Clock::deltaTime;
        if (left <= 0 && next != Act::None) ::Show(*GetComponent<Player>(), std::exchange(next, Act::None));
    }
    void OnDisable() override { next = Act::None; }  // another player may get this avatar
};
}  // namespace

FishingLine& LineOf(Player& avatar) {
    if (!avatar.fishingLine) avatar.fishingLine = Node::Create("FishingLine", avatar.node)->AddComponent<FishingLine>();
    return *avatar.fishingLine.Get();
}

void Show(Player& avatar, Act act, float distance) {
    const Look& look = *std::ranges::find(looks, act, &Look::act);
    FishingLine& line = LineOf(avatar);
    auto* sequel = avatar.node->GetOrAddComponent<Sequel>();
    const bool waitsForServer = avatar.isLocalPlayer && look.next == Act::Stop;
    sequel->next = waitsForServer ? Act::None : look.next;
    sequel->left = untilNext;

    if (act == Act::Stop) avatar.PlayMainAnimation(ConfigData::resetAnimationBeforeIdle);
    if (look.pose != None) Pose(avatar, look.pose);
    if (look.face != None)
        Fishing::PlayFishingHeadAnimation(avatar, look.face == usualFace ? ChosenFace(avatar) : look.face, 0);
    if (look.pull != Pull::Same) {
        line.Bob(look.pull == Pull::Tugging);
        line.Reel(look.pull == Pull::Tugging);
    }
    line.Drag(act == Act::LoseGrip ? std::optional(distance) : std::nullopt);
    if (act == Act::Run) line.PauseDrag(runSound);
    if (const auto sound = avatar.isLocalPlayer ? look.own : look.others) avatar.PlaySound(*sound);
    if (act != Act::Stop) return;
    line.TakeIn();
    avatar.SetPupilsDirection(PlayerDirection::Center);
    avatar.SetPupils();
}

// --- The face, unless a mask fixes it

void Fishing::PlayFishingHeadAnimation(Player& avatar, AnimationNames animation, float forceKeepOnTime) {
    if (avatar.GetCurrentAnimation() == FUUU || !avatar.playerHeadAnimator) return;
    AnimatorBrindle& head = *avatar.playerHeadAnimator.Get();
    const HotSpots worn = avatar.myPlayerData ? avatar.myPlayerData->hotSpotsBlockTypes : HotSpots();
    if (!AvatarFace::CanChange(worn)) {
        AvatarFace::ShowFixed(head, worn);
    } else {
        const AnimationNames face = AvatarFace::UnderMask(worn, animation);
        if (head.ShouldPlay(face, true, false)) head.Play(face, {}, forceKeepOnTime);
    }
    avatar.HeadHelperResetCalls();
}

bool Fishing::IsFishingLineActive(const Player& avatar) { return avatar.fishingLine && avatar.fishingLine->IsOut(); }
void Fishing::DeactivateFishingLine(Player& avatar) {
    if (avatar.fishingLine) avatar.fishingLine->TakeIn();
}
