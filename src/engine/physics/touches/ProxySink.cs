using Jitter2.Collision;
using Jitter2.DataStructures;

namespace Tovan.Engine.Physics;

/// <summary>Gathers what a box meets in a tree, without allocation.</summary>
internal readonly struct ProxySink(List<IDynamicTreeProxy> into) : ISink<IDynamicTreeProxy>
{
    public void Add(in IDynamicTreeProxy item) => into.Add(item);
}
