/*
 * Reduces a list of conditions to one bool. OnRefreshData matches that list to the selected data
 * values through DataRefs.Reconcile, and GetResult then evaluates it with And or Or. Subclasses
 * such as UIDataBindActive call GetResult from OnValueChanged and decide what the answer does.
 */
using QaviFramework;

namespace QaviBind;

/// <summary>A binder that shows one yes or no, made of conditions on its data values.</summary>
public abstract class UIDataBindBool : UIDataBindSelectBase
{
    private const int BoolStringIntFloat = 15;

    private List<UIDataBoolRef> m_Datas = [];

    public UIBooleanLogic BooleanLogic { get; set; }

    public List<UIDataBoolRef> Datas
    {
        get => m_Datas;
        set => m_Datas = value;
    }

    public override int Mask() => BoolStringIntFloat;

    /// <summary>False without conditions. It looks no further than it must.</summary>
    public bool GetResult()
    {
        // TrueForAll is true for an empty list, so without this check And would yield true when
        // there is nothing to test.
        if (m_Datas.Count == 0)
        {
            return false;
        }

        switch (BooleanLogic)
        {
            case UIBooleanLogic.And: return m_Datas.TrueForAll(static condition => condition.GetResult());
            case UIBooleanLogic.Or: return m_Datas.Exists(static condition => condition.GetResult());
            default:
                Logger.LogError("没有其他逻辑 也不允许有其他逻辑 {0}", BooleanLogic);
                return false;
        }
    }

    protected override void OnRefreshData() => DataRefs.Reconcile(
        m_Datas,
        DataSelectDic.Values,
        static condition => condition.Data,
        static condition => condition.DataName,
        static (condition, data) => condition.Refresh(data),
        static data => new UIDataBoolRef(data));
}
