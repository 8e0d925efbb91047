using System.Collections;
using Google.Protobuf;
using Google.Protobuf.Collections;
using Google.Protobuf.Reflection;

namespace Tovan.StateSync.Tests;

/// <summary>Random match states, changed at random: built through descriptors, so that they owe nothing to the generated code.</summary>
internal sealed class StateTrees(int seed)
{
    private const int MarksField = 100;

    private readonly Random _random = new(seed);

    /// <summary>Changes some fields of the tree, adds and removes nested ones.</summary>
    public void Change(IMessage message, double share, int depth = 0)
    {
        foreach (FieldDescriptor field in message.Descriptor.Fields.InFieldNumberOrder())
        {
            if (field.FieldNumber == MarksField || _random.NextDouble() >= share)
            {
                continue;
            }

            if (field.IsMap)
            {
                ChangeMap(message, field, share, depth);
            }
            else if (field.IsRepeated)
            {
                ChangeList((IList)field.Accessor.GetValue(message), field, share, depth);
            }
            else if (field.FieldType == FieldType.Message)
            {
                ChangeRecord(message, field, share, depth);
            }
            else
            {
                field.Accessor.SetValue(message, Scalar(field.FieldType));
            }
        }
    }

    public static void ClearMarks(IMessage message)
    {
        foreach (FieldDescriptor field in message.Descriptor.Fields.InFieldNumberOrder())
        {
            if (field.FieldNumber == MarksField)
            {
                ((MapField<int, bool>)field.Accessor.GetValue(message)).Clear();
                continue;
            }

            foreach (IMessage nested in Nested(field.Accessor.GetValue(message)).Values)
            {
                ClearMarks(nested);
            }
        }
    }

    /// <summary>Every message in a field's value by its place: key, index, or 0 for a single one.</summary>
    public static Dictionary<object, IMessage> Nested(object? value) => value switch
    {
        IDictionary map => map.Keys.Cast<object>().Where(key => map[key] is IMessage).ToDictionary(key => key, key => (IMessage)map[key]!),
        IList list => Enumerable.Range(0, list.Count).Where(i => list[i] is IMessage).ToDictionary(i => (object)i, i => (IMessage)list[i]!),
        IMessage one => new() { [0] = one },
        _ => [],
    };

    private void ChangeRecord(IMessage message, FieldDescriptor field, double share, int depth)
    {
        if (_random.Next(6) == 0)
        {
            field.Accessor.Clear(message);
            return;
        }

        IMessage nested = (IMessage?)field.Accessor.GetValue(message) ?? New(field.MessageType);
        Change(nested, share, depth + 1);
        field.Accessor.SetValue(message, nested);
    }

    private void ChangeList(IList list, FieldDescriptor field, double share, int depth)
    {
        while (list.Count > 0 && _random.Next(4) == 0)
        {
            list.RemoveAt(list.Count - 1);
        }

        for (int i = 0; i < list.Count; i++)
        {
            if (field.FieldType != FieldType.Message)
            {
                list[i] = Scalar(field.FieldType);
            }
            else if (_random.Next(2) == 0)
            {
                Change((IMessage)list[i]!, share, depth + 1);
            }
        }

        for (int more = depth > 3 ? 0 : _random.Next(3); more > 0; more--)
        {
            if (field.FieldType == FieldType.Message)
            {
                IMessage element = New(field.MessageType);
                Change(element, share, depth + 1);
                list.Add(element);
            }
            else
            {
                list.Add(Scalar(field.FieldType));
            }
        }
    }

    private void ChangeMap(IMessage message, FieldDescriptor field, double share, int depth)
    {
        IDictionary map = (IDictionary)field.Accessor.GetValue(message);
        int key = _random.Next(-3, 4);
        if (_random.Next(3) == 0)
        {
            map.Remove(key);
            return;
        }

        IMessage value = (IMessage?)map[key] ?? New(field.MessageType.Fields[2].MessageType);
        Change(value, share, depth + 1);
        map[key] = value;
    }

    private object Scalar(FieldType type) => type switch
    {
        FieldType.Int32 => _random.Next(4) switch { 0 => 0, 1 => int.MinValue, 2 => _random.Next(-5, 5), _ => _random.Next() },
        FieldType.Int64 => _random.Next(4) switch { 0 => 0L, 1 => long.MinValue, 2 => long.MaxValue, _ => _random.NextInt64() },
        FieldType.Bool => _random.Next(2) == 0,
        FieldType.Float => _random.NextSingle(),
        FieldType.Double => (_random.NextDouble() * 20_000) - 10_000,
        FieldType.String => new string('ä', _random.Next(4)) + _random.Next(),
        _ => throw new NotSupportedException(type.ToString()),
    };

    private static IMessage New(MessageDescriptor type) => (IMessage)Activator.CreateInstance(type.ClrType)!;
}
