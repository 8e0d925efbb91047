/*
 * Gives UIDataBindMoving the fixed range of a scroll bar, 0 to 1, and access to its Value.
 */
using Tovan.Engine.Interface;

namespace QaviBind;

public sealed class UIDataBindScrollbar : UIDataBindMoving<ScrollBar>
{
    private protected override (float Min, float Max) RangeOf(ScrollBar element) => (0, 1);

    private protected override float Read(ScrollBar element) => element.Value;

    private protected override void Write(ScrollBar element, float value) => element.Value = value;
}
