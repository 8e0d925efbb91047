/*
 * Writes data values into the position, rotation, scale or size of a RectTransform. Each binder
 * names the data type it accepts in Mask and assigns the value in Show. The binders for a single
 * float multiply a configurable vector by it to get three components, while both position binders
 * share the Place method.
 */
using System.Numerics;
using Tovan.Engine;

namespace QaviBind;

/// <summary>The third coordinate is 0.</summary>
public sealed class UIDataBindRectPos2 : UIDataBindOne<RectTransform, Vector2>
{
    public bool LocalPosition { get; set; } = true;

    public override int Mask() => Bit(EUIBindDataType.Vector2);

    /// <summary>
    /// A value of (3, 4) is placed as (3, 4, 0), so a depth set elsewhere is overwritten.
    /// </summary>
    protected override void Show(RectTransform element, Vector2 value) => UIDataBindRectPos3.Place(element, new Vector3(value, 0), LocalPosition);
}

public sealed class UIDataBindRectPos3 : UIDataBindOne<RectTransform, Vector3>
{
    public bool LocalPosition { get; set; } = true;

    public override int Mask() => Bit(EUIBindDataType.Vector3);

    /// <summary>
    /// The flag selects which of the element's two position properties is written; the other is not
    /// assigned here.
    /// </summary>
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

    /// <summary>
    /// The axis is not normalised, so its length counts: a value of 90 gives (0, 0, 90) with the
    /// default axis, but (0, 0, 180) with (0, 0, 2).
    /// </summary>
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

    /// <summary>
    /// All three components are written: 0.5 gives (0.5, 0, 0) with the default Target, and an even
    /// scale of 0.5 with (1, 1, 1).
    /// </summary>
    protected override void Show(RectTransform element, float value) => element.LocalScale = Target * value;
}

/// <summary>
/// Takes all three scale components from the value, with no Target to multiply by.
/// </summary>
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
