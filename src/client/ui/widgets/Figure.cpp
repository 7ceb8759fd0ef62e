#include "client/ui/widgets/Figure.h"

#include <algorithm>

#include "client/looks/AvatarBody.h"
#include "client/looks/AvatarCopy.h"
#include "client/looks/Dissolve.h"
#include "engine/device/Window.h"
#include "engine/ui/LayoutFile.h"
#include "model/config/Layers.h"

namespace {
// The extent of an avatar with a hat, from its feet, in art pixels. Wings reach further, but aren't cut off.
constexpr float lowest = -11, highest = 52;
constexpr float roomForFamiliar = 24;                   // which flies over the avatar's head
constexpr float lowestOfHead = -6, highestOfHead = 35;  // from the chin, which is the place of the head's node
constexpr float behindFeet = 15, beforeFeet = 29;       // of an avatar that holds a fishing rod
constexpr float artPixelsPerUnit = 100;

const LayoutWord ENTRY{"figure", [](Node& piece, const Words& words) {
                           piece.GetOrAddComponent<Figure>()->artHeight = std::max(1.0f, words.Number(0, 64));
                       }};

// One hidden avatar serves as the model for all heads.
void TakeHead(Still& still, const PlayerFaceData& looks) {
    static Ref<Node> model;
    if (!model) {
        model = Node::Create("Model of heads");
        model->SetActive(false);
        model->AddComponent<AvatarCopy>();
    }
    auto& avatar = *model->GetComponent<AvatarCopy>();
    avatar.Wear(looks);
    still.Take(*avatar.Body().head->node);
}
}  // namespace

Figure::Figure(const Figure& other)
    : Widget(other), artHeight(other.artHeight), shown(other.shown), head(other.head), isHead(other.isHead) {}

// The stage is in the scene, outside the interface, so that movements on it use the same units as in a world.
Node* Figure::Stage() {
    if (!stage) {
        stage = Node::Create("Stage of " + node->name);
        stage->SetLayer(Layers::Invisible);
        stage->SetActive(IsActiveAndEnabled());
        isHead = false;
    }
    return stage;
}

AvatarCopy& Figure::Avatar() { return *Stage()->GetOrAddComponent<AvatarCopy>(); }

void Figure::ShowHead(const PlayerFaceData& looks) {
    if (isHead && head == looks) return;
    Clear();
    head = looks;
    isHead = true;
    TakeHead(shown, looks);
}

void Figure::Keep() {
    if (!stage) return;
    shown.Take(*stage);
    DestroyNow(stage.Get());
}

void Figure::Clear() {
    if (stage) DestroyNow(stage.Get());
    shown.Clear();
    isHead = false;
}

// --- Its place on the screen

Vector2 Figure::PreferredSize(float) const { return GetRectangle()->Size(); }

float Figure::FeetHeight() const {
    if (isHead) return (artHeight - (highestOfHead - lowestOfHead)) / 2 - lowestOfHead;
    return std::max((artHeight - (highest - lowest)) / 2 - lowest, 2.0f);
}

void Figure::Draw(DrawList& list, const Paint& paint) {
    const Rect box = GetRectangle()->Box(), place = GetRectangle()->OnScreen();
    const Rect seen = paint.clip ? list.Clip(paint.clip) : Rect{{}, {}, Window::Size().x, Window::Size().y};
    if (box.height <= 0 || !place.Overlaps(seen)) return;
    if (stage) shown.Take(*stage);
    if (shown.IsEmpty()) return;

    // Art pixels are a multiple of half a screen pixel large, and aligned with the screen's pixels.
    const Affine& own = node->ToScene();
    const Vector2 up = own.Direction({0, 1}), right = own.Direction({1, 0});
    const auto* avatar = stage ? stage->GetComponent<AvatarCopy>() : nullptr;
    const float height = artHeight + (avatar && avatar->Familiar() ? roomForFamiliar : 0);
    const float halfWidth = box.width * right.Length() / 2;
    const bool isArmed = avatar && avatar->HoldsSomething();
    float factor = box.height * up.Length() / height;
    if (isArmed) factor = std::min(factor, 2 * halfWidth / (behindFeet + beforeFeet));
    if (factor >= 1) factor = std::floor(factor * 2 + 0.01f) / 2;
    // Steps back, so that what it holds doesn't reach out of the frame.
    const float back = isArmed ? std::max(0.0f, beforeFeet * factor - halfWidth) : 0;
    const Vector2 middle = own.Point({box.Center().x, box.y}) - right.Normalized() * back;
    const Vector2 feet = middle + up.Normalized() * (FeetHeight() * factor);
    const Vector2 across = right.Normalized() * (factor * artPixelsPerUnit);
    const Vector2 upward = up.Normalized() * (factor * artPixelsPerUnit);
    const Affine ground{across.x, across.y, upward.x, upward.y, std::round(feet.x), std::round(feet.y), 0};

    Color tint = color * paint.tint;
    int clip = paint.clip;
    if (tint.a < 1) clip = Dissolve(list, ground, std::exchange(tint.a, 1.0f), clip);
    shown.Draw(list, ground, paint.key, tint, clip);
}

// --- The stage sleeps while the figure isn't shown

void Figure::LateUpdate() {
    if (stage) stage->SetLayer(Layers::Invisible, true);  // hides new nodes from cameras, too
}
void Figure::OnEnable() {
    if (stage) stage->SetActive(true);
}
void Figure::OnDisable() {
    if (stage) stage->SetActive(false);
}
void Figure::OnDestroy() {
    if (stage) Destroy(stage.Get());
    Widget::OnDestroy();
}
