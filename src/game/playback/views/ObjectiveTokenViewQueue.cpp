/*
 * Keeps the pictures and places of parts that a view has let go of, first in, first out, until a
 * flying token takes them over. Also picks the clip and the part to let go of for a given property
 * value.
 */
#include "ObjectiveTokenViewQueue.h"

#include "ViewTransformationController.h"

void ObjectiveTokenViewQueue::Disconnect(GridEntityView& view, const std::string& name) {
    // A part without a picture has nothing to give, so letting go of it twice queues it once.
    auto* part = name.empty() || view.PictureOf(name).empty() ? nullptr : view.Look().FindPart(name);
    if (!part) return;
    if (auto queue = view.Object().Get<ObjectiveTokenViewQueue>())
        queue->tokenViewQueue.push_back(
            {view.PictureOf(name), view.Middle() + Vec2(part->x, part->y) * (1 / GridEntityView::cellPixels)});
    // Only now, as the queue needs the picture that this clears.
    view.SetPicture(name, "");
}

bool ObjectiveTokenViewQueue::TryHandOver(GridEntityView& token) {
    if (tokenViewQueue.empty()) return false;
    token.SetPicture("", tokenViewQueue.front().picture);
    token.SetTokenLocalPosition(tokenViewQueue.front().place);
    tokenViewQueue.pop_front();
    return true;
}

void TokenAnimRemoveSpawnTokenInfo::Describe(Fields& fields) {
    fields("spawnTokenClip", spawnTokenClip);
    fields("tokenToDisconnect", tokenToDisconnect);
    fields("removeAnimation", removeAnimation);
}

std::pair<ClipRef, std::string>
TokenAnimRemoveSpawnTokenInfo::GetSpawnTokenClipAndTokenToDisconnect(const GridEntityView& view,
                                                                     Name propertyValue) const {
    // The first state with a property of that text decides both values, even where they are empty.
    if (auto* states = view.Record<ViewTransformationController::Settings>())
        for (auto& state : states->entries)
            for (auto& property : state.properties.all)
                if (property.ValueText() == propertyValue.ToText())
                    return {state.spawnClip, state.collectibleTokenToDisconnect};
    return {spawnTokenClip, tokenToDisconnect};
}
