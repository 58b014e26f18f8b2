#pragma once
#include "engine/Scene.h"

struct Recipe;

// Where a picture of a dish is shown.  Each place may move and scale it.
namespace RecipeContextFlags {
enum : int {
    OnCounter = 1,
    RecipeBookFeatured = 2,
    RecipeBookPanel = 4,
    RecipeBookMethod = 8,
    RecipeEventPopup = 16,
    RecipeWinCeremonyPopup = 32
};
}

struct RecipeContextTransformationData {
    int RecipeContextFlags = 0;
    Vec2 TranslationOffset;
    float ScaleFactor = 1;

    void ApplyTo(SceneObject& object) const {
        object.x = TranslationOffset.x, object.y = TranslationOffset.y;
        object.scale = ScaleFactor;
    }
    void Describe(Fields& fields) {
        fields("RecipeContextFlags", RecipeContextFlags);
        fields("TranslationOffset", TranslationOffset);
        fields("ScaleFactor", ScaleFactor);
    }
};

// The first of them that serves all these places; else the dish stays as it is.
inline RecipeContextTransformationData FindPlace(const std::vector<RecipeContextTransformationData>& places,
                                                 int flags) {
    for (const RecipeContextTransformationData& place : places)
        if ((place.RecipeContextFlags & flags) == flags) return place;
    return {};
}

// The root of a dish's own screen, which comes with the pack of its pictures.
class RecipeContextTransformations : public Component {
public:
    RecipeContextTransformationData GetTransformationDataForContext(int flags) const {
        return FindPlace(contextTransformationData, flags);
    }
    void Describe(Fields& fields) override { fields("contextTransformationData", contextTransformationData); }

private:
    std::vector<RecipeContextTransformationData> contextTransformationData;
};

// Puts the dish on its plate there, as that place (RecipeContextFlags) shows it.  Null while its pack is on its way.
Ref<SceneObject> ServeDish(const Recipe& recipe, int place, SceneObject& parent);
