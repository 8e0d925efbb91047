namespace QaviBind;

/// <summary>Sets a <see cref="UIDataBindChange"/> off at each change for which its conditions hold.</summary>
public sealed class UIDataBindChangeCondition : UIDataBindBool
{
    /// <summary>The one on the same element when the layout names none.</summary>
    public UIDataBindChange? Change { get; set; }

    protected override void OnRefreshData()
    {
        base.OnRefreshData();
        if (!Change)
        {
            Change = GetComponent<UIDataBindChange>();
        }
    }

    protected override void OnValueChanged()
    {
        if (Change && GetResult())
        {
            Change.ChangeDataValue();
        }
    }
}
