namespace Tovan.Engine.Motion;

/// <summary>How a tween shares its way out over its time. "In" starts slowly, "out" ends slowly.</summary>
public enum Ease
{
    QuadOut,
    Linear,
    CubicIn,
    QuintIn,
    CircularIn,
    CircularOut,

    /// <summary>Shoots past the end and swings in.</summary>
    ElasticOut,
}
