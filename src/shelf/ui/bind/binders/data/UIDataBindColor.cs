/*
 * Passes a color data value straight on to the Colour of the bound Graphic.
 */
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;

namespace QaviBind;

public sealed class UIDataBindColor : UIDataBindOne<Graphic, Colour>
{
    public override int Mask() => Bit(EUIBindDataType.Color);

    protected override void Show(Graphic element, Colour value) => element.Colour = value;
}
