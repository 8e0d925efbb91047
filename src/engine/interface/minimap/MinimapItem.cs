using System.Numerics;
using Tovan.Engine.Interface;

namespace Tovan.Engine.Minimap;

/// <summary>An icon on a map at the place of its object. Without a sprite it is a disc in its colour.</summary>
public sealed class MinimapItem : MapMark
{
    private SceneObject? _icon;
    private int _itemId;

    public Sprite? Sprite { get; set; }

    /// <summary>Shown in place of the sprite while the item is held at the edge of a map.</summary>
    public Sprite? HighlightSprite { get; set; }

    /// <summary>The sprite is cut to a disc: faces are.</summary>
    public bool IsRound { get; set; }

    /// <summary>Metres on the map: x is the width, z the height.</summary>
    public Vector3 Size { get; set; } = new(60, 0, 60);

    /// <summary>Metres from its object.</summary>
    public Vector3 Offset { get; set; }

    /// <summary>The map camera whose zoom leaves the icon as large as it is at the start.</summary>
    public MinimapCamera? Camera { get; set; }

    /// <summary>Off for what only shows where the player is and looks: a tap means the ground below.</summary>
    public bool IsTappable { get; set; } = true;

    public IconTurn Turn { get; set; }

    /// <summary>For <see cref="IconTurn.Given"/>.</summary>
    public Transform? TurnSource { get; set; }

    /// <summary>The same thing on the other map.</summary>
    public MinimapItem? Twin { get; set; }

    /// <summary>A number of its own unless one is given.</summary>
    public int ItemId
    {
        get => _itemId != 0 ? _itemId : Id;
        set => _itemId = value;
    }

    /// <summary>Where the icon stands in the world.</summary>
    public Vector3 IconPosition => Transform.Position + Offset;

    /// <summary>An object at the icon's place, for those who want to follow or turn it; made when first asked for.</summary>
    public SceneObject Icon
    {
        get
        {
            if (!_icon)
            {
                _icon = SceneObject.AddChild(Name);
            }

            _icon.Transform.Position = IconPosition;
            return _icon;
        }
    }

    /// <summary>The topmost item at a place of the world; none when there is only ground.</summary>
    public static MinimapItem? At(MapKind map, Vector3 place)
    {
        List<MapMark> marks = Sorted;
        for (int i = marks.Count - 1; i >= 0; i--)
        {
            if (marks[i] is MinimapItem { IsTappable: true } item && item.Map == map)
            {
                Vector3 away = place - item.IconPosition;
                if (MathF.Abs(away.X) <= item.Size.X / 2 && MathF.Abs(away.Z) <= item.Size.Z / 2)
                {
                    return item;
                }
            }
        }

        return null;
    }
}
