using System.Numerics;
using System.Runtime.InteropServices;
using Tovan.Engine.Maths;

namespace Tovan.Terrain;

/// <summary>One mark on the ground, as its file has it.</summary>
/// <param name="Index">Of its template.</param>
/// <param name="Matrix">From the template's mesh to the world, column by column.</param>
/// <param name="Rect">What it covers of the map.</param>
[StructLayout(LayoutKind.Sequential, Pack = 4)]
public readonly record struct DecalInstance(int Index, Matrix4x4 Matrix, Rect Rect);
