// How a table gets in: each names its file once, in the source file of its look-ups.
//
//     static const LoadedTable<DBItem> s_Items("DBItemList");
//     static const LoadedTable<DBTower> s_Towers("DBTowerList", TableGroup::Tower);  // when a screen first needs it
//
// The file lies in masterdata/ (see docs/masterdata.md); more rows may stand in NAME_2, NAME_3 and so on.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/TextTable.h"
#include "masterdata/GameDataMgr.h"

enum class TableGroup { Main, Diorama, Tower, Arena };

class TableSource {
public:
    struct File {
        std::string name;  // for reports
        std::string_view text;
    };
    static const std::vector<const TableSource*>& All();

    virtual void Unload(GameDataMgr& data) const = 0;
    virtual bool Read(GameDataMgr& data, const std::vector<File>& files) const = 0;  // false: nothing of it can be used

    const std::string Path;
    const TableGroup Group;

protected:
    TableSource(const std::string& name, TableGroup group);
    ~TableSource() = default;
    static bool IsUsable(size_t rows, const std::vector<std::string>& errors);  // which it logs
};

template <class T>
class LoadedTable final : public TableSource {
public:
    explicit LoadedTable(const std::string& name, TableGroup group = TableGroup::Main) : TableSource(name, group) {}

    void Unload(GameDataMgr& data) const override { data.SetTable<T>({}); }
    bool Read(GameDataMgr& data, const std::vector<File>& files) const override {
        std::vector<T> rows;
        std::vector<std::string> errors;  // each costs the row it is in
        for (auto& file : files) engine::ReadTable(file.text, file.name, rows, errors);
        if (!IsUsable(rows.size(), errors)) return false;
        if constexpr (requires { RemoveDuplicates(rows); }) RemoveDuplicates(rows);
        if constexpr (requires { ReportIdleRows(rows, Path); }) ReportIdleRows(rows, Path + ".tsv");
        data.SetTable<T>(std::move(rows));
        return true;
    }
};
