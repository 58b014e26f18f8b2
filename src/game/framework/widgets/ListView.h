#pragma once
#include "ScrollRects.h"

// The component of Frames/List. It shows one of four things: its rows, or that they are loading, that there are none,
// or that they could not be loaded. Until it is told otherwise it shows the rows of its file, or else that it loads.
//     list->ShowLoading();
//     auto answer = co_await ...;
//     if (!answer) co_return list->ShowFailed();
//     list->Clear();
//     for (auto& entry : *answer) rowTemplate.Create(list->Rows())->Show(entry);
//     list->ShowRows();
// A hundred entries or more belong into a LongList.
class ListView : public Component {
public:
    enum class State { Loading, Rows, Empty, Failed };

    Event<> retry;  // "Try again" was pressed; the list already shows that it is loading

    void ShowLoading() { Show(State::Loading); }
    void ShowFailed() { Show(State::Failed); }
    void ShowRows();  // or the empty notice. Rows fade in one by one, unless rows were showing already
    void SetEmptyText(const std::string& text) { empty->Find("noticeText")->Get<Label>()->text = text; }
    State CurrentState() const { return state.value_or(State::Loading); }

    SceneObject& Rows() const { return *rows; }  // the parent of the rows
    LockableScrollRect& Scroll() const { return *scroll; }
    void Clear();  // destroys the rows, and keeps the scroll position

    void Created() override;
    void LateUpdate(float seconds) override;
    void Arrange() override;
    void Describe(Fields& fields) override;

private:
    void Show(State next);
    void OnRetryPressed();
    void FadeRowsIn(float seconds);

    std::optional<State> state;
    std::optional<float> fadeTime;  // since the rows began to fade in
    Ref<LockableScrollRect> scroll;
    Ref<SceneObject> rows, card, loading, empty, failed;
    Ref<Button> retryButton;
};
