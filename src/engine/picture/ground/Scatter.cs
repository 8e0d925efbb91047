using System.Numerics;
using Tovan.Engine.Terrain;

namespace Tovan.Engine.Picture;

/// <summary>Thousands of plants, stones or poles spread over the land by a rule, drawn in a few calls.</summary>
public sealed class Scatter : Component
{
    private static readonly List<Scatter> s_all = [];
    private static readonly int s_reach = Material.PropertyId("uReach");

    private ScatterField? _field;
    private ShadeCaster[]? _shadeCasters;
    private Material? _owned;
    private Material? _ownedOf;

    internal static List<Scatter> All => s_all;

    public Land? Land { get; set; }

    public Mesh? Mesh { get; set; }

    public Material? Material { get; set; }

    public int Count { get; set; } = 1000;

    /// <summary>Above 0 things stand all over the land, as many as this where it is lush and beside roads, and come and go with the eye.</summary>
    public float PerSquareKilometre { get; set; }

    public int Seed { get; set; } = 1;

    /// <summary>Metres from the object in x and z.</summary>
    public float Radius { get; set; } = 1000;

    /// <summary>Metres beside the roads to keep to; 0 spreads over the whole circle.</summary>
    public float Roadside { get; set; }

    /// <summary>Metres between the road's middle and the nearest thing.</summary>
    public float RoadClearance { get; set; } = 6;

    public float SmallestScale { get; set; } = 0.7f;

    public float LargestScale { get; set; } = 1.4f;

    /// <summary>1 has all sizes alike; the higher, the rarer the large ones.</summary>
    public float Rarity { get; set; } = 1;

    /// <summary>Degrees that things lean at most.</summary>
    public float Lean { get; set; }

    /// <summary>How deep they stand in the ground, as a part of their scale.</summary>
    public float Sunk { get; set; } = 0.02f;

    /// <summary>0 spreads evenly, 1 leaves bare land between thick groups.</summary>
    public float Grouping { get; set; } = 0.8f;

    /// <summary>Metres at which the largest are still seen; the small ones go much earlier.</summary>
    public float Reach { get; set; } = 400;

    public bool CastsShadow { get; set; } = true;

    /// <summary>Place and scale of each thing, for those who want to bump into them.</summary>
    public IEnumerable<(Vector3 Place, float Scale)> Things => Land && Mesh ? (_field ?? Spread()).Things : [];

    /// <summary>Spreads what is new, each rule on a core of its own: a land holds tens of thousands of things.</summary>
    internal static void SpreadNew()
    {
        if (s_all.Exists(static rule => rule.IsNew))
        {
            Parallel.ForEach(s_all.Where(static rule => rule.IsNew).ToArray(), static rule => rule.Spread());
        }
    }

    /// <summary>Once a frame, before any picture: what grows follows the main camera.</summary>
    internal static void FollowEye()
    {
        if (Camera.Main is not { } camera)
        {
            return;
        }

        foreach (Scatter rule in s_all)
        {
            rule._field?.Follow(camera.Transform.Position, rule.Reach * Quality.Current.ScatterReach);
        }
    }

    /// <summary>Also when a land has just learnt what throws shadows on it: things that stand in them are dark.</summary>
    private bool IsNew => Land && Mesh && (_field is null || !ReferenceEquals(_shadeCasters, Land.ShadeCasters));

    public void Gather(SceneView view, DrawQueue queue)
    {
        if (!Land || !Mesh || !Material || (view.LayerMask & (1 << SceneObject.Layer)) == 0 || (view.IsShadow && !CastsShadow))
        {
            return;
        }

        ScatterField field = _field ?? Spread();
        float reach = Reach * Quality.Current.ScatterReach;
        if (!ReferenceEquals(_ownedOf, Material))
        {
            // Other rules and single things use the same material, and none of them ends at this reach.
            _ownedOf = Material;
            _owned = Material.Copy();
        }

        _owned!.SetFloat(s_reach, reach);
        field.Gather(view, queue, _owned, reach);
    }

    /// <summary>Call after a change of the rule: the things are spread anew.</summary>
    public void Renew() => _field = null;

    private ScatterField Spread()
    {
        _shadeCasters = Land!.ShadeCasters;
        return _field = new ScatterField(this, Land, Mesh!);
    }

    protected override void OnEnabled() => s_all.Add(this);

    protected override void OnDisabled() => s_all.Remove(this);
}
