// The screen of a placed item that is one form. Its rows edit a copy of the record; Accept puts what the player
// changed, and only that, into the record that the tile has by then. What others change meanwhile is shown at once.
// The layout is `use ItemSettings`.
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
    void Update() override;  // Accept waits while a row complains
    void LateUpdate() override;

protected:
    virtual void Fill(Form& form) = 0;
    virtual void Collect() const {}  // puts into the copy what the rows keep beside it
    virtual void AcceptPressed() { Accept(); }
    virtual std::string Header() const;  // "Wooden door: settings"
    virtual std::string Body() const { return ""; }
    template <class Record>
    Record& Edit() const {  // throws when it is another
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
    BSONObject before;  // the record may change while the player thinks
    bool isOutdated = false;
};
