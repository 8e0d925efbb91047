/*
 * Sorts types into kinds of numbers with a fixed table, by which StrConv picks its parser, and
 * reaches fields, properties and static methods by name through reflection. A missing member is no
 * error: the field methods return false, the property read null and StaticCall the given default.
 * A value or instance that does not fit the member still throws.
 */
using System.Diagnostics.CodeAnalysis;
using System.Reflection;

namespace QaviFramework;

/// <summary>Asks types what they are, and reads and writes their members by name.</summary>
public static class TypeExt
{
    /// <summary>
    /// An instance member needs an object passed along; null does only for static ones. Static
    /// members inherited from a base class are not found with these flags.
    /// </summary>
    private const BindingFlags PublicMembers = BindingFlags.Public | BindingFlags.Instance | BindingFlags.Static;

    private static readonly Dictionary<Type, NumericType> g_numTypeMap = new()
    {
        [typeof(byte)] = NumericType.Byte,
        [typeof(sbyte)] = NumericType.SByte,
        [typeof(short)] = NumericType.Int16,
        [typeof(int)] = NumericType.Int32,
        [typeof(long)] = NumericType.Int64,
        [typeof(ushort)] = NumericType.UInt16,
        [typeof(uint)] = NumericType.UInt32,
        [typeof(ulong)] = NumericType.UInt64,
        [typeof(float)] = NumericType.Float,
        [typeof(double)] = NumericType.Double,
        [typeof(decimal)] = NumericType.Decimal,
    };

    /// <summary>
    /// A type outside the table gives the enumeration's zero value, so NaN has to stay 0.
    /// </summary>
    public static NumericType GetNumericType(this Type type) => g_numTypeMap.GetValueOrDefault(type);

    public static bool IsNumericType(this Type type) => g_numTypeMap.ContainsKey(type);

    /// <summary>
    /// True for int?, false for plain int, which has no underlying type.
    /// </summary>
    public static bool IsNullableNumericType(this Type type) => Nullable.GetUnderlyingType(type) is { } inner && inner.IsNumericType();

    /// <exception cref="InvalidCastException">The field holds another type.</exception>
    public static bool GetFieldValue<T>(this Type type, string fieldName, [MaybeNull] out T value, object? obj = null)
    {
        FieldInfo? field = type.GetField(fieldName, PublicMembers);
        // Unboxing does not convert, so an int field cannot be read as long.
        value = field is null ? default : (T?)field.GetValue(obj);
        return field is not null;
    }

    public static bool SetFieldValue(this Type type, string name, object? value, object? inst = null, BindingFlags flags = PublicMembers)
    {
        FieldInfo? field = type.GetField(name, flags);
        field?.SetValue(inst, value);
        return field is not null;
    }

    /// <summary>
    /// Null can mean a missing property or one that holds null.
    /// </summary>
    public static object? GetPropertyValue(this Type type, string name, object? inst = null, BindingFlags flags = PublicMembers) =>
        type.GetProperty(name, flags)?.GetValue(inst);

    /// <summary>Calls a static method, hidden and inherited ones included.</summary>
    public static T StaticCall<T>(this Type type, string methodName, object?[]? param = null, T defReturn = default!)
    {
        const BindingFlags any = BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.FlattenHierarchy;
        // An overloaded name throws an AmbiguousMatchException, and an error inside the method
        // arrives wrapped in a TargetInvocationException. A null result is returned as it is, not
        // replaced by the default.
        return type.GetMethod(methodName, any) is { } method ? (T)method.Invoke(null, param)! : defReturn;
    }
}
