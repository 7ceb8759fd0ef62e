// The title scene's picture: a little landscape of the game's own blocks, the name, the bar and a tip.
#include "base/Numbers.h"
#include "base/Random.h"
#include "config/text/TextManager.h"
#include "engine/draw/Camera.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/LayoutFile.h"
#include "net/client/startup/TitleScreenLogic.h"
#include "net/client/startup/Updater.h"

namespace {
// The size of one block in scene units; the landscape is laid out in blocks and multiplied by
// this.
constexpr float tile = 0.32f;

// x and y count blocks, not scene units; scale changes the picture's size but not its position.
void Place(Node* parent, const std::string& picture, float x, float y, int order, float scale = 1) {
    Node* node = Node::Create(picture, parent);
    node->SetLocalPosition({x * tile, y * tile});
    node->SetLocalScale({scale, scale});
    SpriteRenderer* renderer = node->AddComponent<SpriteRenderer>();
    renderer->sprite = Sprites::Find(picture);
    renderer->sortingOrder = order;
}

// Clouds drift by and come back on the other side.
class TitleCloud : public Component {
public:
    float speed = 0.1f;
    void Update() override {
        Vector3 place = node->LocalPosition();
        place.x += speed * Clock::deltaTime;
        // Both ends lie beyond the ground, which spans columns -24 to 23.
        if (place.x > 26 * tile) place.x = -32 * tile;
        node->SetLocalPosition(place);
    }
};

void BuildLandscape() {
    Node* land = Node::Create("Landscape");
    Place(land, "title/sun", 14, 8, 0, 2);
    for (int i = 0; i < 5; i++) {
        // The five clouds start at x = -26, -15, -4, 7 and 18; the remainder scatters their
        // heights to 6, 8, 10, 7 and 9.
        Place(land, i % 2 ? "title/cloud2" : "title/cloud1", float(i * 11 - 26), 6 + float(i * 7 % 5), 1, 2);
        // Place returns nothing, so the new cloud is fetched as the last child. This must come
        // right after Place.
        land->Child(land->ChildCount() - 1)->AddComponent<TitleCloud>()->speed = 0.05f + 0.02f * float(i % 3);
    }
    for (int x = -24; x < 24; x++) {
        // Two sines of different lengths make uneven hills. Their sum stays within -3 and 3, so
        // the surface lies between -8 and -2; at x = 0 it is -5.
        const int height = -5 + Truncated<int>(2 * std::sin(float(x) * 0.28f) + std::sin(float(x) * 0.7f));
        // The top four blocks are soil. With a height of -5, soil fills -8 to -5 and cave wall -13
        // to -9.
        for (int y = -13; y <= height; y++)
            Place(land, y < height - 3 ? "blocks/CaveWall" : "blocks/SoilBlock", float(x), float(y), 3);
        constexpr const char* plants[] = {"blocks/Grass", "blocks/Rose", "blocks/Grass", "blocks/Tree",
                                          "blocks/Sunflower"};
        // Adding 24 keeps the index from going negative. Successive planted columns take entries
        // 0, 2, 4, 1, 3, which mixes the plants without chance.
        if (x % 2 == 0) Place(land, plants[(x + 24) / 2 * 7 % 5], float(x), float(height + 1), 2);
    }
}

// The logic is added last because its tip and bar are looked up by path under TitleCanvas.
void BuildTitleScene() {
    Node::Create("TitleUpdater")->AddComponent<Updater>();
    Node* eye = Node::Create("Title Main Camera");
    eye->tag = "MainCamera";
    Camera* camera = eye->AddComponent<Camera>();
    camera->orthographicSize = 11.25f * tile;
    camera->background = Color::FromBytes(0x5F, 0xA8, 0xD8);
    BuildLandscape();
    Layouts::Load("TitleScreen", Canvas::Create("TitleCanvas")->node);
    Node::Create("TitleScreenLogic")->AddComponent<TitleScreenLogic>();
}
const SceneMaker maker{"TitleScreen", BuildTitleScene};
}  // namespace

void TitleScreenLogic::ShowRandomLoadingScreenTip() {
    tipsText = Scenes::FindByName("TitleCanvas/TitleScreen/Tip")->GetComponent<Label>();
    // The number of tips is itself a text; if it can't be read as a number, the label is emptied.
    const auto count = ParseInt32(TextManager::GetLocalizedText("TITLE_LOADING_TIP_COUNT"));
    const std::string key = "TITLE_LOADING_TIP_" + std::to_string(Random::Range(0, count.value_or(0)));
    tipsText->SetText(count ? TextManager::GetLocalizedText(key) : "");
}

// The bar jumps to a stage when it is reached, and creeps toward the next one meanwhile.
void TitleScreenLogic::ShowProgress() {
    constexpr float fractions[] = {0, 0.05f, 0.15f, 0.35f, 0.7f, 1, 1};
    constexpr float progressBarSpeed = 0.1f;
    // The second 1 in the table gives stage 5 a next value, so the bar rests there. A stage above
    // 5 would read past the end.
    const float reached = fractions[int(stage)], next = fractions[int(stage) + 1];
    // Covers a tenth of the gap per second: between 0.35 and 0.7 that is 0.035. It stops at the
    // next stage's mark until that stage is reached.
    progress = std::min(std::max(progress, reached) + (next - reached) * progressBarSpeed * Clock::deltaTime, next);
    if (!progressBar)
        progressBar = Scenes::FindByName("TitleCanvas/TitleScreen/ProgressBar/Fill")->GetComponent<Image>();
    // Progress 1 alone doesn't fill the bar while waitTimeTimer is below minWaitTime.
    progressBar->fillAmount = progress * waitTimeTimer / minWaitTime;
}
