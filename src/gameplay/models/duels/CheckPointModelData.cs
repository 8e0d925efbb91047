using System.Numerics;

namespace Tovan.Vantorra.GamePlay.Model;

/// <summary>A point of a race; the last one is its goal.</summary>
public partial class CheckPointModelData
{
    public Vector3 ToVector3() => Pos.ToVector3();
}
