// What machines have in common. A station makes things by recipes; another feature's joins with a row of its own:
//     const Station ENTRY[]{{"CraftFishingRodUpgrade", "FishingRodUpgrade", FindRodUpgrade}};
//     const RequestTable ENTRY{{"CraftFishingRodUpgrade", AnswerCraft}};
#pragma once
#include "base/Entry.h"
#include "localserver/Server.h"
#include "localserver/answers/Deeds.h"
#include "model/config/Limits.h"
#include "model/data/Recipes.h"
#include "model/requests/Message.h"

struct Station {
    const char *request, *made;                       // the key under which the answer names what was made
    std::optional<Recipe> (*find)(BlockType result);  // nothing: it isn't made there
    std::optional<Achievement> achievement{};         // for whoever makes something there
    Entered<Station> entered{this};
};
void AnswerCraft(Session& session, const BSONObject& request);

bool Pay(Session& session, int gems);  // false, and nothing is taken, when the player has less
InventoryKey ItemIn(const BSONObject& request);

// The machine at the tile that a request names, for who has it open and may use it; null for all others.
template <class Machine>
Machine* Opened(const Session& session, const BSONObject& request) {
    const Vector2i p = session.TileIn(request);
    const World& world = session.room->world;
    const bool mayUse = session.securedItem == p && session.Reaches(p, ConfigData::worldItemUpdateMaxRange) &&
                        world.DoesPlayerHaveRightToModifyItemData(p, &session.account->record);
    return mayUse ? As<Machine>(world.GetWorldItemData(p)) : nullptr;
}
// Everybody gets the machine's new record. The answer holds it, too, and has room for more.
Message Done(Session& session, const BSONObject& request);
