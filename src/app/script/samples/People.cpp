// Lists of players, as somebody with many friends sees them.
#include "features/people/People.h"

#include "app/script/ScreenSample.h"

namespace {
const ScreenSample samples[] = {
    {Screen::SelectPlayerFromWorldUI, [] { People::SelectForClanInvite([](const std::string&) {}); }},
};
}  // namespace
