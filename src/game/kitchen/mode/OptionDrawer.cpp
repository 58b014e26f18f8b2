/*
 * Runs a drawer of look cards from opening to closing, for one slot or for a whole set. Open and
 * OpenForTheme both start with Begin and then add the cards; a tap goes through OnItemPressed to
 * SelectCustomizationOption, which puts the look into the kitchen and notes it in previews, one
 * look per slot. Confirming saves what previews holds, cancelling reverts it, and either way
 * PopOut comes before End. That order matters: PopOut reports the view and undoes the dimming from
 * state that End clears.
 */
#include "OptionDrawer.h"

#include "CarouselHorizontalSnap.h"
#include "engine/Animator.h"
#include "game/framework/Refs.h"
#include "game/framework/effects/OutlinePostProcess.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/signals/KitchenSignals.h"
#include "game/framework/text/LocalisationUtils.h"
#include "game/framework/time/TimeUtils.h"
#include "game/framework/widgets/ObjectIdentifier.h"
#include "game/kitchen/customization/KitchenCustomizationController.h"
#include "game/kitchen/customization/KitchenCustomizationUtils.h"
#include "game/kitchen/room/KitchenCustomizationItem.h"
#include "game/menu/HomeServices.h"
#include "game/menu/IHomeScreenContext.h"
#include "game/menu/pages/IMenuPager.h"

using enum CustomizationOptionState;
using enum KitchenCustomizationMenuAnchorType;

// ---- Opening ----

void OptionDrawer::Begin(KitchenCustomizationController& newKitchen, KitchenCustomizationMenuAnchorType newAnchor) {
    // Must come before the kitchen is replaced, since looks still being tried are reverted through
    // the old one.
    if (isOpen) CloseAtOnce();
    kitchen = &newKitchen;
    isOpen = true;
    // The cards of last time go only now, not in End, so they can still be seen while the pop-out
    // clip plays.
    for (auto& item : std::exchange(items, {})) item->Object().Destroy();
    optionsRoot->SetActive(true);
    blockOtherUI->SetActive(true);
    kitchen->inScene.ShowHideCategoryButtons(false);
    anchor = newAnchor;
    MoveTo(anchor);
    drawerAnimator->Play(GroupOf(anchor).popInAnimName);
    drawerAnimator->Evaluate();  // switches it on, so that its cards come to life
    timeDrawerOpened = TimeUtils::GetUtcNow();
    // Taken before a look is tried; with nothing to put instead, it lists just the saved choices.
    selectedBefore = SelectedOptions({});
}

void OptionDrawer::Open(KitchenCustomizationController& newKitchen, Category newCategory,
                        const std::string& itemToFocusOn) {
    // Looked up before Begin, so an unknown slot leaves the drawer as it was.
    const auto* slot = newKitchen.KitchenCustomizationData.GetCategorySoByCategory(newCategory);
    if (!slot) return Log(LogLevel::Error, fmt::format("The kitchen has no slot {}", newCategory));
    Begin(newKitchen, slot->MenuAnchorType);
    category = newCategory;
    carouselCategoryImage->sprite = nullptr;
    carouselCategoryImage->picture = KitchenCustomizationUtils::GetCategoryIconForCategory(category);

    if (slot->HasNoneOption)  // which everybody has
        for (const KitchenCustomizationOptionSO* look : slot->AllOptions)
            if (look->IsNoneOption) kitchen->UnlockOption(look->OptionID, /*noneOption=*/true);
    // Read after the unlocking above, so that the states reflect it. The list is a copy, made
    // before AddItem marks the options as seen, so FirstShown can still find the New ones.
    const std::vector<CustomizationOptionModel> options = OptionsToShow();
    for (const CustomizationOptionModel& option : options)
        AddItem(option, CaptionOf(*kitchen->GetOptionData(option.OptionID)));
    const bool isAnySelected = std::ranges::count(options, Selected, &CustomizationOptionModel::OptionState) > 0;
    const bool areAllLocked = std::ranges::all_of(options, [](auto& option) { return option.OptionState == Locked; });
    initialOptionId = isAnySelected ? kitchen->SelectedOption(category) : "";

    // Who has no look yet must choose one, and so does a new player.
    const FTUEState state = HomeServices::Current().RefreshFTUEState();
    const bool mustChoose = state == FTUEState::eSeenProfilePopup || state == FTUEState::eAfterLevel3
                            || state == FTUEState::eFTUEKitchenMigration;
    // Cancelling needs something to fall back on: a saved look, an empty slot, or nothing that
    // could be chosen. Two unlocked looks with neither of them selected, in a slot without a none
    // option, hide the button. An empty list counts as all locked. TakeSomeLook later goes by this
    // button.
    cancelButton->SetActive((isAnySelected || areAllLocked || slot->HasNoneOption) && !mustChoose);

    // If several groups name the slot, the last one wins.
    for (const ObjectTransparencyGroup& group : transparencyGroups)
        if (group.selectedCategory == category) dimmedCategory = group.categoryToSeeThrough;
    SeeThrough(overlayedDim);
    // The saved look is tried at once, so previews is not empty and the confirm button shows from
    // the start. This refreshes the cards as well, which is why only the other branch calls
    // Refresh.
    if (isAnySelected)
        SelectCustomizationOption(*kitchen->GetOptionData(initialOptionId));
    else
        Refresh();
    StartRoutine(SnapWhenLaidOut(state == FTUEState::eFTUEKitchenMigration ? 0 : FirstShown(options, itemToFocusOn)));
}

// What the player has comes first; an empty slot before all else.  A season's looks are a surprise.
std::vector<CustomizationOptionModel> OptionDrawer::OptionsToShow() const {
    const bool hasNone = kitchen->KitchenCustomizationData.GetCategorySoByCategory(category)->HasNoneOption;
    std::vector<CustomizationOptionModel> options = kitchen->CustomizationOptionsOfCategory(category).options;
    std::erase_if(options, [&](const CustomizationOptionModel& option) {
        const KitchenCustomizationOptionSO& data = *kitchen->GetOptionData(option.OptionID);
        // Only locked looks are held back: a season's look that the player has is listed like the
        // others.
        const bool isSurprise =
            option.OptionState == Locked && data.CustomizationSeason != CustomizationSeasonsEnum::Default;
        return isSurprise || (data.IsNoneOption && !hasNone);
    });
    auto rank = [&](const CustomizationOptionModel& option) {
        return kitchen->GetOptionData(option.OptionID)->IsNoneOption ? 0 : option.OptionState != Locked ? 1 : 2;
    };
    // Stable, so looks of equal rank keep the order of the data, which the next step relies on.
    // With locked L1 and L2 and owned U1 and U2, the list L1, U1, None, L2, U2 becomes None, U1,
    // U2, L1, L2, and then, with the locked end reversed, None, U1, U2, L2, L1.
    std::ranges::stable_sort(options, {}, rank);
    std::ranges::reverse(std::ranges::upper_bound(options, 1, {}, rank), options.end());  // the newest set first
    return options;
}

// The wanted look, or else the first new one, lies where it is seen best; a chosen one at the left edge.
int OptionDrawer::FirstShown(const std::vector<CustomizationOptionModel>& options, const std::string& itemToFocusOn) {
    constexpr int cardsBefore = 2;
    auto place = [&](auto&& fits) {
        auto found = std::ranges::find_if(options, fits);
        return found == options.end() ? -1 : int(found - options.begin());
    };
    int wanted = place([&](auto& option) { return option.OptionID == itemToFocusOn; });
    if (wanted < 0) wanted = place([](auto& option) { return option.OptionState == New; });
    // A wanted card at 5 gives 3, so that two cards stand before it; at 1 it would give -1, which
    // becomes 0. A selected card at 4 gives 4 itself. If nothing fits, place gives -1 and the row
    // starts at 0.
    return std::max(
        wanted >= 0 ? wanted - cardsBefore : place([](auto& option) { return option.OptionState == Selected; }), 0);
}

// Used for a slot's drawer, where the cards differ by set; OpenForTheme captions its cards with
// the slot instead. A hidden set's name is not shown, the look's own stands in.
std::string OptionDrawer::CaptionOf(const KitchenCustomizationOptionSO& option) const {
    const KitchenCustomizationThemeSO* theme = kitchen->TryGetThemeSoById(option.ThemeName);
    return theme && !theme->IsHidden ? theme->ThemeNameLocKey : option.OptionName;
}

void OptionDrawer::OpenForTheme(KitchenCustomizationController& newKitchen, const std::string& newThemeId) {
    const KitchenCustomizationThemeSO* theme = newKitchen.TryGetThemeSoById(newThemeId);
    if (!theme) return Log(LogLevel::Error, "The kitchen has no set " + newThemeId);
    Begin(newKitchen, eBottom);
    // Set after Begin, because closing a drawer that is still open clears it, and before the looks
    // are tried, because IsForTheme decides how SelectCustomizationOption shows them.
    themeId = newThemeId;
    Pager().SnapToTabActive = false;
    carouselCategoryImage->picture = "kitchen-paints";
    cancelButton->SetActive(true);
    for (const CustomizationOptionModel& option : kitchen->CustomizationOptionsOfTheme(themeId).options) {
        const KitchenCustomizationOptionSO& data = *kitchen->GetOptionData(option.OptionID);
        AddItem(
            option,
            kitchen->KitchenCustomizationData.GetCategorySoByCategory(data.CustomizationCategory)->CategoryDisplayName);
        // A look that the kitchen has already is not tried, so previews holds only what confirming
        // would change.
        const bool isThereAlready = kitchen->SelectedOption(data.CustomizationCategory) == option.OptionID;
        if (option.OptionState != Locked && !isThereAlready) SelectCustomizationOption(data);
    }
    // Once for all cards: for a set, SelectCustomizationOption leaves this to its caller.
    Refresh();
    StartRoutine(SnapWhenLaidOut(0));
}

CustomizationOptionItem& OptionDrawer::AddItem(const CustomizationOptionModel& option, const std::string& caption) {
    Ref<CustomizationOptionItem> item = customizationOptionItemPrefab.Create(*optionsRoot);
    item->InitializeItem(*kitchen->GetOptionData(option.OptionID), option.OptionState, caption);
    item->pressed.Add(this, [this, item] { OnItemPressed(*item); });
    item->arrived.Add(this, [this, item] { OnItemPressed(*item); });
    // Counted before the card is added, so the first three keys end in 0, 1 and 2.
    if (items.size() < 3) {  // tutorials point at them
        for (auto& identifier : item->Object().GetAll<ObjectIdentifier>())
            identifier->Key += std::to_string(items.size());
    }
    items.push_back(item);
    // The card was given its state above, so a New one still shows as new although the option now
    // counts as seen.
    kitchen->SeenOption(option.OptionID);
    return *item;
}

Routine OptionDrawer::SnapWhenLaidOut(int index) {
    // The cards were created in this same frame, and their places are not settled before its end.
    co_await EndOfFrame();
    carouselHorizontalSnap->SnapTo(index);
}

void OptionDrawer::OptionDrawerPoppingUpAnimationFinished() {
    for (auto& item : items) item->ReleasePadlock();
    OnOptionDrawerPoppingUpAnimationFinished.Raise();
}

// ---- Trying ----

std::vector<Ref<KitchenCustomizationItem>> OptionDrawer::ItemsOf(Category slot) const {
    // A copy, so dropping the empty references leaves the scene's own list as it is.
    std::vector<Ref<KitchenCustomizationItem>> found = kitchen->inScene.CustomizationItems[slot];
    std::erase(found, nullptr);
    return found;
}

// In a set's drawer a second tap takes the look back, and a look that is saved already only shows
// its notice. In a slot's drawer a second tap changes nothing: there another look replaces the
// tried one, or the whole drawer is cancelled.
void OptionDrawer::OnItemPressed(CustomizationOptionItem& item) {
    if (!isOpen || IsClosing()) return;
    const KitchenCustomizationOptionSO& option = item.Option();
    const Category slot = option.CustomizationCategory;
    // The check with contains has to come first: the index operator alone would add an empty
    // entry, and confirming would treat it as a tried look.
    const bool isTried = previews.contains(slot) && previews[slot] == option.OptionID;
    if (IsForTheme()) {
        if (kitchen->SelectedOption(slot) == option.OptionID) return item.ShowAlreadyAppliedInfo();
        ShowSlot(slot);
    }
    if (!isTried)
        SelectCustomizationOption(option);
    else if (IsForTheme())
        RevertSelection(slot);
    Refresh();
}

void OptionDrawer::SelectCustomizationOption(const KitchenCustomizationOptionSO& option) {
    KitchenCustomizationItem::Look look = KitchenCustomizationItem::LookOf(*kitchen, option.OptionID);
    look.hasEffects = !IsForTheme();
    // An empty slot appears at once, without the wipe.
    for (auto& item : ItemsOf(option.CustomizationCategory))
        item->LoadSprite(look, option.IsNoneOption ? 0 : swapAnimationDuration);
    // Replaces what was tried in this slot before, while uniquePreviews keeps both: trying A, B
    // and A again leaves one preview and a count of two. The look that Open selects by itself is
    // counted, too.
    previews[option.CustomizationCategory] = option.OptionID;
    uniquePreviews.insert(option.OptionID);
    if (!IsForTheme()) Refresh();
}

void OptionDrawer::RevertSelection(Category slot) {
    for (auto& item : ItemsOf(slot)) item->CancelSelection();
    previews.erase(slot);
}

// The page with the slot, and the drawer where it does not hide it.
void OptionDrawer::ShowSlot(Category slot) {
    IMenuPager& pager = Pager();
    pager.AllowTabButtonsDuringTutorial = true;
    // The flag is on only around this one call, and is off afterwards whatever it was before.
    pager.AutoScrollToTab(kitchen->inScene.GetCategoryIndex(slot), /*force=*/true, IMenuPager::usualTimeScale, false);
    pager.AllowTabButtonsDuringTutorial = false;
    // A slot whose own drawer stands at the top would be covered by a set's drawer at the bottom,
    // so for such a slot the drawer is nudged. For the others a nudge is taken back. Two such
    // slots in a row do not play the clip again.
    const bool isLow = kitchen->KitchenCustomizationData.GetCategorySoByCategory(slot)->MenuAnchorType == eTop;
    if (!isLow) return TryNudgeCarouselDown();
    if (anchor == eBottomNudge) return;
    anchor = eBottomNudge;
    // Only the clip changes, without MoveTo: the drawer stays below the root that Begin gave it.
    drawerAnimator->Play(GroupOf(anchor).popInAnimName);
}

void OptionDrawer::Refresh() {
    for (auto& item : items) {
        const KitchenCustomizationOptionSO& option = item->Option();
        auto tried = previews.find(option.CustomizationCategory);
        // The two flags are independent: right after opening a slot with a saved look, its card is
        // both tried and selected.
        item->ShowState(tried != previews.end() && tried->second == option.OptionID,
                        kitchen->SelectedOption(option.CustomizationCategory) == option.OptionID);
    }
    // A set can be confirmed even with nothing tried, which then just closes the drawer.
    confirmButton->SetActive(IsForTheme() || !previews.empty());
    chooseHint->SetActive(!confirmButton->IsActiveSelf());
    // In a slot's drawer previews has at most one entry, so the first is the tried look.
    UpdateTitle(IsForTheme() || previews.empty() ? nullptr : kitchen->GetOptionData(previews.begin()->second));
}

// Without an option the title is the set's name, or else the slot's. With one it is the look's own
// name, or, if the look belongs to a set, a heading with the set's name first and the look's
// second; both are translated beforehand, as they go in as finished text.
void OptionDrawer::UpdateTitle(const KitchenCustomizationOptionSO* option) {
    const KitchenCustomizationThemeSO* theme = kitchen->TryGetThemeSoById(option ? option->ThemeName : themeId);
    if (!option)
        categoryNameLabel->LocaliseWithKey(
            theme ? theme->ThemeNameLocKey
                  : kitchen->KitchenCustomizationData.GetCategorySoByCategory(category)->CategoryDisplayName);
    else if (!theme)
        categoryNameLabel->LocaliseWithKey(option->OptionName);
    else
        categoryNameLabel->LocaliseWithKey("Heading[Kitchen_LookOfTheme]",
                                           {LocalisationUtils::GetLocalisedTextFromKey(theme->ThemeNameLocKey),
                                            LocalisationUtils::GetLocalisedTextFromKey(option->OptionName)});
}

// Works on dimmedCategory, so the call that restores full alpha must come before End resets it.
void OptionDrawer::SeeThrough(float alpha) {
    for (auto& item : ItemsOf(dimmedCategory)) item->AdjustAlpha(alpha);
}

// ---- Closing ----

void OptionDrawer::ConfirmSelection() {
    if (!isOpen || IsClosing()) return;
    float delay = 0;
    // Runs over a copy, because RevertSelection erases from previews.
    for (auto& [slot, optionId] : std::map(previews)) {
        const bool isNew = kitchen->SelectedOption(slot) != optionId;
        if (isNew) kitchen->SelectAndSaveCustomizationOption(slot, optionId);
        // The controller is asked again after saving, since the choice may not have been accepted.
        // Such a look is reverted, as is one that was saved before. With three tried and one
        // refused, two stay in previews, which is the number that a set's report gives as applied.
        if (!isNew || kitchen->SelectedOption(slot) != optionId) {
            RevertSelection(slot);
            continue;
        }
        for (auto& item : ItemsOf(slot)) item->ConfirmSelection();
        // Time for the wipe, needed only if at least one look was really changed; otherwise the
        // drawer ends after a delay of 0.
        delay = swapAnimationDuration;
    }
    PopOut();
    // Until this routine ends, isOpen stays true and IsClosing is true as well, so taps and
    // further confirming or cancelling are ignored.
    closing = StartRoutine(EndLater(delay));
}

void OptionDrawer::CancelSelection() {
    // While the menu's pages scroll, cancelling does nothing, and the drawer stays open.
    if (!isOpen || IsClosing() || Pager().ScrollActive()) return;
    for (auto& [slot, optionId] : std::map(previews)) RevertSelection(slot);
    PopOut();
    End();
    // Raised after End, so listeners find the drawer closed and its state cleared.
    closed.Raise();
}

// A visible cancel button means that no choice is required, so this then just cancels. Otherwise a
// look being tried is kept, and only if there is none is the first unlocked one taken, in the
// order of the cards. If all are locked, confirming saves nothing and closes.
void OptionDrawer::TakeSomeLook() {
    if (cancelButton->IsActiveSelf()) return CancelSelection();
    if (!isOpen || IsClosing()) return;
    const std::vector<CustomizationOptionModel> options = OptionsToShow();
    auto first = std::ranges::find_if(options, [](auto& option) { return option.OptionState != Locked; });
    if (previews.empty() && first != options.end()) SelectCustomizationOption(*kitchen->GetOptionData(first->OptionID));
    ConfirmSelection();
}

void OptionDrawer::PopOut() {
    // Comes after saving or reverting, and before End, so that the report sees the outcome and
    // still knows the slot or set.
    ReportView();
    // Plays the nudge's own pop-out and puts the anchor back to the bottom, whose clip then
    // follows.
    if (anchor == eBottomNudge) TryNudgeCarouselDown();
    drawerAnimator->Play(GroupOf(anchor).popOutAnimName);
    SeeThrough(1);
    if (auto outline = CurrentScene().GetNamedSceneObject<OutlinePostProcess>("KitchenOutline"))
        outline->ClearOutlineCanvas();
}

Routine OptionDrawer::EndLater(float delay) {
    co_await Seconds(delay);
    End();
    closed.Raise();
}

void OptionDrawer::End() {
    isOpen = false;
    blockOtherUI->SetActive(false);
    previews.clear();
    uniquePreviews.clear();
    themeId.clear();
    category = dimmedCategory = Category::None;
}

void OptionDrawer::CloseAtOnce() {
    if (!isOpen) return;
    // While closing, the looks are saved and PopOut has run: doing this again would revert
    // confirmed looks and report the view twice.
    if (!IsClosing()) {
        for (auto& [slot, optionId] : std::map(previews)) RevertSelection(slot);
        PopOut();
    }
    // Otherwise a pending EndLater could wake up after the drawer was opened anew, end it, and
    // raise closed.
    closing.Stop();
    End();
}

void OptionDrawer::ReportView() const {
    const int timeSpent = int(TimeUtils::GetUtcNow() - timeDrawerOpened);
    kitchen->AddViewTime(timeSpent);
    // After cancelling previews is empty, so no items count as applied, and the selections before
    // and after agree.
    if (IsForTheme())
        return Fire(CustomKitchenSetViewedSignal{{{"context", "custom_kitchen_slot_viewed"},
                                                  {"set_name", themeId},
                                                  {"set_items_applied", int(previews.size())},
                                                  {"kitchen_selection_before", selectedBefore},
                                                  {"kitchen_selection_after", SelectedOptions(previews)},
                                                  {"time_spent", timeSpent}}});
    // The saved look, not the tried one: after confirming it is the new choice, after cancelling
    // the old one.
    const std::string after = kitchen->SelectedOption(category);
    Fire(CustomKitchenSlotViewedSignal{{{"context", fmt::format("{}", category)},
                                        {"slot_selection_changed", initialOptionId != after},
                                        {"slot_selection_before", initialOptionId},
                                        {"slot_selection_after", after},
                                        {"total_options_previewed", int(uniquePreviews.size())},
                                        {"time_spent", timeSpent}}});
}

// The saved choice of each slot, with those in instead taking precedence. With A saved for one
// slot, nothing for a second, and B given for the second, the result is A, B. Slots without a
// choice are left out, so a position in the list does not tell the slot.
Json OptionDrawer::SelectedOptions(const std::map<Category, std::string>& instead) const {
    Json selected = Json::array();
    for (const KitchenCustomizationCategorySO& slot : kitchen->KitchenCustomizationData.Categories) {
        auto found = instead.find(slot.CustomizationCategory);
        std::string option =
            found == instead.end() ? kitchen->SelectedOption(slot.CustomizationCategory) : found->second;
        if (!option.empty()) selected.push_back(option);
    }
    return selected;
}

// ---- Its place ----

const OptionDrawer::CarouselControlGroup& OptionDrawer::GroupOf(KitchenCustomizationMenuAnchorType type) const {
    auto found = std::ranges::find(carouselControlGroups, type, &CarouselControlGroup::anchorType);
    // A place without a group of its own uses the first one. The list must not be empty, or at(0)
    // throws.
    return found == carouselControlGroups.end() ? carouselControlGroups.at(0) : *found;
}

void OptionDrawer::MoveTo(KitchenCustomizationMenuAnchorType type) {
    drawerAnimator->Object().SetParent(*Object().Find(GroupOf(type).rootObject));
}

void OptionDrawer::TryNudgeCarouselDown() {
    if (anchor != eBottomNudge) return;
    // Played before the anchor changes, since GroupOf would otherwise pick the clip of the bottom
    // place.
    drawerAnimator->Play(GroupOf(anchor).popOutAnimName);
    anchor = eBottom;
}

bool OptionDrawer::ScrollBlocked() const {
    // A slot's drawer holds the pages still for as long as it is open. A set's lets them move,
    // except while its cards are dragged or it is closing.
    return isOpen && (!IsForTheme() || IsClosing() || carouselHorizontalSnap->IsDragged());
}

IMenuPager& OptionDrawer::Pager() const { return HomeServices::Current().screen->Pager(); }

void OptionDrawer::CarouselControlGroup::Describe(Fields& fields) {
    fields("anchorType", anchorType);
    fields("rootObject", rootObject).Required();
    fields("popInAnimName", popInAnimName).Required();
    fields("popOutAnimName", popOutAnimName).Required();
}

void OptionDrawer::ObjectTransparencyGroup::Describe(Fields& fields) {
    fields("selectedCategory", selectedCategory).Required();
    fields("categoryToSeeThrough", categoryToSeeThrough).Required();
}

void OptionDrawer::Describe(Fields& fields) {
    fields("customizationOptionItemPrefab", customizationOptionItemPrefab).Required();
    fields("optionsRoot", optionsRoot).Required();
    fields("blockOtherUI", blockOtherUI).Required();
    fields("cancelButton", cancelButton).Required();
    fields("confirmButton", confirmButton).Required();
    fields("chooseHint", chooseHint).Required();
    fields("carouselHorizontalSnap", carouselHorizontalSnap).Required();
    fields("carouselCategoryImage", carouselCategoryImage).Required();
    fields("categoryNameLabel", categoryNameLabel).Required();
    fields("drawerAnimator", drawerAnimator).Required();
    fields("carouselControlGroups", carouselControlGroups).Required();
    // These three may be left out: nothing is then dimmed, or the header's values of 0.5 and 1
    // apply.
    fields("transparencyGroups", transparencyGroups);
    fields("overlayedDim", overlayedDim);
    fields("swapAnimationDuration", swapAnimationDuration);
    fields.Operation("ConfirmSelection", &OptionDrawer::ConfirmSelection).Required();
    fields.Operation("CancelSelection", &OptionDrawer::CancelSelection).Required();
    fields.Operation("OptionDrawerPoppingUpAnimationFinished", &OptionDrawer::OptionDrawerPoppingUpAnimationFinished)
        .Required();
}
