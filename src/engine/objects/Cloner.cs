using System.Collections;
using System.Reflection;

namespace Tovan.Engine;

/// <summary>Copies a tree of scene objects: own content is copied, references inside the tree point into the copy, assets are shared.</summary>
internal static class Cloner
{
    private static readonly Dictionary<EngineObject, EngineObject> s_copies = [];

    public static SceneObject Clone(SceneObject original)
    {
        s_copies.Clear();
        try
        {
            SceneObject copy = Build(original);
            copy.Name = original.Name + "(Clone)";
            foreach ((EngineObject from, EngineObject to) in s_copies)
            {
                if (from is Component component)
                {
                    CopyContent(component, (Component)to);
                }
            }

            return copy;
        }
        finally
        {
            s_copies.Clear();
        }
    }

    private static SceneObject Build(SceneObject original)
    {
        SceneObject copy = new(original.Name, rect: original.Transform is RectTransform)
        {
            Tag = original.Tag,
            Layer = original.Layer,
        };
        copy.PresetActive(original.ActiveSelf);
        copy.Transform.CopyLocal(original.Transform);
        s_copies[original] = copy;
        foreach (Component component in original.Components)
        {
            if (component.IsDying)
            {
                continue;
            }

            Component twin = ReferenceEquals(component, original.Transform) ? copy.Transform : copy.Attach(component.GetType());
            twin.Enabled = component.Enabled;
            s_copies[component] = twin;
        }

        for (int i = 0; i < original.Transform.ChildCount; i++)
        {
            SceneObject child = original.Transform.GetChild(i).SceneObject;
            if (!child.IsDying)
            {
                Build(child).Transform.Place(copy.Transform);
            }
        }

        return copy;
    }

    private static void CopyContent(Component from, Component to)
    {
        if (from is Transform)
        {
            return;
        }

        foreach (ContentMember member in ContentMember.Of(from.GetType()))
        {
            member.Set(to, Copy(member.Get(from)));
        }
    }

    private static object? Copy(object? value)
    {
        switch (value)
        {
            case null or string:
                return value;
            case EngineObject engineObject:
                return s_copies.TryGetValue(engineObject, out EngineObject? twin) ? twin : engineObject;
            case Array array:
                Array copied = (Array)array.Clone();
                if (!IsPlain(array.GetType().GetElementType()!))
                {
                    for (int i = 0; i < copied.Length; i++)
                    {
                        copied.SetValue(Copy(copied.GetValue(i)), i);
                    }
                }

                return copied;
            case IDictionary map when map.GetType().IsGenericType:
                IDictionary newMap = (IDictionary)Activator.CreateInstance(map.GetType())!;
                foreach (DictionaryEntry entry in map)
                {
                    newMap[Copy(entry.Key)!] = Copy(entry.Value);
                }

                return newMap;
            case IList list when list.GetType().IsGenericType && !list.IsFixedSize:
                IList newList = (IList)Activator.CreateInstance(list.GetType())!;
                foreach (object? item in list)
                {
                    newList.Add(Copy(item));
                }

                return newList;
            default:
                return value.GetType().IsDefined(typeof(ContentRecordAttribute)) ? CopyRecord(value) : value;
        }
    }

    private static object CopyRecord(object record)
    {
        object copy = Activator.CreateInstance(record.GetType())!;
        foreach (ContentMember member in ContentMember.Of(record.GetType()))
        {
            member.Set(copy, Copy(member.Get(record)));
        }

        return copy;
    }

    private static bool IsPlain(Type type) => type.IsPrimitive || type.IsEnum || type == typeof(string);
}
