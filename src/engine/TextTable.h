// Tables of plain records as text, one list a file: master data that anybody can read and change.
//
//     # The first line that is no remark names the fields, in any order. A tab stands between two cells.
//     m_Id	m_Name	m_Slots
//     101	Plains	1|0|5
//
// engine/ValueType.h tells how a value is written. An empty cell leaves a number at its default, and so does a
// field that the table lacks. Lines of blank cells are skipped.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/Record.h"

namespace engine {

class TableReader {
public:
    // The text must outlive the reader. `file` is what the errors call it: "file:line: what is wrong".
    TableReader(std::string_view text, std::string_view file, const RecordInfo& record, std::vector<std::string>& errors);
    bool NextRow();
    bool ReadRow(void* record);  // false: there was a mistake in it
    bool HasErrors() const { return m_HasErrors; }

private:
    void Report(const std::string& what);
    std::string_view m_Rest, m_Line, m_File;
    std::vector<std::string>& m_Errors;
    std::vector<const RecordField*> m_Columns;  // none for one that is not understood
    int m_LineNumber = 0;
    bool m_HasErrors = false;
};

// Adds the rows of a table. What is wrong is reported, and its row left out; false when there was any of it.
template <DescribedRecord T>
bool ReadTable(std::string_view text, std::string_view file, std::vector<T>& rows, std::vector<std::string>& errors) {
    TableReader table(text, file, RecordOf<T>(), errors);
    while (table.NextRow())
        if (!table.ReadRow(&rows.emplace_back())) rows.pop_back();
    return !table.HasErrors();
}

std::string FormatTableHead(const RecordInfo& record);
void FormatTableRow(const RecordInfo& record, const void* row, std::string& out);

template <DescribedRecord T>
std::string WriteTable(const std::vector<T>& rows) {
    std::string text = FormatTableHead(RecordOf<T>());
    for (auto& row : rows) FormatTableRow(RecordOf<T>(), &row, text);
    return text;
}

}  // namespace engine
