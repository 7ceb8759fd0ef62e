#include "client/ui/popups/PrizeFlight.h"

#include <algorithm>
#include <cmath>
#include <memory>
#include <numbers>

#include "base/Numbers.h"
#include "base/Random.h"
#include "client/audio/AudioManager.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "model/config/text/TextFormats.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"

namespace {
constexpr float pictureSize = 96, scatter = 200;
constexpr float fadeIn = 0.3f, pause = 0.8f, flight = 0.3f, stagger = 0.015f;

int GemsOfPlayer() { return StaticPlayer::playerData ? StaticPlayer::playerData->gems : 0; }

// The number that a counter shows, whatever spaces group its digits.
std::optional<std::int64_t> NumberIn(const std::string& text) {
    std::string digits;
    std::ranges::copy_if(text, std::back_inserter(digits), [](char c) { return c >= '0' && c <= '9'; });
    const bool isNumber =
        std::ranges::none_of(text, [](char c) { return (c >= '!' && c < '0') || (c > '9' && c <= '~'); });
    return isNumber ? ParseInteger(digits) : std::nullopt;
}

// Makes the target swell for a moment.
void Pulse(const PrizeFlight& prize) {
    const auto swell = [counter = prize.target->node, growth = prize.growth](float part) {
        const float size = 1 + growth * std::sin(part * std::numbers::pi_v<float>);
        counter->SetLocalScale({size, size});
    };
    Tweens::Number(prize.target->node, 0, 1, 2 * prize.secondsOfGrowth, swell).With(Ease::Linear);
}

struct Landing {
    std::size_t awaited;
    std::function<void()> allArrived;
    void Note() {
        if (--awaited == 0 && allArrived) allArrived();
    }
};

// A child of the target, so that it moves and ends with it.
class FlyingPrizes : public Component {
public:
    void Begin(const PrizeFlight& flying, Vector2 from, std::shared_ptr<Landing> common) {
        prize = flying;
        landing = std::move(common);
        for (int i = 0; i < prize.count; i++) {
            Node* picture = CreatePiece("Prize", node, {pictureSize, pictureSize});
            const Vector2 aside{Random::Range(-scatter, scatter), Random::Range(-scatter, scatter)};
            picture->SetPosition(prize.count > 1 ? from + aside : from);
            auto* image = picture->AddComponent<Image>();
            image->sprite = prize.picture;
            image->mode = ImageMode::Fitted;
            image->isTouchTarget = false;
            picture->rectangle->alpha = 0;
            Tweens::Alpha(picture->rectangle, 1, fadeIn);
            pictures.push_back(picture->rectangle);
        }
        StartRoutine(FlyAll());
    }

private:
    Routine FlyAll() {
        co_await Wait::Seconds(pause);
        const auto shown = prize.counter ? NumberIn(prize.counter->Text()) : std::nullopt;
        if (shown) step = (GemsOfPlayer() - *shown) / std::max(prize.count, 1);
        for (std::size_t i = 0; i < pictures.size(); i++) {
            const float delay = pictures.size() > 1 ? stagger * float(i) : 0;
            Rectangle* picture = pictures[i].Get();
            Tweens::Scale(picture->node, {0.2f, 0.2f}, flight).With(Ease::Linear).Delay(delay);
            Tweens::AnchoredPosition(picture, {}, flight).With(Ease::Linear).Delay(delay).WhenDone(this, [this, i] {
                Arrive(i);
            });
            co_await Wait::NextFrame();
        }
        if (pictures.empty()) End();
    }
    void Arrive(std::size_t index) {
        pictures[index]->node->SetActive(false);
        AudioManager::Play(prize.sound);
        const auto shown = prize.counter ? NumberIn(prize.counter->Text()) : std::nullopt;
        if (shown && step > 0) prize.counter->SetText(TextManager::SeparateThousandsWithSpaces(int(*shown + step)));
        if (++arrived == pictures.size()) End();
    }
    void End() {
        if (prize.counter) prize.counter->SetText(TextManager::SeparateThousandsWithSpaces(GemsOfPlayer()));
        Pulse(prize);
        Destroy(node);
        landing->Note();
    }

    PrizeFlight prize;
    std::vector<Ref<Rectangle>> pictures;
    std::size_t arrived = 0;
    std::int64_t step = 0;
    std::shared_ptr<Landing> landing;
};
}  // namespace

void Fly(const std::vector<PrizeFlight>& prizes, Vector2 from, std::function<void()> allArrived) {
    const auto landing = std::make_shared<Landing>(Landing{prizes.size(), std::move(allArrived)});
    for (const PrizeFlight& prize : prizes) {
        if (!prize.target) {
            landing->Note();
            continue;
        }
        Node* flying = CreatePiece("Prizes", prize.target->node, {0, 0});
        flying->AddComponent<FlyingPrizes>()->Begin(prize, from, landing);
    }
}
