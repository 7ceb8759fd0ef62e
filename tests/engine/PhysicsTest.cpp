#include <gmock/gmock.h>

#include "engine/physics/Physics.h"
#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"

namespace {
using Shape = TileCollider::Shape;

class PhysicsTest : public testing::Test {
protected:
    PhysicsTest() { Physics::Resize(10, 10); }
    ~PhysicsTest() override {
        Scenes::EndAll();
        Physics::Clear();
    }
    static Body* MakeBody(const char* name, Vector2 position, float size) {
        Node* node = Node::Create(name);
        node->SetPosition(position);
        Body* body = node->AddComponent<Body>();
        body->size = {size, size};
        return body;
    }
};
}  // namespace

TEST_F(PhysicsTest, RaysFindTheNearestSolidTile) {
    Physics::Tile({3, 3}) = {.shape = Shape::Box, .layer = 1};                         // 0.80 to 1.12
    Physics::Tile({3, 2}) = {.shape = Shape::Line, .layer = 2, .offset = {0, 0.16f}};  // at y = 0.80
    Physics::Tile({6, 3}) = {.shape = Shape::Circle, .layer = 1, .size = {0.2f, 0}};   // around (1.92, 0.96)
    Physics::Tile({4, 3}) = {.shape = Shape::Box, .layer = 1, .isTrigger = true};
    Physics::Tile({5, 3}) = {.shape = Shape::Box, .layer = 1, .enabled = false};
    struct {
        const char* what;
        Vector2 origin, direction;
        float length;
        std::uint32_t mask;
        float distance;  // -1: no hit
    } const cases[] = {
        {"from the left", {0.5f, 0.96f}, {1, 0}, 1, 2, 0.3f},
        {"too short", {0.5f, 0.96f}, {1, 0}, 0.2998f, 2, -1},
        {"a hair too short", {0.5f, 0.96f}, {1, 0}, 0.29995f, 2, 0.3f},
        {"on another layer", {0.5f, 0.96f}, {1, 0}, 1, 4, -1},
        {"starts inside, goes on through a trigger and a disabled one", {1, 0.96f}, {1, 0}, 2, 2, 0.82f},
        {"slides along a face", {0.5f, 1.12f}, {1, 0}, 0.6f, 2, -1},
        {"down through the box's tile to the line below", {0.96f, 0.9f}, {0, -1}, 1, 4, 0.1f},
        {"up against the line", {0.96f, 0.5f}, {0, 1}, 1, 4, 0.3f},
        {"beside the line", {0.79f, 0.5f}, {0, 1}, 1, 4, -1},
        {"aslant", {0.5f, 0.66f}, {0.70710678f, 0.70710678f}, 1, 2, 0.42426f},
        {"nowhere", {NAN, 0}, {1, 0}, 1, 2, -1},
    };
    for (const auto& each : cases) {
        const auto hit = Physics::RayCast(each.origin, each.direction, each.length, each.mask);
        ASSERT_EQ(hit.has_value(), each.distance >= 0) << each.what;
        EXPECT_NEAR(hit.value_or(-1), each.distance, 1e-5) << each.what;
    }
    Physics::Tile({3, 3}).enabled = false;
    EXPECT_FALSE(Physics::RayCast({0.5f, 0.96f}, {1, 0}, 1, 2));
}

TEST_F(PhysicsTest, BodiesReportEachTouchOnceUntilTheyPart) {
    Body* avatar = MakeBody("Avatar", {1, 1}, 0.3f);
    avatar->isTrigger = true;
    Physics::Tile({5, 3}) = {.shape = Shape::Circle, .layer = 3, .isTrigger = true};
    Physics::Tile({6, 3}) = {.shape = Shape::Box, .layer = 4};
    Physics::IgnoreLayers(0, 4);
    Body* gem = MakeBody("Gem", {1.2f, 1}, 0.2f);
    std::string felt;
    avatar->touched.Add(avatar, [&](const Contact& contact) {
        felt += contact.other ? contact.other->node->name : contact.tile.ToString();
        felt += " ";
        if (contact.other == gem) DestroyNow(gem->node);
    });
    Physics::ReportContacts();
    Physics::ReportContacts();
    EXPECT_EQ(felt, "Gem ");
    for (const float x : {1.6f, 1.8f, 1.0f, 1.6f}) {
        avatar->node->SetPosition({x, 0.96f});
        Physics::ReportContacts();
    }
    EXPECT_EQ(felt, "Gem x 5 y 3 x 5 y 3 ");
}

TEST_F(PhysicsTest, WallsEndRaysFromInsideUnlessATileComesFirst) {
    Physics::SetWalls({0, 0, 2, 1}, 3);
    const std::pair<Vector2, float> cases[] = {{{-1, 0}, 0.5f}, {{1, 0}, 1.5f}, {{0, 1}, 0.75f}, {{0, -1}, 0.25f}};
    for (const auto& [direction, distance] : cases) {
        const auto hit = Physics::RayCast({0.5f, 0.25f}, direction, 2, 1u << 3);
        ASSERT_TRUE(hit);
        EXPECT_FLOAT_EQ(*hit, distance);
    }
    EXPECT_FALSE(Physics::RayCast({0.5f, 0.25f}, {1, 0}, 1, 1u << 3));  // too short
    EXPECT_FALSE(Physics::RayCast({0.5f, 0.25f}, {1, 0}, 2, 1u << 4));  // the wall is in another layer
    Physics::Tile({4, 1}) = {.shape = Shape::Box, .layer = 3};
    EXPECT_FLOAT_EQ(Physics::RayCast({0.5f, 0.25f}, {1, 0}, 2, 1u << 3).value_or(0), 0.62f);
    Physics::Resize(10, 10);
    EXPECT_FALSE(Physics::RayCast({0.5f, 0.25f}, {1, 0}, 2, 1u << 3));
}
