// The picture book's copy for the time after the service.
#pragma once
#include "player/localsave/LocalSave.h"

namespace webif::chara::book_status_list {
struct Response;
}

class LocalLibrary {
public:
    explicit LocalLibrary(LocalSave& save = *LocalSave::I()) : m_Save(save) { save.LoadOnce(LocalSave::Section::LocalLibrary); }
    bool Save(const webif::chara::book_status_list::Response& src);  // an answer without a list changes nothing
    Shared<webif::chara::book_status_list::Response> Load() const;

private:
    LocalSave& m_Save;
};
