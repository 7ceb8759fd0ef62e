// Lowers a limit during a test:
//     const Lowered few{Limits::mostConnections, 2};
#pragma once

template <class Number>
class Lowered {
public:
    Lowered(Number& limit, Number now) : limit(limit), usual(limit) { limit = now; }
    ~Lowered() { limit = usual; }
    Lowered(const Lowered&) = delete;

private:
    Number& limit;
    const Number usual;
};
