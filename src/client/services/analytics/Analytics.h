// Analytics events, with a name and a few named values, for several services. Features don't call Send themselves, but
// the functions of NimbusAnalyticsHelper and MetriskAnalytics, which have one for each kind of event.
#pragma once
#include <concepts>
#include <cstdint>
#include <deque>
#include <string>
#include <utility>
#include <variant>
#include <vector>

#include "base/EnumNames.h"

namespace Analytics {
enum class Receiver { Nimbus, Metrisk, Attriq, Chatterly, Emberly };

using Value = std::variant<std::string, std::int32_t, bool>;

// One of an event's values. Those of enumerations are sent as names.
struct Parameter {
    std::string name;
    Value value;

    Parameter(std::string name, std::string_view text) : name(std::move(name)), value(std::string(text)) {}
    Parameter(std::string name, const char* text) : Parameter(std::move(name), std::string_view(text)) {}
    Parameter(std::string name, const std::string& text) : Parameter(std::move(name), std::string_view(text)) {}
    Parameter(std::string name, std::int32_t number) : name(std::move(name)), value(number) {}
    Parameter(std::string name, std::same_as<bool> auto truth) : name(std::move(name)), value(truth) {}
    template <class E>
    requires std::is_enum_v<E> Parameter(std::string name, E value) : Parameter(std::move(name), NameOf(value)) {}
};
using Parameters = std::vector<Parameter>;

struct Event {
    Receiver receiver;
    std::string name;
    Parameters parameters;
};

// Passes events on. A build for phones connects its services here.
class Outlet {
public:
    virtual ~Outlet() = default;
    virtual void Send(const Event& event) = 0;
};
void SetOutlet(Outlet* outlet);  // null: the one below

// A desktop has none of the services: the latest events only stay in memory, for testing.
const std::deque<Event>& LastEvents();

void Send(Receiver receiver, std::string name, Parameters parameters = {});
inline void Send(std::string name, Parameters parameters = {}) {  // to the service that gets most of them
    Send(Receiver::Nimbus, std::move(name), std::move(parameters));
}

// Prices in several currencies, or what something was made of.
using Amounts = std::vector<std::pair<std::string, std::int32_t>>;
}  // namespace Analytics
