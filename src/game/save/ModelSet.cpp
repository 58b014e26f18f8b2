/*
 * Looks up and merges models by their runtime type, so the order within a set does not matter.
 */
#include "ModelSet.h"

#include "SaveModels.h"

static auto PlaceOfModel(auto& models, const std::type_info& type) {
    return std::ranges::find_if(models, [&](const auto& model) { return model->Type() == type; });
}

BaseSaveDataModel* ModelSet::Find(const std::type_info& type) const {
    auto found = PlaceOfModel(models, type);
    return found == models.end() ? nullptr : found->get();
}

MergeResult ModelSet::Merge(ModelSet remote, bool beganEmpty) {
    MergeResult result;
    for (auto& theirs : remote.models) {
        // The server's copy of this model was readable, so it supersedes an entry carried under
        // the same name; otherwise one name would have two records.
        if (const SaveModelType* row = SaveModelType::Find(theirs->Type())) carried.erase(row->name);
        auto ours = PlaceOfModel(models, theirs->Type());
        if (ours == models.end()) {
            result = result.Union(MergeResult::WithMerge());
            models.push_back(std::move(theirs));
            continue;
        }
        // This is settled before MergeWith, which may change our model and so make an untouched
        // one look touched.
        const bool givesWay = (*ours)->IsUntouched() || (beganEmpty && (*ours)->MergeDropsOneCopy());
        result = result.Union((*ours)->MergeWith(*theirs));  // also then: it tells whether the home screen is stale
        if (givesWay) *ours = std::move(theirs);
    }
    carried.update(remote.carried);
    return result;
}
