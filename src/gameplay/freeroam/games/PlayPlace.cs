using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;
using Tovan.Engine.Minimap;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>A game's sign on the big map: what is played there, and where it begins.</summary>
public sealed class PlayPlace : Component
{
    private static readonly List<PlayPlace> s_all = [];
    private static readonly Colour s_plate = Colour.Parse("#10171BC8");

    private MinimapItem? _sign;
    private MinimapText? _name;

    /// <summary>Those of the current visit.</summary>
    public static IReadOnlyList<PlayPlace> All => s_all;

    /// <summary>The one to which the player has asked for the way.</summary>
    public static PlayPlace? Chosen { get; set; }

    public PlayKind Kind { get; set; }

    /// <summary>Metres from the sign to where one drives off.</summary>
    public Vector3 Begin { get; set; }

    /// <summary>Those that there is only one of are also named on the map.</summary>
    public bool IsNamed { get; set; }

    public Vector3 BeginsAt => Transform.TransformPoint(Begin);

    public Sprite? Picture => _sign?.Sprite;

    public string Title => Texts.Of($"Play.{Kind}");

    public string How => Texts.Of($"Play.{Kind}.How");

    public string Win => Texts.Of($"Play.{Kind}.Win");

    /// <summary>However near the map is looked at, its name is as large.</summary>
    /// <param name="metres">On the map, for one canvas unit.</param>
    public void ScaleName(float metres)
    {
        const float letters = 24;
        if (_name && _sign)
        {
            _name.Size = letters * metres;
            _name.Offset = new Vector3(0, 0, -(_sign.Size.Z / 2) - (_name.Size * 0.75f));
        }
    }

    protected override void OnCreated()
    {
        _sign = GetComponent<MinimapItem>();
        if (IsNamed)
        {
            _name = SceneObject.AddChild("Title").AddComponent<MinimapText>();
            _name.Map = MapKind.Big;
            _name.Text = Title;
            _name.Order = 3;
            _name.MakesWay = true;
            _name.Plate = s_plate;
        }
    }

    protected override void OnEnabled() => s_all.Add(this);

    protected override void OnDisabled()
    {
        s_all.Remove(this);
        Chosen = Chosen == this ? null : Chosen;
    }
}
