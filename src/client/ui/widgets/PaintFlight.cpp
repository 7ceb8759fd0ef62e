#include "client/ui/widgets/PaintFlight.h"

#include <cmath>
#include <numbers>

#include "engine/scene/Clock.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"

// The fewer they are, the slower they fly.
float PaintFlight::Stream::Seconds() const { return 6.25f / float(blocks); }

void PaintFlight::Begin(const std::array<Image*, 3>& paints, Node* into, Color mixed) {
    constexpr float bends[] = {-25, 0, 25}, most = 5;
    const float shares[] = {mixed.r, mixed.g, mixed.b};
    for (std::size_t i = 0; i < streams.size(); i++)
        streams[i] = {paints[i], shares[i] > 0 ? std::max(1, int(shares[i] * most)) : 0, bends[i]};
    product = into;
    time = 0;
    landed = 0;
}
void PaintFlight::End() { product = nullptr; }

void PaintFlight::Update() {
    if (!product) return;
    time += Clock::deltaTime;
    int count = 0;
    for (const Stream& stream : streams)
        for (int i = 0; i < stream.blocks; i++)
            count += std::max(0, int(time / stream.Seconds() - float(i) / float(stream.blocks)));
    if (std::exchange(landed, count) != count) arrived.Call();
}

void PaintFlight::Draw(DrawList& list, const Paint& paint) {
    if (!product) return;
    const auto center = [this](const Node* piece) {
        return node->ToScene().PointBack(piece->rectangle->OnScreen().Center());
    };
    const Vector2 to = center(product.Get());
    for (const Stream& stream : streams) {
        const Sprite* picture = stream.paint ? stream.paint->sprite : nullptr;
        if (!picture) continue;
        const Vector2 from = center(stream.paint->node);
        const float size = stream.paint->node->rectangle->Width() / picture->size.x * 0.6f;
        for (int i = 0; i < stream.blocks; i++) {
            const float flights = time / stream.Seconds() - float(i) / float(stream.blocks);
            if (flights < 0) continue;  // it hasn't left yet
            const float way = flights - std::floor(flights);
            const Vector2 aside{stream.bend * std::sin(way * std::numbers::pi_v<float>), 0};
            DrawPicture(list, paint, *picture, from + (to - from) * way + aside, size * (1 - way), way * 360);
        }
    }
}
