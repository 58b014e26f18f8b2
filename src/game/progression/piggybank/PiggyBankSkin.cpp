/*
 * Puts downloaded pictures in the place of built-in ones by adding them under the built-in names.
 * Wear takes off the former skin, then goes through the bank's folders and then through the files
 * that its data names singly. All of them are added under one owner, by which TakeOff removes them
 * together. Names that are empty or not found are passed over.
 */
#include "PiggyBankSkin.h"

#include "engine/Engine.h"
#include "game/framework/assets/DiskAssets.h"

static constexpr auto owner = "the piggy bank's skin";
static constexpr auto frameInShop = "piggy-shop-frame";
static constexpr SpriteBorder borderOfFrame = {358, 64, 76, 48};  // as a sale's; the bank stands in the left margin

// A built-in picture, and the member that names the file for it.
static constexpr std::pair<const char*, std::string PiggyBankData::*> picturesOfBank[] = {
    {"piggy-herald", &PiggyBankData::IntroHeraldImage},
    {"piggy-herald-full", &PiggyBankData::FullHeraldImage},
    {"piggy-herald-leaving", &PiggyBankData::LastChanceHeraldImage},
    {"piggy-shop-background", &PiggyBankData::ShopItemBackgroundImage}};
static constexpr std::pair<const char*, std::string PiggyBankTierImageAssets::*> picturesOfTier[] = {
    {"piggy-bank", &PiggyBankTierImageAssets::PiggyImage},
    {"piggy-bank-full", &PiggyBankTierImageAssets::FullPiggyImage},
    {"piggy-bank-leaving", &PiggyBankTierImageAssets::LastChancePiggyImage},
    {frameInShop, &PiggyBankTierImageAssets::SaleItemFrame},
    {"piggy-particle-small", &PiggyBankTierImageAssets::SmallParticleImage},
    {"piggy-particle-large", &PiggyBankTierImageAssets::LargeParticleImage}};

void PiggyBankSkin::Wear(const PiggyBankData& bank, int tier, const std::string& folder) {
    // The tier and the folder are part of the key, so a new tier or a new download folder changes
    // the skin, while the same call again returns at once.
    const std::string wanted = folder.empty() ? "" : fmt::format("{} {} {}", bank.PiggyBankEventId, tier, folder);
    if (worn == wanted) return;
    TakeOff();
    // This has to follow TakeOff, which empties it.
    worn = wanted;
    contentPath = folder;
    if (folder.empty()) return;
    // From here on the tier must be an index into PiggyBankTiers, as at() throws beyond the last
    // one. With an empty folder it isn't looked at.
    const PiggyBankTierImageAssets& assets = bank.PiggyBankTiers.at(std::size_t(tier)).PiggyBankTierImageAssets;
    for (const std::string& each :
         {bank.OptionalSeasonalAssetsFolder, bank.DefaultPiggyAnimationsFolder, assets.PiggyAnimationsFolder})
        AddFolder(each);
    for (const auto& [picture, file] : picturesOfBank) AddFile(picture, bank.*file);
    for (const auto& [picture, file] : picturesOfTier) AddFile(picture, assets.*file);
}

void PiggyBankSkin::TakeOff() {
    // The exchange empties the key first, so a second call, or one without a skin, removes
    // nothing.
    if (!std::exchange(worn, "").empty()) Engine::Current().pictures.Remove(owner);
}

// Each file stands for the picture of its name.  Those of other features are none of its business.
void PiggyBankSkin::AddFolder(const std::string& name) {
    const UnencryptedFileSystem content(contentPath);
    const auto path = name.empty() ? std::nullopt : content.GetPathInside(name);
    if (!path || !content.DirectoryExists(*path)) return;
    for (const std::string& file : content.GetFilesInDirectory(*path).value_or(std::vector<std::string>())) {
        const std::string fileName = FileSystem::GetFileNameFromPath(file);
        // The name is cut at its first dot: "piggy-bank-full.png" stands for "piggy-bank-full",
        // and so would "piggy-bank-full.big.png". A name without a dot is kept whole.
        if (fileName.starts_with("piggy-")) AddFile(fileName.substr(0, fileName.find('.')), name + "/" + fileName);
    }
}

void PiggyBankSkin::AddFile(const std::string& picture, const std::string& name) {
    Pictures& pictures = Engine::Current().pictures;
    const DiskAssetContainer content(contentPath);
    const auto path = name.empty() ? std::nullopt : content.FindAssetPath(name);
    if (!path) return;
    if (picture != frameInShop) return pictures.AddFile(picture, *path, owner);
    // The frame needs its border, so it is loaded as a sprite and not added by its path like the
    // others. The copy then gets the built-in name, or it would be added under the one it was
    // loaded with.
    const auto frame = content.FindAssetAsSprite(name, borderOfFrame);
    if (!frame) return;
    Picture named = *frame;
    named.name = picture;
    pictures.Add(std::move(named), owner);
}
