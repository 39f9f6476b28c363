#include "script/ScriptText.h"

#include <bit>
#include <map>

#include "engine/Convert.h"
#include "engine/ShiftJis.h"
#include "engine/TextUtil.h"
#include "script/Records.h"

using namespace CommandScriptDef;

namespace CommandScript {
namespace {

struct Mistake : std::runtime_error {
    using std::runtime_error::runtime_error;
};

template <class T>
void Append(std::string& to, const T& record) {
    to.append(reinterpret_cast<const char*>(&record), sizeof(record));
}

class Reader {
public:
    Reader(const std::string& file, std::vector<std::string>& errors) : m_File(file), m_Errors(errors) {}

    void Read(std::string_view text) {
        for (auto& line : engine::Split(text, '\n')) {
            ++m_LineNumber;
            m_Line = engine::Trim(line);
            if (m_Line.empty() || m_Line[0] == '#') continue;
            try {
                if (line[0] == ' ' || line[0] == '\t') ReadCommand();
                else ReadEntry();
            } catch (const Mistake& mistake) { m_Errors.push_back(Str(m_File, ':', m_LineNumber, ": ", mistake.what())); }
        }
    }
    WrittenScript Write() const;

private:
    struct Function {
        std::string name, commands;
        int count = 0;
    };

    // ---- The rest of the line, word by word
    std::string Word() {
        m_Line = engine::Trim(m_Line);
        if (m_Line.empty()) return {};
        bool isQuoted = m_Line[0] == '"';
        size_t end = isQuoted ? m_Line.find('"', 1) : m_Line.find_first_of(" \t");
        if (isQuoted && end == m_Line.npos) throw Mistake("a quote without an end");
        std::string word = isQuoted ? m_Line.substr(1, end - 1) : m_Line.substr(0, end);
        m_Line.erase(0, isQuoted ? end + 1 : end);
        return word;
    }
    std::string UpTo(char end) {
        size_t at = m_Line.find(end);
        if (at == m_Line.npos) throw Mistake(Str("no '", end, '\''));
        std::string word = engine::Trim(m_Line.substr(0, at));
        m_Line.erase(0, at + 1);
        return word;
    }
    template <class T>
    static T Number(const std::string& word) {
        if (auto number = ParseNumber<T>(word)) return *number;
        throw Mistake("no number: " + word);
    }

    void ReadEntry();
    void ReadCommand();
    std::string Fields(const RecordInfo& record);
    s32 Field(const FieldInfo& field, const std::string& word);
    s32 TextOffset(const std::string& text);
    s32 ObjectOf(const std::string& name) const;
    void End(const RecordInfo& record) {
        if (!engine::IsBlank(m_Line)) throw Mistake(Str("too much for ", record.name, ": ", engine::Trim(m_Line)));
    }

    const std::string& m_File;
    std::vector<std::string>& m_Errors;
    std::string m_Line;
    int m_LineNumber = 0;
    std::map<std::string, s32> m_Objects, m_TextOffsets;
    std::string m_Resources, m_Texts;
    std::vector<Function> m_Functions;
    bool m_IsFunctionRefused = false;  // its commands are passed over
    std::vector<DB::DBText> m_Pages;
    std::optional<int> m_EndFrame;
};

const RecordInfo& Find(const std::vector<RecordInfo>& records, const std::string& name) {
    for (auto& record : records)
        if (record.name == name) return record;
    throw Mistake("there is no " + name);
}

void Reader::ReadEntry() {
    std::string kind = Word();
    if (kind == "object") {
        std::string name = UpTo(':');
        if (name.empty() || m_Objects.contains(name)) throw Mistake("a second object " + name);
        auto& record = Find(Resources(), Word());
        std::string fields = Fields(record);
        End(record);
        m_Objects.emplace(name, static_cast<s32>(m_Objects.size()));
        Append(m_Resources, ResourceHead{record.number, static_cast<s32>(sizeof(ResourceHead) + fields.size())});
        m_Resources += fields;
    } else if (kind == "page") {
        DB::DBText row;
        row.m_PageIndex = Number<int>(UpTo(':'));
        auto parts = engine::Split(m_Line, '|');
        row.m_Japanese = engine::Trim(parts[0]);
        if (parts.size() > 1) row.m_Voice = engine::Trim(parts[1]);
        m_Pages.push_back(std::move(row));
    } else if (kind == "end") {
        std::string frame = Word();
        m_EndFrame = frame == "never" ? -1 : Number<int>(frame);
    } else if (kind == "function") {
        std::string name = Word();
        m_IsFunctionRefused = true;
        if (name.empty() || name.size() >= sizeof(CommandScriptDef::Function::FuncName)) throw Mistake("no name for a function: " + name);
        for (auto& function : m_Functions)
            if (function.name == name) throw Mistake("a second function " + name);
        m_IsFunctionRefused = false;
        m_Functions.push_back({name, {}, 0});
    } else {
        throw Mistake("not understood: " + kind);
    }
}

void Reader::ReadCommand() {
    if (m_IsFunctionRefused) return;
    if (m_Functions.empty()) throw Mistake("a command outside a function");
    int frame = Number<int>(Word());
    s32 object = ObjectOf(Word());
    auto& record = Find(Commands(), Word());
    std::string fields = Fields(record);
    End(record);
    auto& function = m_Functions.back();
    Append(function.commands, CommandHead{frame, object, record.number, static_cast<s32>(sizeof(CommandHead) + fields.size()), -1});
    function.commands += fields;
    ++function.count;
}

std::string Reader::Fields(const RecordInfo& record) {
    std::string bytes;
    for (auto& field : record.fields) {
        std::string word;
        if (field.kind != FieldInfo::Ignored) {
            bool isLeft = !engine::IsBlank(m_Line);
            word = Word();
            if (!isLeft) throw Mistake(Str("too little for ", record.name, ' ', field.name));
        }
        Append(bytes, Field(field, word));
    }
    return bytes;
}
s32 Reader::Field(const FieldInfo& field, const std::string& word) {
    switch (field.kind) {
        case FieldInfo::Text: return word == "none" ? -1 : TextOffset(word);
        case FieldInfo::Object: return word == "none" ? -1 : ObjectOf(word);
        case FieldInfo::YesNo:
            if (word != "on" && word != "off") throw Mistake("neither on nor off: " + word);
            return word == "on";
        case FieldInfo::Number: return std::bit_cast<s32>(Number<float>(word));
        case FieldInfo::Whole: return Number<int>(word);
        case FieldInfo::Member:
            if (auto member = field.members->Parse(word)) return *member;
            throw Mistake(Str("no ", field.name, ": ", word));
        case FieldInfo::Ignored: break;
    }
    return 0;
}
s32 Reader::ObjectOf(const std::string& name) const {
    auto it = m_Objects.find(name);
    if (it == m_Objects.end()) throw Mistake("there is no object " + name);
    return it->second;
}
s32 Reader::TextOffset(const std::string& text) {
    auto [known, isNew] = m_TextOffsets.try_emplace(text, static_cast<s32>(m_Texts.size()));
    if (!isNew) return known->second;
    std::string stored = engine::ToShiftJis(text);
    if (engine::FromShiftJis(stored) != text) {
        m_TextOffsets.erase(known);
        throw Mistake("a character that scripts can't hold: " + text);
    }
    m_Texts += stored + '\0';
    return known->second;
}

WrittenScript Reader::Write() const {
    Head head{};
    head.ResNum = static_cast<s32>(m_Objects.size());
    head.ResOffset = sizeof(Head);
    head.FuncNum = static_cast<s32>(m_Functions.size());
    head.FuncOffset = head.ResOffset + static_cast<s32>(m_Resources.size());
    head.CommandOffset = head.FuncOffset + head.FuncNum * static_cast<s32>(sizeof(CommandScriptDef::Function));
    head.StringNum = static_cast<s32>(m_TextOffsets.size());
    std::string functions, commands;
    for (auto& function : m_Functions) {
        CommandScriptDef::Function record{function.count, head.CommandOffset + static_cast<s32>(commands.size()), {}};
        function.name.copy(record.FuncName, sizeof(record.FuncName) - 1);
        Append(functions, record);
        commands += function.commands;
    }
    head.CommandSize = static_cast<s32>(commands.size());
    head.StringOffset = head.CommandOffset + head.CommandSize;
    std::string bytes;
    Append(bytes, head);
    return {bytes + m_Resources + functions + commands + m_Texts, m_Pages, m_EndFrame};
}

}  // namespace

// The stored form begins with a small number, hence with a zero among its first bytes.
bool IsScriptText(std::string_view bytes) { return !bytes.empty() && bytes.substr(0, 4).find('\0') == bytes.npos; }

WrittenScript ReadScriptText(std::string_view text, const std::string& file, std::vector<std::string>& errors) {
    Reader reader(file, errors);
    reader.Read(text);
    return reader.Write();
}

}  // namespace CommandScript
