namespace Tovan.Engine;

/// <summary>Where the player sees the world from, for parts of the layer that know no cameras.</summary>
public static class Viewpoint
{
    /// <summary>Set by whoever has cameras.</summary>
    public static Func<Transform?>? Finder { get; set; }

    /// <summary>None while nothing looks at the world.</summary>
    public static Transform? Current => Finder?.Invoke();
}
