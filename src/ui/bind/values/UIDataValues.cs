/*
 * Supplies the concrete observable values, one sealed class for each kind of data a screen can
 * bind. The base class runs a change: SetValue asks EqualsValue here whether the new value
 * differs, stores it through SetValueFrom and tells the listeners. Order serves the operators <,
 * >, <= and >=, and a null from it makes all four false. The list classes also replace the storing
 * step, so that their list instance stays the same.
 */
using System.Globalization;
using System.Numerics;
using QaviFramework;
using Tovan.Engine.Maths;

namespace QaviBind;

public sealed class UIDataValueBool : UIDataValueBase<bool>
{
    public override EUIBindDataType UIBindDataType => EUIBindDataType.Bool;

    protected override bool EqualsValue(bool value) => Value == value;

    /// <summary>
    /// After the log, the null makes even &lt;= false between two equal bools.
    /// </summary>
    protected override int? Order(bool other, string sign)
    {
        Logger.LogError("注意你正在对比2个bool的 大小 " + sign);
        return null;
    }
}

/// <summary>No text and an empty text are two values.</summary>
public sealed class UIDataValueString : UIDataValueBase<string?>
{
    public override EUIBindDataType UIBindDataType => EUIBindDataType.String;

    /// <summary>
    /// Ordinal, so "a" and "A" differ and culture plays no part.
    /// </summary>
    protected override bool EqualsValue(string? value) => string.Equals(Value, value, StringComparison.Ordinal);
}

public sealed class UIDataValueInt : UIDataValueBase<int>
{
    public override EUIBindDataType UIBindDataType => EUIBindDataType.Int;

    protected override bool EqualsValue(int value) => Value == value;

    protected override int? Order(int other, string sign) => Value.CompareTo(other);
}

public sealed class UIDataValueLong : UIDataValueBase<long>
{
    public override EUIBindDataType UIBindDataType => EUIBindDataType.Long;

    protected override bool EqualsValue(long value) => Value == value;

    protected override int? Order(long other, string sign) => Value.CompareTo(other);
}

public sealed class UIDataValueUInt : UIDataValueBase<uint>
{
    public override EUIBindDataType UIBindDataType => EUIBindDataType.Uint;

    protected override bool EqualsValue(uint value) => Value == value;

    protected override int? Order(uint other, string sign) => Value.CompareTo(other);
}

public sealed class UIDataValueFloat : UIDataValueBase<float>
{
    private const float Tolerance = 1e-4f;

    public override EUIBindDataType UIBindDataType => EUIBindDataType.Float;

    /// <summary>
    /// With 1 stored, 1.00005 is no change and is not stored, so small steps are measured from the
    /// last stored value until they add up. NaN equals nothing, not even itself, so setting it
    /// again is stored and told again.
    /// </summary>
    protected override bool EqualsValue(float value) => MathF.Abs(Value - value) < Tolerance;

    /// <summary>
    /// CompareTo alone would put NaN below every number; null makes the comparisons with it false.
    /// </summary>
    protected override int? Order(float other, string sign) => float.IsNaN(Value) || float.IsNaN(other) ? null : Value.CompareTo(other);
}

public sealed class UIDataValueVector2 : UIDataValueBase<Vector2>
{
    /// <summary>The square of 1e-5, for vectors and colours alike.</summary>
    internal const float SquaredTolerance = 9.9999994e-11f;

    public override EUIBindDataType UIBindDataType => EUIBindDataType.Vector2;

    public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"X:{Value.X} Y:{Value.Y}");

    /// <summary>
    /// A shift of 0.00002 gives 4e-10 and is a change; one of 0.000005 gives 2.5e-11 and is not.
    /// </summary>
    protected override bool EqualsValue(Vector2 value) => Vector2.DistanceSquared(Value, value) < SquaredTolerance;
}

public sealed class UIDataValueVector3 : UIDataValueBase<Vector3>
{
    public override EUIBindDataType UIBindDataType => EUIBindDataType.Vector3;

    public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"X:{Value.X} Y:{Value.Y} Z:{Value.Z}");

    protected override bool EqualsValue(Vector3 value) => Vector3.DistanceSquared(Value, value) < UIDataValueVector2.SquaredTolerance;
}

/// <summary>White to begin with.</summary>
public sealed class UIDataValueColor : UIDataValueBase<Colour>
{
    public UIDataValueColor() => Value = Colour.White;

    public override EUIBindDataType UIBindDataType => EUIBindDataType.Color;

    public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"RGBA({Value.R:F3}, {Value.G:F3}, {Value.B:F3}, {Value.A:F3})");

    protected override bool EqualsValue(Colour value) => Vector4.DistanceSquared(Value.ToVector(), value.ToVector()) < UIDataValueVector2.SquaredTolerance;

    protected override int? Order(Colour other, string sign)
    {
        Logger.LogError("请不要比较这个类型 {0}", UIBindDataType);
        return null;
    }
}

/// <summary>Keeps one list for its whole life; what is set is copied into it.</summary>
public abstract class UIDataValueList<T> : UIDataValueBase<List<T>>
{
    /// <summary>
    /// Must call the base's storing step: the override below works on the list in Value, which is
    /// still null here.
    /// </summary>
    protected UIDataValueList() => base.SetValueFrom([]);

    public override string ToString() => Value.ToString()!;

    protected override void SetValueFrom(List<T> value)
    {
        // Without this check, handing over the own list would clear it before it is copied.
        if (!ReferenceEquals(Value, value))
        {
            Value.Clear();
            Value.AddRange(value);
        }
    }

    /// <summary>
    /// The sequence counts: [1, 2] and [2, 1] differ. A list changed in place equals itself, so
    /// SetValue then needs force to tell of it.
    /// </summary>
    protected override bool EqualsValue(List<T> value) => Value.SequenceEqual(value);

    /// <summary>
    /// Compares lengths only: [9] lies below [1, 1].
    /// </summary>
    protected override int? Order(List<T> other, string sign) => Value.Count.CompareTo(other.Count);
}

public sealed class UIDataValueListInt : UIDataValueList<int>
{
    public override EUIBindDataType UIBindDataType => EUIBindDataType.List_Int;
}

public sealed class UIDataValueListLong : UIDataValueList<long>
{
    public override EUIBindDataType UIBindDataType => EUIBindDataType.List_Long;
}
