// The name of an object that enters itself in a table when the program starts, for nobody ever calls it by one:
//     const ScreenMaker<TradeUI> ENTRY{Screen::TradeUI};
#pragma once
#include <vector>

#define ENTRY ENTRY_NUMBERED(__COUNTER__)
#define ENTRY_NUMBERED(number) ENTRY_JOINED(number)
#define ENTRY_JOINED(number) entry##number

// The last field of a row that enters itself as a whole; which of the rows comes first is chance:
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
