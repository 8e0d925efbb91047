using System.Collections.Concurrent;
using System.Reflection;
using Tovan.Core;
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Consts;

[assembly: EventTable(typeof(CoreEvent))]
[assembly: EventTable(typeof(EventName))]
[assembly: EventTable(typeof(UIEventName))]
[assembly: EventTable(typeof(LogicEvent))]

namespace Tovan.Core;

/// <summary>Compares how events are raised and heard with how the name tables declare them, so that a wrong type shows at the first use and not when both sides happen to meet.</summary>
public static class EventTypes
{
    private static readonly Dictionary<Type, string> s_keywords = new()
    {
        [typeof(bool)] = "bool",
        [typeof(int)] = "int",
        [typeof(uint)] = "uint",
        [typeof(long)] = "long",
        [typeof(ulong)] = "ulong",
        [typeof(float)] = "float",
        [typeof(double)] = "double",
        [typeof(string)] = "string",
        [typeof(object)] = "object",
    };

    // Assemblies load when they are first used, on whichever thread that is.
    private static readonly ConcurrentDictionary<string, string[][]> s_declared = new();

    static EventTypes()
    {
        AppDomain.CurrentDomain.AssemblyLoad += static (_, loaded) => ReadTables(loaded.LoadedAssembly);
        foreach (Assembly assembly in AppDomain.CurrentDomain.GetAssemblies())
        {
            ReadTables(assembly);
        }
    }

    /// <summary>The declared argument types of an event, for each form it has; null for a name that no table holds.</summary>
    public static string[][]? Declared(string eventName) => s_declared.GetValueOrDefault(eventName);

    /// <summary>A type as C# writes it, without its namespace.</summary>
    public static string Describe(Type type)
    {
        if (s_keywords.TryGetValue(type, out string? keyword))
        {
            return keyword;
        }

        if (type.IsArray)
        {
            return Describe(type.GetElementType()!) + "[]";
        }

        if (!type.IsGenericType)
        {
            return type.Name;
        }

        string arguments = string.Join(", ", type.GetGenericArguments().Select(Describe));
        return type.Name.StartsWith("ValueTuple`", StringComparison.Ordinal) ? $"({arguments})" : $"{type.Name[..type.Name.IndexOf('`')]}<{arguments}>";
    }

    /// <summary>What is wrong with these argument types for that event; null when they fit, and for a name that no table holds.</summary>
    public static string? Complain(string eventName, string verb, Type[] types)
    {
        string[][]? declared = Declared(eventName);
        return declared is null || declared.Any(form => types.Length == form.Length && types.Zip(form, Fits).All(static fits => fits))
            ? null
            : $"The event {eventName} is declared with ({string.Join(") or (", declared.Select(static form => string.Join(", ", form)))}), but {verb} with ({string.Join(", ", types.Select(Describe))}).";
    }

    public static void Check(string eventName, string verb) => Once<Action>.Check(eventName, verb);

    public static void Check<T>(string eventName, string verb) => Once<Action<T>>.Check(eventName, verb);

    public static void Check<T1, T2>(string eventName, string verb) => Once<Action<T1, T2>>.Check(eventName, verb);

    public static void Check<T1, T2, T3>(string eventName, string verb) => Once<Action<T1, T2, T3>>.Check(eventName, verb);

    public static void Check<T1, T2, T3, T4>(string eventName, string verb) => Once<Action<T1, T2, T3, T4>>.Check(eventName, verb);

    private static void ReadTables(Assembly assembly)
    {
        foreach (FieldInfo field in assembly.GetCustomAttributes<EventTableAttribute>().SelectMany(static table => table.Table.GetFields()))
        {
            // Two tables may hold the same event; the richer declaration counts.
            string name = (string)field.GetRawConstantValue()!;
            string? arguments = field.GetCustomAttribute<CarriesAttribute>()?.Arguments;
            if (arguments is not null || !s_declared.ContainsKey(name))
            {
                s_declared[name] = [.. (arguments ?? "").Split('|').Select(Split)];
            }
        }
    }

    /// <summary>"(int, int) pair, string text" gives "(int, int)" and "string".</summary>
    private static string[] Split(string arguments)
    {
        List<string> types = [];
        int depth = 0;
        int start = 0;
        for (int i = 0; i <= arguments.Length; i++)
        {
            char character = i < arguments.Length ? arguments[i] : ',';
            depth += character is '(' or '<' ? 1 : character is ')' or '>' ? -1 : 0;
            if (character == ',' && depth == 0 && i > start)
            {
                types.Add(WithoutName(arguments[start..i].Trim()));
                start = i + 1;
            }
        }

        return [.. types];
    }

    private static string WithoutName(string argument)
    {
        int space = argument.LastIndexOf(' ');
        return space > 0 && argument.LastIndexOfAny([')', '>']) < space ? argument[..space] : argument;
    }

    private static bool Fits(Type type, string declared)
    {
        if (declared == "object" || type == typeof(object))
        {
            return true;
        }

        for (Type? at = type; at is not null; at = at.BaseType)
        {
            if (Describe(at) == declared)
            {
                return true;
            }
        }

        return type.GetInterfaces().Any(face => Describe(face) == declared);
    }

    /// <summary>Remembers for one set of argument types which events have been compared.</summary>
    private static class Once<TCallback>
    {
        private static readonly HashSet<string> s_seen = [];

        public static void Check(string eventName, string verb)
        {
            if (s_seen.Add(eventName) && Complain(eventName, verb, typeof(TCallback).GetGenericArguments()) is { } complaint)
            {
                Log.Error(complaint);
            }
        }
    }
}
