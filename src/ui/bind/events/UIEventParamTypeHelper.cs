/*
 * Turns the kind of an event argument into its .NET type or a type name, using the enumeration
 * value as index into one table. The order of the rows is therefore binding: kind 4 gives int
 * because int stands fifth, and a new kind needs its row at the matching place. The three lookups
 * ask Exists first, which logs a kind outside the table.
 */
using System.Numerics;
using QaviFramework;
using Tovan.Engine;

namespace QaviBind;

/// <summary>The types behind the kinds of event arguments.</summary>
public static class UIEventParamTypeHelper
{
    // In the order of the enumeration.
    private static readonly (Type Type, string Name)[] s_kinds =
    [
        (typeof(UIBindParamVo), nameof(UIBindParamVo)),
        (typeof(object), "object"),
        (typeof(bool), "bool"),
        (typeof(string), "string"),
        (typeof(int), "int"),
        (typeof(float), "float"),
        (typeof(Vector3), nameof(Vector3)),
        (typeof(List<int>), "List<int>"),
        (typeof(List<long>), "List<long>"),
        (typeof(List<string>), "List<string>"),
        (typeof(long), "long"),
        (typeof(uint), "uint"),
        (typeof(ulong), "ulong"),
        (typeof(double), "double"),
        (typeof(Vector2), nameof(Vector2)),
        (typeof(SceneObject), nameof(SceneObject)),
    ];

    /// <summary>An int for an unknown kind.</summary>
    public static Type GetParamType(this EUIEventParamType kind) => Exists(kind) ? s_kinds[(int)kind].Type : typeof(int);

    /// <summary>As C# writes it.</summary>
    public static string GetParamTypeString(this EUIEventParamType kind) => Exists(kind) ? s_kinds[(int)kind].Name : "";

    /// <summary>With its namespace.</summary>
    public static string GetParamTypeFullString(this EUIEventParamType kind) => Exists(kind) ? s_kinds[(int)kind].Type.ToString() : "";

    private static bool Exists(EUIEventParamType kind)
    {
        // The cast folds two checks into one: -1 becomes 4294967295 and fails just like 16, the
        // first number past the sixteen rows.
        if ((uint)kind < (uint)s_kinds.Length)
        {
            return true;
        }

        Logger.LogError("没有实现这个新类型 {0}", kind);
        return false;
    }
}
