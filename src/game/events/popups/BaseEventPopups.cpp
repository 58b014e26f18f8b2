#include "BaseEventPopups.h"

#include "game/events/doublereward/DoubleCollectableEvent.h"

void BaseEventPopup::Fill(const Content& content) {
    banner->picture = content.banner;
    title->text = content.title;
    description->text = content.description;
    if (button && !content.button.empty()) button->text = content.button;
}

void BaseEventPopup::InitWithSpoofData() {
    Ref<DoubleCollectableEvent> sample = SampleOf<DoubleCollectableEvent>();
    if (!sample) return;
    Setup(sample, "Debug");
    Fill({sample->Picture("eventHeaderImageRel"), sample->Text("eventTitleLabelRel"),
          sample->Text("eventDescriptionLabelRel")});
}

void BaseEventPopup::Describe(Fields& fields) {
    EventPopup::Describe(fields);
    fields("banner", banner).Required();
    fields("description", description).Required();
    fields("button", button);
    fields.Operation("OnContinueButtonPressed", &BaseEventPopup::OnContinueButtonPressed).Required();
}
