#include "ScreenFile.h"

#include "Engine.h"
#include "base/Text.h"

std::ptrdiff_t ScreenFile::Line(std::ptrdiff_t offset) const {
    return 1 + std::count(text.begin(), text.begin() + std::clamp<std::ptrdiff_t>(offset, 0, std::ssize(text)), '\n');
}

std::shared_ptr<ScreenFile> ReadScreenFile(const std::string& path) {
    auto& file = Engine::Current().screenFiles[path];
    if (file) return file;
    file = std::make_shared<ScreenFile>();
    file->name = path + ".xml";
    auto text = Engine::Current().resources.ReadText(path, ".xml");
    file->text = text.value_or("");
    // The parser works on a copy of its own, so the text stays as it was read and Line can still
    // count line breaks in it.
    auto result = file->document.load_buffer(file->text.data(), file->text.size());
    // Asked first, because a missing file leaves an empty text, which fails to parse as well and
    // would hide the real reason.
    if (!text)
        file->error = file->name + ": there is no such file";
    else if (!result)
        file->error = fmt::format("{}:{}: {}", file->name, file->Line(result.offset), result.description());
    else if (auto second = file->document.document_element().next_sibling())
        file->error = fmt::format("{}:{}: a second root element", file->name, file->Line(second.offset_debug()));
    return file;
}

void MakePlaceholder(pugi::xml_node root, const std::string& className) {
    root.set_name(className.c_str());
    auto created = Types::All().Create(className);
    Fields description(*created);
    int y = -100;
    auto add = [&](const std::string& tag, const char* name) {
        auto box = root.append_child(tag.c_str());
        box.append_attribute("name") = name;
        box.append_attribute("anchor") = "Top";
        // The first box stands at -220, the second at -340: with a height of 100 that leaves gaps
        // of 20.
        box.append_attribute("y") = y -= 120;
        box.append_attribute("width") = 800;
        box.append_attribute("height") = 100;
        return box;
    };
    for (auto& field : description.fields) {
        if (field.type->kind != FieldType::Reference) continue;
        std::string tag = "Object";
        if (*field.type->type != typeid(SceneObject)) {
            tag = Types::All().NameOf(*field.type->type);
            // Keeps what follows the last dot. Without a dot, rfind gives npos, npos + 1 wraps to
            // 0, and nothing is erased.
            tag.erase(0, tag.rfind('.') + 1);
        }
        auto box = add(tag, field.name);
        if (tag == "Object") continue;
        for (auto& each : Fields(*Types::All().Create(tag)).fields) {
            if (each.name == std::string_view("text")) box.append_attribute("text") = field.name;
            if (each.type->kind != FieldType::Signal) continue;
            auto fits = [&](auto& operation) {  // closeButton: OnCloseButtonPressed
                return *operation.type == *each.type->type
                       && ToLower(operation.name).find(ToLower(field.name)) != std::string::npos;
            };
            auto operation = std::ranges::find_if(description.operations, fits);
            if (operation == description.operations.end()) continue;
            box.append_attribute(each.name) = operation->name;
            // Taken out, so that no later field is wired to the same operation and the loop below
            // makes no second button for it.
            description.operations.erase(operation);
        }
    }
    for (auto& operation : description.operations) {
        if (*operation.type != typeid(void())) continue;
        auto box = add("Button", operation.name);
        box.append_attribute("click") = operation.name;
    }
}
