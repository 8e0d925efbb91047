using Tovan.Engine;

namespace Tovan.Core;

/// <summary>A feature of the game: registered once, then taken through its life by the core.</summary>
public interface IModule
{
    string GetModuleName();

    /// <summary>The module registers itself here under each interface it serves.</summary>
    void OnRegister(ICore core);

    /// <summary>All modules initialise at the same time; null on success.</summary>
    GameTask<TvException?> Initialize(ICore core);

    /// <summary>Every module is initialised: here they fetch each other.</summary>
    void AfterInitialize(ICore core);

    /// <summary>One module after the other; null on success.</summary>
    GameTask<TvException?> Start(ICore core);

    void AfterStart(ICore core);

    void Shut(ICore core);
}
