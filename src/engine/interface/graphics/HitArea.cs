namespace Tovan.Engine.Interface;

/// <summary>Catches pointers over its whole rectangle and shows nothing.</summary>
public sealed class HitArea : Graphic
{
    protected override void BuildShape(Shape shape) => shape.LeaveEmpty();
}
