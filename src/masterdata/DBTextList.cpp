#include "masterdata/DBTextList.h"

#include "engine/Log.h"
#include "engine/TextTable.h"
#include "engine/World.h"

namespace DB {
namespace {

std::map<std::string, Table<DBText>> s_Read;  // by their texts: an archive brings its files anew each time
const engine::ResetHook s_Reset([] { s_Read.clear(); });

Table<DBText> Read(const engine::BinaryAsset& file) {
    std::vector<DBText> rows;
    std::vector<std::string> errors;
    engine::ReadTable(file.Bytes, file.Path, rows, errors);
    for (auto& error : errors) Log::Error(error);
    return rows;
}

}  // namespace

const Table<DBText>& DBTextList::DataList() const {
    if (m_DataList.IsNone() && m_File) {
        auto [known, isNew] = s_Read.try_emplace(m_File->Bytes);
        if (isNew) known->second = Read(*m_File);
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
