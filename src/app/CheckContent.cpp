/*
 * Goes through the game's content without a player and gathers what is wrong as sentences in one
 * shared list, which CheckContent prints at the end; the result is true if it is empty. The
 * start-up comes first, because later checks ask the services that it makes. The packs are mounted
 * before the texts, recipes, kitchen, avatars, screens and levels are checked, so that these cover
 * packed content too. Start-up rows without a body, home steps without a maker and requests that
 * no pack meets are printed, but do not count as complaints.
 */
#include "CheckContent.h"

#include "AllPacks.h"
#include "ServerContent.h"
#include "engine/Screen.h"
#include "engine/Widgets.h"
#include "game/debug/EventCalendar.h"
#include "game/debug/ShowScreen.h"
#include "game/economy/rewards/RewardCheck.h"
#include "game/economy/rewards/RewardPoolSettingsModel.h"
#include "game/events/endofcontent/EndOfContentCheck.h"
#include "game/events/endofcontent/EndOfContentGMCEvent.h"
#include "game/events/rewardtrack/RewardTrackEvent.h"
#include "game/framework/text/LocalisationUtils.h"
#include "game/framework/themes/ThemeConfig.h"
#include "game/framework/themes/ThemeListener.h"
#include "game/framework/time/TimeUtils.h"
#include "game/kitchen/customization/KitchenCheck.h"
#include "game/kitchen/customization/KitchenCustomizationController.h"
#include "game/kitchen/recipes/RecipeCheck.h"
#include "game/level/LevelServices.h"
#include "game/mascot/dialogue/DialogueCheck.h"
#include "game/mascot/dialogue/DialogueConditionsController.h"
#include "game/match/LevelCheck.h"
#include "game/match/LevelLibrary.h"
#include "game/menu/AdPlacements.h"
#include "game/menu/HomeServices.h"
#include "game/menu/MenuServices.h"
#include "game/menu/seasons/SeasonManager.h"
#include "game/playback/BoardPlayback.h"
#include "game/playback/templates/EntityStates.h"
#include "game/save/ItemManagerProvider.h"
#include "game/save/experiments/ExperimentCheck.h"
#include "game/settings/GlobalRemoteSettingsProvider.h"
#include "game/settings/SettingsModels.h"
#include "game/shop/adverts/AdvertsSettingsModel.h"
#include "game/shop/catalogue/PriceCheck.h"
#include "game/shop/catalogue/ProductCheck.h"
#include "game/social/profile/AvatarConfig.h"
#include "game/startup/Game.h"
#include "game/tools/editor/content/LevelEditorContent.h"
#include "game/tutorial/TutorialCheck.h"
#include "packages/BuildManager/Settings.h"
#include "packages/Localisation/TextLocalisationManager.h"
#include "packages/RemoteSettingsService/SettingsCheck.h"

// What is wrong with a text that stands in a screen, or nothing.
static std::string Complaint(Label& label) {
    const std::string& text = label.text;
    // Two letters side by side make a word: "12:30" and "x3" pass, "Play" does not. The casts are
    // needed because isalpha is undefined for negative values, which the bytes of UTF-8 text can
    // have as plain char.
    auto areLetters = [](char a, char b) { return std::isalpha((unsigned char)a) && std::isalpha((unsigned char)b); };
    if (TextLocalisationManager::LooksLikeKey(text))
        return label.Words() == text ? "the English table has no words for " + text : "";
    if (std::ranges::adjacent_find(text, areLetters) == text.end()) return "";  // a number, a sample of a time
    return "\"" + text + "\" belongs into data/Database, and its key here";
}

// Draws every entity in each of its states, and asks which pictures there were not.
static void CheckEntityViews(Engine& engine, std::vector<std::string>& complaints) {
    auto readFile = [&](const std::string& name) { return engine.resources.ReadText(name, ".json"); };
    PlaybackContent content(readFile);
    BoardContent board(readFile);
    for (const std::string& entity : EntitiesWithoutView(board.library, *content.views))
        complaints.push_back(entity + " has no view in data/GridEntityViews.json or its neighbours");
    // The engine's list of missing pictures may have entries already. Remembering them keeps this
    // check from blaming the views for what something else asked for.
    auto before = engine.pictures.Missing();
    SceneObject& room = SceneObject::Create("room");
    GridView& view = GridView::Create(room, content.views, {});
    for (const EntityState& state : AllEntityStates(board.library, *content.views)) {
        // Each state gets a new model with this one entity, so nothing of the state before can
        // hide or alter it. The view is the same throughout and is filled again each time.
        GridEntityModel model(GridLayout(9, 9));
        model.SetProperties(model.AddEntity({{0}, state.entity.TemplateID, state.entity.GridIndices}),
                            state.entity.Properties);
        view.PopulateGridEntityViews(model);
        // What is painted is not used. The drawing is done for the lookups of pictures that come
        // with it.
        Painter painter;
        engine.Draw(painter);
    }
    room.Destroy();
    for (const std::string& picture : engine.pictures.Missing())
        if (std::ranges::find(before, picture) == before.end())
            complaints.push_back("views of entities: there is no picture \"" + picture + "\"");
}

static void CheckTexts(const Resources& resources, std::vector<std::string>& complaints) {
    // Covers the whole table of each built-in language, while Complaint sees only keys that stand
    // in screens. A text of nothing but blanks counts as having no words.
    for (const LanguageDefinition& language : BuiltInLanguagesProvider(resources).AllLanguages())
        for (const auto& [key, text] : LanguageDefinition::LoadStrings(resources, language.TextPath()))
            if (Trimmed(text).empty())
                complaints.push_back(fmt::format("{}.json: {} has no words", language.TextPath(), key));
}

// Expects the theme keys of all screens together. With those of a few, keys that other screens
// follow would be reported as unused.
static void CheckThemes(const Engine& engine, const std::set<std::string>& keysOfScreens,
                        std::vector<std::string>& complaints) {
    const auto config = ReadSettings<ThemeConfig>(engine.resources, "MetaGameConfigs/ThemesConfig");
    if (!config.GetTheme(config.defaultTheme)) complaints.push_back("ThemesConfig.json: the default theme is missing");
    for (const Theme& theme : config.themes)
        for (const auto& [key, value] : theme.assets) {
            // The value of a theme's key is either a flag or the name of a picture, so "true" and
            // "false" are not looked up among the pictures.
            const bool isFlag = value == "true" || value == "false";
            if (!keysOfScreens.contains(key))
                complaints.push_back(fmt::format("theme {}: no screen follows the key \"{}\"", theme.id, key));
            if (!isFlag && !engine.pictures.TryFind(value))
                complaints.push_back(fmt::format("theme {}: there is no picture \"{}\"", theme.id, value));
        }
}

static void CheckScreens(Engine& engine, std::vector<std::string>& complaints) {
    std::set<std::string> themeKeys;
    for (const std::string& path : AllScreens(engine.resources)) {
        Ref<SceneObject> object;
        // Loading writes its own complaints into the same list. If no object comes of it, there is
        // nothing more to look at in this screen.
        LoadScreen({path, nullptr, false, &complaints}, &object, fieldType<Ref<SceneObject>>);
        if (!object) continue;
        for (auto& image : object->GetAll<Image>(true))
            if (!image->picture.empty() && !engine.pictures.TryFind(image->picture))
                complaints.push_back(
                    fmt::format("{}.xml: {}: there is no picture \"{}\"", path, image->Object().name, image->picture));
        bool isForTesters = path.contains("/Debug/");  // in English, whatever the player speaks
        // For a testers' screen this list is empty, so its labels are passed over. Its pictures
        // and theme keys are checked all the same.
        for (auto& label : isForTesters ? std::vector<Ref<Label>>() : object->GetAll<Label>(true))
            if (std::string complaint = Complaint(*label); !complaint.empty())
                complaints.push_back(fmt::format("{}.xml: {}: {}", path, label->Object().name, complaint));
        for (auto& listener : object->GetAll<ThemeListener>(true)) themeKeys.insert(listener->AssetKey());
        object->Destroy();
        engine.Step();
    }
    // Has to wait until the loop is through, as only then are the keys of all screens known.
    CheckThemes(engine, themeKeys, complaints);
}

static void CheckStartup(Game& game, std::vector<std::string>& complaints) {
    // A start-up that fails is one complaint, and the checks after it still get their turn with
    // the services there are.
    try {
        game.StartServices();
    } catch (const std::exception& error) { complaints.push_back(fmt::format("the start-up fails: {}", error.what())); }
    // The two lists are compared both ways, with different weight: a body without a row is a
    // complaint, while a row without a body is only reported as work to come.
    for (const std::string& name : game.Initialization().BodiesWithoutRow())
        complaints.push_back(fmt::format("StartupOrder.cpp has no row for the step {}", name));
    auto empty = game.Initialization().RowsWithoutBody();
    fmt::print("{} rows of the start-up have no body yet: {}\n\n", empty.size(), fmt::join(empty, ", "));
    // After a failed start-up the home screen's services may not exist, so they are asked for
    // before use.
    if (!Project().MenuServices || !Project().MenuServices->home) return;
    auto unmade = HomeServices::Current().steps.TypesWithoutMaker();
    fmt::print("{} steps of the home screen have no maker yet: {}\n\n", unmade.size(), fmt::join(unmade, ", "));
}

// The settings blocks of the local game server, by key.
static std::map<std::string, std::string> ServedSettings() {
    Resources folder(ServerContentFolder("settings"));
    std::map<std::string, std::string> texts;
    // A file that cannot be read keeps its key with an empty text, so the checks still meet it
    // instead of missing it silently.
    for (const std::string& key : folder.List("", ".json")) texts[key] = folder.ReadText(key, ".json").value_or("");
    return texts;
}

static void CheckGameSettings(const Resources& resources, std::vector<std::string>& complaints) {
    std::string shipped = resources.ReadText(embeddedGameSettingsFilePath, ".json").value_or("");
    std::map<std::string, std::string> files = ServedSettings();
    // CheckSettings takes the shipped block and the served ones apart, so the shipped one must not
    // be in the map yet.
    for (const std::string& complaint : CheckSettings(SettingsModels(), shipped, files))
        complaints.push_back("settings: " + complaint);

    // From here on the shipped block is one more file among the others, and complaints about it
    // bear the name "settings".
    files["settings"] = shipped;
    Ref<ItemManagerProvider> inventory = Project().ItemManagerProvider;  // empty if the start-up has failed
    Ref<ItemManager> items = inventory ? inventory->GetItemManager() : nullptr;
    // Answers no to every item if there is no inventory, so after a failed start-up the items in
    // the settings count as unknown.
    auto isInCatalogue = [&](const std::string& item) { return items && items->FetchDefinition(item); };
    const auto store = ReadSettings<TestStoreCatalogue>(resources, "TestStore");
    std::vector<Json> all;
    for (const auto& [name, text] : files) {
        // With exceptions turned off, a text that does not parse gives a discarded value instead
        // of ending the whole check. The reference is good for this round only, because the next
        // emplace_back may move the vector's contents.
        const Json& settings = all.emplace_back(Json::parse(text, nullptr, false));
        std::ranges::move(CheckItemIds(settings, name, isInCatalogue), std::back_inserter(complaints));
        std::ranges::move(CheckProducts(settings, name, store), std::back_inserter(complaints));
    }
    // Prices are compared over all blocks at once, so this comes after the loop that parses them.
    std::ranges::move(CheckPrices(all, store), std::back_inserter(complaints));
}

// An ad is never offered where there are no rules for it.
static void CheckAdPlacements(std::vector<std::string>& complaints) {
    const auto rules = Project().GlobalRemoteSettingsProvider->GetDataModelCopy<AdvertsSettingsModel>();
    // The placements to check are those in All, without the one for tests and with the first-try
    // reward, which is added by name. As this is a set, it does no harm if All has that one
    // already.
    std::set<std::string> placements(std::begin(AdPlacements::All), std::end(AdPlacements::All));
    placements.erase(AdPlacements::TestRewardedAd);
    placements.insert(AdPlacements::FirstTryCompletionEventReward);
    for (const std::string& placement : placements)
        if (!rules.SegmentedAdPlacementConfigurations.contains(placement))
            complaints.push_back("AdvertsSettingsModel: there are no rules for " + placement);
}

// The calendar of the local game server, made into events as the game does it.
static void CheckEvents(const Resources& resources, std::vector<std::string>& complaints) {
    const auto store = ReadSettings<TestStoreCatalogue>(resources, "TestStore");
    auto isInCatalogue = [](const std::string& item) {
        return Project().ItemManagerProvider->GetItemManager()->FetchDefinition(item);
    };
    EventService& events = *Project().EventService;
    const Ref<EventCalendar> calendar = ServiceManager::Get<EventCalendar>();
    // Items and products are looked at in the English entries alone; the events themselves are
    // made in four languages below.
    for (const EventModel& entry : calendar->AllEntries("en")) {
        const std::string place = "event " + entry.ContentId;
        const Json parts = entry.Content.components;
        // Item ids can stand in the content's parts and in the custom payload, so both are
        // searched. Products are looked for in the parts only.
        for (const Json* content : {&parts, &entry.CustomPayload})
            std::ranges::move(CheckItemIds(*content, place, isInCatalogue), std::back_inserter(complaints));
        std::ranges::move(CheckProducts(parts, place, store), std::back_inserter(complaints));
    }
    for (const char* language : {"en", "de", "ja", "ar"})
        for (const EventModel& entry : calendar->AllEntries(language)) try {
                // The try is inside the loop, so an entry with broken data costs one complaint and
                // the next ones are still checked. The events are handed to the same service from
                // which the checks of colours and of the Chef League read theirs, so this runs
                // before them.
                events.TakeUp(entry);
                for (const std::string& complaint :
                     events.GetEventById(entry.ContentId).As<SharedEvent>()->Complaints())
                    complaints.push_back(fmt::format("event {}, {}: {}", entry.ContentId, language, complaint));
            } catch (const DataError& error) {
                complaints.push_back(fmt::format("event {}: {}", entry.ContentId, error.what()));
            }
}

// Only the random items in the distribution sets of the level's first grid count; a cube that
// comes by other means does not. One matching item is enough, however rarely it may be drawn. A
// level without any grid makes at(0) throw.
static bool HasCubesOf(const std::string& colour, const RawLevelData& level) {
    for (const GridEntityDistributionSetModel& set : level.gameplay.data.grids.at(0).distributionSets)
        for (const GridEntityDistributionRandomItemModel& item : set.randomItems)
            if (item.entity.TryGet(Property::MatchCategory) == Name(colour)) return true;
    return false;
}

// An event that collects cubes of one colour would stand still in a level without them.  Whoever has won the last level
// may meet any of them again.
static void CheckColoursOfEvents(const Resources& resources, std::vector<std::string>& complaints) {
    for (const auto& event : Project().EventService->GetAllEvents()) {
        const auto track = event.As<RewardTrackEvent>();
        // Events of other types, and tracks that collect no particular colour, give nothing here
        // and are passed over.
        const auto colour = track ? track->ColourToCollect() : std::nullopt;
        if (!colour) continue;
        // Each level is read for each event with a colour, and each one without such cubes is a
        // complaint of its own: an event for one colour that 3 levels lack brings 3.
        for (const auto& [id, file] : LevelServices::Current().levels.Library().GetLevelDescriptions())
            if (!HasCubesOf(*colour, ParseLevelData(resources.ReadText(file, ".json").value_or(""))))
                complaints.push_back(fmt::format("event {}: the level {} has no {} cubes", event->Id(), id, *colour));
    }
}

// The settings say when the Chef League takes place, and the calendar has the server's part of it.
static void CheckLeagueAfterLastLevel(std::vector<std::string>& complaints) {
    const auto settings = Project().GlobalRemoteSettingsProvider->GetDataModelCopy<LegacyQJEventServiceSettingsModel>();
    std::vector<EndOfContentCycle> leagues;
    const Ref<EventCalendar> calendar = ServiceManager::Get<EventCalendar>();
    EndOfContentEventData levels;
    for (const auto& event : Project().EventService->GetAllEvents())
        if (auto league = event.As<EndOfContentGMCEvent>()) {
            // If there are several such events, the runs of all are gathered, but the levels are
            // those of the last. If there are none, the check below still runs, with an empty list
            // of leagues.
            levels = league->EventData();
            for (const EventFile::Run& run : calendar->RunsOf(league->Id())) {
                // The runs come again every fortnight, so round 0 can stand for all of them when
                // their times are compared with the settings.
                const auto [start, end] = run.In(0);
                leagues.push_back({start.ToEpochSeconds(), end.ToEpochSeconds()});
            }
        }
    for (const std::string& complaint :
         CheckEndOfContent(settings, LevelServices::Current().levels.Library(), leagues, levels))
        complaints.push_back("the Chef League: " + complaint);
}

static void CheckLocalExperiments(const Resources& resources, std::vector<std::string>& complaints) {
    // A missing file gives nothing rather than an empty level, so CheckExperiments can tell a
    // wrong file name from a level with wrong contents.
    auto readLevel = [&](const std::string& file) {
        return resources.ReadText(file, ".json").transform([](auto text) { return ParseLevelData(text); });
    };
    // Without experiments the check below would have nothing to go through, so an empty list is a
    // complaint in itself.
    if (Project().LocalSegmentationService->GetExperiments().empty()) complaints.push_back("there are no experiments");
    for (std::string& complaint : CheckExperiments(*Project().LocalSegmentationService, readLevel))
        complaints.push_back(std::move(complaint));
}

static void CheckLevelEditor(const BoardContent::ReadFile& readFile, std::vector<std::string>& complaints) {
    try {
        // Making the content is already part of the check: if its data are broken, this throws,
        // and Check is not reached.
        LevelEditorContent content(readFile, std::make_shared<MatchContent>(readFile));
        std::ranges::move(content.Check(), std::back_inserter(complaints));
    } catch (const DataError& error) { complaints.push_back(fmt::format("the editor cannot start: {}", error.what())); }
}

// The packs are mounted, so each dish must have its picture and its screen.
static void CheckRecipeBook(const Engine& engine, std::vector<std::string>& complaints) {
    const Resources& resources = engine.resources;
    // Used by ParseRecipes while it reads and again for the pictures and screens below, so
    // complaints from both name the same file.
    auto complain = [&](const std::string& complaint) { complaints.push_back("Recipes.json: " + complaint); };
    const RecipeContent content = {
        .recipes = ParseRecipes(resources.ReadText("MetaGameConfigs/Recipes", ".json").value_or(""), complain),
        .pairs = Project().GlobalRemoteSettingsProvider->GetDataModelCopy<RecipePairModel>().RecipePairs,
        .schedule = ReadSettings<FeaturedDishFile>(resources, "MetaGameConfigs/FeaturedDishConfig").dishes,
        .findText = [](const std::string& key) {
            // A lookup without success gives the key itself back. That is turned into nothing
            // here, so that CheckRecipes does not take the key for words.
            std::string text = LocalisationUtils::GetLocalisedTextFromKey(key);
            return text == key ? std::nullopt : std::optional(text);
        }};
    // The present time is handed in along with the schedule of featured dishes, so the outcome may
    // change from day to day though no file does.
    std::ranges::move(CheckRecipes(content, TimeUtils::GetUtcNow()), std::back_inserter(complaints));
    for (const Recipe& recipe : content.recipes)
        if (!engine.pictures.TryFind(recipe.imagePath) || !resources.Find(recipe.dishPrefabName, ".xml"))
            complain(recipe.dishID + " has no picture or no screen in its pack");
}

static void CheckAvatars(const Engine& engine, std::vector<std::string>& complaints) {
    const auto catalogue = ReadSettings<AvatarConfig>(engine.resources, "MetaGameConfigs/AvatarConfig");
    for (const std::string& picture : catalogue.AllPictures())
        if (!engine.pictures.TryFind(picture))
            complaints.push_back("AvatarConfig.json: there is no picture " + picture);
    const auto pool = Project().GlobalRemoteSettingsProvider->GetDataModelCopy<RewardPoolSettingsModel>();
    // Looks through the payouts of every reward in the pool. An empty avatarId means that the
    // payout has no avatar, and is no complaint.
    for (const auto& [type, rewards] : pool.RewardsMap)
        for (const Reward& reward : rewards)
            for (const RewardPayout& payout : reward.items)
                if (!payout.avatarId.empty() && !catalogue.Find(payout.avatarId))
                    complaints.push_back("a reward has the unknown avatar " + payout.avatarId);
}

static void CheckPacks(Engine& engine) {
    MountAllPacks(engine);  // what follows checks their screens, pictures and levels like those that ship
    // Asks on behalf of all levels from 1 to the number of levels in the library, so new levels
    // are covered without a change here.
    auto unmet = RequestsWithoutPack(LevelServices::Current().levels.Library().GetLevelCount());
    fmt::print("{} requests for content are met by no pack yet: {}\n\n", unmet.size(), fmt::join(unmet, ", "));
}

// Two of the sets come in packs, so these are mounted by now.
static void CheckKitchenContent(Engine& engine, std::vector<std::string>& complaints) {
    auto kitchen = KitchenCustomizationController::Find();
    // Where there is no kitchen controller, the kitchen and the looks of the seasons are passed
    // over without a complaint.
    if (!kitchen) return;
    auto hasPicture = [&](const std::string& picture) { return engine.pictures.TryFind(picture) != nullptr; };
    const auto settings = Project().GlobalRemoteSettingsProvider->GetDataModelCopy<KitchenCustomizationSettingsModel>();
    for (const std::string& complaint : CheckKitchen(kitchen->KitchenCustomizationData, settings, hasPicture))
        complaints.push_back("kitchen: " + complaint);
    // A season names its looks by id, and each must be known to the kitchen.
    for (const Season& season : Project().SeasonManager->AvailableSeasons())
        for (const std::string& look : season.seasonCustomizationOptions)
            if (!kitchen->GetOptionData(look))
                complaints.push_back(fmt::format("the season {} brings \"{}\", which does not exist", season.id, look));
}

bool CheckContent(Game& game) {
    Engine& engine = game.engine;
    std::vector<std::string> complaints;
    // Must stay first: nearly everything below reaches its data through Project() and the other
    // services that this makes.
    CheckStartup(game, complaints);
    CheckGameSettings(engine.resources, complaints);
    CheckAdPlacements(complaints);
    CheckEvents(engine.resources, complaints);
    CheckColoursOfEvents(engine.resources, complaints);
    CheckLeagueAfterLastLevel(complaints);
    CheckLocalExperiments(engine.resources, complaints);
    // Must stay ahead of the checks that look for pictures, screens and levels, or they would
    // report what lies in packs as missing.
    CheckPacks(engine);
    CheckTexts(engine.resources, complaints);
    CheckRecipeBook(engine, complaints);
    CheckKitchenContent(engine, complaints);
    CheckAvatars(engine, complaints);
    CheckScreens(engine, complaints);
    std::ranges::move(CheckTutorials(engine.resources), std::back_inserter(complaints));
    // The names of the conditions come from the running controller, so dialogues are compared with
    // what the game really knows. Without that controller they are not checked.
    if (auto conditions = MenuServices::Current().dialogueConditions.As<DialogueConditionsController>())
        std::ranges::move(CheckDialogues(engine.resources, conditions->Names()), std::back_inserter(complaints));
    auto readData = [&](const std::string& name) { return engine.resources.ReadText(name, ".json"); };
    // Listed after the packs are mounted, so levels that come in packs are among them.
    auto levels = engine.resources.List("Match/Data/Levels", ".json");
    for (std::string& complaint : CheckMatchData(readData, levels)) complaints.push_back(std::move(complaint));
    CheckEntityViews(engine, complaints);
    CheckLevelEditor(readData, complaints);
    for (const std::string& complaint : complaints) fmt::print("{}\n", complaint);
    fmt::print("{} complaints about the start-up, settings, screens, boards and levels\n", complaints.size());
    return complaints.empty();
}
