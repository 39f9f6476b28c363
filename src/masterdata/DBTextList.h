// Messages in rows and pages: the texts of a story scene, the tips of the loading screen. A template names
// the file of the list that it shows.
#pragma once
#include <string>

#include "engine/Assets.h"
#include "engine/Fields.h"
#include "masterdata/Table.h"

namespace DB {

struct DBText {
    s32 m_PageIndex = 0;     // the rows of a page stand next to each other
    std::string m_Japanese;  // shown, with its tags filled in
    std::string m_English, m_Chinese;
    std::string m_Voice;  // tone name; empty or "0" for none
    FIELDS(m_PageIndex, m_Japanese, m_English, m_Chinese, m_Voice)
};

class DBTextList {
public:
    DBTextList() = default;
    explicit DBTextList(Table<DBText> rows) : m_DataList(std::move(rows)) {}

    const Table<DBText>& DataList() const;  // read on first use
    Row<DBText> GetDBText(int index) const { return DataList().At(index); }

    // None when there is no such row or page.
    Text GetCurrentLanguageText(int index) const;
    Text GetCurrentLanguagePageText(int pageIndex, int limitLine) const;  // a longer page is logged and cut
    Text GetPageVoiceToneName(int pageIndex) const;

    std::shared_ptr<engine::BinaryAsset> m_File;
    FIELDS(m_File)

private:
    mutable Table<DBText> m_DataList;
};

// Fills in "[LF]", "[USERNAME]" and "[TUTORIAL_MARKET_CHARA]".
std::string FillMessageTags(std::string_view text);

}  // namespace DB
