#include "masterdata/DBTextList.h"

#include "engine/Log.h"
#include "engine/Resources.h"
#include "engine/TextTable.h"
#include "engine/World.h"

namespace DB {
namespace {

std::map<std::string, Table<DBText>> s_Read;
const engine::ResetHook s_Reset([] { s_Read.clear(); });

Table<DBText> Read(const std::string& path) {
    auto file = engine::Resources::Load<engine::BinaryAsset>(path);
    if (!file) {
        Log::Error("no text list at ", path);
        return {};
    }
    std::vector<DBText> rows;
    std::vector<std::string> errors;
    engine::ReadTable(file->Bytes, path, rows, errors);
    for (auto& error : errors) Log::Error(error);
    return rows;
}

}  // namespace

const Table<DBText>& DBTextList::DataList() const {
    if (m_DataList.IsNone() && !m_Path.empty()) {
        auto [known, isNew] = s_Read.try_emplace(m_Path);
        if (isNew) known->second = Read(m_Path);
        m_DataList = known->second;
    }
    return m_DataList;
}

Text DBTextList::GetCurrentLanguageText(int index) const {
    auto row = GetDBText(index);
    return row ? Text(FillMessageTags(row->m_Japanese)) : nullptr;
}

Text DBTextList::GetCurrentLanguagePageText(int pageIndex, int limitLine) const {
    Text text;
    int count = 0;
    for (auto row : DataList()) {
        if (row->m_PageIndex != pageIndex) {
            if (count) break;  // the same number further down is never shown
            continue;
        }
        if (count == limitLine) {
            Log::Error("行数が ", limitLine, " を超えています。\n", text.Value());
            break;
        }
        std::string line = FillMessageTags(row->m_Japanese);
        text = count++ ? Str(text.Value(), '\n', line) : line;
    }
    return text;
}

Text DBTextList::GetPageVoiceToneName(int pageIndex) const {
    for (auto row : DataList())
        if (row->m_PageIndex == pageIndex && !row->m_Voice.empty() && row->m_Voice != "0") return row->m_Voice;
    return nullptr;
}

}  // namespace DB
