#pragma once
#include "base/Base.h"

// The slots of the kitchen.  Saves and settings never hold these numbers, only the option ids.
ENUM(KitchenCustomizationCategoriesEnum, None, Window, Wallpaper, Tiles, Cabinet, Stove, Sink, Worktop,
     CookingAppliance, CounterOrnament, Utensils, WallDecoration, CookWare, CounterDecoration, WindowOrnament,
     ShelfDecoration, ShelfCrockery, ShelfPantry);
ENUM(CustomizationSeasonsEnum, Default, Spring, Summer, Fall, Winter, Easter, Fireworks, Halloween, Christmas,
     Valentines, Premium);
ENUM(CustomizationNewLabelType, Red, Gold);
ENUM(KitchenCustomizationMenuAnchorType, eBottom, eMiddle, eTop, eBottomNudge);  // where a slot's drawer opens
ENUM(SwapOptionAnimationType, ComposedItem, IndividualItem);

// One look of one slot.  Its id is "Coastal_Window", or "WindowOrnamentNone" for the one that leaves the slot empty.
struct KitchenCustomizationOptionSO {
    KitchenCustomizationCategoriesEnum CustomizationCategory = {};
    std::string OptionName;  // text key
    std::string OptionID;
    bool IsNoneOption = false;
    std::string ThemeName;  // the theme's id; empty for a none option
    float OutlineAlphaCutoff = 0.6f;
    CustomizationSeasonsEnum CustomizationSeason = {};
    CustomizationNewLabelType NewLabelType = {};

    void Setup(KitchenCustomizationCategoriesEnum category, const std::string& theme, CustomizationSeasonsEnum season,
               const std::string& optionName);
};
using KitchenOptions = std::vector<const KitchenCustomizationOptionSO*>;

struct KitchenCustomizationCategorySO {
    KitchenCustomizationCategoriesEnum CustomizationCategory = {};
    KitchenOptions AllOptions;        // of every theme, in their order; the none option comes first
    std::string CategoryDisplayName;  // text key
    KitchenCustomizationMenuAnchorType MenuAnchorType = {};
    SwapOptionAnimationType SwapOptionAnimationType = {};
    bool HasNoneOption = false;

    const KitchenCustomizationOptionSO* GetOptionSoByOptionId(const std::string& optionId) const;
    void Describe(Fields& fields);
};

// A style for the whole kitchen, or a few looks that belong together.  The set of tasks that unlocks it has the same
// id.
struct KitchenCustomizationThemeSO {
    std::string ThemeId;
    std::string ThemeNameLocKey, ThemeNameFullTitleLocKey;
    int ThemeNumber = 0;  // its place among the sets
    bool IsHidden = false;
    KitchenOptions ThemeOptions;

    // How the file lists the looks.
    struct Look {
        KitchenCustomizationCategoriesEnum slot = {};
        std::string key;   // "SinkOld" of "Dirty_SinkOld"; if empty, the slot's name
        std::string name;  // text key; if empty, that of the slot
        CustomizationSeasonsEnum season = {};
        CustomizationNewLabelType newLabel = {};
        float outlineAlphaCutoff = 0.6f;
        void Describe(Fields& fields);
    };
    bool hasEachSlot = false;  // a look for each slot, on top of the listed ones
    std::vector<Look> looks;
    void Describe(Fields& fields);
};

// The slots, themes and looks that the kitchen has, from data/Settings/KitchenCustomization.json.  It never changes, so
// pointers into it stay valid.
class KitchenCustomizationSO : public Tracked {
public:
    static constexpr auto Path = "Settings/KitchenCustomization";
    // A file that can't be read is logged and gives an empty kitchen; what is wrong in one that can is in `complaints`.
    explicit KitchenCustomizationSO(const std::optional<std::string>& file);
    KitchenCustomizationSO(const KitchenCustomizationSO&) = delete;

    std::vector<KitchenCustomizationCategorySO> Categories;  // in the order in which they are shown
    std::vector<KitchenCustomizationThemeSO> Themes;
    std::vector<std::string> complaints;

    const KitchenCustomizationThemeSO* GetThemeSoByThemeId(const std::string& themeId) const;
    const KitchenCustomizationCategorySO* GetCategorySoByCategory(KitchenCustomizationCategoriesEnum category) const;
    const KitchenCustomizationOptionSO* GetOptionSoByOptionId(const std::string& optionId) const;

    void Describe(Fields& fields);

private:
    void MakeOptions();
    void AddOption(KitchenCustomizationCategorySO& category, KitchenCustomizationThemeSO* theme,
                   const KitchenCustomizationThemeSO::Look& look);
    std::deque<KitchenCustomizationOptionSO> options;
    std::map<std::string, const KitchenCustomizationOptionSO*> optionsById;
};
