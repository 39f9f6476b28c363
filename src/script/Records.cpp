#include "script/Records.h"

#include <stdexcept>

#include "engine/TextUtil.h"

namespace CommandScript {
namespace {

struct TypeInfo {
    std::string_view name;
    FieldInfo::Kind kind;
    const engine::EnumInfo* members = nullptr;
};
template <class E>
TypeInfo Members(std::string_view name) {
    return {name, FieldInfo::Member, &engine::InfoOf<E>()};
}
const TypeInfo& TypeOf(std::string_view name) {
    static const TypeInfo Types[] = {
        {"TextAt", FieldInfo::Text},
        {"ObjectId", FieldInfo::Object},
        {"Flag", FieldInfo::YesNo},
        {"Real", FieldInfo::Number},
        {"Frames", FieldInfo::Number},
        {"Int", FieldInfo::Whole},
        {"Unread", FieldInfo::Ignored},
        Members<Ease>("Ease"),
        Members<ActorType>("ActorType"),
        Members<AttachKind>("AttachKind"),
        Members<CameraShake>("CameraShake"),
        Members<FixLightDirType>("FixLightDirType"),
        Members<SetupModelMode>("SetupModelMode"),
        Members<DefaultNaviModelSettingMode>("DefaultNaviModelSettingMode"),
        Members<TutorialCursorMode>("TutorialCursorMode"),
        Members<SpeakerNameFrame>("SpeakerNameFrame"),
        Members<GlowComposite>("GlowComposite"),
    };
    for (auto& type : Types)
        if (type.name == name) return type;
    throw std::logic_error(Str("no type of field: ", name));
}

// From declarations as the compiler reads them: "Real X, Y; Ease EaseMode;".
RecordInfo Read(int number, std::string_view name, std::string_view declarations) {
    RecordInfo record{number, name, {}};
    for (auto& part : engine::Split(declarations, ';')) {
        std::string declaration = engine::Trim(part);
        if (declaration.empty()) continue;
        size_t blank = declaration.find(' ');
        auto& type = TypeOf(declaration.substr(0, blank));
        for (auto& field : engine::Split(declaration.substr(blank), ','))
            record.fields.push_back({type.kind, type.members, engine::Trim(field)});
    }
    return record;
}

}  // namespace

const std::vector<RecordInfo>& Resources() {
    static const std::vector<RecordInfo> all = {
#define RESOURCE(number, name, ...) Read(number, #name, #__VA_ARGS__),
#include "script/Commands.inc"
    };
    return all;
}
const std::vector<RecordInfo>& Commands() {
    static const std::vector<RecordInfo> all = {
#define COMMAND(number, name, ...) Read(number, #name, #__VA_ARGS__),
#include "script/Commands.inc"
    };
    return all;
}

}  // namespace CommandScript
