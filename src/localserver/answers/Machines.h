// What machines have in common. Stations make things by recipes. A feature adds its own with a row:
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

bool Pay(Session& session, int gems);  // false if the player has fewer; then none are taken
InventoryKey ItemIn(const BSONObject& request);

// The machine at the tile that a request names. Null unless the player has it open and may use it.
template <class Machine>
Machine* Opened(const Session& session, const BSONObject& request) {
    const Vector2i p = session.TileIn(request);
    const World& world = session.room->world;
    const bool mayUse = session.securedItem == p && session.Reaches(p, ConfigData::worldItemUpdateMaxRange) &&
                        world.DoesPlayerHaveRightToModifyItemData(p, &session.account->record);
    return mayUse ? As<Machine>(world.GetWorldItemData(p)) : nullptr;
}
// Sends everybody the machine's new data. Returns an answer that also holds it, to which more can be added.
Message Done(Session& session, const BSONObject& request);
