/*
 * Answers help requests with popups: a list of sections, a list of questions, a single answer, or
 * a conversation whose letters go into a device store. The methods that show a page build it,
 * connect its callbacks and hand it to Open, which also records it in pages. Update drops the refs
 * that have become empty and raises OnSessionEnded when none is left.
 */
#include "DesktopSupport.h"

#include "HelpPopup.h"
#include "SupportConversationPopup.h"
#include "engine/Screen.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"

DesktopSupport::DesktopSupport(FaqContent content, DataStoreManager& stores, std::string folder)
    : content(std::move(content)),
      stores(stores),
      folder(std::move(folder)) {
    stores.RegisterDeviceStorage<SupportLetters>();
}

// ---- Pages.  Each lies over the one that has led to it ----

void DesktopSupport::Open(Ref<AbstractPopupController> page) {
    pages.push_back(page);
    CurrentScene().PopupManager->OpenInPlaceOfCurrent(page);
}

void DesktopSupport::Update() {
    // Without this return the event would be raised on each call while no page is open, instead of
    // once when the last one goes.
    if (pages.empty()) return;
    std::erase_if(pages, std::logical_not());
    if (pages.empty()) OnSessionEnded.Raise();
}

// open is called with the id of the pressed row, so one function serves both levels: ShowFaq
// passes ShowFaqSection, and that passes ShowSingleFaq.
void DesktopSupport::OpenList(const std::string& titleKey, const std::vector<std::string>& ids,
                              void (DesktopSupport::*open)(const std::string&)) {
    std::vector<HelpPopup::Row> rows;
    // The row is used long after this loop, when ids may be gone, so id and open are captured by
    // value.
    for (const std::string& id : ids) rows.push_back({FaqContent::TitleKey(id), [=, this] { (this->*open)(id); }});
    auto page = LoadScreen<HelpPopup>(HelpPopup::PopupPath);
    page->Setup(titleKey, std::move(rows));
    page->ContactPressed.Add(this, [this] { ShowConversation(""); });
    Open(page);
}

void DesktopSupport::ShowFaq() {
    std::vector<std::string> sections;
    for (const FaqContent::Section& section : content.sections) sections.push_back(section.id);
    OpenList("Heading[Help]", sections, &DesktopSupport::ShowFaqSection);
}

void DesktopSupport::ShowFaqSection(const std::string& sectionId) {
    auto section = std::ranges::find(content.sections, sectionId, &FaqContent::Section::id);
    if (section == content.sections.end()) return ShowFaq();
    OpenList(FaqContent::TitleKey(sectionId), section->questions, &DesktopSupport::ShowSingleFaq);
}

void DesktopSupport::ShowSingleFaq(const std::string& questionId) {
    // If several sections list the question, the first one gives the page its title.
    auto section = std::ranges::find_if(content.sections, [&](const FaqContent::Section& each) {
        return std::ranges::count(each.questions, questionId) > 0;
    });
    if (section == content.sections.end()) return ShowFaq();
    auto page = LoadScreen<HelpPopup>(HelpPopup::PopupPath);
    page->SetupAnswer(FaqContent::TitleKey(section->id), FaqContent::TitleKey(questionId),
                      FaqContent::AnswerKey(questionId));
    page->ContactPressed.Add(this, [this] { ShowConversation(""); });
    Open(page);
}

// ---- The conversation ----

void DesktopSupport::ShowConversation(const std::string& conversationPrefill) {
    std::vector<std::string> earlier;
    for (const SupportLetters::Letter& letter : stores.Get<SupportLetters>()->Letters)
        if (letter.from.UserID == identity.UserID) earlier.push_back(letter.text);
    // References into a std::map survive later insertions, so the handler below can keep this one.
    // It stays the draft of the present player, even if another logs in before the page closes.
    std::string& draft = drafts[identity.UserID];
    auto page = LoadScreen<SupportConversationPopup>(SupportConversationPopup::PopupPath);
    // A given prefill wins over the draft, and replaces it once the page closes and its text is
    // kept.
    page->Setup(earlier, conversationPrefill.empty() ? draft : conversationPrefill,
                FileSystem::CombinePath(folder, DataStoreManager::FileOf(SupportLetters::fullName)));
    page->Written.Add(this, &DesktopSupport::OnWritten);
    page->TextKept.Add(this, [&draft](const std::string& text) { draft = text; });
    Open(page);
}

void DesktopSupport::OnWritten(const std::string& message) {
    auto& letters = stores.Get<SupportLetters>()->Letters;
    letters.push_back({DateTime::UtcNow(), message, identity});
    // The limit counts the letters of all players together: the 101st pushes out the oldest,
    // whoever wrote it.
    if (letters.size() > SupportLetters::most) letters.erase(letters.begin());
    stores.Commit<SupportLetters>();
}
