#include "engine/tween/Tween.h"

#include <algorithm>
#include <array>
#include <memory>

#include "base/Log.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Widget.h"

namespace {
using Value = std::array<float, 4>;
struct Property {  // what changes: how it is read from its owner, and written back
    Value (*read)(const Object& owner);
    void (*write)(Object& owner, const Value& value);
};

template <class T>
T& As(Object& object) {
    return static_cast<T&>(object);
}
template <class T>
const T& As(const Object& object) {
    return static_cast<const T&>(object);
}
Value ToValue(Vector2 v) { return {v.x, v.y}; }
Value ToValue(Vector3 v) { return {v.x, v.y, v.z}; }
}  // namespace

struct TweenRun : Object {
    enum class Kind : std::uint8_t { Change, Together, InTurn };
    Kind kind = Kind::Change;
    Ref<Object> target;
    const Property* property = nullptr;  // without one, `set` gets the number
    std::function<void(float)> set;
    std::vector<std::unique_ptr<TweenRun>> members;

    Value from{}, to{};
    float duration = 0, delay = 0, gap = 0, elapsed = 0;
    int turns = 0;  // rounds there and back that are left
    Ease ease = Ease::QuartIn;
    bool begun = false;
    std::int64_t madeInFrame = Clock::frameCount;

    struct Action {
        Ref<Object> owner;
        std::function<void()> call;
    };
    std::vector<Action> actions;

    // True when it has reached its end, or one of the actions has stopped it.
    bool Advance(float seconds);
    void JumpToEnd();
    void Conclude();  // runs its actions

    static std::vector<std::unique_ptr<TweenRun>>& All() {
        static std::vector<std::unique_ptr<TweenRun>> all;
        return all;
    }
    static Tween Add(std::unique_ptr<TweenRun> run) {
        All().push_back(std::move(run));
        return Handle(All().back().get());
    }
    static Tween Handle(TweenRun* run) { return Tween(run); }
    static std::unique_ptr<TweenRun> TakeOut(const Tween& tween) {
        for (auto& each : All())
            if (each && each.get() == tween.run.Get()) return std::move(each);
        return nullptr;
    }

    // A tween may be stopped by its own action, so its memory stays until all tweens of the frame have run.
    static void Retire(std::unique_ptr<TweenRun> run) {
        if (!run) return;
        run->target = nullptr;
        Retired().push_back(std::move(run));
    }
    static std::vector<std::unique_ptr<TweenRun>>& Retired() {
        static std::vector<std::unique_ptr<TweenRun>> retired;
        return retired;
    }

private:
    void Begin();
    void Write(float progress);
    bool AdvanceMembers(float seconds);
};

void TweenRun::Begin() {
    if (begun) return;
    begun = true;
    if (property) from = property->read(*target);
}

void TweenRun::Write(float progress) {
    if (kind != Kind::Change) return;
    const float part = Eased(ease, progress);
    Value now;
    for (std::size_t i = 0; i < now.size(); i++) now[i] = from[i] + (to[i] - from[i]) * part;
    if (progress >= 1) now = to;
    if (property)
        property->write(*target, now);
    else if (set)
        set(now[0]);
}

bool TweenRun::Advance(float seconds) {
    if (!target) return true;
    if (delay > 0) {
        delay -= seconds;
        if (delay > 0) return false;
        seconds = -std::exchange(delay, 0.0f);
    }
    Begin();
    elapsed += seconds;
    if (kind != Kind::Change) return AdvanceMembers(seconds);
    if (turns == 0) {
        const bool done = elapsed >= duration;
        Write(done ? 1 : elapsed / duration);
        return done;
    }
    const float thereAndBack = 2 * duration;
    while (turns > 1 && thereAndBack + gap > 0 && elapsed >= thereAndBack + gap) {
        elapsed -= thereAndBack + gap;
        turns--;
    }
    const bool back = elapsed >= thereAndBack;
    Write(back ? 0 : elapsed < duration ? elapsed / duration : 2 - elapsed / duration);
    return back && turns <= 1;
}

bool TweenRun::AdvanceMembers(float seconds) {
    for (std::size_t i = 0; i < members.size(); i++) {
        if (!members[i]) continue;
        const bool done = members[i]->Advance(seconds);
        if (!target) return true;
        if (!done) {
            if (kind == Kind::InTurn) return false;
            continue;
        }
        const std::unique_ptr<TweenRun> ended = std::move(members[i]);
        ended->Conclude();
        if (kind == Kind::InTurn) seconds = 0;
    }
    const bool allDone = std::none_of(members.begin(), members.end(), [](const auto& each) { return bool(each); });
    return allDone && (kind == Kind::InTurn || elapsed >= duration);
}

void TweenRun::JumpToEnd() {
    if (!target) return;
    Begin();
    Write(turns > 0 ? 0 : 1);
    for (std::size_t i = 0; i < members.size(); i++) {
        const std::unique_ptr<TweenRun> member = std::move(members[i]);
        if (!member) continue;
        member->JumpToEnd();
        member->Conclude();
    }
}

void TweenRun::Conclude() {
    if (!target) return;
    const auto now = std::move(actions);
    actions.clear();
    for (const Action& action : now) {
        if (!action.owner) continue;
        try {
            action.call();
        } catch (...) {
            LogException("running the action at the end of a tween");
        }
    }
}

// --- The handle

Tween::Tween(TweenRun* run) : run(run) {}

Tween Tween::Delay(float seconds) const {
    if (run) run->delay = seconds;
    return *this;
}
Tween Tween::With(Ease ease) const {
    if (run) run->ease = ease;
    return *this;
}
Tween Tween::PingPong(int times, float gap) const {
    if (run) run->turns = std::max(times, 1), run->gap = gap;
    return *this;
}
Tween Tween::WhenDone(Object* owner, std::function<void()> action) const {
    if (run) run->actions.push_back({owner, std::move(action)});
    return *this;
}

bool Tween::IsRunning() const { return run && run->target; }
void Tween::Drop() const { TweenRun::Retire(TweenRun::TakeOut(*this)); }
void Tween::FinishNow() const {
    std::unique_ptr<TweenRun> taken = TweenRun::TakeOut(*this);
    if (!taken) return;
    taken->JumpToEnd();
    taken->Conclude();
    TweenRun::Retire(std::move(taken));
}

// --- Making them

namespace {
Tween Change(Object* target, const Property& property, const Value& to, float seconds) {
    if (!target) return {};
    auto run = std::make_unique<TweenRun>();
    run->target = target;
    run->property = &property;
    run->to = to;
    run->duration = seconds;
    return TweenRun::Add(std::move(run));
}

const Property position{[](const Object& o) { return ToValue(As<Node>(o).Position()); },
                        [](Object& o, const Value& v) {
                            As<Node>(o).SetPosition({v[0], v[1], v[2]});
                        }};
const Property localPosition{[](const Object& o) { return ToValue(As<Node>(o).LocalPosition()); },
                             [](Object& o, const Value& v) {
                                 As<Node>(o).SetLocalPosition({v[0], v[1], v[2]});
                             }};
const Property scale{[](const Object& o) { return ToValue(As<Node>(o).LocalScale()); },
                     [](Object& o, const Value& v) {
                         As<Node>(o).SetLocalScale({v[0], v[1]});
                     }};
const Property rotation{[](const Object& o) { return Value{As<Node>(o).LocalRotation()}; },
                        [](Object& o, const Value& v) { As<Node>(o).SetLocalRotation(v[0]); }};
const Property anchoredPosition{[](const Object& o) { return ToValue(As<Rectangle>(o).AnchoredPosition()); },
                                [](Object& o, const Value& v) {
                                    As<Rectangle>(o).SetAnchoredPosition({v[0], v[1]});
                                }};
const Property size{[](const Object& o) { return ToValue(As<Rectangle>(o).Size()); },
                    [](Object& o, const Value& v) {
                        As<Rectangle>(o).SetSize({v[0], v[1]});
                    }};
const Property groupAlpha{[](const Object& o) { return Value{As<Rectangle>(o).alpha}; },
                          [](Object& o, const Value& v) { As<Rectangle>(o).alpha = v[0]; }};
const Property alpha{[](const Object& o) { return Value{As<Widget>(o).color.a}; },
                     [](Object& o, const Value& v) { As<Widget>(o).color.a = v[0]; }};
}  // namespace

Tween Tweens::Position(Node* node, Vector3 to, float seconds) { return Change(node, position, ToValue(to), seconds); }
Tween Tweens::LocalPosition(Node* node, Vector3 to, float seconds) {
    return Change(node, localPosition, ToValue(to), seconds);
}
Tween Tweens::Scale(Node* node, Vector2 to, float seconds) { return Change(node, scale, ToValue(to), seconds); }
Tween Tweens::Rotation(Node* node, float toDegrees, float seconds) {
    return Change(node, rotation, {toDegrees}, seconds);
}
Tween Tweens::AnchoredPosition(Rectangle* rectangle, Vector2 to, float seconds) {
    return Change(rectangle, anchoredPosition, ToValue(to), seconds);
}
Tween Tweens::Size(Rectangle* rectangle, Vector2 to, float seconds) {
    return Change(rectangle, size, ToValue(to), seconds);
}
Tween Tweens::Alpha(Rectangle* rectangle, float to, float seconds) {
    return Change(rectangle, groupAlpha, {to}, seconds);
}
Tween Tweens::Alpha(Widget* widget, float to, float seconds) { return Change(widget, alpha, {to}, seconds); }

Tween Tweens::Number(Object* owner, float from, float to, float seconds, std::function<void(float)> set) {
    auto run = std::make_unique<TweenRun>();
    run->target = owner;
    run->from = {from};
    run->to = {to};
    run->duration = seconds;
    run->set = std::move(set);
    return TweenRun::Add(std::move(run));
}
Tween Tweens::Pause(Object* owner, float seconds) { return Number(owner, 0, 0, seconds, nullptr); }

namespace {
std::unique_ptr<TweenRun> Gathered(Object* owner, TweenRun::Kind kind, const std::vector<Tween>& members) {
    auto run = std::make_unique<TweenRun>();
    run->target = owner;
    run->kind = kind;
    for (const Tween& member : members)
        if (auto taken = TweenRun::TakeOut(member)) run->members.push_back(std::move(taken));
    return run;
}
}  // namespace
Tween Tweens::Together(Object* owner, float seconds, const std::vector<Tween>& members) {
    auto run = Gathered(owner, TweenRun::Kind::Together, members);
    run->duration = seconds;
    for (const auto& member : run->members) member->duration = seconds;
    return TweenRun::Add(std::move(run));
}
Tween Tweens::InTurn(Object* owner, const std::vector<Tween>& members) {
    return TweenRun::Add(Gathered(owner, TweenRun::Kind::InTurn, members));
}

void Tweens::Update() {
    auto& all = TweenRun::All();
    const std::size_t count = all.size();  // actions may start new ones, whose time begins in the next frame
    for (std::size_t i = 0; i < count; i++) {
        TweenRun* run = all[i].get();
        if (!run || run->madeInFrame == Clock::frameCount) continue;
        if (!run->Advance(Clock::deltaTime)) continue;
        if (std::unique_ptr<TweenRun> ended = std::move(all[i])) {
            ended->Conclude();
            TweenRun::Retire(std::move(ended));
        }
    }
    std::erase(all, nullptr);
    TweenRun::Retired().clear();
}

void Tweens::DropAll() {
    for (auto& each : TweenRun::All()) TweenRun::Retire(std::move(each));
}
