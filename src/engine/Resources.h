// The built-in resources: what the program ships with.
#pragma once
#include <memory>
#include <string_view>
#include <vector>

#include "engine/Assets.h"
#include "engine/Content.h"
#include "engine/Routine.h"

namespace engine {

// A load that was begun: done in a later frame, with an asset or without.
class ResourceRequest : public Operation {
public:
    explicit ResourceRequest(std::vector<std::shared_ptr<Asset>> assets);
    bool IsDone() const override;
    template <class T>
    std::shared_ptr<T> GetAsset() const {  // the first that is a T
        for (auto& a : m_Assets)
            if (auto t = std::dynamic_pointer_cast<T>(a)) return t;
        return {};
    }
    const std::vector<std::shared_ptr<Asset>>& Assets() const { return m_Assets; }

private:
    std::vector<std::shared_ptr<Asset>> m_Assets;
    int m_Begun;
};

class Resources {
public:
    static void Open(const std::string& folder);  // the content folder; opened anew it forgets what was made
    static Content& All();                        // empty when none was opened

    template <class T>
    static std::shared_ptr<T> Load(std::string_view path) {
        for (auto& a : All().Get(path))
            if (auto t = std::dynamic_pointer_cast<T>(a)) return t;
        return {};
    }
    template <class T>
    static std::vector<std::shared_ptr<T>> LoadAll(std::string_view path) {
        std::vector<std::shared_ptr<T>> found;
        for (auto& a : All().Get(path))
            if (auto t = std::dynamic_pointer_cast<T>(a)) found.push_back(t);
        return found;
    }
    static std::shared_ptr<ResourceRequest> LoadAsync(std::string_view path);
};

}  // namespace engine
