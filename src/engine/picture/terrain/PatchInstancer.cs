using Tovan.Engine;
using Tovan.Engine.Picture;

namespace Tovan.Terrain;

/// <summary>Keeps one patch for each leaf of the quadtree on the same object, and draws those in sight.</summary>
/// <remarks>SPEED: patches are no scene objects; all that are alike go to the card in one call.</remarks>
public sealed class PatchInstancer : Component
{
    /// <summary>Metres from which grit is too fine to be seen; as far beyond, scrub begins to show.</summary>
    private const float FarDistance = 70;

    private const string GroundShader = "ground";

    private readonly Dictionary<long, PatchInstance> _Patches = [];
    private readonly Spares<PatchInstance> _pool = new(static () => new PatchInstance());
    private readonly List<Seen> _seen = [];
    private readonly DrawQueue _queue = new();
    private TerrainQuadTree _Tree = null!;
    private RuntimeVirtualTexture _RVT = null!;

    /// <summary>Of the patches around the eye, at the present quality.</summary>
    internal static GroundLook NearLook => Quality.Current.GroundDetail > 1 ? GroundLook.Close : GroundLook.Near;

    /// <summary>Builds the ground's shaders, behind a loading screen.</summary>
    internal static void BuildAhead(ShaderVariant variant)
    {
        foreach (GroundLook look in (ReadOnlySpan<GroundLook>)[NearLook, GroundLook.Far, GroundLook.Painted])
        {
            ShaderProgram.Get(GroundShader, variant with { Ground = look });
        }

        ShaderProgram.Get(GroundShader, PagePictures.Variant);
    }

    /// <summary>Draws what a view sees, the nearest first.</summary>
    internal void Draw(SceneView view, Material material, ShaderVariant variant)
    {
        _Tree = GetComponent<TerrainQuadTree>()!;
        _RVT = GetComponent<RuntimeVirtualTexture>()!;
        ReleaseRemoved();
        Gather(view);
        Draw(NearLook, material, variant);
        Draw(GroundLook.Far, material, variant with { HasPrints = false });
        Draw(GroundLook.Painted, material, variant with { HasPrints = false });
    }

    private void ReleaseRemoved()
    {
        foreach (long hash in _Tree.RemovedNodes)
        {
            if (_Patches.Remove(hash, out PatchInstance? patch))
            {
                _pool.Release(patch);
            }
        }

        _Tree.RemovedNodes.Clear();
    }

    private void Gather(SceneView view)
    {
        _seen.Clear();
        foreach (Queue<Node> leaves in _Tree.Leaves.Values)
        {
            foreach (Node node in leaves)
            {
                // The whole terrain as one patch would be of no use to anybody.
                if (node.Parent is not { Page: not null } owner)
                {
                    continue;
                }

                if (!_Patches.TryGetValue(node.Hash, out PatchInstance? patch))
                {
                    _Patches[node.Hash] = patch = _pool.Get();
                    patch.Initialize(owner, Array.IndexOf(owner.Children, node));
                }

                if (view.Sees(patch.Bounds))
                {
                    float distance = HeightPages.Distance(node.Size, node.X, node.Y, view.Eye);
                    int picture = _RVT.FindPicture(owner, distance);
                    GroundLook look = picture >= 0 ? GroundLook.Painted : distance > FarDistance ? GroundLook.Far : NearLook;
                    _seen.Add(new Seen(distance, patch.Resolution, look, patch.ToInstance(node.Transition, picture)));
                }
            }
        }

        _seen.Sort(static (a, b) => a.Distance.CompareTo(b.Distance));
    }

    private void Draw(GroundLook look, Material material, ShaderVariant variant)
    {
        _queue.Clear();
        for (int resolution = 1; resolution <= PageTables.Cells / 2; resolution *= 2)
        {
            int count = 0;
            foreach (Seen patch in _seen)
            {
                count += patch.Look == look && patch.Resolution == resolution ? 1 : 0;
            }

            if (count == 0)
            {
                continue;
            }

            Span<Instance> places = _queue.AddCopies(PatchMeshProvider.GetMesh(resolution), 0, material, count);
            int at = 0;
            foreach (Seen patch in _seen)
            {
                if (patch.Look == look && patch.Resolution == resolution)
                {
                    places[at++] = patch.Place;
                }
            }
        }

        if (_queue.BatchCount > 0)
        {
            variant = variant with { Ground = look };
            _queue.Close();
            _queue.Upload();
            _RVT.Use(ShaderProgram.Get(material.Shader, variant));
            _queue.DrawSolid(variant);
        }
    }

    private readonly record struct Seen(float Distance, int Resolution, GroundLook Look, Instance Place);
}
