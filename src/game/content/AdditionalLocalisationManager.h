#pragma once
#include "game/framework/text/LocalisationUtils.h"
#include "packages/Localisation/Languages.h"

class LocalisationManager;
class OTAContentManager;

// Texts from downloaded packs, which take the place of the shipped ones.  A pack is a folder with a file
// mtf_<language>.json for each language, and the word "loca-zip" in its name.  Of two packs that have the same key, the
// one that was installed first wins.
class AdditionalLocalisationManager : public ITextSource {
public:
    void CompleteInitialisation(OTAContentManager& otaContentManager, LocalisationManager& localisationManager);

    std::optional<std::string> TryLookupString(const std::string& key, const TextParameters& parameters) override;

    void OnLocOTAAdded(const std::string& folder);
    void OnLocRemoved(const std::string& folder);  // removes its keys, whichever pack their texts came from

private:
    struct Pack {
        std::string folder;
        TextTable texts = {};  // in the current language
    };
    void OnLocaleChanged();
    TextTable LoadTexts(const std::string& folder) const;
    void AddTextsOf(Pack& pack);

    Ref<LocalisationManager> localisationManager;
    std::vector<Pack> packs;        // in the order of their installation
    TextTable localisationStrings;  // of all packs
};
