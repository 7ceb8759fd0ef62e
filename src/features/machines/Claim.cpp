#include <cmath>

#include "base/Random.h"
#include "client/audio/AudioManager.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/popups/ShowOverUI.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/FlyingPictures.h"
#include "client/ui/widgets/GenericUIItemSlot.h"
#include "client/ui/widgets/ScreenParticles.h"
#include "client/view/GenericStorage.h"
#include "engine/scene/Clock.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layouts.h"
#include "features/machines/Making.h"
#include "model/config/rules/Inventory.h"
#include "model/config/rules/ItemKinds.h"
#include "model/config/text/TextManager.h"

namespace {
struct Pace {
    float seconds, spread;  // of a piece's flight, varied at random
    float outward;          // the share of that time until they turn back
    float pump;             // how much the result swells with each arrival
};
constexpr Pace quick{0.7f, 0, 0.5f, 1.2f}, slow{2, 1, 0.66f, 1.05f};

// The pieces burst out of the middle, turn back together, and arrive one by one.
class PieceFlight : public FlyingPictures {
public:
    Signal<> arrived;

    void Begin(const std::vector<InventoryKey>& items, const Pace& chosen, Rect inner, Rect outer) {
        pace = chosen;
        time = 0;
        home = 0;
        pieces.clear();
        GenericStorage* storage = ControllerHelper::genericStorage;
        for (const InventoryKey item : items)
            if (const Sprite* picture = storage ? storage->GetSpriteForUI(item) : nullptr)
                pieces.push_back({picture, PointBetween(inner, outer),
                                  pace.seconds + Random::Range(-pace.spread, pace.spread),
                                  Random::Range(-45.0f, 45.0f)});
        longest = 0;
        for (const Piece& piece : pieces) longest = std::max(longest, piece.seconds);
    }
    void End() { pieces.clear(); }
    bool IsOver() const { return time >= longest; }

    void Update() override {
        time += Clock::deltaTime;
        const auto count = std::ranges::count_if(pieces, [this](const Piece& piece) { return Homeward(piece) >= 1; });
        if (std::exchange(home, int(count)) != int(count)) arrived.Call();
    }
    void Draw(DrawList& list, const Paint& paint) override {
        for (const Piece& piece : pieces) {
            const float back = Homeward(piece);
            if (back >= 1) continue;
            const float out = std::clamp(time / (piece.seconds * pace.outward), 0.0f, 1.0f);
            const float away = back > 0 ? 1 - std::pow(back, 5.0f) : 1 - std::pow(1 - out, 5.0f);
            const float size = back > 0 ? 4 - 2 * back : 2 + 2 * out;
            DrawPicture(list, paint, *piece.picture, piece.far * away, size,
                        piece.angle * std::min(1.0f, time / piece.seconds));
        }
    }

private:
    struct Piece {
        const Sprite* picture;
        Vector2 far;  // where it turns back
        float seconds, angle;
    };
    static Vector2 PointBetween(Rect inner, Rect outer) {
        Vector2 point;
        for (int tries = 0; tries < 1000; tries++) {
            point = {Random::Range(outer.x, outer.Right()), Random::Range(outer.y, outer.Top())};
            if (point.x < inner.x || point.x > inner.Right() || point.y < inner.y || point.y > inner.Top()) break;
        }
        return point;
    }
    float Homeward(const Piece& piece) const {  // 0 to 1; all turn back at the same moment
        return std::clamp((time - longest * pace.outward) / (piece.seconds * (1 - pace.outward)), 0.0f, 1.0f);
    }

    std::vector<Piece> pieces;
    Pace pace = quick;
    float time = 0, longest = 0;
    int home = 0;
};

Claim shown;

class ClaimUI : public PopupMenuUI {
    int GetBlackVeilLayer() const override { return 1; }  // the machine's screen waits below
    bool IsCrafted() const { return screen == Screen::ClaimReplicatorItemUI; }

    void FindOwnComponents() override {
        OnPress("PositiveButton", &ClaimUI::Take);
        flight = FindGameObject("Flight")->AddComponent<PieceFlight>();
        flight->arrived.Add(this, [this] { Pump(IsCrafted() ? slow.pump : quick.pump); });
        FindComponent<GenericUIItemSlot>("Result/Item")->tapped.Add(this, [this] {
            Press([this] { ShowOverUI::Show(FindGameObject("Result")->rectangle->OnScreen().Center(), shown.result); });
        });
    }
    void HardwareBackButtonPressed() override {
        Press([this] { Take(); });
    }
    void CheckForMisclick() override {
        if (FindComponent<Button>("PositiveButton")->interactable) PopupMenuUI::CheckForMisclick();
    }

    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        AudioManager::Play(SoundType::LockCompress);
        SetLabel("HeaderText", Text("X_CREATED", {TextManager::GetBlockTypeName(shown.result.blockType)}));
        const bool isSecret = shown.before.IsNone();
        auto* slot = FindComponent<GenericUIItemSlot>("Result/Item");
        isSecret ? slot->ShowEmpty() : slot->ShowPicture(shown.before);
        slot->node->rectangle->alpha = shown.before == shown.result ? 0.4f : 1;
        FindGameObject("Result/Secret")->SetActive(isSecret);

        const Vector2 window = node->rectangle->Box().Size() * 0.6f,
                      all = node->Parent()->rectangle->Box().Size() * (0.4f / visibleScale);
        const Vector2 outer{std::max(all.x, window.x * 1.2f), std::max(all.y, window.y * 1.2f)};
        flight->Begin(shown.pieces, IsCrafted() ? slow : quick, {-window.x, -window.y, 2 * window.x, 2 * window.y},
                      {-outer.x, -outer.y, 2 * outer.x, 2 * outer.y});
        AllowClaim(!IsCrafted());
        isRevealed = false;
        Burst("PiecesGather");
    }
    void Update() override {
        PopupMenuUI::Update();
        if (!isRevealed && flight->IsOver()) Reveal();
    }
    void Reveal() {
        isRevealed = true;
        auto* slot = FindComponent<GenericUIItemSlot>("Result/Item");
        slot->ShowPicture(shown.result);
        slot->node->rectangle->alpha = 1;
        FindGameObject("Result/Secret")->SetActive(false);
        pump.FinishNow();
        Pump((IsCrafted() ? slow.pump : quick.pump) * 2);
        Burst("PiecesBecomeOne");
        const BlockType made = shown.result.blockType;
        AudioManager::Play(!IsCrafted() ? SoundType::PrizeAcquired
                           : ConfigData::IsPickaxe(made) && made != BlockType::WeaponPickaxeCrappy
                               ? SoundType::PickaxeUpgrade
                               : SoundType::LevelUpPlayer);
        AllowClaim(true);
    }
    // One effect at a time.
    void Burst(std::string_view look) {
        if (particles) Destroy(particles->node);
        particles = ScreenParticles::Play(FindGameObject("Result"), look);
    }
    void Pump(float size) {
        if (pump.IsRunning()) return;
        pump = Tweens::Scale(FindGameObject("Result"), {size, size}, size > 1.5f ? 0.3f : 0.03f).PingPong();
        if (IsCrafted() && size < 1.5f && Clock::time > nextSound) {
            AudioManager::Play(SoundType::PrizeAcquired);
            nextSound = Clock::time + 0.3;
        }
    }
    void AllowClaim(bool isAllowed) {
        auto* button = FindComponent<Button>("PositiveButton");
        button->interactable = isAllowed;
        button->node->GetComponent<Image>()->sprite = UISpriteStorage::GetGenericButtonSprite(
            isAllowed ? ButtonSprites::AcceptButton : ButtonSprites::InactiveButton);
    }
    void Take() {
        isRevealed = true;
        flight->End();
        if (particles) Destroy(particles->node);
        Close();
    }

    Ref<PieceFlight> flight;
    Ref<ScreenParticles> particles;
    bool isRevealed = true;
    Tween pump;
    double nextSound = 0;
};
const ScreenMaker<ClaimUI> ENTRY{Screen::ConvertItemsClaimUI}, crafted{Screen::ClaimReplicatorItemUI};

void Open(Screen screen, Claim claim) {
    shown = std::move(claim);
    if (RootUI* root = ControllerHelper::rootUI) root->Open(screen);
}
}  // namespace

void ShowConverted(Claim claim) { Open(Screen::ConvertItemsClaimUI, std::move(claim)); }
void ShowCrafted(Claim claim) { Open(Screen::ClaimReplicatorItemUI, std::move(claim)); }
