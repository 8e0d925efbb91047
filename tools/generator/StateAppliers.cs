using Google.Protobuf.Reflection;
using VantorraV2;

namespace Tovan.Generator;

/// <summary>Writes what reads and writes each message of the replicated match state: the client's appliers and the server's writer.</summary>
internal static class StateAppliers
{
    public static int Write(string folder)
    {
        IList<MessageDescriptor> messages = VantorraV2GameReflection.Descriptor.MessageTypes;
        WriteAppliers(messages).Save(Path.Combine(folder, "GameReplicator.Appliers.g.cs"));
        WriteWriter(messages).Save(Path.Combine(folder, "StateWriter.g.cs"));
        return 0;
    }

    private static CodeText WriteAppliers(IList<MessageDescriptor> messages)
    {
        CodeText code = new();
        code.Line("namespace Tovan.StateSync;");
        code.Line();
        code.Open("partial class GameReplicator");
        foreach (MessageDescriptor message in messages)
        {
            WriteApplier(code, message);
        }

        HashSet<string> lists = [];
        foreach (FieldDescriptor field in messages.SelectMany(Replicated).Where(static f => f.IsRepeated && !f.IsMap))
        {
            if (lists.Add(ListApplier(field)))
            {
                WriteListApplier(code, field);
            }
        }

        code.Close();
        return code;
    }

    private static void WriteApplier(CodeText code, MessageDescriptor message)
    {
        code.Open($"private static void ApplyDiff{message.Name}({Type(message)} target, DiffReader reader)");
        code.Line("global::Tovan.Vantorra.Network.DirtyMarks.Wipe(target.DirtyFieldMap);");
        code.Open("while (!reader.EOF())");
        code.Line("reader.ReadRepIndexAndKind(out int repIndex, out int kind);");
        code.Open("switch (repIndex)");
        foreach (FieldDescriptor field in Replicated(message))
        {
            string property = "target." + field.PropertyName;
            code.Line($"case {field.FieldNumber}:");
            code.Line("{");
            code.Line($"target.DirtyFieldMap[{field.FieldNumber}] = true;");
            if (field.IsMap)
            {
                MessageDescriptor value = field.MessageType.Fields[2].MessageType;
                code.Open("for (int left = reader.BeginMap(out bool removes); left > 0 && reader.Error == DiffError.None; left--)");
                code.Line("int key = (int)reader.ReadLong();");
                code.Open("if (removes)");
                code.Line($"{property}.Remove(key);");
                code.Line("continue;");
                code.Close();
                code.Line("int length = reader.ReadLength();");
                code.Open($"if (!{property}.TryGetValue(key, out {Type(value)}? value) || length == 0)");
                code.Open("if (!reader.MayCreate())");
                code.Line("break;");
                code.Close();
                code.Line($"{property}[key] = value = new {Type(value)}();");
                code.Close();
                code.Line($"ApplyDiff{value.Name}(value, reader.SubDiffReader(length));");
                code.Line("reader.Skip(length);");
                code.Close();
            }
            else if (field.IsRepeated)
            {
                code.Line($"{ListApplier(field)}({property}, reader);");
            }
            else if (field.FieldType == FieldType.Message)
            {
                code.Line("int length = reader.ReadLength();");
                code.Open("if (length == 0)");
                code.Line($"{property} = null;");
                code.Line("break;");
                code.Close();
                code.Line($"ApplyDiff{field.MessageType.Name}({property} ??= new {Type(field.MessageType)}(), reader.SubDiffReader(length));");
                code.Line("reader.Skip(length);");
            }
            else
            {
                code.Line($"{property} = {Read(field)};");
            }

            code.Line("break;");
            code.Line("}");
        }

        code.Line("default:");
        code.Line("{");
        code.Line("reader.SkipData(kind);");
        code.Line("break;");
        code.Line("}");
        code.Close();
        code.Close();
        code.Close();
        code.Line();
    }

    private static void WriteListApplier(CodeText code, FieldDescriptor field)
    {
        bool isRecord = field.FieldType == FieldType.Message;
        string element = isRecord ? Type(field.MessageType) : ClrName(field);
        code.Open($"private static void {ListApplier(field)}(Google.Protobuf.Collections.RepeatedField<{element}> list, DiffReader reader)");
        code.Open($"for (int left = reader.{(isRecord ? "BeginRecordList" : "BeginList")}(list); left > 0 && reader.ReadChange(list.Count, out int index); left--)");
        if (isRecord)
        {
            code.Line("int length = reader.ReadLength();");
            code.Open("if (length == 0)");
            code.Line($"list[index] = new {element}();");
            code.Line("continue;");
            code.Close();
            code.Line($"ApplyDiff{field.MessageType.Name}(list[index], reader.SubDiffReader(length));");
            code.Line("reader.Skip(length);");
        }
        else
        {
            code.Line($"list[index] = {Read(field)};");
        }

        code.Close();
        code.Close();
        code.Line();
    }

    private static CodeText WriteWriter(IList<MessageDescriptor> messages)
    {
        CodeText code = new();
        code.Line("namespace Tovan.StateSync;");
        code.Line();
        code.Open("partial class StateWriter");
        foreach (MessageDescriptor message in messages)
        {
            code.Open($"private static void Write{message.Name}({Type(message)}? before, {Type(message)} after, DiffWriter writer)");
            foreach (FieldDescriptor field in Replicated(message))
            {
                WriteField(code, field);
            }

            code.Close();
            code.Line();
        }

        code.Close();
        return code;
    }

    private static void WriteField(CodeText code, FieldDescriptor field)
    {
        string old = "before." + field.PropertyName;
        string now = "after." + field.PropertyName;
        int number = field.FieldNumber;
        if (field.IsMap)
        {
            code.Line($"WriteMap({number}, before?.{field.PropertyName}, {now}, writer, Write{field.MessageType.Fields[2].MessageType.Name});");
        }
        else if (field.IsRepeated && field.FieldType == FieldType.Message)
        {
            code.Line($"WriteList({number}, before?.{field.PropertyName}, {now}, writer, Write{field.MessageType.Name});");
        }
        else if (field.IsRepeated)
        {
            code.Line($"WriteList({number}, before?.{field.PropertyName}, {now}, writer, static (writer, value) => writer.{Write(field)}(value), DiffKind.{Kind(field)});");
        }
        else if (field.FieldType == FieldType.Message)
        {
            code.Line($"WriteRecord({number}, before is null, before?.{field.PropertyName}, {now}, writer, Write{field.MessageType.Name});");
        }
        else
        {
            code.Open($"if (before is null || !{old}.Equals({now}))");
            code.Line($"writer.WriteTag({number}, DiffKind.{Kind(field)});");
            code.Line($"writer.{Write(field)}({now});");
            code.Close();
        }
    }

    private static IEnumerable<FieldDescriptor> Replicated(MessageDescriptor message) =>
        message.Fields.InFieldNumberOrder().Where(static f => f.Name != "DirtyFieldMap");

    private static string Type(MessageDescriptor message) => "global::" + message.ClrType.FullName;

    private static string ListApplier(FieldDescriptor field) => "ApplyDiffSliceOf" + field.FieldType switch
    {
        FieldType.Message => field.MessageType.Name,
        FieldType.Int32 => "Int",
        FieldType.Int64 => "Long",
        FieldType.UInt32 => "Uint",
        FieldType.UInt64 => "Ulong",
        FieldType.Bool => "Bool",
        FieldType.Float => "Float",
        FieldType.Double => "Double",
        _ => throw Unknown(field),
    };

    private static string ClrName(FieldDescriptor field) => field.FieldType switch
    {
        FieldType.Int32 => "int",
        FieldType.Int64 => "long",
        FieldType.UInt32 => "uint",
        FieldType.UInt64 => "ulong",
        FieldType.Bool => "bool",
        FieldType.Float => "float",
        FieldType.Double => "double",
        FieldType.String => "string",
        _ => throw Unknown(field),
    };

    private static string Read(FieldDescriptor field) => field.FieldType switch
    {
        FieldType.Int32 => "(int)reader.ReadLong()",
        FieldType.Int64 => "reader.ReadLong()",
        FieldType.UInt32 => "(uint)reader.ReadULong()",
        FieldType.UInt64 => "reader.ReadULong()",
        FieldType.Bool => "reader.ReadBool()",
        FieldType.Float => "reader.ReadFloat()",
        FieldType.Double => "reader.ReadDouble()",
        FieldType.String => "reader.ReadString()",
        _ => throw Unknown(field),
    };

    private static string Write(FieldDescriptor field) => field.FieldType switch
    {
        FieldType.Int32 or FieldType.Int64 => "WriteLong",
        FieldType.UInt32 or FieldType.UInt64 => "WriteULong",
        FieldType.Bool => "WriteBool",
        FieldType.Float => "WriteFloat",
        FieldType.Double => "WriteDouble",
        FieldType.String => "WriteString",
        _ => throw Unknown(field),
    };

    private static string Kind(FieldDescriptor field) => field.FieldType switch
    {
        FieldType.Float => "Float",
        FieldType.Double => "Double",
        FieldType.String => "Bytes",
        FieldType.UInt32 or FieldType.UInt64 => "UnsignedVarint",
        _ => "Varint",
    };

    private static Exception Unknown(FieldDescriptor field) =>
        new NotSupportedException($"{field.FullName}: the replication format has no {field.FieldType}.");
}
