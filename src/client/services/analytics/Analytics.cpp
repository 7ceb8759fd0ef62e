#include "client/services/analytics/Analytics.h"

namespace {
class Memory : public Analytics::Outlet {
public:
    void Send(const Analytics::Event& event) override {
        constexpr std::size_t most = 500;
        events.push_back(event);
        if (events.size() > most) events.pop_front();
    }
    std::deque<Analytics::Event> events;
} memory;

Analytics::Outlet* current = &memory;
}  // namespace

void Analytics::SetOutlet(Outlet* outlet) { current = outlet ? outlet : &memory; }
const std::deque<Analytics::Event>& Analytics::LastEvents() { return memory.events; }

void Analytics::Send(Receiver receiver, std::string name, Parameters parameters) {
    current->Send({receiver, std::move(name), std::move(parameters)});
}
