#include "client/ui/widgets/HoppingBadge.h"

#include "engine/ui/LayoutFile.h"

namespace {
// The layout word `hops`: makes a picture such a badge, which hops while it is visible.
class Hops : public Component {
public:
    void OnEnable() override { badge.Show(GetComponent<Image>()); }
    void OnDisable() override {
        if (node->rectangle) badge.Rest(GetComponent<Image>());  // null while the scene ends
    }

private:
    HoppingBadge badge;
};
const LayoutWord ENTRY{"hops", [](Node& piece, const Words&) { piece.GetOrAddComponent<Hops>(); }};

constexpr float height = 25, duration = 0.15f, interval = 2;
constexpr int endlessly = 10'000'000;
}  // namespace

void HoppingBadge::Show(Image* icon, float later) {
    if (!icon) return;
    Rectangle* place = icon->GetRectangle();
    Rest(icon);
    if (!restingY) restingY = place->AnchoredPosition().y;
    icon->node->SetActive(true);
    hop = Tweens::AnchoredPosition(place, {place->AnchoredPosition().x, *restingY + height}, duration)
              .With(Ease::QuadOut)
              .Delay(later + interval)
              .PingPong(endlessly, interval);
}

void HoppingBadge::Hide(Image* icon) {
    if (!icon) return;
    Rest(icon);
    icon->node->SetActive(false);
}

void HoppingBadge::Rest(Image* icon) {
    hop.Drop();
    if (!icon || !restingY) return;
    icon->GetRectangle()->SetAnchoredPosition({icon->GetRectangle()->AnchoredPosition().x, *restingY});
}
