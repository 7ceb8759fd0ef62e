// The name of an object that enters itself in a table when the program starts, for nobody ever calls it by one:
//     const ScreenMaker<TradeUI> ENTRY{Screen::TradeUI};
#pragma once

#define ENTRY ENTRY_NUMBERED(__COUNTER__)
#define ENTRY_NUMBERED(number) ENTRY_JOINED(number)
#define ENTRY_JOINED(number) entry##number
