using System.Reflection;

namespace Tovan.Engine.Motion;

/// <summary>Remembers which methods of a component class are marked with <see cref="CalledByClipAttribute"/>.</summary>
internal static class ClipCalls
{
    private static readonly Dictionary<Type, MethodInfo[]> s_known = [];

    public static MethodInfo[] Of(Type type)
    {
        if (!s_known.TryGetValue(type, out MethodInfo[]? methods))
        {
            methods = [.. type.GetMethods(BindingFlags.Instance | BindingFlags.Public).Where(static m => m.IsDefined(typeof(CalledByClipAttribute)))];
            s_known[type] = methods;
        }

        return methods;
    }
}
