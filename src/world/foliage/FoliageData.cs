using System.Numerics;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.FoliageRenderSystem;

/// <summary>The plants of one patch, ready to be drawn.</summary>
/// <param name="localToWorldMtxs">For row vectors, as the picture layer takes them.</param>
internal readonly record struct FoliageData(Matrix4x4[] localToWorldMtxs, Bounds bounds, int idInScene);
