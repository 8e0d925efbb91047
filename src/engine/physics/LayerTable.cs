namespace Tovan.Engine.Physics;

/// <summary>Which layers meet. Two colliders may say otherwise for themselves.</summary>
internal static class LayerTable
{
    private static readonly int[] s_meets = new int[32];

    static LayerTable()
    {
        Array.Fill(s_meets, ~0);

        // The car's capsule for things that break touches nothing else, and these things touch no other part of a car.
        Only("AddCol", "EnvironmentItem", "EnvironmentItemFragment");
        Only("EnvironmentItem", "AddCol", "EnvironmentItemFragment");
        Never("EnvironmentItemFragment", "CarBody", "InteractItem", "AIDetection", "Ghost");

        // Cars that turned into ghosts still stand on the ground and leave the areas they are in.
        Only("InteractItem", "Default", "CarBody", "Ghost");
        Never("Ghost", "CarBody", "Ghost", "AIDetection");

        // A wheel on another car's bonnet would throw its own car into the air.
        Never("CarWheel", "CarBody", "Ghost");
        Only("UI");
    }

    /// <summary>Rises whenever a collider or a body changes the layers that it meets.</summary>
    public static int Changes { get; private set; }

    public static void MarkChanged() => Changes++;

    public static bool Meet(int a, int b) => (s_meets[a] >> b & 1) != 0;

    /// <summary>A collider's wish to meet a layer beats the table, its wish not to beats both.</summary>
    public static bool Meet(Collider a, Collider b)
    {
        int layerA = a.SceneObject.Layer;
        int layerB = b.SceneObject.Layer;
        int excludedByA = a.ExcludedLayers | (a.Owner ? a.Owner.ExcludedLayers : 0);
        int excludedByB = b.ExcludedLayers | (b.Owner ? b.Owner.ExcludedLayers : 0);
        if ((excludedByA >> layerB & 1) != 0 || (excludedByB >> layerA & 1) != 0)
        {
            return false;
        }

        return Meet(layerA, layerB) || (a.IncludedLayers >> layerB & 1) != 0 || (b.IncludedLayers >> layerA & 1) != 0;
    }

    private static void Only(string layer, params ReadOnlySpan<string> others)
    {
        int number = Layers.Number(layer);
        int mask = Layers.Mask(others);
        for (int other = 0; other < 32; other++)
        {
            if ((mask >> other & 1) == 0)
            {
                Part(number, other);
            }
        }
    }

    private static void Never(string layer, params ReadOnlySpan<string> others)
    {
        foreach (string other in others)
        {
            Part(Layers.Number(layer), Layers.Number(other));
        }
    }

    private static void Part(int a, int b)
    {
        s_meets[a] &= ~(1 << b);
        s_meets[b] &= ~(1 << a);
    }
}
