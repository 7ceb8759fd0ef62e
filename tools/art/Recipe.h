// Pictures described in text: assets/art/*.txt. README.md next to them explains the words. A block is drawn by the
// recipe whose heading shares most of its name; the rest of the name adds colours, badges and wear.
#pragma once
#include <filesystem>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "BlockName.h"
#include "Drawing.h"
#include "Faces.h"
#include "Outfit.h"

struct Recipe {
    struct Heading {
        bool isFamily = false;   // "^Hat": the name's first word says what it is, whatever follows
        bool isGeneral = false;  // "~Block": only if nothing else fits
        std::vector<std::string> words;
    };
    struct Step {
        std::string verb;
        std::vector<std::string> arguments;
        std::string place;  // file and line, for error messages
    };
    // Further looks of the same item: "=top" continues the first picture, "==other" starts with an empty one.
    struct Look {
        std::string suffix;
        bool isAnew = false;
        std::vector<Step> lets;  // apply while the first picture is drawn again, for another pose
        std::vector<Step> steps;
    };
    std::string slot;                           // "@Hat Cap": what is worn there
    std::string path;                           // "effects/crack1": a picture of its own instead of a block's
    std::set<std::string, std::less<>> turned;  // ">Spikes | SpikesIce": further looks of these blocks
    std::vector<Heading> headings;
    std::map<std::string, std::string> inks;
    std::vector<Step> steps;
    std::vector<Look> looks;
};

struct FinishedPicture {
    std::string path;  // "blocks/Torch@1"
    Picture picture;
    int pivotX = 0, pivotY = 0;  // from the lower left corner
};

class RecipeBook {
public:
    // These throw a std::runtime_error that names the file and line of a mistake.
    void Load(const std::filesystem::path& folder);
    std::vector<FinishedPicture> DrawBlock(const BlockName& name) const;  // first the one that menus show
    std::vector<FinishedPicture> DrawWorn(
        const BlockName& name) const;                              // on the avatar, a picture for each slot and pose
    std::vector<FinishedPicture> DrawOthers() const;               // all pictures with a path of their own
    void Run(Drawing& drawing, const std::string& heading) const;  // by its exact words
    Canvas DrawIcon(const BlockName& name) const;
    Canvas DrawSlot(const BlockName& name, const OutfitSlot& slot, int pose, Wearer wearer) const;
    Canvas DrawWornWhole(const BlockName& name) const;  // all its slots that share a canvas with the first

    std::string HeadingFor(const BlockName& name) const;  // which recipe draws it

    const TextSprite* FindSprite(std::string_view name) const;
    const Face& FaceNamed(std::string_view name) const;

private:
    struct Found {
        const Recipe* recipe = nullptr;
        const Recipe::Heading* heading = nullptr;
        std::set<std::string> words;  // of the name, that the heading explains
    };
    std::vector<Recipe> recipes;
    // Where to look for a name: their headings by slot and first word, "Hat Cap".
    std::map<std::string, std::vector<std::pair<const Recipe*, const Recipe::Heading*>>, std::less<>> headings;
    std::map<std::string, Recipe, std::less<>> additions;      // "+Broken": over any picture whose name has the word
    std::map<std::string, const Ramp*, std::less<>> meanings;  // "%red": words that imply the colour of clothes
    std::map<std::string, TextSprite, std::less<>> sprites;
    std::map<std::string, Face, std::less<>> faces;

    Found Find(const BlockName& name, std::string_view slot = {}) const;
    // Everything that a name says about a picture.
    struct Plan;
    Plan PlanOf(const BlockName& name, const Found& found) const;
    const Ramp* MeantRamp(const BlockName& name) const;  // "a=any"
    Drawing Begin(const BlockName& name, const Plan& plan) const;
    void End(Drawing& drawing, const Plan& plan) const;
    // One of the pictures that a block has.
    struct Moment {
        const Recipe::Look* look = nullptr;
        int frame = 0;
        bool isLit = true;
    };
    Drawing Draw(const BlockName& name, const Plan& plan, const Moment& moment) const;
    Drawing DrawLook(const BlockName& name, const Plan& plan, const Recipe::Look* look,
                     std::vector<FinishedPicture>& pictures) const;
    void Run(Drawing& drawing, const std::vector<Recipe::Step>& steps) const;
};
