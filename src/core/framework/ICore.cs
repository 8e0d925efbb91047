using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;

namespace Tovan.Core;

/// <summary>What modules see of the application core: each other, by interface, and the run they are part of.</summary>
public interface ICore
{
    /// <summary>True once a run has taken every module through all its phases, until the core closes.</summary>
    bool IsRunning { get; }

    bool IsDevelopMode { get; }

    /// <summary>Lets the module enter itself under its interfaces.</summary>
    ICore RegisterModule(IModule module);

    /// <summary>Enters a module under one interface. A second module for the same interface is refused.</summary>
    ICore RegisterInterface<T1, T2>(T2 module) where T1 : class where T2 : IModule, T1;

    /// <summary>The module registered under an interface, or null.</summary>
    T? GetModule<T>() where T : class;

    /// <summary>Without such a callback the first module that fails to initialise ends the run.</summary>
    ICore OnModulesInitException(Action<string, TvException> callback);

    /// <summary>Without such a callback the first module that fails to start ends the run.</summary>
    ICore OnModulesStartException(Action<string, TvException> callback);

    IUIManager? UI { get; }

    /// <summary>Initialises all modules together, then starts them one by one.</summary>
    GameTask RunAsync();

    /// <summary>Shuts the modules in reverse order and forgets them with all subscriptions.</summary>
    void Close();
}
