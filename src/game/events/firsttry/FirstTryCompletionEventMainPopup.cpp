/*
 * Fills the league's main popup and the panel that tells the player what his next attempt is
 * worth. Both take their texts and points from the event: the popup lists the points by attempt,
 * while the panel picks one look and one number by the count of attempts so far.
 */
#include "FirstTryCompletionEventMainPopup.h"

#include "game/events/popups/EventPicture.h"
#include "game/framework/text/LocalisationUtils.h"

void FirstTryCompletionEventMainPopup::OnSetup() {
    RankedEventPopup::OnSetup();
    const FirstTryCompletionEvent& league = *event.As<FirstTryCompletionEvent>();
    CountTo(league.EndTime, league.Text("eventEndsInLabelRel"), league.Text("eventEndedLabelRel"));
    description->text = league.TextForPlayer("eventMainDescLabelRel", "eventMainDescLabelEocRel");
    ShowInfo(league);
}

// The text's first placeholder is for the points of the first attempt, whatever its name.
void FirstTryCompletionEventMainPopup::ShowInfo(const FirstTryCompletionEvent& league) {
    const std::string text = league.Text("eventInfoLabelRel");
    // Names and points are paired by position. With two placeholders and points of 30, 20, 10, the
    // first becomes 30 and the second 20, and the 10 is not shown; placeholders beyond the points
    // get no value.
    const std::vector<std::string> names = LocalisationUtils::ExtractParamsFromText(text);
    const std::vector<int>& points = league.Points().CollectableItemsPerTry;
    LocalisationUtils::NamedParams values;
    for (std::size_t i = 0; i < std::min(names.size(), points.size()); ++i) values.emplace_back(names[i], points[i]);
    infoText->text = LocalisationUtils::ReplaceNamedParamsFromKeyInText(text, values);
}

void FirstTryCompletionAttemptPanel::Setup(const FirstTryCompletionEvent& event) {
    static constexpr struct {
        const char *title, *ofLevels, *ofStages, *ribbon;
    } looks[] = {
        {"firstAttemptTitleRel", "firstAttemptDescriptionRel", "firstAttemptDescriptionEoCRel", "RibbonGoldImageRel"},
        {"secondAttemptTitleRel", "secondAttemptDescriptionRel", "secondAttemptDescriptionEoCRel",
         "RibbonSilverImageRel"},
        {"thirdAttemptTitleRel", "thirdAttemptDescriptionRel", "thirdAttemptDescriptionEoCRel", "RibbonBronzeImageRel"},
        {"anyAttemptTitleRel", "anyAttemptDescriptionRel", "anyAttemptDescriptionEoCRel", "RibbonBlueImageRel"}};
    // The count holds the attempts already entered, so the one ahead is the next: after two
    // entries this is 3, the bronze ribbon.
    const int attempt = event.AttemptsCount() + 1;
    // From the fourth attempt on the last look serves. The points below take the unclamped
    // attempt, as PointsFor has its own limit, the length of the list.
    const auto& look = looks[std::clamp(attempt, 1, 4) - 1];
    ShowEventPicture(*ribbon, event.Picture(look.ribbon));
    title->text = event.Text(look.title);
    description->text = LocalisationUtils::GetLocalisedTextWithSingleParamFromKey(
        event.TextForPlayer(look.ofLevels, look.ofStages), event.PointsFor(attempt));
    EventSkin::Dress(Object(), event);
    timeLeft->SetupTimerVerbose(
        [shown = Ref<const FirstTryCompletionEvent>(&event)] {
            // Worked out anew at each call; without the event no time is left.
            return shown ? shown->EndTime - shown->Now() : Duration();
        },
        TimeFormatType::LongVariable, event.Text("eventEndedLabelRel"), event.Text("eventEndsInLabelRel"));
}

void FirstTryCompletionAttemptPanel::Describe(Fields& fields) {
    fields("ribbon", ribbon).Required();
    fields("title", title).Required();
    fields("description", description).Required();
    fields("timeLeft", timeLeft).Required();
}
