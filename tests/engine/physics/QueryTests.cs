/*
 * Checks rays, lines and overlap tests of PhysicsWorld against places worked out by hand or from a
 * height function. Apart from the last test, nothing runs a step: the queries have to see
 * colliders as soon as they are made, moved, scaled or turned. Results go into buffers that the
 * test owns and reuses, and only the returned count says how many entries are valid.
 */
using System.Numerics;
using Tovan.Engine.Physics;
using Tovan.Tests;

namespace Tovan.Engine.Tests;

public class QueryTests : PhysicsTest
{
    private readonly RayHit[] _hits = new RayHit[8];
    private readonly Collider[] _found = new Collider[10];

    [Fact]
    public void A_ray_finds_the_nearest_or_all_in_order()
    {
        // Made out of order, so that sorted results can only come from the distance. The fourth
        // lies on a layer that rays leave out by default.
        foreach (int i in (int[])[3, 1, 4, 2])
        {
            Box($"box{i}", new Vector3(i * 10, 0, 0), Vector3.One * 2, layer: i == 4 ? Layers.IgnoreRaycast : 0);
        }

        Box("volume", new Vector3(15, 0, 0), Vector3.One, isTrigger: true);
        // The direction is 5 long, yet the distance comes out in metres: the box around x = 10 is
        // 2 wide and begins at 9.
        Assert.True(PhysicsWorld.Raycast(default, new Vector3(5, 0, 0), out RayHit hit));
        Assert.Equal(("box1", 9f, new Vector3(9, 0, 0), -Vector3.UnitX), (hit.SceneObject.Name, hit.Distance, hit.Point, hit.Normal));
        Assert.True(hit.Body == null);
        Assert.Equal("box1 box2 box3", All());
        Assert.Equal("box1 volume box2 box3", All(withTriggers: true));
        // With room for two hits the nearest two are kept.
        Assert.Equal("box1 box2", All(most: 2));
        // The third box begins at 29, beyond the reach of 25.
        Assert.Equal("box1 box2", All(distance: 25));
        Assert.Equal("box4", All(mask: 1 << Layers.IgnoreRaycast));

        // What the ray starts in does not count, and backward there is nothing.
        Assert.True(PhysicsWorld.Raycast(new Vector3(10, 0, 0), Vector3.UnitX, out hit));
        Assert.Equal("box2", hit.SceneObject.Name);
        Assert.False(PhysicsWorld.Raycast(default, -Vector3.UnitX, out _));
        // The near face is at 9, so a line to 9.5 meets it and one to 8.5 ends before it.
        Assert.True(PhysicsWorld.Linecast(default, new Vector3(9.5f, 0, 0), out _));
        Assert.False(PhysicsWorld.Linecast(default, new Vector3(8.5f, 0, 0), out _));

        string All(int most = 8, float distance = float.PositiveInfinity, int mask = PhysicsWorld.DefaultMask, bool withTriggers = false)
        {
            int count = PhysicsWorld.RaycastAll(default, Vector3.UnitX, _hits.AsSpan(0, most), distance, mask, withTriggers);
            // Entries past the count are left from earlier calls and must not be read.
            return string.Join(" ", _hits.Take(count).Select(static h => h.SceneObject.Name));
        }
    }

    [Theory]
    [InlineData(0)]
    [InlineData(-0.5f)]     // a map with an odd number of tiles across
    public void Rays_find_the_ground_wherever_it_is_loaded(float row)
    {
        float Height(float x, float z) => (x * 0.1f) + (20 * MathF.Sin(z * 0.01f));
        Ground(-1, row, Height);
        Ground(0, row, Height);
        for (int i = 0; i < 200; i++)
        {
            // Runs from -1,279 to about 1,262 and so crosses the seam at x = 0. The uneven stride
            // puts the rays at varying places within the cells.
            float x = -1_279 + (i * 12.77f);
            float z = 3 + (i * 3.1f);
            Assert.True(PhysicsWorld.Raycast(new Vector3(x, 500, z), -Vector3.UnitY, out RayHit hit, 9_999, 1 << Layers.Ground));
            Assert.Equal(Height(x, z), hit.Point.Y, 0.02f);
            Assert.Equal(FormattableString.Invariant($"Ground {(x < 0 ? -1 : 0)} {row}"), hit.SceneObject.Name);
        }

        // A long slant ray ends where walking down it ends.
        Vector3 from = new(-1_000, 300, 100);
        Vector3 direction = Vector3.Normalize(new Vector3(5, -1, 2));
        Assert.True(PhysicsWorld.Raycast(from, direction, out RayHit slant, 9_999));
        float walked = 0;
        // Goes along the ray by 0.1 m until it is below the surface, so it overshoots by up to one
        // stride. The tolerance of 0.3 covers that.
        while (from.Y + (direction.Y * walked) > Height(from.X + (direction.X * walked), from.Z + (direction.Z * walked)))
        {
            walked += 0.1f;
        }

        Assert.Equal(walked, slant.Distance, 0.3f);
        // The tiles begin at z = 0 or half a tile before it, and this point lies before both.
        Assert.False(PhysicsWorld.Raycast(new Vector3(640, 500, -660), -Vector3.UnitY, out _));
        Assert.False(PhysicsWorld.Raycast(new Vector3(9_000, 500, 9_000), -Vector3.UnitY, out _));
    }

    [Fact]
    public void A_sphere_finds_what_it_touches()
    {
        Ground();
        Ground(-1);
        Box("near", new Vector3(2, 3, 100), Vector3.One * 2);
        Box("far", new Vector3(9, 3, 100), Vector3.One * 2);
        Box("volume", new Vector3(0, 3, 100), Vector3.One, isTrigger: true);
        // With a radius of 2 the sphere reaches below the ground on both sides of the seam at x =
        // 0. The near box's closest edge is about 1.1 m away, the far box begins 8 m off.
        Vector3 centre = new(0, 1.5f, 100);
        Assert.Equal(3, PhysicsWorld.OverlapSphere(centre, 2, _found));
        // Sorted by name, so that the test does not rely on an order of the results.
        Assert.Equal(["Ground -1 0", "Ground 0 0", "near"], _found.Take(3).Select(static c => c.Name).Order());
        Assert.Equal(4, PhysicsWorld.OverlapSphere(centre, 2, _found, withTriggers: true));
        // The count stops at the length of the buffer, not at the number of colliders touched.
        Assert.Equal(1, PhysicsWorld.OverlapSphere(centre, 2, _found.AsSpan(0, 1)));
        Assert.Equal(0, PhysicsWorld.OverlapSphere(centre + new Vector3(0, 50, 0), 2, _found));
        // The tiles are on the ground layer, which leaves only the near box.
        Assert.Equal(1, PhysicsWorld.OverlapSphere(centre, 2, _found, 1 << Layers.Default));

        // However large it is, the answer comes at once.
        Assert.Equal(4, PhysicsWorld.OverlapSphere(centre, 1e9f, _found));
    }

    [Fact]
    public void Colliders_take_the_scale_and_turn_of_their_objects()
    {
        SceneObject parent = new("parent");
        parent.Transform.LocalScale = new Vector3(2, 1, 1);
        BoxCollider box = Box("box", default, new Vector3(1, 1, 4));
        box.Transform.SetParent(parent.Transform, keepWorldPose: false);
        box.Transform.LocalPosition = new Vector3(10, 0, 0);
        // The parent's scale puts the box at x = 20 and makes it 2 wide, so it begins at 19. With
        // its own scale of 3 it is 6 wide and begins at 17.
        Assert.Equal(19, Width(Vector3.UnitX), 0.001f);
        box.Transform.LocalScale = new Vector3(3, 1, 1);
        Assert.Equal(17, Width(Vector3.UnitX), 0.001f);

        // The same on a body, which keeps its colliders' scale while it turns.
        box.Transform.LocalScale = Vector3.One;
        Body body = parent.AddComponent<Body>();
        body.IsKinematic = true;
        Assert.Equal(19, Width(Vector3.UnitX), 0.001f);
        body.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI / 2);
        // A quarter turn about Y takes +X to -Z, so the same box is now met at the same distance
        // in that direction.
        Assert.Equal(19, Width(-Vector3.UnitZ), 0.001f);
        // The unturned box measures 2 by 1 by 4. The quarter turn swaps x and z.
        Assert.Equal(new Vector3(4, 1, 2), box.Bounds.Size, static (a, b) => Vector3.Distance(a, b) < 0.001f);
        Assert.Equal(new Vector3(0, 0, -20), box.Bounds.Centre, static (a, b) => Vector3.Distance(a, b) < 0.001f);

        // A miss gives -1, which no hit can have, so the comparison fails instead of passing by
        // chance.
        static float Width(Vector3 direction) => PhysicsWorld.Raycast(default, direction, out RayHit hit) ? hit.Distance : -1;
    }

    [Theory]
    [InlineData(CapsuleAxis.X, 8, 9, 9)]
    [InlineData(CapsuleAxis.Y, 9, 8, 9)]
    [InlineData(CapsuleAxis.Z, 9, 9, 8)]
    public void A_capsule_lies_along_its_axis(CapsuleAxis axis, float x, float y, float z)
    {
        CapsuleCollider capsule = new SceneObject("capsule").AddComponent<CapsuleCollider>();
        capsule.Radius = 1;
        // The height runs from tip to tip: half of it is 2, so a ray from 10 m away meets the
        // capsule at 8 along its axis and at 9 across it.
        capsule.Height = 4;
        capsule.Axis = axis;
        Assert.Equal(new Vector3(x, y, z), new Vector3(Distance(Vector3.UnitX), Distance(Vector3.UnitY), Distance(Vector3.UnitZ)), static (a, b) => Vector3.Distance(a, b) < 0.002f);
        Assert.Equal(new Vector3(0, 10 - y, 0), capsule.ClosestPoint(new Vector3(0, 10, 0)), static (a, b) => Vector3.Distance(a, b) < 0.002f);

        static float Distance(Vector3 from) => PhysicsWorld.Raycast(from * 10, -from, out RayHit hit) ? hit.Distance : -1;
    }

    [Fact]
    public void Steps_and_queries_allocate_nothing()
    {
        Ground();
        for (int i = 0; i < 6; i++)
        {
            PlainCar car = PlainCar.Create(new Vector3(600 + (i * 6), PlainCar.RestHeight, 600));
            car.Throttle = 0.3f;
            // The volumes stand 20 m ahead of the cars, so that trigger pairs come and go as well.
            Box("volume", new Vector3(600 + (i * 6), 0, 620), Vector3.One * 5, isTrigger: true);
        }

        // Lets lists grow to their size and code get compiled before the counting starts, so that
        // only lasting allocations show in the 20 rounds after it.
        Run(400);
        Assert.Equal(0, Allocations.Of(() => Run(20)));

        void Run(int steps)
        {
            for (int i = 0; i < steps; i++)
            {
                FrameLoop.RunFrame(0.02);
                PhysicsWorld.Raycast(new Vector3(600, 5, 600), -Vector3.UnitY, out _);
                PhysicsWorld.RaycastAll(new Vector3(590, 0.8f, 600), Vector3.UnitX, _hits);
                PhysicsWorld.OverlapSphere(new Vector3(600, 0, 600), 5, _found);
            }
        }
    }
}
