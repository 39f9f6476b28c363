// A sprite that other objects of the script show.
#pragma once
#include "script/ICommandScriptObjBase.h"
#include "ui/widgets/SpriteMgr.h"

namespace CommandScript {

class CommandScriptSpriteObj : public ICommandScriptObjBase {
public:
    CommandScriptSpriteObj(std::string path, std::shared_ptr<engine::Sprite> sprite)
        : m_Path(std::move(path)), m_Sprite(std::move(sprite)) {}
    const std::shared_ptr<engine::Sprite>& Sprite() const { return m_Sprite; }
    void OnDestroy() override {
        if (UICommon::SpriteMgr::Exists()) UICommon::SpriteMgr::I()->Unload(m_Path);
    }

private:
    std::string m_Path;
    std::shared_ptr<engine::Sprite> m_Sprite;
};

}  // namespace CommandScript
