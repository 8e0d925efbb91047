using Tovan.Core.Extends;
using Tovan.Engine;

namespace Qavi;

/// <summary>Finds the parts of an element by name.</summary>
public static class UGUIExtensions
{
    /// <summary>By name, or by a path of names; none when the child or the component is missing.</summary>
    public static T? GetComponentFromChild<T>(Transform? parent, string child) where T : class => TransformHelper.GetComponentFromChild<T>(parent, child);
}
