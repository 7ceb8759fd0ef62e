#include "engine/ui/WebPicture.h"

#include "engine/device/Web.h"
#include "engine/ui/LayoutFile.h"

namespace {
const LayoutWord ENTRY{"webpicture", [](Node& piece, const Words&) { piece.AddComponent<WebPicture>(); }};

constexpr int cellWidth = WebPicture::mostWidth + 2, cellHeight = WebPicture::mostHeight + 2;
constexpr int columns = Sprites::pageSize / cellWidth, rows = Sprites::pageSize / cellHeight;
std::array<bool, std::size_t(columns) * rows> isTaken{};

int TakePlace() {
    for (std::size_t i = 0; i < isTaken.size(); i++)
        if (!std::exchange(isTaken[i], true)) return int(i);
    return -1;
}
int SharedPage() {
    static const int page = Sprites::AddPage();
    return page;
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
    if (place >= 0) isTaken[std::size_t(place)] = false;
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
    const int x = place % columns * cellWidth + 1, y = place / columns * cellHeight + 1;
    Sprites::Paint(SharedPage(), x, y, small);
    const Vector2 size{float(small.width), float(small.height)};
    own = {"", SharedPage(), {float(x), float(y), size.x, size.y}, size, {}, 100, false};
    sprite = &own;
    color = Color();
}
