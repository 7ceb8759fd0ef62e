// A name for objects that register themselves in a table at the program's start, and that no code refers to by name:
//     const ScreenMaker<TradeUI> ENTRY{Screen::TradeUI};
#pragma once
#include <vector>

#define ENTRY ENTRY_NUMBERED(__COUNTER__)
#define ENTRY_NUMBERED(number) ENTRY_JOINED(number)
#define ENTRY_JOINED(number) entry##number

// The last field of a struct whose objects register themselves in a list. Their order is undefined:
//     struct Happenings {
//         void (*arrived)(Session& session) = nullptr;
//         Entered<Happenings> entered{this};
//     };
//     for (const Happenings* each : Entered<Happenings>::All()) ...
template <class Row>
class Entered {
public:
    explicit Entered(const Row* row) { Rows().push_back(row); }
    Entered(const Entered&) = delete;
    static const std::vector<const Row*>& All() { return Rows(); }

private:
    static std::vector<const Row*>& Rows() {
        static std::vector<const Row*> rows;
        return rows;
    }
};
