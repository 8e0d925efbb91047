using Tovan.Engine;
using Tovan.Engine.Motion;

namespace Tovan.Vantorra.Car;

/// <summary>One curve in a file of its own, so that several settings can share it.</summary>
public sealed class AnimationCurveScriptableObject : DataAsset
{
    public Curve curve = new();
}
