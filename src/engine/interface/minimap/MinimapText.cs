using System.Numerics;
using Tovan.Engine.Maths;

namespace Tovan.Engine.Minimap;

/// <summary>A word on a map at the place of its object.</summary>
public sealed class MinimapText : MapMark
{
    public string Text { get; set; } = "";

    /// <summary>Metres on the map, as high as a line.</summary>
    public float Size { get; set; } = 40;

    /// <summary>Of the plate on which it stands, so that it can be read over roads as light as itself; clear for none.</summary>
    public Colour Plate { get; set; }

    /// <summary>Metres from its object.</summary>
    public Vector3 Offset { get; set; }

    /// <summary>Where it would lie over another text or an icon it stands on the other side of its object, or not at all.</summary>
    public bool MakesWay { get; set; }

    /// <summary>The map camera whose zoom leaves the text as large as it is at the start.</summary>
    public MinimapCamera? Camera { get; set; }
}
