// A row that shows a record, and later perhaps another one. The terminal knows a thing again by the record, not by the row:
// lists make their rows anew after each sort.
//
//     class UIScrollListCell : public UIOutGameBase, public engine::RecordRow { std::string ShownRecord() const override; };
#pragma once
#include <string>

namespace engine {

class RecordRow {
public:
    virtual ~RecordRow() = default;
    virtual std::string ShownRecord() const = 0;  // empty: it is no row of a list now
};

}  // namespace engine
