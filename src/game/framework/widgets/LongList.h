#pragma once
#include "engine/Template.h"

// Hundreds of equal rows inside a scroll view.  Only as many exist as can be in sight: a row that leaves at one end
// comes back at the other with the next entry, so scrolling creates nothing.  One entry can stay in sight: where it
// would scroll out, it is held at that edge, above the others.
//
//     <Include file="Frames/List">
//         <Include file="Frames/LongList" name="ranks" row="Prefabs/UI/Templates/RankRowTemplate"/>
//     </Include>
//
//     ranks->Show<RankView>(count, [this](RankView& row, int index) { row.Show(EntryOf(scores[index])); });
class LongList : public Component {
public:
    // A row that is filled may have shown another entry before, so `fill` sets everything.
    template<class View> void Show(int count, std::function<void(View& row, int index)> fill, int heldIndex = -1) {
        ShowRows(count, heldIndex,
                 [fill = std::move(fill)](SceneObject& row, int index) { fill(*row.Get<View>(), index); });
    }
    void Refresh();  // fills the rows in sight once more
    int Count() const { return count; }

    void LateUpdate(float seconds) override;
    void Describe(Fields& fields) override;

private:
    struct Row {
        Ref<SceneObject> object;
        int index = -1;  // of the entry that it shows
    };
    using Fill = std::function<void(SceneObject& row, int index)>;
    void ShowRows(int count, int heldIndex, Fill fill);
    void Put(Row& row, int index);
    bool HoldsOne() const { return heldIndex >= 0 && heldIndex < count; }
    bool IsCovered(const Row& row, float heldAt) const;
    void ShowHeld(float y);
    float Top(int index) const { return float(index) * (rowHeight + spacing); }

    Template<> row;
    float rowHeight = 140, spacing = 8;
    Ref<SceneObject> heldShadow;

    Fill fill;
    int count = 0, heldIndex = -1;
    std::vector<Row> rows;  // entry i is in row i % size
    Row held;
};
