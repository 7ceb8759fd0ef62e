#include "engine/ui/WebPicture.h"

#include "engine/device/Web.h"
#include "engine/draw/Pages.h"
#include "engine/ui/LayoutFile.h"

namespace {
const LayoutWord ENTRY{"webpicture", [](Node& piece, const Words&) { piece.AddComponent<WebPicture>(); }};

// Each has a page, which another picture gets when this one is no longer shown.
struct Place {
    int page = Sprites::AddPage(WebPicture::mostWidth + 2, WebPicture::mostHeight + 2);
    bool isTaken = true;
};
std::vector<Place> places;

int TakePlace() {
    constexpr std::size_t most = 20;
    for (std::size_t i = 0; i < places.size(); i++)
        if (!std::exchange(places[i].isTaken, true)) return int(i);
    if (places.size() == most) return -1;
    places.emplace_back();
    return int(places.size()) - 1;
}

// Each pixel is the mean of those that it covers, multiplied by its alpha.
Picture Fitted(const Picture& picture) {
    const float scale = std::min({1.0f, float(WebPicture::mostWidth) / float(picture.width),
                                  float(WebPicture::mostHeight) / float(picture.height)});
    Picture small(std::max(1, int(float(picture.width) * scale)), std::max(1, int(float(picture.height) * scale)));
    for (int y = 0; y < small.height; y++) {
        const int top = y * picture.height / small.height,
                  bottom = std::max(top + 1, (y + 1) * picture.height / small.height);
        for (int x = 0; x < small.width; x++) {
            const int left = x * picture.width / small.width,
                      right = std::max(left + 1, (x + 1) * picture.width / small.width);
            int sums[4]{};
            for (int fromY = top; fromY < bottom; fromY++)
                for (int fromX = left; fromX < right; fromX++) {
                    const std::uint8_t* from = picture.Pixel(fromX, fromY);
                    for (int i = 0; i < 3; i++) sums[i] += from[i] * from[3] / 255;
                    sums[3] += from[3];
                }
            const int count = (bottom - top) * (right - left);
            for (int i = 0; i < 4; i++) small.Pixel(x, y)[i] = std::uint8_t(sums[i] / count);
        }
    }
    return small;
}

std::optional<Picture> Decode(const std::string& body, const std::string& url) {
    constexpr int largest = 2048;
    const auto picture = DecodePng({reinterpret_cast<const std::uint8_t*>(body.data()), body.size()}, url, largest);
    if (!picture || picture->width < 1 || picture->height < 1) return std::nullopt;
    return Fitted(*picture);
}
}  // namespace

void WebPicture::Awake() {
    Image::Awake();
    sprite = nullptr;
    emptyColor = color;
}

void WebPicture::Show(const std::string& url) {
    if (url == wanted) return;
    Clear();
    wanted = url;
    if (!url.empty())
        Web::Get(url, {this, [this, url](const WebAnswer& answer) {
                           if (!answer.isOk || url != wanted) return;
                           decoded = url;
                           decoding = std::async(std::launch::async, Decode, answer.body, url);
                       }});
}

void WebPicture::Clear() {
    if (place >= 0) places[std::size_t(place)].isTaken = false;
    place = -1;
    sprite = nullptr;
    color = emptyColor;
    wanted.clear();
}

void WebPicture::OnDisable() { Clear(); }

void WebPicture::Update() {
    if (!decoding.valid() || decoding.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return;
    if (const auto small = decoding.get(); small && decoded == wanted) Show(*small);
}

void WebPicture::Show(const Picture& small) {
    if (place < 0) place = TakePlace();
    if (place < 0) return;
    const int page = places[std::size_t(place)].page;
    Sprites::Paint(page, 1, 1, small);
    const Vector2 size{float(small.width), float(small.height)};
    own = {"", page, {1, 1, size.x, size.y}, size, {}, 100, false};
    sprite = &own;
    color = Color();
}
