/*
 * Turns the selected data values into one string and hands it to a text component. A change first
 * asks ExistText, then either writes the first value alone or fills Format with all the selected
 * values. The base class decides on content and visibility, while subclasses reach the component
 * through the abstract methods. UIDataBindText does this for Text, and its setters rely on
 * ExistText having found the component beforehand.
 */
using System.Globalization;
using QaviFramework;
using Tovan.Engine.Interface;

namespace QaviBind;

/// <summary>Writes data values into a text, alone or within a format such as "{0}/{1}".</summary>
public abstract class UIDataBindTextBase : UIDataBindSelectBase
{
    /// <summary>
    /// Kept between changes and replaced only when the number of selected values differs.
    /// </summary>
    private string?[] m_ParamList = [];

    /// <summary>Empty: the text is the first value.</summary>
    public string Format { get; set; } = "";

    /// <summary>Hides the text while it is empty.</summary>
    public bool ChangeEnabled { get; set; } = true;

    public bool NumberPrecision { get; set; }

    /// <summary>How numbers with a fraction are written when <see cref="NumberPrecision"/> is set.</summary>
    public string NumberPrecisionStr { get; set; } = "F1";

    public override int Mask() => AnyType;

    public void BaseSetEnabled(bool set)
    {
        if (ChangeEnabled)
        {
            SetEnabled(set);
        }
    }

    protected abstract void OnInit();

    protected abstract void SetEnabled(bool enabled);

    protected abstract void SetText(string text);

    protected abstract bool ExistText();

    protected override void OnRefreshData() => OnInit();

    protected override void OnValueChanged()
    {
        if (!ExistText())
        {
            return;
        }

        // With a format but no selected values, the plain branch runs and yields an empty text.
        if (Format.Length > 0 && DataSelectDic.Count > 0)
        {
            ShowFormat();
            return;
        }

        string text = TextOf(First);
        BaseSetEnabled(text.Length > 0);
        SetText(text);
    }

    private void ShowFormat()
    {
        if (m_ParamList.Length != DataSelectDic.Count)
        {
            m_ParamList = new string[DataSelectDic.Count];
        }

        int next = 0;
        // Placeholders follow the order in which DataSelectDic yields its values: {0} is the
        // first.
        foreach (UIDataSelect select in DataSelectDic.Values)
        {
            m_ParamList[next++] = TextOf(select);
        }

        // A formatted text is shown even when its values are empty.
        BaseSetEnabled(true);
        try
        {
            // The arguments are strings already, so a number format inside a placeholder, as in
            // {0:F2}, has no effect. A placeholder without a value, such as {1} with one value
            // selected, throws; the error is logged and the former text stays.
            SetText(string.Format(CultureInfo.InvariantCulture, Format, m_ParamList));
        }
        catch (FormatException error)
        {
            Logger.LogError(Name + " 字符串拼接Format 出错请检查是否有拼写错误  " + Format);
            Logger.LogError(error.Message);
        }
    }

    /// <summary>
    /// Unbound or missing values give an empty string. With NumberPrecision on and "F1", the float
    /// 3.14159 becomes "3.1"; other types keep their own text form.
    /// </summary>
    private string TextOf(UIDataSelect? select) => select?.Data?.DataValue switch
    {
        null => "",
        UIDataValueFloat number when NumberPrecision => number.GetValue().ToString(NumberPrecisionStr, CultureInfo.InvariantCulture),
        { } value => value.GetValueToString(),
    };
}

public class UIDataBindText : UIDataBindTextBase
{
    private Text? m_Text;

    public Text? Text
    {
        get => m_Text;
        set => m_Text = value;
    }

    protected override void OnInit()
    {
        if (!ExistText())
        {
            Logger.LogError(Name + " 错误没有 Text 组件");
        }
        else if (!ChangeEnabled && !m_Text!.Enabled)
        {
            Logger.LogError(Name + " 当前文本禁止修改Enabled 且当前处于隐藏状态 可能会出现问题 请检查");
        }
    }

    protected override void SetEnabled(bool enabled) => m_Text!.Enabled = enabled;

    protected override void SetText(string text) => m_Text!.Value = text;

    protected override bool ExistText()
    {
        // Looks on the same element only when no text is set, and keeps what it finds for the
        // setters.
        m_Text = m_Text ? m_Text : GetComponent<Text>();
        return m_Text;
    }
}
