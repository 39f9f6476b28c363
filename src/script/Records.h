// The records of a script in their stored form, made from the table in Commands.inc, and what can be asked about them by name.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "core/CommonUtil.h"
#include "core/PostEffects.h"
#include "engine/Enum.h"
#include "engine/Values.h"

namespace CommandScript {

// ---- What a field holds: four bytes, with a meaning
struct TextAt {  // where a text begins among the script's texts; negative: none
    s32 Offset;
};
struct ObjectId {  // of another resource: its place in the script
    s32 Value;
};
struct Flag {  // only 1 is yes
    s32 Value;
    explicit operator bool() const { return Value == 1; }
};
struct Frames {  // a length in frames of the script's clock
    static constexpr float PerSecond = 30;
    float Count;
    float Seconds() const { return Count / PerSecond; }
};
struct Unread {  // of use to authoring tools alone
    s32 Value;
};
using Real = float;
using Int = s32;
using Ease = CommonUtil::SimpleEase;

ENUM(ActorType, STAGE = 0, PLAYER_1, PLAYER_2, PLAYER_3, PLAYER_4, PLAYER_5, ENEMY_1, ENEMY_2, ENEMY_3, ENEMY_4, ENEMY_5, NUM, SP_ATK = 1,
     SP_ATK_ADD1, SP_ATK_ADD2, SP_ATK_ADD3, SP_ATK_ADD4, SP_DEF, SP_DEF_ADD1, SP_DEF_ADD2, SP_DEF_ADD3, SP_DEF_ADD4)
ENUM(AttachKind, POS = 0, ROT, SCALE, POS_ROT, POS_SCALE, ROT_SCALE, POS_ROT_SCALE, ALL = 6)
ENUM(CameraShake, SMALL_X = 0, MIDDLE_X, LARGE_X, SMALL_Y, MIDDLE_Y, LARGE_Y, SMALL_Z, MIDDLE_Z, LARGE_Z, SMALL_XY, MIDDLE_XY, LARGE_XY,
     SMALL_XYZ, MIDDLE_XYZ, LARGE_XYZ, SS_X, SS_Y, SS_Z, SS_XY, SS_XYZ, NUM)
ENUM(FixLightDirType, PLAYER = 0, ENEMY, NUM)
ENUM(SetupModelMode, DEFAULT = 0, EQUIP, NUM)
ENUM(DefaultNaviModelSettingMode, CENTER = 0, QUEST_SELECT, BATTLE_END, LEFT, NUM)
ENUM(TutorialCursorMode, LOOK = 0, PUSH, NUM)
ENUM(SpeakerNameFrame, BLUE = 0, RED, NUM)
using GlowComposite = PartialGlow::CompositeType;

// ---- The records: Param::SetPos, Param::MODEL
namespace Param {
#define RESOURCE(number, name, ...) \
    struct name {                   \
        __VA_ARGS__                 \
    };
#define COMMAND RESOURCE
#include "script/Commands.inc"
}  // namespace Param

enum class ObjectType : s32 {
    NONE = -1,
#define RESOURCE(number, name, ...) name = number,
#include "script/Commands.inc"
    MAX
};
enum class CommandType : s32 {
#define COMMAND(number, name, ...) name = number,
#include "script/Commands.inc"
    MAX
};

// ---- The same by name: for scripts in words, and for the log
struct FieldInfo {
    enum Kind { Text, Object, YesNo, Number, Whole, Member, Ignored } kind;
    const engine::EnumInfo* members;  // of a Member
    std::string name;
};
struct RecordInfo {
    int number;
    std::string_view name;
    std::vector<FieldInfo> fields;
};
const std::vector<RecordInfo>& Resources();  // by number
const std::vector<RecordInfo>& Commands();

}  // namespace CommandScript

// How the stored form is built. Places count from the start of the file, except in chains (from the record itself) and of texts.
namespace CommandScriptDef {

struct Head {
    s32 ResNum, ResOffset, FuncNum, FuncOffset, CommandSize, CommandOffset, StringNum, StringOffset;
};
struct ResourceHead {  // its parameters follow
    s32 ResType, NextOffset;
};
struct CommandHead {  // its parameters follow
    s32 KeyFrame, ObjId, CommandType, NextOffset, StrOffset;
};
struct Function {
    s32 CommandNum, CommandOffset;
    char FuncName[24];  // ends with a zero
};

}  // namespace CommandScriptDef
