/*
 * Passes calls on to a pooled instantiation only while its life number equals the one noted at
 * construction; after that the result reads as null and the calls do nothing.
 */
using Tovan.AssetModule;
using Tovan.Engine;

namespace Tovan.PerformanceMoniter;

/// <summary>An instantiation in its caller's hands; like a load's, it may be kept for ever.</summary>
internal sealed class InstantiateHandle(InstantiateOperation operation) : IInstantiateOperation
{
    /// <summary>
    /// Read once, so a later change of the operation's number closes this handle.
    /// </summary>
    private readonly int _life = operation.Life;

    public SceneObject? Result => IsCurrent ? operation.Result : null;

    private bool IsCurrent => operation.Life == _life;

    public void Cancel()
    {
        if (IsCurrent)
        {
            operation.Cancel();
        }
    }

    public void SetPriority(uint priority)
    {
        if (IsCurrent)
        {
            operation.SetPriority(priority);
        }
    }

    public void Release()
    {
        if (IsCurrent)
        {
            operation.Release();
        }
    }
}
