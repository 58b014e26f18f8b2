#pragma once
// Classes by their stored names.  One list per directory:
//   void RegisterPersistentData(Types& types) { types.Add<AuthData>("Vantrel.GameManager.PersistentData.AuthData"); }
#include "Fields.h"

#include <deque>
#include <typeindex>
#include <unordered_map>

class Types {
public:
    static Types& All();

    // T is default constructible, and its constructor has no effect outside the object: checkers create samples.
    template<class T> void Add(const char* name) {
        Add(name, typeid(T), []() -> Described* { return new T; });
    }

    // By full name, or by its last part where only one class has that.  Throws DataError.
    std::unique_ptr<Described> Create(const std::string& name) const;
    const std::string& NameOf(const std::type_info& type) const;
    const std::string& NameOf(const Described& object) const { return NameOf(typeid(object)); }
    template<class Base> std::vector<std::string> Under() const {  // the names of Base and all classes derived from it
        return Under([](Described& sample) { return dynamic_cast<Base*>(&sample) != nullptr; });
    }

private:
    struct Type {
        std::string name;
        const std::type_info* type;
        Described* (*create)();
    };
    void Add(const char* name, const std::type_info& type, Described* (*create)());
    std::vector<std::string> Under(bool (*fits)(Described& sample)) const;
    std::deque<Type> types;
    std::unordered_map<std::string, const Type*> byName;  // null: the last part of several names
    std::unordered_map<std::type_index, const Type*> byType;
};
