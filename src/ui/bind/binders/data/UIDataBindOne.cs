using System.Numerics;
using QaviFramework;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;
using Tovan.Engine.Motion;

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

/// <summary>Plays the clip that the value names.</summary>
public sealed class UIDataBindAnimationByName : UIDataBindOne<Animator, string?>
{
    public List<string> AllClipName { get; set; } = [];

    public override int Mask() => Bit(EUIBindDataType.String);

    protected override void Show(Animator element, string? value)
    {
        if (string.IsNullOrEmpty(value))
        {
            return;
        }

        if (AllClipName.Contains(value))
        {
            element.Play(value);
        }
        else
        {
            Logger.LogErrorContext(this, Name + " 播放失败 请检查动画名称是否存在 " + value);
        }
    }
}

public sealed class UIDataBindColor : UIDataBindOne<Graphic, Colour>
{
    public override int Mask() => Bit(EUIBindDataType.Color);

    protected override void Show(Graphic element, Colour value) => element.Colour = value;
}

/// <summary>The third coordinate is 0.</summary>
public sealed class UIDataBindRectPos2 : UIDataBindOne<RectTransform, Vector2>
{
    public bool LocalPosition { get; set; } = true;

    public override int Mask() => Bit(EUIBindDataType.Vector2);

    protected override void Show(RectTransform element, Vector2 value) => UIDataBindRectPos3.Place(element, new Vector3(value, 0), LocalPosition);
}

public sealed class UIDataBindRectPos3 : UIDataBindOne<RectTransform, Vector3>
{
    public bool LocalPosition { get; set; } = true;

    public override int Mask() => Bit(EUIBindDataType.Vector3);

    internal static void Place(RectTransform element, Vector3 position, bool isLocal)
    {
        if (isLocal)
        {
            element.LocalPosition = position;
        }
        else
        {
            element.Position = position;
        }
    }

    protected override void Show(RectTransform element, Vector3 value) => Place(element, value, LocalPosition);
}

/// <summary>Turns by the value in degrees, about the axis that <see cref="TargetRot"/> names.</summary>
public sealed class UIDataBindRectRot1 : UIDataBindOne<RectTransform, float>
{
    public Vector3 TargetRot { get; set; } = Vector3.UnitZ;

    public override int Mask() => Bit(EUIBindDataType.Float);

    protected override void Show(RectTransform element, float value) => element.EulerAngles = TargetRot * value;
}

/// <summary>Degrees.</summary>
public sealed class UIDataBindRectRot3 : UIDataBindOne<RectTransform, Vector3>
{
    public override int Mask() => Bit(EUIBindDataType.Vector3);

    protected override void Show(RectTransform element, Vector3 value) => element.EulerAngles = value;
}

/// <summary>Scales by the value times <see cref="Target"/>, which by itself is x alone.</summary>
public sealed class UIDataBindRectScale1 : UIDataBindOne<RectTransform, float>
{
    public Vector3 Target { get; set; } = Vector3.UnitX;

    public override int Mask() => Bit(EUIBindDataType.Float);

    protected override void Show(RectTransform element, float value) => element.LocalScale = Target * value;
}

public sealed class UIDataBindRectScale3 : UIDataBindOne<RectTransform, Vector3>
{
    public override int Mask() => Bit(EUIBindDataType.Vector3);

    protected override void Show(RectTransform element, Vector3 value) => element.LocalScale = value;
}

/// <summary>The size beyond what the anchors span.</summary>
public sealed class UIDataBindRectSize : UIDataBindOne<RectTransform, Vector2>
{
    public override int Mask() => Bit(EUIBindDataType.Vector2);

    protected override void Show(RectTransform element, Vector2 value) => element.SizeDelta = value;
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
