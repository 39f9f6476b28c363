// Commands for named parts of an object: pictures, texts, colours, layers.
#include "core/RenderHelpers.h"
#include "engine/Graphics.h"
#include "engine/Scene3D.h"
#include "script/CommandScriptCtrl.h"
#include "script/CommandScriptRenderTargetObj.h"
#include "script/CommandScriptSpriteObj.h"

namespace CommandScript {

// Without a name the object itself.
ICommandScriptObjBase::SceneRef ICommandScriptObjBase::FindNode(TextAt name, const char* what) const {
    std::string text = GetString(name);
    if (!m_Target || text.empty()) return m_Target;
    auto node = FindAttachNode(text);
    if (!node) Log::Info("cannot found ", what, " [", text, "] in [", m_Target->Name, "]");
    return node;
}

void ICommandScriptObjBase::SetNodeVisible(const Param::SetNodeVisible& param) {
    if (!m_Target) return;
    std::string name = GetString(param.NodeName);
    auto node = m_Target->FindBelow(name);
    if (node) node->SetActive(bool(param.IsVisible));
    else Log::Info("cannot found visible node [", name, "] in [", m_Target->Name, "]");
}
void ICommandScriptObjBase::SetRenderTargetLayer(const Param::SetRenderTargetLayer& param) {
    if (m_Target) RenderTarget::SetLayer(m_Target, GetString(param.LayerName));
}

static void SetLayer(engine::SceneObject& object, int layer) {
    object.Layer = layer;
    for (auto& child : object.Children()) SetLayer(*child, layer);
}
void ICommandScriptObjBase::SetRenderTarget(const Param::SetRenderTarget& param) {
    auto* other = m_Ctrl->FindObject(param.RenderTargetObj);
    if (!m_Target || !other) return;
    auto* target = dynamic_cast<CommandScriptRenderTargetObj*>(other);
    if (target && target->Camera()) SetLayer(*m_Target, target->Camera()->Owner().Layer);
    else if (other->m_Target) Log::Info("invalid RenderTarget [", other->m_Target->Name, "]");
}

// ---- Pictures --------------------------------------------------------------------------------------

std::shared_ptr<engine::Sprite> ICommandScriptObjBase::FindSprite(ObjectId id) const {
    auto* object = m_Ctrl ? dynamic_cast<CommandScriptSpriteObj*>(m_Ctrl->FindObject(id)) : nullptr;
    return object ? object->Sprite() : nullptr;
}
void ICommandScriptObjBase::SetSprite(const Param::SetSprite& param) {
    if (!m_Target) return;
    std::string name = GetString(param.NodeName);
    auto node = FindAttachNode(name);
    if (!node) return Log::Info("cannot found sprite node name [", name, "] in [", m_Target->Name, "]");
    auto image = node->Get<engine::Image>();
    if (!image) return Log::Info("cannot found Image in sprite node [", name, "] in [", node->Name, "]");
    if (auto sprite = FindSprite(param.SpriteObj)) image->Sprite = sprite;
    else Log::Info("cannot found sprite object for [", name, "] in [", node->Name, "]");
}
void ICommandScriptObjBase::ChangeNodeRawImage(const Param::ChangeNodeRawImage& param) {
    auto node = FindNode(param.DstNodeName, "RawImage node2");
    if (!node) return;
    auto to = node->GetBelow<engine::RawImage>(true);
    if (!to) return Log::Info("cannot found RawImage node1 [", GetString(param.DstNodeName), "] in [", m_Target->Name, "]");
    auto* source = m_Ctrl->FindObject(param.SrcObj);
    if (!source) return;
    engine::Ref<engine::RawImage> from;
    if (auto* target = dynamic_cast<CommandScriptRenderTargetObj*>(source)) from = target->GetRawImage();
    else if (auto part = source->FindNode(param.SrcNodeName, "RawImage node2")) from = part->GetBelow<engine::RawImage>(true);
    if (from) to->Texture = from->Texture;
}
void ICommandScriptObjBase::SetNodeColor(const Param::SetNodeColor& param) {
    auto node = FindNode(param.NodeName, "Color node2");
    if (!node) return;
    for (auto& image : node->GetAllBelow<engine::Image>(true)) image->Color = {param.Red, param.Green, param.Blue, param.Alpha};
}

// ---- Texts -----------------------------------------------------------------------------------------

engine::Ref<engine::Label> ICommandScriptObjBase::FindText(TextAt name) const {
    if (!m_Target) return {};
    std::string text = GetString(name);
    auto node = FindAttachNode(text);
    auto label = node ? node->GetBelow<engine::Label>() : nullptr;
    if (node && !label) label = node->GetBelow<engine::Label>(true);  // written before it is shown
    if (!label) Log::Info("cannot found text node", node ? 1 : 2, " [", text, "] in [", m_Target->Name, "]");
    return label;
}
void ICommandScriptObjBase::SetNodeText(const Param::SetNodeText& param) {
    if (auto label = FindText(param.NodeName)) label->Text = CommonUtil::ReplaceLineBreak(GetString(param.Text), true);
}
void ICommandScriptObjBase::SetNodeTextFromMsgPage(const Param::SetNodeTextFromMsgPage& param) {
    auto label = FindText(param.NodeName);
    auto* texts = m_Ctrl->TextList();
    if (!label || !texts) return;
    auto text = texts->GetCurrentLanguagePageText(param.PageIdx, 3);
    if (!text.IsNone()) label->Text = text;
    else Log::Warning("<color=yellow>invalid text data page index. in [</color>", m_Target->Name, "] index[", param.PageIdx, "]");
}

}  // namespace CommandScript
