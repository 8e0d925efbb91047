/*
 * Builds a module for any interface at run time, so a test can register it with the kernel in
 * place of the real one. For creates the proxy and prepares its registration; calls through the
 * interface then arrive in Invoke, which records them and looks up an answer.
 */
using System.Reflection;
using Tovan.Core;
using Tovan.Engine;

namespace Tovan.Vantorra.GamePlay.Tests;

/// <summary>Takes a module's place in a test and writes down what it is asked.</summary>
public class StandIn : DispatchProxy, IModule
{
    private static readonly GameTask<TvException?> s_success = GameTask.FromResult<TvException?>(null);

    private Action<ICore>? _register;

    /// <summary>Name and arguments of each call.</summary>
    public List<(string Name, object?[] Arguments)> Calls { get; } = [];

    /// <summary>Answers by name; without one a call gives nothing.</summary>
    public Dictionary<string, Func<object?[], object?>> Answers { get; } = [];

    /// <summary>
    /// T must be an interface, or Create throws.
    /// </summary>
    public static StandIn For<T>() where T : class
    {
        StandIn made = (StandIn)(object)Create<T, StandIn>();
        // The proxy's type exists only at run time, so RegisterInterface can't be called with it
        // directly and is closed over it by reflection.
        made._register = core => typeof(ICore).GetMethod(nameof(ICore.RegisterInterface))!.MakeGenericMethod(typeof(T), made.GetType()).Invoke(core, [made]);
        return made;
    }

    public string GetModuleName() => GetType().Name;

    public void OnRegister(ICore core) => _register!(core);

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
        // Noted before answering, so a call whose answer throws is recorded too. Property reads
        // appear as "get_" and the name.
        Calls.Add((targetMethod!.Name, args ?? []));
        // Without an answer, or with a null one, an int method gives 0, a bool one false and a
        // reference type null.
        return Answers.GetValueOrDefault(targetMethod.Name)?.Invoke(args ?? [])
            ?? (targetMethod.ReturnType is { IsValueType: true } type && type != typeof(void) ? Activator.CreateInstance(type) : null);
    }
}
