using System.Reflection;

namespace Tovan.Core;

/// <summary>Keeps the modules and puts them into the order in which they run.</summary>
internal sealed class ModuleManager : IModuleManager
{
    private readonly Dictionary<Type, IModule> _moduleDict = [];
    private readonly List<IModule> _moduleList = [];

    public List<IModule> ModuleList => _moduleList;

    public T? Get<T>() where T : class => _moduleDict.GetValueOrDefault(typeof(T)) as T;

    public void Register<T>(ICore core, T moduleInst) where T : IModule => moduleInst.OnRegister(core);

    public void RegisterInterface<T1, T2>(T2 moduleInst) where T1 : class where T2 : IModule, T1
    {
        if (!_moduleDict.TryAdd(typeof(T1), moduleInst))
        {
            throw new TvException($"Module {typeof(T1).FullName} already exists!", ErrorCode.ErrorModuleSameInterfaceExists);
        }

        if (!_moduleList.Contains(moduleInst))
        {
            _moduleList.Add(moduleInst);
        }
    }

    public void ClearModuleList()
    {
        _moduleList.Clear();
        _moduleDict.Clear();
    }

    /// <summary>Lower orders first. The library's sort moves equals about, always in the same way, and modules have come to rely on the order it leaves.</summary>
    public void Sort() => _moduleList.Sort(static (a, b) => OrderOf(a).CompareTo(OrderOf(b)));

    private static int OrderOf(IModule module) =>
        module.GetType().GetCustomAttribute<ModuleOrderAttribute>(inherit: true)?.Order ?? ModuleOrderAttribute.Default;
}
