// Saved dioramas and the parts they are made of. Positions, rotations, scales, angles and sliders are
// the value times 10000, colours 0xRRGGBB.
#pragma once
#include "engine/Fields.h"
#include "engine/Values.h"
#include "net/api/Record.h"

#define API_FAMILY "net/api/diorama.inc"
#include "net/api/Urls.inc"

namespace webif::diorama {

struct diorama_info_t {
    struct display_diorama_item_t {
        u64 base_diorama_item_id = 0;
        FIELDS(base_diorama_item_id)
    };
    u64 diorama_save_no = 0;
    List<Shared<display_diorama_item_t>> display_diorama_item;
    Text diorama_name;
    u64 created_date = 0, nice_count = 0;
    u32 is_locked = 0;
    FIELDS(diorama_save_no, display_diorama_item, diorama_name, created_date, nice_count, is_locked)
};

// One placed part.
struct arrangements_t {
    u64 diorama_item_id = 0;
    u64 pose_diorama_item_id = 0;  // 0: no pose
    s32 coordinate_x = 0, coordinate_y = 0, coordinate_z = 0;
    s32 rotation_x = 0, rotation_y = 0, rotation_z = 0, rotation_w = 0;
    // A point light has no neck: x is its colour, y its range, z its intensity.
    s32 neck_rotation_x = 0, neck_rotation_y = 0, neck_rotation_z = 0, neck_rotation_w = 0;
    s32 scale = 0;
    FIELDS(diorama_item_id, pose_diorama_item_id, coordinate_x, coordinate_y, coordinate_z, rotation_x, rotation_y, rotation_z, rotation_w,
           neck_rotation_x, neck_rotation_y, neck_rotation_z, neck_rotation_w, scale)
};

struct cameras_t {
    struct post_effect_param_list_t {
        s32 post_effect_param = 0;
        FIELDS(post_effect_param)
    };
    u64 camera_no = 0;                                         // 1 places parts, the others take pictures
    s32 coordinate_x = 0, coordinate_y = 0, coordinate_z = 0;  // the point that the camera looks at
    s32 rotation_x = 0, rotation_y = 0, rotation_z = 0, rotation_w = 0;
    s32 angle = 0;             // the field of view
    u64 post_effect_type = 0;  // a bit for each effect, 1 << DioramaPostEffectType
    List<Shared<post_effect_param_list_t>> post_effect_param_list;
    u32 is_locked = 0;
    FIELDS(camera_no, coordinate_x, coordinate_y, coordinate_z, rotation_x, rotation_y, rotation_z, rotation_w, angle, post_effect_type,
           post_effect_param_list, is_locked)
};

namespace home {
struct Request : common::RequestTo<URL> {};
struct result_t {
    List<Shared<diorama_info_t>> diorama_info;
    FIELDS(diorama_info)
};
struct Response : common::Data<result_t> {};
}  // namespace home

namespace item_list {
struct Request : common::RequestTo<URL> {};
struct result_t {
    struct item_list_t {
        u64 diorama_item_id = 0, item_num = 0;
        FIELDS(diorama_item_id, item_num)
    };
    List<Shared<item_list_t>> item_list;
    FIELDS(item_list)
};
struct Response : common::Data<result_t> {};
}  // namespace item_list

namespace get_detail {
struct Request : common::RequestTo<URL> {
    u64 save_data_no = 0;
    FIELDS_AFTER(common::Request, save_data_no)
};
struct result_t {
    struct diorama_details_t {
        List<Shared<diorama_info_t>> diorama_info;
        List<Shared<arrangements_t>> arrangements;
        List<Shared<cameras_t>> cameras;
        FIELDS(diorama_info, arrangements, cameras)
    };
    List<Shared<diorama_details_t>> diorama_details;
    FIELDS(diorama_details)
};
struct Response : common::Data<result_t> {};
}  // namespace get_detail

namespace save {
struct Request : common::RequestTo<URL> {
    u64 save_data_no = 0, base_diorama_item_id = 0;
    List<Shared<arrangements_t>> arrangements;
    List<Shared<cameras_t>> cameras;
    FIELDS_AFTER(common::Request, save_data_no, base_diorama_item_id, arrangements, cameras)
};
struct Response : common::Response {};
}  // namespace save

namespace copy {
struct Request : common::RequestTo<URL> {
    u64 from_save_data_no = 0, to_save_data_no = 0;
    FIELDS_AFTER(common::Request, from_save_data_no, to_save_data_no)
};
struct Response : common::Response {};
}  // namespace copy

namespace name_edit {
struct Request : common::RequestTo<URL> {
    u64 save_data_no = 0;
    Text diorama_name;
    FIELDS_AFTER(common::Request, save_data_no, diorama_name)
};
struct Response : common::Response {};
}  // namespace name_edit

namespace diorama_lock {
struct Request : common::RequestTo<URL> {
    u32 is_register = 0;
    u64 save_data_no = 0;
    FIELDS_AFTER(common::Request, is_register, save_data_no)
};
struct Response : common::Response {};
}  // namespace diorama_lock

namespace remove {
struct Request : common::RequestTo<URL> {
    u64 save_data_no = 0;
    FIELDS_AFTER(common::Request, save_data_no)
};
struct Response : common::Response {};
}  // namespace remove

}  // namespace webif::diorama
