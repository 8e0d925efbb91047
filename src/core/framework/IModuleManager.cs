namespace Tovan.Core;

/// <summary>The registry of modules by interface.</summary>
public interface IModuleManager
{
    T? Get<T>() where T : class;

    void Register<T>(ICore core, T moduleInst) where T : IModule;

    void RegisterInterface<T1, T2>(T2 moduleInst) where T1 : class where T2 : IModule, T1;

    /// <summary>Each module once, at the place of its first registration until a run sorts them.</summary>
    List<IModule> ModuleList { get; }

    void ClearModuleList();
}
