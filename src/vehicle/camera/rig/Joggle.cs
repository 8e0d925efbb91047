using System.Numerics;
using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>How a joggle of the camera follows the speed.</summary>
[ContentRecord]
public sealed class Joggle
{
    /// <summary>From and to this speed, km/h …</summary>
    public Vector2 SpeedMapping;

    /// <summary>… the smallest and the largest swing go from here …</summary>
    public Vector2 RangeMin;

    /// <summary>… to here, degrees …</summary>
    public Vector2 RangeMax;

    /// <summary>… and each swing takes from and to these seconds.</summary>
    public Vector2 Frequency;
}
