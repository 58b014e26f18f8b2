/*
 * Reads the table of views, clips and effects from JSON and finds them again by name. The
 * constructor reads clips and effects first, then the views in their order, since views refer to
 * both and to views before them. Each view passes through InEachColor, which makes one for each
 * colour, Inherit, which adds what it takes over, and ReadView, which turns the JSON into a
 * template. While this goes on, a static pointer lets the FromText methods look names up in the
 * unfinished table. Complaints are gathered and thrown together at the end.
 */
#include "EntityViewTable.h"

#include "ViewRecords.h"
#include "game/board/content/Complaints.h"
#include "game/playback/grid/AnimationEvents.h"

void ViewPart::Describe(Fields& fields) {
    fields("name", name);
    fields("picture", picture);
    fields("text", text);
    fields("x", x);
    fields("y", y);
    fields("width", width);
    fields("rotation", rotation);
    fields("pivot", pivot);
    fields("fills", fills);
    fields("color", color);
    fields("isVisible", isVisible);
    fields("alpha", alpha);
}

const ViewPart* EntityViewTemplate::FindPart(const std::string& part) const {
    // The first part of that name counts. The pointer leads into the template's own list.
    auto found = std::ranges::find(pictures, part, &ViewPart::name);
    return found == pictures.end() ? nullptr : &*found;
}

void ParticleEffect::Describe(Fields& fields) {
    fields("picture", picture);
    fields("pictureOf", pictureOf);
    fields("ringWidth", ringWidth);
    fields("count", count);
    fields("speed", speed);
    fields("angle", angle);
    fields("spread", spread);
    fields("gravity", gravity);
    fields("drag", drag);
    fields("spin", spin);
    fields("isAligned", isAligned);
    fields("delay", delay);
    fields("duration", duration);
    fields("fading", fading);
    fields("size", size);
    fields("endSize", endSize);
    fields("variety", variety);
    fields("growth", growth);
    fields("offset", offset);
    fields("radius", radius);
    fields("follows", follows);
    fields("color", color);
    fields("blend", blend);
    fields("ripple", ripple);
    fields("shakeScreen", shakeScreen);
}

// ---- Reading ----

static const EntityViewTable* tableBeingRead = nullptr;

ClipRef ClipRef::FromText(const std::string& text) {
    // No text is a reference to nothing, which is allowed; a name that is not found is an error,
    // and so is every name while no table is being read.
    if (text.empty()) return {};
    if (auto* clip = tableBeingRead ? tableBeingRead->FindClip(text) : nullptr) return {clip};
    throw DataError("there is no clip " + text);
}

EffectRef EffectRef::FromText(const std::string& text) {
    // FindEffect gives an empty span for an unknown name, so an effect that is listed without any
    // parts is refused as well.
    if (text.empty() || (tableBeingRead && !tableBeingRead->FindEffect(text).empty())) return {text};
    throw DataError("there is no effect " + text);
}

ViewRef ViewRef::FromText(const std::string& text) {
    if (text.empty()) return {};
    // The table is a std::map, whose entries stay where they are, so the pointer holds while
    // further views are added.
    if (auto* look = tableBeingRead ? tableBeingRead->Find(text) : nullptr) return {look};
    throw DataError("there is no view " + text + " before this one");
}

// What the view names itself takes the place of what the other one has under the same key.  Only further pictures come
// on top of those that the other one has.
static Json Inherit(const Json& own, std::map<std::string, Json>& read) {
    std::string like = own.value("like", "");
    if (like.empty()) return own;
    auto other = read.find(like);
    if (other == read.end()) throw DataError("like: there is no view " + like + " before this one");
    // What was read before is already complete, so this one copy brings in the whole chain of
    // views that the other one was like.
    Json view = other->second;
    // A merge patch goes into objects key by key, but replaces arrays as a whole and removes what
    // is null.
    view.merge_patch(own);
    if (own.contains("pictures") && other->second.contains("pictures")) {
        // The patch has just replaced the list, so it is built again: [a, b] in the other view and
        // [c] in this one give [a, b, c].
        view["pictures"] = other->second["pictures"];
        for (const Json& picture : own["pictures"]) view["pictures"].push_back(picture);
    }
    return view;
}

// "Token*" stands for a view of each colour, and "*" in it for the colour's name.
static std::vector<Json> InEachColor(const Json& view, const Json& colors) {
    if (!view.value("name", "").contains('*')) return {view};
    std::vector<Json> views;
    for (auto color = colors.begin(); color != colors.end(); ++color) {
        // The whole text gets the colour in small letters, as pictures are named: for Red,
        // "token-*" becomes "token-red".
        Json& own = views.emplace_back(ParseJson(Replaced(view.dump(), "*", ToLower(color.key()))));
        // These two are taken from the unchanged view again, because names keep the capital:
        // "TokenRed". A view without `like` gets an empty one, which Inherit takes for none.
        for (const char* key : {"name", "like"}) own[key] = Replaced(view.value(key, ""), "*", color.key());
        // A colour that the view names itself goes before that of the list.
        if (!own.contains("color")) own["color"] = *color;
    }
    return views;
}

static EntityViewTemplate ReadView(const std::string& name, const Json& json) {
    EntityViewTemplate view{.name = name};
    std::string picture;
    for (auto entry = json.begin(); entry != json.end(); ++entry) {
        const std::string& key = entry.key();
        if (key == "picture")
            picture = *entry;
        else if (key == "pictures")
            FromJson(*entry, view.pictures);
        else if (key == "size")
            FromJson(*entry, view.size);
        else if (key == "turns")
            FromJson(*entry, view.turns);
        else if (key == "layer")
            FromJson(*entry, view.layer);
        else if (key == "color")
            FromJson(*entry, view.color);
        else if (key == "sound")
            FromJson(*entry, view.sound);
        else if (key == "sounds")
            FromJson(*entry, view.sounds);
        else if (key != "name" && key != "like") {
            // Every key that is not handled above is taken for the name of a record.
            auto record = ReadViewRecord(key, *entry);
            // Through a reference to the base, typeid gives the type of the record itself, which
            // is what Get compares. The reference also stays good when the pointer is moved from.
            auto& plain = *record;
            view.records.emplace_back(&typeid(plain), std::move(record));
        }
    }
    // Put in after the loop, so that the single picture is the first part in whichever order the
    // keys came.
    if (!picture.empty()) view.pictures.insert(view.pictures.begin(), {.picture = picture});
    return view;
}

EntityViewTable::EntityViewTable(const Json& json) {
    Complaints complaints;
    const Json none = Json::object();
    // It must return a reference: with copies, the begin and end of the loops below would belong
    // to different objects. The check is needed as a const Json must not be asked for a key that
    // it lacks.
    auto part = [&](const char* key) -> const Json& { return json.contains(key) ? json[key] : none; };
    for (auto entry = part("clips").begin(); entry != part("clips").end(); ++entry)
        complaints.Collect("clips." + entry.key(),
                           [&] { clips.emplace(entry.key(), ViewClip::FromJson(entry.key(), *entry)); });
    complaints.Collect("effects", [&] { FromJson(part("effects"), effects); });

    // Set only now, when the clips and effects that the views refer to are there.
    tableBeingRead = this;
    std::map<std::string, Json> read;
    for (const Json& each : part("views"))
        for (const Json& own : InEachColor(each, part("colors"))) {
            std::string name = own.value("name", "");
            complaints.Collect(name, [&] {
                Json view = Inherit(own, read);
                // ReadView is done before the view is entered, so a view cannot refer to itself.
                // Of two with the same name the first one stays.
                if (!views.emplace(name, ReadView(name, view)).second)
                    throw DataError("there are two views of that name");
                // Kept with all that it took over, and only if reading went well: a view that is
                // like a failed one gets a complaint too.
                read.emplace(name, std::move(view));
            });
        }
    tableBeingRead = nullptr;
    // Clips were read before the effects, so their names can be checked only here. They may also
    // stand for animation events, which are not in the table.
    for (auto& [name, clip] : clips)
        for (auto& [time, effect] : clip.effects)
            if (!effects.contains(effect) && !IsAnimationEvent(effect))
                complaints.Add("clips." + name, "there is no effect " + effect);
    complaints.ThrowIfAny();
}

// ---- Finding ----

static int SizeOr1(std::optional<int> size) { return size.value_or(1); }

// These differ by one of their properties.
std::optional<PropertyKey<Name>> EntityViewTable::NamedBy(Name templateID) {
    // Templates that are not listed have one view whatever their properties are, apart from the
    // sizes that NameOf adds for CoveredObjective.
    static const std::unordered_map<Name, PropertyKey<Name>> properties = {
        {"Token", Property::MatchCategory},
        {"ChangingToken", Property::MatchCategory},
        {"SpecialColorBomb", Property::SpecialMatchCategory},
        {"VolatileAreaColorBomb", Property::SpecialMatchCategory},
        {"VolatileColorLineBomb", Property::SpecialMatchCategory},
        {"ColoredMovingBlocker", Property::BlockerMatchCategory},
        {"ColoredStaticBlocker", Property::BlockerMatchCategory},
        {"MultiSingleColoredStaticBlocker", Property::BlockerMatchCategory},
        {"ObjectiveTokenSpawned", Property::SpawnType},
        {"TokenSpawner", Property::TokenSubObjective},
        {"RotarySpawner", Property::TokenSubObjective},
        {"RotarySpawnerQuick", Property::TokenSubObjective}};
    auto found = properties.find(templateID);
    return found == properties.end() ? std::nullopt : std::optional(found->second);
}

std::string EntityViewTable::NameOf(const GridEntity& entity, const GridEntityModel& model) {
    std::string name = entity.GridEntityTemplateID.ToText();
    // Named by its size instead of a property; a missing side counts as 1, so a Width of 2 alone
    // gives "CoveredObjective2x1".
    if (name == "CoveredObjective")
        return fmt::format("{}{}x{}", name, SizeOr1(model.TryGetProperty(Property::Width, entity)),
                           SizeOr1(model.TryGetProperty(Property::Height, entity)));
    auto property = NamedBy(entity.GridEntityTemplateID);
    if (!property) return name;
    // Both rotary templates have a line between name and value: "RotarySpawnerQuick_Red".
    if (name.starts_with("RotarySpawner")) name += "_";
    return name + model.GetProperty(*property, entity).ToText();
}

const EntityViewTemplate* EntityViewTable::Find(const std::string& name) const {
    auto found = views.find(name);
    return found == views.end() ? nullptr : &found->second;
}

const EntityViewTemplate* EntityViewTable::Find(const GridEntity& entity, const GridEntityModel& model) const {
    std::string name = NameOf(entity, model);
    const std::string& templateID = entity.GridEntityTemplateID.ToText();
    if (auto* view = Find(name)) return view;
    if (name == templateID) return nullptr;  // what has no view is not drawn
    // A value without a view of its own falls back to the view of the template: "TokenSpawnerRed"
    // to "TokenSpawner".
    if (auto* view = Find(templateID)) return view;
    auto property = NamedBy(entity.GridEntityTemplateID);
    bool isSpecial = property && property->number == Property::SpecialMatchCategory.number;
    // Reached only if a name with a value or size and the bare template both have no view. It is
    // logged once, as the same look may be asked for again and again.
    LogOnce(LogLevel::Error,
            isSpecial ? fmt::format("CreateBySpecialMatchCategory failure. Tried to create prefab '{}' from list of {}",
                                    name, views.size())
                      : "there is no entity view " + name);
    return nullptr;
}

std::span<const ParticleEffect> EntityViewTable::FindEffect(const std::string& name) const {
    auto found = effects.find(name);
    if (found == effects.end()) return {};
    // The span leads into the table and is good only as long as that lives.
    return found->second;
}

const ViewClip* EntityViewTable::FindClip(const std::string& name) const {
    auto found = clips.find(name);
    return found == clips.end() ? nullptr : &found->second;
}
