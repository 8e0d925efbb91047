using Tovan.Engine.Interface;

namespace QaviBind;

/// <summary>Shows a share, 0 to 1, by how much of a bar is filled.</summary>
public sealed class UIDataBindAmount : UIDataBindOne<Image, float>
{
    public override int Mask() => Bit(EUIBindDataType.Float);

    protected override void Show(Image element, float value) => element.FillAmount = value;
}
