// Matches of battle cards, as they look in the middle and at the end.
#include "features/cards/Cards.h"

#include "app/script/ScreenSample.h"

namespace {
using Type = MultiplayerMinigameType;
using CardRehearsal::Winner;

template <Type type, int characters, Winner winner = Winner::Nobody>
void ShowMatch() {
    CardRehearsal::Show(type, characters, winner);
}
const ScreenSample ENTRY[] = {{Screen::CardChallengePopupUI, CardRehearsal::ShowChallenge},
                              {Screen::CardGameUI, ShowMatch<Type::CardGameBasic, 5>},
                              {Screen::CardGameUI, ShowMatch<Type::CardGameAdvanced, 14>, "full"},
                              {Screen::CardGameUI, ShowMatch<Type::CardGameBasic, 9, Winner::Player>, "victory"},
                              {Screen::CardGameUI, ShowMatch<Type::CardGameBasic, 9, Winner::Opponent>, "defeat"},
                              {Screen::CardGameUI, ShowMatch<Type::CardGameTournament, 15, Winner::Player>, "league"}};
}  // namespace
