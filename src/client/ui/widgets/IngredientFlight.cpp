#include "client/ui/widgets/IngredientFlight.h"

#include <cmath>
#include <numbers>

#include "engine/scene/Clock.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"

namespace {
constexpr float bends[] = {-1, 0, 1};
}  // namespace

void IngredientFlight::BeginInTurn(const Pictures& ingredients, Node* into) {
    constexpr float flight = 0.75f, bend = 60;
    for (std::size_t i = 0; i < streams.size(); i++)
        streams[i] = {.picture = ingredients[i],
                      .blocks = 1,
                      .seconds = flight,
                      .rest = flight * float(streams.size() - 1),
                      .wait = flight * float(i),
                      .bend = bend * bends[i]};
    Begin(into);
}
void IngredientFlight::BeginPaints(const Pictures& redGreenBlue, Node* into, Color mixed) {
    constexpr float most = 5, slowest = 6.25f, bend = 25;
    const float shares[] = {mixed.r, mixed.g, mixed.b};
    for (std::size_t i = 0; i < streams.size(); i++) {
        const int blocks = shares[i] > 0 ? std::max(1, int(shares[i] * most)) : 0;
        streams[i] = {.picture = redGreenBlue[i],
                      .blocks = blocks,
                      .seconds = slowest / float(std::max(1, blocks)),
                      .bend = bend * bends[i],
                      .shrinks = true};
    }
    Begin(into);
}
void IngredientFlight::Begin(Node* into) {
    product = into;
    time = 0;
    landed = 0;
}
void IngredientFlight::End() { product = nullptr; }

IngredientFlight::Stream::Moment IngredientFlight::Stream::At(float time, int block) const {
    const float since = time - wait - seconds * float(block) / float(blocks);
    if (since < 0) return {};
    const float rounds = std::floor(since / (seconds + rest)), way = since / seconds - rounds * (1 + rest / seconds);
    return way < 1 ? Moment{int(rounds), way} : Moment{int(rounds) + 1};
}

void IngredientFlight::Update() {
    if (!product) return;
    time += Clock::deltaTime;
    int count = 0;
    for (const Stream& stream : streams)
        for (int i = 0; i < stream.blocks && stream.picture && stream.picture->sprite; i++)
            count += stream.At(time, i).landings;
    if (std::exchange(landed, count) != count) arrived.Call();
}

void IngredientFlight::Draw(DrawList& list, const Paint& paint) {
    if (!product) return;
    const auto center = [this](const Node* piece) {
        return node->ToScene().PointBack(piece->rectangle->OnScreen().Center());
    };
    const Vector2 to = center(product.Get());
    for (const Stream& stream : streams) {
        const Sprite* picture = stream.picture ? stream.picture->sprite : nullptr;
        if (!picture) continue;
        const Vector2 from = center(stream.picture->node);
        const float size = stream.picture->node->rectangle->Width() / picture->size.x * (stream.shrinks ? 0.6f : 1);
        for (int i = 0; i < stream.blocks; i++) {
            const float way = stream.At(time, i).way;
            if (way < 0) continue;
            const Vector2 aside{stream.bend * std::sin(way * std::numbers::pi_v<float>), 0};
            DrawPicture(list, paint, *picture, from + (to - from) * way + aside,
                        stream.shrinks ? size * (1 - way) : size, way * 360);
        }
    }
}
