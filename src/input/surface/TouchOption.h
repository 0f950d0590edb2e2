#pragma once
// What a touch area does beyond being touched, told in one expression while it is drawn:
//
//     surface.AddTouchComponent(ID_ROW, x, y, w, h, row, TouchOption::Create(TouchOption::FLAG_THROUGH)->Margin(4, 4, 0, 0));
//
// The records come from a pool. A record is valid for as long as its area: until the next repaint, or longer while the area
// is touched.

#include "base/Padding.h"
#include "core/Ref.h"
#include "input/keys/Joystick.h"
#include "input/surface/TouchPool.h"

#include <array>
#include <functional>
#include <initializer_list>
#include <limits>
#include <optional>

namespace lumistra {

class FormBase;
class TouchEvent;

class TouchOption {
public:
    static constexpr int FLAG_THROUGH = 1;         // the areas below are touched too
    static constexpr int FLAG_MIN_PRIORITY = 2;    // touched after usual areas,
    static constexpr int FLAG_MAX_PRIORITY = 4;    // before usual ones, even those that lie above,
    static constexpr int FLAG_TOP_PRIORITY = 8;    // or before all
    static constexpr int FLAG_SAME_ID = 1024;      // a touch that began on an area with another id passes over it
    static constexpr int FLAG_RIGHT_CLICK = 4096;  // takes the secondary mouse button
    static constexpr int FLAG_CANCEL_TOUCH = 8192; // nobody hears of its events
    // For the surfaces that derive:
    static constexpr int FLAG_MARKER = 16, FLAG_CANCEL_SCREEN_LIMIT = 32, FLAG_CANCEL_COMPONENT = 64, FLAG_TOUCH_RECT = 128,
                         FLAG_TOUCH_F_RECT = 256, FLAG_SCROLL_BAR_ADD_MARGIN = 512, FLAG_TOUCH_LIGHT = 2048;

    using OnTouchEventDelegate = std::function<void(TouchEvent&)>;

    // A few numbers, kept inside the record.
    class Numbers {
    public:
        static constexpr int CAPACITY = 8;

        Numbers() = default;
        Numbers(std::initializer_list<int> values);

        int Length() const { return length_; }
        bool IsEmpty() const { return length_ == 0; }
        int& operator[](int index) {
            CheckIndex(index, length_);
            return values_[index];
        }
        int operator[](int index) const { return const_cast<Numbers&>(*this)[index]; }
        const int* begin() const { return values_.data(); }
        const int* end() const { return values_.data() + length_; }

        friend bool operator==(const Numbers&, const Numbers&) = default;

    private:
        std::array<int, CAPACITY> values_{};
        int length_ = 0;
    };

    // A table in which a drag tells the cell under the pointer. gapSpan columns from gapCell on count as one, and rows too.
    struct CellGrid {
        int x, y, w, h, xcells, ycells;
        int gapCell = 0, gapSpan = 1;
    };
    struct ButtonHint {
        Joystick::Buttons button;
        int x, y, anchor, scale;
    };

    // --- From the pool
    static Ptr<TouchOption> Create(int flag = 0);
    static Ptr<TouchOption> Create(std::initializer_list<int> args, int flag = 0) { return Create(flag)->Arg(args); }
    // The drag is told in whole steps of a grid; 0 is no grid on that axis.
    static Ptr<TouchOption> Drag(float gridX, float gridY, int flag = 0);
    static Ptr<TouchOption> Drag(int x, int y, int w, int h, int xcells, int ycells, int flag = 0);
    static Ptr<TouchOption> Copy(const TouchOption& option);
    static TouchPool<TouchOption>& Pool();

    // --- Each sets what the field of its name holds, and answers the record itself
    Ptr<TouchOption> Arg(const Numbers& numbers) { return Set(args, numbers); }
    Ptr<TouchOption> Flag(int bits) { return Set(flag, bits); }
    Ptr<TouchOption> DenyFlag(int bits) { return Set(denyFlag, bits); }
    Ptr<TouchOption> Margin(int left, int right, int top, int bottom) { return Set(margin, Padding(left, top, right, bottom)); }
    Ptr<TouchOption> Collision(int bits) { return Set(collisionBits, collisionBits | bits); }
    Ptr<TouchOption> ExtendValues(const Numbers& values) { return Set(extendValues, values); }
    Ptr<TouchOption> ExtendValues(int value) { return ExtendValues(Numbers{value}); }
    Ptr<TouchOption> Keys(const Numbers& codes) { return Set(keys, codes); }
    Ptr<TouchOption> Keys(int code) { return Keys(Numbers{code}); }
    // Takes all events of the area, as long as the form that is being drawn lives.
    Ptr<TouchOption> OnTouchEvent(OnTouchEventDelegate callback);
    Ptr<TouchOption> Button(Joystick::Buttons btn, int x, int y, int anchor, int scale);

    void Dispose(); // unused: drops callback, arguments, limits and button

    bool Check(int bit) const { return (flag & ~denyFlag & bit) != 0; } // the flag is set, and not denied
    bool IsAbandoned() const { return hasForm_ && !form_; }             // the form of the callback is gone

    static constexpr float NO_LIMIT = std::numeric_limits<float>::quiet_NaN();

    int flag = 0, denyFlag = 0;
    float dragGridW = 0, dragGridH = 0;
    float dragTop = NO_LIMIT, dragBottom = NO_LIMIT, dragLeft = NO_LIMIT, dragRight = NO_LIMIT; // of a drag in steps
    std::optional<CellGrid> dragCell;
    Numbers args; // their meaning is the area's
    std::optional<Padding> margin;
    int collisionBits = 0; // ids of areas that this one must not overlap
    Numbers extendValues, keys;
    std::optional<ButtonHint> button;
    OnTouchEventDelegate onTouchEvent;

    bool isLock = false; // in use
    int hasCount = 0;    // as in TouchComponent

private:
    Ptr<TouchOption> Set(auto& field, const auto& value) {
        field = value;
        return this;
    }

    Weak<FormBase> form_;
    bool hasForm_ = false;
};

} // namespace lumistra
