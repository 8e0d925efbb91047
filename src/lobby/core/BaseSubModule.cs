using Tovan.Core;
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>A part of the lobby that only says what it does beyond nothing. Listeners that it binds to itself end when it is shut.</summary>
public abstract class BaseSubModule : ISubModule, ILifetime
{
    private static readonly GameTask<TvException?> s_success = GameTask.FromResult<TvException?>(null);

    private readonly Lifetime _life = new();

    /// <summary>Where the player was before, or what was closed above this one.</summary>
    public ISubModule? PrevSubModule { get; private set; }

    public CancellationToken DestroyToken => _life.DestroyToken;

    public abstract string GetModuleName();

    public virtual GameTask<TvException?> Initialize(ICore core) => s_success;

    public virtual void AfterInitialize(ICore core)
    {
    }

    public void SetPrevModule(ISubModule? subModule) => PrevSubModule = subModule;

    public virtual GameTask<TvException?> Start(ICore core) => s_success;

    public virtual void AfterStart(ICore core)
    {
    }

    /// <summary>Overrides call this last.</summary>
    public virtual void Shut(ICore core) => _life.End();

    public virtual void OnPopState(ISubModule? sourceModule) => OnEnter();

    public virtual void OnEnter()
    {
    }

    public virtual void OnEnter<T>(T param1)
    {
    }

    public virtual void OnEnter<T1, T2>(T1 param1, T2 param2)
    {
    }

    public virtual void OnEnter<T1, T2, T3>(T1 param1, T2 param2, T3 param3)
    {
    }

    public virtual void OnExit()
    {
    }

    /// <summary>The player has signed out: nothing of that account may greet the next one.</summary>
    public virtual void OnLogout()
    {
    }
}
