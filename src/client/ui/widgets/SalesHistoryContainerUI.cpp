#include "client/ui/widgets/SalesHistoryContainerUI.h"

#include <algorithm>
#include <cmath>

#include "base/Numbers.h"
#include "base/Turn.h"
#include "client/ui/framework/BaseMenuUI.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/LayoutFile.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/TouchArea.h"
#include "model/bson/BSONValue.h"
#include "model/config/rules/Prices.h"
#include "model/config/text/TextFormats.h"
#include "model/requests/NetStrings.h"

namespace {
constexpr float thickness = 8, dotSize = 24, margin = 16;  // above and below the line
const Color lineColor = Color::FromBytes(90, 160, 220);
const LayoutWord ENTRY{"saleshistory",
                       [](Node& piece, const Words&) { piece.GetOrAddComponent<SalesHistoryContainerUI>(); }};

struct Range {
    double least, most;
};
// If all prices are the same, the line runs along the middle.
Range RangeOf(const std::vector<double>& prices) {
    const auto [least, most] = std::ranges::minmax(prices);
    return most > least ? Range{least, most} : Range{0, 2 * most};
}

Image* AddPiece(Node* parent, Vector2 place, Vector2 size, Color color) {
    Rectangle* piece = CreatePiece("Piece", parent, size)->rectangle;
    piece->SetAnchor({0, 0});
    piece->SetAnchoredPosition(place);
    Image* image = piece->node->AddComponent<Image>();
    image->color = color;
    image->isTouchTarget = false;
    return image;
}
}  // namespace

std::vector<double> SalesHistoryContainerUI::PricesIn(const BSONObject& message) {
    std::vector<double> found;
    while (const BSONValue* next =
               message.Find(NetStrings::auctionHouseItemDoubleValues + std::to_string(found.size())))
        found.push_back(next->doubleValue());
    return found;
}

Rectangle* SalesHistoryContainerUI::Part(const char* path) const {
    return BaseMenuUI::FindGameObject(node, path)->rectangle;
}

void SalesHistoryContainerUI::Start() {
    auto* touches = Part("Area")->node->GetOrAddComponent<TouchArea>();
    const auto read = [this](const PointerEvent& event) { ReadOff(event.position); };
    touches->down.Add(this, read);
    touches->drag.Add(this, read);
    touches->up.Add(this, [this](const PointerEvent&) { Part("Area/Marker")->node->SetActive(false); });
}

void SalesHistoryContainerUI::UpdateValues(std::vector<double> newPrices) {
    prices = std::move(newPrices);
    std::erase_if(prices, [](double price) { return !(price > 0 && std::isfinite(price)); });
    prices.resize(std::min(prices.size(), std::size_t(ConfigData::rememberedPrices)));
    node->SetActive(!prices.empty());
    if (line) DestroyNow(line.Get());
    if (prices.empty()) return;
    ForceLayout(node->Parent()->rectangle);  // the line needs the final width
    const auto [least, most] = RangeOf(prices);
    const auto say = [&](const char* label, const std::string& text) {
        Part(label)->node->GetComponent<Label>()->SetText(text);
    };
    say("Lowest",
        prices.size() < 2 ? "N/A" : TextManager::SeparateThousandsWithSpaces(Truncated<int>(std::floor(least))));
    say("Highest", TextManager::SeparateThousandsWithSpaces(Truncated<int>(std::ceil(most))));
    DrawLine();
}

// The line to a single price starts at the bottom.
std::vector<Vector2> SalesHistoryContainerUI::Points() const {
    if (prices.empty()) return {};
    const Vector2 size = Part("Area")->Size();
    const auto [least, most] = RangeOf(prices);
    const auto height = [&, low = least, high = most](double price) {
        return margin + float((price - low) / (high - low)) * (size.y - 2 * margin);
    };
    if (prices.size() == 1) return {{0, margin}, {size.x, height(prices[0])}};
    std::vector<Vector2> points;
    for (std::size_t i = 0; i < prices.size(); i++)
        points.push_back({size.x * float(i) / float(prices.size() - 1), height(prices[i])});
    return points;
}

void SalesHistoryContainerUI::DrawLine() {
    line = CreatePiece("Line", Part("Area")->node);
    line->rectangle->Fill();
    line->SetSiblingIndex(0);  // below the marker
    const std::vector<Vector2> points = Points();
    for (std::size_t i = 1; i < points.size(); i++) {
        const Vector2 from = points[i - 1], way = points[i] - from;
        const Image* piece = AddPiece(line.Get(), from + way / 2, {way.Length(), thickness}, lineColor);
        piece->node->SetLocalRotation(AngleOf(way));
    }
    for (std::size_t i = prices.size() == 1 ? 1 : 0; i < points.size(); i++)
        AddPiece(line.Get(), points[i], {dotSize, dotSize}, {})->SetSprite("ui/misc/Dot");
}

void SalesHistoryContainerUI::ReadOff(Vector2 screenPoint) {
    if (prices.empty()) return;
    const Rectangle* area = Part("Area");
    const float x = area->FromScreen(screenPoint).x - area->Box().x;
    const int last = int(prices.size()) - 1;
    const int nearest = std::clamp(int(std::lround(x / area->Width() * float(last))), 0, last);
    const bool hasParts = std::ranges::any_of(prices, [](double price) { return price != std::floor(price); });
    Rectangle* marker = Part("Area/Marker");
    marker->SetAnchoredPosition({Points()[last == 0 ? 1 : std::size_t(nearest)].x, 0});
    marker->node->SetActive(true);
    Part("Area/Marker/Price")
        ->node->GetComponent<Label>()
        ->SetText(TextManager::SeparateThousandsWithSpaces(float(prices[std::size_t(nearest)]), hasParts));
}
