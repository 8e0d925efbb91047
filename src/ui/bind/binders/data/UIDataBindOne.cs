using Tovan.Engine;
using Tovan.Engine.Interface;

namespace QaviBind;

/// <summary>Hands one data value to a component of its element.</summary>
public abstract class UIDataBindOne<TElement, TValue> : UIDataBindSelectBase
    where TElement : Component
{
    /// <summary>The one on the same element when the layout names none.</summary>
    public TElement? Element { get; set; }

    public override int SelectMax() => 1;

    protected abstract void Show(TElement element, TValue value);

    protected override void OnRefreshData() => Element = Element ? Element : GetComponent<TElement>();

    protected override void OnValueChanged()
    {
        if (Element)
        {
            Show(Element, GetFirstValue<TValue>());
        }
    }

    private protected static int Bit(EUIBindDataType type) => 1 << (int)type;
}

/// <summary>Keeps a drop-down and a number equal, both ways.</summary>
public sealed class UIDataBindDropdown : UIDataBindOne<DropDown, int>
{
    public override int Mask() => Bit(EUIBindDataType.Int);

    protected override void Show(DropDown element, int value)
    {
        if (element.Value != value)
        {
            element.Value = value;
        }
    }

    protected override void OnRefreshData()
    {
        base.OnRefreshData();
        if (Element)
        {
            Element.Changed.Remove(Write);
            Element.Changed.Add(Write);
        }
    }

    protected override void OnDestroyed()
    {
        if (Element)
        {
            Element.Changed.Remove(Write);
        }

        base.OnDestroyed();
    }

    private void Write(int index) => SetFirstValue(index, force: false);
}
