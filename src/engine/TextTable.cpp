#include "engine/TextTable.h"

#include <algorithm>
#include <functional>

#include "engine/TextUtil.h"

namespace engine {
namespace {

// What stands before the next separator, which is taken too.
std::string_view Take(std::string_view& rest, char separator) {
    size_t end = rest.find(separator);
    auto taken = rest.substr(0, end);
    rest.remove_prefix(end == rest.npos ? rest.size() : end + 1);
    return taken;
}

// An array has room for what it holds, whatever the text says.
std::string Room(const RecordField& field, const void* record, std::string_view cell) {
    std::string held;
    field.type->Format(field.In(record), held);
    auto most = std::ranges::count(held, '|') + 1;
    return std::ranges::count(cell, '|') + 1 > most ? " (at most " + std::to_string(most) + ")" : "";
}

}  // namespace

TableReader::TableReader(std::string_view text, std::string_view file, const RecordInfo& record, std::vector<std::string>& errors)
    : m_Rest(text), m_File(file), m_Errors(errors) {
    if (m_Rest.starts_with("\xEF\xBB\xBF")) m_Rest.remove_prefix(3);  // some editors mark UTF-8 so
    if (!NextRow()) {
        Report("no line names the fields");
        return;
    }
    for (auto& name : Split(m_Line, '\t')) {
        auto* field = record.Find(Trim(name));
        if (!field && !IsBlank(name)) Report(name + ": no such field");
        if (field && std::find(m_Columns.begin(), m_Columns.end(), field) != m_Columns.end()) {
            Report(name + ": named twice");
            field = nullptr;
        }
        m_Columns.push_back(field);
    }
    if (std::ranges::none_of(m_Columns, std::identity())) m_Rest = {};  // no table of this record at all
}

bool TableReader::NextRow() {
    while (!m_Rest.empty()) {
        m_Line = Take(m_Rest, '\n');
        ++m_LineNumber;
        if (m_Line.ends_with('\r')) m_Line.remove_suffix(1);
        if (!m_Line.starts_with('#') && m_Line.find_first_not_of("\t ") != m_Line.npos) return true;
    }
    return false;
}

bool TableReader::ReadRow(void* record) {
    bool ok = true;
    auto fail = [&](const std::string& what) {
        Report(what);
        ok = false;
    };
    for (auto* field : m_Columns) {
        if (m_Line.empty()) break;
        auto cell = Take(m_Line, '\t');
        if (field && !field->type->Parse(field->In(record), cell) && !cell.empty())
            fail(field->name + ": not understood: " + std::string(cell) + Room(*field, record, cell));
    }
    if (!IsBlank(m_Line)) fail("more cells than fields");
    return ok;
}

void TableReader::Report(const std::string& what) {
    m_HasErrors = true;
    m_Errors.push_back(std::string(m_File) + ":" + std::to_string(m_LineNumber) + ": " + what);
}

std::string FormatTableHead(const RecordInfo& record) {
    std::string head;
    for (auto& field : record.fields) head += (head.empty() ? "" : "\t") + field.name;
    return head + "\n";
}

void FormatTableRow(const RecordInfo& record, const void* row, std::string& out) {
    size_t start = out.size();
    for (auto& field : record.fields) {
        if (&field != record.fields.data()) out += '\t';
        field.type->Format(field.In(row), out);
    }
    // Neither a remark nor a blank line.
    if (out[start] == '#') out.insert(start, "\\");
    else if (out.find_first_not_of("\t ", start) == out.npos) out.insert(start, "\\e");
    out += '\n';
}

}  // namespace engine
