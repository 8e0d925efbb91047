/*
 * Stands in for the game modules that the voice code calls, using one runtime proxy for all of
 * their interfaces. Make registers that proxy with the kernel under four interfaces and also
 * returns it as a GameAround, on which a test scripts answers with On. Each call then arrives in
 * Invoke, which uses the scripted answer or falls back to an empty one.
 */
using System.Reflection;
using Tovan.Core;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.Services.Tests.Voice;

/// <summary>The modules that the voice module asks.</summary>
public interface IGameAround : IModule, IGamePlay, IGamingPeripheralSystem, ISdk, IAccount;

/// <summary>Plays all of those modules: answers by the names of their operations, and nothing where a test says nothing.</summary>
public class GameAround : DispatchProxy
{
    /// <summary>
    /// Keyed by the bare method name, so overloads and equal names in different interfaces share
    /// one answer. A later On replaces the earlier one.
    /// </summary>
    private readonly Dictionary<string, Func<object?[], object?>> _answers = [];

    public static (IGameAround Modules, GameAround Script) Make()
    {
        IGameAround modules = Create<IGameAround, GameAround>();
        Kernel.Inst.RegisterInterface<IGamePlay, IGameAround>(modules);
        Kernel.Inst.RegisterInterface<IGamingPeripheralSystem, IGameAround>(modules);
        Kernel.Inst.RegisterInterface<ISdk, IGameAround>(modules);
        Kernel.Inst.RegisterInterface<IAccount, IGameAround>(modules);
        // The proxy class derives from GameAround and implements the interface at run time; the
        // compiler cannot know this, hence the step through object.
        return (modules, (GameAround)(object)modules);
    }

    public void On(string operation, Func<object?[], object?> answer) => _answers[operation] = answer;

    protected override object? Invoke(MethodInfo? method, object?[]? arguments)
    {
        if (_answers.TryGetValue(method!.Name, out Func<object?[], object?>? answer))
        {
            return answer(arguments ?? []);
        }

        Type type = method.ReturnType;
        // This task must be a completed one, since awaiting null would throw. Other value types
        // get their default, and void and references get null.
        return type == typeof(GameTask<TvException?>) ? GameTask.FromResult<TvException?>(null)
            : type.IsValueType && type != typeof(void) ? Activator.CreateInstance(type)
            : null;
    }
}
