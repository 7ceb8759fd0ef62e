// The base of placed items' screens that are a single form. Its rows edit a copy of the record; Accept writes what the
// player has changed, and only that, into the tile's current record. Changes by other players are shown at once. The
// layout is `use ItemSettings`.
//     class ItemDoorUI : public ItemSettingsUI {
//         void Fill(Form& form) override { form.Switch("VIP_ONLY", Edit<IDoor>().isVIPOnly); }
//     };
#pragma once
#include "client/ui/items/PlacedItemUI.h"
#include "client/ui/widgets/Form.h"

class ItemSettingsUI : public PlacedItemUI {
public:
    void FindOwnComponents() override;
    void RegisterListeners() override;
    void Update() override;  // disables Accept while a row complains
    void LateUpdate() override;

protected:
    virtual void Fill(Form& form) = 0;
    virtual void Collect() const {}  // copies values that the rows keep elsewhere into `edited`
    virtual void AcceptPressed() { Accept(); }
    virtual std::string Header() const;  // "Wooden door: settings"
    virtual std::string Body() const { return ""; }
    template <class Record>
    Record& Edit() const {  // throws if the record has another type
        return dynamic_cast<Record&>(*edited);
    }
    void Refill();            // after a choice that changes the rows
    bool HasChanged() const;  // since the screen opened
    bool RefuseIfWired(const Node& part) const;

    void Show() override;
    void Write(WorldItemBase& item) const override;

    WorldItem edited;

private:
    BSONObject Changes() const;
    void Apply(BSONObject changes, WorldItemBase& item) const;
    void FollowRecord();
    BSONObject before;  // a copy, as the record may change while the screen is open
    bool isOutdated = false;
};
