// Loads the tables, group by group. What the built-in resources lack comes from the asset archives, so that a
// running service can bring new ones.
#include "assets/PrefabLoader.h"
#include "masterdata/TableSource.h"

using engine::BinaryAsset;
using engine::Routine;

namespace {

std::vector<const TableSource*>& Sources() {
    static auto& all = *new std::vector<const TableSource*>;
    return all;
}

// The loads of one table's files: NAME, NAME_2 and so on. An archive brings all of them at once.
class TableLoad {
public:
    TableLoad(const TableSource& table, LoadObjList& batch) : m_Table(table) {
        do {
            auto& load = m_Loads.emplace_back(std::make_shared<PrefabLoader>());
            batch.AddLoadAsync(load, PathOf(m_Loads.size()));
        } while (engine::Resources::All().Has(PathOf(m_Loads.size() + 1)));
    }
    bool Read(GameDataMgr& data) const {
        std::vector<TableSource::File> files;
        for (size_t i = 0; i < m_Loads.size(); ++i)
            for (auto& file : m_Loads[i]->LoadAssets<BinaryAsset>(PathOf(i + 1)))
                files.push_back({PathOf(files.size() + 1) + ".tsv", file->Bytes});
        if (!files.empty() && m_Table.Read(data, files)) return true;
        Log::Error(files.empty() ? "Failed to load DBPack:" : "Invalid DBPack:", m_Table.Path);
        return false;
    }

private:
    std::string PathOf(size_t number) const { return number == 1 ? m_Table.Path : Str(m_Table.Path, '_', number); }
    const TableSource& m_Table;
    std::vector<std::shared_ptr<PrefabLoader>> m_Loads;
};

}  // namespace

TableSource::TableSource(const std::string& name, TableGroup group) : Path("masterdata/" + name), Group(group) {
    Sources().push_back(this);
}
const std::vector<const TableSource*>& TableSource::All() { return Sources(); }

bool TableSource::IsUsable(size_t rows, const std::vector<std::string>& errors) {
    for (auto& error : errors) Log::Error(error);
    return rows > 0 || errors.empty();
}

GameDataMgr::GameDataMgr() = default;
GameDataMgr::~GameDataMgr() = default;

// The group's flag is set only when all of its tables are there.
Routine GameDataMgr::LoadTables(TableGroup group, bool GameDataMgr::* isInitialized) {
    this->*isInitialized = false;
    LoadObjList batch;
    std::vector<TableLoad> loads;
    for (auto* table : TableSource::All()) {
        if (table->Group != group) continue;
        table->Unload(*this);
        loads.emplace_back(*table, batch);
    }
    co_await batch.WaitAsync();

    bool isComplete = true;
    for (auto& load : loads) isComplete &= load.Read(*this);
    this->*isInitialized = isComplete;
}

// Boot runs this again after a resource update: the other groups are then loaded anew when they are next needed.
Routine GameDataMgr::InitAsync() {
    m_IsInitialized_Diorama = m_IsInitialized_Tower = m_IsInitialized_Arena = false;
    co_await LoadTables(TableGroup::Main, &GameDataMgr::m_IsInitialized);
}
Routine GameDataMgr::InitAsync_Diorama() {
    if (!m_IsInitialized_Diorama) co_await LoadTables(TableGroup::Diorama, &GameDataMgr::m_IsInitialized_Diorama);
}
Routine GameDataMgr::InitAsync_Tower() {
    if (!m_IsInitialized_Tower) co_await LoadTables(TableGroup::Tower, &GameDataMgr::m_IsInitialized_Tower);
}
Routine GameDataMgr::InitAsync_Arena() {
    if (!m_IsInitialized_Arena) co_await LoadTables(TableGroup::Arena, &GameDataMgr::m_IsInitialized_Arena);
}
