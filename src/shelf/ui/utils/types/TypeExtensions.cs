using System.Reflection;

namespace QaviFramework;

/// <summary>More questions to types.</summary>
public static class TypeExtensions
{
    /// <summary>A value type that is neither a plain number nor an enumeration.</summary>
    public static bool IsStruct(this Type type) => type is { IsValueType: true, IsPrimitive: false, IsEnum: false };

    /// <summary>The own fields first, then those of each base.</summary>
    public static FieldInfo[] GetFieldInfosIncludingBaseClasses(this Type type, BindingFlags flags)
    {
        List<FieldInfo> fields = [];
        for (Type? at = type; at is not null && at != typeof(object); at = at.BaseType)
        {
            foreach (FieldInfo field in at.GetFields(flags))
            {
                if (!fields.Exists(f => f.Name == field.Name && f.DeclaringType == field.DeclaringType))
                {
                    fields.Add(field);
                }
            }
        }

        return [.. fields];
    }
}
