#include "core/ByName.h"
#include "core/SoundMgr.h"
#include "core/SystemSE.h"
#include "diorama/edit/DioramaEditMain.h"
#include "engine/Clock.h"
#include "engine/Device.h"
#include "engine/File.h"
#include "engine/Native.h"
#include "net/GameNetworkMgr.h"
#include "net/api/DioramaApi.h"
#include "outgame/Busy.h"
#include "player/UserParam.h"
#include "player/localsave/LocalDiorama.h"
#include "system/SystemScreen.h"
#include "ui/dialogs/Ask.h"

using engine::Device;
using engine::Light;
using engine::Native;
using engine::Time;
using Sound::SoundMgr;
using UICommon::Tell;

namespace {

Shared<User::UserDioramaData::ArrangementData> ToRecord(const DioramaEditObjectBase& part) {
    using Diorama::Store;
    if (!part.m_Obj && part.m_Saved) return part.m_Saved;
    auto record = Shared<User::UserDioramaData::ArrangementData>::Make();
    record->m_DioramaItemId = part.ItemId();
    record->m_PoseDioramaItemId = part.m_PoseId;
    if (!part.m_Obj) return record;
    auto& place = part.m_Obj->Place();
    auto pos = place.Position();
    auto rotation = place.Rotation();
    record->m_CoodinateX = Store(pos.x);
    record->m_CoodinateY = Store(pos.y);
    record->m_CoodinateZ = Store(pos.z);
    record->m_RotationX = Store(rotation.x);
    record->m_RotationY = Store(rotation.y);
    record->m_RotationZ = Store(rotation.z);
    record->m_RotationW = Store(rotation.w);
    record->m_NeckRotationW = Store(1);
    record->m_Scale = Store(place.LocalScale().x);
    auto light = part.m_Item->m_Type == DioramaItemType::PointLight ? part.m_Obj->GetBelow<Light>(true) : nullptr;
    if (!light) return record;
    record->m_NeckRotationX = Diorama::EncodeColorParam(light->LightColor);
    record->m_NeckRotationY = Diorama::StoreSlider(light->Range);
    record->m_NeckRotationZ = Diorama::StoreSlider(light->Intensity);
    record->m_NeckRotationW = 0;
    return record;
}

}  // namespace

DioramaEditMain::SaveData DioramaEditMain::CreateAllocationData() const {
    auto data = SaveData::Make();
    auto& records = data->m_ArrangementDataList = List<Arrangement>::Empty();
    for (auto& part : Parts(true))
        if (part->ItemId() != 0) records.push_back(ToRecord(*part));
    // The first stage counts. One among the unknown goes before the editor's stand-in, but not before what the player chose.
    records.insert(m_IsStageChosen ? records.end() : records.begin(), m_UnknownList.begin(), m_UnknownList.end());
    return data;
}

DioramaEditMain::SaveData DioramaEditMain::CreateSaveData(bool isAllocation, int camera) {
    StoreCamera();
    auto data = CreateAllocationData();
    auto& records = data->m_ArrangementDataList;
    auto& current = User::UserParam::I()->UserDioramaData();
    data->m_DioramaSaveNo = current->m_DioramaSaveNo;
    data->m_DioramaName = current->m_DioramaName;

    // A camera of a diorama that was never saved: it needs a stage at least, though not the one that stands there for now.
    bool isStageOnly = m_LastSaveData && m_LastSaveData->m_ArrangementDataList.empty() && camera >= 0;
    if (isStageOnly) {
        std::erase_if(records, [baseId = data->GetBaseId()](auto& record) { return record->m_DioramaItemId != baseId; });
        if (u64 own = User::UserParam::I()->GetDefaultBaseid(); own != 0 && !records.empty()) records[0]->m_DioramaItemId = own;
        isAllocation = true;
    } else if (!isAllocation) {
        records = m_LastSaveData->m_ArrangementDataList;
    }

    for (size_t i = 0; i < m_CameraSaveDataList.size(); ++i) {
        bool isNew = camera == ALL_CAMERAS || (isAllocation && i == 0) || static_cast<int>(i) == camera + 1;
        // A copy: the cameras go on, and what was saved stays.
        auto record =
            Shared<Diorama::CameraData>::Make(isNew || !m_LastSaveData ? *m_CameraSaveDataList[i] : *m_LastSaveData->m_CameraDataList[i]);
        // The diorama opens with the first one and its effects. The others take those over when they are entered.
        if (isNew && i == 0) Diorama::UpdatePostEffectByCamera(*CurrentSlot(), *record);
        record->m_CameraNo = i + 1;
        data->m_CameraDataList.push_back(record);
    }
    return data;
}

engine::Routine DioramaEditMain::SaveWindow() {
    using enum DioramaEditButton;
    Flag saving(m_IsSaving);
    ShowControls();
    auto button = NONE;
    while (button < SAVE_ALL) {
        co_await engine::NextFrame();
        button = SystemScreen::I()->IsBackKeyWithoutTutorial() ? SAVE_CANCEL : m_UIEdit->Ctrl()->ClickBtn<DioramaEditButton>();
    }
    PlaySE(button == SAVE_CANCEL ? SYSTEM_SE::CANCEL : SYSTEM_SE::SELECT);
    if (button != SAVE_CANCEL) co_await Seq_SaveExec(static_cast<SAVE_MODE>(Idx(button) - Idx(SAVE_ALL)));
}

engine::Routine DioramaEditMain::Seq_SaveExec(SAVE_MODE mode) {
    static constexpr ByName<SAVE_MODE, const char*> whatIsSaved = {
        {SAVE_MODE::ALL, "配置モードの情報と、撮影モードの\nすべてのカメラ情報が上書きセーブされます。"},
        {SAVE_MODE::ONLY_ALLOCATION, "配置モードの情報のみ上書きセーブされます。\n撮影モードのカメラ情報はセーブされません。"},
        {SAVE_MODE::ONLY_CURRENT_CAMERA,
         "選択中のカメラ情報のみ上書きセーブされます。\n選択していないカメラの情報、\n配置モードの情報はセーブされません。"}};
    if (!co_await UICommon::Ask(m_CanvasCtrl, {Str(whatIsSaved[mode], "\n\nセーブしますか？")})) co_return;
    OutGame::Busy busy(m_CanvasCtrl);
    bool isCamera = mode == SAVE_MODE::ONLY_CURRENT_CAMERA;
    auto data = CreateSaveData(!isCamera, isCamera ? m_CurCameraModeCameraIndex : mode == SAVE_MODE::ALL ? ALL_CAMERAS : NO_CAMERA);
    auto* net = GameNetworkMgr::I();
    net->Diorama()->RequestDioramaSave(data->m_DioramaSaveNo, data);
    if (!co_await net->WaitReply()) {
        if (!net->IsApiError()) co_return;
        net->ApiErrorProcessed(true);
        busy.End();
        co_await Tell(m_CanvasCtrl, "セーブできませんでした。");
        co_return;
    }
    if (LocalDiorama::FollowsServer()) LocalDiorama().Save(data->m_DioramaSaveNo, *data);
    m_LastSaveData = data;
    busy.End();
    co_await Tell(m_CanvasCtrl, "セーブしました");
}

// ---- Photos --------------------------------------------------------------------------------------

static constexpr char NoPicture[] = "※文字だけの画面なので、写真には何も写っていません。";

engine::Routine DioramaEditMain::Seq_Screenshot() {
    constexpr s64 megabyte = 1024 * 1024;
    Still still(*this);
    SoundMgr::I()->PlaySE("diorama_camera");
    double start = Time::UnscaledNow();
    co_await engine::NextFrame();
    auto name = "pexom_" + Time::DeviceNow().Format("yyyyMMddHHmmss") + ".png";
    co_await engine::EndOfFrame();
    auto png = Device::CaptureScreenPng();
    s64 size = std::max<s64>(1, static_cast<s64>(png.size()) / megabyte);
    if (co_await IsStorageAllowed()) {
        auto folder = Native::Call<std::string>("android.os.Environment", "getExternalStoragePublicDirectory", std::string("DCIM"));
        auto free = Native::Call<s64>("ZelkDevice", "storageAvailableMb_", folder);
        if (free < size) {
            co_await Tell(m_CanvasCtrl, Str("ストレージの空き容量が足りません。\n\nデータサイズ：", size, "MB\n空き容量：", free, "MB"));
        } else {
            auto path = folder + "/Screenshots/" + name;
            engine::MakeFolders(folder + "/Screenshots");
            bool isWritten = engine::WriteFile(path, png);
            if (isWritten) Native::Call("android.media.MediaScannerConnection", "scanFile", path);
            else Log::Error("screenshot not written:", path);
            co_await Tell(m_CanvasCtrl,
                          isWritten ? Str("写真を保存しました。\n\n", path, "\n\n", NoPicture) : "写真を保存できませんでした。\n\n" + path);
        }
    }
    while (Time::UnscaledNow() < start + 1.1) co_await engine::NextFrame();
}

engine::Wait<bool> DioramaEditMain::IsStorageAllowed() {
    if (Device::Platform() == engine::PlatformKind::IPhone) co_return false;
    const std::string activity = "android.app.Activity", permission = "android.permission.WRITE_EXTERNAL_STORAGE";
    auto isGranted = [&] { return Native::Call<s64>(activity, "checkSelfPermission", permission) == 0; };
    // Before version 23 it was given with the installation.
    if (Native::Call<s64>("android.os.Build$VERSION", "SDK_INT") < 23 || isGranted()) co_return true;
    Native::Call(activity, "requestPermissions", permission);
    for (double until = Time::UnscaledNow() + 1.5; !isGranted() && Time::UnscaledNow() < until;) co_await engine::NextFrame();
    if (isGranted()) co_return true;

    std::string message =
        "スクリーンショットを保存できません。\n\nスクリーンショットを保存するには、\n端末上の写真、メディア、ファイルへの\nアクセスの許可が"
        "必要です。";
    if (!Native::Call<bool>(activity, "shouldShowRequestPermissionRationale", permission))
        message += "\n\n端末の「アプリ情報」の設定ページで設定を変更してください。";
    co_await Tell(m_CanvasCtrl, message);
    co_return false;
}
