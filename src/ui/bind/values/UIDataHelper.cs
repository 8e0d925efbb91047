/*
 * Gives typed access to UIDataValue and UIData where the caller does not hold the concrete class.
 * Calls on an entry go on to its DataValue; typed calls pass through GetDataValueBase or the typed
 * ValueOf, which log a mismatch and give null, so that the caller falls back to a default, false
 * or no action. GetValueObject and GetNewDataValue choose by EUIBindDataType instead, so a new
 * kind needs a case in both.
 */
using System.Numerics;
using QaviFramework;
using Tovan.Engine.Maths;

namespace QaviBind;

/// <summary>Reads, writes and watches data values by code that does not know their class; a wrong type is logged, not thrown.</summary>
public static class UIDataHelper
{
    /// <summary>
    /// On a wrong type the answer is the default of T: 0 for int, but null for a class, although
    /// the signature does not show it.
    /// </summary>
    public static T GetValue<T>(this UIDataValue self) => self.GetValue<T>(default!);

    /// <summary>
    /// Nothing is converted: asking an int value for long logs an error and gives defaultValue. A
    /// null held by the value itself is passed on, not replaced.
    /// </summary>
    public static T GetValue<T>(this UIDataValue self, T defaultValue) => GetDataValueBase<T>(self) is { } typed ? typed.GetValue() : defaultValue;

    /// <summary>
    /// The entry must have a DataValue; unlike the callback methods further down, the calls that
    /// read or write an entry do not look first.
    /// </summary>
    public static T GetValue<T>(this UIData self) => self.DataValue!.GetValue<T>();

    public static T GetValue<T>(this UIData self, T defaultValue) => self.DataValue!.GetValue(defaultValue);

    public static string GetValueToString(this UIDataValue self) => self.ToString() ?? "";

    public static string GetValueToString(this UIData self) => self.DataValue!.GetValueToString();

    /// <summary>
    /// Each case names the T its value class must have, so a kind and its T have to change
    /// together. Value types such as int come back boxed.
    /// </summary>
    public static object? GetValueObject(this UIDataValue self)
    {
        switch (self.UIBindDataType)
        {
            case EUIBindDataType.Bool: return self.GetValue<bool>();
            case EUIBindDataType.String: return self.GetValue<string?>();
            case EUIBindDataType.Int: return self.GetValue<int>();
            case EUIBindDataType.Float: return self.GetValue<float>();
            case EUIBindDataType.Vector3: return self.GetValue<Vector3>();
            case EUIBindDataType.List_Int: return self.GetValue<List<int>>();
            case EUIBindDataType.List_Long: return self.GetValue<List<long>>();
            case EUIBindDataType.List_String: return self.GetValue<List<string>>();
            case EUIBindDataType.Long: return self.GetValue<long>();
            case EUIBindDataType.Uint: return self.GetValue<uint>();
            case EUIBindDataType.Ulong: return self.GetValue<ulong>();
            case EUIBindDataType.Double: return self.GetValue<double>();
            case EUIBindDataType.Vector2: return self.GetValue<Vector2>();
            case EUIBindDataType.Color: return self.GetValue<Colour>();
            default:
                Logger.LogError("此类型未实现 {0}", self.UIBindDataType);
                return "null";
        }
    }

    public static object? GetValueObject(this UIData self) => self.DataValue!.GetValueObject();

    /// <returns>Whether the type fits, also when nothing changed.</returns>
    public static bool Set<T>(this UIDataValue self, T value, bool force = false)
    {
        if (GetDataValueBase<T>(self) is not { } typed)
        {
            return false;
        }

        typed.SetValue(value, force);
        return true;
    }

    public static bool Set<T>(this UIData self, T value, bool force = false) => self.DataValue!.Set(value, force);

    /// <summary>A forced copy that tells everybody.</summary>
    public static bool SetValueFrom(this UIData self, UIDataValue? dataValue) => self.DataValue!.SetValueFrom(dataValue);

    /// <returns>Whether the own type fits, also when the copy failed.</returns>
    public static bool SetValueFrom<T>(this UIDataValue self, UIDataValue? dataValue, bool force = false)
    {
        if (GetDataValueBase<T>(self) is not { } typed)
        {
            return false;
        }

        // Just the own type was tested; dataValue is handed on unchecked, null included.
        typed.SetValueFrom(dataValue, force);
        return true;
    }

    public static bool SetValueFrom<T>(this UIData self, UIDataValue? dataValue, bool force = false) => self.DataValue!.SetValueFrom<T>(dataValue, force);

    public static UIDataValue GetNewDataValue(EUIBindDataType dataType)
    {
        switch (dataType)
        {
            case EUIBindDataType.Bool: return new UIDataValueBool();
            case EUIBindDataType.String: return new UIDataValueString();
            case EUIBindDataType.Int: return new UIDataValueInt();
            case EUIBindDataType.Float: return new UIDataValueFloat();
            case EUIBindDataType.Vector3: return new UIDataValueVector3();
            case EUIBindDataType.List_Int: return new UIDataValueListInt();
            case EUIBindDataType.List_Long: return new UIDataValueListLong();
            case EUIBindDataType.Long: return new UIDataValueLong();
            case EUIBindDataType.Uint: return new UIDataValueUInt();
            case EUIBindDataType.Vector2: return new UIDataValueVector2();
            case EUIBindDataType.Color: return new UIDataValueColor();
            default:
                Logger.LogError("没有实现这个类型 {0}", dataType);
                // Callers get an object for every kind: List_String, Ulong and Double end here
                // with an int value, and reading that as double is then logged as a wrong type.
                return new UIDataValueInt();
        }
    }

    /// <summary>A fresh value of the same class.</summary>
    public static UIDataValue GetNewDataValue(UIDataValue dataValue) => GetNewDataValue(dataValue.UIBindDataType);

    /// <summary>
    /// For an entry without a value, ValueOf logs the entry's name and the subscription is skipped.
    /// </summary>
    public static void AddValueChangeAction(this UIData self, Action callback) => ValueOf(self)?.AddValueChangeAction(callback);

    public static void RemoveValueChangeAction(this UIData self, Action callback) => ValueOf(self)?.RemoveValueChangeAction(callback);

    /// <summary>
    /// A callback for long on an int value is logged and not added.
    /// </summary>
    public static void AddValueChangeAction<T>(this UIData self, Action<T, T> callback) => ValueOf<T>(self)?.AddValueChangeAction(callback);

    public static void RemoveValueChangeAction<T>(this UIData self, Action<T, T> callback) => ValueOf<T>(self)?.RemoveValueChangeAction(callback);

    /// <summary>
    /// Needs a self that is not null, because the log line reads its type.
    /// </summary>
    private static UIDataValueBase<T>? GetDataValueBase<T>(UIDataValue self)
    {
        if (self is UIDataValueBase<T> typed)
        {
            return typed;
        }

        Logger.LogError("获取值转型失败，当前类型是: {0} 不是：{1}", self.UIDataValueType, typeof(T).Name);
        return null;
    }

    private static UIDataValue? ValueOf(UIData data)
    {
        if (data.DataValue is null)
        {
            Logger.LogError(data.Name + " 这个数据没有值");
        }

        return data.DataValue;
    }

    private static UIDataValueBase<T>? ValueOf<T>(UIData data)
    {
        // T cannot be inferred here, so this calls the untyped overload and not itself. That one
        // logs a missing value, which keeps it apart from the wrong type below; either case gives
        // one message.
        if (ValueOf(data) is not { } value)
        {
            return null;
        }

        if (value is not UIDataValueBase<T> typed)
        {
            Logger.LogError(data.Name + " 这个数据值类型不是 " + typeof(T).Name);
            return null;
        }

        return typed;
    }
}
