namespace Tovan.Engine.Picture;

/// <summary>Shows one of several sets of meshes, by how large the object is on the main camera's picture.</summary>
public sealed class LevelOfDetail : Component
{
    private static readonly List<LevelOfDetail> s_all = [];

    private int _shown = -2;

    /// <summary>The finest first.</summary>
    public List<DetailLevel> Levels { get; set; } = [];

    /// <summary>Metres from the lowest to the highest point of the object.</summary>
    public float Size { get; set; } = 3;

    /// <summary>A level that is shown whatever the distance; -1 leaves the choice to the distance.</summary>
    public int ForcedLevel { get; set; } = -1;

    /// <summary>Above 1 the fine levels are kept longer.</summary>
    public static float Bias { get; set; } = 1;

    /// <summary>The level that is shown; the number of levels when the object is too small to be drawn.</summary>
    public int Shown => Math.Max(_shown, 0);

    public static void ChooseAll(Camera camera)
    {
        foreach (LevelOfDetail group in s_all)
        {
            group.Show(group.ForcedLevel >= 0 ? group.ForcedLevel : group.LevelFor(camera));
        }
    }

    protected override void OnEnabled() => s_all.Add(this);

    protected override void OnDisabled()
    {
        s_all.Remove(this);

        // Without its group every mesh is on its own again.
        foreach (DetailLevel level in Levels)
        {
            Hide(level, false);
        }

        _shown = -2;
    }

    private static void Hide(DetailLevel level, bool isHidden)
    {
        foreach (MeshRenderer renderer in level.Renderers)
        {
            if (renderer)
            {
                renderer.IsHiddenByDetail = isHidden;
            }
        }
    }

    private int LevelFor(Camera camera)
    {
        float distance = MathF.Max(0.1f, System.Numerics.Vector3.Distance(camera.Transform.Position, Transform.Position));
        float part = Size * Bias * Quality.Current.MeshDetail / (2 * distance * MathF.Tan(camera.FieldOfView * MathF.PI / 360));
        int level = 0;
        while (level < Levels.Count && part < Levels[level].LeastHeight)
        {
            level++;
        }

        return level;
    }

    private void Show(int wanted)
    {
        if (wanted == _shown)
        {
            return;
        }

        _shown = wanted;
        for (int i = 0; i < Levels.Count; i++)
        {
            if (i != wanted)
            {
                Hide(Levels[i], true);
            }
        }

        // Last, since levels may share meshes.
        if (wanted < Levels.Count)
        {
            Hide(Levels[wanted], false);
        }
    }
}
