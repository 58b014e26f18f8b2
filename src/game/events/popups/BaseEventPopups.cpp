#include "BaseEventPopups.h"

void BaseEventPopup::Fill(const Content& content) {
    banner->picture = content.banner;
    title->text = content.title;
    description->text = content.description;
    if (button && !content.button.empty()) button->text = content.button;
}

void BaseEventPopup::InitWithSpoofData() {
    EventPopup::InitWithSpoofData();
    if (event)
        Fill({event->Picture("eventHeaderImageRel"), event->Text("eventTitleLabelRel"),
              event->Text("eventDescriptionLabelRel")});
}

void BaseEventPopup::Describe(Fields& fields) {
    EventPopup::Describe(fields);
    fields("banner", banner).Required();
    fields("description", description).Required();
    fields("button", button);
    fields.Operation("OnContinueButtonPressed", &BaseEventPopup::OnContinueButtonPressed).Required();
}
