using System.Numerics;

namespace Tovan.Engine.Tests.Interface;

public class RectTransformTests
{
    private static (RectTransform Parent, RectTransform Child) Pair()
    {
        FrameLoop.Reset();
        RectTransform parent = (RectTransform)new SceneObject("Parent", typeof(RectTransform)).Transform;
        parent.SizeDelta = new Vector2(400, 200);
        RectTransform child = (RectTransform)new SceneObject("Child", typeof(RectTransform)).Transform;
        child.SetParent(parent, keepWorldPose: false);
        return (parent, child);
    }

    [Fact]
    public void Corners_and_offsets_follow_anchors_and_pivot()
    {
        (RectTransform parent, RectTransform child) = Pair();
        (child.AnchorMin, child.AnchorMax) = (new Vector2(0, 0), new Vector2(1, 0));
        child.Pivot = new Vector2(0, 0);
        child.OffsetMin = new Vector2(10, 20);
        child.OffsetMax = new Vector2(-30, 70);

        Span<Vector3> corners = stackalloc Vector3[4];
        child.GetWorldCorners(corners);

        Assert.Equal(new Vector3(-190, -80, 0), corners[0]);
        Assert.Equal(new Vector3(-190, -30, 0), corners[1]);
        Assert.Equal(new Vector3(170, -30, 0), corners[2]);
        Assert.Equal(new Vector3(170, -80, 0), corners[3]);
        parent.Width = 500;
        Assert.Equal(460, child.Width);
    }

    [Fact]
    public void A_reset_to_full_screen_works_in_the_order_that_screens_use()
    {
        (_, RectTransform child) = Pair();
        child.SizeDelta = new Vector2(33, 44);
        child.AnchoredPosition = new Vector2(7, 8);

        child.AnchorMin = Vector2.Zero;
        child.AnchorMax = Vector2.One;
        child.AnchoredPosition3D = Vector3.Zero;
        child.Pivot = new Vector2(0.5f);
        child.OffsetMax = Vector2.Zero;
        child.OffsetMin = Vector2.Zero;
        child.SizeDelta = Vector2.Zero;

        Assert.Equal(new Vector2(400, 200), child.Rect.Size);
        Assert.Equal(Vector3.Zero, child.LocalPosition);
    }

    [Fact]
    public void Moving_the_node_moves_the_anchored_position_and_a_new_parent_keeps_what_it_is_told_to_keep()
    {
        (RectTransform parent, RectTransform child) = Pair();
        (child.AnchorMin, child.AnchorMax) = (Vector2.One, Vector2.One);
        child.LocalPosition = new Vector3(150, 60, 0);
        Assert.Equal(new Vector2(-50, -40), child.AnchoredPosition);

        RectTransform other = (RectTransform)new SceneObject("Other", typeof(RectTransform)).Transform;
        (other.SizeDelta, other.LocalPosition) = (new Vector2(100), new Vector3(1000, 0, 0));
        Vector3 world = child.Position;
        child.SetParent(other);
        Assert.Equal(world, child.Position);

        child.SetParent(parent, keepWorldPose: true);
        child.SetParent(other, keepWorldPose: false);
        Assert.Equal(new Vector2(-50, -40), child.AnchoredPosition);
        Assert.Equal(new Vector3(1000, 10, 0), child.Position);
    }
}
