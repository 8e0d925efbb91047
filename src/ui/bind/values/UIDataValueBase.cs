using QaviFramework;

namespace QaviBind;

/// <summary>One observable value. Binders hear of every stored change; typed listeners also get the old value.</summary>
public abstract class UIDataValueBase<T> : UIDataValue, IUIDataValue<T>
{
    private T m_Value = default!;
    private Action<T, T>? m_OnValueChangeAction;

    /// <summary>What the layout gives it to begin with; nobody is told.</summary>
    public T Value
    {
        get => m_Value;
        set => SetValueFrom(value);
    }

    public override Type UIDataValueType => typeof(T);

    public static bool operator ==(UIDataValueBase<T>? a, UIDataValueBase<T>? b) => a is null ? b is null : a.Equals(b);

    public static bool operator !=(UIDataValueBase<T>? a, UIDataValueBase<T>? b) => !(a == b);

    public static bool operator <(UIDataValueBase<T> a, UIDataValueBase<T> b) => a.Order(b.m_Value, "<") < 0;

    public static bool operator >(UIDataValueBase<T> a, UIDataValueBase<T> b) => a.Order(b.m_Value, ">") > 0;

    public static bool operator <=(UIDataValueBase<T> a, UIDataValueBase<T> b) => a.Order(b.m_Value, "<=") <= 0;

    public static bool operator >=(UIDataValueBase<T> a, UIDataValueBase<T> b) => a.Order(b.m_Value, ">=") >= 0;

    public virtual T GetValue() => m_Value;

    /// <param name="value">The new value; lists are copied.</param>
    /// <param name="force">Store and tell also what is no change.</param>
    /// <param name="notify">Tell the typed listeners; binders always hear of it.</param>
    /// <returns>Whether it was stored.</returns>
    public bool SetValue(T value, bool force = false, bool notify = true)
    {
        if (!force && EqualsValue(value))
        {
            return false;
        }

        T old = m_Value;
        SetValueFrom(value);
        InvokeValueChangAction();
        if (notify)
        {
            InvokeValueChangAction(value, old);
        }

        return true;
    }

    public override bool SetValueFrom(UIDataValue? dataValue) => SetValueFrom(dataValue, force: true);

    public bool SetValueFrom(UIDataValue? dataValue, bool force, bool notify = true)
    {
        switch (dataValue)
        {
            case null:
                Logger.LogError("{0} 失败，Value为空", typeof(T).Name);
                return false;
            case UIDataValueBase<T> same:
                return SetValue(same.GetValue(), force, notify);
            default:
                Logger.LogError("失败，类型不一致 当前类型 {0} 传入类型 {1}", typeof(T).Name, dataValue.UIDataValueType);
                return false;
        }
    }

    /// <summary>A listener is held once, at the end of the order. It gets the new value, then the old one.</summary>
    public void AddValueChangeAction(Action<T, T> callback)
    {
        m_OnValueChangeAction -= callback;
        m_OnValueChangeAction += callback;
    }

    public void RemoveValueChangeAction(Action<T, T> callback) => m_OnValueChangeAction -= callback;

    public void InvokeValueChangAction(T newValue, T oldValue)
    {
        if (m_OnValueChangeAction is { } listeners)
        {
            try
            {
                listeners(newValue, oldValue);
            }
            catch (Exception error)
            {
                Logger.LogError(error);
                throw;
            }
        }
    }

    public virtual bool Equals(UIDataValueBase<T>? other) =>
        other is not null && (ReferenceEquals(this, other) || (GetType() == other.GetType() && EqualsValue(other.m_Value)));

    /// <summary>Equal to a loose value of its type, not to another data value.</summary>
    public override bool Equals(object? obj) => ReferenceEquals(this, obj) || (obj is T value && obj.GetType() == typeof(T) && EqualsValue(value));

    public override int GetHashCode() => m_Value?.GetHashCode() ?? 0;

    public override string ToString() => Convert.ToString(m_Value, System.Globalization.CultureInfo.InvariantCulture) ?? "";

    protected virtual void SetValueFrom(T value) => m_Value = value;

    protected abstract bool EqualsValue(T value);

    /// <summary>Below, at or above zero as the own value lies to the other one; null where no order holds.</summary>
    protected virtual int? Order(T other, string sign) => null;
}
