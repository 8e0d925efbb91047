/*
 * Holds one condition for UIDataBindBool, which creates, refreshes and combines them. Refresh
 * takes the data entry and keeps the reference of the same type as its value. GetResult compares
 * the two by that type, with Holds turning the sign of a CompareTo into an answer for the chosen
 * CompareMode, and applies Reverse last.
 */
using QaviFramework;
using Tovan.Engine;
using Tovan.Engine.Maths;

namespace QaviBind;

/// <summary>One condition: a data value against a reference of the same type.</summary>
[ContentRecord]
public sealed class UIDataBoolRef
{
    public UIDataBoolRef()
    {
    }

    public UIDataBoolRef(UIData data) => Refresh(data);

    /// <summary>The table's own entry, once bound.</summary>
    [Transient]
    public UIData? Data { get; private set; }

    public string DataName { get; set; } = "";

    public UICompareModeEnum CompareMode { get; set; } = UICompareModeEnum.Equal;

    public UIDataValue? ReferenceData { get; set; }

    /// <summary>Negates the result.</summary>
    public bool Reverse { get; set; }

    public void Refresh(UIData data)
    {
        Data = data;
        DataName = data.Name;
        // Without a value the type is unknown, so mode and reference stay as they were; entry and
        // name are already taken over.
        if (data.DataValue is not { } value)
        {
            return;
        }

        // These two types know only equality, so a mode set earlier is overwritten; "not equal" is
        // had through Reverse.
        if (value.UIBindDataType is EUIBindDataType.Bool or EUIBindDataType.String)
        {
            CompareMode = UICompareModeEnum.Equal;
        }

        // A missing reference has a null type, which differs too, so the first binding creates
        // one. A reference of the right type is kept, and its configured value survives a refresh.
        if (ReferenceData?.UIBindDataType != value.UIBindDataType)
        {
            ReferenceData = UIDataHelper.GetNewDataValue(value);
        }
    }

    /// <summary>Whether the order of the two matters at all.</summary>
    public bool ShowCompareMode() => Data?.DataValue?.UIBindDataType is EUIBindDataType.Int or EUIBindDataType.Float;

    /// <summary>False without a value, reversed or not.</summary>
    public bool GetResult()
    {
        if (Data?.DataValue is not { } value || ReferenceData is not { } reference)
        {
            return false;
        }

        bool result;
        switch (value.UIBindDataType)
        {
            case EUIBindDataType.Bool:
                result = value.GetValue<bool>() == reference.GetValue<bool>();
                break;
            case EUIBindDataType.String when CompareMode == UICompareModeEnum.Equal:
                result = string.Equals(value.GetValue<string?>(), reference.GetValue<string?>(), StringComparison.Ordinal);
                break;
            case EUIBindDataType.String:
                Logger.LogError("String 的 bool 比较只支持 == 取反就是 != 不支持其他");
                result = false;
                break;
            case EUIBindDataType.Int:
                result = Holds(value.GetValue<int>().CompareTo(reference.GetValue<int>()));
                break;
            case EUIBindDataType.Float:
                (float data, float than) = (value.GetValue<float>(), reference.GetValue<float>());
                // Only Equal uses the tolerant comparison; the four order modes go by the exact
                // sign.
                result = CompareMode == UICompareModeEnum.Equal ? MathEx.NearlyEqual(data, than) : Holds(data.CompareTo(than));
                break;
            default:
                Logger.LogError("类型比较 不支持这个类型 {0}", value.UIBindDataType);
                // Returns directly, so Reverse cannot turn an unsupported type into true.
                return false;
        }

        return result ^ Reverse;
    }

    /// <summary>
    /// The order is negative when the data value is the smaller one: 3 against 5 satisfies Less and
    /// LessEqual, and fails the other three.
    /// </summary>
    private bool Holds(int order)
    {
        switch (CompareMode)
        {
            case UICompareModeEnum.Less: return order < 0;
            case UICompareModeEnum.LessEqual: return order <= 0;
            case UICompareModeEnum.Equal: return order == 0;
            case UICompareModeEnum.Great: return order > 0;
            case UICompareModeEnum.GreatEqual: return order >= 0;
            default:
                Logger.LogError("不可能有其他类型 不允许扩展 {0}", CompareMode);
                return false;
        }
    }
}
