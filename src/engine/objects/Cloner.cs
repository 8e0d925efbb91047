/*
 * Copies a scene object with its children and components in two passes. Build first makes the
 * whole tree and notes each original with its twin in a dictionary; CopyMembers then fills the
 * components, and Copy looks references up there. The order matters: a member may refer to an
 * object anywhere in the tree, so the twins must exist before the first member is set. Other
 * content is copied by kind: arrays, dictionaries, lists and records anew, the rest handed over as
 * it is.
 */
using System.Collections;
using System.Reflection;

namespace Tovan.Engine;

/// <summary>Copies a tree of scene objects: own content is copied, references inside the tree point into the copy, assets are shared.</summary>
internal static class Cloner
{
    // SPEED: kept for the next clone. A stack, since a member's setter may itself clone something.
    private static readonly Stack<Dictionary<EngineObject, EngineObject>> s_free = new();

    // SPEED: asking a type for its attributes takes longer than copying the value.
    private static readonly Dictionary<Type, bool> s_isRecord = [];

    public static SceneObject Clone(SceneObject original)
    {
        // Taken off the stack while in use, so a clone made inside a setter gets another one and
        // adds nothing to the dictionary that the loop below walks through.
        Dictionary<EngineObject, EngineObject> copies = s_free.TryPop(out Dictionary<EngineObject, EngineObject>? kept) ? kept : [];
        try
        {
            SceneObject copy = Build(original, copies);
            copy.Name = original.Name + "(Clone)";
            foreach ((EngineObject from, EngineObject to) in copies)
            {
                // Transforms and scene objects got their values in Build.
                if (from is Component component and not Engine.Transform)
                {
                    CopyMembers(component, to, copies);
                }
            }

            return copy;
        }
        finally
        {
            // Needed after an exception too: leftovers would keep old objects alive and lead the
            // next clone to foreign twins.
            copies.Clear();
            s_free.Push(copies);
        }
    }

    private static SceneObject Build(SceneObject original, Dictionary<EngineObject, EngineObject> copies)
    {
        SceneObject copy = new(original.Name, original.Transform.CreateSame())
        {
            Tag = original.Tag,
            Layer = original.Layer,
        };
        copy.PresetActive(original.ActiveSelf);
        copy.Transform.CopyLocal(original.Transform);
        copies[original] = copy;
        foreach (Component component in original.Components)
        {
            // Without a twin, references to a dying component still lead to the original in the
            // copy.
            if (component.IsDying)
            {
                continue;
            }

            // The new scene object already has its transform, so that one is paired instead of
            // attaching a second.
            Component twin = ReferenceEquals(component, original.Transform) ? copy.Transform : copy.Attach(component.GetType());
            twin.Enabled = component.Enabled;
            copies[component] = twin;
        }

        for (int i = 0; i < original.Transform.ChildCount; i++)
        {
            SceneObject child = original.Transform.GetChild(i).SceneObject;
            if (!child.IsDying)
            {
                Build(child, copies).Transform.Place(copy.Transform);
            }
        }

        return copy;
    }

    private static void CopyMembers(object from, object to, Dictionary<EngineObject, EngineObject> copies)
    {
        foreach (ContentMember member in ContentMember.Of(from.GetType()))
        {
            object? value = member.Get(from);
            member.Set(to, IsPlain(member.Type) ? value : Copy(value, copies));
        }

        (to as IContentFilled)?.OnFilled();
    }

    /// <summary>
    /// Only engine objects are remembered in the dictionary, so a record held in two places becomes
    /// two copies, and records must not hold each other in a ring.
    /// </summary>
    private static object? Copy(object? value, Dictionary<EngineObject, EngineObject> copies)
    {
        switch (value)
        {
            case null or string:
                return value;
            case EngineObject engineObject:
                return copies.TryGetValue(engineObject, out EngineObject? twin) ? twin : engineObject;
            case Array array:
                Array copied = (Array)array.Clone();
                // The array's own clone is shallow, which is enough for numbers and strings; other
                // elements are replaced one by one.
                if (!IsPlain(array.GetType().GetElementType()!))
                {
                    for (int i = 0; i < copied.Length; i++)
                    {
                        copied.SetValue(Copy(copied.GetValue(i), copies), i);
                    }
                }

                return copied;
            case IDictionary map when map.GetType().IsGenericType:
                IDictionary newMap = (IDictionary)Activator.CreateInstance(map.GetType())!;
                foreach (DictionaryEntry entry in map)
                {
                    newMap[Copy(entry.Key, copies)!] = Copy(entry.Value, copies);
                }

                return newMap;
            case IList list when list.GetType().IsGenericType && !list.IsFixedSize:
                IList newList = (IList)Activator.CreateInstance(list.GetType())!;
                foreach (object? item in list)
                {
                    newList.Add(Copy(item, copies));
                }

                return newList;
            default:
                return IsRecord(value.GetType()) ? CopyRecord(value, copies) : value;
        }
    }

    /// <summary>
    /// A PathPoint, for example, becomes a new object: At is passed on as a value, and To is cloned
    /// whole because its elements are plain.
    /// </summary>
    private static object CopyRecord(object record, Dictionary<EngineObject, EngineObject> copies)
    {
        object copy = Activator.CreateInstance(record.GetType())!;
        CopyMembers(record, copy, copies);
        return copy;
    }

    private static bool IsRecord(Type type)
    {
        if (!s_isRecord.TryGetValue(type, out bool isRecord))
        {
            s_isRecord[type] = isRecord = type.IsDefined(typeof(ContentRecordAttribute));
        }

        return isRecord;
    }

    /// <summary>
    /// Asked of the declared type, which spares such members and elements the way through Copy.
    /// </summary>
    private static bool IsPlain(Type type) => type.IsPrimitive || type.IsEnum || type == typeof(string);
}
