using Tovan.Engine.Maths;

namespace Tovan.Engine.Minimap;

/// <summary>Something on a map that stands for an object of the scene, and is shown while that object is active.</summary>
public abstract class MapMark : Component
{
    private static readonly List<MapMark> s_all = [];

    /// <summary>The map it is shown on.</summary>
    public MapKind Map { get; set; }

    /// <summary>Higher ones lie on top.</summary>
    public int Order { get; set; }

    public Colour Colour { get; set; } = Colour.White;

    /// <summary>All that are shown, from the lowest to the topmost.</summary>
    /// <remarks>SPEED: a plain list, whose enumerator costs no memory.</remarks>
    internal static List<MapMark> Sorted
    {
        get
        {
            // Orders may change at any time. Insertion sort: nearly sorted already, and equal ones stay as they came.
            for (int i = 1; i < s_all.Count; i++)
            {
                MapMark mark = s_all[i];
                int at = i;
                while (at > 0 && s_all[at - 1].Order > mark.Order)
                {
                    s_all[at] = s_all[at - 1];
                    at--;
                }

                s_all[at] = mark;
            }

            return s_all;
        }
    }

    protected override void OnEnabled() => s_all.Add(this);

    protected override void OnDisabled() => s_all.Remove(this);
}
