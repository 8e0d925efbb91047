/*
 * Lists by reflection the public instance fields and properties of a type that content may fill,
 * and reads or writes them on a given object. Of builds the list for a type through the private
 * Find and caches it; the public Find searches that list by name. Each entry wraps either a
 * FieldInfo or a PropertyInfo, and Get and Set branch on which it is.
 */
using System.Collections.Concurrent;
using System.Reflection;

namespace Tovan.Engine;

/// <summary>One public field or settable property of a component: what layouts may set and clones copy.</summary>
public sealed class ContentMember
{
    private static readonly ConcurrentDictionary<Type, ContentMember[]> s_known = new();

    private readonly MemberInfo _member;

    private ContentMember(MemberInfo member, Type type)
    {
        _member = member;
        Type = type;
    }

    public string Name => _member.Name;

    public Type Type { get; }

    /// <summary>The members that the class and its bases add to <see cref="Component"/>, in declared order, bases first.</summary>
    public static ReadOnlySpan<ContentMember> Of(Type type) => s_known.GetOrAdd(type, Find);

    /// <summary>The member of that name, whatever the case of its first letter.</summary>
    public static ContentMember? Find(Type type, string name)
    {
        foreach (ContentMember member in Of(type))
        {
            // Equal length is tested first, so an empty name never reaches the index. "speed"
            // finds Speed, but "sPeed" does not, as the rest is compared exactly.
            if (member.Name.Length == name.Length && char.ToUpperInvariant(member.Name[0]) == char.ToUpperInvariant(name[0])
                && member.Name.AsSpan(1).SequenceEqual(name.AsSpan(1)))
            {
                return member;
            }
        }

        return null;
    }

    public object? Get(object target) => _member is FieldInfo field ? field.GetValue(target) : ((PropertyInfo)_member).GetValue(target);

    /// <summary>
    /// A struct target must be passed as a box that the caller keeps, because the write changes the
    /// value inside that box.
    /// </summary>
    public void Set(object target, object? value)
    {
        if (_member is FieldInfo field)
        {
            field.SetValue(target, value);
        }
        else
        {
            ((PropertyInfo)_member).SetValue(target, value);
        }
    }

    private static ContentMember[] Find(Type type)
    {
        List<ContentMember> found = [];
        Stack<Type> line = new();
        // Pushing from the class upwards makes the stack enumerate downwards: for C : B :
        // Component it yields B, then C. Types that are no components run up to object instead.
        for (Type? at = type; at is not null && at != typeof(Component) && at != typeof(object); at = at.BaseType)
        {
            line.Push(at);
        }

        // DeclaredOnly keeps inherited members from turning up again at each level.
        const BindingFlags declared = BindingFlags.Instance | BindingFlags.Public | BindingFlags.DeclaredOnly;
        HashSet<string> names = [];
        foreach (Type at in line)
        {
            foreach (FieldInfo field in at.GetFields(declared))
            {
                // The name is claimed last, so a rejected member does not block one of the same
                // name further down. Among accepted ones the base's entry wins.
                if (!field.IsInitOnly && Counts(field, field.FieldType) && names.Add(field.Name))
                {
                    found.Add(new ContentMember(field, field.FieldType));
                }
            }

            foreach (PropertyInfo property in at.GetProperties(declared))
            {
                bool settable = property.GetMethod is { IsPublic: true } && property.SetMethod is { IsPublic: true };
                // Indexers are left out because Get and Set pass no index.
                if (settable && property.GetIndexParameters().Length == 0 && Counts(property, property.PropertyType) && names.Add(property.Name))
                {
                    found.Add(new ContentMember(property, property.PropertyType));
                }
            }
        }

        return [.. found];
    }

    private static bool Counts(MemberInfo member, Type type) =>
        !typeof(Delegate).IsAssignableFrom(type) && !member.IsDefined(typeof(TransientAttribute));
}
