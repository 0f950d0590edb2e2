#pragma once
// Answers which objects may touch a rectangle. The plane is divided into cells of one size, and every object is filed under
// each cell that it covers. The grid grows in every direction as objects need it. The map does not own its objects:
// they must be removed before they end.

#include "base/Rect.h"
#include "core/Array.h"
#include "core/Ref.h"

#include <algorithm>
#include <span>
#include <utility>
#include <vector>

namespace lumistra {

class IBspObject;

// Columns X1 to X2 and rows Y1 to Y2 of cells, ends included.
struct BspRange {
    int X1 = 0, Y1 = 0, X2 = 0, Y2 = 0;

    bool Contains(int x, int y) const { return X1 <= x && x <= X2 && Y1 <= y && y <= Y2; }
    friend bool operator==(const BspRange&, const BspRange&) = default;
};

// An object as the map has filed it.
struct BspContents {
    Ptr<IBspObject> contents_;
    BspRange range_;
    bool check_ = false; // collected by the query at work
};

// What an object keeps, so that the map finds it again. It stays valid when the object was removed.
struct BspKey {
    Ref<BspContents> contents_;
    explicit operator bool() const { return bool(contents_); }
};

class IBspObject {
public:
    virtual ~IBspObject() = default;
    virtual RectF GetBspRect() const = 0; // empty while the object has none
    virtual BspKey GetBspKey() const = 0;
    virtual void SetBspKey(const BspKey& key) = 0;
};

using BspNode = std::vector<Ref<BspContents>>; // a cell

template <class T>
class BspMap {
public:
    // The size of a cell.
    BspMap(int width, int height) : bspWidth_(width), bspHeight_(height) {
        if (width <= 0 || height <= 0) throw ArgumentException("a cell needs a width and a height");
    }

    // Once for each object: Remove only finds the last time.
    void Add(T& object) {
        const RectF rect = object.GetBspRect();
        if (!rect) return;
        const Ref<BspContents> record = New<BspContents>(BspContents{&object, GetBspPoints(rect)});
        Expand(record->range_);
        object.SetBspKey({record});
        ForCells(record->range_, [&](int x, int y) { CellAt(x, y).push_back(record); });
        list_.push_back(&object);
    }

    // The object keeps its key. To come back it has to be added: an update would not do.
    void Remove(T& object) {
        const Ref<BspContents> record = object.GetBspKey().contents_;
        if (!record) return;
        ForCells(record->range_, [&](int x, int y) { RemoveFirst(CellAt(x, y), record); });
        RemoveFirst(list_, Ptr<T>(&object));
    }

    // For an object that has moved, or is new.
    void Update(T& object) {
        const Ref<BspContents> record = object.GetBspKey().contents_;
        if (!record) return Add(object);
        const RectF rect = object.GetBspRect();
        if (!rect) return;
        const BspRange from = record->range_, to = GetBspPoints(rect);
        if (from == to) return;
        Expand(to);
        ForCells(from, [&](int x, int y) {
            if (!to.Contains(x, y)) RemoveFirst(CellAt(x, y), record);
        });
        ForCells(to, [&](int x, int y) {
            if (!from.Contains(x, y)) CellAt(x, y).push_back(record);
        });
        record->range_ = to;
    }

    // The number of objects in the cells that the rectangle covers. They stand at the front of the list, which is good until
    // the next query; the rest of it is left over from earlier ones.
    int GetRange(float x, float y, float width, float height, std::span<const Ptr<T>>& list) {
        Collect(GetBspPoints(RectF(x, y, width, height)));
        if (bspResult_.size() < bspList_.size()) bspResult_.resize(bspList_.size());
        for (std::size_t i = 0; i < bspList_.size(); ++i) {
            bspList_[i]->check_ = false;
            bspResult_[i] = static_cast<T*>(bspList_[i]->contents_.Get());
        }
        list = bspResult_;
        return static_cast<int>(bspList_.size());
    }
    Array<Ptr<T>> GetRange(float x, float y, float width, float height) {
        std::span<const Ptr<T>> list;
        const int count = GetRange(x, y, width, height, list);
        return Array<Ptr<T>>(list.first(count));
    }

    BspRange GetBspPoints(const RectF& rect) const {
        return {CellOf(rect.X, bspWidth_), CellOf(rect.Y, bspHeight_), CellOf(rect.X + rect.Width - 1, bspWidth_),
                CellOf(rect.Y + rect.Height - 1, bspHeight_)};
    }

    // Makes room for every cell of the range.
    void Expand(const BspRange& range) {
        const int offsetX = std::max(offsetX_, -range.X1), offsetY = std::max(offsetY_, -range.Y1);
        const int columns = offsetX + std::max(Columns() - offsetX_, range.X2 + 1);
        const int rows = offsetY + std::max(Rows() - offsetY_, range.Y2 + 1);
        if (columns == Columns() && rows == Rows()) return;

        std::vector<std::vector<BspNode>> nodes(rows);
        for (std::vector<BspNode>& row : nodes) row.resize(columns);
        const int addedLeft = offsetX - offsetX_, addedAbove = offsetY - offsetY_;
        for (int y = 0; y < Rows(); ++y) std::ranges::move(nodes_[y], nodes[y + addedAbove].begin() + addedLeft);
        nodes_ = std::move(nodes);
        offsetX_ = offsetX;
        offsetY_ = offsetY;
    }

    int Count() const { return static_cast<int>(list_.size()); }
    T& operator[](int index) const {
        CheckIndex(index, Count());
        return *list_[index];
    }

private:
    int Rows() const { return static_cast<int>(nodes_.size()); }
    int Columns() const { return static_cast<int>(nodes_[0].size()); }
    BspNode& CellAt(int x, int y) { // fails for an object that another map has filed
        return nodes_.at(y + offsetY_).at(x + offsetX_);
    }

    // With cells of 10: below zero a cell begins behind each multiple of the size, not at it: -1 to -9 are in cell -1, -10 in
    // cell -2.
    static int CellOf(float coordinate, int size) {
        const int v = ToInt(coordinate);
        return v >= 0 ? v / size : -(-v / size) - 1;
    }

    static void ForCells(const BspRange& range, auto action) {
        for (int y = range.Y1; y <= range.Y2; ++y)
            for (int x = range.X1; x <= range.X2; ++x) action(x, y);
    }
    template <class Element>
    static void RemoveFirst(std::vector<Element>& list, const Element& element) {
        const auto place = std::ranges::find(list, element);
        if (place != list.end()) list.erase(place);
    }

    // Every object once, in the order in which the cells name them.
    void Collect(const BspRange& range) {
        bspList_.clear();
        const BspRange grid{-offsetX_, -offsetY_, Columns() - offsetX_ - 1, Rows() - offsetY_ - 1};
        const BspRange known{std::max(range.X1, grid.X1), std::max(range.Y1, grid.Y1), std::min(range.X2, grid.X2),
                             std::min(range.Y2, grid.Y2)};
        ForCells(known, [this](int x, int y) {
            for (const Ref<BspContents>& record : CellAt(x, y))
                if (!std::exchange(record->check_, true)) bspList_.push_back(record.Get());
        });
    }

    int offsetX_ = 0, offsetY_ = 0; // the place of the cell (0, 0) in the grid
    int bspWidth_, bspHeight_;
    std::vector<std::vector<BspNode>> nodes_{std::vector<BspNode>(1)};
    std::vector<Ptr<T>> list_;
    std::vector<BspContents*> bspList_;                       // what the last query found
    std::vector<Ptr<T>> bspResult_ = std::vector<Ptr<T>>(10); // the same for the caller, with older ones behind it
};

} // namespace lumistra
