#include "client/ui/widgets/PlayerRow.h"

#include "client/looks/AvatarCopy.h"
#include "client/ui/framework/BaseMenuUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/Figure.h"
#include "engine/ui/Image.h"
#include "model/player/PlayerData.h"

std::string ClanOf(const PlayerData* player) {
    if (!player || player->clanName.empty() || player->clanTag.empty()) return "";
    return player->clanName + " [" + player->clanTag + "]";
}

void ShowPlayer(Node& row, int index, const PlayerRow& player) {
    const auto label = [&](const char* path) { return BaseMenuUI::FindComponent<Label>(&row, path); };
    row.GetComponent<Image>()->sprite = UISpriteStorage::GetScrollElementsBG(index % 2 == 0);

    auto* face = BaseMenuUI::FindComponent<Figure>(&row, "PlayerFace");
    if (player.face)
        face->ShowHead(*player.face);
    else if (player.record)
        face->ShowHead(LooksOf(*player.record));
    else
        face->Clear();

    // Without anything below it the name has the row's whole height.
    const std::string clan = player.detail.empty() ? ClanOf(player.record) : player.detail;
    label("Names/PlayerName")->SetText(player.name);
    label("Names/PlayerClan")->SetText(clan);
    label("Names/PlayerClan")->node->SetActive(!clan.empty());

    label("Status")->SetText(player.status);
    auto* marker = BaseMenuUI::FindComponent<Image>(&row, "OnlineMarker");
    marker->node->SetActive(player.isOnline.has_value());
    marker->sprite = UISpriteStorage::GetOnlineToggleIcon(player.isOnline.value_or(false));

    BaseMenuUI::FindGameObject(&row, "Tap")->SetActive(bool(player.tapped));
    if (player.tapped) Rows::OnPress(row, "Tap", player.tapped);
}

std::string NameOverClan(const std::string& name, const std::string& clan) {
    return clan.empty() ? name : name + "\n<size=-14><#8A5A3A>" + clan + "</color></size>";
}
