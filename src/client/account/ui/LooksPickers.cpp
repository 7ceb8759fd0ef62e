#include "client/account/ui/LooksPickers.h"

#include <algorithm>

#include "client/avatar/Player.h"
#include "client/looks/PartSprite.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/world/WorldController.h"
#include "engine/ui/Image.h"
#include "model/config/Avatar.h"
#include "model/config/rules/AvatarColors.h"
#include "model/config/rules/AvatarLook.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"

namespace {
void Mark(Rows& rows, int chosen) {
    for (int i = 0; i < rows.Count(); i++) BaseMenuUI::FindGameObject(rows[i], "Chosen")->SetActive(i == chosen);
}
}  // namespace

void LooksPickers::ShowSkins(const BaseMenuUI& screen, std::string_view pattern, int chosenTone,
                             std::function<void(int)> choose) {
    Rows& rows = screen.RowsOf(pattern);
    rows.Show(ConfigData::normalPlayerSkinColorSettingsAmount, [&](Node& row, int tone) {
        const auto& tint = ConfigData::skinHueSatBrightValues[std::size_t(tone)];
        PartSprite skin;  // as avatars show it
        skin.Paint(tint, true);
        auto* swatch = BaseMenuUI::FindComponent<Image>(&row, "Tone");
        swatch->shift = skin.shift;
        swatch->color = skin.color;
        Rows::OnChoose(row, "", [&rows, choose, tone] {
            Mark(rows, tone);
            choose(tone);
        });
    });
    Mark(rows, chosenTone);
}

void LooksPickers::ShowFlags(const BaseMenuUI& screen, std::string_view pattern, int chosenCountry,
                             std::function<void(int)> choose) {
    const auto all = UISpriteStorage::GetCountryCodesAndFullFlags();
    std::vector<UISpriteStorage::CountryFlag> flags(all.begin(), all.end());
    std::ranges::sort(flags, [](const auto& a, const auto& b) { return UISpriteStorage::FlagComparison(a, b) > 0; });
    const auto own = std::ranges::find(flags, chosenCountry, [](const auto& flag) { return int(flag.first); });
    const auto chosen = std::make_shared<int>(int(own - flags.begin()));
    Rows& rows = screen.RowsOf(pattern);
    const int count = int(flags.size());
    rows.ShowInTurn(count, [&rows, flags = std::move(flags), chosen, choose = std::move(choose)](Node& row, int i) {
        const auto& [country, picture] = flags[std::size_t(i)];
        BaseMenuUI::FindComponent<Image>(&row, "Flag")->sprite = picture;
        BaseMenuUI::FindGameObject(&row, "Chosen")->SetActive(i == *chosen);
        Rows::OnChoose(row, "", [&rows, chosen, choose, i, country = int(country)] {
            Mark(rows, *chosen = i);
            choose(country);
        });
    });
}

// ------------------------------------------------------------------------------------------------ in worlds

namespace {
class Picker : public PopupMenuUI {
protected:
    void FindOwnComponents() override { OnPress("NegativeButton", &Picker::Close); }
    void DoVisualRefresh() override {
        blackVeilLayer = LayerAboveOthers();
        PopupMenuUI::DoVisualRefresh();
        if (StaticPlayer::playerData) Show(*StaticPlayer::playerData);
    }
    virtual void Show(PlayerData& me) = 0;
};

class CharacterColorSelectionUI : public Picker {
    void Show(PlayerData& me) override {
        const auto isForced = [&me] { return ConfigData::IsBlockSkinColorIndexOverriding(me.skinColorIndex); };
        LooksPickers::ShowSkins(*this, "Skins/Skin", isForced() ? me.skinColorIndexBeforeOverride : me.skinColorIndex,
                                [&me, isForced](int tone) {
                                    me.skinColorIndexBeforeOverride = tone;
                                    if (!isForced()) {  // by something worn, which keeps its own tone
                                        me.skinColorIndex = tone;
                                        const WorldController* world = ControllerHelper::worldController;
                                        if (world && world->player) world->player->ChangeSkinColor(tone);
                                    }
                                });
    }
};
const ScreenMaker<CharacterColorSelectionUI> ENTRY{Screen::CharacterColorSelectionUI};

class CountrySelectionUI : public Picker {
    void Show(PlayerData& me) override {
        LooksPickers::ShowFlags(*this, "Flags/Flag", me.countryCode,
                                [&me](int country) { me.countryCode = std::int16_t(country); });
    }
    // The player's flag may be far down the list.
    void ShowCompleted() override {
        Picker::ShowCompleted();
        Rows& flags = RowsOf("Flags/Flag");
        for (int i = 0; i < flags.Count(); i++)
            if (FindGameObject(flags[i], "Chosen")->IsActiveSelf())
                FindComponent<ScrollView>("Flags")->ScrollTo(flags[i]->rectangle);
    }
};
const ScreenMaker<CountrySelectionUI> ENTRY{Screen::CountrySelectionUI};
}  // namespace
