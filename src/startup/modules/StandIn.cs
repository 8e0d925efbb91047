using System.Reflection;
using Tovan.Core;
using Tovan.Engine;

namespace Tovan.Vantorra.Entry;

/// <summary>Holds the place of a module that is not built yet. It answers to the module's interface, but its calls do nothing and give nothing, and the log says so once for each.</summary>
public class StandIn : DispatchProxy, IModule
{
    private static readonly GameTask<TvException?> s_success = GameTask.FromResult<TvException?>(null);

    private readonly HashSet<string> _reported = [];
    private string _name = "";
    private Type _interface = typeof(object);
    private Func<MethodInfo, bool>? _instead;

    /// <param name="instead">Sees each call first; true when it has done something.</param>
    public static IModule For<T>(string name, Func<MethodInfo, bool>? instead = null) where T : class
    {
        StandIn standIn = (StandIn)(object)Create<T, StandIn>();
        standIn._name = name;
        standIn._interface = typeof(T);
        standIn._instead = instead;
        return standIn;
    }

    public string GetModuleName() => _name;

    /// <summary>The interface is known only here, at run time.</summary>
    public void OnRegister(ICore core) =>
        typeof(ICore).GetMethod(nameof(ICore.RegisterInterface))!.MakeGenericMethod(_interface, GetType()).Invoke(core, BindingFlags.DoNotWrapExceptions, null, [this], null);

    public GameTask<TvException?> Initialize(ICore core) => s_success;

    public void AfterInitialize(ICore core)
    {
    }

    public GameTask<TvException?> Start(ICore core) => s_success;

    public void AfterStart(ICore core)
    {
    }

    public void Shut(ICore core)
    {
    }

    protected override object? Invoke(MethodInfo? targetMethod, object?[]? args)
    {
        if (_instead?.Invoke(targetMethod!) != true && _reported.Add(targetMethod!.Name))
        {
            Log.Info($"{_name} is not there yet: {targetMethod.Name} does nothing.");
        }

        ParameterInfo[] parameters = targetMethod!.GetParameters();
        for (int i = 0; i < parameters.Length; i++)
        {
            if (parameters[i].IsOut)
            {
                args![i] = NothingOf(parameters[i].ParameterType.GetElementType()!);
            }
        }

        return NothingOf(targetMethod.ReturnType);
    }

    private static object? NothingOf(Type type) =>
        type == typeof(void) ? null
        : type == typeof(GameTask) ? GameTask.Completed
        : type.IsGenericType && type.GetGenericTypeDefinition() == typeof(GameTask<>) ? FinishedTask(type.GetGenericArguments()[0])
        : type.IsValueType ? Activator.CreateInstance(type)
        : null;

    private static object? FinishedTask(Type result) =>
        typeof(GameTask).GetMethod(nameof(GameTask.FromResult))!.MakeGenericMethod(result).Invoke(null, [NothingOf(result)]);
}
