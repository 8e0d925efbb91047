using System.Numerics;

namespace Tovan.Engine.Physics;

/// <summary>Keeps numbers that are none out of the solver, where a single one would spread to all it touches.</summary>
internal static class NumberGuard
{
    private static readonly HashSet<(int, string)> s_told = [];

    /// <summary>True for NaN and infinity. Each object is told of once for each kind of value: callers repeat themselves every step.</summary>
    public static bool Refuses(Vector3 value, string what, EngineObject? owner) => !value.IsFinite() && Tell(what, owner);

    public static bool Refuses(Quaternion value, string what, EngineObject? owner) => !value.IsFinite() && Tell(what, owner);

    public static bool Refuses(float value, string what, EngineObject? owner) => !float.IsFinite(value) && Tell(what, owner);

    public static bool Refuses(in Matrix4x4 value, string what, EngineObject? owner) => !value.IsFinite() && Tell(what, owner);

    public static void Reset() => s_told.Clear();

    private static bool Tell(string what, EngineObject? owner)
    {
        if (s_told.Add((owner ? owner.Id : 0, what)))
        {
            Log.Error($"Physics refuses a {what} that is not a finite number.", owner);
        }

        return true;
    }
}
