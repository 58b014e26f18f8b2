/*
 * Builds the kitchen's catalogue of looks from a JSON text and answers lookups in it. The
 * constructor reads the slots and themes through the Describe methods, then MakeOptions sends the
 * none options, the looks a theme has for each slot and the listed looks through AddOption. The
 * options live in one deque, while the slots, the themes and the id map hold pointers into it.
 * Problems gather in `complaints`, which the constructor prefixes and logs at the end.
 */
#include "KitchenCustomizationSO.h"

#include "KitchenCustomizationUtils.h"

// Gives a pointer into the list itself, so it lasts only as long as the list is neither changed
// nor destroyed. With duplicates the first one wins.
static const auto* FindIn(const auto& list, auto member, const auto& value) {
    auto found = std::ranges::find(list, value, member);
    return found == list.end() ? nullptr : &*found;
}

// OptionName has to be set before the call, because Setup makes one up from the id when it finds
// it empty.
void KitchenCustomizationOptionSO::Setup(KitchenCustomizationCategoriesEnum category, const std::string& theme,
                                         CustomizationSeasonsEnum season, const std::string& optionName) {
    IsNoneOption = ToLower(optionName) == "none";
    // A none id carries the slot instead of a theme, so that each slot's is unique: Sink and
    // "None" give "SinkNone", while Dirty and "SinkOld" give "Dirty_SinkOld".
    OptionID = IsNoneOption ? fmt::format("{}{}", category, optionName) : theme + "_" + optionName;
    if (OptionName.empty()) OptionName = fmt::format("Heading[Customization{}]", OptionID);
    ThemeName = theme;
    CustomizationSeason = season;
    CustomizationCategory = category;
    // Comes last so that it replaces the slot's name, which AddOption has put in; the none options
    // of all slots share this text.
    if (IsNoneOption) OptionName = KitchenCustomizationUtils::mtfIdNone;
}

// ---- Looking up ----

const KitchenCustomizationOptionSO*
KitchenCustomizationCategorySO::GetOptionSoByOptionId(const std::string& optionId) const {
    auto found = std::ranges::find(AllOptions, optionId, &KitchenCustomizationOptionSO::OptionID);
    return found == AllOptions.end() ? nullptr : *found;
}

const KitchenCustomizationThemeSO* KitchenCustomizationSO::GetThemeSoByThemeId(const std::string& themeId) const {
    return FindIn(Themes, &KitchenCustomizationThemeSO::ThemeId, themeId);
}

const KitchenCustomizationCategorySO*
KitchenCustomizationSO::GetCategorySoByCategory(KitchenCustomizationCategoriesEnum category) const {
    return FindIn(Categories, &KitchenCustomizationCategorySO::CustomizationCategory, category);
}

const KitchenCustomizationOptionSO* KitchenCustomizationSO::GetOptionSoByOptionId(const std::string& optionId) const {
    // Covers the options of all slots at once, unlike the search of the same name in a category,
    // which walks through its own list.
    auto found = optionsById.find(optionId);
    return found == optionsById.end() ? nullptr : found->second;
}

// ---- Reading ----

KitchenCustomizationSO::KitchenCustomizationSO(const std::optional<std::string>& file) {
    try {
        // Thrown inside the try, so a missing file ends in the same way as one that can't be
        // parsed.
        if (!file) throw DataError("there is no such file");
        // An unknown field is only noted, and reading goes on.
        FromJson(ParseJson(*file), *this,
                 {.unknown = [this](const std::string& path) { complaints.push_back(path + " is unknown"); }});
        MakeOptions();
    } catch (const DataError& error) {
        // Drops what was read before the error, so nobody sees half a kitchen. The complaints so
        // far are kept.
        Categories.clear();
        Themes.clear();
        complaints.push_back(error.what());
    }
    // Changes the stored texts too, so readers of `complaints` see the path as in the log:
    // "Settings/KitchenCustomization.json: there is no such file".
    for (std::string& complaint : complaints) {
        complaint = fmt::format("{}.json: {}", Path, complaint);
        Log(LogLevel::Error, complaint);
    }
}

void KitchenCustomizationSO::MakeOptions() {
    // The none options go first because AddOption appends, and AllOptions promises them at the
    // front.
    for (KitchenCustomizationCategorySO& category : Categories)
        if (category.HasNoneOption) AddOption(category, nullptr, {.key = KitchenCustomizationUtils::K_noneOptionKey});
    for (KitchenCustomizationThemeSO& theme : Themes) {
        if (theme.hasEachSlot)
            for (KitchenCustomizationCategorySO& category : Categories) AddOption(category, &theme, {});
        // A look for a slot that isn't in Categories is left out with a complaint, and the rest
        // still load. The const_cast only undoes the const of the lookup, as the slot belongs to
        // this object.
        for (const KitchenCustomizationThemeSO::Look& look : theme.looks)
            if (auto* category = GetCategorySoByCategory(look.slot))
                AddOption(const_cast<KitchenCustomizationCategorySO&>(*category), &theme, look);
            else
                complaints.push_back(fmt::format("{}: there is no slot {}", theme.ThemeId, look.slot));
    }
}

// Adds the option everywhere or nowhere: both checks come before the first insertion. The theme is
// null for a none option.
void KitchenCustomizationSO::AddOption(KitchenCustomizationCategorySO& category, KitchenCustomizationThemeSO* theme,
                                       const KitchenCustomizationThemeSO::Look& look) {
    KitchenCustomizationOptionSO option;
    option.OptionName = look.name.empty() ? category.CategoryDisplayName : look.name;
    option.OutlineAlphaCutoff = look.outlineAlphaCutoff;
    option.NewLabelType = look.newLabel;
    // An empty key becomes the slot's name, so a theme Coastal with hasEachSlot gets
    // "Coastal_Window" for Window.
    option.Setup(category.CustomizationCategory, theme ? theme->ThemeId : "", look.season,
                 look.key.empty() ? fmt::format("{}", category.CustomizationCategory) : look.key);
    std::string themeId, key;
    // Only the result counts here, not the two parts. A theme "Old_Barn" would give
    // "Old_Barn_Window", which has three parts and is refused; a none id has no "_" and skips the
    // test.
    if (!option.IsNoneOption
        && !KitchenCustomizationUtils::TryGetThemeAndOptionKeyFromOptionID(option.OptionID, themeId, key))
        return complaints.push_back(fmt::format("the id \"{}\" must have exactly one \"_\"", option.OptionID));
    // The first one stays. A listed look with the same id as one from hasEachSlot is therefore the
    // one refused.
    if (optionsById.contains(option.OptionID))
        return complaints.push_back(fmt::format("the id \"{}\" is there twice", option.OptionID));

    // A deque doesn't move its elements when it grows at the end, so the pointers handed out below
    // stay valid.
    const KitchenCustomizationOptionSO* added = &options.emplace_back(std::move(option));
    optionsById[added->OptionID] = added;
    category.AllOptions.push_back(added);
    if (theme) theme->ThemeOptions.push_back(added);
}

// AllOptions isn't read from the file, since MakeOptions fills it; the same goes for a theme's
// ThemeOptions.
void KitchenCustomizationCategorySO::Describe(Fields& fields) {
    fields("CustomizationCategory", CustomizationCategory);
    fields("CategoryDisplayName", CategoryDisplayName);
    fields("MenuAnchorType", MenuAnchorType);
    fields("SwapOptionAnimationType", SwapOptionAnimationType);
    fields("HasNoneOption", HasNoneOption);
}

void KitchenCustomizationThemeSO::Look::Describe(Fields& fields) {
    fields("slot", slot);
    fields("key", key);
    fields("name", name);
    fields("season", season);
    fields("newLabel", newLabel);
    fields("outlineAlphaCutoff", outlineAlphaCutoff);
}

void KitchenCustomizationThemeSO::Describe(Fields& fields) {
    fields("ThemeId", ThemeId);
    fields("ThemeNameLocKey", ThemeNameLocKey);
    fields("ThemeNameFullTitleLocKey", ThemeNameFullTitleLocKey);
    fields("ThemeNumber", ThemeNumber);
    fields("IsHidden", IsHidden);
    fields("hasEachSlot", hasEachSlot);
    fields("looks", looks);
}

void KitchenCustomizationSO::Describe(Fields& fields) {
    fields("Categories", Categories);
    fields("Themes", Themes);
}
