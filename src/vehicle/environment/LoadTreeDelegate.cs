using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>Passes the order to be whole on to the part that can break.</summary>
public sealed class LoadTreeDelegate : Component, ILoadTree
{
    public DestructibleItem? loadTree;

    public void ResetLoadTree() => loadTree.OrNone()?.ResetLoadTree();
}
