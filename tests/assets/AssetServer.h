// A packed content folder that stands in for the asset server, and the boot's way to it.
#pragma once
#include <filesystem>
#include <string>

#include "TestKeys.h"
#include "TestWorld.h"
#include "assets/AssetBundleManager.h"
#include "assets/PackAssets.h"
#include "assets/ServerSetting.h"
#include "engine/Device.h"
#include "engine/File.h"

class AssetServer {
public:
    using Manager = AssetBundles::Manager::AssetBundleManager;

    AssetServer() : Folder(engine::Device::DataFolder() + "/server") { AssetBundles::Manager::ServerSetting::Domain("file://" + Folder); }

    // A file of the content folder; Pack makes the archives of all.
    void Put(const std::string& file, const std::string& text) {
        std::string path = m_Content + "/" + file;
        engine::MakeFolders(path.substr(0, path.rfind('/')));
        ASSERT_TRUE(engine::WriteFile(path, text));
    }
    void PutFolder(const std::string& folder) { std::filesystem::copy(folder, m_Content, std::filesystem::copy_options::recursive); }
    void Pack() { AssetBundles::Manager::PackAssets(m_Content, Folder); }
    std::string FileOf(const std::string& path) const { return Folder + "/" + Manager::GetEncryptedPath(path, true); }

    // Lets frames pass until the routine or load has ended; false when it doesn't.
    static bool Finish(engine::Routine r) {
        for (int i = 0; i < 2000 && r.Step(); ++i) Frames(1);
        return r.IsDone();
    }
    static engine::Routine Wait(std::shared_ptr<engine::Operation> load) { co_await load; }
    static bool Boot() {
        Finish(Manager::DownloadCRC());
        return Manager::IsDownloadedCRC() && Finish(Wait(Manager::Initialize())) && Manager::IsInitialized();
    }

    const std::string Folder;

private:
    TestKeys m_Keys;
    const std::string m_Content = engine::Device::DataFolder() + "/content";
};
