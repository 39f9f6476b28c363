// On the root of every model: remembers how it was made, so that scripts, the diorama and the battle can change its parts,
// materials and colours and put it back. A material is meant by a piece of its name; an empty piece means all.
#pragma once
#include <vector>

#include "core/CommonUtil.h"
#include "engine/Scene3D.h"
#include "units/NodeSettingList.h"

namespace ModelSetup {

namespace Yuremono {
class YureManager;
}

class ModelBaseSetup : public engine::Component {
    COMPONENT(ModelBaseSetup, engine::Component)
    MEMBER_ENUM(Mode, Initial = 0, Default, Equip, AllOn, Num)
    using MaterialRef = std::shared_ptr<engine::Material>;
    static constexpr char DEFAULT_COLOR_NAME[] = "_Color";

    float FieldScale() const { return m_FieldScale; }  // in battle and diorama
    const engine::Vector3& InitialScale() const { return m_InitialScale; }

    void SetMode(Mode mode);
    void SetInitialVisibility() { m_InitialNodeSettingList.ResetVisible(); }
    void ResetAll();
    void ResetNode();
    void ResetMaterial();
    void ResetYuremono();
    void SetYuremonoEnable(bool enable);

    // A component of the colour below 0 keeps its value.
    void SetMaterialColor(const engine::Color& col, const std::string& name, float changeTime, CommonUtil::SimpleEase easeMode,
                          const std::string& colorName = DEFAULT_COLOR_NAME);
    void ChangeMaterial(const std::string& dstName, const std::string& srcName);
    void ChangeOtherMaterial(const std::string& dstName, const MaterialRef& src, bool useOldTex);
    MaterialRef FindMaterial(const std::string& matName) const;
    void SetShaderParam(const std::string& targetMatName, const std::string& paramName, float value);
    float GetShaderParam(const std::string& targetMatName, const std::string& paramName) const;

    void OnCreate() override;
    void OnFrame() override;

    struct Param {
        List<engine::Ref<engine::SceneObject>> m_HideTarget;
        FIELDS(m_HideTarget)
    };
    Param m_Default, m_Equip;  // what each mode hides
    std::vector<MaterialRef> m_SubMaterial;
    float m_FieldScale = 1;

private:
    struct SimpleColorAnim {
        MaterialRef m_TargetMaterial;
        std::string m_ColorName;
        engine::Color m_ColorSrc, m_ColorDst;
        float m_TimeCur, m_TimeLen;
        CommonUtil::SimpleEase m_EaseMode;
    };
    struct MaterialSetting {
        engine::Ref<engine::Renderer> m_Renderer;
        std::vector<MaterialRef> m_InitialMaterials;
    };
    static bool IsMeant(const MaterialRef& material, const std::string& name);
    template <class F>
    bool ForEachMaterial(const std::string& name, const F& f);  // true when there was one
    void Replace(const std::string& dstName, const std::function<MaterialRef(const MaterialRef&)>& with);

    engine::Vector3 m_InitialScale{1, 1, 1};
    NodeSettingList m_InitialNodeSettingList;
    std::vector<engine::Ref<Yuremono::YureManager>> m_YuremonoList;
    std::vector<MaterialSetting> m_InitialMaterialSettingList;
    std::vector<SimpleColorAnim> m_SimpleColorAnim;
    bool m_IsMaterialChanged = false;
};

}  // namespace ModelSetup
