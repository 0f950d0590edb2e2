#pragma once
// The names of the value types, for headers that only mention them.

namespace lumistra {

struct Vector3D;
struct Location;
class FixedFloat;

template <class T>
struct BasicPoint;
using Point = BasicPoint<int>;
using PointF = BasicPoint<float>;

template <class T>
struct BasicSize;
using Size = BasicSize<int>;
using SizeF = BasicSize<float>;

template <class T>
struct BasicRect;
using Rect = BasicRect<int>;
using RectF = BasicRect<float>;

template <class T>
struct BasicCircle;
using Circle = BasicCircle<int>;
using CircleF = BasicCircle<float>;

template <class T>
struct BasicCylinder;
using Cylinder = BasicCylinder<int>;
using CylinderF = BasicCylinder<float>;

} // namespace lumistra
