using System.Reflection;
using System.Reflection.Emit;
using cfg;

namespace Tovan.Vantorra.Entry.Tests;

/// <summary>Whoever edits a table learns which columns do nothing.</summary>
public sealed class ColumnTests
{
    private const BindingFlags All = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Static | BindingFlags.Instance | BindingFlags.DeclaredOnly;

    private static readonly Dictionary<short, OpCode> s_codes = typeof(OpCodes).GetFields().Select(static field => (OpCode)field.GetValue(null)!).ToDictionary(static code => code.Value);

    [Fact]
    public void A_column_is_marked_as_unread_just_when_no_code_of_the_game_reads_it()
    {
        Type[] rows = [.. typeof(DataRowBase).Assembly.GetTypes().Where(static type => type.IsSubclassOf(typeof(DataRowBase)))];
        HashSet<FieldInfo> read = [.. Programs().SelectMany(static program => program.GetTypes()).SelectMany(FieldsReadBy)];
        string[] faults =
        [
            .. from row in rows
               from field in row.GetFields(All)
               where !field.IsLiteral && read.Contains(field) == field.IsDefined(typeof(UnreadAttribute))
               select $"{row.Name}.{field.Name} is {(read.Contains(field) ? "read, but marked as unread" : "read by nobody: write \"unread\" behind its kind in tables.txt")}",
        ];
        Assert.True(faults.Length == 0, string.Join('\n', faults));
    }

    /// <summary>All that the game consists of, but for what lies on its shelf.</summary>
    private static IEnumerable<Assembly> Programs()
    {
        Queue<Assembly> left = new([typeof(Main).Assembly, typeof(LocalServer.LocalServers).Assembly]);
        HashSet<string> known = [.. left.Select(static program => program.GetName().Name!)];
        while (left.TryDequeue(out Assembly? program))
        {
            yield return program;
            foreach (AssemblyName other in program.GetReferencedAssemblies().Where(other => File.Exists(Path.Combine(AppContext.BaseDirectory, other.Name + ".pdb")) && known.Add(other.Name!)))
            {
                left.Enqueue(Assembly.Load(other));
            }
        }
    }

    /// <summary>A row reads its own fields to write itself down: that does not count.</summary>
    private static IEnumerable<FieldInfo> FieldsReadBy(Type type) =>
        type.GetMethods(All).Concat<MethodBase>(type.GetConstructors(All)).SelectMany(FieldsReadBy).Where(field => field.DeclaringType != type);

    private static IEnumerable<FieldInfo> FieldsReadBy(MethodBase method)
    {
        byte[] code = method.GetMethodBody()?.GetILAsByteArray() ?? [];
        for (int at = 0; at < code.Length;)
        {
            OpCode command = s_codes[code[at] == 0xFE ? (short)(0xFE00 | code[at + 1]) : code[at]];
            at += command.Size;
            if (command == OpCodes.Ldfld || command == OpCodes.Ldflda)
            {
                yield return method.Module.ResolveField(
                    BitConverter.ToInt32(code, at),
                    method.DeclaringType!.GetGenericArguments(),
                    method.IsGenericMethod ? method.GetGenericArguments() : null)!;
            }

            at += command.OperandType switch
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
}
