// What others have paid for an item, as a line chart. Touching it shows the nearest price. In a layout:
// `use SalesHistory`.
#pragma once
#include <vector>

#include "base/Vectors.h"
#include "engine/scene/Component.h"

class BSONObject;
class Rectangle;

class SalesHistoryContainerUI : public Component {
public:
    static std::vector<double> PricesIn(const BSONObject& message);
    void UpdateValues(std::vector<double> newPrices);  // the oldest first; without any it is empty
    std::vector<Vector2> Points() const;               // of the line, from the area's lower left corner

    void Start() override;

private:
    void DrawLine();
    void ReadOff(Vector2 screenPoint);
    Rectangle* Part(const char* path) const;
    std::vector<double> prices;
    Ref<Node> line;
};
