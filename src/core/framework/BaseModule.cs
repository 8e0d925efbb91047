using Tovan.Engine;

namespace Tovan.Core;

/// <summary>A module that only says what it does beyond nothing.</summary>
public abstract class BaseModule : IModule, ILifetime
{
    private static readonly GameTask<TvException?> s_success = GameTask.FromResult<TvException?>(null);

    private readonly Lifetime _life = new();

    /// <summary>Fires when the core has shut the module.</summary>
    public CancellationToken DestroyToken => _life.DestroyToken;

    public abstract string GetModuleName();

    public virtual void AfterInitialize(ICore core)
    {
    }

    public virtual void AfterStart(ICore core)
    {
    }

    public virtual GameTask<TvException?> Initialize(ICore core) => s_success;

    public virtual void OnRegister(ICore core)
    {
    }

    public virtual void Shut(ICore core)
    {
    }

    public virtual GameTask<TvException?> Start(ICore core) => s_success;

    internal void EndLife() => _life.End();
}
