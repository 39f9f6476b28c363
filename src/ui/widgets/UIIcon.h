// Images whose sprite is loaded by and by: of items, blank eggs and skill seeds, and the portraits of kaiju.
//
//     icon->Init(item, isSmall);
//     portrait->Init(charaParamId, UIKaijuIcon::ICON_SIDE::LEFT);
//
// Until the sprite has come, and when there is none, the one that the template gave the image shows. An icon holds its
// sprite in the cache for as long as it shows it.
#pragma once
#include "engine/Graphics.h"

namespace DB {
struct DBBlankEgg;
struct DBCharaParam;
struct DBItem;
struct DBSkillSeed;
}  // namespace DB

namespace UICommon {

// Loads one sprite, and gives it back to the cache when it loads another one or goes.
class IconLoaderBase : public engine::Object {
public:
    using SpriteRef = std::shared_ptr<engine::Sprite>;
    ~IconLoaderBase() override { GiveBack(); }
    engine::Routine Load(std::string path, std::string whenMissing);  // "" and "0" name none
    Prop<SpriteRef> Result;

private:
    void GiveBack();
    std::string m_Path;
};

class UIIconBase : public engine::Component {
    COMPONENT(UIIconBase, engine::Component)
    using SpriteRef = IconLoaderBase::SpriteRef;

    void Load(const std::string& path, const std::string& whenMissing);  // whenMissing: what the log says before the path
    void SetDefaultSprite();
    void OnDestroy() override;

protected:
    void Start(const std::shared_ptr<IconLoaderBase>& loader, engine::Routine load);
    void Show(const SpriteRef& sprite);

private:
    bool HasImage();  // looks for it, and remembers its sprite, on first need
    void CancelLoad();
    engine::Routine IconLoad(std::shared_ptr<IconLoaderBase> loader, engine::Routine load);
    engine::Ref<engine::Image> m_Icon;
    SpriteRef m_DefaultSprite;
    engine::Ref<engine::SceneObject> m_ref_LoadObj;  // runs the pending load
    std::shared_ptr<IconLoaderBase> m_Loader;        // of the sprite that shows or will
};

class UIIcon : public UIIconBase {
    COMPONENT(UIIcon, UIIconBase)
    struct IconData {
        IconData(const std::string& path, bool = false) : m_IconPath(path) {}
        IconData(Row<DB::DBItem> item, bool isSmall = false);
        IconData(Row<DB::DBBlankEgg> blankEgg, bool = false);
        IconData(Row<DB::DBSkillSeed> seed, bool = false);
        std::string m_IconPath;  // empty when there is no record
        std::string m_Name;      // of what it shows
    };
    // Of a path, an item, a blank egg or a skill seed. Only items have a small picture.
    template <class Source>
    void Init(const Source& source, bool isSmall = false) {
        Init(IconData(source, isSmall));
    }
    void Init(const IconData& icon);
};

class IconComLoader : public IconLoaderBase {
public:
    engine::Routine Load(const UIIcon::IconData& icon);
};

class UIKaijuIcon : public UIIconBase {
    COMPONENT(UIKaijuIcon, UIIconBase)
    MEMBER_ENUM(ICON_SIDE, LEFT = 0, RIGHT, UNKOWN)  // the way that the portrait faces

    class IconLoader : public IconLoaderBase {
    public:
        engine::Routine Load(u64 charaParamId, ICON_SIDE iconSide);
        engine::Routine Load(Row<DB::DBCharaParam> chara, ICON_SIDE iconSide);  // none: a portrait for all
    };
    void Init(u64 chara_param_id, ICON_SIDE icon_side);
    void Init(const std::string& path);  // a built-in sprite, at once
    void Init(const SpriteRef& sprite) { Show(sprite); }
};

}  // namespace UICommon
