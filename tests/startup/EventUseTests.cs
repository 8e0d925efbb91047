using System.Reflection;
using System.Reflection.Emit;
using Tovan.Core;

namespace Tovan.Vantorra.Entry.Tests;

/// <summary>Reads the whole compiled game, so that a listener who would first meet its event in a match is found here.</summary>
public sealed class EventUseTests
{
    private static readonly Dictionary<short, OpCode> s_opCodes = typeof(OpCodes).GetFields()
        .Select(static field => (OpCode)field.GetValue(null)!)
        .ToDictionary(static code => code.Value);

    [Fact]
    public void Events_are_raised_and_heard_with_the_arguments_they_are_declared_with()
    {
        List<string> complaints = [];
        int uses = 0;
        foreach (MethodBase method in MethodsOfTheGame())
        {
            foreach ((string eventName, MethodInfo use) in EventsUsedBy(method))
            {
                uses++;
                if (EventTypes.Complain(eventName, use.Name, ArgumentsOf(use)) is { } complaint)
                {
                    complaints.Add($"{method.DeclaringType}.{method.Name}: {complaint}");
                }
            }
        }

        Assert.True(complaints.Count == 0, string.Join('\n', complaints));
        Assert.True(uses > 20, $"only {uses} uses of events were found");
    }

    private static IEnumerable<MethodBase> MethodsOfTheGame()
    {
        const BindingFlags all = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Static | BindingFlags.Instance | BindingFlags.DeclaredOnly;

        // Only what is built here lies there with its symbols.
        return Directory.GetFiles(AppContext.BaseDirectory, "*.pdb")
            .Select(static symbols => Assembly.LoadFrom(Path.ChangeExtension(symbols, ".dll")))
            .Where(static assembly => assembly != typeof(EventUseTests).Assembly)
            .SelectMany(static assembly => assembly.GetTypes())
            .SelectMany(static type => type.GetMethods(all).Concat<MethodBase>(type.GetConstructors(all)));
    }

    /// <summary>Each call on the event bus with the name that was loaded for it. Names that are no constants are left out.</summary>
    private static IEnumerable<(string EventName, MethodInfo Use)> EventsUsedBy(MethodBase method)
    {
        byte[] code = method.GetMethodBody()?.GetILAsByteArray() ?? [];
        Type[]? typeArguments = method.DeclaringType?.GetGenericArguments();
        Type[]? methodArguments = method.IsGenericMethod ? method.GetGenericArguments() : null;
        string? eventName = null;
        string? lastName = null;
        for (int at = 0; at < code.Length;)
        {
            short value = code[at++];
            OpCode operation = s_opCodes[value == 0xFE ? unchecked((short)(0xFE00 | code[at++])) : value];
            if (operation == OpCodes.Ldstr)
            {
                string text = method.Module.ResolveString(BitConverter.ToInt32(code, at));
                lastName = EventTypes.Declared(text) is null ? lastName : text;
                eventName ??= lastName;
            }
            else if (operation.OperandType == OperandType.InlineMethod
                && method.Module.ResolveMethod(BitConverter.ToInt32(code, at), typeArguments, methodArguments) is MethodInfo called)
            {
                if (called.ReturnType == typeof(IEventManager))
                {
                    // "Core.Event" stands in front of every use, and the event's name right behind it.
                    eventName = null;
                }
                else if (called.DeclaringType == typeof(Listening))
                {
                    // Only the callback comes after the name here.
                    if (lastName is not null && called.GetParameters().Length == 3)
                    {
                        yield return (lastName, called);
                    }

                    eventName = null;
                }
                else if (called.DeclaringType == typeof(IEventManager) && eventName is not null)
                {
                    if (called.Name != nameof(IEventManager.RemoveEvent))
                    {
                        yield return (eventName, called);
                    }

                    eventName = null;
                }
            }

            at += operation.OperandType switch
            {
                OperandType.InlineNone => 0,
                OperandType.ShortInlineBrTarget or OperandType.ShortInlineI or OperandType.ShortInlineVar => 1,
                OperandType.InlineVar => 2,
                OperandType.InlineI8 or OperandType.InlineR => 8,
                OperandType.InlineSwitch => 4 + (4 * BitConverter.ToInt32(code, at)),
                _ => 4,
            };
        }
    }

    /// <summary>What the event carries in this call: the callback's arguments, or those behind the name.</summary>
    private static Type[] ArgumentsOf(MethodInfo use) =>
        use.Name == nameof(IEventManager.Invoke)
            ? [.. use.GetParameters().Skip(1).Select(static parameter => parameter.ParameterType)]
            : use.GetParameters()[^1].ParameterType.GetGenericArguments();
}
