using Tovan.Engine.Interface;

namespace QaviFramework;

/// <summary>Shows nothing and keeps every pointer from what lies behind.</summary>
public sealed class UIBlock : Graphic
{
    public override bool CatchesHits
    {
        get => true;
        set { }
    }

    protected override void BuildShape(Shape shape) => shape.LeaveEmpty();
}
